/*
 * Fills a button that sells a number of draws, and shows the drawn weapons on a fixed set of
 * cards. Each Show starts the timer for SHOW_TIME seconds; its alarm calls Hide, which also stops
 * it when the toast is closed early.
 */
#include "Game/Gacha/GachaResultToastView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Text/Format.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

COMPONENT(BTN_Gacha_Get)
COMPONENT(GachaResultToastView)

void BTN_Gacha_Get::SetData(int32_t drawCount, E_StackableItemType costType, int64_t cost) {
    TMP_Random->SetText(Format("Random X{0}", drawCount));
    TMP_Price->SetText(ToText(cost));
    IMG_Icon->SetSprite(CacheResourceManager::Instance().GetCurrencyIcon(costType));
}
void BTN_Gacha_Get::SetPurchasable(bool isPurchasable) {
    _purchasable = isPurchasable;
    IMG_Frame_On->GetObject()->SetActive(isPurchasable);
    IMG_Frame_Off->GetObject()->SetActive(!isPurchasable);
}

void GachaResultToastView::Show(const std::vector<ItemFormFillInfo>& weapons) {
    GetObject()->SetActive(true);
    _offTimer.StartTimer(SHOW_TIME);
    // The cards set the limit: with 3 weapons and 5 cards the last 2 are hidden, while weapons
    // beyond the cards are left out.
    for (size_t i = 0; i < _weaponFormUIList.size(); ++i) {
        _weaponFormUIList[i]->SetVisible(i < weapons.size());
        if (i < weapons.size()) _weaponFormUIList[i]->SetForm(weapons[i], WeaponSlots::IsEquipped(weapons[i].UniqueId));
    }
}
void GachaResultToastView::Hide() {
    GetObject()->SetActive(false);
    _offTimer.Stop();
}

} // namespace Vantrel
