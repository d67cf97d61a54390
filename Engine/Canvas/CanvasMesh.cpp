/*
 * Clips quads against half planes by handing the polygon from plane to plane, so each one cuts
 * what the one before left. The member Cut takes the mesh's quads out, has the static Cut trim
 * them one by one and puts the results back as quads.
 */
#include "Engine/Canvas/CanvasMesh.h"
#include <algorithm>

namespace Engine {

size_t CanvasMesh::Cut(const Quad& quad, std::span<const HalfPlane> planes, std::array<Corner, 16>& polygon) {
    std::array<Corner, 16> next;
    size_t count = 4;
    std::copy_n(quad.corners.begin(), 4, polygon.begin());
    for (const HalfPlane& plane : planes) {
        size_t kept = 0;
        auto inside = [&](const Corner& c) { return Dot(plane.normal, c.position) - plane.distance; };
        for (size_t i = 0; i < count && kept + 2 <= next.size(); ++i) {
            const Corner &a = polygon[i], &b = polygon[(i + 1) % count];
            float da = inside(a), db = inside(b);
            if (da >= 0) next[kept++] = a;
            if ((da >= 0) != (db >= 0)) {
                // One of da and db is negative and the other isn't, so the divisor can't be 0: 3
                // and -1 give 3 / 4.
                float t = da / (da - db);
                next[kept++] = {LerpUnclamped(a.position, b.position, t), LerpUnclamped(a.uv, b.uv, t)};
            }
        }
        if (kept < 3) return 0;
        polygon = next;
        count = kept;
    }
    return count;
}

void CanvasMesh::Cut(std::span<const HalfPlane> planes) {
    std::vector<Quad> whole = std::move(_quads);
    _quads.clear();
    std::array<Corner, 16> polygon;
    for (const Quad& quad : whole) {
        size_t count = Cut(quad, planes, polygon);
        for (size_t i = 1; i + 1 < count; i += 2) { // a fan of quads
            Quad piece = quad;
            // Five corners become 0 1 2 3 and 0 3 4 4, the last one a triangle.
            piece.corners = {polygon[0], polygon[i], polygon[i + 1], polygon[i + 2 < count ? i + 2 : i + 1]};
            _quads.push_back(piece);
        }
    }
}

} // namespace Engine
