#pragma once
#include "Engine/Math/Vector.h"
#include <cstdint>
#include <vector>

namespace Engine {

// The polygons behind NavMesh, for Navigation's own files only. Polygon 0 is none.
struct NavGrid {
    static int load;    // changes with the mesh: polygons of another one are void
    static int version; // changes whenever ways may have opened or closed

    static uint32_t FindPolygon(const Vector3& point, float distance, Vector3& found);
    // As far towards a point as the ground allows, sliding along its edges. Follows the polygon.
    static Vector3 Walk(uint32_t& polygon, const Vector3& from, const Vector3& to);
    static bool IsClear(uint32_t polygon, const Vector3& from, const Vector3& to);
    static void FindPath(uint32_t polygon, const Vector3& from, const Vector3& to, std::vector<Vector3>& corners);
    static void Bind(class NavObstacle& obstacle); // to the place where it stands
};

} // namespace Engine
