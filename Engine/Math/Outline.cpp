/*
 * Smooths, measures, shrinks and triangulates outlines in a plane. The smoothing functions sample
 * Catmull-Rom pieces, each from its first point up to just before its last, so joints are not
 * doubled. Inset and Triangulate rely on counter-clockwise order; a positive Area confirms it.
 * Outlines are not to repeat their first point at the end, since indices wrap round.
 */
#include "Engine/Math/Outline.h"
#include "Engine/Math/Mathf.h"
#include <algorithm>

namespace Engine {

static float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }

Outline SmoothClosed(const Outline& points, int steps) {
    Outline smooth;
    size_t count = points.size();
    for (size_t i = 0; i < count; ++i)
        for (int k = 0; k < steps; ++k)
            smooth.push_back(CatmullRom(points[(i + count - 1) % count], points[i], points[(i + 1) % count], points[(i + 2) % count],
                                        float(k) / float(steps)));
    return smooth;
}

// Needs at least one point, because the last one is added after the loop; a single point comes
// back alone.
Outline SmoothOpen(const Outline& points, int steps) {
    Outline smooth;
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        Vector2 b = points[i], c = points[i + 1];
        // Beyond either end the missing neighbour is the mirrored one, so the curve runs out
        // without a hook.
        Vector2 a = i ? points[i - 1] : b * 2.f - c, d = i + 2 < points.size() ? points[i + 2] : c * 2.f - b;
        for (int k = 0; k < steps; ++k) smooth.push_back(CatmullRom(a, b, c, d, float(k) / float(steps)));
    }
    smooth.push_back(points.back());
    return smooth;
}

// Splits each edge by how far the outline turns at its two ends. A turn above 40 degrees is a real
// corner: its direction is replaced by that of the edge, so the curve meets it straight and it
// asks for no extra points.
Outline Rounded(const Outline& outline, float degrees) {
    constexpr float corner = 40;
    Outline round;
    size_t count = outline.size();
    for (size_t i = 0; i < count; ++i) {
        Vector2 b = outline[i], c = outline[(i + 1) % count], edge = c - b, ahead = edge.Normalized();
        Vector2 before = (b - outline[(i + count - 1) % count]).Normalized(), after = (outline[(i + 2) % count] - c).Normalized();
        auto bend = [&](Vector2& way) { // by which the outline turns there
            // Rounding can push the product slightly past 1, where acos would give NaN.
            float turn = std::acos(Clamp(Dot(way, ahead), -1.f, 1.f)) * Rad2Deg;
            if (turn <= corner) return turn;
            way = ahead;
            return 0.f;
        };
        // The larger bend decides: turns of 30 and 10 with degrees = 8 give 30 / 8 = 3.75, so 4
        // steps.
        int steps = std::max(1, int(std::ceil(std::max(bend(before), bend(after)) / degrees)));
        // Both outer control points are set one edge length away, so a neighbouring edge lends its
        // direction but not its length.
        for (int k = 0; k < steps; ++k)
            round.push_back(CatmullRom(b - before * edge.Length(), b, c, c + after * edge.Length(), float(k) / float(steps)));
    }
    return round;
}

float Area(const Outline& outline) {
    float area = 0;
    // j trails i by one and starts at the last point, which closes the outline. An empty outline
    // skips the loop and gives 0.
    for (size_t i = 0, j = outline.size() - 1; i < outline.size(); j = i++) area += Cross(outline[j], outline[i]);
    return area / 2;
}

bool Contains(const Outline& outline, Vector2 p) {
    bool isInside = false;
    for (size_t i = 0, j = outline.size() - 1; i < outline.size(); j = i++) {
        Vector2 a = outline[i], b = outline[j];
        // Counts edges crossed to the right of p. One end must be above p and the other not, so a
        // shared vertex is not counted twice, and level edges drop out before the division.
        if ((a.y > p.y) != (b.y > p.y) && p.x < (b.x - a.x) * (p.y - a.y) / (b.y - a.y) + a.x) isInside = !isInside;
    }
    return isInside;
}

