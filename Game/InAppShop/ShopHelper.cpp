/*
 * Answers the questions that the shop and its screens have in common: whether a day has passed,
 * what a level-dependent reward is worth, whether a product deserves a red dot, and how a cost is
 * named, priced and drawn. The functions keep no state; they work from the static tables, the
 * purse and the cost they are given. The one thing they leave behind is the pair of ids on a buy
 * button, which ShopController reads back when the button is pressed.
 */
#include "Game/InAppShop/ShopHelper.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Framework/Telmar/IAP_v2/PurchaseHelper.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Statics/IAPProduct.h"
#include "Game/Statics/ShopData.h"
#include "Game/UserCurrency/Purse.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(CostInfoBehavior)

using Cost = ProductViewData::Cost;

// Compares calendar days, not 24 hours: a time of 23:59 has passed two minutes later, one of 00:01
// only after almost a full day.
bool ShopHelper::HasPassedUTC0Time(const DateTime& utcTime) { return DateTime::UtcNow() > utcTime.Date().AddDays(1); }

int64_t ShopHelper::GetDynamicRewardAmount(E_StackableItemType type, int32_t playerLevel, int32_t dynamicParam) {
    auto rows = DataBase::GetValues<ShopDynamicReward>();
    std::erase_if(rows, [type](auto* row) { return row->stackable_type != int(type); });
    int32_t highest = 0;
    for (auto* row : rows) highest = std::max(highest, row->level);
    // Levels above the table use its highest row: with rows up to 50, a player of level 60 gets
    // row 50. A gap below that is not bridged, since the level must match exactly; it gives 0 and
    // an error line.
    auto found = std::ranges::find(rows, std::min(highest, playerLevel), [](auto* row) { return row->level; });
    if (found == rows.end()) {
        Log::Error(Format("There is no Dynamic Reward of {0} for level {1}", type, playerLevel));
        return 0;
    }
    switch (dynamicParam) {
    case 1: return (*found)->amount1;
    case 2: return (*found)->amount2;
    case 3: return (*found)->amount3;
    default: Log::Error(Format("There is invalid value in Dynamic Reward, ID = {0}", (*found)->id)); return -1;
    }
}

bool ShopHelper::IsKey(int32_t type) {
    return type >= int32_t(E_StackableItemType::Stackable_Key_T1) && type <= int32_t(E_StackableItemType::Stackable_Key_T3);
}
static bool IsFreeUse(const Cost& cost) { return cost.Is(E_ExternalCurrency::Free) || cost.Is(E_ExternalCurrency::Ads); }

bool ShopHelper::HasRedDot(const Costs& costs) {
    // The first cost that is free, paid by video or paid with keys decides alone; costs after it
    // are not looked at. Crystals and money never raise a dot.
    for (const Cost& cost : costs) {
        if (IsFreeUse(cost)) return !cost.IsOverPurchaseCount();
        if (cost.IsStackable() && IsKey(cost._costParam)) return cost.HasEnoughStackable();
    }
    return false;
}
int32_t ShopHelper::GetFreeCount(const Costs& costs) {
    auto cost = std::ranges::find_if(costs, IsFreeUse);
    return cost == costs.end() ? 0 : std::max(0, cost->LeftCount());
}

std::string ShopHelper::GetIAPProductName(int32_t shopProductId) {
    auto* product = DataBase::Get<ShopProductData>(shopProductId);
    if (!product) return {};
    const IAPProduct* iapProduct = nullptr;
    // The loop runs to its end, so with several cash costs in a group the last one visited gives
    // the name.
    for (auto* cost : DataBase::GetValues<ShopProductCostData>())
        if (cost->group_id == product->cost_group_id && cost->CostType == E_ShopCostType::ExternalCurrency &&
            cost->cost_param == int(E_ExternalCurrency::Cash))
            iapProduct = DataBase::Get<IAPProduct>(cost->cost_value);
    if (iapProduct) return iapProduct->product_name;
    Log::Error(Format("Failed to find iap Product in CostGroup ID : {0}", product->cost_group_id));
    return {};
}
const IAPProduct* ShopHelper::GetIAPProduct(const Cost& cost) {
    return cost.Is(E_ExternalCurrency::Cash) ? DataBase::Get<IAPProduct>(cost._costValue) : nullptr;
}

bool ShopHelper::TryGetLocalPrice(const Cost& cost, const std::string& who, std::string& price) {
    // Set first, so that a cost without a store product still leaves the caller something to show.
    price = "-";
    auto* iapProduct = GetIAPProduct(cost);
    if (!iapProduct) return Log::Error(who + " 인앱 상품 정보를 찾을 수 없습니다."), false;
    if (Telmar::IAP_v2::PurchaseHelper::TryGetLocalPrice(iapProduct->ProductCategory, iapProduct->ProductName, price)) return true;
    Log::Warning(who + " 상품 가격 정보를 받아오는데 실패함.");
    return false;
}
Sprite* ShopHelper::GetCostIcon(const Cost& cost) {
    if (cost.Is(E_ExternalCurrency::Ads)) return Resources::Load<Sprite>("Common/Textures/ICN_AD");
    return cost.IsStackable() ? CacheResourceManager::Instance().GetCurrencyIcon(E_StackableItemType(cost._costParam)) : nullptr;
}
void ShopHelper::ShowCost(const Cost& cost, Image* icon, Text* amount) {
    icon->SetSprite(GetCostIcon(cost));
    // The cost must be one of stackable goods, because its parameter is read as their type. With 3
    // keys held and 10 needed the text is "3/10"; other goods show just the price.
    int64_t held = Purse::GetStackableItemAmount(E_StackableItemType(cost._costParam));
    amount->SetText(IsKey(cost._costParam) ? Format("{0}/{1}", held, cost._costValue) : ToText(cost._costValue));
    auto* config = SO_ConfigData::Instance();
    amount->SetColor(cost.HasEnoughStackable() ? config->Color_White : config->Color_OrangeWarning);
    ShowPossible(*amount, cost.HasEnoughStackable());
}
void ShopHelper::ShowPossible(const Text& price, bool isPossible) {
    auto* button = price.GetObject()->GetComponentInParent<Button>();
    if (auto* ground = button ? button->GetComponent<Image>() : nullptr)
        ground->SetSprite(Resources::Load<Sprite>(isPossible ? "UI/btn_ember" : "UI/btn_slate"));
}

bool ShopHelper::IsBefore(E_ShopCategory a, E_ShopCategory b) {
    auto order = [](E_ShopCategory category) {
        auto* row = DataBase::Get<ShopProductCategoryData>(int(category));
        return row ? row->order : 0;
    };
    // A category without a row counts as 0. Maps sorted by this treat categories of equal order as
    // one key, so orders must differ.
    return order(a) < order(b);
}

void ShopHelper::CacheCostInfoToBehavior(Component* behavior, int32_t productId, int32_t costId) {
    if (!behavior) return Log::Error("behavior is null");
    auto* cost = behavior->GetComponent<CostInfoBehavior>();
    if (!cost) return Log::Error("Failed to get costBehavior in " + behavior->GetObject()->Name());
    cost->_productID = productId;
    cost->_costID = costId;
}

} // namespace Vantrel
