#pragma once
#include "Game/Common/Names.h"
#include <cstdint>

namespace Vantrel {

// The hero's combat power, one number for all strength.
class TotalPowerManager {
public:
    static inline bool IsShowToastPopup = true; // a change is told on the screen
    static int64_t TotalPower();
    static float CalculateDPSFactor(); // what criticals, speed and double attacks add to the hero's damage
};

} // namespace Vantrel
