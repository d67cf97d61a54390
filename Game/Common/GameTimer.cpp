/*
 * Counts a time up towards an alarm, by the steps its owner feeds in. With a negative alarm the
 * time runs on and no step calls the listeners.
 */
#include "Game/Common/GameTimer.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include <algorithm>

namespace Vantrel {

float GameTimer::RemainTime() const { return _timeOver || _alarmTime < 0 ? 0 : std::max(_alarmTime - _time, 0.f); }

// With the alarm at 10, a remaining 3 sets the time to 7.
void GameTimer::SetRemainTime(float remainTime) {
    if (remainTime < 0)
        Log::Warning(Format("GameTimer : RemainTime 에 음수를 넣으려 합니다! : {0}", remainTime));
    else
        _time = std::max(_alarmTime - remainTime, 0.f);
}

float GameTimer::ElapsedRate() const {
    if (_alarmTime < 0) return -1;
    return _timeOver || _alarmTime == 0 ? 1 : Clamp01(_time / _alarmTime);
}

void GameTimer::StartTimer(float alarmTime) {
    _timeOver = false;
    _time = 0;
    SetAlarmTime(alarmTime);
}

void GameTimer::ResetAndStop() {
    StartTimer(-1);
    _timeOver = true;
}

void GameTimer::ResetTimer(bool clearCallbacks) {
    if (clearCallbacks) RemoveAllAlarmListener();
    StartTimer(-1);
}

void GameTimer::StopAndInvoke() {
    _timeOver = true;
    _events();
}

void GameTimer::ElapsedTime(float deltaTime) {
    if (_timeOver) return;
    _time += deltaTime;
    if (_alarmTime < 0 || _time <= _alarmTime) return;
    // A repeating timer keeps what went past the alarm: with an alarm at 1, a time of 1.2 goes on
    // from 0.2.
    if (_repeat)
        _time -= _alarmTime;
    else {
        _time = _alarmTime;
        _timeOver = true;
    }
    _events(); // a listener may start it anew
}

} // namespace Vantrel
