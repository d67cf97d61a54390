/*
 * Builds rotations from angles, axes or directions, reads them back and blends between them. A
 * quaternion and its negative mean the same rotation, so Angle and the blends look at the sign of
 * Dot to take the short way. Slerp falls back on LerpUnclamped for close rotations, and
 * RotateTowards combines Angle with Slerp.
 */
#include "Engine/Math/Quaternion.h"
#include "Engine/Math/Mathf.h"

namespace Engine {

const Quaternion Quaternion::Identity{};

Quaternion Quaternion::AngleAxis(float degrees, const Vector3& axis) {
    float half = degrees * Deg2Rad * 0.5f;
    Vector3 v = axis.Normalized() * std::sin(half);
    return {v.x, v.y, v.z, std::cos(half)};
}

Quaternion Quaternion::Euler(float x, float y, float z) {
    // The rightmost factor acts first.
    return AngleAxis(y, Vector3::Up) * AngleAxis(x, Vector3::Right) * AngleAxis(z, Vector3::Forward);
}

// Expects perpendicular unit axes. Each branch divides by a component that is large enough, since
// a square root near 0 would blow up the errors. For the identity, trace is 3, s is 4 and w is 1.
static Quaternion FromAxes(const Vector3& x, const Vector3& y, const Vector3& z) {
    Quaternion q;
    if (float trace = x.x + y.y + z.z; trace > 0) {
        float s = std::sqrt(trace + 1.f) * 2.f;
        q = {(y.z - z.y) / s, (z.x - x.z) / s, (x.y - y.x) / s, s / 4.f};
    } else if (x.x > y.y && x.x > z.z) {
        float s = std::sqrt(1.f + x.x - y.y - z.z) * 2.f;
        q = {s / 4.f, (y.x + x.y) / s, (z.x + x.z) / s, (y.z - z.y) / s};
    } else if (y.y > z.z) {
        float s = std::sqrt(1.f + y.y - x.x - z.z) * 2.f;
        q = {(y.x + x.y) / s, s / 4.f, (z.y + y.z) / s, (z.x - x.z) / s};
    } else {
        float s = std::sqrt(1.f + z.z - x.x - y.y) * 2.f;
        q = {(z.x + x.z) / s, (z.y + y.z) / s, s / 4.f, (x.y - y.x) / s};
    }
    return q.Normalized();
}

Quaternion Quaternion::LookRotation(const Vector3& forward, const Vector3& up) {
    Vector3 z = forward.Normalized();
    if (z == Vector3::Zero) return {};
    Vector3 x = Cross(up, z).Normalized();
    // With up along forward, or zero, the cross product vanishes and a substitute is needed. Near
    // the vertical, Up would fail as well, so Forward steps in, with its sign set by whether the
    // view goes up or down.
    if (x == Vector3::Zero) x = Cross(std::abs(z.y) > 0.9f ? Vector3::Forward * -z.y : Vector3::Up, z).Normalized();
    return FromAxes(x, Cross(z, x), z);
}

Quaternion Quaternion::FromTo(const Vector3& from, const Vector3& to) {
    Vector3 a = from.Normalized(), b = to.Normalized();
    float cosine = Dot(a, b);
    // Opposite directions leave neither an axis nor a usable w, so a half turn is made about an
    // axis square to a. The helper is picked so as not to lie along a.
    if (cosine < -0.99999f) return AngleAxis(180.f, Cross(a, std::abs(a.y) < 0.9f ? Vector3::Up : Vector3::Right));
    Vector3 axis = Cross(a, b);
    // This is the half-angle form before scaling: at 90 degrees the axis has length 1 and w is 1,
    // which normalise to .707 each, the sine and cosine of 45.
    return Quaternion{axis.x, axis.y, axis.z, 1.f + cosine}.Normalized();
}

Quaternion Quaternion::Normalized() const {
    float length = std::sqrt(Dot(*this, *this));
    // What is too short to have a direction becomes the identity.
    return length > 1e-12f ? Quaternion{x / length, y / length, z / length, w / length} : Quaternion{};
}

Vector3 Quaternion::ToEuler() const {
    // The sine of the turn about x. Near 1 or -1 the turns about y and z share one axis and cannot
    // be told apart.
    float sinX = 2.f * (w * x - y * z);
    Vector3 angles;
    if (std::abs(sinX) > 0.999999f) // straight up or down: all the turn is given to y
        angles = {std::copysign(90.f, sinX), std::atan2(-2.f * (x * z - w * y), 1.f - 2.f * (y * y + z * z)) * Rad2Deg, 0.f};
    else
        angles = {std::asin(sinX) * Rad2Deg, std::atan2(2.f * (x * z + w * y), 1.f - 2.f * (x * x + y * y)) * Rad2Deg,
                  std::atan2(2.f * (x * y + w * z), 1.f - 2.f * (x * x + z * z)) * Rad2Deg};
    // Moves negative angles up by a full turn: -30 becomes 330.
    auto positive = [](float a) { return a < 0.f ? a + 360.f : a; };
    return {positive(angles.x), positive(angles.y), positive(angles.z)};
}

float Dot(const Quaternion& a, const Quaternion& b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }
float Angle(const Quaternion& a, const Quaternion& b) {
    float cosine = std::abs(Dot(a, b));
    // Also keeps acos from values above 1; angles below about .16 degrees count as 0.
    return cosine > 0.999999f ? 0.f : std::acos(cosine) * 2.f * Rad2Deg;
}

Quaternion LerpUnclamped(const Quaternion& a, const Quaternion& b, float t) {
    float sign = Dot(a, b) < 0 ? -1.f : 1.f, s = 1.f - t;
    return Quaternion{a.x * s + b.x * t * sign, a.y * s + b.y * t * sign, a.z * s + b.z * t * sign, a.w * s + b.w * t * sign}.Normalized();
}
Quaternion Lerp(const Quaternion& a, const Quaternion& b, float t) { return LerpUnclamped(a, b, Clamp01(t)); }

Quaternion Slerp(const Quaternion& a, const Quaternion& b, float t) {
    t = Clamp01(t);
    float cosine = Dot(a, b), sign = cosine < 0 ? -1.f : 1.f;
    cosine *= sign;
    // The sine below nears 0 for close rotations, and the straight blend hardly differs there. It
    // finds the sign by itself.
    if (cosine > 0.9995f) return LerpUnclamped(a, b, t);
    float angle = std::acos(cosine), s = std::sin(angle);
    float wa = std::sin((1.f - t) * angle) / s, wb = std::sin(t * angle) / s * sign;
    return Quaternion{a.x * wa + b.x * wb, a.y * wa + b.y * wb, a.z * wa + b.z * wb, a.w * wa + b.w * wb}.Normalized();
}

Quaternion RotateTowards(const Quaternion& from, const Quaternion& to, float degrees) {
    float angle = Angle(from, to);
    // With degrees at 0 or more, equal rotations return before the division. At 90 degrees apart,
    // a step of 30 gives t = 1/3.
    return angle <= degrees ? to : Slerp(from, to, degrees / angle);
}

} // namespace Engine
