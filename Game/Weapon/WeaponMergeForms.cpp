/*
 * Draws the rows of the merge list and the previews of the chosen weapons, and decides whether a
 * tap on a row may change its choice. SetData copies the row's state in, and TryClickButton flips
 * only that copy; the screen reads it afterwards and sends fresh row data.
 */
#include "Game/Weapon/WeaponMergeForms.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UI/InfoToastView.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponForge.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

COMPONENT(WeaponMergeForm)
COMPONENT(WeaponMergeScrollRect)
COMPONENT(WeaponMergePreviewForm)

void WeaponMergeForm::SetData(const WeaponMergeFormData& data) {
    _data = data;
    const WeaponStatus& weapon = *data.Status;
    _weaponForm->SetForm(weapon);
    GO_Equipped->SetActive(WeaponSlots::IsEquipped(weapon.UniqueId));
    GO_Lock->SetActive(weapon.IsLock);
    GO_New_Merge->SetActive(data.IsMergeAble);
    GO_Select->SetActive(data.IsSelect);
    GO_SelectLock->SetActive(data.IsSelectLock || weapon.IsLock);
}

bool WeaponMergeForm::TryClickButton(int selectCount, int onboardingWeaponId) {
    const WeaponStatus& weapon = *_data.Status;
    auto* row = Arsenal::GetWeaponData(weapon.UniqueId);
    // The first reason that applies wins: a locked weapon of the highest rarity says "Max Rarity".
    // With three chosen, a further one gets "Can't Select More!"; with one or two, a different
    // kind is told to match the base.
    const char* refusal = weapon.Rarity >= WeaponForge::MAX_RARITY || !row || !row->NextTierID ? "Max Rarity"
                          : weapon.IsLock                                                      ? "Can't Select Locked!"
                          : _data.IsSelectLock && selectCount >= 3                             ? "Can't Select More!"
                          : _data.IsSelectLock                                                 ? "Choose same weapon as the base weapon"
                                                                                               : nullptr;
    if (refusal) {
        InfoToastView::Refuse(refusal, GO_ToastFail->Position());
        return false;
    }
    E_TutoProgress step = OnBoardingManager::TutoProgress();
    // Turned down without a toast: the batch step allows no choice at all, and the merge step only
    // the weapon id that was passed in.
    if (step == E_TutoProgress::BatchMergeWeapon || (step == E_TutoProgress::MergeWeapon && weapon.WeaponId != onboardingWeaponId))
        return false;
    _data.IsSelect = !_data.IsSelect;
    return true;
}

void WeaponMergePreviewForm::SetForm(const OwnedWeapon& weapon) {
    if (!weapon) return Log::Error("[WeaponMergePreviewForm.SetForm] form 이 null 입니다!");
    SetForm(weapon->WeaponId, weapon->Level, weapon);
}
// The weapon only decides the equipped mark, so null fits one that isn't owned yet, such as the
// next tier.
void WeaponMergePreviewForm::SetForm(int32_t weaponId, int32_t level, const OwnedWeapon& weapon) {
    _weaponForm->SetForm(weaponId);
    _weaponForm->ForceSetLevel(level);
    GO_Equipped->SetActive(weapon && WeaponSlots::IsEquipped(weapon->UniqueId));
}

} // namespace Vantrel
