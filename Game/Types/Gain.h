#pragma once
#include "Engine/Math/Vector.h"
#include "Game/Types/Names.h"
#include <optional>

namespace Vantrel {

// How a gain is told where its counter is on the screen.
struct Gain {
    std::optional<Vector3> from = {}; // it flies into the counter from here, a place on the screen; else as the last one did
    bool isSilent = false;            // nothing flies
    bool isCollected = true;          // quests count it
};

} // namespace Vantrel
