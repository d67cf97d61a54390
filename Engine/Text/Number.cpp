#include "Engine/Text/Number.h"
#include <clocale>
#include <cmath>
#include <cstdlib>
#include <string>

namespace Engine {

// Not every phone's library has from_chars for fractions, and strtod listens to the language of the system.
template<class T> static size_t ReadFraction(std::string_view text, T& value, T (*convert)(const char*, char**, locale_t)) {
    static const locale_t plain = newlocale(LC_ALL_MASK, "C", nullptr);
    std::string digits(text.substr(0, text.find_first_not_of("0123456789.-+eE")));
    if (digits.starts_with('+')) return 0;
    char* end;
    T number = convert(digits.c_str(), &end, plain);
    if (end == digits.c_str() || std::isinf(number)) return 0;
    value = number;
    return size_t(end - digits.c_str());
}
size_t ReadNumber(std::string_view text, float& value) { return ReadFraction(text, value, strtof_l); }
size_t ReadNumber(std::string_view text, double& value) { return ReadFraction(text, value, strtod_l); }

} // namespace Engine
