#pragma once
#include "Engine/Math/Color.h"
#include "Engine/Math/Vector.h"
#include <array>
#include <cstdint>
#include <span>
#include <vector>

namespace Engine {

class Texture;

// What a graphic looks like: quads in its own space, in canvas units.
class CanvasMesh {
public:
    enum class Look : uint8_t {
        Plain,   // only its colour
        Sprite,  // a texture whose pixels are multiplied by their opacity
        Picture, // a texture as it is
        Glyph,   // one channel of a font's distances; Glyph + 1, 2, 3: the others
    };
    struct Corner {
        Vector2 position, uv;
    };
    struct Quad {
        std::array<Corner, 4> corners; // around it; two may be the same
        uint32_t color;                // Color::ToBytes
        Texture* texture;
        Look look;
        uint8_t edge = 128; // glyphs: the distance where they end
    };

    void Add(const Quad& quad) { _quads.push_back(quad); }
    void AddRect(Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, uint32_t color, Texture* texture, Look look, uint8_t edge = 128) {
        _quads.push_back({{{{min, uvMin}, {{min.x, max.y}, {uvMin.x, uvMax.y}}, {max, uvMax}, {{max.x, min.y}, {uvMax.x, uvMin.y}}}},
                          color,
                          texture,
                          look,
                          edge});
    }

    // Keeps what lies on the inner side of a line: Dot(normal, position) >= distance.
    struct HalfPlane {
        Vector2 normal;
        float distance;
    };
    void Cut(std::span<const HalfPlane> planes);
    // The part of a quad that lies within the planes, as a polygon; returns its number of corners.
    static size_t Cut(const Quad& quad, std::span<const HalfPlane> planes, std::array<Corner, 16>& polygon);

    const std::vector<Quad>& Quads() const { return _quads; }
    void Clear() { _quads.clear(); }

private:
    std::vector<Quad> _quads;
};

} // namespace Engine
