#pragma once
#include "Game/Common/IViewBase.h"
#include "Game/SaveData/WeaponStatus.h"
#include "Game/Types/OnBoardingTypes.h"
#include "Game/Weapon/WeaponEquipSlotForm.h"
#include "Game/Weapon/WeaponInventoryView.h"
#include "WeaponManagementView_Base.h"

namespace Vantrel {

// The weapon screen: what the hero fights with, and all else that he owns. In equip mode one weapon is lifted out, and the player taps the
// place where it shall go.
class WeaponManagementView : public WeaponManagementView_Base, public IViewBase {
public:
    static void ShowDetails(int32_t uniqueId); // the weapon's own screen; this one is up to date when that closes

    void Init() override;
    void Release() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void OnButtonEvent(Button* button) override;

    bool IsVisible() const { return GetObject()->IsActive(); }
    bool IsEquipMode() const { return _isChangeWeaponMode; }
    void RefreshUI();
    void ShowWeaponEquipMode(const OwnedWeapon& weapon);
    void HideWeaponEquipMode();
    void PlayEquipWeaponFx(int32_t slotIndex);
    void ReservePlayEquipWeaponFX(int32_t slotIndex) { _reservedEquipWeaponFXIndex = slotIndex; } // played when the screen opens next
    void ShowOnboarding() { StartRoutine(Co_ShowOnboarding()); }

private:
    void ShowHero();
    void RefreshEquipBestButton();
    void OnChangeMaxSlotCount(int32_t) { RefreshEquipBestButton(); }
    void UpdateTotalPower(int64_t power);
    void CheckTutoProgressChanged(E_TutoProgress step);
    void EquipBest();
    void EndShake();
    void EndFlight();
    void Listen(bool isOn);
    Routine Co_ShowOnboarding();

    Ref<EquipInfo> _equipInfo;
    Ref<WeaponInventoryView> _inventoryView;
    Ref<WeaponForm> _selectedWeaponForm; // lifted out
    Vector3 _selectFormStartPos;
    Curve _equipCurve;
    double _equipTime = 0.3;
    Quorvel::TweenUtil::Token _shakeToken, _flightToken, _shrinkToken;
    bool _isChangeWeaponMode = false;
    int32_t _reservedEquipWeaponFXIndex = -1;
    CloseListeners _onClose; // of each Show since it was hidden
    FIELDS(WeaponManagementView, WeaponManagementView_Base, _equipInfo, _inventoryView, _selectedWeaponForm, _equipCurve, _equipTime)
};

} // namespace Vantrel
