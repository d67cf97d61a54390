/*
 * Runs two kinds of slot button: one sells the next slot, the other picks an open one. Both take
 * their look from the number of open slots, once at the start and again on each
 * OnChangeMaxSlotCount, so a purchase reaches them through that event. Release takes back the
 * handlers that were added at the start.
 */
#include "Game/Weapon/WeaponSlotButtons.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Common/SoundManager.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UI/Price.h"
#include "Game/UserCurrency/Purse.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

COMPONENT(WeaponPurchaseEquipSlotButton)
COMPONENT(WeaponChooseEquipSlotButton)

// ---- To buy a place

void WeaponPurchaseEquipSlotButton::Init() {
    if (_slotIndex == -1) {
        return Log::Error(Format("[WeaponPurchaseEquipSlotButton] 슬롯 값이 지정되지 않았습니다. (_slotIndex={0}, gameObject = {1})",
                                 _slotIndex, GetObject()->Name()));
    }
    SubWeaponUnlockCostData::GetSubWeaponSlot_PurchaseCost(_slotIndex, CostType, CostAmount);
    WeaponSlots::OnChangeMaxSlotCount.Add(this, &WeaponPurchaseEquipSlotButton::UpdateVisible);
    // Whether the price can be paid may change with any currency change, so the text is redrawn
    // each time.
    Purse::OnChangeCurrency.Add(this, &WeaponPurchaseEquipSlotButton::UpdateCostText);
    UpdateVisible(WeaponSlots::UnlockedSlotCount());
}
void WeaponPurchaseEquipSlotButton::Release() {
    WeaponSlots::OnChangeMaxSlotCount.Remove(this, &WeaponPurchaseEquipSlotButton::UpdateVisible);
    Purse::OnChangeCurrency.Remove(this, &WeaponPurchaseEquipSlotButton::UpdateCostText);
}
void WeaponPurchaseEquipSlotButton::UpdateVisible(int32_t unlockedSlotCount) {
    if (_slotIndex == -1) return;
    // The number of open slots is also the index of the next one: with 2 open, slot 2 shows its
    // price, slot 3 its lock, and slot 1 neither.
    _purchaseBtn->SetActive(unlockedSlotCount == _slotIndex);
    _GO_LockFrame->SetActive(unlockedSlotCount < _slotIndex);
    UpdateCostText();
}
void WeaponPurchaseEquipSlotButton::UpdateCostText() { ShowPrice(_IMG_ItemType.Get(), _TMP_Cost.Get(), CostType, CostAmount); }
void WeaponPurchaseEquipSlotButton::OnTouch() {
    if (_slotIndex == -1)
        Log::Error(Format("[WeaponPurchaseEquipSlotButton] 슬롯 값이 지정되지 않았습니다. (_slotIndex={0})", _slotIndex));
    else if (WeaponSlots::TryPurchaseSubWeaponSlot())
        SoundManager::PlaySfx("UI_LevelUp");
}

// ---- To choose one

void WeaponChooseEquipSlotButton::Listen() {
    WeaponSlots::OnChangeMaxSlotCount.Add(this, &WeaponChooseEquipSlotButton::UpdateVisible);
    UpdateVisible(WeaponSlots::UnlockedSlotCount());
}
void WeaponChooseEquipSlotButton::Release() {
    OnTouched.Clear();
    WeaponSlots::OnChangeMaxSlotCount.Remove(this, &WeaponChooseEquipSlotButton::UpdateVisible);
}
void WeaponChooseEquipSlotButton::OnButtonEvent(Button* button) {
    if (BTN_Select != button) return;
    // The main place needs no index; any other one without an index reports an error instead of
    // passing on -1.
    if (_isMain || _slotIndex != -1)
        OnTouched(_isMain, _slotIndex);
    else
        Log::Error(
            Format("[WeaponChooseEquipSlotButton] 슬롯 값이 지정되지 않았습니다. (isMain={0}, _slotIndex={1})", _isMain, _slotIndex));
}

} // namespace Vantrel
