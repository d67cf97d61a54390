/*
 * Builds two-key curves and evaluates curves of any length by cubic Hermite pieces. Times outside
 * the keys are answered first, so the search for a piece has a key on both sides.
 */
#include "Engine/Math/Curve.h"
#include <algorithm>

namespace Engine {

Curve Curve::Linear(float startTime, float startValue, float endTime, float endValue) {
    float slope = endTime == startTime ? 0 : (endValue - startValue) / (endTime - startTime);
    return {{{startTime, startValue, slope, slope}, {endTime, endValue, slope, slope}}};
}
Curve Curve::EaseInOut(float startTime, float startValue, float endTime, float endValue) {
    return {{{startTime, startValue, 0, 0}, {endTime, endValue, 0, 0}}};
}

float Curve::Evaluate(float time) const {
    if (keys.empty()) return 0;
    if (time <= keys.front().time) return keys.front().value;
    // Written as a negation so that NaN ends here too.
    if (!(time < keys.back().time)) return keys.back().value;
    // The first key strictly later than time, so length is above 0 even where keys share a time.
    auto next = std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& key) { return t < key.time; });
    const Key &a = next[-1], &b = *next;
    float length = b.time - a.time, t = (time - a.time) / length, t2 = t * t, t3 = t2 * t;
    // Tangents are slopes per unit of time, hence the factor length. EaseInOut from 0 to 1 gives
    // .15625 at a quarter.
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * a.out * length + (3 * t2 - 2 * t3) * b.value + (t3 - t2) * b.in * length;
}

} // namespace Engine
