#pragma once
#include "Engine/Core/Routine.h"
#include <functional>
#include <string>

namespace Vantrel {

// For windows and words that nobody has asked for: they open neither above or below one that is in use, nor while the hero hunts by
// himself.
class Welcome {
public:
    static bool IsNow();
    static bool IsScreenOpening(); // or open; what the smith makes is shown on a card
    // A note about the world, for as long as it is true. False: nobody could read it now, so ask again.
    static bool Tell(const std::string& text, std::function<bool()> isTrue = nullptr);
    // For those that open where he comes to. Who was busy as he came has to stand there; one that hides the world lets him run past.
    static Engine::Routine Wait(bool hidesWorld);
};

} // namespace Vantrel
