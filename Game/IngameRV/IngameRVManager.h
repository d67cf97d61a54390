#pragma once
#include "Game/Common/Names.h"
#include <functional>

namespace Vantrel {

// The videos that a player may watch for a reward.
class IngameRVManager {
public:
    static void PlayGiftChestRV(std::function<void()> onDoneSuccess); // not called when there is no video to watch
};

} // namespace Vantrel
