/*
 * Lends out bullets from one pool per table key, made when a key is first asked for. Each copy is
 * set up from its table row when it is made, and Return finds the pool again by that row's key.
 */
#include "Game/Battle/ObjectPool/BulletPoolManager.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Resources/Resources.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Game/Battle/Bullet.h"
#include "Game/Statics/BulletData.h"

namespace Vantrel {

static PerRun<ObjectPoolManager<Bullet>> pools;

void BulletPoolManager::Init() { pools->Init("BulletObjectPool"); }
void BulletPoolManager::Release() { pools->Release(); }
Bullet* BulletPoolManager::Get(const std::string& key) {
    if (!pools->CheckPoolExists(key)) {
        const BulletData* row = DataBase::Get<BulletData>(key);
        if (!row) {
            LogClassPrinter("BulletPoolManager", "A52ADD").Error("OnGet", "BulletData가 없습니다. key(" + key + ")");
            return nullptr;
        }
        pools->CreatePool(key, Resources::Load<Bullet>("DivadaVadad/Bullet/Bullet"), 1, [row](Bullet* bullet) { bullet->SetUp(row); });
    }
    return pools->Get(key, 1);
}
void BulletPoolManager::Return(Bullet* bullet) {
    // A bullet without a row has no key to find its pool by, so it is left alone.
    if (bullet->Data()) pools->Return(bullet, bullet->Data()->key);
}

} // namespace Vantrel
