#pragma once
#include "Game/Common/Names.h"
#include <cstdint>

namespace Vantrel {

// All owned weapons, and what is done with them.
class WeaponManager {
public:
    static int32_t AcquireWeapon(int32_t weaponID, bool isRandomDPS = true, bool isBonusOptions = true, int64_t fixedDPSAdd = 0,
                                 bool isSortDPSList = true); // the new weapon's unique id
};

} // namespace Vantrel
