#pragma once
#include "Engine/Canvas/Layout.h"
#include "Engine/Canvas/ScrollRect.h"

namespace Quorvel {

// A list that scrolls sideways and always comes to rest on a whole item.
class SnapScrollView : public Engine::ScrollRect {
public:
    Engine::Event<> OnBeginScrollEvent, OnEndedScrollEvent;
    Engine::Event<int> OnChangeItemIndexEvent;
    bool DragLock = false;

    void Init();             // once; then ResetItemNormals whenever items come or go
    void ResetItemNormals(); // works out where the items are
    void GoItemPos(int itemIndex, bool immediate);
    void SetItemIndex(int index);
    int ItemIndex() const { return _itemIndex; }
    bool IsInited() const { return _isInited; }
    int TotalItemCount() const { return int(_itemNormlas.size()); }

    void OnDragBegin(const Engine::Pointer& pointer) override;
    void OnDrag(const Engine::Pointer& pointer) override;
    void OnDragEnd(const Engine::Pointer& pointer) override;

private:
    void CheckSnap(Engine::Vector2 position);
    void StartSnap();
    Engine::Routine Co_Snap();
    Engine::Routine Co_GoItemPos(int itemIndex);

    Engine::Ref<Engine::RowLayout> HLG_Contents;
    Engine::Ref<Engine::RectTransform> RTF_Item;
    Engine::Curve _curve = Engine::Curve::EaseInOut(0, 0, 1, 1);
    float _snapLimitVelocity = 100; // canvas units a second: a list that coasts no faster than this snaps
    float _snapLimitDuration = 0.25f;
    float _snapThreshold = 10; // a list let go slower than this snaps at once
    FIELDS(SnapScrollView, Engine::ScrollRect, HLG_Contents, RTF_Item, _curve, _snapLimitVelocity, _snapLimitDuration, _snapThreshold)

    float _itemWidth = 0, _spacing = 0, _padding = 0;
    std::vector<float> _itemNormlas; // the scroll position of each item
    int _itemIndex = 0;
    bool _isInited = false, _isOnDrag = false;
    bool _isScrolling = false; // from the finger's first move until the list has come to rest
    Engine::RoutineHandle _coSnap, _coGo;
};

} // namespace Quorvel
