#pragma once
#include "PlayerLevelForm_Base.h"

namespace Vantrel {

// The hero's level on its emblem.
class PlayerLevelForm : public PlayerLevelForm_Base {
public:
    void SetLevel(int level);
};

} // namespace Vantrel
