#pragma once
#include "Engine/Math/Rect.h"
#include "Engine/Rendering/Texture.h"

namespace Engine {

// A drawing for widgets and for the ground, loaded by its path: Resources::Load<Sprite>("Weapon/Icons_Face/Sword_1").
class Sprite : public Asset {
public:
    static Sprite* Of(Texture* texture); // shows all of it, a pixel a unit

    Vector2 Size() const { return _size; }            // in canvas units
    const Vector4& Border() const { return _border; } // left, top, right, bottom; stays unstretched
    bool HasBorder() const { return !(_border == Vector4{}); }
    const Rect& Part() const { return _part; }            // of the texture: 0 to 1 each, from the lower left
    Texture* GetTexture() const;                          // read with the first look at it
    bool IsMultiplied() const { return !_sheet.empty(); } // its pixels, by their opacity

private:
    friend struct SpriteFiles;
    Vector2 _size;
    Vector4 _border;
    Rect _part{0, 0, 1, 1};
    std::string _sheet; // path of the texture
    mutable Ref<Texture> _texture;
};

} // namespace Engine
