/*
 * Keeps the bag in step with the arsenal. RefreshUI has the weapons sorted by DPS, copies them for
 * the scroll list, notes how large the list is and then has ShowPrices put the scrolls below it.
 * Between Show and Hide, a change of equipment or a deleted weapon runs the same refresh. Init
 * must come before the first refresh, since it hands the list to the scroll controller.
 */
#include "Game/Weapon/WeaponInventoryView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Text/Format.h"
#include "Game/Statics/StackableItemData.h"
#include "Game/Types/CurrencyInfo.h"
#include "Game/UI/CardList.h"
#include "Game/UI/CostForm.h"
#include "Game/UserCurrency/Purse.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponSlots.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(WeaponInventoryView)
COMPONENT(WeaponInventoryScrollRect)

void WeaponInventoryView::Init() {
    if (std::exchange(_isInit, true)) return;
    _scrollController->Init(_sortWeaponStatuses);
}
void WeaponInventoryView::Release() { _scrollController->Release(); }

void WeaponInventoryView::RefreshUI() {
    Arsenal::UpdateDPSSortList();
    _sortWeaponStatuses = Arsenal::OwnList_DPSSort();
    TMP_Count->SetText(ToText(int(_sortWeaponStatuses.size())));
    _scrollController->SetDataList(_sortWeaponStatuses);
    // Must be read before ShowPrices, which makes the content larger.
    _listSize = _scrollController->Content()->Size();
    ShowPrices();
}

void WeaponInventoryView::ShowPrices() {
    std::vector<CurrencyInfo> scrolls;
    // Scrolls of which the player has none are left out.
    for (auto* row : StackableItemData::GetAllData())
        if (int64_t amount = row->IsScroll ? Purse::GetStackableItemAmount(row->Type_Enum) : 0) scrolls.push_back({row->Type_Enum, amount});
    ShowCards(_costForms_recycle, scrolls, _costFormOrigin.Get(),
              [](CostForm& form, const CurrencyInfo& scroll) { form.SetForm(scroll.CostType, scroll.Amount); });
    _costFormContainer_recycle->GetObject()->SetActive(!scrolls.empty());

    // Starts from the size without scrolls, so that repeated calls don't add their height again. A
    // list 900 high with a row of 150 puts the scrolls at -900 and makes the content 900 + 150 +
    // 200 = 1250 high.
    Vector2 size = _listSize;
    if (!scrolls.empty()) {
        _costFormContainer_recycle->SetAnchoredPosition({_costFormContainer_recycle->Width(), -size.y});
        size.y += _costFormContainer_recycle->Height();
    }
    _scrollController->Content()->SetSize({size.x, size.y + ADDITIONAL_HEIGHT});
}

void WeaponInventoryView::Show() {
    // Removes the listeners first, so that a second Show doesn't add them twice.
    Hide();
    WeaponSlots::OnChangeEquipWeapon.Add(this, &WeaponInventoryView::RefreshUI);
    Arsenal::OnDeleteWeapon.Add(this, &WeaponInventoryView::OnSellWeapon);
    _scrollController->SetVerticalNormalizedPosition(1);
}
void WeaponInventoryView::Hide() {
    WeaponSlots::OnChangeEquipWeapon.Remove(this, &WeaponInventoryView::RefreshUI);
    Arsenal::OnDeleteWeapon.Remove(this, &WeaponInventoryView::OnSellWeapon);
    HideEquipMode();
}

Vector3 WeaponInventoryView::GetOnboardingFirstItemPosition() const {
    auto& weapons = Arsenal::OwnList_DPSSort();
    auto first = std::ranges::find_if(weapons, [](auto& weapon) { return !WeaponSlots::IsEquipped(weapon->UniqueId); });
    // The index comes from the arsenal's list and is used in the scroll list, so both must be in
    // the same order. When no weapon is free it falls back to 0.
    return _scrollController->GetItemPosition(first == weapons.end() ? 0 : int(first - weapons.begin()));
}

} // namespace Vantrel
