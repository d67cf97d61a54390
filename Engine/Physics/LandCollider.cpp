/*
 * Finds where a ray meets the land's ground or a block on it. A nearly vertical ray is settled by
 * one height; others go over the ground in strides and halve the one in which they cross it. The
 * blocks come after the ground and can only shorten the distance found.
 */
#include "Engine/Math/Mathf.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/Land.h"
#include <algorithm>

namespace Engine {

COMPONENT(LandCollider)

constexpr float Stride = 0.25f; // of a ray over the ground: nothing on the land is thinner

// Where a ray over the ground plan enters a block.
static bool HitsBlock(const Land::Block& block, Vector2 from, Vector2 way, float& share, Vector2& normal) {
    Vector2 toMiddle = block.at - from;
    if (block.radius > 0) {
        // way isn't of length 1, so the full quadratic is solved, and a share of 0.5 is halfway
        // along it. c below 0 means a start inside, which passes.
        float a = Dot(way, way), b = Dot(way, toMiddle), c = Dot(toMiddle, toMiddle) - block.radius * block.radius;
        float root = b * b - a * c;
        if (c < 0 || b < 0 || root < 0) return false;
        share = (b - std::sqrt(root)) / a;
        normal = (way * share - toMiddle).Normalized();
        return share <= 1;
    }
    float sine = std::sin(block.yaw * Deg2Rad), cosine = std::cos(block.yaw * Deg2Rad);
    const Vector2 axes[2] = {{cosine, -sine}, {sine, cosine}};
    const float half[2] = {block.size.x / 2, block.size.y / 2};
    // The share must lie between 0 and 1; enter stays negative for a start inside.
    float enter = -1, leave = 1;
    for (int i = 0; i < 2; ++i) {
        float middle = Dot(toMiddle, axes[i]), speed = Dot(way, axes[i]);
        if (std::abs(speed) < 1e-9f) {
            if (std::abs(middle) > half[i]) return false;
            continue;
        }
        float near = (middle - std::copysign(half[i], speed)) / speed, far = (middle + std::copysign(half[i], speed)) / speed;
        if (near > enter) enter = near, normal = axes[i] * (speed > 0 ? -1.f : 1.f);
        leave = std::min(leave, far);
    }
    share = enter;
    return enter >= 0 && enter <= leave;
}

// The ground is where the ray comes to lie below it: on a floor from above, on a cliff from the side.
bool LandCollider::IsHit(const Vector3& origin, const Vector3& direction, float length, float& distance, Vector3& normal) const {
    auto* renderer = GetComponent<LandRenderer>();
    const Land* land = renderer ? renderer->GetLand() : nullptr;
    if (!land) return false;
    auto heightOver = [&](float at) {
        Vector3 point = origin + direction * at;
        return point.y - land->Height({point.x, point.z});
    };
    float over = std::hypot(direction.x, direction.z) * length;
    if (over < 1e-4f) { // straight down, as nearly all
        distance = heightOver(0);
        normal = Vector3::Up;
        return direction.y < 0 && distance >= 0 && distance <= length;
    }
    // A ray that covers 10 on the plan takes 41 strides, each just under 0.25.
    int strides = 1 + int(over / Stride);
    float last = 0;
    bool isOver = heightOver(0) >= 0, isHit = false;
    for (int i = 1; i <= strides && !isHit; ++i) {
        float next = length * float(i) / float(strides);
        bool isNextOver = heightOver(next) >= 0;
        if (isOver && !isNextOver) {
            // last stays over the ground and next below it, while 16 halvings make the gap 65536
            // times smaller.
            for (int k = 0; k < 16; ++k) {
                float middle = (last + next) / 2;
                (heightOver(middle) >= 0 ? last : next) = middle;
            }
            isHit = true;
        } else
            last = next;
        isOver = isNextOver;
    }
    distance = isHit ? last : length;
    // On a floor, last is now almost on the ground. More than 0.05 over it means that the height
    // leaps here, so the ray met a side.
    bool isCliff = isHit && heightOver(last) > 0.05f;
    normal = isCliff ? -direction.Flat().Normalized() : Vector3::Up;

    for (const Land::Block& block : land->Blocks()) {
        float share;
        // way ends at the nearest hit so far, so only nearer blocks count: ground at 8 and a share
        // of 0.5 give 4, and the next block is tried over those 4.
        Vector2 side, way = Vector2{direction.x, direction.z} * distance;
        if (!HitsBlock(block, {origin.x, origin.z}, way, share, side)) continue;
        distance *= share;
        normal = {side.x, 0, side.y};
        isHit = true;
    }
    return isHit;
}

} // namespace Engine
