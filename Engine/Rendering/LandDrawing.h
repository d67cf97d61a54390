#pragma once
#include "Engine/Rendering/Gpu.h"
#include "Engine/Rendering/Land.h"
#include "Engine/Rendering/View.h"
#include "Engine/Rendering/WorldMap.h"
#include <map>
#include <memory>
#include <optional>

namespace Engine {

class Camera;

// Brings the land around the camera into the graphics memory, tile by tile, and draws it with its water.
class LandDrawing {
public:
    LandDrawing();
    bool Find();                                                   // is there a land to draw?
    float GroundBelow(const Camera& camera) const;                 // where it looks at it
    bool HidesFeet(const Vector3& body, const Vector3& eye) const; // a bank or terrace does
    void Collect(View& view);
    void CollectAir(View& view) const; // what drifts in it
    // Something stands on the land, or moves over it; it is known by its number. Call it for all that is near, then FinishStanding.
    void Stand(View& view, uint32_t number, const Model& model, const Matrix& place);
    void FinishStanding() { _map.Refresh(); }
    const WorldMap& Map() const { return _map; }
    void DrawWater(const View& view);

private:
    struct Tile {
        std::optional<GpuMesh> mesh;
        LandTileFile file; // without its mesh
        std::vector<Ref<Model>> models;
        Vector3 middle;
        float reach = 0;
        int lastSeen = 0;
    };
    Tile* FindTile(int column, int row);
    void AddShine(View& view, const Model& model, const Vector3& at, float size);

    Ref<Land> _land;
    std::string _path;
    std::map<std::pair<int, int>, std::unique_ptr<Tile>> _tiles; // none: there is nothing
    WorldMap _map;
    GLuint _water = 0, _waterCorners = 0;
    Program _waterProgram;
    int _frame = 0;
};

} // namespace Engine
