/*
 * Reads dates from text and turns remaining seconds into short countdown texts, with larger units
 * as the time grows.
 */
#include "Framework/Util/TimeUtil.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"

namespace Quorvel {

using Engine::Format;

Engine::DateTime TimeUtil::ParseDateTime(std::string_view text, std::string_view format) {
    static const LogClassPrinter _printer("TimeUtil", "#FF0000");
    Engine::DateTime value;
    if (Engine::DateTime::TryParse(text, format, value)) return value;
    _printer.Error("ParseDateTime", std::string(text) + "를 파싱할 수 없습니다.");
    return Engine::DateTime::Min;
}

std::string TimeUtil::GetRemainTimeText_mmss(double seconds) {
    // Written this way round, the test catches NaN as well as 0 and below.
    if (!(seconds > 0)) return GetEndedText();
    int64_t s = Engine::TruncToLong(seconds);
    return Format("{0:00}:{1:00}", s / 60, s % 60);
}

std::string TimeUtil::GetRemainTimeText_ms(int seconds) {
    return seconds >= 60 ? Format("{0}m{1}s", seconds / 60, seconds % 60) : Format("{0}s", seconds);
}

std::string TimeUtil::GetRemainTimeText(double seconds) {
    // 104400 seconds are 1740 minutes, 29 hours and 1 day, which gives 1d 5h. Less than an hour,
    // or a negative value, falls through to the mmss form.
    int64_t minutes = Engine::TruncToLong(seconds) / 60, hours = minutes / 60, days = hours / 24;
    if (days > 0) return Format("{0}d {1}h", days, hours % 24);
    if (hours > 0) return Format("{0}h {1}m", hours, minutes % 60);
    return GetRemainTimeText_mmss(seconds);
}

} // namespace Quorvel
