#pragma once
#include "Game/SaveData/WeaponStatus.h"
#include "Game/Weapon/WeaponForms.h"
#include "WeaponEquipmentDetailForm_Base.h"
#include "WeaponEquipmentSlotForm_Base.h"

namespace Vantrel {

// One side of a comparison between two weapons.
class WeaponEquipmentDetailForm : public WeaponEquipmentDetailForm_Base {
public:
    int64_t DPS() const { return _formInfo.DPS; }
    int Level() const { return _formInfo.Level(); }

    void SetForm(const WeaponFormInfo& info, int64_t compareDps);
    void RefreshUI();
    void ClearForm();
    void SetPreviewForm(int level); // with the damage that it would do at that level
    void SetTextDPS(int64_t dps);
    void SetTextLevel(int level) { _weaponForm->ForceSetLevel(level); }
    void HideFormLevel() { _weaponForm->HideLevelFrame(); }
    Vector3 GetWeaponFormPos() const { return _weaponForm->GetObject()->Position(); }
    Vector2 GetWeaponIconSize() const { return _weaponForm->GetIconSize(); }
    void Bump(); // something has arrived at its card

private:
    Ref<SceneObject> _frame_Empty, _frame_Exist;
    Ref<WeaponForm> _weaponForm;
    Ref<Text> _weaponName, _makeText, _dpsValue;
    Ref<Image> _gradeImg;
    Ref<SceneObject> _dpsArrowUp, _dpsArrowDown;
    Ref<WeaponSkillForm> _weaponSkillForm;
    std::vector<Ref<WeaponBonusOptionForm>> _bonusOptionForms;
    WeaponFormInfo _formInfo;
    int64_t _compareDps = 0;
    FIELDS(WeaponEquipmentDetailForm, WeaponEquipmentDetailForm_Base, _frame_Empty, _frame_Exist, _weaponForm, _weaponName, _makeText,
           _dpsValue, _gradeImg, _dpsArrowUp, _dpsArrowDown, _weaponSkillForm, _bonusOptionForms)
};

// A place that a new weapon could take.
class WeaponEquipmentSlotForm : public WeaponEquipmentSlotForm_Base {
public:
    int32_t SlotIndex() const { return _slotIndex; }
    bool IsEmpty() const { return _isEmpty; }

    void Init(std::function<void()> onClickEquip);
    void Release();
    void SetForm(const OwnedWeapon& weapon, bool isSelected, int64_t compareDps); // its arrow tells whether the other one is better
    void OnButtonEvent(Button* button) override;

private:
    void UpdateUnlockState(int32_t);

    int32_t _slotIndex = -1;
    Ref<WeaponForm> _weaponForm;
    bool _isEmpty = true;
    std::function<void()> _onClickEquip;
    FIELDS(WeaponEquipmentSlotForm, WeaponEquipmentSlotForm_Base, _slotIndex, _weaponForm)
};

} // namespace Vantrel
