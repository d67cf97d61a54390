#pragma once
#include "Engine/Core/Routine.h"
#include <functional>

namespace Quorvel {

// A kit: not all of it is used. Waits for frame routines, on three clocks: the game's (it follows the time scale), the unscaled and the
// real one. A wait begins with its first step; one that is already over costs no frame. Without a predicate the combined ones are plain
// waits.
class CoroutineUtil {
    using Routine = Engine::Routine;
    using Clock = double (*)();

public:
    using Predicate = std::function<bool()>;

    static Routine WaitForSeconds(double sec);
    static Routine WaitForSecondsUnscaled(double sec);
    static Routine WaitForSecondsRealtime(double sec);
    static Routine WaitUntil(Predicate predicate);
    static Routine WaitWhile(Predicate predicate);

    // Or: whichever comes first. And: both; the predicate is not asked before the time is over.
    static Routine WaitForSecondsOrUntil(double sec, Predicate predicate);
    static Routine WaitForSecondsAndUntil(double sec, Predicate predicate);
    static Routine WaitForSecondsOrWhile(double sec, Predicate predicate);
    static Routine WaitForSecondsAndWhile(double sec, Predicate predicate);
    static Routine WaitForSecondsUnscaledOrUntil(double sec, Predicate predicate);
    static Routine WaitForSecondsUnscaledAndUntil(double sec, Predicate predicate);
    static Routine WaitForSecondsUnscaledOrWhile(double sec, Predicate predicate);
    static Routine WaitForSecondsUnscaledAndWhile(double sec, Predicate predicate);
    static Routine WaitForSecondsRealtimeOrUntil(double sec, Predicate predicate);
    static Routine WaitForSecondsRealtimeAndUntil(double sec, Predicate predicate);
    static Routine WaitForSecondsRealtimeOrWhile(double sec, Predicate predicate);
    static Routine WaitForSecondsRealtimeAndWhile(double sec, Predicate predicate);

private:
    static Routine WaitFor(Clock clock, double sec);
    static Routine WaitFor_PredicateJob(Clock clock, double sec, Predicate predicate, bool isOr, bool isUntil);
};

// A signal that one routine waits for and other code gives. Given too early it stays; each wait uses it up, so the next needs a new one.
// Outlives the routines that wait for it.
class CoroutineWaiter {
public:
    void Signal() { _isWait = false; }
    Engine::Routine Wait();
    Engine::Routine Wait(float timeoutSec); // of real time

private:
    bool _isWait = true;
};

} // namespace Quorvel
