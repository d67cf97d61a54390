/*
 * Answers what the shop asks about a product: whether it is sold out or limited, and which of its
 * costs to offer. The counts in _costGroup are taken as they are, so they must be brought up to
 * date before. The FirstPurchable methods differ in the order in which they try the costs and in
 * whether crystals must suffice; they return copies.
 */
#include "Game/InAppShop/ProductViewData.h"
#include "Engine/Text/Format.h"
#include "Game/UserCurrency/Purse.h"
#include <algorithm>

namespace Vantrel {

using Cost = ProductViewData::Cost;

bool Cost::HasEnoughStackable() const {
    return !IsStackable() || Purse::CheckStackableItemEnough(E_StackableItemType(_costParam), _costValue);
}
// The type of the cost need not be looked at: one that is not a resource passes either way.
bool Cost::HasEnoughKey() const { return _costParam == int32_t(E_StackableItemType::Stackable_Crystal) || HasEnoughStackable(); }

bool ProductViewData::SoldOut() const {
    // One cost in anything but cash, or one without a limit, makes this false. A product without
    // costs counts as sold out.
    return std::ranges::all_of(_costGroup, [](auto& cost) { return cost.Is(E_ExternalCurrency::Cash) && cost.IsOverPurchaseCount(); });
}
bool ProductViewData::IsLimited() const {
    return std::ranges::all_of(_costGroup, [](auto& cost) { return cost.Is(E_ExternalCurrency::Cash) && cost._maxPurchaseCount > 0; });
}
bool ProductViewData::IsLimited_StackableItem() const {
    // Takes each external currency, not just cash, and a limit of 0 as well; a negative one fails.
    return std::ranges::all_of(
        _costGroup, [](auto& cost) { return cost._costType == E_ShopCostType::ExternalCurrency && cost._maxPurchaseCount >= 0; });
}
int32_t ProductViewData::TotalLeftPurchaseCount() const {
    int32_t sum = 0;
    // Costs without a limit add nothing: 1 used of 3 and 5 used of 5 give 2.
    for (const Cost& cost : _costGroup)
        if (cost._maxPurchaseCount > 0) sum += cost.LeftCount();
    return sum;
}

template<class Test> static Cost FirstOf(const std::vector<Cost>& costs, const std::vector<Cost>& byPriority, Test canBePaid) {
    for (const Cost& cost : costs)
        if (!cost.IsOverPurchaseCount() && (cost.*canBePaid)()) return cost;
    // The fallback goes by priority whatever the order of the search, and may itself be used up or
    // too dear.
    return byPriority.empty() ? Cost{} : byPriority.back();
}
static std::vector<Cost> Sorted(std::vector<Cost> costs, bool isStackableFirst) {
    std::ranges::stable_sort(costs, [=](const Cost& a, const Cost& b) {
        // Equal types must not get here: with isStackableFirst false each would come before the
        // other, which no sort allows.
        if (a._costType != b._costType) return (a._costType < b._costType) == isStackableFirst;
        // The higher parameter goes first; equal ones keep their order of priority.
        return a._costParam > b._costParam;
    });
    return costs;
}
Cost ProductViewData::FirstPurchableCost() const { return FirstOf(_costGroup, _costGroup, &Cost::HasEnoughKey); }
Cost ProductViewData::FirstPurchableCost_StackableFirst() const {
    return FirstOf(Sorted(_costGroup, true), _costGroup, &Cost::HasEnoughStackable);
}
Cost ProductViewData::FirstPurchableCost_RVFirst() const {
    return FirstOf(Sorted(_costGroup, false), _costGroup, &Cost::HasEnoughStackable);
}
Cost ProductViewData::FirstNotOverPurhcaseCount() const {
    // Whether he can pay for it is not asked here.
    auto cost = std::ranges::find_if(_costGroup, [](auto& each) { return !each.IsOverPurchaseCount(); });
    return cost == _costGroup.end() ? Cost{} : *cost;
}

bool ProductViewData::IsPaidWith(E_StackableItemType type) const {
    return std::ranges::count(_costGroup, int32_t(type), &Cost::_costParam);
}

std::string ProductViewData::ToText() const {
    return Format("id: {0},  title: {1},  desc: {2},  category: {3},  orderInCategory: {4}", _id, _title, _desc, _shopCategory,
                  _orderInCateogy);
}
std::string PurchaseRequest::ToText() const { return Format("ProductID:{0}, CostID:{1}", _productID, _costID); }

} // namespace Vantrel
