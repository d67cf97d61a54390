#pragma once
#include "Framework/Util/Animation/TweenUtil.h"
#include "Game/SaveData/WeaponStatus.h"
#include "Game/Weapon/WeaponForm.h"
#include "WeaponEquipSlotForm_Base.h"

namespace Vantrel {

// One place of the hero's equipment on the weapon screen. It sells itself when it is the next to be had, and while the player looks for a
// place for a weapon, it shakes and says whether that would be better than its own.
class WeaponEquipSlotForm : public WeaponEquipSlotForm_Base {
public:
    static constexpr Vector3 SHAKE_EULER_RANGE{0, 0, 2};

    int32_t SlotIndex() const { return _slotIndex; }

    void Init();
    void Release();
    void Refresh(); // from the weapons
    void RefreshEmpty();
    void ShowEquipMode(const OwnedWeapon& weapon);
    void HideEquipMode();
    void ShakeStop();
    void ClickEquip(); // shows its weapon, or takes the one that looks for a place
    void OnButtonEvent(Button* button) override;

private:
    void RefreshEquip();
    void RefreshLockInfo();
    void UpdateCostText();
    std::string WhyLocked() const;
    void OnChangeCount(int32_t) { RefreshLockInfo(); } // of the slots, or of the player's level
    void BuySlot();

    int32_t _slotIndex = -1;
    Ref<WeaponForm> _weaponForm;
    Ref<Animator> _upgradeAnim;
    WeaponFormInfo _formInfo;
    OwnedWeapon _compareWeaponStatus; // in search of a place
    Quorvel::TweenUtil::Token _shakeToken;
    FIELDS(WeaponEquipSlotForm, WeaponEquipSlotForm_Base, _slotIndex, _weaponForm, _upgradeAnim)
};

// All six places.
class EquipInfo : public BehaviourBase {
public:
    void Init();
    void Release();
    void RefreshUI();
    void ShowEquipMode(const OwnedWeapon& weapon);
    void HideEquipMode();
    void ShakeStop();
    void Bump(int32_t slotIndex); // something has landed there
    void ShowEmptySlot(int32_t slotIndex) { _weaponForms[size_t(slotIndex)]->RefreshEmpty(); }
    Vector3 GetWeaponFormPosition(int32_t slotIndex) const { return _weaponForms[size_t(slotIndex)]->GetObject()->Position(); }

private:
    std::vector<Ref<WeaponEquipSlotForm>> _weaponForms; // by slot
    FIELDS(EquipInfo, void, _weaponForms)
};

} // namespace Vantrel
