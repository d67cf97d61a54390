/*
 * Scrolls a row of items sideways and eases it onto the nearest one. ResetItemNormals works out
 * the stops from the sizes that Init measured, so Init must come first. A slow release snaps at
 * once; otherwise CheckSnap, hooked to OnValueChanged, waits until the list has slowed down.
 * Co_Snap and Co_GoItemPos do the moving, and a new drag stops both.
 */
#include "Framework/UI/v1/SnapScrollView.h"
#include "Engine/Core/Time.h"
#include <algorithm>
#include <cmath>

using namespace Engine;

namespace Quorvel {

COMPONENT(SnapScrollView)

void SnapScrollView::Init() {
    if (_isInited) return;
    _isInited = true;
    _itemWidth = RTF_Item ? RTF_Item->Width() : 0;
    _padding = (Viewport()->Width() - _itemWidth) / 2;
    _spacing = HLG_Contents ? HLG_Contents->Spacing().x : 0;
    OnValueChanged.Add(this, &SnapScrollView::CheckSnap);
}

void SnapScrollView::ResetItemNormals() {
    _itemNormlas.clear();
    if (!Content()) return;
    // Stops are shares of the hidden width: a content of 1000 in a viewport of 400 hides 600, so
    // with a step of 200 the second stop is 200 / 600 = 0.33.
    float content = Content()->Width(), hidden = content - Viewport()->Width(), step = _itemWidth + _spacing;
    for (float start = 0; start < content - _padding; start += step) {
        _itemNormlas.push_back(hidden > 0 ? start / hidden : 0);
        // With a step of 0 the loop would never end.
        if (step <= 0) break;
    }
}

void SnapScrollView::SetItemIndex(int index) {
    if (index == _itemIndex) return;
    _itemIndex = index;
    OnChangeItemIndexEvent(index);
}

// ---- Dragging

void SnapScrollView::OnDragBegin(const Pointer& pointer) {
    if (DragLock) return;
    OnBeginScrollEvent();
    _isOnDrag = _isScrolling = true;
    _coSnap.Stop();
    _coGo.Stop();
    ScrollRect::OnDragBegin(pointer);
}
void SnapScrollView::OnDrag(const Pointer& pointer) {
    if (!DragLock) ScrollRect::OnDrag(pointer);
}
void SnapScrollView::OnDragEnd(const Pointer& pointer) {
    if (DragLock) return;
    _isOnDrag = false;
    ScrollRect::OnDragEnd(pointer);
    if (Velocity().x >= -_snapThreshold && Velocity().x < _snapThreshold) StartSnap();
}

// ---- Coming to rest

void SnapScrollView::CheckSnap(Vector2 position) {
    if (_isOnDrag || _coSnap.IsRunning() || _coGo.IsRunning() || std::fabs(Velocity().x) > _snapLimitVelocity) return;
    bool isAtItem = std::ranges::any_of(_itemNormlas, [&](float normal) { return std::fabs(normal - position.x) < 1e-4f; });
    // A list that already lies on an item still snaps while a scroll is open, because Co_Snap is
    // what clears _isScrolling and sends the end event.
    if (_isScrolling || !isAtItem) StartSnap();
}
void SnapScrollView::StartSnap() {
    _coSnap.Stop();
    if (IsActiveAndEnabled()) _coSnap = StartRoutine(Co_Snap());
}

Routine SnapScrollView::Co_Snap() {
    if (_itemNormlas.empty()) co_return;
    StopMovement();
    float start = HorizontalPosition();
    auto nearest = std::ranges::min_element(_itemNormlas, {}, [start](float normal) { return std::fabs(normal - start); });
    float target = *nearest;
    // The index is announced before the move, whereas Co_GoItemPos announces it on arrival.
    SetItemIndex(int(nearest - _itemNormlas.begin()));
    for (float timer = 0; timer < _snapLimitDuration; timer += Time::DeltaTime()) {
        SetHorizontalPosition(start + _curve.Evaluate(timer / _snapLimitDuration) * (target - start));
        co_await NextFrame();
    }
    // The loop stops short of the curve's end, so the exact target is set here.
    SetHorizontalPosition(target);
    _isScrolling = false;
    OnEndedScrollEvent();
}

void SnapScrollView::GoItemPos(int itemIndex, bool immediate) {
    if (itemIndex < 0 || itemIndex >= TotalItemCount()) return;
    _coSnap.Stop();
    _coGo.Stop();
    StopMovement();
    if (immediate) {
        SetHorizontalPosition(_itemNormlas[size_t(itemIndex)]);
        SetItemIndex(itemIndex);
    } else
        _coGo = StartRoutine(Co_GoItemPos(itemIndex));
}

Routine SnapScrollView::Co_GoItemPos(int itemIndex) {
    constexpr float duration = 0.25f;
    // Starts at the stop of the current item, not where the list lies now; the index is clamped
    // because a reset may have left fewer stops.
    float start = _itemNormlas[size_t(std::min(_itemIndex, TotalItemCount() - 1))], target = _itemNormlas[size_t(itemIndex)];
    for (float timer = 0; timer < duration; timer += Time::DeltaTime()) {
        SetHorizontalPosition(start + _curve.Evaluate(timer / duration) * (target - start));
        co_await NextFrame();
    }
    SetHorizontalPosition(target);
    SetItemIndex(itemIndex);
}

} // namespace Quorvel
