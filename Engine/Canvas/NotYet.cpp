#if !__has_include("Engine/Rendering/LandDrawing.h") || !__has_include("Engine/Rendering/Pieces.h")
#include "Engine/Core/Frame.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Gpu.h"
#include "Engine/Rendering/Renderer.h"

// Draws canvases on a green ground until there is a world to be drawn below them.
namespace Engine {

Event<Batch&>& Renderer::Overlay() {
    static Event<Batch&> overlay;
    return overlay;
}

__attribute__((weak)) void Camera::Render() {}

static void DrawFrame() {
    if (!Screen::IsDrawn()) return;
    FreeMade();
    glViewport(0, 0, Screen::Width(), Screen::Height());
    glClearColor(0.35f, 0.6f, 0.35f, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    Batch nothing;
    Renderer::Overlay()(nothing);
}
[[maybe_unused]] static const bool isDrawing = (Steps().drawing.Add(&DrawFrame), true);

} // namespace Engine
#endif
