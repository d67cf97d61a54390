/*
 * Draws weapons for comparing and choosing equipment. The detail form shows one side in full and
 * colours its DPS against the number it is given; the slot form shows a place with arrows against
 * such a number and passes clicks to its owner's callback. Both keep only what they are told, so
 * the owner sets them again when the choice changes. Only the lock state of a slot follows the
 * game by itself, between Init and Release.
 */
#include "Game/Weapon/WeaponEquipmentForms.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UserCurrency/PlayerLevel.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

COMPONENT(WeaponEquipmentDetailForm)
COMPONENT(WeaponEquipmentSlotForm)

// ---- One side of the comparison

void WeaponEquipmentDetailForm::SetForm(const WeaponFormInfo& info, int64_t compareDps) {
    _formInfo = info;
    _compareDps = compareDps;
    RefreshUI();
}
// Two of the same name and level may differ.
static std::string MakeOf(const WeaponFormInfo& info) {
    // Compares the DPS with the weapon's own additions to the DPS of a plain one at the same level
    // and rarity. If 110 stands against 100, it is called well made.
    auto dps = [&](float addRate, int64_t fixedAdd) { return WeaponStatus::CalculateDPS(info.Level(), info.Rarity, addRate, fixedAdd); };
    const char* make = dps(info.AddRate, info.FixedDPSAdd) > dps(0, 0) ? ", well made" : "";
    return Format("{0}{1}, {2}", ToText(info.Rarity), make, WeaponData::Get(info.WeaponId())->IsRanged ? "hits far" : "hits near");
}
void WeaponEquipmentDetailForm::RefreshUI() {
    auto* row = WeaponData::Get(_formInfo.WeaponId());
    // A weapon without a table row counts as none, and the empty frame is shown.
    if (!row) return ClearForm();
    _frame_Empty->SetActive(false);
    _frame_Exist->SetActive(true);
    auto* config = SO_ConfigData::Instance();
    _weaponForm->SetForm(_formInfo);
    _weaponName->SetText(row->Name);
    _makeText->SetText(MakeOf(_formInfo));
    _gradeImg->SetSprite(config->GetRarityIcon(row->Rarity_Enum));
    _weaponSkillForm->SetForm(row->SkillID_PSV);
    WeaponBonusOptionForm::SetForms(_bonusOptionForms, _formInfo.BonusOptions);
    SetTextDPS(DPS());
    // Equal values stay white and show no arrow; 90 against 100 is lower, 110 is higher.
    bool isLower = DPS()<_compareDps, isHigher = DPS()> _compareDps;
    _dpsValue->SetColor(isLower ? config->Color_PinkNotGood : isHigher ? config->Color_GreenEmphasis : Color::White);
    _dpsArrowDown->SetActive(isLower);
    _dpsArrowUp->SetActive(isHigher);
}
void WeaponEquipmentDetailForm::ClearForm() {
    _frame_Empty->SetActive(true);
    _frame_Exist->SetActive(false);
}

void WeaponEquipmentDetailForm::SetPreviewForm(int level) {
    // Only the DPS is replaced; the level in _formInfo stays. It is worked out anew from the
    // weapon's own additions, so previews do not add up, and the next SetForm ends them.
    _formInfo.DPS = WeaponStatus::CalculateDPS(level, _formInfo.Rarity, _formInfo.AddRate, _formInfo.FixedDPSAdd);
    RefreshUI();
}
void WeaponEquipmentDetailForm::SetTextDPS(int64_t dps) { _dpsValue->SetText(Exrensions::To1000KFormat(dps)); }
void WeaponEquipmentDetailForm::Bump() { _weaponForm->GetObject()->GetComponent<Animator>()->Play("Boing"); }

// ---- A place for a weapon

void WeaponEquipmentSlotForm::Init(std::function<void()> onClickEquip) {
    if (_slotIndex == -1) {
        return Log::Error(
            Format("[WeaponIconForm] 슬롯 값이 지정되지 않았습니다. (SlotIndex={0}, gameObject = {1})", _slotIndex, GetObject()->Name()));
    }
    _onClickEquip = std::move(onClickEquip);
    WeaponSlots::OnChangeMaxSlotCount.Add(this, &WeaponEquipmentSlotForm::UpdateUnlockState);
    PlayerLevel::OnChangeLevel.Add(this, &WeaponEquipmentSlotForm::UpdateUnlockState);
    // Starts out empty, which also draws the lock for the first time.
    SetForm(nullptr, false, 0);
}
void WeaponEquipmentSlotForm::Release() {
    WeaponSlots::OnChangeMaxSlotCount.Remove(this, &WeaponEquipmentSlotForm::UpdateUnlockState);
    PlayerLevel::OnChangeLevel.Remove(this, &WeaponEquipmentSlotForm::UpdateUnlockState);
}

void WeaponEquipmentSlotForm::SetForm(const OwnedWeapon& weapon, bool isSelected, int64_t compareDps) {
    _isEmpty = !weapon;
    if (weapon)
        _weaponForm->SetForm(*weapon);
    else
        _weaponForm->ClearForm();
    // An empty slot takes the compared value as its own, so neither arrow shows.
    int64_t own = weapon ? weapon->DPS() : compareDps;
    GO_ArrowUp->SetActive(own < compareDps);
    GO_ArrowDown->SetActive(own > compareDps);
    GO_Selected->SetActive(isSelected);
    UpdateUnlockState(0);
}

// The number is ignored; it is there because both events pass one. The state is asked from
// WeaponSlots each time, and a slot that waits for a level shows that level instead of the plain
// lock.
void WeaponEquipmentSlotForm::UpdateUnlockState(int32_t) {
    bool isLocked = !WeaponSlots::IsUnlockSlot(_slotIndex);
    bool waitsForLevel = WeaponSlots::IsWaitingForLevel(_slotIndex);
    GO_LockLevelFrame->SetActive(waitsForLevel);
    GO_LockFrame->SetActive(isLocked && !waitsForLevel);
    if (auto* cost = waitsForLevel ? SubWeaponUnlockCostData::Get(_slotIndex) : nullptr)
        TMP_LockLevel->SetText(Format("LV{0}", cost->RequireLevel));
}
void WeaponEquipmentSlotForm::OnButtonEvent(Button* button) {
    WeaponEquipmentSlotForm_Base::OnButtonEvent(button);
    if (BTN_Equip == button && _onClickEquip) _onClickEquip();
}

} // namespace Vantrel
