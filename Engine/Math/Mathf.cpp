/*
 * Moves and wraps values and angles, and brings doubles back to whole numbers within their type's
 * range. LerpAngle rests on DeltaAngle, which rests on Repeat; the four conversions share ToWhole.
 */
#include "Engine/Math/Mathf.h"
#include <limits>

namespace Engine {

float MoveTowards(float from, float to, float step) { return std::abs(to - from) <= step ? to : from + (to > from ? step : -step); }
// Rounding down serves negatives too: -90 in 360 gives 270. The clamp catches rounding errors.
float Repeat(float value, float length) { return Clamp(value - std::floor(value / length) * length, 0.f, length); }
float DeltaAngle(float from, float to) {
    // From 350 to 10 the difference -340 wraps to 20; the way back wraps to 340 and becomes -20.
    float delta = Repeat(to - from, 360.f);
    return delta > 180.f ? delta - 360.f : delta;
}
float LerpAngle(float a, float b, float t) { return a + DeltaAngle(a, b) * Clamp01(t); }

template<class T> static T ToWhole(double value) {
    using Limits = std::numeric_limits<T>;
    if (std::isnan(value)) return 0;
    if (value <= double(Limits::min())) return Limits::min();
    // The largest int64_t rounds up to 2^63 as a double, so equality must end here, before the
    // cast.
    if (value >= double(Limits::max())) return Limits::max();
    return T(value);
}
int32_t TruncToInt(double value) { return ToWhole<int32_t>(value); }
int64_t TruncToLong(double value) { return ToWhole<int64_t>(value); }
int32_t RoundToInt(double value) { return ToWhole<int32_t>(std::nearbyint(value)); }
int64_t RoundToLong(double value) { return ToWhole<int64_t>(std::nearbyint(value)); }

int64_t AddSaturated(int64_t a, int64_t b) {
    int64_t sum;
    if (!__builtin_add_overflow(a, b, &sum)) return sum;
    // Only two numbers of the same sign can overflow, so the sign of a names the edge.
    return a > 0 ? std::numeric_limits<int64_t>::max() : std::numeric_limits<int64_t>::min();
}

} // namespace Engine
