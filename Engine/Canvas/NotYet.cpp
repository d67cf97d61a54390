#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Texture.h"

// Stands in until there are cameras and textures.
namespace Engine {
__attribute__((weak)) Camera* Camera::Main() { return nullptr; }
__attribute__((weak)) Projection Camera::ToScreen() const { return {}; }
__attribute__((weak)) Vector3 Camera::ScreenDirection(Vector2) const { return {0, 0, 1}; }
__attribute__((weak)) Vector3 Camera::WorldToScreenPoint(const Vector3&) const { return {}; }
__attribute__((weak)) int Camera::PixelWidth() const { return 720; }
__attribute__((weak)) int Camera::PixelHeight() const { return 1280; }
__attribute__((weak)) Texture* Texture::Load(std::string_view) { return nullptr; }
} // namespace Engine
