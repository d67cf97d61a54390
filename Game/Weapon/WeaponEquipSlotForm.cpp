/*
 * Runs the equipment slots of the weapon screen. Each slot draws its weapon, its emptiness or its
 * lock, and listens to WeaponSlots, Purse and PlayerLevel to stay current. Equip mode hands every
 * slot the same candidate weapon, which turns the arrows into a comparison and a click into an
 * equip; outside it a click opens the details. EquipInfo passes calls on to all slots, and its
 * Init and Release have to be paired, because the slots add and remove their listeners there.
 */
#include "Game/Weapon/WeaponEquipSlotForm.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UI/InfoToastView.h"
#include "Game/UI/Price.h"
#include "Game/UserCurrency/PlayerLevel.h"
#include "Game/UserCurrency/Purse.h"
#include "Game/Weapon/WeaponManagementView.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

COMPONENT(WeaponEquipSlotForm)
COMPONENT(EquipInfo)

void WeaponEquipSlotForm::Init() {
    // A slot whose index was not set logs an error and stays without listeners or a first drawing.
    if (_slotIndex == -1) {
        return Log::Error(
            Format("[WeaponIconForm] 슬롯 값이 지정되지 않았습니다. (SlotIndex={0}, gameObject = {1})", _slotIndex, GetObject()->Name()));
    }
    if (auto* cost = SubWeaponUnlockCostData::Get(_slotIndex)) {
        TMP_PurchaseLevel->SetText(Format("Lv{0}", cost->RequireLevel));
    } else if (_slotIndex != WeaponSlots::WEAPON_MAIN_SLOT)
        Log::Error(
            Format("[WeaponEquipSlotForm.InitLock]서브 무기 슬롯 정보 SubWeaponUnlockCostData가 없습니다.SlotIndex({0})", _slotIndex));
    WeaponSlots::OnChangeEquipWeaponLevel.Add(this, &WeaponEquipSlotForm::Refresh);
    WeaponSlots::OnChangeMaxSlotCount.Add(this, &WeaponEquipSlotForm::OnChangeCount);
    Purse::OnChangeCurrency.Add(this, &WeaponEquipSlotForm::UpdateCostText);
    PlayerLevel::OnChangeLevel.Add(this, &WeaponEquipSlotForm::OnChangeCount);
    Refresh();
}
void WeaponEquipSlotForm::Release() {
    WeaponSlots::OnChangeEquipWeaponLevel.Remove(this, &WeaponEquipSlotForm::Refresh);
    WeaponSlots::OnChangeMaxSlotCount.Remove(this, &WeaponEquipSlotForm::OnChangeCount);
    Purse::OnChangeCurrency.Remove(this, &WeaponEquipSlotForm::UpdateCostText);
    PlayerLevel::OnChangeLevel.Remove(this, &WeaponEquipSlotForm::OnChangeCount);
}

void WeaponEquipSlotForm::Refresh() {
    if (auto weapon = WeaponSlots::GetWeaponStatusAtSlotIndex(_slotIndex)) {
        _formInfo.SetData(*weapon);
        RefreshEquip();
    } else
        RefreshEmpty();
    RefreshLockInfo();
}
void WeaponEquipSlotForm::RefreshEmpty() {
    // The free mark appears only while a weapon is looking for a place.
    GO_Free->SetActive(bool(_compareWeaponStatus));
    _weaponForm->ClearForm();
    for (auto& mark : {GO_Lock, GO_Upgradable, GO_ArrowUp, GO_ArrowDown}) mark->SetActive(false);
}
void WeaponEquipSlotForm::RefreshEquip() {
    _weaponForm->SetForm(_formInfo);
    GO_Lock->SetActive(_formInfo.IsLock);
    // The upgrade hint is left out in equip mode, where the arrows speak about the candidate
    // instead.
    bool isUpgradable = !_compareWeaponStatus && _weaponForm->IsUpgradable();
    GO_Upgradable->SetActive(isUpgradable);
    if (isUpgradable) _upgradeAnim->Rebind();
    // Outside equip mode the weapon is compared with itself, so neither arrow shows. In it, a slot
    // with 120 DPS against a candidate of 150 shows the up arrow, since swapping would gain.
    int64_t other = _compareWeaponStatus ? _compareWeaponStatus->DPS() : _formInfo.DPS;
    GO_ArrowUp->SetActive(_formInfo.DPS < other);
    GO_ArrowDown->SetActive(_formInfo.DPS > other);
}

// A locked slot shows the purchase button, the level it waits for, or, when neither applies, a
// plain lock.
void WeaponEquipSlotForm::RefreshLockInfo() {
    bool isLocked = !WeaponSlots::IsUnlockSlot(_slotIndex);
    GO_LockGroup->SetActive(isLocked);
    if (!isLocked) return;
    bool isForSale = WeaponSlots::IsNextPurchaseTargetSlot(_slotIndex) && !WeaponSlots::IsConditionLockSlot(_slotIndex);
    bool waitsForLevel = WeaponSlots::IsWaitingForLevel(_slotIndex);
    BTN_Purchase->GetObject()->SetActive(isForSale);
    GO_LVLock->SetActive(waitsForLevel);
    GO_LockFrame->SetActive(!isForSale && !waitsForLevel);
    UpdateCostText();
}
// Gives the first reason that holds: the player's level, then an earlier slot still closed, and
// last the tutorial step that opens slots.
std::string WeaponEquipSlotForm::WhyLocked() const {
    auto* cost = SubWeaponUnlockCostData::Get(_slotIndex);
    if (cost && PlayerLevel::Level() < cost->RequireLevel) return Format("Opens at level {0}!", cost->RequireLevel);
    if (!WeaponSlots::IsNextPurchaseTargetSlot(_slotIndex)) return "Open the one before it first!";
    return "Opens " + QuestManager::WhenBegins(E_TutoProgress::UnlockWeaponSlot) + "!";
}
void WeaponEquipSlotForm::UpdateCostText() {
    auto* cost = SubWeaponUnlockCostData::Get(_slotIndex);
    // Slots without a cost row, such as the main one, have no price to show. The purse calls this
    // on each change, also for slots already open.
    if (!cost) return;
    IMG_CannotPay->GetObject()->SetActive(
        !ShowPrice(IMG_PurchaseIcon.Get(), TMP_PurchasePrice.Get(), cost->RequireType_Enum, cost->RequireCost));
    ShowPrice(IMG_LaterIcon.Get(), TMP_LaterPrice.Get(), cost->RequireType_Enum, cost->RequireCost); // beside the level that it waits for
}

