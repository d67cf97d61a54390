/*
 * Hangs product cards on a shelf of the shop and decides whether the shelf is seen. Cards come in
 * one by one through SetChildToPlaceHolder, which differs by the kind of shelf, and Place notes
 * each of them in _childrenGOs. ProcessActivivation belongs after that, and again when cards are
 * switched on or off, since it goes by the cards' state at that moment.
 */
#include "Game/InAppShop/ProductAreaEntry.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(ProductAreaEntry)
COMPONENT(ProductAreaEntry_Multi)
COMPONENT(ProductAreaEntry_Scroll)

void ProductAreaEntry::SetTitleText(const std::string& text) { _title->SetText(text); }
bool ProductAreaEntry::IsThere(SceneObject* card) const {
    if (!card) Log::Error("child transform is null");
    return card;
}
void ProductAreaEntry::Place(SceneObject* card, SceneObject* parent) {
    card->SetParent(parent, false);
    card->ResetLocal();
    _childrenGOs.push_back(card);
}
void ProductAreaEntry::SetChildToPlaceHolder(SceneObject* card) {
    if (IsThere(card)) Place(card, _placeHolder->GetObject());
}
void ProductAreaEntry::ProcessActivivation() {
    // An empty ref counts as a card that is off, and a shelf without cards is hidden.
    GetObject()->SetActive(std::ranges::any_of(_childrenGOs, [](auto& card) { return card && card->IsActive(); }));
}

void ProductAreaEntry_Multi::SetChildToPlaceHolder(SceneObject* card) {
    if (!IsThere(card)) return;
    if (_childrenGOs.size() >= 3) return Log::Error("Exceed childrent count");
    // The place is chosen before the card is noted: the first goes on top, the second and third
    // below.
    Place(card, (_childrenGOs.empty() ? _upperPlaceHolder : _bottomPlaceHolder)->GetObject());
}

void ProductAreaEntry_Scroll::SetChildToPlaceHolder(SceneObject* card) {
    if (!IsThere(card)) return;
    Place(card, _scrollRect->Content()->GetObject());
    // Counts the cards that are off as well; ProcessActivivation sets the dots again by the active
    // ones.
    int count = int(_childrenGOs.size());
    _scrollRect->SetAxes(false, false); // only whole pages move
    _scrollRect->SetEnabled(count > 1);
    _scrollRect->Init([this](int index) { OnPageItem(index); });
    SetIndicator(count);
    RectTransform* strip = _scrollRect->GetComponent<RectTransform>();
    // The strip grows to its tallest card and does not shrink: 400, 520 and 480 give 520.
    strip->SetSize({strip->Width(), std::max(strip->Height(), RectTransform::Of(card)->Height())});
}
void ProductAreaEntry_Scroll::ProcessActivivation() {
    int count = 0;
    // Has to come first: it fills the count and brings the current page into range, and
    // SetIndicator uses both.
    _scrollRect->RefreshPages_OnlyActivated(count);
    GetObject()->SetActive(count > 0);
    SetIndicator(count);
}
void ProductAreaEntry_Scroll::SetIndicator(int count) {
    _scrollIndicator->SetIndicators(count);
    if (count > 0) _scrollIndicator->Indicate(_scrollRect->CurPageIndex());
}

} // namespace Vantrel
