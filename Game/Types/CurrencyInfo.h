#pragma once
#include "Game/Types/StackableItemType.h"
#include <cstdint>
#include <vector>

namespace Vantrel {

// One entry of a price or a reward.
struct CurrencyInfo {
    E_StackableItemType CostType{};
    int64_t Amount = 0;
};

} // namespace Vantrel
