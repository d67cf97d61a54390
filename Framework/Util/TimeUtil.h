#pragma once
#include "Engine/Text/DateTime.h"
#include <string>
#include <string_view>

namespace Quorvel {

// Dates out of texts, and texts for countdowns.
class TimeUtil {
public:
    static constexpr std::string_view DEFAULT_DATE_FORMAT = "yyyy/MM/dd/HH/mm";

    static Engine::DateTime ParseDateTime(std::string_view text, std::string_view format = DEFAULT_DATE_FORMAT); // or the earliest date
    static std::string GetRemainTimeText_mmss(double seconds);                                                   // 125:03
    static std::string GetRemainTimeText(double seconds);                                                        // 1d 5h, 5h 3m, 59:59
    static std::string GetRemainTimeText_ms(int seconds);                                                        // 5m3s, 42s
    static std::string GetEndedText() { return "Ended"; }                                                        // for 0 and below
};

} // namespace Quorvel
