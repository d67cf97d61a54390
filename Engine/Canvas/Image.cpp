/*
 * Turns what images show into the quads of a CanvasMesh. Setters such as SetType store a value and
 * call Redraw; Build makes the quads later from the fields as they are then. An Image adds its
 * whole picture first, plain, in one piece or in nine, and then cuts away what a partial fill
 * leaves out. A RawImage adds one quad and loads its texture when first asked for it.
 */
#include "Engine/Canvas/CanvasMesh.h"
#include "Engine/Canvas/Graphic.h"
#include "Engine/Math/Mathf.h"
#include <algorithm>
#include <cmath>

namespace Engine {

COMPONENT(Image)
COMPONENT(RawImage)
COMPONENT(TouchArea)

void Graphic::SetColor(const Color& color) {
    if (color == _color) return;
    _color = color;
    Redraw();
}

// ---- Image

void Image::SetSprite(Sprite* sprite) {
    // Null given to an image that never had a sprite lands here too: _sprite stays null, but
    // _isEmpty turns the plain rectangle into nothing.
    if (_sprite == sprite && !(_isEmpty && sprite)) {
        _isEmpty = !sprite;
        return Redraw();
    }
    _sprite = sprite;
    _isEmpty = !sprite;
    Redraw();
    RectTransform* rect = GetRectTransform();
    // A rectangle that fits its content takes its size from PreferredSize, so a new sprite may
    // change it; others keep theirs.
    if (rect->FitsWidth() || rect->FitsHeight()) RectTransform::SizesChanged();
}
void Image::SetNativeSize() {
    if (_sprite) GetRectTransform()->SetSize(_sprite->Size());
}
void Image::SetType(ImageType type) {
    if (type == _type) return;
    _type = type;
    Redraw();
}
void Image::SetFillAmount(float amount) {
    amount = Clamp01(amount);
    if (amount == _fillAmount) return;
    _fillAmount = amount;
    Redraw();
}
void Image::SetFillWay(FillWay way) {
    _fillWay = way;
    Redraw();
}
Vector2 Image::PreferredSize() const { return _sprite ? _sprite->Size() : Vector2(); }

namespace {

// Pictures are drawn a unit of their own beyond their edge, where their sheet is clear: so it is smooth also when they are turned.
void AddWhole(CanvasMesh& mesh, const Rect& rect, const Sprite& sprite, uint32_t color, CanvasMesh::Look look) {
    Rect part = sprite.Part();
    Vector2 min = rect.Min(), max = rect.Max(), uvMin = part.Min(), uvMax = part.Max();
    if (sprite.IsMultiplied()) {
        // One unit of the sprite as a share of its size: a sprite 50 wide drawn 100 wide grows by
        // 100 / 50 = 2 on either side, its part of the texture by a fiftieth.
        Vector2 share{1 / sprite.Size().x, 1 / sprite.Size().y}, edge = share * rect.Size(), uvEdge = share * part.Size();
        min -= edge, max += edge, uvMin -= uvEdge, uvMax += uvEdge;
    }
    mesh.AddRect(min, max, uvMin, uvMax, color, sprite.GetTexture(), look);
}

// Nine pieces: the corners keep their size, unless the rectangle is smaller than both together.
void AddSliced(CanvasMesh& mesh, const Rect& rect, const Sprite& sprite, uint32_t color, CanvasMesh::Look look) {
    Vector4 border = sprite.Border();
    const Rect& part = sprite.Part();
    Vector2 size = sprite.Size();
    // Borders of 30 and 30 in a rectangle 40 wide give 40 / 60: both corners become 20 wide and
    // meet. The 0.01 prevents a division by zero where there is no border.
    float shrinkX = std::min(1.f, rect.width / std::max(border.x + border.z, 0.01f));
    float shrinkY = std::min(1.f, rect.height / std::max(border.y + border.w, 0.01f));
    float shrink = std::min(shrinkX, shrinkY); // in proportion, so that round corners stay round
    // The lines between them, from the outer edge on: in the rectangle, and as shares of the picture
    const float x[] = {-shrink, border.x * shrink, rect.width - border.z * shrink, rect.width + shrink};
    const float y[] = {-shrink, border.w * shrink, rect.height - border.y * shrink, rect.height + shrink};
    const float u[] = {-1 / size.x, border.x / size.x, 1 - border.z / size.x, 1 + 1 / size.x};
    const float v[] = {-1 / size.y, border.w / size.y, 1 - border.y / size.y, 1 + 1 / size.y};
    auto place = [&](int column, int row) { return rect.Min() + Vector2{x[column], y[row]}; };
    auto uv = [&](int column, int row) { return part.Min() + part.Size() * Vector2{u[column], v[row]}; };
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            if (x[column + 1] > x[column] && y[row + 1] > y[row])
                mesh.AddRect(place(column, row), place(column + 1, row + 1), uv(column, row), uv(column + 1, row + 1), color,
                             sprite.GetTexture(), look);
}

// Runs after the quads are added. A plane is a normal and the distance along it: Left at 0.25 with
// x from 0 to 200 gives {-1, 0} and -50, the line x = 50.
void CutToFill(CanvasMesh& mesh, const Rect& rect, FillWay way, float amount) {
    using Plane = CanvasMesh::HalfPlane;
    Vector2 min = rect.Min(), max = rect.Max(), size = rect.Size();
    auto keep = [&](Plane plane) { mesh.Cut({&plane, 1}); };
    switch (way) {
    case FillWay::Left: return keep({{-1, 0}, -(min.x + size.x * amount)});
    case FillWay::Right: return keep({{1, 0}, max.x - size.x * amount});
    case FillWay::Bottom: return keep({{0, -1}, -(min.y + size.y * amount)});
    case FillWay::Top: return keep({{0, 1}, max.y - size.y * amount});
    case FillWay::Clockwise:
    case FillWay::CounterClockwise: {
        float side = way == FillWay::Clockwise ? 1.f : -1.f, angle = amount * 2 * Pi;
        // The normal start points into the half that fills first, end belongs to the moving edge.
        // Clockwise at 0.25 they are {1, 0} and {0, 1}: the upper right quarter stays.
        Vector2 center = rect.Center(), end{-std::cos(angle) * side, std::sin(angle)}, start{side, 0};
        Plane first[] = {{start, Dot(start, center)}, {end, Dot(end, center)}};
        Plane second[] = {{-start, Dot(-start, center)}, {end, Dot(end, center)}};
        if (amount <= 0.5f) return mesh.Cut(first);
        // Two planes leave half a turn at most, so the rest comes from a copy taken before the
        // cut: clockwise at 0.75 that is the lower left quarter.
        CanvasMesh rest = mesh; // more than half is the first half and a part of the second
        mesh.Cut({first, 1});
        rest.Cut(second);
        for (const CanvasMesh::Quad& quad : rest.Quads()) mesh.Add(quad);
    }
    }
}

} // namespace

void Image::Build(CanvasMesh& mesh, const Rect& whole) {
    if (_isEmpty && !_sprite) return;
    // A cut at 0 could leave the strip drawn beyond the edge; at 1 it would take that strip off,
    // so a full image is not cut.
    if (_type == ImageType::Filled && _fillAmount <= 0) return;
    uint32_t color = GetColor().ToBytes();
    Rect rect = whole;
    if (!_sprite)
        mesh.AddRect(rect.Min(), rect.Max(), {}, {}, color, nullptr, CanvasMesh::Look::Plain);
    else {
        auto look = _sprite->IsMultiplied() ? CanvasMesh::Look::Sprite : CanvasMesh::Look::Picture;
        if (_keepsAspect) {
            Vector2 size = _sprite->Size();
            // A sprite of 200 by 100 in a rectangle of 100 by 100 is scaled by 0.5 to 100 by 50;
            // the fill is measured on that.
            size *= std::min(rect.width / size.x, rect.height / size.y);
            rect = {rect.Center().x - size.x / 2, rect.Center().y - size.y / 2, size.x, size.y};
        }
        if (_sprite->HasBorder() && _type != ImageType::Simple)
            AddSliced(mesh, rect, *_sprite, color, look);
        else
            AddWhole(mesh, rect, *_sprite, color, look);
    }
    if (_type == ImageType::Filled && _fillAmount < 1) CutToFill(mesh, rect, _fillWay, _fillAmount);
}

// ---- Raw image

Texture* RawImage::GetTexture() const {
    // While loading yields nothing, each call tries again.
    if (!_texture && !_path.empty()) {
        _texture = Texture::Load(_path);
        if (_texture) _texture->IsRepeating = true;
    }
    return _texture.Get();
}
void RawImage::SetTexture(Texture* texture) {
    _texture = texture;
    // Otherwise a null texture would bring back the one at the path with the next GetTexture.
    _path.clear();
    Redraw();
}
void RawImage::SetUvRect(const Rect& rect) {
    _uvRect = {rect.x, rect.y, rect.width, rect.height};
    Redraw();
}
Vector2 RawImage::PreferredSize() const {
    Texture* texture = GetTexture();
    return texture ? Vector2{float(texture->Width()), float(texture->Height())} : Vector2();
}
void RawImage::Build(CanvasMesh& mesh, const Rect& rect) {
    auto look = GetTexture() ? CanvasMesh::Look::Picture : CanvasMesh::Look::Plain;
    Vector4 uv = _uvRect;
    mesh.AddRect(rect.Min(), rect.Max(), {uv.x, uv.y}, {uv.x + uv.z, uv.y + uv.w}, GetColor().ToBytes(), GetTexture(), look);
}

} // namespace Engine
