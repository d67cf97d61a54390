#pragma once
#include "Engine/Math/Matrix.h"
#include "Engine/Rendering/Gpu.h"
#include "Engine/Rendering/Mood.h"
#include <cstdint>
#include <vector>

namespace Engine {

class Camera;
class Model;
class Land;
class SceneObject;

Matrix PlaceOf(const SceneObject* object); // in the world, with the scale and slant of all above it

// What one camera sees in one frame: collected first, then drawn.
class View {
public:
    View(const Camera& camera, const Mood& mood, Vector2 pixels, float ground);

    Matrix place; // of the camera
    Projection toScreen;
    float field, aspect;
    float ground;  // height of the land in the middle
    float sea = 0; // nothing that is seen lies deeper
    Vector3 focus; // on the ground in the middle of the screen
    Vector3 sun;   // towards it
    Vector3 shade; // the way down to its shadow of what is one unit high
    Mood mood;
    int layers = -1;
    bool hasLyingPieces = false;

    bool Shows(const Vector3& center, float radius) const;   // a ball
    bool Touches(const Vector3& center, float radius) const; // a ball, or its shadow
    void GetGroundBox(Vector2& low, Vector2& high) const; // of the land that is seen

    // What is drawn, by its mesh. Figures get blobs, rims and varnish; a star is a figure whose shape is seen through whatever hides it.
    enum class Kind { Land, Thing, Figure, Star, Mark, Piece }; // marks and pieces throw no shadow
    Instance& Add(Kind kind, GpuMesh& mesh);
    const std::vector<GpuMesh*>& Meshes(Kind kind) const { return _meshes[size_t(kind)]; }
    std::vector<Matrix> poses; // places of parts, from their rest

    struct Ball {
        Vector3 middle;
        float radius;
    };
    std::vector<Ball> stars; // around each

    struct Disc { // soft, flat or facing the eye
        Vector3 center, across, up;
        Color color; // opacity: strength
    };
    std::vector<Disc> blobs, shines, lights;
    void AddBlob(const Vector3& center, Vector2 radius, float strength);
    void AddShine(const Vector3& center, float radius, const Color& color, float strength); // towards the eye
    void AddLight(const Vector3& center, float radius, const Color& color, float strength); // on the ground

private:
    std::vector<GpuMesh*> _meshes[6];
    struct Plane {
        Vector3 inwards;
        float offset;
        float slant, spread; // of a ball's shadow: how far it falls inwards for each unit of height, and its radius for each of the ball's
    };
    Plane _planes[4]; // around what is seen
};

} // namespace Engine
