#pragma once
#include "Game/Types/CurrencyInfo.h"
#include <string>

namespace Engine {
class Sprite;
}
namespace Vantrel {

struct ItemFormFillInfo;

// The currencies of the purse.
ENUM(CurrencyType, None = -1, Gold = 0, Gem = 1, Crystal = 2)

// A large amount as six digits and a power of ten.
struct CompressedCurrencyData {
    int32_t Mantissa = 0, Exponent = 0;
    std::string ToText() const { return std::to_string(Mantissa) + " * 10^" + std::to_string(Exponent); }
};

class CurrencyHelper {
public:
    static CurrencyType ConvertToCurrencyType(E_StackableItemType type); // None for what is no money
    static E_StackableItemType ConvertToStackableItemType(CurrencyType type);
    static Sprite* LoadSprite(CurrencyType type);
    static bool CanPay(const std::vector<CurrencyInfo>& costs);
    static void Pay(const std::vector<CurrencyInfo>& costs);                // after CanPay
    static void GiveRewards(const std::vector<ItemFormFillInfo>& cards);    // goods and experience, silently; weapons are there already
    static std::string GetCostText(int64_t own, int64_t cost);              // 1.50K/2.00K, the first one red when it is too little
    static CompressedCurrencyData GetCompressedCurrencyData(int64_t value); // below a million as it is
};

} // namespace Vantrel
