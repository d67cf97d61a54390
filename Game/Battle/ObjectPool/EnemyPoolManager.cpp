#include "Game/Battle/ObjectPool/EnemyPoolManager.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Scene.h"
#include "Engine/Resources/Resources.h"
#include "Game/Battle/Enemy.h"
#include "Game/Statics/EnemyData.h"

namespace Vantrel {

void EnemyPoolManager::Init() {
    if (_isInitialized) return;
    SceneObject* parent = SceneObject::Create("CharacterPool");
    Scene::Keep(parent);
    _pool.Init(parent);
    _isInitialized = true;
    AtShutdown([] { _pool = {}, _isInitialized = false; });
}
void EnemyPoolManager::InitTargetPool(const std::string& key, std::function<void(Enemy*)> onInit) {
    const EnemyData* row = DataBase::Get<EnemyData>(key);
    if (!row || row->PoolCapacity == 0 || CheckPoolExists(key)) return;
    _pool.CreatePool(key, Resources::Load<Enemy>("DivadaVadad/Character/Enemy"), row->PoolCapacity, std::move(onInit));
}
Enemy* EnemyPoolManager::Get(const std::string& objName) { return _pool.Get(objName, 1); }
void EnemyPoolManager::Return(Enemy* enemy) { _pool.Return(enemy, enemy->Data()->key); }

} // namespace Vantrel
