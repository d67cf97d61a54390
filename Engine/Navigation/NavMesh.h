#pragma once
#include "Engine/Core/SceneObject.h"

namespace Engine {

// The ground that agents walk on, baked from the land. Some places on it close and open while the game runs: see NavObstacle.
class NavMesh {
public:
    static bool Load(std::string_view path); // "World/Vantrel"; false, with an error line, when there is none or it is damaged
    static bool Use(std::string_view baked); // as BuildNavMesh made it
    static void Clear();

    // The open ground right above or below a point, else the nearest, within a distance in all directions.
    static bool FindNearest(const Vector3& point, float distance, Vector3& found);
    // The nearest point on the edge of open ground, however far.
    static bool FindClosestEdge(const Vector3& point, Vector3& found);
    // The corners of the way, the goal last; it ends as near as one can get. Empty when there is no ground near the start.
    static std::vector<Vector3> FindPath(const Vector3& from, const Vector3& to);
    // The piece of land on which the open ground lies that FindNearest finds; 0 for none. Between all points of one piece there is a way.
    // Costs next to nothing, however many ask.
    static int PieceAt(const Vector3& point, float distance);
};

// The mesh is loaded while this is active: it lies on the land's object.
class NavSurface : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;

private:
    std::string _mesh; // its path
    FIELDS(NavSurface, void, _mesh)
};

// A gate, a full tree, a building: while it is active nobody walks through the place that the mesh keeps for it, where it stands.
class NavObstacle : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend struct NavGrid;
    int _place = -1;
};

} // namespace Engine
