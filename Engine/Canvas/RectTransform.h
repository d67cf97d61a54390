#pragma once
#include "Engine/Core/SceneObject.h"
#include <array>

namespace Engine {

class Canvas;

struct Rect {
    float x = 0, y = 0, width = 0, height = 0; // from the lower left corner

    Vector2 Min() const { return {x, y}; }
    Vector2 Max() const { return {x + width, y + height}; }
    Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    Vector2 Size() const { return {width, height}; }
    bool Contains(Vector2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
    bool operator==(const Rect&) const = default;
};

// Where a widget lies in its parent, in canvas units; x right, y up. The anchors are fractions of the parent, the offsets count from there.
// Positions and sizes are worked out when they are read, layouts and texts included: right at any time, also in hidden views.
class RectTransform : public Component, public Placement {
public:
    static RectTransform* Create(std::string name, RectTransform* parent); // a new object with a rectangle
    static RectTransform* Of(const SceneObject* object);                   // none when it has no rectangle

    RectTransform* Parent() const;

    Vector2 AnchorMin() const { return _anchorMin; }
    Vector2 AnchorMax() const { return _anchorMax; }
    Vector2 Pivot() const { return _pivot; }
    Vector2 AnchoredPosition() const; // of the pivot, from the anchors' point
    Vector2 SizeDelta() const;        // what the size has more than the anchors span
    float Depth() const { return _depth; }
    void SetAnchors(Vector2 min, Vector2 max); // the offsets stay
    void SetAnchorMin(Vector2 min) { SetAnchors(min, _anchorMax); }
    void SetAnchorMax(Vector2 max) { SetAnchors(_anchorMin, max); }
    void SetPivot(Vector2 pivot);
    void SetAnchoredPosition(Vector2 position) { _anchoredPosition = position; }
    void SetSizeDelta(Vector2 delta);
    void SetDepth(float depth) { _depth = depth; }

    Vector2 Size() const;
    float Width() const { return Size().x; }
    float Height() const { return Size().y; }
    void SetSize(Vector2 size); // whatever the anchors span
    Rect GetRect() const;       // in its own space: the pivot is 0, 0
    void Stretch();             // over the whole parent

    // As templates place it: an edge or corner, then numbers, parted by blanks, "," or "x"; "fit" for a size makes it follow the content.
    //   "center 560 360"        size                       "top 0 -48 480 64"   offset and size
    //   "stretch 10 20 10 20"   margins left, top, right, bottom; without numbers it fills the parent
    //   "topstretch 12 12 -76 74"   margins left and right, offset, height ("bottomstretch" alike; left, right: top and bottom, offset,
    //   width)
    // Short forms: TL T TR L C R BL B BR S TS BS LS RS. False, and no change, for a text that says nothing of the kind.
    bool Place(std::string_view text);

    // In the world
    std::array<Vector3, 4> WorldCorners() const; // from the lower left on, clockwise
    Rect WorldRect() const;                      // around the corners, in x and y
    Vector2 ScreenCenter() const;                // in pixels, from the lower left
    Canvas* GetCanvas() const;                   // the nearest above, or on it

    // What its content would like to have
    Vector2 PreferredSize() const;
    float PreferredWidth() const { return PreferredSize().x; }
    float PreferredHeight() const { return PreferredSize().y; }

    // Something that sizes depend on has changed: a rectangle, a text, a picture, a layout's settings
    static void SizesChanged() { ++Placement::Changes; }

    Vector3 GetLocalPosition() const override; // from the parent's pivot to its own
    void SetLocalPosition(const Vector3& position) override;

private:
    friend class LayoutGroup;
    friend class Canvas;
    Vector2 ParentSize() const;
    Vector2 AnchorPoint() const; // from the parent's pivot
    void KeepLayout() const;     // has the parent's layout place it, if that is due

    Vector2 _anchorMin{0.5f, 0.5f}, _anchorMax{0.5f, 0.5f}, _pivot{0.5f, 0.5f};
    Vector2 _anchoredPosition, _sizeDelta{100, 100};
    float _depth = 0;
    bool _fitsWidth = false, _fitsHeight = false;
    Canvas* _drivenBy = nullptr; // a root canvas gives its own size
    mutable Vector2 _size;
    mutable uint32_t _sizeChange = ~0u; // the change for which _size holds

    FIELDS(RectTransform, void, _anchorMin, _anchorMax, _pivot, _anchoredPosition, _sizeDelta, _depth, _fitsWidth, _fitsHeight)
};

} // namespace Engine
