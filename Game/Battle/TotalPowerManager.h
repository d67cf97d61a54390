#pragma once
#include "Game/Common/Names.h"

namespace Vantrel {

// The hero's combat power, one number for all strength.
class TotalPowerManager {
public:
    static inline bool IsShowToastPopup = true; // a change is told on the screen
};

} // namespace Vantrel
