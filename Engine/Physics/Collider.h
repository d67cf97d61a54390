#pragma once
#include "Engine/Core/SceneObject.h"

namespace Engine {

// A volume that tells the components of its own object, and those of the other's, when it meets another: OnContactBegin, OnContactStay in
// each further frame, OnContactEnd. Layers say who meets whom; nothing is ever pushed. A volume that is switched on around somebody begins.
// Who is switched off hears nothing more, the other one hears the end. Rays and searches find volumes on any layer.
class Collider : public Component {
public:
    // Its form in the world, now: a ball, or a box with three directions and half a side along each.
    struct Form {
        Vector3 center, half;
        float radius = 0;
        bool isBox = false;
        Vector3 axes[3];
    };
    virtual bool GetForm(Form& form) const = 0; // false when it has none that others could meet

    bool Touches(const Vector3& center, float radius) const;
    // Where a ray enters it, in units of its direction; rays that start inside pass.
    virtual bool IsHit(const Vector3& origin, const Vector3& direction, float length, float& distance, Vector3& normal) const;

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Physics;
    int _volume = -1; // its place in the list of those that are switched on
};

bool Meet(const Collider::Form& a, const Collider::Form& b);

class SphereCollider : public Collider {
public:
    float Radius() const { return _radius; } // in the object's own space: it grows with the largest side of its scale
    void SetRadius(float radius) { _radius = radius; }
    float WorldRadius() const;
    const Vector3& Center() const { return _center; }
    void SetCenter(const Vector3& center) { _center = center; }

    bool GetForm(Form& form) const override;

private:
    Vector3 _center;
    float _radius = 0.5f;
    FIELDS(SphereCollider, void, _center, _radius)
};

class BoxCollider : public Collider {
public:
    const Vector3& Size() const { return _size; }
    void SetSize(const Vector3& size) { _size = size; }
    const Vector3& Center() const { return _center; }
    void SetCenter(const Vector3& center) { _center = center; }

    bool GetForm(Form& form) const override;

private:
    Vector3 _center, _size{1, 1, 1};
    FIELDS(BoxCollider, void, _center, _size)
};

// The ground of a land and what stands on it by itself, for rays only. Its object has the LandRenderer.
class LandCollider : public Collider {
public:
    bool GetForm(Form&) const override { return false; }
    bool IsHit(const Vector3& origin, const Vector3& direction, float length, float& distance, Vector3& normal) const override;
};

} // namespace Engine
