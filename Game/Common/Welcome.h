#pragma once
#include "Engine/Core/Routine.h"

namespace Vantrel {

// For windows that nobody has asked for: they open neither above or below one that is in use, nor while the hero hunts by himself.
class Welcome {
public:
    static bool IsNow();
    // For those that open where he comes to. Whoever walks past is left in peace.
    static Engine::Routine Wait();
};

} // namespace Vantrel
