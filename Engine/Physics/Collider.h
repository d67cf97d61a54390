#pragma once
#include "Engine/Core/SceneObject.h"

namespace Engine {

// A volume that tells the components of its own object, and those of the other's, when it meets another: OnContactBegin, OnContactStay in
// each further frame, OnContactEnd. Layers say who meets whom; nothing is ever pushed. A volume that is switched on around somebody begins.
// Who is switched off hears nothing more, the other one hears the end. Rays and searches find volumes on any layer.
class Collider : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;

    virtual bool Touches(const Vector3& center, float radius) const = 0;
    // Where a ray enters it, in units of its direction; rays that start inside pass.
    virtual bool IsHit(const Vector3& origin, const Vector3& direction, float length, float& distance, Vector3& normal) const = 0;

private:
    friend class Physics;
    int _volume = -1; // its place in the list of those that are switched on
};

class SphereCollider : public Collider {
public:
    float Radius() const { return _radius; }
    void SetRadius(float radius) { _radius = radius; }
    const Vector3& Center() const { return _center; }
    void SetCenter(const Vector3& center) { _center = center; }
    float WorldRadius() const; // follows the largest side of its object's scale
    Vector3 WorldCenter() const;

    bool Touches(const Vector3& center, float radius) const override;
    bool IsHit(const Vector3& origin, const Vector3& direction, float length, float& distance, Vector3& normal) const override;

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

    bool Touches(const Vector3& center, float radius) const override;
    bool IsHit(const Vector3& origin, const Vector3& direction, float length, float& distance, Vector3& normal) const override;

private:
    Vector3 _center, _size{1, 1, 1};
    FIELDS(BoxCollider, void, _center, _size)
};

// Ground and walls, for rays only: triangles that stay where they are.
class MeshCollider : public Collider {
public:
    // Corners in the world, three indices a triangle.
    void SetTriangles(std::vector<Vector3> corners, std::vector<uint32_t> indices);

    bool Touches(const Vector3&, float) const override { return false; }
    bool IsHit(const Vector3& origin, const Vector3& direction, float length, float& distance, Vector3& normal) const override;

private:
    std::vector<Vector3> _corners;
    std::vector<uint32_t> _indices;
    // Triangles by squares of the ground plan
    Vector3 _start;
    int _columns = 0, _rows = 0;
    std::vector<uint32_t> _cells, _triangles;
};

} // namespace Engine
