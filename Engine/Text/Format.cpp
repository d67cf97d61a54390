/*
 * Renders values as text by .NET-like format strings and fills them into patterns with numbered
 * places such as "{0,8:0.00}". FormatAll splits the pattern and asks each FormatValue for its
 * text, which picks the way by kind. Numbers first become a Decimal, so rounding, grouping and
 * percent work on decimal digits and not on binary fractions. NumberText then chooses between the
 * standard letter formats, built on Fixed and General, and a custom pattern handled by Patterned.
 */
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"
#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>

namespace Engine {
namespace {

// A number in decimal digits: 0.digits times ten to the power of point.
struct Decimal {
    bool isNegative = false;
    std::string digits; // without zeros at either end; empty for 0
    // Where the point sits relative to the first digit: 1200 is "12" with 4, 12.5 is "125" with 2,
    // and 0.05 is "5" with -1. It is 0 when there are no digits.
    int point = 0;

    explicit Decimal(int64_t value) : isNegative(value < 0) {
        // The sign is cut from the text, not negated away, so the lowest int64_t works too.
        digits = std::to_string(value).substr(isNegative);
        point = int(digits.size());
        Strip();
    }
    // What lies beyond a float's 7 digits (a double's 15) is noise: 1.15f is 1.15, whatever the bits say.
    Decimal(double value, int precision) : isNegative(std::signbit(value)) {
        // The largest double has 309 digits before the point, and "%.0f" writes them all.
        char buffer[400];
        value = std::fabs(value);
        // A value with more whole digits than the precision is written out in full, since rounding
        // it to the precision would put zeros into its whole part.
        if (value >= std::pow(10., precision)) {
            digits = std::string(buffer, size_t(std::snprintf(buffer, sizeof buffer, "%.0f", value)));
            point = int(digits.size());
        } else {
            std::snprintf(buffer, sizeof buffer, "%.*e", precision - 1, value);
            digits = buffer[0] + std::string(buffer + 2, size_t(precision - 1));
            // For 1.15 and precision 7 the buffer holds "1.150000e+00"; the exponent's sign is at
            // 7 + 2 = 9. One is added because the digits here start after the point.
            point = std::atoi(buffer + precision + 2) + 1;
        }
        Strip();
    }
    void Strip() {
        digits.resize(digits.find_last_not_of('0') + 1);
        size_t zeros = std::min(digits.find_first_not_of('0'), digits.size());
        digits.erase(0, zeros);
        // Each zero dropped in front moves the point one place; zeros dropped at the end change
        // nothing, because the point is counted from the front.
        point -= int(zeros);
        if (digits.empty()) point = 0;
    }
    void Round(int decimals) { // halves away from zero
        // The number of digits that stay. 2.345 to two decimals keeps 1 + 2 = 3, and the next
        // digit, 5, lifts "234" to "235". Below zero, even the first digit is too small to round
        // up.
        int kept = point + decimals;
        if (kept >= int(digits.size())) return;
        bool goesUp = kept >= 0 && digits[size_t(kept)] >= '5';
        digits.resize(size_t(std::max(kept, 0)));
        if (goesUp) {
            int i = kept - 1;
            while (i >= 0 && digits[size_t(i)] == '9') digits[size_t(i--)] = '0';
            if (i >= 0)
                ++digits[size_t(i)];
            else {
                // All the kept digits were nines, or none were kept: 9.96 to one decimal goes from
                // "99" to "00" to "100" with the point at 2, and 0.5 to none becomes 1.
                digits.insert(0, "1");
                ++point;
            }
        }
        Strip();
    }
    char At(int place) const { // the digit before place 0 is the one left of the point, -1 the first decimal
        // Places outside the stored digits read as '0', which puts back the zeros that Strip
        // removed.
        int index = point - 1 - place;
        return index >= 0 && index < int(digits.size()) ? digits[size_t(index)] : '0';
    }
    int WholeDigits() const { return std::max(point, 0); }
};

std::string Fixed(Decimal number, int decimals, bool isGrouped) {
    number.Round(decimals);
    // The sign is decided after rounding, so -0.004 to two decimals is "0.00" and not "-0.00".
    std::string text = number.isNegative && !number.digits.empty() ? "-" : "";
    for (int place = std::max(number.WholeDigits(), 1) - 1; place >= 0; --place) {
        text += number.At(place);
        if (isGrouped && place && place % 3 == 0) text += ',';
    }
    if (decimals > 0) text += '.';
    for (int place = -1; place >= -decimals; --place) text += number.At(place);
    return text;
}

std::string General(Decimal number) {
    if (number.point < -4) { // 1.5E-07
        std::string text = (number.isNegative ? "-" : "") + number.digits.substr(0, 1);
        if (number.digits.size() > 1) text += "." + number.digits.substr(1);
        char exponent[16];
        std::snprintf(exponent, sizeof exponent, "E-%02d", 1 - number.point);
        return text + exponent;
    }
    // Asks for just as many decimals as there are digits past the point, so nothing is rounded:
    // 12.5 has 3 - 2 = 1. Large numbers are written in full, without an exponent.
    return Fixed(number, std::max(int(number.digits.size()) - number.point, 0), false);
}

// One of a pattern's parts for above, below and at zero; they are parted by ";".
std::string_view Section(std::string_view pattern, int index) {
    for (; index > 0; --index) {
        size_t end = pattern.find(';');
        if (end == std::string_view::npos) return {};
        pattern.remove_prefix(end + 1);
    }
    return pattern.substr(0, pattern.find(';'));
}

std::string Patterned(Decimal number, std::string_view pattern) {
    struct Shape {
        int whole = 0, leastWhole = 0, decimals = 0, leastDecimals = 0, hundreds = 0;
        bool isGrouped = false;
    };
    // Counts the digit places before any output, as the number must be rounded first. From the
    // first '0' on, each whole place is required: "#,##0" has four places and one required. A
    // comma groups only when it stands between whole places.
    auto read = [](std::string_view section) {
        Shape s;
        bool isAfterPoint = false, isAfterComma = false;
        for (char c : section) {
            if (c == '.') isAfterPoint = true;
            if (c == '%') ++s.hundreds;
            if (c == ',' && !isAfterPoint && s.whole) isAfterComma = true;
            if (c != '0' && c != '#') continue;
            if (isAfterPoint) {
                ++s.decimals;
                if (c == '0') s.leastDecimals = s.decimals;
            } else {
                ++s.whole;
                if (c == '0' || s.leastWhole) ++s.leastWhole;
                s.isGrouped |= isAfterComma;
            }
        }
        return s;
    };
    std::string_view section = Section(pattern, 0), below = Section(pattern, 1), zero = Section(pattern, 2);
    bool hasSign = number.isNegative;
    // A part for negative numbers brings its own marks, such as brackets, so the minus is left
    // out.
    if (number.isNegative && !below.empty()) {
        section = below;
        hasSign = false;
    }
    Shape shape = read(section);
    // Each percent sign moves the point by two, so 0.125 under "0.0%" becomes 12.5. Zero must keep
    // its point at 0, or it would gain whole digits.
    if (!number.digits.empty()) number.point += 2 * shape.hundreds;
    number.Round(shape.decimals);
    // Tested after rounding: -0.001 under "0.00;(0.00);none" counts as zero and gives "none".
    if (number.digits.empty()) {
        hasSign = false;
        if (!zero.empty()) shape = read(section = zero);
    }

    std::string text = hasSign ? "-" : "";
    int left = shape.whole, decimal = 0, digits = std::max(number.WholeDigits(), shape.leastWhole);
    // Decimals are written as far as the number has digits or the pattern demands zeros, so "0.0#"
    // turns 3 into "3.0" and 3.25 into "3.25".
    int lastDecimal = std::max(int(number.digits.size()) - number.point, shape.leastDecimals);
    if (number.digits.empty()) lastDecimal = shape.leastDecimals;
    auto put = [&](int place) {
        text += number.At(place);
        if (shape.isGrouped && place && place % 3 == 0) text += ',';
    };
    bool isAfterPoint = false;
    for (char c : section) switch (c) {
        case '0':
        case '#':
            if (isAfterPoint) {
                if (++decimal <= lastDecimal) text += number.At(-decimal);
                break;
            }
            // The first place also takes the digits the pattern has no room for: 12345 under
            // "#,##0" writes the 1 here, then the four places give "2,345".
            if (left == shape.whole)
                for (int place = digits - 1; place >= shape.whole; --place) put(place);
            // Places left of the number's first digit stay empty unless required: 7 is "7" under
            // "#,##0" and "007" under "000".
            if (--left < digits) put(left);
            break;
        case ',':
            if (!shape.whole) text += c;
            break;
        case '.':
            // A pattern such as ".00" has no whole place to trigger the digits, so they are
            // written at the point: 12.5 gives "12.50" and 0.5 gives ".50".
            if (!isAfterPoint && shape.whole == 0)
                for (int place = digits - 1; place >= 0; --place) put(place);
            isAfterPoint = true;
            // The point goes with the decimals: "0.##" turns 3 into "3".
            if (lastDecimal > 0) text += c;
            break;
        case '\'':
        case '"': break;
        default: text += c;
        }
    return text;
}

// Without a precision, to_chars gives the shortest text that reads back as the same value.
template<class T> std::string Shortest(T value) {
    char buffer[64];
    return {buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr};
}

std::string NumberText(const Decimal& number, std::string_view format) {
    if (format.empty()) return General(number);
    char letter = char(format[0] | 32);
    int32_t digits = -1;
    // One letter, alone or with a number from 0 to 99, is a standard format; anything else, such
    // as "0.00", is a pattern.
    bool isStandard = ((format[0] >= 'a' && format[0] <= 'z') || (format[0] >= 'A' && format[0] <= 'Z')) &&
                      (format.size() == 1 || (TryParse(format.substr(1), digits) && digits >= 0 && digits < 100));
    if (!isStandard) return Patterned(number, format);
    switch (letter) {
    case 'd': {
        std::string text = Fixed(number, 0, false);
        size_t sign = text.starts_with('-');
        // The zeros go in after the minus, which does not count as a digit: -5 with "d3" is
        // "-005".
        if (digits > int(text.size() - sign)) text.insert(sign, size_t(digits) - (text.size() - sign), '0');
        return text;
    }
    case 'f': return Fixed(number, digits < 0 ? 2 : digits, false);
    case 'n': return Fixed(number, digits < 0 ? 2 : digits, true);
    case 'p': {
        Decimal hundredfold = number;
        // Zero is left alone, since a point of 2 without digits would print as "00.00 %".
        if (!number.digits.empty()) hundredfold.point += 2;
        return Fixed(hundredfold, digits < 0 ? 2 : digits, true) + " %";
    }
    case 'g': {
        Decimal rounded = number;
        // Rounds to significant digits, as the point cancels out in Round: 1234.5 with "g3" rounds
        // to -1 decimals, keeps "123" and prints 1230.
        if (digits > 0) rounded.Round(digits - number.point);
        return General(rounded);
    }
    default: return General(number);
    }
}

} // namespace

std::string FormatValue::ToText(std::string_view format) const {
    switch (_kind) {
    case Kind::Bool: return _integer ? "True" : "False";
    case Kind::Text: return std::string(_text);
    case Kind::Date: return DateTime{_integer}.ToText(format.empty() ? DateTime::General : format);
    case Kind::Enum:
        if (format.empty() || format == "g" || format == "G") return EnumToText(*_enum, int(_integer));
        [[fallthrough]];
    case Kind::Integer:
        if (format.starts_with('x') || format.starts_with('X')) {
            char buffer[128];
            bool isSmall = format[0] == 'x';
            int32_t digits = 1;
            TryParse(format.substr(1), digits);
            // Negative values that fit in 32 bits are shown as such, so -1 is "ffffffff" and not
            // sixteen digits.
            unsigned long long bits = _integer < 0 && _integer >= INT32_MIN ? uint32_t(_integer) : uint64_t(_integer);
            std::snprintf(buffer, sizeof buffer, isSmall ? "%0*llx" : "%0*llX", std::min(digits, 100), bits);
            return buffer;
        }
        return NumberText(Decimal(_integer), format);
    case Kind::Float:
    case Kind::Double:
        // Both must be caught before a Decimal is made, which can only take digits from finite
        // values.
        if (std::isnan(_float)) return "NaN";
        if (std::isinf(_float)) return _float < 0 ? "-Infinity" : "Infinity";
        // A float is narrowed back first, or the shortest text for the double would show its extra
        // digits: 0.1f would not be "0.1".
        if (format == "r" || format == "R") return _kind == Kind::Float ? Shortest(float(_float)) : Shortest(_float);
        return NumberText(Decimal(_float, _kind == Kind::Float ? 7 : 15), format);
    }
    return {};
}

std::string FormatAll(std::string_view pattern, std::initializer_list<FormatValue> values) {
    std::string text;
    text.reserve(pattern.size() + 16 * values.size());
    for (size_t i = 0; i < pattern.size(); ++i) {
        char c = pattern[i];
        // Doubled braces are handled before places, so "{{0}}" gives "{0}".
        if ((c == '{' || c == '}') && i + 1 < pattern.size() && pattern[i + 1] == c) {
            text += c;
            ++i;
            continue;
        }
        size_t end = c == '{' ? pattern.find('}', i) : std::string_view::npos;
        if (end == std::string_view::npos) {
            text += c;
            continue;
        }
        std::string_view place = pattern.substr(i + 1, end - i - 1);
        // The comma is looked for only before the colon, so the one in "{0:#,##0}" belongs to the
        // format. When either is absent it takes the end position, which leaves the width or
        // format empty.
        size_t colon = std::min(place.find(':'), place.size()), comma = std::min(place.substr(0, colon).find(','), colon);
        int32_t index = -1, width = 0;
        // A place that names no given value stays in the text as written; only the brace is taken
        // here, and the rest follows as plain characters.
        if (!TryParse(place.substr(0, comma), index) || index < 0 || size_t(index) >= values.size()) {
            text += c;
            continue;
        }
        std::string value = values.begin()[index].ToText(place.substr(std::min(colon + 1, place.size())));
        if (comma < colon) TryParse(place.substr(comma + 1, colon - comma - 1), width);
        size_t blanks = size_t(std::max(std::abs(std::clamp(width, -1000, 1000)) - int(value.size()), 0));
        // A positive width puts the blanks in front, a negative one behind: 42 under "{0,5}" gets
        // three before it. The width counts bytes and never cuts a longer value.
        value.insert(width > 0 ? 0 : value.size(), blanks, ' ');
        text += value;
        i = end;
    }
    return text;
}

} // namespace Engine
