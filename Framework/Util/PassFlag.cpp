/*
 * Lets routines wait, frame by frame, until a shared outcome is set or time runs out.
 */
#include "Framework/Util/PassFlag.h"
#include "Engine/Core/Log.h"
#include <limits>

namespace Quorvel {

Engine::Routine PassFlag::Wait(std::string log) { return Wait(std::numeric_limits<float>::infinity(), std::move(log)); }

Engine::Routine PassFlag::Wait(float timeoutSec, std::string log) {
    double begin = Engine::Time::RealNow();
    // An outcome already set ends the wait at once. A timeout is stored in the flag itself, so
    // other waiting routines end with it too.
    while (_result == EResult::None) {
        if (Engine::Time::RealNow() - begin >= timeoutSec) {
            _result = EResult::Timeout;
            break;
        }
        if (!log.empty()) Engine::Log::Info(log);
        co_await Engine::NextFrame();
    }
}

} // namespace Quorvel
