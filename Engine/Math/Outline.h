#pragma once
#include "Engine/Math/Vector.h"
#include <cstdint>
#include <vector>

namespace Engine {

// Closed outlines in a plane, counter-clockwise when their area is positive: boards, terraces, paths.
using Outline = std::vector<Vector2>;

Outline SmoothClosed(const Outline& points, int steps); // a Catmull-Rom curve through all points
Outline SmoothOpen(const Outline& points, int steps);   // the same through a line, its end included
Outline Rounded(const Outline& outline, float degrees); // further points until no edge bends by more; real corners stay sharp
float Area(const Outline& outline);
bool Contains(const Outline& outline, Vector2 point);
Outline Inset(const Outline& outline, float distance);     // smaller on all sides; below 0: larger
std::vector<uint32_t> Triangulate(const Outline& outline); // three corners for each triangle

template<class Point> Point CatmullRom(const Point& a, const Point& b, const Point& c, const Point& d, float t) {
    float t2 = t * t, t3 = t2 * t;
    return (b * 2.f + (c - a) * t + (a * 2.f - b * 5.f + c * 4.f - d) * t2 + (b * 3.f - a - c * 3.f + d) * t3) * .5f;
}

} // namespace Engine
