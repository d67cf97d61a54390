#pragma once
#include "Engine/Core/Routine.h"

namespace Vantrel {

// For windows that nobody has asked for: they open neither above or below one that is in use, nor while the hero hunts by himself.
class Welcome {
public:
    static bool IsNow();
    // For those that open where he comes to. Who was busy as he came has to stand there.
    static Engine::Routine Wait();
};

} // namespace Vantrel
