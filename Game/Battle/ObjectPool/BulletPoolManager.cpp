#include "Game/Battle/ObjectPool/BulletPoolManager.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Scene.h"
#include "Engine/Resources/Resources.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Game/Battle/Bullet.h"
#include "Game/Statics/BulletData.h"

namespace Vantrel {

void BulletPoolManager::Init() {
    if (_parent) return;
    _parent = SceneObject::Create("BulletObjectPool");
    Scene::Keep(_parent.Get());
    _pools.Init(_parent.Get());
    AtShutdown([] { _pools = {}; });
}
void BulletPoolManager::Release() {
    _pools.ReturnAll();
    _pools.Release();
    if (_parent) Destroy(_parent.Get());
}
Bullet* BulletPoolManager::Get(const std::string& key) {
    if (!_pools.CheckPoolExists(key)) {
        const BulletData* row = DataBase::Get<BulletData>(key);
        if (!row) {
            LogClassPrinter("BulletPoolManager", "A52ADD").Error("OnGet", "BulletData가 없습니다. key(" + key + ")");
            return nullptr;
        }
        _pools.CreatePool(key, Resources::Load<Bullet>("DivadaVadad/Bullet/Bullet"), 1, [row](Bullet* bullet) { bullet->SetUp(row); });
    }
    return _pools.Get(key, 1);
}
void BulletPoolManager::Return(Bullet* bullet) {
    if (bullet->Data()) _pools.Return(bullet, bullet->Data()->key);
}

} // namespace Vantrel
