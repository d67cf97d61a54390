#pragma once
#include "Engine/Math/Quaternion.h"

namespace Engine {

// A place in space: three axes, which may be stretched or mirrored, and an origin.
struct Matrix {
    Vector3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;

    static Matrix Translation(const Vector3& position) { return {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, position}; }
    static Matrix Scaling(const Vector3& scale) { return {{scale.x, 0, 0}, {0, scale.y, 0}, {0, 0, scale.z}, {}}; }
    static Matrix Rotation(const Quaternion& q) { return {q * Vector3(1, 0, 0), q * Vector3(0, 1, 0), q * Vector3(0, 0, 1), {}}; }
    static Matrix Place(const Vector3& position, const Quaternion& rotation, const Vector3& scale = {1, 1, 1}) {
        return {rotation * Vector3(scale.x, 0, 0), rotation * Vector3(0, scale.y, 0), rotation * Vector3(0, 0, scale.z), position};
    }

    Vector3 Direction(const Vector3& v) const { return x * v.x + y * v.y + z * v.z; }
    Vector3 Point(const Vector3& v) const { return Direction(v) + origin; }
    Matrix operator*(const Matrix& o) const { return {Direction(o.x), Direction(o.y), Direction(o.z), Point(o.origin)}; }
    float Determinant() const { return Dot(x, Cross(y, z)); } // below 0: mirrored
    Matrix Inverse() const;
    Matrix NormalMatrix() const; // turns normals rightly, also when the axes are stretched unevenly
};

// A camera's way from space to the screen, in the order that the graphics library takes: column after column.
struct Projection {
    float m[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    static Projection Perspective(float fieldOfView, float aspect, float near, float far); // degrees, from bottom to top
    static Projection Parallel(float width, float height, float depth);                    // looks along +z from the middle of its depth
    Projection operator*(const Matrix& view) const;
    Vector4 Transform(const Vector3& point) const; // before the division by w
};

} // namespace Engine
