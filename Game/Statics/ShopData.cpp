/*
 * Turns the raw numbers of the shop tables into enums once a row is read. A number is checked with
 * IsDefined before it is cast, so an undefined one leaves the member at its default; only the
 * reward rows log it.
 */
#include "Game/Statics/ShopData.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"

namespace Quorvel::Statics {

void ShopProductCategoryData::ParseJson() {
    if (IsDefined(E_ShopTabCategory(tab_category))) ShopTabCategory = E_ShopTabCategory(tab_category);
}

void ShopProductCostData::ParseJson() {
    // An undefined cost type ends the parse, so ExternalCurrency keeps its default too, whatever
    // cost_param holds.
    if (!IsDefined(E_ShopCostType(cost_type))) return;
    CostType = E_ShopCostType(cost_type);
    if (IsDefined(E_ExternalCurrency(cost_param))) ExternalCurrency = E_ExternalCurrency(cost_param);
}

void ShopProductRewardData::ParseJson() {
    auto logUndefined = [](std::string_view column, int number, std::string_view enumeration) {
        Log::Error(
            Format("[Quorvel.Statics.ShopProductRewardData.ParseJson] {0}={1}이 {2}에 속해있지 않습니다.", column, number, enumeration));
    };
    if (IsDefined(E_ShopRewardType(reward_type)))
        ShopRewardType = E_ShopRewardType(reward_type);
    else
        logUndefined("reward_type", reward_type, "E_ShopRewardType");
    // item_id is read as a resource only for this reward type; for others StackableItemType stays
    // Unknown.
    if (ShopRewardType != E_ShopRewardType::StackableItem) return;
    if (IsDefined(E_StackableItemType(item_id)))
        StackableItemType = E_StackableItemType(item_id);
    else
        logUndefined("item_id", item_id, "E_StackableItemType");
}

} // namespace Quorvel::Statics