void WeaponEquipSlotForm::ShowEquipMode(const OwnedWeapon& weapon) {
    // Ends a shake still running from an earlier call and turns the frame straight before a new
    // one starts. Locked slots do not shake, as they cannot take the weapon.
    ShakeStop();
    if (WeaponSlots::IsUnlockSlot(_slotIndex))
        _shakeToken = Quorvel::TweenUtil::LoopRotation(GO_IconFrame, {-SHAKE_EULER_RANGE, SHAKE_EULER_RANGE}, {true, 0.2});
    _compareWeaponStatus = weapon;
    Refresh();
}
void WeaponEquipSlotForm::HideEquipMode() {
    ShakeStop();
    // Cleared before Refresh, which draws by whether a candidate is set.
    _compareWeaponStatus = nullptr;
    Refresh();
}
void WeaponEquipSlotForm::ShakeStop() {
    _shakeToken.Stop();
    GO_IconFrame->SetLocalRotation({});
}

void WeaponEquipSlotForm::OnButtonEvent(Button* button) {
    using enum E_TutoProgress;
    E_TutoProgress step = OnBoardingManager::TutoProgress();
    // During these two steps the slots ignore every click, even before the base class hears of it.
    if (step == RecycleWeapon || step == MergeWeapon) return;
    WeaponEquipSlotForm_Base::OnButtonEvent(button);
    if (BTN_Equip == button) ClickEquip();
    if (BTN_Locked == button) InfoToastView::Refuse(WhyLocked(), button->GetObject()->Position() + Vector3::Up * 0.3f);
    if (BTN_Purchase == button && step != EquipWeapon && step != EquipSubWeapon) BuySlot();
}

void WeaponEquipSlotForm::ClickEquip() {
    using enum E_TutoProgress;
    E_TutoProgress step = OnBoardingManager::TutoProgress();
    auto* screen = ViewManager::GetView<WeaponManagementView>();
    if (!screen || step == UnlockWeaponSlot) return;
    // With a candidate, a locked slot refuses and an open one takes it; during EquipSubWeapon only
    // slot 1 does. Without one, an occupied slot opens its details, except in the equip steps,
    // where it refuses as an empty slot does.
    if (screen->IsEquipMode() && _compareWeaponStatus) {
        if (!WeaponSlots::IsUnlockSlot(_slotIndex)) return BTN_Equip->Refuse();
        SoundManager::PlaySfx("UI_Equip");
        if (step == EquipSubWeapon && _slotIndex != 1) return;
        WeaponSlots::EquipWeapon(_compareWeaponStatus->UniqueId, _slotIndex);
        screen->PlayEquipWeaponFx(_slotIndex);
    } else if (step != EquipWeapon && step != EquipSubWeapon && WeaponSlots::IsEquippedSlot(_slotIndex))
        WeaponManagementView::ShowDetails(_formInfo.UniqueId());
    else
        BTN_Equip->Refuse();
}
void WeaponEquipSlotForm::BuySlot() {
    if (_slotIndex == -1)
        return Log::Error(Format("[WeaponPurchaseEquipSlotButton] 슬롯 값이 지정되지 않았습니다. (SlotIndex={0})", _slotIndex));
    // The purchase takes no index, so it matters that the button is shown only on the next slot
    // for sale. The lock is redrawn by the slot count listener, not here.
    if (!WeaponSlots::TryPurchaseSubWeaponSlot()) return BTN_Purchase->Refuse();
    if (OnBoardingManager::TutoProgress() == E_TutoProgress::UnlockWeaponSlot) OnBoardingManager::HideUIArrow();
    SoundManager::PlaySfx("UI_LevelUp");
}

// ---- All of them

void EquipInfo::Init() {
    for (auto& form : _weaponForms) form->Init();
}
void EquipInfo::Release() {
    for (auto& form : _weaponForms) form->Release();
}
void EquipInfo::RefreshUI() {
    for (auto& form : _weaponForms) form->Refresh();
}
void EquipInfo::ShowEquipMode(const OwnedWeapon& weapon) {
    for (auto& form : _weaponForms) form->ShowEquipMode(weapon);
}
void EquipInfo::HideEquipMode() {
    for (auto& form : _weaponForms) form->HideEquipMode();
}
void EquipInfo::Bump(int32_t slotIndex) {
    // The index is used directly, so it has to be a real slot, counted from 0.
    auto& form = _weaponForms[size_t(slotIndex)];
    Quorvel::TweenUtil::TweenScale(form, {Vector3::One * 1.2f, Vector3::One}, {false, 0.15});
    // Off and on again, so the landing effect restarts when it is still active from the last time.
    form->GO_Landed->SetActive(false);
    form->GO_Landed->SetActive(true);
}
void EquipInfo::ShakeStop() {
    for (auto& form : _weaponForms) form->ShakeStop();
}

} // namespace Vantrel
