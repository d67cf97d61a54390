#pragma once
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Layers.h"
#include <span>

namespace Engine {

struct RayHit {
    Collider* collider = nullptr;
    Vector3 point, normal;
    float distance = 0;
};

// Searches among all volumes that are switched on, where they are now. Results come in the order in which they were switched on.
class Physics {
public:
    // The nearest hit within the length, on the layers of the mask.
    static bool Raycast(const Vector3& origin, const Vector3& direction, float length, uint32_t layerMask, RayHit* hit = nullptr);

    // Fills the buffer and tells how many it holds; what finds no room is left out.
    static int OverlapSphere(const Vector3& center, float radius, uint32_t layerMask, std::span<Collider*> found);
    static std::vector<Collider*> OverlapSphere(const Vector3& center, float radius, uint32_t layerMask);

    static void FindContacts(); // one pass, with its callbacks: part of the frame

private:
    friend class Collider;
    static void Join(Collider* collider);
    static void Leave(Collider* collider);
};

} // namespace Engine
