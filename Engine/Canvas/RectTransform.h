#pragma once
#include "Engine/Animation/Pose.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Math/Rect.h"
#include <array>

namespace Engine {

class Canvas;
class CanvasGroup;
class Control;
class Graphic;
class LayoutElement;
class LayoutGroup;
class Mask;
class Poser;

// Where a widget lies in its parent, in canvas units; x right, y up. The anchors are fractions of the parent, the offsets count from there.
// Positions and sizes are worked out when they are read, layouts and texts included: right at any time, also in hidden views.
class RectTransform : public Component, public Placement, public IPosable {
public:
    static RectTransform* Create(std::string name, RectTransform* parent); // a new object with a rectangle
    static RectTransform* Of(const SceneObject* object);                   // none when it has no rectangle

    RectTransform* Parent() const;

    Vector2 AnchorMin() const { return _anchorMin; }
    Vector2 AnchorMax() const { return _anchorMax; }
    Vector2 Pivot() const { return _pivot; }
    Vector2 AnchoredPosition() const;                // of the pivot, from the anchors' point
    Vector2 SizeDelta() const { return _sizeDelta; } // what the size has more than the anchors span
    float Depth() const { return _depth; }
    void SetAnchors(Vector2 min, Vector2 max); // the offsets stay
    void SetAnchorMax(Vector2 max) { SetAnchors(_anchorMin, max); }
    void SetPivot(Vector2 pivot);  // the offset stays
    void MovePivot(Vector2 pivot); // the rectangle stays; templates say it as pivot=".5 .5", after rect
    void SetAnchoredPosition(Vector2 position) { _anchoredPosition = position; }
    void SetSizeDelta(Vector2 delta);
    void SetDepth(float depth) { _depth = depth; }

    Vector2 Size() const { return {Width(), Height()}; }
    float Width() const { return Length(0); }
    float Height() const { return Length(1); }
    void SetSize(Vector2 size);                   // whatever the anchors span
    bool FitsWidth() const { return _fitsWidth; } // its size follows its content
    bool FitsHeight() const { return _fitsHeight; }
    Rect GetRect() const; // in its own space: the pivot is 0, 0
    void Stretch();       // over the whole parent

    // As templates place it: an edge or corner, then numbers, parted by blanks, "," or "x"; "fit" for a size makes it follow the content.
    //   "center 560 360"        size                       "top 0 -48 480 64"   offset and size
    //   "stretch 10 20 10 20"   margins left, top, right, bottom; without numbers it fills the parent
    //   "topstretch 12 12 -76 74"   margins left and right, offset, height ("bottomstretch" alike; left, right: top and bottom, offset,
    //   width)
    // Short forms: TL T TR L C R BL B BR S TS BS LS MS RS. False, and no change, for a text that says nothing of the kind.
    bool Place(std::string_view text);

    // In the world
    std::array<Vector3, 4> WorldCorners() const; // from the lower left on, clockwise
    Rect WorldRect() const;                      // around the corners, in x and y
    Vector2 ScreenCenter() const;                // in pixels, from the lower left
    Canvas* GetCanvas() const;                   // the nearest above, or on it

    // What its content would like to have
    float PreferredWidth() const { return PreferredLength(0); }
    float PreferredHeight() const { return PreferredLength(1); }
    Vector2 PreferredSize() const { return {PreferredWidth(), PreferredHeight()}; }

    // Something that sizes depend on has changed: a rectangle, a text, a picture, a layout's settings
    static void SizesChanged() { ++Placement::Changes; }

    Vector3 GetLocalPosition() const override; // from the parent's pivot to its own
    void SetLocalPosition(const Vector3& position) override;

    // How an animator shows it, beside where it lies: layouts, touches and code see nothing of it.
    void SetPose(const PartPose& pose) override { _pose = pose; }
    const PartPose& GetPose() const { return _pose; }

    // What else stands on the object
    struct Others {
        Ref<Canvas> canvas;
        Ref<CanvasGroup> group;
        Ref<Control> control;
        Ref<Poser> poser;
        Ref<Graphic> graphic;
        Ref<Mask> mask;
        Ref<LayoutGroup> layout;
        Ref<LayoutElement> element;
    };
    const Others& GetOthers() const {
        if (_othersCount != GetObject()->Components().size()) FindOthers();
        return _others;
    }

private:
    friend class LayoutGroup;
    Vector2 AnchorPoint(Vector2 parentSize) const; // from the parent's lower left
    // 0: width, 1: height. They are worked out apart: a height may follow from the width, but never the other way round.
    float Length(int axis) const;
    float WorkOutLength(int axis) const;
    float PreferredLength(int axis) const;
    void FindOthers() const;

    PartPose _pose;
    Vector2 _anchorMin{0.5f, 0.5f}, _anchorMax{0.5f, 0.5f}, _pivot{0.5f, 0.5f};
    mutable Vector2 _anchoredPosition; // a layout above writes it when it is read
    Vector2 _sizeDelta{100, 100};
    float _depth = 0;
    bool _fitsWidth = false, _fitsHeight = false;

    mutable float _lengths[2] = {};
    mutable uint32_t _lengthChanges[2] = {~0u, ~0u}; // the changes for which they hold
    mutable Others _others;
    mutable size_t _othersCount = 0;

    FIELDS(RectTransform, void, _anchorMin, _anchorMax, _pivot, _anchoredPosition, _sizeDelta, _depth, _fitsWidth, _fitsHeight)
};

} // namespace Engine
