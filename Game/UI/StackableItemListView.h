/*
 * Declares a row for one kind of goods and the list that fills such rows. The list hides through
 * its canvas group's alpha, so its object stays active, while single rows are switched on and off
 * as objects.
 */
#pragma once
#include "Engine/Canvas/Canvas.h"
#include "Game/Types/StackableItemType.h"
#include "StackableItemListElement_Base.h"
#include "StackableItemListView_Base.h"

namespace Vantrel {

class StackableItemListElement : public StackableItemListElement_Base {
public:
    void SetStackableItem(E_StackableItemType kind, int64_t amount);
};

// Up to as many goods as its template has rows.
class StackableItemListView : public StackableItemListView_Base {
public:
    using Items = std::vector<std::pair<E_StackableItemType, int64_t>>;

    // The exact comparison works because SetVisible turns a bool into an alpha of 0 or 1; a
    // half-faded group counts as hidden.
    bool Visible() const { return _canvasGroup->Alpha() == 1; }
    void SetVisible(bool isVisible) { _canvasGroup->SetAlpha(isVisible); }
    void Init() { SetVisible(false); }
    void Hide() { SetVisible(false); }
    void Show(const Items& itemList); // rows without an amount stay hidden

private:
    std::vector<Ref<StackableItemListElement>> _elementList;
    Ref<CanvasGroup> _canvasGroup;
    FIELDS(StackableItemListView, StackableItemListView_Base, _elementList, _canvasGroup)
};

} // namespace Vantrel
