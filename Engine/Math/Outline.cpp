#include "Engine/Math/Outline.h"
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

Outline SmoothOpen(const Outline& points, int steps) {
    Outline smooth;
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        Vector2 b = points[i], c = points[i + 1];
        Vector2 a = i ? points[i - 1] : b * 2.f - c, d = i + 2 < points.size() ? points[i + 2] : c * 2.f - b;
        for (int k = 0; k < steps; ++k) smooth.push_back(CatmullRom(a, b, c, d, float(k) / float(steps)));
    }
    smooth.push_back(points.back());
    return smooth;
}

float Area(const Outline& outline) {
    float area = 0;
    for (size_t i = 0, j = outline.size() - 1; i < outline.size(); j = i++) area += Cross(outline[j], outline[i]);
    return area / 2;
}

bool Contains(const Outline& outline, Vector2 p) {
    bool isInside = false;
    for (size_t i = 0, j = outline.size() - 1; i < outline.size(); j = i++) {
        Vector2 a = outline[i], b = outline[j];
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
        Vector2 inward{-before.y, before.x};
        Vector2 middle = (inward + Vector2{-after.y, after.x}).Normalized();
        result[i] = outline[i] + middle * (distance / std::max(.35f, Dot(middle, inward))); // sharp corners do not run away
    }
    return result;
}

std::vector<uint32_t> Triangulate(const Outline& outline) {
    std::vector<uint32_t> triangles, left(outline.size());
    for (uint32_t i = 0; i < left.size(); ++i) left[i] = i;
    auto isEar = [&](size_t i) {
        size_t count = left.size(), before = (i + count - 1) % count, after = (i + 1) % count;
        Vector2 a = outline[left[before]], b = outline[left[i]], c = outline[left[after]];
        if (Cross(b - a, c - a) <= 1e-9f) return false;
        for (size_t k = 0; k < count; ++k) {
            if (k == i || k == before || k == after) continue;
            Vector2 p = outline[left[k]];
            if (Cross(b - a, p - a) >= 0 && Cross(c - b, p - b) >= 0 && Cross(a - c, p - c) >= 0) return false;
        }
        return true;
    };
    auto cut = [&](size_t i) {
        size_t count = left.size();
        triangles.insert(triangles.end(), {left[(i + count - 1) % count], left[i], left[(i + 1) % count]});
        left.erase(left.begin() + int(i));
    };
    while (left.size() > 3) {
        // The ear with the shortest cut keeps triangles round; long outlines take the first one that comes.
        size_t best = left.size();
        float shortest = 1e9f;
        for (size_t i = 0; i < left.size(); ++i) {
            float length = (outline[left[(i + 1) % left.size()]] - outline[left[(i + left.size() - 1) % left.size()]]).Length();
            if (length >= shortest || !isEar(i)) continue;
            shortest = length;
            best = i;
        }
        if (best == left.size())
            left.erase(left.begin()); // touches itself there
        else
            cut(best);
    }
    if (left.size() == 3) cut(1);
    return triangles;
}

} // namespace Engine
