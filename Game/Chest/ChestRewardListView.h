#pragma once
#include "Game/UI/RewardListView.h"

namespace Vantrel {

// The list that ends the opening of a chest.
class ChestRewardListView : public RewardListView {
    void Present(ItemForm& card, size_t index, size_t cardCount) override;
};

} // namespace Vantrel
