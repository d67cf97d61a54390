#pragma once
#include "Engine/Core/Component.h"
#include "Engine/Math/Matrix.h"
#include "Engine/Rendering/Texture.h"

namespace Engine {

// Looks along its object's z axis. The first active camera without a target draws the world on the screen;
// one with a target draws into that picture, over a clear ground: a figure on a view, an icon.
class Camera : public Component {
public:
    static Camera* Main();

    float FieldOfView = 35; // degrees, from bottom to top
    float Near = 6, Far = 90;
    int Layers = -1;     // bit N: it sees objects of layer N
    Ref<Texture> Target; // none: the screen

    // Pixels from the lower left; z is the distance in front of the camera, negative behind it.
    int PixelWidth() const;
    int PixelHeight() const;
    Vector3 WorldToScreenPoint(const Vector3& point) const;
    Vector3 WorldToViewportPoint(const Vector3& point) const; // 0 to 1
    Vector3 ScreenDirection(Vector2 point) const;             // of the ray from the camera through a pixel

    Matrix Place() const;        // without scale
    float VerticalField() const; // on screens narrower than 9 to 16 it grows, so that one sees as far to the sides
    Projection ToScreen() const; // from the world; for batches
    void Render();               // now, once, into its target: with the land, as on the screen

    FIELDS(Camera, void, FieldOfView, Near, Far, Layers)
};

} // namespace Engine
