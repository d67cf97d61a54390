#pragma once
#include "Game/UI/RewardListView.h"

namespace Vantrel {

// The list that ends the opening of a chest.
class ChestRewardListView : public RewardListView {
    void Present(ItemForm& card, size_t index, size_t cardCount) override;
    bool LeavesByItself(size_t cardCount) const override { return cardCount == 1; } // it was just seen large
};

} // namespace Vantrel
