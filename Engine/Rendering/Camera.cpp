/*
 * Finds the camera for the screen and converts between world, viewport and pixels. Both directions
 * rest on Place and VerticalField, so the ray through a pixel and a projected point agree.
 */
#include "Engine/Rendering/Camera.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Platform/Screen.h"

namespace Engine {

COMPONENT(Camera)

Camera* Camera::Main() {
    for (Camera* camera : Living<Camera>()) {
        if (camera->Exists() && camera->IsActiveAndEnabled() && !camera->Target) return camera;
    }
    return nullptr;
}

int Camera::PixelWidth() const { return Target ? Target->Width() : Screen::Width(); }
int Camera::PixelHeight() const { return Target ? Target->Height() : Screen::Height(); }

Matrix Camera::Place() const { return Matrix::Place(GetObject()->Position(), GetObject()->Rotation()); }

float Camera::VerticalField() const {
    float aspect = float(PixelWidth()) / float(PixelHeight()), narrowest = 9.f / 16;
    if (Target || aspect >= narrowest) return FieldOfView;
    // Keeps the width that 9 to 16 would show: at 9 to 20 the tangent grows by .5625 / .45 = 1.25,
    // and 35 degrees become about 43.
    return 2 * Rad2Deg * std::atan(std::tan(FieldOfView * Deg2Rad / 2) * narrowest / aspect);
}

Projection Camera::ToScreen() const {
    return Projection::Perspective(VerticalField(), float(PixelWidth()) / float(PixelHeight()), Near, Far) * Place().Inverse();
}

Vector3 Camera::WorldToViewportPoint(const Vector3& point) const {
    Vector4 p = ToScreen().Transform(point);
    // Avoids a division by zero for points level with the camera; z still gets the true w, and
    // where that is negative, x and y are mirrored.
    float w = std::fabs(p.w) < 1e-6f ? 1e-6f : p.w;
    return {(p.x / w + 1) / 2, (p.y / w + 1) / 2, p.w};
}

Vector3 Camera::WorldToScreenPoint(const Vector3& point) const {
    Vector3 p = WorldToViewportPoint(point);
    return {p.x * float(PixelWidth()), p.y * float(PixelHeight()), p.z};
}

Vector3 Camera::ScreenDirection(Vector2 pixel) const {
    // The pixel becomes a point one unit ahead: the middle one gives 0 0 1, the camera's own axis.
    float height = std::tan(VerticalField() * Deg2Rad / 2), width = height * float(PixelWidth()) / float(PixelHeight());
    Vector3 inView((pixel.x / float(PixelWidth()) * 2 - 1) * width, (pixel.y / float(PixelHeight()) * 2 - 1) * height, 1);
    return Place().Direction(inView).Normalized();
}

} // namespace Engine
