#include "Engine/Core/SceneObject.h"
#include "Engine/Rendering/ParticleSystem.h"
#include "Game/Statics/BulletData.h"
#include "Game/Statics/EffectData.h"
#include "Tests/Game/Rules.h"

using namespace Engine;
using namespace Quorvel::Statics;

// Tables and Assets/Effects name the same things: what a row plays is there, lasts as long as the row says, and hits if it has damage.
TEST_F(Rules, EffectsAndShotsOfTheTablesAreThere) {
    auto* system = SceneObject::Create("Effect")->AddComponent<ParticleSystem>();
    for (const EffectData* row : DataBase::GetValues<EffectData>()) {
        system->SetEffect(row->key);
        EXPECT_FLOAT_EQ(system->Life(), row->LifeTime) << row->key;
    }
    for (const BulletData* row : DataBase::GetValues<BulletData>()) {
        system->SetEffect(row->key);
        EXPECT_EQ(system->Life(), 0) << row->key;
        if (row->DamageMult > 0) EXPECT_GT(system->Reach().x, 0) << row->key;
    }
}
