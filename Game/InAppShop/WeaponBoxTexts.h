#pragma once
#include "Game/InAppShop/ProductViewData.h"
#include <functional>

namespace Vantrel {

// What the cards of weapon boxes tell of their chances.
struct WeaponBoxTexts {
    static std::string Guarantee(const ProductViewData::Reward& box, E_Rarity rarity); // for Epic and Legendary
    static void ShowRates(int32_t rewardGroup, const std::string& title, std::function<void()> onClose);
};

} // namespace Vantrel
