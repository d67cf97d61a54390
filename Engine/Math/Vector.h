/*
 * Defines the vectors that the engine's geometry is written in, with their arithmetic inline and
 * the longer functions in Vector.cpp. They are plain values: operators return new ones, and the
 * compound forms assign the result of the simple ones. Lengths and dot products feed normalizing
 * and Slerp, which treat tiny lengths as having no direction.
 */
#pragma once
#include <cmath>

namespace Engine {

// Points, directions and sizes in 32-bit floats. x is right, y is up, z is forward.
struct Vector2 {
    float x = 0, y = 0;

    static const Vector2 Zero, One;

    float Length() const { return std::sqrt(x * x + y * y); }
    // Saves the root where lengths are only compared; the other side must then be squared too.
    float LengthSquared() const { return x * x + y * y; }
    Vector2 Normalized() const; // zero for a length of 0.00001 or less

    Vector2 operator+(Vector2 o) const { return {x + o.x, y + o.y}; }
    Vector2 operator-(Vector2 o) const { return {x - o.x, y - o.y}; }
    Vector2 operator*(float f) const { return {x * f, y * f}; }
    // Component by component, not a dot product: (2, 3) * (4, 5) is (8, 15).
    Vector2 operator*(Vector2 o) const { return {x * o.x, y * o.y}; }
    Vector2 operator/(float f) const { return {x / f, y / f}; }
    Vector2 operator-() const { return {-x, -y}; }
    Vector2& operator+=(Vector2 o) { return *this = *this + o; }
    Vector2& operator-=(Vector2 o) { return *this = *this - o; }
    Vector2& operator*=(float f) { return *this = *this * f; }
    // Exact, without tolerance: two results that differ by rounding are unequal.
    bool operator==(const Vector2&) const = default;
};

// Must stay three floats in a row without padding: the navigation code hands &v.x to Detour as an
// array of three, and whole arrays of these as packed floats.
struct Vector3 {
    float x = 0, y = 0, z = 0;

    static const Vector3 Zero, One, Up, Right, Forward;

    // Being constexpr, the constructors let the constants above be ready before any static
    // initializer that runs code.
    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    // Converts silently and puts the second number into y, the height. A ground position kept as x
    // and z in a Vector2 must be taken apart by hand instead.
    constexpr Vector3(Vector2 v, float z = 0) : x(v.x), y(v.y), z(z) {}

    Vector2 XY() const { return {x, y}; }
    Vector3 Flat() const { return {x, 0, z}; } // without its height
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
    float LengthSquared() const { return x * x + y * y + z * z; }
    Vector3 Normalized() const;                              // zero for a length of 0.00001 or less
    // The square of 0.00001, so it agrees with the limit below which Normalized gives zero.
    bool IsZero() const { return LengthSquared() < 1e-10f; } // as good as zero

    Vector3 operator+(const Vector3& o) const { return {x + o.x, y + o.y, z + o.z}; }
    Vector3 operator-(const Vector3& o) const { return {x - o.x, y - o.y, z - o.z}; }
    Vector3 operator*(float f) const { return {x * f, y * f, z * f}; }
    Vector3 operator*(const Vector3& o) const { return {x * o.x, y * o.y, z * o.z}; }
    Vector3 operator/(float f) const { return {x / f, y / f, z / f}; }
    Vector3 operator-() const { return {-x, -y, -z}; }
    Vector3& operator+=(const Vector3& o) { return *this = *this + o; }
    Vector3& operator-=(const Vector3& o) { return *this = *this - o; }
    Vector3& operator*=(float f) { return *this = *this * f; }
    bool operator==(const Vector3&) const = default;
};

struct Vector4 {
    float x = 0, y = 0, z = 0, w = 0;

    Vector4 operator+(const Vector4& o) const { return {x + o.x, y + o.y, z + o.z, w + o.w}; }
    Vector4 operator-(const Vector4& o) const { return {x - o.x, y - o.y, z - o.z, w - o.w}; }
    Vector4 operator*(float f) const { return {x * f, y * f, z * f, w * f}; }
    bool operator==(const Vector4&) const = default;
};

inline Vector2 operator*(float f, Vector2 v) { return v * f; }
inline Vector3 operator*(float f, const Vector3& v) { return v * f; }

// For two vectors of length 1 this is the cosine of the angle between them: 1 the same way, 0 at
// right angles, -1 opposite.
inline float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
inline float Dot(const Vector3& a, const Vector3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
// At right angles to both, zero when they are parallel, and reversed when they are swapped. Right
// with Up gives Forward.
inline Vector3 Cross(const Vector3& a, const Vector3& b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
inline float Distance(Vector2 a, Vector2 b) { return (a - b).Length(); }
inline float Distance(const Vector3& a, const Vector3& b) { return (a - b).Length(); }

Vector2 Lerp(Vector2 a, Vector2 b, float t); // t is held within 0 to 1
Vector3 Lerp(const Vector3& a, const Vector3& b, float t);
// A t outside 0 to 1 runs past the ends: from 0 to 10 at 1.5 gives 15.
Vector2 LerpUnclamped(Vector2 a, Vector2 b, float t);
Vector3 LerpUnclamped(const Vector3& a, const Vector3& b, float t);
Vector4 LerpUnclamped(const Vector4& a, const Vector4& b, float t);
Vector3 Slerp(const Vector3& a, const Vector3& b, float t); // direction and length apart
Vector2 MoveTowards(Vector2 from, Vector2 to, float step);  // never beyond the goal
Vector3 MoveTowards(const Vector3& from, const Vector3& to, float step);

} // namespace Engine
