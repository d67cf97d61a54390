#pragma once
#include "Engine/Canvas/ScrollRect.h"
#include "Engine/Math/Curve.h"
#include "Game/Types/Names.h"
#include "ScrollIndicator_Base.h"
#include <functional>

namespace Vantrel {

// A strip that moves by whole pages: a swipe turns one, and if it is told to it goes on by itself.
class PagingScrollRect : public ScrollRect {
public:
    void Init(std::function<void(int page)> onPage) { _onPage = std::move(onPage); }
    void RefreshPages_OnlyActivated(int& count); // who is switched off is no page
    void Indicate(int page) { StartPaging(page); }
    int CurPageIndex() const { return _curPageIndex; }

    bool WantsDrag(Vector2 way) const override { return std::abs(way.x) > std::abs(way.y); }
    void OnDragBegin(const Pointer& pointer) override;
    void OnDragEnd(const Pointer& pointer) override;
    void Start() override;
    void LateUpdate() override;

private:
    float PlaceOf(int page) const;
    void StartPaging(int page);
    Routine Co_PageItem(int page);

    float _pageTransitionSpeed = 10; // canvas units a second
    float _swipeThreshold = 50, _velocityThreshold = 400;
    Curve _pagingCurve;
    bool _autoPagingEnabled = false;
    float _autoPageDelay = 5;
    FIELDS(PagingScrollRect, ScrollRect, _pageTransitionSpeed, _swipeThreshold, _velocityThreshold, _pagingCurve, _autoPagingEnabled,
           _autoPageDelay)

    int _curPageIndex = 0;
    float _dragStartX = 0, _autoPageTimer = 0;
    std::vector<Ref<RectTransform>> _pages;
    std::function<void(int)> _onPage;
    RoutineHandle _coPaging;
};

// A dot for each page, and the current one lit.
class ScrollIndicator : public ScrollIndicator_Base {
public:
    void SetIndicators(int itemCount); // none for a single page
    void Indicate(int index);
};

} // namespace Vantrel
