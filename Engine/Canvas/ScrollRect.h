#pragma once
#include "Engine/Canvas/Touches.h"
#include <cmath>

namespace Engine {

// Moves its content behind a viewport: with the finger, on by itself, and back from beyond its ends.
class ScrollRect : public Component, public IDraggable {
public:
    using Needs = RectTransform;

    Event<Vector2> OnValueChanged; // the normalized position; at most once a frame, after the late updates

    RectTransform* Content() const { return _content.Get(); }
    RectTransform* Viewport() const; // its own rectangle unless set

    // 0 shows the content's left end, or its bottom; 1 its right end, or its top
    float HorizontalPosition() const { return NormalizedPosition().x; }
    float VerticalPosition() const { return NormalizedPosition().y; }
    Vector2 NormalizedPosition() const;
    void SetHorizontalPosition(float position) { SetNormalized(0, position); }
    void SetVerticalPosition(float position) { SetNormalized(1, position); }

    Vector2 Velocity() const { return _velocity; } // in canvas units a second
    void SetVelocity(Vector2 velocity) { _velocity = velocity; }
    bool IsVertical() const { return _isVertical; }
    void SetAxes(bool horizontal, bool vertical) { _isHorizontal = horizontal, _isVertical = vertical; }
    bool IsDragging() const { return _isDragging; }
    void StopMovement() { _velocity = {}; }

    bool WantsDrag(Vector2 way) const override { return std::abs(way.x) > std::abs(way.y) ? _isHorizontal : _isVertical; }
    void OnDragBegin(const Pointer& pointer) override;
    void OnDrag(const Pointer& pointer) override;
    void OnDragEnd(const Pointer& pointer) override;
    void OnDisable() override;
    void LateUpdate() override;

private:
    friend struct Scrolling;
    Vector2 BackWay(Vector2 move) const; // from beyond the ends, if the content moved on by that
    void MoveContent(Vector2 position);
    void SetNormalized(int axis, float position);

    Ref<RectTransform> _content, _viewport;
    bool _isHorizontal = false, _isVertical = true;
    bool _hasInertia = true, _isElastic = true;
    float _elasticity = 0.1f, _deceleration = 0.135f; // what is left of the speed after a second
    bool _isDragging = false;
    Vector2 _velocity, _lastPosition, _toldPosition{-1, -1}, _contentStart, _pointerStart;
    FIELDS(ScrollRect, void, _content, _viewport, _isHorizontal, _isVertical, _hasInertia, _isElastic, _elasticity, _deceleration)
};

} // namespace Engine
