/*
 * Lends out effects from pools by table key, each made at the first Get from a shared template and
 * filled by its table row. An unknown name or a prefab without particles gives null. Init has to
 * come first, because a pool needs the parent it creates.
 */
#include "Game/Battle/ObjectPool/EffectPoolManager.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Resources/Resources.h"
#include "Game/Battle/Effect.h"
#include "Game/Statics/EffectData.h"

namespace Vantrel {

static PerRun<ObjectPoolManager<Effect>> pools;

void EffectPoolManager::Init() { pools->Init("EffectObjectPool"); }
bool EffectPoolManager::IsInitialized() { return pools && pools->IsInit(); }
void EffectPoolManager::Release() { pools->Release(); }
void EffectPoolManager::ReturnAll() { pools->ReturnAll(); }

Effect* EffectPoolManager::Get(const std::string& objName) {
    const EffectData* row = DataBase::Get<EffectData>(objName);
    if (!row) return nullptr;
    if (!pools->CheckPoolExists(row->key)) {
        // All effects share one template; what each of them shows stands in Effects/Effects.
        auto* origin = ParticleSystem::Has(row->Prefab) ? Resources::Load<Effect>("DivadaVadad/Effect/Effect") : nullptr;
        if (!origin) {
            Log::Error("CreateEffect: 경로에 이펙트가 없거나 Effect 컴포넌트가 없습니다! 경로(DivadaVadad/Effect/" + row->Prefab + ")");
            return nullptr;
        }
        // The row's capacity counts twice: as the size at the start, and in Get as the number
        // added when the last idle one is taken.
        pools->CreatePool(row->key, origin, row->PoolCapacity, [row](Effect* effect) { effect->Init(row); });
    }
    return pools->Get(row->key, row->PoolCapacity);
}
void EffectPoolManager::Return(Effect* effect) { pools->Return(effect, effect->Data()->key); }
// Goes by the table and skips rows whose effect has no pool yet.
void EffectPoolManager::DestroyPools(E_PoolType poolType) {
    for (const EffectData* row : EffectData::GetAllData())
        if (row->PoolType_Enum == poolType && pools->CheckPoolExists(row->key)) pools->ReleasePool(row->key);
}

} // namespace Vantrel
