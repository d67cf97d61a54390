#include "Game/Battle/ObjectPool/EffectPoolManager.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Scene.h"
#include "Engine/Resources/Resources.h"
#include "Game/Battle/Effect.h"
#include "Game/Statics/EffectData.h"

namespace Vantrel {

void EffectPoolManager::Init() {
    if (_isInitialized) return;
    SceneObject* parent = SceneObject::Create("EffectObjectPool");
    Scene::Keep(parent);
    _poolController.Init(parent);
    _isInitialized = true;
    AtShutdown([] { _poolController = {}, _isInitialized = false; });
}
void EffectPoolManager::Release() { _poolController.Release(); }

Effect* EffectPoolManager::Get(const std::string& objName) {
    const EffectData* row = DataBase::Get<EffectData>(objName);
    if (!row) return nullptr;
    if (!_poolController.CheckPoolExists(row->key)) {
        // All effects share one template; what each of them shows stands in Effects/Effects.
        auto* origin = ParticleSystem::Has(row->Prefab) ? Resources::Load<Effect>("DivadaVadad/Effect/Effect") : nullptr;
        if (!origin) {
            Log::Error("CreateEffect: 경로에 이펙트가 없거나 Effect 컴포넌트가 없습니다! 경로(DivadaVadad/Effect/" + row->Prefab + ")");
            return nullptr;
        }
        _poolController.CreatePool(row->key, origin, row->PoolCapacity, [row](Effect* effect) { effect->Init(row); });
    }
    return _poolController.Get(row->key, row->PoolCapacity);
}
void EffectPoolManager::Return(Effect* effect) { _poolController.Return(effect, effect->Data()->key); }
void EffectPoolManager::DestroyPools(E_PoolType poolType) {
    for (const EffectData* row : EffectData::GetAllData())
        if (row->PoolType_Enum == poolType && _poolController.CheckPoolExists(row->key)) _poolController.ReleasePool(row->key);
}

} // namespace Vantrel
