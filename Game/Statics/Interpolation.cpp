/*
 * Computes chosen number columns of a row between two known levels, converting integer columns to
 * float and rounding them back.
 */
#include "Game/Statics/Interpolation.h"
#include "Engine/Math/Mathf.h"

namespace Vantrel {

static float ReadNumber(const Field& field, const void* row) {
    switch (field.type->kind) {
    case FieldKind::Int: return float(field.As<int32_t>(row));
    case FieldKind::Long: return float(field.As<int64_t>(row));
    default: return field.As<float>(row);
    }
}

static void WriteNumber(const Field& field, void* row, float value) {
    switch (field.type->kind) {
    case FieldKind::Int: field.As<int32_t>(row) = RoundToInt(value); break;
    case FieldKind::Long: field.As<int64_t>(row) = RoundToLong(value); break;
    default: field.As<float>(row) = value;
    }
}

void Interpolate(Data& row, const Data& lower, const Data& upper, const FieldTable& fields, const std::vector<std::string_view>& columns,
                 int lowerLevel, int upperLevel, int level) {
    for (std::string_view column : columns) {
        // Each name must be a field of the table, as the result is used at once.
        const Field& field = *fields.Find(column);
        float from = ReadNumber(field, &lower), to = ReadNumber(field, &upper);
        // With 100 at level 1 and 200 at level 5, level 3 gets 100 + 100 / 4 * 2 = 150. The two
        // levels must differ, or this divides by 0.
        WriteNumber(field, &row, from + (to - from) / float(upperLevel - lowerLevel) * float(level - lowerLevel));
    }
}

} // namespace Vantrel
