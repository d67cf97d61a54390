/*
 * Scrolls a long list with a small set of reused items. LayOut sizes the content for all the data
 * and returns the old items to the pool; Refresh then fills the lines in view, and runs again when
 * scrolling reaches another first line. Prepare must come before LayOut, which needs the item
 * size. The derived template keeps a pointer to the caller's vector, so that vector has to stay
 * alive while the list can scroll.
 */
#include "Game/UI/RecycleController.h"

namespace Vantrel {

void RecycleControllerBase::Prepare(Vector2 itemSize) {
    _itemSize = itemSize;
    // Size is kept aside and set again below, because changing the anchors can change it.
    Vector2 size = Content()->Size();
    Content()->SetAnchors(IsVertical() ? Vector2(0, 1) : Vector2(0, 0), IsVertical() ? Vector2(1, 1) : Vector2(0, 1));
    Content()->SetPivot(IsVertical() ? Vector2(0.5f, 1) : Vector2(0, 0.5f));
    Content()->SetSize(size);
    Content()->SetAnchoredPosition({});
    _scrollRect->SetAxes(!IsVertical(), IsVertical());
}

void RecycleControllerBase::Listen(bool isOn) {
    // Asking for the state it is already in does nothing, so the scroll listener is never attached
    // twice.
    if (std::exchange(_isListening, isOn) == isOn || !_scrollRect) return;
    _scrollRect->OnValueChanged.Listen(isOn, this, &RecycleControllerBase::OnScroll);
}

void RecycleControllerBase::LayOut(int dataCount) {
    // No real line is -1, so the Refresh below cannot take its early way out and fills the view
    // anew.
    _firstLineIndex = -1;
    // Resizing the content may move the scroll position, which must not start a Refresh halfway
    // through.
    Listen(false);
    for (auto& [index, item] : _activeItemDict) Recycle(item.Get());
    _activeItemDict.clear();

    _dataCount = dataCount;
    // Rounds up to whole lines: 10 items at 4 a line give (10 + 3) / 4 = 3 lines.
    float lines = float((dataCount + _lineItemCount - 1) / _lineItemCount), perLine = float(_lineItemCount);
    // Gaps lie only between items: 3 of 100 with a spacing of 10 take 320, and none take 0.
    auto length = [](float size, float spacing, float count) { return size * count + spacing * std::max(count - 1, 0.f); };
    Vector2 size = Content()->Size();
    if (IsVertical()) {
        _lineLength = length(_itemSize.x, _spacing.x, perLine);
        size.y = _paddingTop + _paddingBottom + length(_itemSize.y, _spacing.y, lines);
    } else {
        _lineLength = length(_itemSize.y, _spacing.y, perLine);
        size.x = _paddingLeft + _paddingRight + length(_itemSize.x, _spacing.x, lines);
    }
    Content()->SetSize(size);
    Refresh();
    Listen(true);
}

int RecycleControllerBase::FirstVisibleLine() const {
    Vector2 scrolled = Content()->AnchoredPosition();
    float line = IsVertical() ? std::max(0.f, scrolled.y - 2 * _paddingTop) / (_itemSize.y + _spacing.y)
                              : std::max(0.f, -scrolled.x) / (_itemSize.x + _spacing.x);
    return int(line);
}

void RecycleControllerBase::Refresh() {
    int first = FirstVisibleLine();
    if (first == _firstLineIndex) return;
    int end = std::min(first + _maxVisibleLineCount, _dataCount);
    // Lines out of range are given back first, so that the loop below can reuse their items
    // instead of creating more.
    std::erase_if(_activeItemDict, [&](auto& entry) {
        int line = entry.first / _lineItemCount;
        if (line >= first && line < end) return false;
        Recycle(entry.second.Get());
        return true;
    });
    for (int index = first * _lineItemCount; index < std::min(end * _lineItemCount, _dataCount); ++index) {
        if (_activeItemDict.contains(index)) continue;
        RectTransform* item = TakeItem();
        ShowData(item, index);
        item->SetAnchoredPosition(PlaceOf(index / _lineItemCount, index % _lineItemCount));
        _activeItemDict[index] = item;
    }
    _firstLineIndex = first;
}

RectTransform* RecycleControllerBase::TakeItem() {
    RectTransform* item = nullptr;
    if (_itemPool.empty()) {
        item = CreateItem();
        Vector2 side = IsVertical() ? Vector2(0.5f, 1) : Vector2(0, 0.5f);
        item->SetAnchors(side, side);
        item->SetPivot(side);
    } else {
        item = _itemPool.front().Get();
        _itemPool.pop_front();
    }
    item->GetObject()->SetActive(true);
    return item;
}
void RecycleControllerBase::Recycle(RectTransform* item) {
    // A waiting item stays active and is merely moved far out of view.
    item->SetAnchoredPosition({CULL_OUT_POS_VALUE, CULL_OUT_POS_VALUE});
    _itemPool.push_back(item);
}

Vector2 RecycleControllerBase::PlaceOf(int line, int place) const {
    Vector2 step = _itemSize + _spacing;
    // Items are centred across the line: four of 100 with a spacing of 10 make a line of 430, so
    // the first sits at -165 and the last at 165.
    if (IsVertical()) return {float(place) * step.x - (_lineLength - _itemSize.x) / 2, -(_paddingTop + float(line) * step.y)};
    return {_paddingLeft + float(line) * step.x, (_lineLength - _itemSize.y) / 2 - float(place) * step.y};
}

RectTransform* RecycleControllerBase::FindItem(int dataIndex) const {
    auto found = _activeItemDict.find(dataIndex);
    return found == _activeItemDict.end() ? nullptr : found->second.Get();
}
Vector3 RecycleControllerBase::GetItemPosition(int dataIndex) const {
    RectTransform* item = FindItem(dataIndex);
    if (!item) return {};
    auto corners = item->WorldCorners();
    // Corners 0 and 2 lie opposite each other, so halfway between them is the middle.
    return (corners[0] + corners[2]) / 2;
}

} // namespace Vantrel
