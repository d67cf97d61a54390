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
    void CollectAir(View& view) const;                                        // what drifts in it
    void AddShine(View& view, const Model& model, const Matrix& place) const; // around its lamp, as the land's text says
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
    void FindLamps();
    void LoadMaps(Vector2 low, Vector2 high);
    void AddLamps(LandMapFile& map, Vector2 corner) const;

    struct Lamp { // of things that come and go
        const Land::Light* light;
        Vector2 at;
        float radius;
        bool operator==(const Lamp&) const = default;
    };

    Land* _land = nullptr;
    std::map<std::string, const Land::Light*, std::less<>> _lights; // by the model's path
    std::string _path;
    std::map<std::pair<int, int>, std::unique_ptr<Tile>> _tiles; // none: there is nothing
    std::vector<Lamp> _lamps;
    std::pair<int, int> _maps[4] = {{999, 0}, {999, 0}, {999, 0}, {999, 0}};
    GLuint _worldMap = 0, _shoreMap = 0, _water = 0, _waterCorners = 0;
    std::unique_ptr<Program> _waterProgram;
    int _frame = 0;
};

} // namespace Engine
