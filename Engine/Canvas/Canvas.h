#pragma once
#include "Engine/Canvas/RectTransform.h"
#include "Engine/Math/Matrix.h"

namespace Engine {

ENUM(CanvasSpace, Screen = 0, World = 1)

// The sheet that widgets lie on. Screen canvases fill the screen, flat, at 0.01 world units a canvas unit; world canvases stand where
// their object stands, and the world's camera sees them. A canvas below another one is drawn with it, unless it has an order of its own:
// then it lies above everything of a lower order, whatever the hierarchy says.
class Canvas : public Component {
public:
    using Needs = RectTransform;

    static constexpr float UnitSize = 0.01f;

    CanvasSpace Space() const { return _space; }
    int SortingOrder() const { return _sortingOrder; }
    void SetSortingOrder(int order) { _sortingOrder = order; }
    bool HasOwnOrder() const { return _hasOwnOrder || IsRoot(); }
    void SetOwnOrder(bool hasOwnOrder) { _hasOwnOrder = hasOwnOrder; }
    bool IsRoot() const;
    const Canvas* Root() const;

    float ScaleFactor() const; // pixels a canvas unit
    Vector2 Size() const;      // of a root canvas, in canvas units

    // Between the world of this canvas and pixels of the screen, from the lower left
    Projection ToScreen() const;
    Vector2 WorldToScreen(const Vector3& point, bool* isInFront = nullptr) const;
    Vector3 ScreenToWorld(Vector2 pixel) const;                          // on the canvas's plane
    bool Meet(Vector2 pixel, const Matrix& plane, Vector2& point) const; // on the x and y of the plane; false when it is seen edge on
    // In the rectangle's own space; false beside its plane
    static bool ScreenToLocal(const RectTransform* rect, Vector2 pixel, Vector2& point);

    void OnCreate() override;

private:
    CanvasSpace _space = CanvasSpace::Screen;
    int _sortingOrder = 0;
    bool _hasOwnOrder = false;
    FIELDS(Canvas, void, _space, _sortingOrder, _hasOwnOrder)
};

// The screen for which a root canvas is laid out. It fits into every screen, and the canvas grows in the direction that is left.
class CanvasScaler : public Component {
public:
    static constexpr Vector2 Portrait{720, 1280};
    Vector2 ReferenceResolution() const { return _referenceResolution; }
    void SetReferenceResolution(Vector2 resolution);

private:
    Vector2 _referenceResolution = Portrait;
    FIELDS(CanvasScaler, void, _referenceResolution)
};

// Opacity and touches of everything below it.
class CanvasGroup : public Component {
public:
    using Needs = RectTransform;

    float Alpha() const { return _alpha; }
    void SetAlpha(float alpha);                             // held within 0 to 1
    bool IsInteractable() const { return _isInteractable; } // else its buttons stay where they are and do nothing
    void SetInteractable(bool isInteractable) { _isInteractable = isInteractable; }
    bool BlocksTouches() const { return _blocksTouches; } // else touches go through to what lies below
    void SetBlocksTouches(bool blocks) { _blocksTouches = blocks; }
    bool LetsTouchesThrough() const { return IsEnabled() && (!_blocksTouches || _alpha < 0.5f); } // nobody can mean what he hardly sees
    bool IgnoresParents() const { return _ignoresParents; }

private:
    float _alpha = 1;
    bool _isInteractable = true, _blocksTouches = true, _ignoresParents = false;
    FIELDS(CanvasGroup, void, _alpha, _isInteractable, _blocksTouches, _ignoresParents)
};

// Shows what lies below it only within its rectangle. `cut` takes the corners off, as deep as the sprite below has them.
class Mask : public Component {
public:
    using Needs = RectTransform;

    const Vector4& Padding() const { return _padding; } // left, bottom, right, top
    void SetPadding(const Vector4& padding) { _padding = padding; }
    float Cut() const { return _cut; }

private:
    Vector4 _padding;
    float _cut = 0;
    FIELDS(Mask, void, _padding, _cut)
};

} // namespace Engine
