#pragma once
#include "Engine/Math/Color.h"
#include "Engine/Math/Matrix.h"
#include "Engine/Rendering/Texture.h"
#include <cstdint>
#include <span>
#include <vector>

namespace Engine {

// Flat things on top of the world: canvases, texts, numbers. Triangles that follow each other with the same texture and clip become
// one draw call, so the caller draws in order and need not sort. Everything is blended by its opacity.
class Batch {
public:
    struct Vertex {
        Vector3 position; // in the space that SetSpace told
        Vector2 uv;       // 0 0 is the texture's lower left
        uint32_t color;   // Color::ToBytes
    };
    struct Rect { // in pixels of the screen, from its lower left
        float x, y, width, height;
        bool operator==(const Rect&) const = default;
    };
    enum class Kind : uint8_t {
        Picture,    // texture times colour
        Multiplied, // the same, but the texture's colours are already multiplied by its opacity
        Distance,   // glyphs: the texture's red is the distance to the outline, .5 on it; drawn sharp at any size
        Adding,     // shines: adds to what lies below
    };

    void Begin(Vector2 screen); // a new picture

    // Where positions are: pixels of the screen until told otherwise; for canvases in the world, the main camera's view.
    void SetSpace(const Projection& toScreen, bool isHiddenByWorld = false);
    void SetPixelSpace();
    void SetClip(const Rect* clip); // none: the whole screen

    // Glyphs only: an outline around them, its width in the units of the distance field (0 to .5), and how far the edge is moved out.
    void SetOutline(Color color, float width, float thicker = 0);

    void Draw(Texture* texture, Kind kind, std::span<const Vertex> vertices, std::span<const uint16_t> indices);
    void DrawQuad(Texture* texture, Kind kind, const Vertex (&corners)[4]); // lower left, upper left, upper right, lower right
    void Flush();


private:
    friend class Renderer;
    struct State {
        Texture* texture = nullptr;
        Kind kind = Kind::Picture;
        bool hasClip = false, isHiddenByWorld = false;
        Rect clip{};
        Color outline = Color::Clear;
        float outlineWidth = 0, thicker = 0;
        bool operator==(const State&) const = default;
    };
    State _state, _drawn;
    Projection _space;
    Vector2 _screen;
    std::vector<uint16_t> _indices;
};

} // namespace Engine
