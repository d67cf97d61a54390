/*
 * A scroll view shifts its content by the anchored position alone and measures the rest from where
 * the content's rectangle then lies against the viewport's. Drag events write that position while
 * the finger is down; LateUpdate derives a velocity from it and afterwards lets the content glide,
 * spring back or stop. A changed normalized position puts the view into a list shared by all
 * views, which Scrolling::Tell empties to call the listeners.
 */
#include "Engine/Canvas/ScrollRect.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include <algorithm>
#include <cmath>

namespace Engine {

COMPONENT(ScrollRect)

static std::vector<Ref<ScrollRect>> moved; // in this frame

struct Scrolling {
    static void Tell() {
        // The list is taken out first, so a handler that causes new entries can't disturb the
        // loop. Listeners get the position as it is now, not as it was when noted.
        for (const Ref<ScrollRect>& scroll : std::exchange(moved, {}))
            if (scroll) scroll->OnValueChanged(scroll->NormalizedPosition());
    }
};
[[maybe_unused]] static const bool isTelling = (Steps().scrolling.Add(&Scrolling::Tell), AtShutdown([] { moved.clear(); }), true);

RectTransform* ScrollRect::Viewport() const { return _viewport ? _viewport.Get() : RectTransform::Of(GetObject()); }

// The content's rectangle in the viewport's space
static Rect ContentRect(const RectTransform* content, const RectTransform* viewport) {
    Rect rect = content->GetRect();
    Vector3 scale = content->GetObject()->LocalScale(), position = content->GetLocalPosition();
    // The position counts in the parent's space; under another parent than the viewport it has to
    // go through the world.
    if (content->Parent() && content->Parent() != viewport)
        position = viewport->GetObject()->ToLocal(content->Parent()->GetObject()->ToWorld(position));
    return {position.x + rect.x * scale.x, position.y + rect.y * scale.y, rect.width * scale.x, rect.height * scale.y};
}

Vector2 ScrollRect::NormalizedPosition() const {
    if (!_content) return {0, 1};
    Rect view = Viewport()->GetRect(), content = ContentRect(_content.Get(), Viewport());
    // Content 1000 high behind a view of 400 hides 600: at its top before.y is 600, which gives 1,
    // at its bottom 0. With nothing hidden there is nothing to divide by, and it counts as left
    // and top.
    Vector2 hidden = content.Size() - view.Size(), before = view.Min() - content.Min();
    return {hidden.x > 0.01f ? before.x / hidden.x : 0, hidden.y > 0.01f ? before.y / hidden.y : 1};
}
void ScrollRect::SetNormalized(int axis, float position) {
    if (!_content) return;
    Rect view = Viewport()->GetRect(), content = ContentRect(_content.Get(), Viewport());
    Vector2 hidden = content.Size() - view.Size(), before = view.Min() - content.Min(), place = _content->AnchoredPosition();
    // Moving the content by some amount lowers "before" by as much. With 600 hidden, before at 600
    // and 0.25 wanted, it moves by 600 - 150 = 450.
    if (axis == 0 && hidden.x > 0.01f) place.x += before.x - hidden.x * position;
    if (axis == 1 && hidden.y > 0.01f) place.y += before.y - hidden.y * position;
    _content->SetAnchoredPosition(place);
}

Vector2 ScrollRect::BackWay(Vector2 move) const {
    Rect view = Viewport()->GetRect(), content = ContentRect(_content.Get(), Viewport());
    // In a view from 0 to 400, content from 30 to 1030 has to go back by -30, content from -700 to
    // 300 by 100. Content that fits returns to its resting side, left or top.
    auto back = [](float low, float high, float viewLow, float viewHigh, bool restsHigh) {
        if (high - low <= viewHigh - viewLow) return restsHigh ? viewHigh - high : viewLow - low;
        return low > viewLow ? viewLow - low : high < viewHigh ? viewHigh - high : 0;
    };
    Vector2 min = content.Min() + move, max = content.Max() + move;
    return {_isHorizontal ? back(min.x, max.x, view.Min().x, view.Max().x, false) : 0,
            _isVertical ? back(min.y, max.y, view.Min().y, view.Max().y, true) : 0};
}

void ScrollRect::MoveContent(Vector2 position) {
    Vector2 now = _content->AnchoredPosition();
    if (!_isHorizontal) position.x = now.x;
    if (!_isVertical) position.y = now.y;
    if (!(position == now)) _content->SetAnchoredPosition(position);
}

// ---- With the finger

void ScrollRect::OnDragBegin(const Pointer& pointer) {
    // From where the finger came down: a quick one is gone after few frames.
    if (!_content || !Canvas::ScreenToLocal(Viewport(), pointer.pressPosition, _pointerStart)) return;
    _isDragging = true;
    _velocity = {};
    _contentStart = _lastPosition = _content->AnchoredPosition();
}
void ScrollRect::OnDrag(const Pointer& pointer) {
    Vector2 point;
    if (!_isDragging || !_content || !Canvas::ScreenToLocal(Viewport(), pointer.position, point)) return;
    // Counted from the drag's start, not from the last event, so that the damping below doesn't
    // add up. BackWay expects a move from where the content stands now.
    Vector2 position = _contentStart + point - _pointerStart, back = BackWay(position - _content->AnchoredPosition());
    position += back;
    if (_isElastic) { // beyond its ends it follows ever less
        // 100 beyond the end of a view of 400 show as 400 * (1 - 1 / 1.1375), about 48; the view's
        // length is never reached.
        auto stretch = [](float over, float length) {
            return (1 - 1 / (std::fabs(over) * 0.55f / length + 1)) * length * (over < 0 ? -1.f : 1.f);
        };
        Vector2 view = Viewport()->Size();
        position -= {stretch(back.x, std::max(view.x, 1.f)), stretch(back.y, std::max(view.y, 1.f))};
    }
    MoveContent(position);
}
void ScrollRect::OnDragEnd(const Pointer&) { _isDragging = false; }
void ScrollRect::OnDisable() {
    _isDragging = false;
    _velocity = {};
}

// ---- By itself

void ScrollRect::LateUpdate() {
    if (!_content) return;
    float dt = Time::UnscaledDeltaTime();
    Vector2 position = _content->AnchoredPosition();
    if (_isDragging && dt > 0) {
        if (_hasInertia) _velocity = Lerp(_velocity, (position - _lastPosition) / dt, dt * 10);
    } else if (Vector2 back = BackWay({}); dt > 0 && !(back == Vector2() && _velocity == Vector2())) {
        auto step = [&](float& at, float& velocity, float wayBack) {
            if (_isElastic && wayBack != 0) { // a spring without swing
                // The exact course of a critically damped spring, so a long frame can't make it
                // overshoot wildly. An elasticity of 0.1 gives a pull of 20. It only nears its
                // goal, hence the snap when close and slow.
                float pull = 2 / std::max(_elasticity, 0.001f), goal = at + wayBack, gap = -wayBack;
                float change = (velocity + pull * gap) * dt, fade = std::exp(-pull * dt);
                velocity = (velocity - pull * change) * fade;
                at = goal + (gap + change) * fade;
                if (std::fabs(at - goal) < 0.05f && std::fabs(velocity) < 1) at = goal, velocity = 0;
            } else if (_hasInertia) {
                velocity *= std::pow(_deceleration, dt);
                if (std::fabs(velocity) < 1) velocity = 0;
                at += velocity * dt;
            } else
                velocity = 0;
        };
        step(position.x, _velocity.x, back.x);
        step(position.y, _velocity.y, back.y);
        if (!_isElastic) {
            // Without elasticity the step is cut at the end, and the speed into it is dropped.
            Vector2 stop = BackWay(position - _content->AnchoredPosition());
            position += stop;
            if (stop.x != 0) _velocity.x = 0;
            if (stop.y != 0) _velocity.y = 0;
        }
        MoveContent(position);
    }
    _lastPosition = _content->AnchoredPosition();
    // Compared with what was last told, so moves by code and changed sizes are noticed too.
    if (Vector2 now = NormalizedPosition(); !(now == _toldPosition)) {
        _toldPosition = now;
        moved.push_back(this);
    }
}

} // namespace Engine
