#pragma once
#include "Game/UI/RewardListView.h"

namespace Vantrel {

// The list that ends the opening of a chest.
class ChestRewardListView : public RewardListView {
    void Present(ItemForm& card, size_t index, size_t cardCount) override;
    bool LeavesByItself(const std::vector<ItemFormFillInfo>& cards) const override; // a single thing was tapped away once already
};

} // namespace Vantrel
