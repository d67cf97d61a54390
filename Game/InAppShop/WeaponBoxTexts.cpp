/*
 * Builds the guarantee line shown on weapon box cards and opens the view with their rates.
 */
#include "Game/InAppShop/WeaponBoxTexts.h"
#include "Engine/Text/Format.h"
#include "Game/Common/ViewManager.h"
#include "Game/Gacha/GachaRateInfoView.h"
#include "Game/InAppShop/ShopController.h"

namespace Vantrel {

// The count left is the box's limit minus the progress made, but at least 1: a limit of 50 with 47
// done gives 3, and 50 done gives 1, not 0. A rarity other than Legendary takes the Epic limit and
// wording.
std::string WeaponBoxTexts::Guarantee(const ProductViewData::Reward& box, E_Rarity rarity) {
    bool isLegendary = rarity == E_Rarity::Legendary;
    int32_t left =
        (isLegendary ? box._pityCountLegend : box._pityCountEpic) - ShopController::Instance().GetPityProgressCount(box._itemID, rarity);
    return Format(isLegendary ? "Guaranteed <color=#f5ff03>Legendary</color> weapon\nwithin <color=#ffa900>{0}</color> opens"
                              : "Guaranteed <color=#ff92ff>Epic</color> weapon\nwithin <color=#ffa900>{0}</color> opens",
                  std::max(1, left));
}

// onClose may be null, as it is for the small boxes.
void WeaponBoxTexts::ShowRates(int32_t rewardGroup, const std::string& title, std::function<void()> onClose) {
    ViewManager::ShowView<GachaRateInfoView>(std::move(onClose), {E_RateSourceType::RewardGroupData, rewardGroup, title});
}

} // namespace Vantrel
