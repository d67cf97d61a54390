#pragma once
#include "Engine/Math/Vector.h"
#include <vector>

namespace Engine {

// Heights of all that stands in a rectangle, seen from above: how much sky a place on the ground sees.
class HeightMap {
public:
    static constexpr float TexelsPerUnit = 8;

    HeightMap(Vector2 corner, int width, int height, float level) : _corner(corner), _width(width), _height(height), _heights(size_t(width) * size_t(height), level) {}

    int Width() const { return _width; }
    int Height() const { return _height; }
    Vector2 PlaceOf(int x, int y) const { return _corner + Vector2{float(x) + .5f, float(y) + .5f} / TexelsPerUnit; }
    float& At(int x, int y) { return _heights[size_t(y) * size_t(_width) + size_t(x)]; }
    float At(int x, int y) const { return _heights[size_t(y) * size_t(_width) + size_t(x)]; }
    void Raise(const Vector3& a, const Vector3& b, const Vector3& c); // to a triangle, where it is higher
    float OpenSky(int x, int y, float ground) const;                  // 0 to 1

private:
    Vector2 _corner;
    int _width, _height;
    std::vector<float> _heights;
};

} // namespace Engine
