#pragma once
#include "Engine/Math/Vector.h"
#include <functional>
#include <string>
#include <vector>

namespace Engine {

// What a mesh is baked from, in units of the world; x and z are a place.
struct NavGround {
    static constexpr float None = -99;

    struct Shape { // round, or a box
        Vector2 center;
        float radius = 0;
        Vector2 size;
        float yaw = 0;
        bool Contains(Vector2 place, float margin = 0) const;
        float Reach() const; // no point of it is farther from the center
    };

    Vector2 low, high;                          // corners of the whole
    std::function<float(Vector2 place)> height; // of the floor there, or None
    std::vector<Shape> solids;                  // always in the way
    std::vector<Shape> places;                  // in the way while a NavObstacle stands there
    float agentRadius = 0.4f, climb = 0.4f, cell = 0.2f;
};

// For NavMesh::Use. Empty when nobody can walk anywhere.
std::string BuildNavMesh(const NavGround& ground);

} // namespace Engine
