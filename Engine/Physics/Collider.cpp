/*
 * Tests balls and turned boxes against each other and against rays. GetForm combines a collider's
 * own measures with its object's transform into a Form, which Meet and IsHit work on, so both see
 * the object as it is at the call. Colliders join Physics when enabled and leave it when disabled.
 */
#include "Engine/Physics/Collider.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Physics/Physics.h"
#include <algorithm>

namespace Engine {

COMPONENT(SphereCollider)
COMPONENT(BoxCollider)

void Collider::OnEnable() { Physics::Join(this); }
void Collider::OnDisable() { Physics::Leave(this); }

static float LargestSide(const Vector3& scale) { return std::max({std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)}); }

float SphereCollider::WorldRadius() const { return _radius * LargestSide(GetObject()->Scale()); }
bool SphereCollider::GetForm(Form& form) const {
    form.center = GetObject()->ToWorld(_center);
    form.radius = WorldRadius();
    form.isBox = false;
    return true;
}

bool BoxCollider::GetForm(Form& form) const {
    Vector3 scale = GetObject()->Scale();
    Quaternion rotation = GetObject()->Rotation();
    form.center = GetObject()->ToWorld(_center);
    form.half = Vector3(std::abs(_size.x * scale.x), std::abs(_size.y * scale.y), std::abs(_size.z * scale.z)) * 0.5f;
    form.isBox = true;
    form.axes[0] = rotation * Vector3::Right;
    form.axes[1] = rotation * Vector3::Up;
    form.axes[2] = rotation * Vector3::Forward;
    return true;
}

bool Collider::Touches(const Vector3& center, float radius) const {
    Form form, ball;
    ball.center = center;
    ball.radius = radius;
    return GetForm(form) && Meet(form, ball);
}

// Touching counts as meeting. A box and a ball are swapped so that the ball comes first, which
// leaves three cases.
bool Meet(const Collider::Form& a, const Collider::Form& b) {
    if (a.isBox && !b.isBox) return Meet(b, a);
    Vector3 way = b.center - a.center;
    if (!b.isBox) {
        float reach = a.radius + b.radius;
        return way.LengthSquared() <= reach * reach;
    }
    const float half[3] = {b.half.x, b.half.y, b.half.z};
    if (!a.isBox) {
        float apart = 0;
        for (int i = 0; i < 3; ++i) {
            // How far the ball's center lies beyond the box along this axis, or 0 within it. The
            // squares add up to the squared distance to the box's nearest point.
            float beyond = std::max(0.f, std::abs(Dot(way, b.axes[i])) - half[i]);
            apart += beyond * beyond;
        }
        return apart <= a.radius * a.radius;
    }
    // Two boxes are apart if they are so along one of their sides' directions, or along one that is square to two of them.
    const float own[3] = {a.half.x, a.half.y, a.half.z};
    auto areApart = [&](const Vector3& axis) {
        float reach = 0;
        for (int i = 0; i < 3; ++i) reach += own[i] * std::abs(Dot(a.axes[i], axis)) + half[i] * std::abs(Dot(b.axes[i], axis));
        // Parallel sides give a cross product near zero, where both sides of this comparison are
        // about 0. The small slack keeps that from passing as a gap.
        return std::abs(Dot(way, axis)) > reach + 1e-6f;
    };
    for (int i = 0; i < 3; ++i)
        if (areApart(a.axes[i]) || areApart(b.axes[i])) return false;
    for (const Vector3& x : a.axes)
        for (const Vector3& y : b.axes)
            if (areApart(Cross(x, y))) return false;
    return true;
}

// The ball's formula needs a direction of length 1. distance and normal may be written even on a
// miss, so they count only when this returns true.
bool Collider::IsHit(const Vector3& origin, const Vector3& direction, float length, float& distance, Vector3& normal) const {
    Form form;
    if (!GetForm(form)) return false;
    Vector3 way = form.center - origin;
    if (!form.isBox) {
        // With the center 5 straight ahead and a radius of 1, apart is 24, root 1 and distance 4.
        // A negative apart means that the ray starts inside.
        float along = Dot(way, direction), apart = way.LengthSquared() - form.radius * form.radius;
        float root = along * along - apart;
        if (apart < 0 || along < 0 || root < 0) return false;
        distance = along - std::sqrt(root);
        normal = (direction * distance - way).Normalized();
        return distance <= length;
    }
    const float half[3] = {form.half.x, form.half.y, form.half.z};
    // enter starts below 0, so for a ray that starts inside it is still negative at the end, and
    // the ray passes.
    float enter = -1, leave = length;
    for (int i = 0; i < 3; ++i) {
        float middle = Dot(way, form.axes[i]), speed = Dot(direction, form.axes[i]);
        if (std::abs(speed) < 1e-9f) {
            if (std::abs(middle) > half[i]) return false;
            continue;
        }
        // copysign makes near the side that is entered first, whichever way the ray runs along
        // this axis.
        float near = (middle - std::copysign(half[i], speed)) / speed, far = (middle + std::copysign(half[i], speed)) / speed;
        if (near > enter) {
            enter = near;
            normal = form.axes[i] * (speed > 0 ? -1.f : 1.f);
        }
        leave = std::min(leave, far);
    }
    distance = enter;
    return enter >= 0 && enter <= leave;
}

} // namespace Engine
