#pragma once
#include "Engine/Core/Enum.h"
#include "Engine/Text/DateTime.h"
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

namespace Engine {

// What a format can show. Holds texts by reference: for arguments only.
class FormatValue {
public:
    FormatValue(bool value) : _kind(Kind::Bool), _integer(value) {}
    template<std::integral T> FormatValue(T value) : _kind(Kind::Integer), _integer(int64_t(value)) {}
    FormatValue(float value) : _kind(Kind::Float), _float(value) {}
    FormatValue(double value) : _kind(Kind::Double), _float(value) {}
    FormatValue(const DateTime& value) : _kind(Kind::Date), _integer(value.ticks) {}
    template<class T>
        requires std::is_convertible_v<const T&, std::string_view>
    FormatValue(const T& text) : _kind(Kind::Text), _text(text) {}
    template<Enumeration E> FormatValue(E value) : _kind(Kind::Enum), _integer(int64_t(value)), _enum(&InfoOfEnum<E>()) {}

    std::string ToText(std::string_view format = {}) const;

private:
    enum class Kind { Bool, Integer, Float, Double, Date, Text, Enum } _kind;
    int64_t _integer = 0;
    double _float = 0;
    std::string_view _text;
    const EnumInfo* _enum = nullptr;
};

std::string FormatAll(std::string_view pattern, std::initializer_list<FormatValue> values);

// The game's one way to make texts of values, the same on every machine: Format("{0} of {1:00}", a, b).
// A value's format is a letter with a number of digits (d2, f1, n0, p1, x4, r: shortest that reads back), a pattern such as
// #,##0.0 or 0.##% (which multiplies by 100), or for dates yyyy-MM-dd HH:mm:ss. Halves round away from zero. {{ and }} are braces.
// A place without a value stays as it is written.
template<class... Values> std::string Format(std::string_view pattern, const Values&... values) {
    return FormatAll(pattern, {FormatValue(values)...});
}

// One value as text: 60 and not 60.0, at most 7 digits of a float, True and False, an enumeration's member.
template<class T>
    requires std::is_arithmetic_v<T>
std::string ToText(T value) {
    return FormatValue(value).ToText();
}
template<class T> std::string ToText(const T& value, std::string_view format) { return FormatValue(value).ToText(format); }

} // namespace Engine
