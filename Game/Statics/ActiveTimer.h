#pragma once
#include "Engine/Text/DateTime.h"
#include <functional>
#include <string_view>

namespace Quorvel::Statics {

using namespace Engine;

// Some days in which something is on offer, and a time of grace after them.
class ActiveTimer {
public:
    using Clock = std::function<DateTime()>; // local time
    static ActiveTimer MIN_TIMER();          // never

    ActiveTimer(DateTime start, DateTime end, Clock getLocalNow) : ActiveTimer(start, end, 0, std::move(getLocalNow)) {}
    ActiveTimer(DateTime start, DateTime end, int64_t extraEndMinutes, Clock getLocalNow);
    // From remote settings: on (1), first and last moment, and minutes of grace.
    static ActiveTimer CreateFromRemoteConfig(std::string_view enableKey, std::string_view startDateKey, std::string_view endDateKey,
                                              Clock getLocalNow);
    static ActiveTimer CreateFromRemoteConfig(std::string_view enableKey, std::string_view startDateKey, std::string_view endDateKey,
                                              std::string_view extraEndKey, Clock getLocalNow);

    bool IsLivePeriod() const { return IsWithin(_end); }
    bool IsGracePeriod() const { return IsWithin(_extraEnd); }
    double RemainTime() const { return _end.SecondsSince(_getLocalNow()); }
    void SetEnd() { _start = _end = _extraEnd = DateTime::Min; }
    void ForceActive_ForCheat();

private:
    bool IsWithin(DateTime end) const;

    DateTime _start, _end, _extraEnd;
    Clock _getLocalNow;
};

} // namespace Quorvel::Statics
