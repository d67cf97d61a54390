/*
 * Inverts placements, derives the matrix for normals and builds camera projections. A projection
 * times a view gives one matrix whose Transform yields clip coordinates; the caller divides by w.
 */
#include "Engine/Math/Matrix.h"
#include "Engine/Math/Mathf.h"

namespace Engine {

// The cross products are the inverse transpose times the determinant, so no division is needed
// even for flat matrices. The sign undoes the flip of a mirrored one. Results are not of unit
// length.
Matrix Matrix::NormalMatrix() const {
    float side = Determinant() < 0 ? -1.f : 1.f;
    return {Cross(y, z) * side, Cross(z, x) * side, Cross(x, y) * side, {}};
}

Matrix Matrix::Inverse() const {
    Vector3 a = Cross(y, z), b = Cross(z, x), c = Cross(x, y);
    float determinant = Dot(x, a);
    // Keeps the division finite when the axes lie in a plane.
    float f = 1.f / (std::fabs(determinant) < 1e-12f ? 1e-12f : determinant);
    Matrix inverse{{a.x * f, b.x * f, c.x * f}, {a.y * f, b.y * f, c.y * f}, {a.z * f, b.z * f, c.z * f}, {}};
    // Needs the inverted axes, so it comes after them.
    inverse.origin = -inverse.Direction(origin);
    return inverse;
}

Projection Projection::Perspective(float fieldOfView, float aspect, float near, float far) {
    float f = 1.f / std::tan(fieldOfView * Deg2Rad / 2.f);
    // w becomes the depth z. With near 1 and far 3, z = 1 gives -1 / 1 and z = 3 gives 3 / 3, so
    // depth runs from -1 to 1.
    return {{f / aspect, 0, 0, 0, 0, f, 0, 0, 0, 0, (far + near) / (far - near), 1, 0, 0, -2.f * far * near / (far - near), 0}};
}

Projection Projection::Parallel(float width, float height, float depth) {
    return {{2.f / width, 0, 0, 0, 0, 2.f / height, 0, 0, 0, 0, 2.f / depth, 0, 0, 0, 0, 1}};
}

Projection Projection::operator*(const Matrix& view) const {
    const Vector3 columns[4] = {view.x, view.y, view.z, view.origin};
    Projection result;
    // The view's bottom row is taken as 0, 0, 0, 1, so the last column of m joins in for the
    // origin alone.
    for (int c = 0; c < 4; ++c)
        for (int r = 0; r < 4; ++r)
            result.m[c * 4 + r] = m[r] * columns[c].x + m[4 + r] * columns[c].y + m[8 + r] * columns[c].z + (c == 3 ? m[12 + r] : 0);
    return result;
}

Vector4 Projection::Transform(const Vector3& p) const {
    auto row = [&](int r) { return m[r] * p.x + m[4 + r] * p.y + m[8 + r] * p.z + m[12 + r]; };
    return {row(0), row(1), row(2), row(3)};
}

} // namespace Engine
