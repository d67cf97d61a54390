/*
 * Brings a running game to known starting points for the tests of fights. The constructor plays on
 * into the game scene and keeps the hero, whom the other helpers then move about. GetReady joins
 * the steps for dagger and fire, so it takes the time of both. Meet sets up a foe of its own from
 * the pool, while Camp finds one of the land's spawners.
 */
#include "Tests/Game/Battle/Fight.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Battle/ObjectPool/EnemyPoolManager.h"
#include "Game/Building/BuildingController.h"
#include "Game/DivadaVadad/GiftChest.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/EnemyData.h"

using namespace Vantrel;

Fight::Fight() {
    play.UntilGameScene();
    play.Seconds(4); // he stands up, and the camera is back from the land's boss
    hero = Player::Instance();
    for (int32_t level = 1; level < 100; ++level) UserCurrencyManager::SaveClaimReward(level); // their window would stop the fight
}

void Fight::StandAtTheFire() {
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    WorldManager::Instance().GetBuildingController(BuildingData::Bonfire)->CheatChangeState(BuildingStateType::Installed);
    hero->ForceMove(WorldManager::Instance().TF_Home()->Position());
}

void Fight::TakeDagger() {
    hero->ForceMove({0.5f, 0, -21});
    play.Seconds(5);
}

void Fight::GetReady() {
    TakeDagger();
    StandAtTheFire();
    hero->SetInvincible(true);
    QuestManager::SetIsSkipCamera(true);
}

Enemy* Fight::Meet(const std::string& key, float distance) {
    const EnemyData* data = DataBase::Require<EnemyData>(key);
    // The pool has to know how to set up a foe of this key before one is asked of it.
    EnemyPoolManager::InitTargetPool(key, [data](Enemy* enemy) { enemy->Init(E_Camp::Enemy, data); });
    Enemy* enemy = EnemyPoolManager::Get(key);
    Vector3 place(12, 0, -2);
    hero->ForceMove(place);
    enemy->GetObject()->SetPosition(place + Vector3(distance, 0, 0));
    // Its home is the spot where it stands, not a camp's, and is set before the foe comes to life.
    enemy->SetHome(nullptr, enemy->GetObject()->Position(), 2, {});
    enemy->ResetAndAlive({});
    play.Frames(2);
    return enemy;
}

EnemySpawner* Fight::Camp(const std::string& foe) {
    return WorldManager::Instance().FindEnemySpawnGroup(DataBase::Require<EnemyData>(foe)->id);
}

GiftChestController* Fight::LayGift(const Vector3& place, float seconds) {
    auto* gift = ObjectUtil::LoadAndInstantiate<GiftChestController>("GiftChest/Prefabs/Item_GiftChest", nullptr, place);
    gift->Init(1, seconds);
    return gift;
}
