/*
 * An axis-aligned rectangle kept as a corner and a size, from which its other points are worked
 * out on demand.
 */
#pragma once
#include "Engine/Math/Vector.h"

namespace Engine {

struct Rect {
    float x = 0, y = 0, width = 0, height = 0; // from the lower left corner

    Vector2 Min() const { return {x, y}; }
    Vector2 Max() const { return {x + width, y + height}; }
    Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    Vector2 Size() const { return {width, height}; }
    // Left and lower edges count, right and upper ones don't: a width or height of 0 contains
    // nothing.
    bool Contains(Vector2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
    bool operator==(const Rect&) const = default;
};

} // namespace Engine
