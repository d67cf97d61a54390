#pragma once
#include "Game/Common/Names.h"
#include <cstdint>

namespace Vantrel {

// The hero.
class Player {
public:
    static Player* Instance(); // none before the game scene
    int64_t GetMaxCargo() const;
};

} // namespace Vantrel
