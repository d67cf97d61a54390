#pragma once
#include "Engine/Canvas/RectTransform.h"

namespace Engine {

ENUM(LayoutAlign, TopLeft = 0, Top = 1, TopRight = 2, Left = 3, Center = 4, Right = 5, BottomLeft = 6, Bottom = 7, BottomRight = 8)

// Places the visible children of its rectangle, in their order. Their sizes stay their own, unless a LayoutElement says another.
// Nothing needs a rebuild: whoever reads a position gets the right one.
class LayoutGroup : public Component {
public:
    using Needs = RectTransform;

    const Vector4& Padding() const { return _padding; } // left, top, right, bottom
    void SetPadding(const Vector4& padding);
    Vector2 Spacing() const { return _spacing; }
    void SetSpacing(Vector2 spacing);
    LayoutAlign Align() const { return _align; }
    void SetAlign(LayoutAlign align);

    float PreferredLength(int axis) const; // 0: the width of all children with the padding, 1: their height
    void Arrange() const;                  // if anything has changed

    void OnCreate() override { RectTransform::SizesChanged(); }
    void OnDestroy() override { RectTransform::SizesChanged(); }

protected:
    struct Item {
        RectTransform* rect;
        Vector2 size, position; // of its upper left corner, from the group's
    };
    virtual Vector2 Place(std::vector<Item>& items, Vector2 room) const = 0; // returns what they take without the padding
    std::vector<Item> Items(bool withHeights = true) const;

    Vector4 _padding;
    Vector2 _spacing;
    LayoutAlign _align = LayoutAlign::TopLeft;
    FIELDS(LayoutGroup, void, _padding, _spacing, _align)

private:
    mutable uint32_t _change = ~0u;
};

class RowLayout : public LayoutGroup {
    Vector2 Place(std::vector<Item>& items, Vector2 room) const override;
};
class ColumnLayout : public LayoutGroup {
    Vector2 Place(std::vector<Item>& items, Vector2 room) const override;
};
// Cells of one size, line by line. Without a number of columns as many as fit.
class GridLayout : public LayoutGroup {
public:
    Vector2 CellSize() const { return _cellSize; }
    void SetCellSize(Vector2 size);
    int Columns() const { return _columns; }
    void SetColumns(int columns);

private:
    Vector2 Place(std::vector<Item>& items, Vector2 room) const override;
    Vector2 _cellSize{100, 100};
    int _columns = 0;
    FIELDS(GridLayout, LayoutGroup, _cellSize, _columns)
};

// What a child asks of the layout above it.
class LayoutElement : public Component {
public:
    using Needs = RectTransform;

    float PreferredWidth() const { return _preferredWidth; } // below 0: the child's own
    float PreferredHeight() const { return _preferredHeight; }
    void SetPreferredWidth(float width);
    bool IgnoresLayout() const { return _ignoresLayout; }

    void OnCreate() override { RectTransform::SizesChanged(); }
    void OnDestroy() override { RectTransform::SizesChanged(); }

private:
    float _preferredWidth = -1, _preferredHeight = -1;
    bool _ignoresLayout = false;
    FIELDS(LayoutElement, void, _preferredWidth, _preferredHeight, _ignoresLayout)
};

} // namespace Engine
