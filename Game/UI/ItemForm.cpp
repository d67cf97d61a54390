/*
 * Fills a card from a stored item description. Both SetForm overloads store it and let RefreshUI
 * pass it to the frame, count and icon.
 */
#include "Game/UI/ItemForm.h"
#include "Engine/Canvas/Widgets.h"
#include "Game/SaveData/WeaponStatus.h"

namespace Vantrel {

COMPONENT(ItemForm)
const int32_t ItemForm::ANIM_HASH_APPEAR = Animator::Hash("Appear");

void ItemForm::SetForm(std::optional<ItemFormFillInfo> fillInfo, bool isPlayAppearAnim) {
    // An empty value is stored too, so a later RefreshUI does nothing.
    _itemInfo = std::move(fillInfo);
    if (!_itemInfo) return;
    RefreshUI();
    if (isPlayAppearAnim) _anim->Play(ANIM_HASH_APPEAR);
}
void ItemForm::SetForm(const WeaponStatus& weapon) {
    _itemInfo.emplace();
    _itemInfo->Type = E_ItemType::Weapon;
    _itemInfo->Rarity = weapon.Rarity;
    _itemInfo->UniqueId = weapon.UniqueId;
    _itemInfo->ItemId = weapon.WeaponId;
    _itemInfo->Amount = 1;
    // Only this overload hides the arrow; the other leaves it as it was.
    _upDownArrowView->Hide();
    RefreshUI();
}

void ItemForm::RefreshUI() {
    if (!_itemInfo) return;
    _rarityFrame->SetFrame(_itemInfo->Rarity);
    _countView->SetCount(_itemInfo->Amount);
    _itemIcon->SetIcon(_itemInfo->Type, _itemInfo->ItemId);
}
// Hides the parts but keeps the stored item, so RefreshUI can fill them again.
void ItemForm::ClearForm() {
    _rarityFrame->HideFrame();
    _itemIcon->HideFrame();
    _countView->HideFrame();
}

} // namespace Vantrel
