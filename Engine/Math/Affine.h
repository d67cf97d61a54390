#pragma once
#include "Engine/Math/Quaternion.h"

namespace Engine {

// Where a thing lies in another's space, turned, stretched and sheared: its three axes and its origin there.
struct Affine {
    Vector3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;

    static Affine From(const Vector3& position, const Quaternion& rotation, const Vector3& scale = Vector3::One);

    Vector3 Direction(const Vector3& v) const { return x * v.x + y * v.y + z * v.z; }
    Vector3 Point(const Vector3& p) const { return origin + Direction(p); }
    Affine operator*(const Affine& inner) const {
        return {Direction(inner.x), Direction(inner.y), Direction(inner.z), Point(inner.origin)};
    }
    Affine Inverse() const;

    Vector3 Scale() const { return {x.Length(), y.Length(), z.Length()}; }
    Quaternion Rotation() const { return Quaternion::LookRotation(z, y); }
};

} // namespace Engine
