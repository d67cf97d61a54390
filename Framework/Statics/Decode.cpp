/*
 * Converts the text of JSON members into the typed fields of a row, led by the column table, so
 * that one function serves every row class.
 */
#include "Framework/Statics/Decode.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Text.h"

namespace Quorvel::Statics {

static int32_t DecodeInt(const std::string& text) {
    int32_t value = 0;
    float real = 0;
    // "12" is read directly; "12.7" fails as a whole number, is read as a float and becomes 12.
    if (!TryParse(text, value) && TryParse(text, real)) value = TruncToInt(real);
    return value;
}

static int64_t DecodeLong(const std::string& text) {
    int64_t value = 0;
    double real = 0;
    if (!TryParse(text, value) && TryParse(text, real)) value = TruncToLong(real);
    return value;
}

// Case and surrounding blanks do not matter for "false".
static bool DecodeBool(const std::string& text) { return !text.empty() && !EqualsIgnoreCase(Trim(text), "false"); }

void DecodeTo(const Json& json, const FieldTable& columns, void* row) {
    for (const Field& column : columns.fields) {
        const std::string& text = json[column.name].Text();
        switch (column.type->kind) {
        case FieldKind::Bool: column.As<bool>(row) = DecodeBool(text); break;
        case FieldKind::Int: column.As<int32_t>(row) = DecodeInt(text); break;
        case FieldKind::Long: column.As<int64_t>(row) = DecodeLong(text); break;
        case FieldKind::Float:
            if (!TryParse(text, column.As<float>(row))) column.As<float>(row) = 0;
            break;
        case FieldKind::Text: column.As<std::string>(row) = text; break;
        case FieldKind::Enum: {
            int number;
            // An enumeration may be written as a member's name or as a number. A number without a
            // member is stored as it is.
            column.As<int32_t>(row) = ParseEnum(*column.type->enumeration(), text, number) ? number : DecodeInt(text);
            break;
        }
        default: break;
        }
    }
}

} // namespace Quorvel::Statics
