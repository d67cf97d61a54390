/*
 * Turns the raw sell-type numbers of a rarity into enums, and answers currency lookups by level
 * from one file-wide controller that PrepareDatas initialises, so that call comes before MaxLevel
 * and Get.
 */
#include "Game/Statics/BalancingData.h"
#include "Game/Statics/Interpolation.h"

namespace Quorvel::Statics {

void BalancingData_Rarity::ParseJson() {
    SellType1_Enum = ConvertEnum<E_StackableItemType>(SellType1);
    SellScrollType_Enum = ConvertEnum<E_StackableItemType>(SellScrollType);
}

static InterpolationController<BalancingData_Currency> levels;

int BalancingData_Currency::MaxLevel() { return levels.MaxId(); }
const BalancingData_Currency* BalancingData_Currency::Get(int level) { return levels.Get(level); }
void BalancingData_Currency::PrepareDatas() { levels.Init({"StandardGold"}); }

} // namespace Quorvel::Statics
