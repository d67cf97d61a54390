#pragma once
#include "Engine/Core/Event.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// A time and its alarm. Its owner moves it on every frame, with whichever clock suits him; past the alarm it stops, or begins again when it
// repeats, and calls its listeners.
class GameTimer {
public:
    float Time() const { return _time; }
    void SetTime(float time) { _time = time; }
    bool TimeOver() const { return _timeOver; } // it stands still
    void SetTimeOver(bool timeOver) { _timeOver = timeOver; }
    bool Repeat() const { return _repeat; }
    void SetRepeat(bool repeat) { _repeat = repeat; }
    float AlarmTime() const { return _alarmTime; } // -1: none
    void SetAlarmTime(float alarmTime) { _alarmTime = alarmTime < 0 ? -1 : alarmTime; }
    float RemainTime() const; // 0 when it stands still or has no alarm
    void SetRemainTime(float remainTime);
    float ElapsedRate() const; // 0 to 1; -1 without an alarm

    void StartTimer(float alarmTime);
    void ReStartTimer() { StartTimer(_alarmTime); }
    void ResetAndStop();                          // without an alarm
    void ResetTimer(bool clearCallbacks = false); // runs on without an alarm
    void Stop() { _timeOver = true; }
    void StopAndInvoke();
    void ResumeTimer() { _timeOver = false; }
    void ElapsedTime(float deltaTime); // moves it on

    template<class T, class C, class R> void AddAlarmListener(T* who, R (C::*callback)()) { _events.Add(who, callback); }
    template<class T, class C, class R> void RemoveAlarmListener(T* who, R (C::*callback)()) { _events.Remove(who, callback); }
    void AddAlarmListener(void (*callback)()) { _events.Add(callback); }
    void RemoveAlarmListener(void (*callback)()) { _events.Remove(callback); }
    void RemoveAllAlarmListener() { _events.Clear(); }

private:
    bool _timeOver = true;
    float _time = 0;
    float _alarmTime = -1;
    bool _repeat = false;
    Event<> _events;
};

} // namespace Vantrel
