#include "Game/UserCurrency/CurrencyHelper.h"

namespace Vantrel {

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

CompressedCurrencyData CurrencyHelper::GetCompressedCurrencyData(int64_t value) {
    int32_t exponent = 0;
    for (; value >= 1'000'000; value /= 10) ++exponent;
    return {int32_t(value), exponent};
}

} // namespace Vantrel
