/*
 * Builds the timed waits of CoroutineUtil from two routines, one for plain time and one that adds
 * a predicate; the public functions just choose a clock and two flags. WaitUntil and WaitWhile
 * need no clock. CoroutineWaiter instead waits on a flag that Signal clears and each finished wait
 * sets again.
 */
#include "Framework/Util/CoroutineUtil.h"
#include "Engine/Core/Time.h"

namespace Quorvel {

using namespace Engine;

Routine CoroutineUtil::WaitFor(Clock clock, double sec) {
    double end = clock() + sec;
    co_await Until([clock, end] { return clock() >= end; });
}

// isOr tells whether time alone may end the wait, isUntil which answer of the predicate ends it.
// With 2 seconds and isOr, the predicate is asked at second 1, and second 2 ends the wait without
// asking. Without isOr, second 1 just waits on, and from second 2 the predicate decides.
Routine CoroutineUtil::WaitFor_PredicateJob(Clock clock, double sec, Predicate predicate, bool isOr, bool isUntil) {
    double end = clock() + sec;
    // Capturing by reference works because the locals and parameters live in the routine's frame
    // while it is suspended.
    co_await Until([&] {
        bool isTimeOver = clock() >= end;
        if (!predicate || isTimeOver == isOr) return isTimeOver;
        return predicate() == isUntil;
    });
}

Routine CoroutineUtil::WaitForSeconds(double sec) { return WaitFor(&Time::Now, sec); }
Routine CoroutineUtil::WaitForSecondsUnscaled(double sec) { return WaitFor(&Time::UnscaledNow, sec); }
Routine CoroutineUtil::WaitForSecondsRealtime(double sec) { return WaitFor(&Time::RealNow, sec); }
Routine CoroutineUtil::WaitUntil(Predicate predicate) {
    // A missing predicate ends the wait at once; calling an empty function would throw.
    co_await Until([&] { return !predicate || predicate(); });
}
Routine CoroutineUtil::WaitWhile(Predicate predicate) {
    co_await Until([&] { return !predicate || !predicate(); });
}

Routine CoroutineUtil::WaitForSecondsOrUntil(double sec, Predicate predicate) {
    return WaitFor_PredicateJob(&Time::Now, sec, std::move(predicate), true, true);
}
Routine CoroutineUtil::WaitForSecondsAndUntil(double sec, Predicate predicate) {
    return WaitFor_PredicateJob(&Time::Now, sec, std::move(predicate), false, true);
}
Routine CoroutineUtil::WaitForSecondsOrWhile(double sec, Predicate predicate) {
    return WaitFor_PredicateJob(&Time::Now, sec, std::move(predicate), true, false);
}
Routine CoroutineUtil::WaitForSecondsAndWhile(double sec, Predicate predicate) {
    return WaitFor_PredicateJob(&Time::Now, sec, std::move(predicate), false, false);
}
Routine CoroutineUtil::WaitForSecondsUnscaledOrUntil(double sec, Predicate predicate) {
    return WaitFor_PredicateJob(&Time::UnscaledNow, sec, std::move(predicate), true, true);
}
Routine CoroutineUtil::WaitForSecondsUnscaledAndUntil(double sec, Predicate predicate) {
    return WaitFor_PredicateJob(&Time::UnscaledNow, sec, std::move(predicate), false, true);
}
Routine CoroutineUtil::WaitForSecondsUnscaledOrWhile(double sec, Predicate predicate) {
    return WaitFor_PredicateJob(&Time::UnscaledNow, sec, std::move(predicate), true, false);
}
Routine CoroutineUtil::WaitForSecondsUnscaledAndWhile(double sec, Predicate predicate) {
    return WaitFor_PredicateJob(&Time::UnscaledNow, sec, std::move(predicate), false, false);
}
Routine CoroutineUtil::WaitForSecondsRealtimeOrUntil(double sec, Predicate predicate) {
    return WaitFor_PredicateJob(&Time::RealNow, sec, std::move(predicate), true, true);
}
Routine CoroutineUtil::WaitForSecondsRealtimeAndUntil(double sec, Predicate predicate) {
    return WaitFor_PredicateJob(&Time::RealNow, sec, std::move(predicate), false, true);
}
Routine CoroutineUtil::WaitForSecondsRealtimeOrWhile(double sec, Predicate predicate) {
    return WaitFor_PredicateJob(&Time::RealNow, sec, std::move(predicate), true, false);
}
Routine CoroutineUtil::WaitForSecondsRealtimeAndWhile(double sec, Predicate predicate) {
    return WaitFor_PredicateJob(&Time::RealNow, sec, std::move(predicate), false, false);
}

Routine CoroutineWaiter::Wait() {
    co_await While([this] { return _isWait; });
    // Set after the wait, not before it; otherwise a signal given early would be lost.
    _isWait = true;
}
// Ends by signal or timeout, and the caller is not told which. A signal that comes after the
// timeout stays for the next wait.
Routine CoroutineWaiter::Wait(float timeoutSec) {
    float start = float(Time::RealNow());
    co_await While([this, start, timeoutSec] { return _isWait && timeoutSec > float(Time::RealNow()) - start; });
    _isWait = true;
}

} // namespace Quorvel
