#pragma once
#include "Framework/Core/App.h"
#include "Game/Types/Names.h"
#include <functional>

namespace Vantrel {

// Does something a little later, whatever becomes of the scene meanwhile.
class CoroutineHelper {
public:
    static void WaitAndAction(float seconds, std::function<void()> action) { App::Coroutine(Co_WaitAndAction(seconds, std::move(action))); }

private:
    static Routine Co_WaitAndAction(float seconds, std::function<void()> action) {
        co_await Seconds(seconds);
        action();
    }
};

} // namespace Vantrel
