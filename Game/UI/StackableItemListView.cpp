/*
 * Fills a fixed set of rows from a list of goods and amounts, matching them by position and using
 * the same rows again at each call.
 */
#include "Game/UI/StackableItemListView.h"
#include "Engine/Canvas/Widgets.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/Exrensions.h"

namespace Vantrel {

COMPONENT(StackableItemListElement)
COMPONENT(StackableItemListView)

void StackableItemListElement::SetStackableItem(E_StackableItemType kind, int64_t amount) {
    IMG_Icon->SetSprite(CacheResourceManager::Instance().GetCurrencyIcon(kind));
    TMP_Amount->SetText(Exrensions::To1000KFormat(amount));
}

void StackableItemListView::Show(const Items& itemList) {
    SetVisible(true);
    for (size_t i = 0; i < _elementList.size(); ++i) {
        // A skipped entry leaves a gap, as later ones don't move up: amounts 5, 0, 7 light rows 0
        // and 2. Entries beyond the last row are dropped.
        bool isFilled = i < itemList.size() && itemList[i].first != E_StackableItemType::Unknown && itemList[i].second != 0;
        _elementList[i]->GetObject()->SetActive(isFilled);
        if (isFilled) _elementList[i]->SetStackableItem(itemList[i].first, itemList[i].second);
    }
}

} // namespace Vantrel
