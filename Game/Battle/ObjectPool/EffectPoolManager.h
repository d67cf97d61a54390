#pragma once
#include "Game/Battle/Effect.h"
#include "Game/Battle/ObjectPool/ObjectPoolManager.h"
#include "Game/Types/BattleTypes.h"

namespace Vantrel {

// The effects that are not playing, by their keys in the table. A pool is made when its effect is first asked for.
class EffectPoolManager {
public:
    static void Init();
    static bool IsInitialized();
    static void Release();
    static Effect* Get(const std::string& objName); // none when there is no such effect; its taker sets it up
    static void Return(Effect* effect);
    static void ReturnAll();
    static void DestroyPools(E_PoolType poolType); // of one kind: they are made anew when they are needed again
};

} // namespace Vantrel
