/*
 * Helpers for texts: strict number parsing, trimming, splitting, replacing and letter case for A
 * to Z. The number parsers trim, drop a leading plus, and demand that the number ends where the
 * text ends; the result is written only on success.
 */
#include "Engine/Text/Text.h"
#include "Engine/Text/Number.h"
#include <algorithm>
#include <charconv>
#include <cmath>

namespace Engine {

std::string_view Trim(std::string_view text) {
    constexpr std::string_view blanks = " \t\n\r\v\f";
    size_t first = text.find_first_not_of(blanks);
    if (first == std::string_view::npos) return {};
    // For " ab " the first letter is at 1 and the last at 2, so the length is 2 + 1 - 1 = 2. The
    // result is a view into the given text.
    return text.substr(first, text.find_last_not_of(blanks) + 1 - first);
}

// from_chars knows no "+", and takes "-" after one.
static std::string_view WithoutPlus(std::string_view text) {
    text = Trim(text);
    // "+-5" keeps its plus, so both parsers refuse it instead of reading -5.
    return text.size() > 1 && text[0] == '+' && text[1] != '-' ? text.substr(1) : text;
}

template<class T> static bool ParseInteger(std::string_view text, T& value) {
    text = WithoutPlus(text);
    T number;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Refuses an empty text, a number out of range, and anything left over, as in "12a".
    if (error != std::errc() || end != text.data() + text.size()) return false;
    value = number;
    return true;
}
bool TryParse(std::string_view text, int32_t& value) { return ParseInteger(text, value); }
bool TryParse(std::string_view text, int64_t& value) { return ParseInteger(text, value); }

template<class T> static bool ParseFloat(std::string_view text, T& value) {
    text = WithoutPlus(text);
    T number;
    // An empty text has to be caught first: ReadNumber gives 0 for no number, which would equal
    // its size.
    if (text.empty() || ReadNumber(text, number) != text.size()) return false;
    value = number;
    return true;
}
bool TryParse(std::string_view text, float& value) { return ParseFloat(text, value); }
bool TryParse(std::string_view text, double& value) { return ParseFloat(text, value); }

std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    for (size_t start = 0;;) {
        size_t end = text.find(separator, start);
        // For the last piece end is npos, and substr cuts the huge length at the end of the text.
        // "a;" gives "a" and an empty piece.
        pieces.emplace_back(text.substr(start, end - start));
        if (end == std::string_view::npos) return pieces;
        start = end + 1;
    }
}

std::string Replace(std::string_view text, std::string_view from, std::string_view to) {
    std::string result;
    for (size_t start = 0;;) {
        // An empty search text would be found without moving on, and the loop would not end, so it
        // counts as not found. The search goes on behind each match in the source: "aaa" with "aa"
        // to "b" gives "ba".
        size_t found = from.empty() ? std::string_view::npos : text.find(from, start);
        result += text.substr(start, found - start);
        if (found == std::string_view::npos) return result;
        result += to;
        start = found + from.size();
    }
}

// Works on plain ASCII whatever the system's language is, and leaves the bytes of other UTF-8
// letters alone.
static char Lower(char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; }
static char Upper(char c) { return c >= 'a' && c <= 'z' ? char(c - 32) : c; }
std::string ToLower(std::string_view text) {
    std::string result(text);
    std::ranges::transform(result, result.begin(), Lower);
    return result;
}
std::string ToUpper(std::string_view text) {
    std::string result(text);
    std::ranges::transform(result, result.begin(), Upper);
    return result;
}
bool EqualsIgnoreCase(std::string_view a, std::string_view b) {
    return std::ranges::equal(a, b, [](char x, char y) { return Lower(x) == Lower(y); });
}

} // namespace Engine
