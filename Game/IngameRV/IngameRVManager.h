#pragma once
#include "Game/Common/Names.h"
#include <cstdint>
#include <functional>

namespace Vantrel {

// The videos that a player may watch for a reward. When there is none to watch, or it is broken off, he is told, and nothing is called.
class IngameRVManager {
public:
    static void PlayLevelUpRV(int32_t level, std::function<void()> onDoneSuccess);
    static void PlayGiftChestRV(std::function<void()> onDoneSuccess);
};

} // namespace Vantrel
