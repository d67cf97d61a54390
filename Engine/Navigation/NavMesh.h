#pragma once
#include "Engine/Core/SceneObject.h"
#include <span>

namespace Engine {

// The ground that agents walk on, as BuildNavMesh baked it. Some places on it close and open while the game runs: see NavObstacle.
class NavMesh {
public:
    static bool Load(std::string_view baked); // false, with an error line, for a file that is none
    static void Clear();
    static bool IsLoaded();

    // The nearest open point within a distance, measured in all directions.
    static bool FindNearest(const Vector3& point, float distance, Vector3& found);
    // The nearest point on the edge of open ground, however far.
    static bool FindClosestEdge(const Vector3& point, Vector3& found);
    // The corners of the way, the goal last; none when there is no open ground near one of the two. It ends as near as one can get.
    static std::vector<Vector3> FindPath(const Vector3& from, const Vector3& to);
};

// A gate, a full tree, a building: while it is active nobody walks through the place that the mesh keeps for it, where it stands.
class NavObstacle : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;

private:
    int _place = -1;
};

} // namespace Engine
