#pragma once
#include "Engine/Core/PerRun.h"
#include "Game/Weapon/WeaponDraws.h"
#include "Game/Weapon/WeaponForge.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

// All about the player's weapons, under one name. Each part is a class of its own: take the one that you need.
class WeaponManager : public Arsenal, public WeaponSlots, public WeaponForge, public WeaponDraws {
public:
    static bool Init();
    static void Release();

    static inline RunEvent<> OnFinishInit;
};

} // namespace Vantrel
