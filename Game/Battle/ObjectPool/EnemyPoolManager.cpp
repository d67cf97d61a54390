/*
 * Keeps enemies in pools by table key and lends them out. Unlike a pool that grows out of its
 * first Get, one here must be made by InitTargetPool beforehand.
 */
#include "Game/Battle/ObjectPool/EnemyPoolManager.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Resources/Resources.h"
#include "Game/Battle/Enemy.h"
#include "Game/Statics/EnemyData.h"

namespace Vantrel {

static PerRun<ObjectPoolManager<Enemy>> pools;

void EnemyPoolManager::Init() { pools->Init("CharacterPool"); }
bool EnemyPoolManager::CheckPoolExists(const std::string& key) { return pools->CheckPoolExists(key); }
void EnemyPoolManager::ReturnAll() { pools->ReturnAll(); }
void EnemyPoolManager::ReleasePool() { pools->Release(); }
void EnemyPoolManager::InitTargetPool(const std::string& key, std::function<void(Enemy*)> onInit) {
    const EnemyData* row = DataBase::Get<EnemyData>(key);
    // A second call for the same key keeps the first pool and its onInit; a kind with a capacity
    // of 0 gets none.
    if (!row || row->PoolCapacity <= 0 || CheckPoolExists(key)) return;
    pools->CreatePool(key, Resources::Load<Enemy>("DivadaVadad/Character/Enemy"), row->PoolCapacity, std::move(onInit));
}
// Null for a key that has no pool.
Enemy* EnemyPoolManager::Get(const std::string& objName) { return pools->Get(objName, 1); }
void EnemyPoolManager::Return(Enemy* enemy) { pools->Return(enemy, enemy->Data()->key); }

} // namespace Vantrel