Outline Inset(const Outline& outline, float distance) {
    Outline result(outline.size());
    size_t count = outline.size();
    for (size_t i = 0; i < count; ++i) {
        Vector2 before = (outline[i] - outline[(i + count - 1) % count]).Normalized();
        Vector2 after = (outline[(i + 1) % count] - outline[i]).Normalized();
        // The left side of an edge, which is inside for counter-clockwise order; a clockwise
        // outline would grow instead.
        Vector2 inward{-before.y, before.x};
        Vector2 middle = (inward + Vector2{-after.y, after.x}).Normalized();
        // Moving along the middle needs more than distance to shift both edges by it: at a right
        // angle 1 / .707, about 1.41. The floor of .35 limits this to about 2.86 times.
        result[i] = outline[i] + middle * (distance / std::max(.35f, Dot(middle, inward))); // sharp corners do not run away
    }
    return result;
}

// Cuts off one corner at a time and keeps the indices of the remaining vertices in left. A count
// of n gives n - 2 triangles, and fewer than three vertices give none.
std::vector<uint32_t> Triangulate(const Outline& outline) {
    std::vector<uint32_t> triangles, left(outline.size());
    for (uint32_t i = 0; i < left.size(); ++i) left[i] = i;
    auto corner = [&](size_t i) { // twice the area that the vertex would cut off
        size_t count = left.size();
        Vector2 a = outline[left[(i + count - 1) % count]], b = outline[left[i]], c = outline[left[(i + 1) % count]];
        return Cross(b - a, c - a);
    };
    // With touch 0 even a vertex on the border blocks the cut; a small positive touch lets border
    // vertices pass and blocks those further inside.
    auto isFree = [&](size_t i, float touch) { // no other vertex lies in that corner, or touches it
        size_t count = left.size(), before = (i + count - 1) % count, after = (i + 1) % count;
        Vector2 a = outline[left[before]], b = outline[left[i]], c = outline[left[after]];
        for (size_t k = 0; k < count; ++k) {
            if (k == i || k == before || k == after) continue;
            Vector2 p = outline[left[k]];
            if (Cross(b - a, p - a) >= touch && Cross(c - b, p - b) >= touch && Cross(a - c, p - c) >= touch) return false;
        }
        return true;
    };
    auto cut = [&](size_t i) {
        size_t count = left.size();
        triangles.insert(triangles.end(), {left[(i + count - 1) % count], left[i], left[(i + 1) % count]});
        // Later positions shift down here, so each round searches anew.
        left.erase(left.begin() + int(i));
    };
    auto findEar = [&](auto&& isEar) { // the one with the shortest cut keeps triangles round
        size_t best = left.size();
        float shortest = 1e9f;
        for (size_t i = 0; i < left.size(); ++i) {
            float length = (outline[left[(i + 1) % left.size()]] - outline[left[(i + left.size() - 1) % left.size()]]).Length();
            // The cheap length test goes first and spares the scan over all vertices.
            if (length >= shortest || !isEar(i)) continue;
            shortest = length;
            best = i;
        }
        return best;
    };
    while (left.size() > 3) {
        size_t ear = findEar([&](size_t i) { return corner(i) > 1e-9f && isFree(i, 0); });
        // An outline may touch or even cross itself: then no ear is clean, and one overlap is better than a hole.
        if (ear == left.size()) ear = findEar([&](size_t i) { return corner(i) > 1e-9f && isFree(i, 1e-5f); });
        // Next come nearly flat corners, whose removal hardly changes the shape.
        if (ear == left.size()) ear = findEar([&](size_t i) { return std::abs(corner(i)) <= 1e-5f; });
        // Then a corner that turns the right way, even if others lie inside it.
        if (ear == left.size()) ear = findEar([&](size_t i) { return corner(i) > 0; });
        // Cutting something in every round guarantees that the loop ends.
        cut(ear == left.size() ? 0 : ear);
    }
    // The middle one of three, so the last triangle keeps their order.
    if (left.size() == 3) cut(1);
    return triangles;
}

} // namespace Engine
