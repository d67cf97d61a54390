#pragma once
#include "Engine/Core/Routine.h"

namespace Vantrel {

// For windows that open where the hero comes to.
class Welcome {
public:
    static bool IsNow(); // none lies above another one
    // Who was busy as he came has to stand there; one that hides the world lets him run past.
    static Engine::Routine Wait(bool hidesWorld);
};

} // namespace Vantrel
