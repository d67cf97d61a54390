/*
 * Tells whether the present moment lies within a period, or within that period plus its grace
 * time. Both checks count from the same start, so the grace check is also true during the period
 * itself. The present comes from a clock passed in by the caller.
 */
#include "Game/Statics/ActiveTimer.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Statics/RemoteConfig.h"

namespace Quorvel::Statics {

ActiveTimer::ActiveTimer(DateTime start, DateTime end, int64_t extraEndMinutes, Clock getLocalNow)
    : _start(start), _end(end), _extraEnd(end.AddSeconds(double(extraEndMinutes) * 60)), _getLocalNow(std::move(getLocalNow)) {}

ActiveTimer ActiveTimer::MIN_TIMER() {
    // The clock stands at the greatest date and the end at the least, so neither check can
    // succeed.
    return {DateTime::Min, DateTime::Min, [] { return DateTime::Max; }};
}

ActiveTimer ActiveTimer::CreateFromRemoteConfig(std::string_view enableKey, std::string_view startDateKey, std::string_view endDateKey,
                                                Clock getLocalNow) {
    return CreateFromRemoteConfig(enableKey, startDateKey, endDateKey, "", std::move(getLocalNow));
}

ActiveTimer ActiveTimer::CreateFromRemoteConfig(std::string_view enableKey, std::string_view startDateKey, std::string_view endDateKey,
                                                std::string_view extraEndKey, Clock getLocalNow) {
    if (RemoteConfigAsInt(enableKey) != 1) return MIN_TIMER();
    int extraMinutes = extraEndKey.empty() ? 0 : RemoteConfigAsInt(extraEndKey);
    return {RemoteConfigAsDateTime(startDateKey), RemoteConfigAsDateTime(endDateKey), extraMinutes, std::move(getLocalNow)};
}

bool ActiveTimer::IsWithin(DateTime end) const {
    DateTime now = _getLocalNow();
    // Both ends are included.
    return _start <= now && now <= end;
}

void ActiveTimer::ForceActive_ForCheat() {
    DateTime now = _getLocalNow();
    if (now == DateTime::Max) return; // the timer that never starts
    // Called on the 10th, this runs from the 9th to the 15th, with grace until the 16th.
    _start = now.AddDays(-1);
    _end = now.AddDays(5);
    _extraEnd = _end.AddDays(1);
    Log::Warning(Format("ActiveTimer - _start : {0} / _end : {1} / _extraEnd : {2}", _start, _end, _extraEnd));
}

} // namespace Quorvel::Statics
