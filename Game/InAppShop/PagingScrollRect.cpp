/*
 * Splits a strip into pages and slides it from one to another. RefreshPages_OnlyActivated collects
 * the active children into _pages; after that a finished drag, the timer in LateUpdate or a call
 * from outside picks a page, and StartPaging tells the listener and starts the slide. Drags and
 * the timer go by that list, so it must be refreshed when children are switched on or off. The
 * dots are lit by whoever listens.
 */
#include "Game/InAppShop/PagingScrollRect.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"

namespace Vantrel {

COMPONENT(PagingScrollRect)
COMPONENT(ScrollIndicator)

void PagingScrollRect::Start() {
    int count;
    RefreshPages_OnlyActivated(count);
}

void PagingScrollRect::RefreshPages_OnlyActivated(int& count) {
    _pages.clear();
    for (SceneObject* child : Content()->GetObject()->Children())
        if (child->IsActive()) _pages.push_back(RectTransform::Of(child));
    count = int(_pages.size());
    // Fewer pages may be left than before: with the index at 3 and two pages left it becomes 1,
    // and with none it becomes 0.
    _curPageIndex = Clamp(_curPageIndex, 0, std::max(count - 1, 0));
    // A running slide is left alone, as it sets the position itself until it ends.
    if (count > 0 && !_coPaging.IsRunning()) Content()->SetAnchoredPosition({PlaceOf(_curPageIndex), Content()->AnchoredPosition().y});
}
float PagingScrollRect::PlaceOf(int page) const { // of the content, when it shows this page
    // The rect's x takes the pivot out, so left edges are compared. The first page gives 0, one
    // that begins 1200 further right gives -1200.
    auto left = [](const RectTransform* rect) { return rect->GetLocalPosition().x + rect->GetRect().x; };
    return left(_pages.front().Get()) - left(_pages[size_t(page)].Get());
}

void PagingScrollRect::LateUpdate() {
    ScrollRect::LateUpdate();
    if (_pages.size() < 2 || !_autoPagingEnabled) return;
    _autoPageTimer = IsDragging() ? 0 : _autoPageTimer + Time::DeltaTime();
    if (_autoPageTimer < _autoPageDelay) return;
    _autoPageTimer = 0;
    _curPageIndex = (_curPageIndex + 1) % int(_pages.size());
    StartPaging(_curPageIndex);
}

void PagingScrollRect::OnDragBegin(const Pointer& pointer) {
    ScrollRect::OnDragBegin(pointer);
    Vector2 point;
    Canvas::ScreenToLocal(Viewport(), pointer.pressPosition, point);
    _dragStartX = point.x;
}
void PagingScrollRect::OnDragEnd(const Pointer& pointer) {
    ScrollRect::OnDragEnd(pointer);
    Vector2 point;
    if (!Canvas::ScreenToLocal(Viewport(), pointer.position, point)) return;
    float way = point.x - _dragStartX;
    // A long way or a fast flick turns one page. With a threshold of 50, a way of -80 goes to the
    // next page and +80 to the one before; less than that slides back to the current one.
    if (std::fabs(way) > _swipeThreshold || std::fabs(Velocity().x) > _velocityThreshold)
        _curPageIndex = Clamp(_curPageIndex + (way < 0) - (way > 0), 0, std::max(int(_pages.size()) - 1, 0));
    StartPaging(_curPageIndex);
}

void PagingScrollRect::StartPaging(int page) {
    // Two slides at once would both set the position, so the old one ends first.
    _coPaging.Stop();
    if (page < 0 || size_t(page) >= _pages.size()) return;
    if (_onPage) _onPage(page);
    if (IsActiveAndEnabled()) _coPaging = StartRoutine(Co_PageItem(page)); // else the shop was closed below the finger
}
Routine PagingScrollRect::Co_PageItem(int page) {
    Vector2 start = Content()->AnchoredPosition(), target{PlaceOf(page), start.y};
    float duration = (target - start).Length() / _pageTransitionSpeed;
    // A strip that is already in place has a duration of 0 and skips the loop, and with it the
    // division.
    for (float timer = 0; timer < duration; co_await NextFrame()) {
        timer += Time::DeltaTime();
        Content()->SetAnchoredPosition(start + (target - start) * Clamp01(_pagingCurve.Evaluate(timer / duration)));
    }
    Content()->SetAnchoredPosition(target);
}

void ScrollIndicator::SetIndicators(int itemCount) {
    // With too few dots nothing is changed, not even whether the row is shown.
    if (itemCount > int(LIST_CLS_Indicator.size()))
        return Log::Error("[InAppSho.ScrollIndicator.SetIndicators] 자식오브젝트의 Indicator 수가 부족합니다.");
    GetObject()->SetActive(itemCount > 1);
    for (int i = 0; i < int(LIST_CLS_Indicator.size()); ++i) LIST_CLS_Indicator[size_t(i)].GO_Self->SetActive(i < itemCount);
}
void ScrollIndicator::Indicate(int index) {
    if (index >= int(LIST_CLS_Indicator.size())) return Log::Error("[InAppSho.ScrollIndicator.Indicate] 인덱스가 범위 내에 있지 않습니다.");
    for (int i = 0; i < int(LIST_CLS_Indicator.size()); ++i) LIST_CLS_Indicator[size_t(i)].IMG_IsOn->GetObject()->SetActive(i == index);
}

} // namespace Vantrel
