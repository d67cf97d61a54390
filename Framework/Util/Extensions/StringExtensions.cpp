/*
 * Converts texts to and from numbers, hashes, Base64, dates and JSON, largely as thin steps over
 * the engine's functions. Work on single characters goes through UTF-16 and back, except in
 * ConvertClassString, which goes by bytes. Two functions walk a record's field table instead of
 * knowing its type.
 */
#include "Framework/Util/Extensions/StringExtensions.h"
#include "Engine/Text/Encoding.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"
#include <stdexcept>

namespace Quorvel {

using namespace Engine;

bool IsNullOrEmpty(std::string_view text) { return text.empty() || text == "null"; }

// The fallback is also the output, which counts on TryParse leaving it untouched when it fails.
template<class T> static T Value(std::string_view text, T fallback) {
    TryParse(text, fallback);
    return fallback;
}
float FloatValue(std::string_view text, float fallback) { return Value(text, fallback); }
double DoubleValue(std::string_view text, double fallback) { return Value(text, fallback); }
int32_t IntValue(std::string_view text, int32_t fallback) { return Value(text, fallback); }
int64_t LongValue(std::string_view text, int64_t fallback) { return Value(text, fallback); }

// Separator 0 gives an empty list too, as does the text "null".
std::vector<std::string> ToStringList(std::string_view s, char separator) {
    return !separator || IsNullOrEmpty(s) ? std::vector<std::string>() : Split(s, separator);
}

std::string Md5Sum(std::string_view strToEncrypt) { return ToHex(Md5(strToEncrypt)); }
std::string ToSha256(std::string_view strOrg) { return ToBase64(Sha256(strOrg)); }
std::string EncodeToBase64(std::string_view txt) { return ToBase64(ToUtf16Bytes(txt)); }
// Expects the UTF-16 bytes that EncodeToBase64 writes; Base64 made from UTF-8 would decode to
// other text.
std::string DecodeFromBase64(std::string_view base64) {
    auto bytes = FromBase64(base64);
    if (!bytes) throw std::invalid_argument("this is no Base64 text");
    return FromUtf16Bytes(*bytes);
}

// The dots come on top of length: "The long" with 7 has 8 units and gives "The lon...", 10 in all.
// Comparing as int64_t keeps a negative length negative, and the cut then leaves only the dots.
std::string Short(std::string_view o, int length) {
    std::u16string text = ToUtf16(o);
    return int64_t(text.size()) > length ? ToUtf8(std::u16string_view(text).substr(0, size_t(std::max(length, 0)))) + "..."
                                         : std::string(o);
}
// A character beyond 16 bits gives two escapes, one for each surrogate. Backslashes already in the
// text stay as they are.
std::string UTF8(std::string_view text) {
    std::string escaped;
    for (char16_t c : ToUtf16(text)) escaped += c >= 32 && c <= 126 ? std::string(1, char(c)) : "\\u" + Engine::ToText(int(c), "x4");
    return escaped;
}
std::string Unicode(std::string_view text) { return CleanUtf8(text); }
std::string ReplaceChar(std::string_view text, const std::function<std::optional<char16_t>(char16_t)>& callback) {
    if (!callback) return std::string(text);
    std::u16string all = ToUtf16(text);
    // Going backwards, an erased unit shifts only those already visited. The callback thus sees
    // the last unit first.
    for (size_t i = all.size(); i-- > 0;)
        if (auto c = callback(all[i]))
            all[i] = *c;
        else
            all.erase(i, 1);
    return ToUtf8(all);
}
// Underscores are dropped and raise the next letter, but one at the very start stays: "_max__hp"
// gives "_MaxHp".
std::string ConvertClassString(std::string_view inValue) {
    std::string result;
    for (size_t i = 0; i < inValue.size(); ++i) {
        if (i && inValue[i] == '_') continue;
        std::string_view letter = inValue.substr(i, 1);
        result += i == 0 || inValue[i - 1] == '_' ? ToUpper(letter) : std::string(letter);
    }
    return result;
}

std::string Join(const std::vector<std::string>& list, std::string_view delemiter) {
    std::string joined;
    for (size_t i = 0; i < list.size(); ++i) {
        if (i) joined += delemiter;
        joined += list[i];
    }
    return joined;
}

DateTime ToDateTime(std::string_view s, std::string_view format) {
    DateTime value;
    return DateTime::TryParse(s, format, value) ? value : DateTime::Min;
}
std::string DateTimeToString(DateTime dateTime) { return dateTime.ToText("yyyy/MM/dd HH:mm:ss"); }

// Kinds not named in the switch are skipped without a message. A text that passes the empty check,
// which also drops "null", falls through and is set like the numbers.
Json EncodeToJsonClass(const FieldTable& fields, const void* record) {
    Json json = Json::Object();
    for (const Field& field : fields.fields) {
        const void* value = field.In(record);
        switch (field.type->kind) {
        case FieldKind::Text:
            if (IsNullOrEmpty(*static_cast<const std::string*>(value))) break;
            [[fallthrough]];
        case FieldKind::Bool:
        case FieldKind::Int:
        case FieldKind::Enum:
        case FieldKind::Float:
        case FieldKind::Double: json.Set(field.name, ToJson(*field.type, value)); break;
        default: break;
        }
    }
    return json;
}

// Texts are taken as they are, since JSON would put them in quotes. An enumeration is read as an
// int, so its field must have that size.
static std::string TextOf(const FieldType& type, const void* value) {
    switch (type.kind) {
    case FieldKind::Bool: return FormatValue(*static_cast<const bool*>(value)).ToText();
    case FieldKind::Text: return *static_cast<const std::string*>(value);
    case FieldKind::Enum: return EnumToText(*type.enumeration(), *static_cast<const int*>(value));
    default: return ToJson(type, value).Write();
    }
}
std::string Obj2String(const FieldTable& fields, const void* record) {
    std::string text = Format("{0}\n", fields.typeName);
    for (const Field& field : fields.fields) text += Format("{0}:{1}\n", field.name, TextOf(*field.type, field.In(record)));
    return text;
}

} // namespace Quorvel
