#pragma once
#include "Framework/UI/Currency/CurrencyEffector.h"
#include "Game/Common/GameTimer.h"
#include "Game/Common/IViewBase.h"
#include "Game/SaveData/WeaponStatus.h"
#include "Game/UI/SwitchToggle.h"
#include "Game/Weapon/WeaponEquipmentForms.h"
#include "Game/Weapon/WeaponSlots.h"
#include "WeaponEquipmentView_Base.h"
#include "WeaponGachaSellPopup_Base.h"

namespace Vantrel {

// A gained weapon beside a worn one: the player puts it into a place of his equipment, or into the bag. Whoever replaces a weapon takes
// over its levels, and the popup then asks what becomes of the other one. Shown with the OwnedWeapon.
class WeaponEquipmentView : public WeaponEquipmentView_Base, public IViewBase {
public:
    enum class OnBoardingType { NONE, EQUIP_GUIDE, STORE_GUIDE }; // what the tutorial's arrow points at

    // What every gain leads to: a new kind of weapon is introduced, then this popup opens, or onPutAway is called for one that is no better
    // than what the hero wears.
    static void Offer(const OwnedWeapon& weapon, std::function<void()> onClose, std::function<void()> onPutAway);

    void Init() override;
    void Release() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void OnButtonEvent(Button* button) override;
    void Update() override;

    bool IsVisible() const { return GetObject()->IsActive(); }
    Vector3 GetWeaponFormPos() const { return _gainWeaponDetailForm->GetWeaponFormPos(); }
    Vector2 GetWeaponIconSize() const { return _gainWeaponDetailForm->GetWeaponIconSize(); }
    int32_t CurSlotIndex() const { return _curSlotIndex; }

private:
    static int32_t GetMinDpsSlotIndex();
    static bool IsFirstGacha();
    OwnedWeapon SelectedWeapon() const { return WeaponSlots::GetWeaponStatusAtSlotIndex(_curSlotIndex); }
    int32_t LevelInPlaceOf(const OwnedWeapon& worn) const; // the gained one takes over a higher level, as far as it can hold it
    bool TakesLevels() const { return LevelInPlaceOf(SelectedWeapon()) > _gainWeaponInfo.Level(); }
    void SelectEquipSlot(int32_t slotIndex); // goes round at the ends
    void RefreshUI();
    void RefreshEquipSlots();
    void RefreshDetailForms();
    void ToggleBetterWeaponCompare(bool isOn);

    void OnClickEquip();
    void ExecuteEquip();
    void OnClickStore();
    void OnShowMaintaintimer();
    void ShowOnboardingArrow(OnBoardingType type);
    bool IsBetterHere() const; // than the one in the selected place
    void AllowButtons();       // only what the tutorial points at, if it does; the better choice shines

    Routine AppearFx();
    Routine EquipFx(bool withLevels);
    Routine ExchangeWeaponLevelFx(int32_t level);
    Routine ChangeDpsFx();
    Routine CargoFx();
    void OnCostArrives();

    std::vector<Ref<WeaponEquipmentSlotForm>> _weaponIconForms; // by slot
    Ref<Image> _arrowEquip, _weaponAppearFX, _equipGround, _storeGround;
    Ref<Text> _storeLabel;
    Ref<WeaponEquipmentDetailForm> _curEquipDetailForm, _gainWeaponDetailForm;
    Ref<SceneObject> _upgradeLevelObj;
    Ref<UIFrag_Level> _txtNewWeaponLevel, _txtEquipWeaponLevel;
    Ref<SwitchToggle> _switchToggle_BetterWeapon;
    Ref<Animator> _animator, _storeAnim;
    Ref<Quorvel::CurrencyEffector> _currencyFx;
    Ref<WeaponForm> _formFx;
    float _intervalCostDrainTime = 0.1f, _dpsAnimTime = 0.5f, _maintainTime = 0.5f;

    int32_t _curSlotIndex = 0;
    WeaponFormInfo _equipWeaponInfo, _gainWeaponInfo; // after a change the second one is the weapon that was replaced
    GameTimer _showMaintaintimer;
    bool _canInput = false;
    OnBoardingType _onboardingType = OnBoardingType::NONE;
    RoutineHandle _appearAnimCor, _equipCor, _cargoCor;
    float _lastDrainCostTime = 0;
    bool _hasCostArrived = false;
    CloseListeners _onClose;
    FIELDS(WeaponEquipmentView, WeaponEquipmentView_Base, _weaponIconForms, _arrowEquip, _weaponAppearFX, _curEquipDetailForm,
           _gainWeaponDetailForm, _upgradeLevelObj, _txtNewWeaponLevel, _txtEquipWeaponLevel, _switchToggle_BetterWeapon, _animator,
           _storeAnim, _currencyFx, _formFx, _equipGround, _storeGround, _storeLabel, _intervalCostDrainTime, _dpsAnimTime, _maintainTime)
};

// Warns before a weapon takes over more levels than it can hold. Its callbacks are set first, then it is shown.
class WeaponGachaSellPopup : public WeaponGachaSellPopup_Base, public IViewBase {
public:
    void SetFinishEvent(std::function<void()> onConfirm, std::function<void()> onCancel);

    void Init() override { Hide(); }
    void Show(std::function<void()> onClose, const Args& datas) override { GetObject()->SetActive(true); }
    void Hide() override { GetObject()->SetActive(false); }
    void OnButtonEvent(Button* button) override;

private:
    std::function<void()> _onConfirm, _onCancel;
};

} // namespace Vantrel
