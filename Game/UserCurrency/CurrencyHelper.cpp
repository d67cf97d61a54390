/*
 * Turns kinds of money into goods, sprites, texts and short numbers, and moves whole lists of
 * costs or rewards through Purse and PlayerLevel. It keeps no state of its own. A payment takes
 * two steps, CanPay over the full list and then Pay, since Pay does not report what became of an
 * entry.
 */
#include "Game/UserCurrency/CurrencyHelper.h"
#include "Engine/Canvas/Graphic.h"
#include "Engine/Core/Log.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Text/Text.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Types/Gain.h"
#include "Game/Types/ItemFormFillInfo.h"
#include "Game/UserCurrency/PlayerLevel.h"
#include "Game/UserCurrency/Purse.h"
#include <algorithm>

namespace Vantrel {

// The three gold items fold into one currency, so the way back is not exact: Stackable_Gold_T2
// becomes Gold, and Gold becomes Stackable_Gold.
CurrencyType CurrencyHelper::ConvertToCurrencyType(E_StackableItemType type) {
    switch (type) {
    case E_StackableItemType::Stackable_Gold:
    case E_StackableItemType::Stackable_Gold_T2:
    case E_StackableItemType::Stackable_Gold_T3: return CurrencyType::Gold;
    case E_StackableItemType::Stackable_Gem: return CurrencyType::Gem;
    case E_StackableItemType::Stackable_Crystal: return CurrencyType::Crystal;
    default: return CurrencyType::None;
    }
}
E_StackableItemType CurrencyHelper::ConvertToStackableItemType(CurrencyType type) {
    switch (type) {
    case CurrencyType::Gold: return E_StackableItemType::Stackable_Gold;
    case CurrencyType::Gem: return E_StackableItemType::Stackable_Gem;
    case CurrencyType::Crystal: return E_StackableItemType::Stackable_Crystal;
    default: return E_StackableItemType::Unknown;
    }
}

// None returns null without a log entry. For other types a missing sprite is logged and null is
// still returned.
Sprite* CurrencyHelper::LoadSprite(CurrencyType type) {
    if (type == CurrencyType::None) return nullptr;
    std::string path = "UserCurrency/Icons/icon_" + ToLower(ToText(type));
    auto* sprite = Resources::Load<Sprite>(path);
    if (!sprite) Log::Error("[CurrencyHelper.LoadSprite] Currency Sprite 가 없습니다. (Path = " + path + ")");
    return sprite;
}

// Nothing is taken here, and an empty list counts as payable.
bool CurrencyHelper::CanPay(const std::vector<CurrencyInfo>& costs) {
    return std::ranges::all_of(costs, [](const CurrencyInfo& cost) { return Purse::CheckStackableItemEnough(cost.CostType, cost.Amount); });
}
void CurrencyHelper::Pay(const std::vector<CurrencyInfo>& costs) {
    for (const CurrencyInfo& cost : costs) Purse::TryPayStackableItem(cost.CostType, cost.Amount);
}

// Cards of other types are passed over. Experience takes the AddExp without a Gain, which leaves
// the absorb effect of ExpHUD as it is.
void CurrencyHelper::GiveRewards(const std::vector<ItemFormFillInfo>& cards) {
    for (const ItemFormFillInfo& card : cards)
        if (card.Type == E_ItemType::StackableItem)
            Purse::AddStackableItem(E_StackableItemType(card.ItemId), card.Amount, {.isSilent = true});
        else if (card.Type == E_ItemType::Exp)
            PlayerLevel::AddExp(card.Amount);
}

std::string CurrencyHelper::GetCostText(int64_t own, int64_t cost) {
    auto* config = SO_ConfigData::Instance();
    // Owning exactly the cost is enough for white. The tag gets only the first six hex digits.
    std::string color = (own >= cost ? config->Color_White : config->Color_RedError).ToHex().substr(0, 6);
    return Format("<color=#{0}>{1}</color>/{2}", color, Exrensions::To1000KFormat(own), Exrensions::To1000KFormat(cost));
}

// Digits beyond the sixth are cut, not rounded: 12,345,678 becomes 1,234,567 and then 123,456 with
// exponent 2.
CompressedCurrencyData CurrencyHelper::GetCompressedCurrencyData(int64_t value) {
    int32_t exponent = 0;
    for (; value >= 1'000'000; value /= 10) ++exponent;
    return {int32_t(value), exponent};
}

} // namespace Vantrel
