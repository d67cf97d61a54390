#pragma once
#include "Engine/Rendering/Gpu.h"
#include "Engine/Rendering/Land.h"
#include "Engine/Rendering/View.h"
#include <map>
#include <memory>
#include <optional>

namespace Engine {

class Camera;

// Brings the land around the camera into the graphics memory, tile by tile, and draws it with its water.
class LandDrawing {
public:
    bool Find();                                   // is there a land to draw?
    float GroundBelow(const Camera& camera) const; // where it looks at it
    void Collect(View& view);
    GLuint WorldMap() const { return _worldMap; }
    GLuint ShoreMap() const { return _shoreMap; }
    void DrawWater(const View& view);

private:
    struct Tile {
        std::optional<GpuMesh> mesh;
        LandTileFile file; // without its mesh
        std::vector<class Model*> models;
        Vector3 middle;
        float reach = 0;
        int lastSeen = 0;
    };
    Tile* FindTile(int column, int row);
    void LoadMaps(Vector2 low, Vector2 high);

    Land* _land = nullptr;
    std::string _path;
    std::map<std::pair<int, int>, std::unique_ptr<Tile>> _tiles; // none: there is nothing
    std::pair<int, int> _maps[4] = {{999, 0}, {999, 0}, {999, 0}, {999, 0}};
    GLuint _worldMap = 0, _shoreMap = 0, _water = 0, _waterCorners = 0;
    std::unique_ptr<Program> _waterProgram;
    int _frame = 0;
};

} // namespace Engine
