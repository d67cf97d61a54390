#pragma once
#include "Engine/Canvas/CanvasMesh.h"
#include "Engine/Canvas/Dim.h"
#include "Engine/Canvas/Graphic.h"
#include "Engine/Math/Matrix.h"

namespace Engine {

// Brings canvases into triangles. Up to eight textures go into one draw call, so most screens need only a few.
class CanvasPainter {
public:
    struct Vertex {
        Vector4 position; // as the graphics library takes it
        Vector2 uv;
        uint32_t color;
        uint8_t slot, look, edge, unused;
    };
    static constexpr size_t Slots = 8, MostVertices = 65532;

    // One draw call: four vertices a quad
    struct Heap {
        std::vector<Vertex> vertices;
        std::vector<Texture*> textures;
    };

    // All canvases as they are now. The heaps stay the painter's and are used again.
    std::span<const Heap> Paint();
    uint8_t Cover() const { return _cover; } // the opacity of the densest plain sheet over the whole screen

private:
    struct State {
        float alpha = 1, light = 1;
        size_t masks = 0;       // how many of _masks hold
        bool isParting = false; // of a closed window: as it was seen last, whatever became of its words
    };
    struct Plane { // in the world: keeps what lies above it
        Vector3 normal;
        float distance;
    };
    void PaintObject(const SceneObject* object, const Matrix& place, State state, const Canvas* sheet);
    static void Pose(const CanvasPose& pose, const Rect& area, Matrix& place, State& state);
    static void Pose(const PartPose& pose, const Rect& area, Matrix& place, State& state);
    void PaintGraphic(Graphic& graphic, const Rect& rect, const Matrix& place, const State& state);
    void AddMask(const Mask& mask, const Rect& rect, const Matrix& place);
    void AddQuad(const CanvasMesh::Corner* const (&corners)[4], const CanvasMesh::Quad& quad, uint32_t color);

    const Dim* _parting = nullptr; // of a window that is closed
    double _paintedAt = -1;
    bool _wasSeen = false; // the frame before
    Projection _toScreen;
    Vector4 _origin, _x, _y; // the graphic's space on the screen
    std::vector<Plane> _masks;
    std::vector<CanvasMesh::HalfPlane> _cuts; // the same in the graphic's space
    std::vector<Heap> _heaps;
    size_t _used = 0;
    uint8_t _cover = 0;
};

} // namespace Engine
