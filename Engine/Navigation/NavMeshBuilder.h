#pragma once
#include "Engine/Math/Vector.h"
#include <cstdint>
#include <string>
#include <vector>

namespace Engine {

// What a mesh is baked from, in units of the world.
struct NavGround {
    struct Shape {
        Vector3 center;   // on the ground
        float radius = 0; // a round one, else a box:
        float width = 0, depth = 0, yaw = 0;
    };
    std::vector<Vector3> corners; // of all ground; steep triangles are walls
    std::vector<uint32_t> indices;
    std::vector<Shape> solids; // always in the way
    std::vector<Shape> places; // in the way while a NavObstacle stands there
    float agentRadius = 0.4f, agentHeight = 2, climb = 0.4f, slope = 35, cell = 0.25f;
};

// For NavMesh::Load. Empty when nothing can be walked on.
std::string BuildNavMesh(const NavGround& ground);

} // namespace Engine
