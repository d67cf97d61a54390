/*
 * Converts between tick counts, calendar dates and text. The calendar arithmetic is left to
 * std::chrono, which counts days from 1970, so DateOf and Of shift by DaysToUnix in opposite
 * directions. ToText and TryParse both walk a pattern with NextPiece, one writing each piece and
 * the other taking it off the front of the text. Durations are bare tick counts, and their parser
 * borrows TryParse for the part after the days.
 */
#include "Engine/Text/DateTime.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include <chrono>
#include <cstdio>

namespace Engine {

using std::chrono::days, std::chrono::sys_days, std::chrono::year_month_day;

static constexpr int64_t DaysToUnix = 719'162; // from year 1 to 1970
const DateTime DateTime::Min{0}, DateTime::Max{3'155'378'975'999'999'999};

// Ticks 0 give day -719,162 as chrono counts, which is 1 January of year 1. The division drops the
// time of day.
static year_month_day DateOf(DateTime t) { return sys_days(days(t.ticks / DateTime::TicksPerDay - DaysToUnix)); }

DateTime DateTime::Now() { return {Time::LocalTicks()}; }
DateTime DateTime::UtcNow() { return {Time::UtcTicks()}; }
DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second) {
    sys_days date = year_month_day{std::chrono::year(year), std::chrono::month(unsigned(month)), std::chrono::day(unsigned(day))};
    int64_t seconds = (date.time_since_epoch().count() + DaysToUnix) * 86'400 + hour * 3600 + minute * 60 + second;
    return {seconds * TicksPerSecond};
}
int DateTime::Day() const { return int(unsigned(DateOf(*this).day())); }
DateTime DateTime::AddSeconds(double seconds) const {
    // The clamp keeps the result within years 1 to 9999, the range that TryParse accepts too.
    return {Clamp(AddSaturated(ticks, RoundToLong(seconds * TicksPerSecond)), Min.ticks, Max.ticks)};
}

namespace {
// One piece of a pattern: a letter repeated, or a character that stands for itself.
struct Piece {
    char letter;
    int count;
    std::string_view rest;
};
// The pattern must not be empty. A letter takes its whole run, so "yyyy-MM" gives {'y', 4, "-MM"};
// any other character gives letter 0 and is taken singly, which sends it to the default case of
// both callers.
Piece NextPiece(std::string_view pattern) {
    char letter = pattern[0];
    if (std::string_view("yMdHhmsfFt").find(letter) == std::string_view::npos) return {0, 1, pattern.substr(1)};
    size_t end = pattern.find_first_not_of(letter);
    if (end == std::string_view::npos) end = pattern.size();
    return {letter, int(end), pattern.substr(end)};
}
// Pads with zeros up to the given digits but never cuts: 7 with two digits is "07", and 2024 with
// two stays "2024".
void AppendNumber(std::string& text, int64_t number, int digits) {
    std::string s = std::to_string(number);
    if (int(s.size()) < digits) text.append(size_t(digits) - s.size(), '0');
    text += s;
}
} // namespace

std::string DateTime::ToText(std::string_view pattern) const {
    std::string text;
    year_month_day date = DateOf(*this);
    while (!pattern.empty()) {
        Piece piece = NextPiece(pattern);
        // Maps 0 to 12 and 13 to 1: (0 + 11) % 12 + 1 = 12, and (13 + 11) % 12 + 1 = 1.
        int hour12 = (Hour() + 11) % 12 + 1;
        switch (piece.letter) {
        case 'y': AppendNumber(text, int(date.year()), piece.count); break;
        case 'M': AppendNumber(text, unsigned(date.month()), piece.count); break;
        case 'd': AppendNumber(text, unsigned(date.day()), piece.count); break;
        case 'H': AppendNumber(text, Hour(), piece.count); break;
        case 'h': AppendNumber(text, hour12, piece.count); break;
        case 'm': AppendNumber(text, Minute(), piece.count); break;
        case 's': AppendNumber(text, Second(), piece.count); break;
        case 't': text += Hour() < 12 ? "AM" : "PM"; break;
        case 'f':
        case 'F': {
            std::string fraction;
            AppendNumber(fraction, ticks % TicksPerSecond, 7);
            // The fraction is first written with all 7 digits, so that cutting it keeps the
            // leading ones: 0.05 s is "0500000", and "ff" leaves "05". Digits are cut off here,
            // not rounded.
            fraction.resize(size_t(piece.count), '0');
            if (piece.letter == 'F') {
                fraction.resize(fraction.find_last_not_of('0') + 1);
                // With nothing left of the fraction, the point written just before it would
                // dangle, so "ss.FFF" gives "05" for a whole second.
                if (fraction.empty() && text.ends_with('.')) text.pop_back();
            }
            text += fraction;
            break;
        }
        default: text += pattern[0];
        }
        pattern = piece.rest;
    }
    return text;
}

