#pragma once
#include "Engine/Math/Vector.h"

namespace Engine {

// A rotation. Euler angles are in degrees and turn about z, then x, then y; a positive yaw turns forward to the right.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    static const Quaternion Identity;
    static Quaternion Euler(float x, float y, float z);
    static Quaternion Euler(const Vector3& degrees) { return Euler(degrees.x, degrees.y, degrees.z); }
    static Quaternion AngleAxis(float degrees, const Vector3& axis);
    static Quaternion LookRotation(const Vector3& forward, const Vector3& up = Vector3::Up); // identity for a zero direction
    static Quaternion FromTo(const Vector3& from, const Vector3& to);                        // the shortest turn

    Vector3 ToEuler() const; // each within 0 to 360
    Quaternion Inverse() const { return {-x, -y, -z, w}; }
    Quaternion Normalized() const;

    Quaternion operator*(const Quaternion& o) const {
        return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y + y * o.w + z * o.x - x * o.z, w * o.z + z * o.w + x * o.y - y * o.x,
                w * o.w - x * o.x - y * o.y - z * o.z};
    }
    Vector3 operator*(const Vector3& v) const {
        Vector3 u{x, y, z}, t = Cross(u, v) * 2.f;
        return v + t * w + Cross(u, t);
    }
    bool operator==(const Quaternion&) const = default;
};

float Dot(const Quaternion& a, const Quaternion& b);
float Angle(const Quaternion& a, const Quaternion& b);                       // degrees
Quaternion Lerp(const Quaternion& a, const Quaternion& b, float t);          // normalised, t is held within 0 to 1
Quaternion LerpUnclamped(const Quaternion& a, const Quaternion& b, float t); // normalised
Quaternion Slerp(const Quaternion& a, const Quaternion& b, float t);         // t is held within 0 to 1
Quaternion RotateTowards(const Quaternion& from, const Quaternion& to, float degrees);

} // namespace Engine
