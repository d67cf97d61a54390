#pragma once
#include "Engine/Rendering/Texture.h"
#include "Engine/Resources/Resources.h"
#include <unordered_map>

namespace Engine {

// A font baked as distances: sharp at any size, with outlines of up to a sixth of it. Lengths in ems: shares of the text's size.
class Font : public Asset {
public:
    struct Glyph {
        float advance, left, top; // its picture's upper left corner, from the pen on the baseline
        float width, height;
        Vector2 uvMin, uvMax;
        int channel;
    };
    static Font* Find(std::string_view name); // "text" or "display"

    const Glyph* Get(char32_t character) const; // a box for what the font lacks
    bool CanShow(std::string_view text) const;  // it has every character
    float Kerning(char32_t left, char32_t right) const;
    float Spread() const { return _spread; }     // how far distances reach around a glyph
    float Capitals() const { return _capitals; } // their height
    Texture* GetTexture() const;

private:
    friend struct FontFile;
    std::unordered_map<char32_t, Glyph> _glyphs;
    std::unordered_map<uint64_t, float> _kerning;
    float _spread = 0.1f, _capitals = 0.7f;
    mutable Ref<Texture> _texture;
};

} // namespace Engine
