/*
 * Shows one weapon as a tile with its marks, and opens its details on a tap. Both SetForm
 * overloads store the equipped state and fill the inner form first, because RefreshUI then reads
 * both to choose the marks. In some tutorial steps a tap is refused, or only clears the arrow.
 */
#include "Game/Weapon/WeaponOwnForm.h"
#include "Engine/Canvas/Widgets.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/UI/InfoToastView.h"
#include "Game/Weapon/WeaponManagementView.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

COMPONENT(WeaponOwnForm)

void WeaponOwnForm::SetData(const OwnedWeapon& weapon) { SetForm(*weapon, WeaponSlots::IsEquipped(weapon->UniqueId)); }
void WeaponOwnForm::SetForm(const WeaponStatus& weapon, bool isEquipped) {
    _isEquipped = isEquipped;
    _formInfo.SetData(weapon);
    _weaponForm->SetForm(_formInfo);
    RefreshUI();
}
void WeaponOwnForm::SetForm(const ItemFormFillInfo& item, bool isEquipped) {
    _isEquipped = isEquipped;
    _weaponForm->SetForm(item);
    RefreshUI();
}
void WeaponOwnForm::RefreshUI() {
    GO_Equipped->SetActive(_isEquipped);
    GO_Lock->SetActive(_weaponForm->IsLock());
    // A worn weapon gets no up arrow, and the New mark yields to the arrow: a new weapon that is
    // also recommended shows the arrow alone.
    bool isRecommended = !_isEquipped && _weaponForm->IsRecommend();
    GO_UpArrow->SetActive(isRecommended);
    GO_New->SetActive(!isRecommended && _weaponForm->IsNew());
}
void WeaponOwnForm::ChangeEquip(bool isEquipped) {
    _isEquipped = isEquipped;
    GO_Equipped->SetActive(isEquipped);
}

void WeaponOwnForm::OnTouch() {
    using enum E_TutoProgress;
    if (!Def()) return;
    E_TutoProgress step = OnBoardingManager::TutoProgress();
    if (step == RecycleWeapon || step == MergeWeapon || step == UnlockWeaponSlot || step == LevelUpWeapon)
        return InfoToastView::Refuse("Follow the arrow first!", GetObject()->Position());
    if (step == EquipWeapon || step == EquipSubWeapon) {
        OnBoardingManager::HideUIArrow();
        // In the equip steps a tap on a worn weapon ends here; only one that isn't worn goes on to
        // its details.
        if (_isEquipped) return;
    }
    WeaponManagementView::ShowDetails(UniqueId());
}
void WeaponOwnForm::OnButtonEvent(Button* button) {
    WeaponOwnForm_Base::OnButtonEvent(button);
    OnTouch();
}

} // namespace Vantrel
