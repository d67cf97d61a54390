/*
 * Normalizes, blends and steps vectors, and defines their constants. The clamped blends hold t
 * within 0 to 1 and hand over to the unclamped ones. Slerp falls back on Lerp where no turn can be
 * worked out, and both MoveTowards share one template.
 */
#include "Engine/Math/Vector.h"
#include "Engine/Math/Mathf.h"

namespace Engine {

const Vector2 Vector2::Zero{}, Vector2::One{1, 1};
const Vector3 Vector3::Zero{}, Vector3::One{1, 1, 1}, Vector3::Up{0, 1, 0}, Vector3::Right{1, 0, 0}, Vector3::Forward{0, 0, 1};

Vector2 Vector2::Normalized() const {
    float length = Length();
    return length > 1e-5f ? *this / length : Vector2{};
}

Vector3 Vector3::Normalized() const {
    float length = Length();
    return length > 1e-5f ? *this / length : Vector3{};
}

Vector2 LerpUnclamped(Vector2 a, Vector2 b, float t) { return a + (b - a) * t; }
Vector3 LerpUnclamped(const Vector3& a, const Vector3& b, float t) { return a + (b - a) * t; }
Vector4 LerpUnclamped(const Vector4& a, const Vector4& b, float t) { return a + (b - a) * t; }
Vector2 Lerp(Vector2 a, Vector2 b, float t) { return LerpUnclamped(a, b, Clamp01(t)); }
Vector3 Lerp(const Vector3& a, const Vector3& b, float t) { return LerpUnclamped(a, b, Clamp01(t)); }

Vector3 Slerp(const Vector3& a, const Vector3& b, float t) {
    t = Clamp01(t);
    float lengthA = a.Length(), lengthB = b.Length();
    if (lengthA < 1e-5f || lengthB < 1e-5f) return Lerp(a, b, t);
    Vector3 from = a / lengthA, to = b / lengthB;
    float cosine = Clamp(Dot(from, to), -1.f, 1.f);
    // Under about 0.8 degrees apart, side would be almost zero and its direction mere rounding.
    if (cosine > 0.9999f) return Lerp(a, b, t);
    // What remains of to without its share along from stands at right angles to from, so cosine
    // and sine can turn one towards the other.
    Vector3 side = to - from * cosine;
    if (side.Length() < 1e-4f) side = Cross(from, std::abs(from.y) < 0.9f ? Vector3::Up : Vector3::Right); // opposite: any way round
    float angle = std::acos(cosine) * t;
    // From (2, 0, 0) to (0, 4, 0) at 0.5: turned by 45 degrees, length 3, so about (2.12, 2.12,
    // 0).
    return (from * std::cos(angle) + side.Normalized() * std::sin(angle)) * Lerp(lengthA, lengthB, t);
}

template<class V> static V StepTowards(const V& from, const V& to, float step) {
    V way = to - from;
    float length = way.Length();
    // The test for 0 matters with a negative step, which leads away from the goal: it keeps the
    // division from a zero length.
    return length <= step || length == 0 ? to : from + way * (step / length);
}
Vector2 MoveTowards(Vector2 from, Vector2 to, float step) { return StepTowards(from, to, step); }
Vector3 MoveTowards(const Vector3& from, const Vector3& to, float step) { return StepTowards(from, to, step); }

} // namespace Engine
