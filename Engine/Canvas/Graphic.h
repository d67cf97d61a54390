#pragma once
#include "Engine/Canvas/CanvasMesh.h"
#include "Engine/Canvas/RectTransform.h"
#include "Engine/Rendering/Sprite.h"

namespace Engine {

// Anything that is drawn on a canvas.
class Graphic : public Component {
public:
    using Needs = RectTransform;

    virtual Color GetColor() const { return _color; }
    void SetColor(const Color& color);
    float Alpha() const { return GetColor().a; }
    void SetAlpha(float alpha) { SetColor(GetColor().WithAlpha(alpha)); }

    bool ReceivesTouches() const { return _receivesTouches; } // and keeps them from what lies below it
    void SetReceivesTouches(bool receives) { _receivesTouches = receives; }
    virtual bool IsHit(Vector2 /*point in its space*/) const { return true; } // asked within its rectangle

    RectTransform* GetRectTransform() const { return RectTransform::Of(GetObject()); }

    virtual void Build(CanvasMesh& mesh, const Rect& rect) = 0; // its quads, in its own space
    virtual Vector2 PreferredSize() const { return {}; }
    void Redraw() { _isChanged = true; } // what it shows has changed; a new size is noticed by itself

protected:
    Color _color;
    bool _receivesTouches = true;
    FIELDS(Graphic, void, _color, _receivesTouches)

private:
    friend class CanvasPainter;
    CanvasMesh _mesh; // as built last
    Rect _meshRect;
    uint32_t _goneTextures = 0; // Texture::GoneCount() then
    bool _isChanged = true;
};

ENUM(ImageType, Auto = 0, Simple = 1, Sliced = 2, Filled = 3)                                // Auto: sliced when the sprite has a border
ENUM(FillWay, Left = 0, Right = 1, Bottom = 2, Top = 3, Clockwise = 4, CounterClockwise = 5) // from there on; round from the top

// A sprite, or a plain rectangle of its colour if it never had one; whom code takes the sprite away shows nothing. A filled one is cut off.
class Image : public Graphic {
public:
    Sprite* GetSprite() const { return _sprite.Get(); }
    void SetSprite(Sprite* sprite);
    void SetNativeSize();
    ImageType Type() const { return _type; }
    void SetType(ImageType type);
    float FillAmount() const { return _fillAmount; }
    void SetFillAmount(float amount); // held within 0 to 1
    FillWay Way() const { return _fillWay; }
    void SetFillWay(FillWay way);

    void Build(CanvasMesh& mesh, const Rect& rect) override;
    Vector2 PreferredSize() const override;

private:
    Ref<Sprite> _sprite;
    ImageType _type = ImageType::Auto;
    FillWay _fillWay = FillWay::Left;
    float _fillAmount = 1;
    bool _keepsAspect = false; // as large as fits into the rectangle
    bool _isEmpty = false;     // its sprite was taken away
    FIELDS(Image, Graphic, _sprite, _type, _fillWay, _fillAmount, _keepsAspect, _isEmpty)
};

// A texture as it is: a camera's picture, or a pattern that repeats.
class RawImage : public Graphic {
public:
    Texture* GetTexture() const;
    void SetTexture(Texture* texture);
    Rect UvRect() const { return {_uvRect.x, _uvRect.y, _uvRect.z, _uvRect.w}; } // the part it shows; beyond 0 to 1 the texture repeats
    void SetUvRect(const Rect& rect);

    void Build(CanvasMesh& mesh, const Rect& rect) override;
    Vector2 PreferredSize() const override;

private:
    mutable Ref<Texture> _texture;
    std::string _path;           // of a texture below Assets/, in place of one that code sets
    Vector4 _uvRect{0, 0, 1, 1}; // x, y, width, height
    FIELDS(RawImage, Graphic, _path, _uvRect)
};

// Receives touches and shows nothing.
class TouchArea : public Graphic {
public:
    void Build(CanvasMesh&, const Rect&) override {}
};

} // namespace Engine
