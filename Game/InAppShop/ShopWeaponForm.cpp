/*
 * Fills one item card from its data and plays its animations; level, new tag and upgrade mark are
 * for weapons, while the count is for any item.
 */
#include "Game/InAppShop/ShopWeaponForm.h"
#include "Engine/Canvas/Widgets.h"

namespace Vantrel {

COMPONENT(ShopWeaponForm)

void ShopWeaponForm::SetForm(float scale, const ItemFormFillInfo& itemInfo, bool isNewTagSuppressed) {
    bool isWeapon = itemInfo.Type == E_ItemType::Weapon;
    RTF_Card->GetObject()->SetLocalScale(scale);
    _rarityFrame->SetFrame(itemInfo.Rarity);
    RTF_NewIcon->GetObject()->SetActive(isWeapon && itemInfo.IsNew && !isNewTagSuppressed);
    RTF_Upgrade->GetObject()->SetActive(isWeapon && itemInfo.IsStronger);
    _itemIcon->SetIcon(itemInfo.Type, itemInfo.ItemId);
    _level->SetLevel(1);
    _level->SetVisible(isWeapon);
    _count->SetCount(itemInfo.Amount);
    // A single item shows no number.
    _count->SetVisible(itemInfo.Amount > 1);
    _anim->Play("Enter");
}
// Both marks stay off until the next SetForm decides them again.
void ShopWeaponForm::HideTag() {
    RTF_NewIcon->GetObject()->SetActive(false);
    RTF_Upgrade->GetObject()->SetActive(false);
}
void ShopWeaponForm::PlayShowInfo() { _anim->Play("ShowInfo"); }

} // namespace Vantrel
