#pragma once
#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

namespace Engine {

// A moment on the calendar: ticks of 100 ns since the start of year 1.
struct DateTime {
    int64_t ticks = 0;

    static const DateTime Min, Max;
    static constexpr int64_t TicksPerSecond = 10'000'000, TicksPerDay = 86'400 * TicksPerSecond;
    static constexpr std::string_view UtcStamp = "yyyy-MM-ddTHH:mm:ss.fffffffZ", General = "M/d/yyyy h:mm:ss tt";

    static DateTime Now(); // local time, by the settable wall clock
    static DateTime UtcNow();
    static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);

    int Day() const;
    int Hour() const { return int(ticks / (3600 * TicksPerSecond) % 24); }
    int Minute() const { return int(ticks / (60 * TicksPerSecond) % 60); }
    int Second() const { return int(ticks / TicksPerSecond % 60); }
    DateTime Date() const { return {ticks - ticks % TicksPerDay}; } // at midnight
    DateTime AddSeconds(double seconds) const;                      // held within Min and Max
    DateTime AddDays(double days) const { return AddSeconds(days * 86'400); }
    double SecondsSince(DateTime earlier) const { return double(ticks - earlier.ticks) / TicksPerSecond; }
    auto operator<=>(const DateTime&) const = default;

    // Patterns of yyyy M MM d dd H HH h hh m mm s ss f... F... (without trailing zeros) tt; all else stands for itself.
    std::string ToText(std::string_view pattern = General) const;
    static bool TryParse(std::string_view text, std::string_view pattern, DateTime& value); // exactly in this form
};

// A length of time: 00:03:12, 1.02:00:05 with days, 00:00:01.5000000 with a fraction.
std::string DurationToText(int64_t ticks);
bool TryParseDuration(std::string_view text, int64_t& ticks);

} // namespace Engine
