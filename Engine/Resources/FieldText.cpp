/*
 * Turns the text of an attribute into the value of a field, by the kind of the field. SetFromText
 * picks the reader; numbers, vectors and curves all take their numbers off the front of the text
 * through TakeNumber. False means that the text does not fit the kind.
 */
#include "Engine/Core/Log.h"
#include "Engine/Resources/Template.h"
#include "Engine/Text/Number.h"
#include <charconv>

namespace Engine {

// A comma counts as blank, so "1, 2, 3" and "1 2 3" read the same.
static bool IsBlank(char c) { return c == ' ' || c == '\t' || c == '\n' || c == '\r' || c == ','; }

// One number off the front of the text.
template<class T> static bool TakeNumber(std::string_view& text, T& number) {
    while (!text.empty() && IsBlank(text.front())) text.remove_prefix(1);
    // std::from_chars takes no plus sign.
    if (text.starts_with('+')) text.remove_prefix(1);
    size_t length;
    if constexpr (std::is_floating_point_v<T>)
        length = ReadNumber(text, number);
    else {
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
        // A whole number too large for its type counts as no number: 3000000000 is refused for an
        // Int and accepted for a Long.
        length = error == std::errc() ? size_t(end - text.data()) : 0;
    }
    text.remove_prefix(length);
    return length > 0;
}
static bool IsOver(std::string_view text) { return text.find_first_not_of(" \t\r\n,") == std::string_view::npos; }

template<class T> static bool SetNumber(void* field, std::string_view text) {
    T number;
    // The rest must be blank: "12px" fails, and so does "1.5" for an Int, where ".5" is left over.
    // The field is written only after both checks.
    if (!TakeNumber(text, number) || !IsOver(text)) return false;
    *static_cast<T*>(field) = number;
    return true;
}

// As many numbers as the text has, at most `count`; 0 when it is no list of numbers.
static int TakeNumbers(std::string_view text, float* numbers, int count) {
    int found = 0;
    // The count is checked before a number is stored, so the array is not overrun; a third number
    // for a Vector2 gives 0. Numbers already stored stay there, so callers must go by the result.
    while (!IsOver(text))
        if (found == count || !TakeNumber(text, numbers[found++])) return 0;
    return found;
}

// "0:0 0.5:1.2 1:1:0": time:value, then the tangent, or one for each side. Without one the curve runs smoothly through the key.
static bool ParseCurve(std::string_view text, Curve& curve) {
    if (text == "linear") return curve = Curve::Linear(0, 0, 1, 1), true;
    if (text == "easeInOut") return curve = Curve::EaseInOut(0, 0, 1, 1), true;
    std::vector<Curve::Key> keys;
    std::vector<bool> isSmooth;
    while (!IsOver(text)) {
        float numbers[4]{};
        int count = 0;
        do {
            // A colon must follow its number directly; a blank ends the key. A fifth number is
            // refused before it could be stored.
            if (count == 4 || !TakeNumber(text, numbers[count++])) return false;
        } while (text.starts_with(':') && (text.remove_prefix(1), true));
        // Times must rise strictly, which also keeps the slopes below from dividing by zero.
        if (count < 2 || (!keys.empty() && numbers[0] <= keys.back().time)) return false;
        keys.push_back({numbers[0], numbers[1], numbers[2], count == 4 ? numbers[3] : numbers[2]});
        isSmooth.push_back(count == 2);
    }
    for (size_t i = 0; i < keys.size(); ++i)
        if (isSmooth[i] && keys.size() > 1) {
            // The slope runs from the key before to the key after; an end key stands in for its
            // missing neighbour. In "0:0 0.5:1.2 1:1:0" the first key gets 1.2 / 0.5 = 2.4, the
            // second 1 / 1 = 1, and the third keeps its 0. A lone key stays flat.
            const Curve::Key &before = keys[i ? i - 1 : 0], &after = keys[std::min(i + 1, keys.size() - 1)];
            keys[i].in = keys[i].out = (after.value - before.value) / (after.time - before.time);
        }
    curve.keys = std::move(keys);
    return true;
}

bool SetFromText(const FieldType& type, void* field, std::string_view text) {
    float n[4];
    switch (type.kind) {
    case FieldKind::Bool:
        if (text != "true" && text != "false") return false;
        *static_cast<bool*>(field) = text == "true";
        return true;
    case FieldKind::Int: return SetNumber<int32_t>(field, text);
    case FieldKind::Long: return SetNumber<int64_t>(field, text);
    case FieldKind::Float: return SetNumber<float>(field, text);
    case FieldKind::Double: return SetNumber<double>(field, text);
    case FieldKind::Text: {
        std::string& value = *static_cast<std::string*>(field) = text;
        // Backslash and n become a line break; the search goes on behind it.
        for (size_t i = 0; (i = value.find("\\n", i)) != std::string::npos; ++i) value.replace(i, 2, "\n");
        return true;
    }
    case FieldKind::Enum: return ParseEnum(*type.enumeration(), text, *static_cast<int*>(field));
    case FieldKind::Vector2:
        if (TakeNumbers(text, n, 2) != 2) return false;
        *static_cast<Vector2*>(field) = {n[0], n[1]};
        return true;
    case FieldKind::Vector3:
        // One number serves for all three axes: "2" becomes (2, 2, 2). Two numbers are refused.
        if (int count = TakeNumbers(text, n, 3); count != 3) {
            if (count != 1) return false;
            n[1] = n[2] = n[0];
        }
        *static_cast<Vector3*>(field) = {n[0], n[1], n[2]};
        return true;
    case FieldKind::Vector4:
        if (TakeNumbers(text, n, 4) != 4) return false;
        *static_cast<Vector4*>(field) = {n[0], n[1], n[2], n[3]};
        return true;
    case FieldKind::Quaternion: // in degrees
        if (TakeNumbers(text, n, 3) != 3) return false;
        *static_cast<Quaternion*>(field) = Quaternion::Euler(n[0], n[1], n[2]);
        return true;
    case FieldKind::Color: return Color::Parse(text, *static_cast<Color*>(field));
    case FieldKind::Curve: return ParseCurve(text, *static_cast<Curve*>(field));
    default: return false;
    }
}

} // namespace Engine
