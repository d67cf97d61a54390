#pragma once
#include "Game/Types/Names.h"

namespace Vantrel {

// Brings up everything that the game needs, in one frame and in a fixed order: later steps read what earlier ones have made.
class ProgramLoader {
public:
    void Init(); // once
    void Release(); // all managers know nothing of this run any more

private:
    bool _isInit = false;
};

} // namespace Vantrel
