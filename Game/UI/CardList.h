#pragma once
#include "Engine/Resources/Template.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Types/Names.h"
#include <vector>

namespace Vantrel {

// Shows a card for each item: `fill(card, item)`. Cards are copies, made when they are first needed; those left over hide.
template<class Card, class Items, class Make, class Fill>
void ShowMadeCards(std::vector<Ref<Card>>& cards, const Items& items, Make make, Fill fill) {
    while (cards.size() < items.size()) {
        Card* card = make();
        if (!card) return;
        cards.push_back(card);
    }
    for (size_t i = 0; i < cards.size(); ++i) {
        cards[i]->GetObject()->SetActive(i < items.size());
        if (i < items.size()) fill(*cards[i], items[i]);
    }
}

// Copies of the template at `path`.
template<class Card, class Items, class Fill>
void ShowCards(std::vector<Ref<Card>>& cards, const Items& items, std::string_view path, SceneObject* parent, Fill fill) {
    auto make = [&] {
        auto* card = ObjectUtil::LoadAndInstantiate<Card>(path, parent);
        if (!card) Log::Error(std::string(path) + " is missing");
        return card;
    };
    ShowMadeCards(cards, items, make, fill);
}

// Copies of a hidden card, beside it.
template<class Card, class Items, class Fill>
void ShowCards(std::vector<Ref<Card>>& cards, const Items& items, const Card* origin, Fill fill) {
    ShowMadeCards(cards, items, [&] { return Copy(origin, origin->GetObject()->Parent()); }, fill);
}

} // namespace Vantrel
