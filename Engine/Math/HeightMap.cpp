/*
 * Draws triangles from above into a grid of heights and estimates from that grid how much sky a
 * spot sees. Raise keeps the highest value, so triangles may come in any order, but all must be in
 * before OpenSky is asked.
 */
#include "Engine/Math/HeightMap.h"
#include "Engine/Math/Mathf.h"
#include <algorithm>

namespace Engine {

void HeightMap::Raise(const Vector3& a, const Vector3& b, const Vector3& c) {
    auto cross = [](Vector2 p, Vector2 q) { return p.x * q.y - p.y * q.x; };
    auto texel = [&](const Vector3& p) { return (Vector2{p.x, p.z} - _corner) * TexelsPerUnit; };
    Vector2 p = texel(a), q = texel(b), r = texel(c);
    float area = cross(q - p, r - p);
    // A triangle seen edge-on covers nothing, and its area is the divisor below.
    if (std::fabs(area) < 1e-6f) return;
    int left = std::max(0, int(std::floor(std::min({p.x, q.x, r.x})))), right = std::min(_width - 1, int(std::ceil(std::max({p.x, q.x, r.x}))));
    int low = std::max(0, int(std::floor(std::min({p.y, q.y, r.y})))), high = std::min(_height - 1, int(std::ceil(std::max({p.y, q.y, r.y}))));
    for (int y = low; y <= high; ++y)
        for (int x = left; x <= right; ++x) {
            Vector2 at{float(x) + .5f, float(y) + .5f};
            // Weights of the three corners at the texel's middle; the signed area makes them
            // positive for either winding.
            float u = cross(q - at, r - at) / area, v = cross(r - at, p - at) / area, w = 1 - u - v;
            // The small slack keeps seams between neighbouring triangles closed.
            if (u < -.01f || v < -.01f || w < -.01f) continue;
            float& height = At(x, y);
            height = std::max(height, a.y * u + b.y * v + c.y * w);
        }
}

float HeightMap::OpenSky(int x, int y, float ground) const {
    constexpr int directions = 14;
    float hidden = 0;
    for (int d = 0; d < directions; ++d) {
        // Neighbouring texels turn their rays by up to .36, so that no common pattern of rays
        // shows.
        float angle = float(d) * 2 * Pi / directions + float((x * 7 + y * 13) % 5) * .09f, most = 0;
        for (float distance : {.25f, .5f, .9f, 1.5f, 2.4f}) {
            int i = x + int(std::cos(angle) * distance * TexelsPerUnit), j = y + int(std::sin(angle) * distance * TexelsPerUnit);
            if (i < 0 || j < 0 || i >= _width || j >= _height) continue;
            float higher = std::min(At(i, j) - ground, 2.2f);
            // The sine of the angle up to the obstacle, weaker with distance: .5 higher at .5 away
            // hides about .65. Each direction counts just its worst obstacle.
            if (higher > .03f) most = std::max(most, higher / std::sqrt(higher * higher + distance * distance) * (1 - distance * .16f));
        }
        hidden += most;
    }
    return Clamp01(1 - hidden / directions * 1.05f);
}

} // namespace Engine
