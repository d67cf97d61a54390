#pragma once
#include "Game/UI/RewardListView.h"

namespace Vantrel {

// The list that ends the opening of a chest.
class ChestRewardListView : public RewardListView {};

} // namespace Vantrel