// The value is written only on success. Parts that the pattern does not name keep their defaults,
// which add up to midnight on 1 January of year 1.
bool DateTime::TryParse(std::string_view text, std::string_view pattern, DateTime& value) {
    int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0, half = -1;
    int64_t fraction = 0;
    // Takes digits off the front of the text, at most `most` of them, and fails below `least`. A
    // single letter allows two digits, so "M" reads both "7" and "12", while "MM" insists on two.
    auto read = [&text](int& number, int least, int most) {
        int count = 0;
        for (number = 0; count < most && !text.empty() && text[0] >= '0' && text[0] <= '9'; ++count, text.remove_prefix(1))
            number = number * 10 + (text[0] - '0');
        return count >= least;
    };
    while (!pattern.empty()) {
        Piece piece = NextPiece(pattern);
        int least = piece.count, most = piece.count < 2 ? 2 : piece.count;
        bool isRight = true;
        switch (piece.letter) {
        case 'y': isRight = read(year, least, most); break;
        case 'M': isRight = read(month, least, most); break;
        case 'd': isRight = read(day, least, most); break;
        case 'H':
        case 'h': isRight = read(hour, least, most); break;
        case 'm': isRight = read(minute, least, most); break;
        case 's': isRight = read(second, least, most); break;
        case 't':
            half = text.starts_with("AM") ? 0 : text.starts_with("PM") ? 1 : -1;
            isRight = half >= 0;
            if (isRight) text.remove_prefix(2);
            break;
        case 'f':
        case 'F': {
            size_t before = text.size();
            int number;
            isRight = piece.count <= 7 && read(number, piece.letter == 'f' ? piece.count : 0, piece.count);
            // Scales what was read to ticks by counting up to 7 digits: "25" is two digits, so
            // five more tens make it 2,500,000 ticks, a quarter of a second.
            if (isRight)
                for (fraction = number; before - text.size() < 7; ++before) fraction *= 10;
            break;
        }
        default:
            // For ".F" a missing point is no error, because the F piece that comes next accepts
            // zero digits; "00:03:12" thus matches "HH:mm:ss.FFFFFFF".
            if (text.starts_with(pattern[0]))
                text.remove_prefix(1);
            else
                isRight = pattern.starts_with(".F"); // a fraction that is not there takes its point with it
        }
        if (!isRight) return false;
        pattern = piece.rest;
    }
    if (half >= 0) {
        if (hour < 1 || hour > 12) return false;
        // The remainder turns 12 into 0 before the half day is added: 12 AM becomes 0, 12 PM
        // becomes 12 and 1 PM becomes 13.
        hour = hour % 12 + half * 12;
    }
    year_month_day date{std::chrono::year(year), std::chrono::month(unsigned(month)), std::chrono::day(unsigned(day))};
    // Text left over is a failure too. The date check knows the lengths of months and leap years,
    // so 30 February is refused here, before Of would turn it into some other day.
    if (!text.empty() || year < 1 || year > 9999 || !date.ok() || hour > 23 || minute > 59 || second > 59) return false;
    value.ticks = Of(year, month, day, hour, minute, second).ticks + fraction;
    return true;
}

std::string DurationToText(int64_t ticks) {
    std::string text = ticks < 0 ? "-" : "";
    // Negating as unsigned also works for the lowest int64_t, whose positive counterpart does not
    // fit in an int64_t.
    uint64_t rest = ticks < 0 ? 0 - uint64_t(ticks) : uint64_t(ticks);
    uint64_t seconds = rest / DateTime::TicksPerSecond, fraction = rest % DateTime::TicksPerSecond;
    char buffer[64];
    // Days appear only when there are some: 93,605 seconds are one day and 7,205 seconds, so "1."
    // comes before "02:00:05".
    if (seconds >= 86'400) text += std::to_string(seconds / 86'400) + ".";
    std::snprintf(buffer, sizeof buffer, "%02d:%02d:%02d", int(seconds / 3600 % 24), int(seconds / 60 % 60), int(seconds % 60));
    text += buffer;
    if (fraction) {
        std::snprintf(buffer, sizeof buffer, ".%07d", int(fraction));
        text += buffer;
    }
    return text;
}

bool TryParseDuration(std::string_view text, int64_t& ticks) {
    bool isNegative = text.starts_with('-');
    if (isNegative) text.remove_prefix(1);
    int64_t dayCount = 0;
    size_t point = text.find('.'), colon = text.find(':');
    // A point before the first colon ends the days; one after it starts the fraction. So
    // "1.02:00:05" has a day, and "00:00:01.5" has none.
    if (point < colon && colon != std::string_view::npos) {
        for (char c : text.substr(0, point)) {
            if (c < '0' || c > '9' || dayCount > 9'999'999) return false;
            dayCount = dayCount * 10 + (c - '0');
        }
        text.remove_prefix(point + 1);
    }
    DateTime time;
    // The pattern names no date, so the parsed moment lies on the first day of year 1 and its
    // ticks are simply the time since midnight. Hours therefore end at 23; longer durations need
    // the days in front.
    if (!DateTime::TryParse(text, "HH:mm:ss.FFFFFFF", time)) return false;
    ticks = dayCount * DateTime::TicksPerDay + time.ticks;
    if (isNegative) ticks = -ticks;
    return true;
}

} // namespace Engine
