#pragma once
#include "Framework/Util/ObjectUtil.h"
#include "Game/Common/Names.h"
#include <vector>

namespace Vantrel {

// Shows a card for each item: `fill(card, item)`. Cards are copies of a template, made when they are first needed; those left over hide.
template<class Card, class Items, class Fill>
void ShowCards(std::vector<Ref<Card>>& cards, const Items& items, std::string_view path, SceneObject* parent, Fill fill) {
    while (cards.size() < items.size()) {
        auto* card = ObjectUtil::LoadAndInstantiate<Card>(path, parent);
        if (!card) return Log::Error(std::string(path) + " is missing");
        cards.push_back(card);
    }
    for (size_t i = 0; i < cards.size(); ++i) {
        cards[i]->GetObject()->SetActive(i < items.size());
        if (i < items.size()) fill(*cards[i], items[i]);
    }
}

} // namespace Vantrel
