/*
 * Places children in rows, columns or grids when somebody asks for a place or a length. Setters
 * only store and call SizesChanged; the work waits for Arrange, which runs once for each new value
 * of Placement::Changes, or for PreferredLength, which measures without moving anything. Both
 * collect the children with Items and leave the way of placing to the virtual Place.
 */
#include "Engine/Canvas/Layout.h"
#include <algorithm>
#include <cmath>

namespace Engine {

COMPONENT(RowLayout)
COMPONENT(ColumnLayout)
COMPONENT(GridLayout)
COMPONENT(LayoutElement)

void LayoutGroup::SetPadding(const Vector4& padding) {
    _padding = padding;
    RectTransform::SizesChanged();
}
void LayoutGroup::SetSpacing(Vector2 spacing) {
    _spacing = spacing;
    RectTransform::SizesChanged();
}
void LayoutGroup::SetAlign(LayoutAlign align) {
    _align = align;
    RectTransform::SizesChanged();
}

// Without heights they stay 0, so that working out a width does not ask the children for their
// heights.
std::vector<LayoutGroup::Item> LayoutGroup::Items(bool withHeights) const {
    std::vector<Item> items;
    for (SceneObject* child : GetObject()->Children()) {
        RectTransform* rect = RectTransform::Of(child);
        if (!rect || !child->IsActive() || (rect->GetOthers().element && rect->GetOthers().element->IgnoresLayout())) continue;
        items.push_back({rect, {rect->Width(), withHeights ? rect->Height() : 0}, {}});
    }
    return items;
}

float LayoutGroup::PreferredLength(int axis) const {
    auto items = Items(axis == 1);
    float padding = axis ? _padding.y + _padding.w : _padding.x + _padding.z;
    // The height of the room may be 0 because no Place here reads it; the width decides how many
    // columns a grid gets.
    Vector2 taken = Place(items, {RectTransform::Of(GetObject())->Width() - _padding.x - _padding.z, 0});
    return (axis ? taken.y : taken.x) + padding;
}

void LayoutGroup::Arrange() const {
    if (_change == Placement::Changes) return;
    _change = Placement::Changes; // whoever asks for a place while this runs gets the last one
    auto items = Items();
    Vector2 size = RectTransform::Of(GetObject())->Size();
    Vector2 room = size - Vector2{_padding.x + _padding.z, _padding.y + _padding.w};
    Vector2 taken = Place(items, room);
    // The alignments count line by line in threes: Right is 5, so 5 % 3 = 2 gives all the free
    // width and 5 / 3 = 1 half the free height.
    Vector2 free = (room - taken) * Vector2{float(int(_align) % 3) / 2, float(int(_align) / 3) / 2};
    for (const Item& item : items) {
        const RectTransform& rect = *item.rect;
        // Items count down from the top, rectangles up from the bottom: in a group 200 high with a
        // padding of 10, a first item 30 high has its lower edge at 160.
        Vector2 corner = {_padding.x + free.x + item.position.x, size.y - _padding.y - free.y - item.position.y - item.size.y};
        Vector2 place = corner + rect._pivot * item.size - rect.AnchorPoint(size);
        if (rect._anchorMin.x == rect._anchorMax.x) rect._anchoredPosition.x = place.x; // who spans the width keeps his margins
        if (rect._anchorMin.y == rect._anchorMax.y) rect._anchoredPosition.y = place.y;
    }
}

// ---- Ways to place

Vector2 RowLayout::Place(std::vector<Item>& items, Vector2 room) const {
    Vector2 taken;
    for (const Item& item : items) taken.y = std::max(taken.y, item.size.y);
    for (Item& item : items) {
        if (&item != &items.front()) taken.x += _spacing.x;
        // Lower items move within the height of the tallest: 20 beside 40 starts at 10 when the
        // row is aligned to the middle.
        item.position = {taken.x, (taken.y - item.size.y) * float(int(_align) / 3) / 2};
        taken.x += item.size.x;
    }
    return taken;
}

Vector2 ColumnLayout::Place(std::vector<Item>& items, Vector2 room) const {
    Vector2 taken;
    for (const Item& item : items) taken.x = std::max(taken.x, item.size.x);
    for (Item& item : items) {
        if (&item != &items.front()) taken.y += _spacing.y;
        item.position = {(taken.x - item.size.x) * float(int(_align) % 3) / 2, taken.y};
        taken.y += item.size.y;
    }
    return taken;
}

Vector2 GridLayout::Place(std::vector<Item>& items, Vector2 room) const {
    if (items.empty()) return {};
    Vector2 step = _cellSize + _spacing;
    // Three cells of 100 with gaps of 10 need 320; one more gap makes that 330 / 110 = 3 steps.
    // The 0.01 makes up for rounding.
    int columns = _columns > 0 ? _columns : std::max(1, int(std::floor((room.x + _spacing.x + 0.01f) / std::max(step.x, 1.f))));
    int count = int(items.size()), lines = (count + columns - 1) / columns;
    for (int i = 0; i < count; ++i) items[size_t(i)].position = {float(i % columns) * step.x, float(i / columns) * step.y};
    // The last cell has no gap after it, hence the spacing taken off.
    return Vector2{float(std::min(columns, count)), float(lines)} * step - _spacing;
}
void GridLayout::SetCellSize(Vector2 size) {
    _cellSize = size;
    RectTransform::SizesChanged();
}
void GridLayout::SetColumns(int columns) {
    _columns = columns;
    RectTransform::SizesChanged();
}

// ---- What a child asks

void LayoutElement::SetPreferredWidth(float width) {
    _preferredWidth = width;
    RectTransform::SizesChanged();
}

} // namespace Engine
