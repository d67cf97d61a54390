#pragma once
#include "Engine/Canvas/ScrollRect.h"
#include "Game/Common/IViewBase.h"
#include "Game/ProgressView/ProgressView.h"
#include "Game/SaveData/WeaponStatus.h"
#include "Game/UserCurrency/WithPrices.h"
#include "Game/Weapon/WeaponForms.h"
#include "WeaponDetailView_Base.h"

namespace Vantrel {

// The weapon itself on its screen: card, damage, level and bonuses.
class WeaponDetailForm : public BehaviourBase {
public:
    using Needs = RectTransform;
    void SetData(const WeaponFormInfo& info);
    void ShowLevelUpFX();
    void HideLevelUpFX() { _FX_LevelUp->SetActive(false); }

private:
    Ref<WeaponForm> _weaponForm;
    Ref<Text> _dpsValue, _reach;
    Ref<Halvet::ProgressView> _progressView;
    Ref<SceneObject> _FX_LevelUp, _bonusOptionsTitle, _bonusOptionsParent;
    std::vector<Ref<WeaponBonusOptionForm>> _bonusOptionForms;
    FIELDS(WeaponDetailForm, void, _weaponForm, _dpsValue, _reach, _progressView, _FX_LevelUp, _bonusOptionsTitle, _bonusOptionsParent,
           _bonusOptionForms)
};

// One owned weapon: what it can do, what its next level costs, and whether it is worn. {OwnedWeapon, is main, is worn}
class WeaponDetailView : public WithPrices<WeaponDetailView_Base>, public IViewBase {
public:
    static constexpr const char *EQUIP_TEXT = "EQUIP", *UNEQUIP_TEXT = "UNEQUIP";

    void Init() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void OnButtonEvent(Button* button) override;

    void Refresh(); // from the weapons
    void RefreshUI();
    void ShowOnboarding() { StartRoutine(Co_ShowOnboarding()); }

private:
    void CreateLevelBonusGroup();
    void ShowSkill();
    void ShowPrices() override;
    void ShowButtons();
    void EquipOrUnequip();
    void UpgradeWeapon();
    void UpgradeMaxWeapon();
    void ShowDowngradeView();
    void SellWeapon();
    void MergeWeapon();
    void Refuse(const std::string& reason, SceneObject* place) const;
    Routine Co_ShowOnboarding();

    Ref<WeaponDetailForm> _detailForm;
    Ref<WeaponSkillForm> _skillForm;
    Ref<ScrollRect> _levelBonusScrollView;
    WeaponFormInfo _formInfo;
    const WeaponData* _weaponData = nullptr;
    bool _isMainWeapon = false, _isEquipped = false;
    bool _isClickedUpgrade = false; // since it was shown; opens the button for all levels at once
    std::vector<Ref<UIWeaponLevelBonusForm>> _levelBonusFormList;
    CloseListeners _onClose; // of each Show since it was hidden
    FIELDS(WeaponDetailView, WeaponDetailView_Base, _detailForm, _skillForm, _levelBonusScrollView)
};

} // namespace Vantrel
