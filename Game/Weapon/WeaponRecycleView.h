#pragma once
#include "Game/Common/IViewBase.h"
#include "Game/Weapon/RefundForms.h"
#include "Game/Weapon/WeaponForm.h"
#include "WeaponRaritySelectForm_Base.h"
#include "WeaponRecycleForm_Base.h"
#include "WeaponRecycleView_Base.h"

namespace Vantrel {

// A weapon that may be given away.
class WeaponRecycleForm : public WeaponRecycleForm_Base {
public:
    Event<WeaponRecycleForm*> OnClick;

    const OwnedWeapon& Status() const { return _status; } // none for a spare card
    bool IsSelect() const { return _isSelect && GetObject()->IsActive(); }
    void SetForm(const OwnedWeapon& weapon, bool isEquipped);
    void ClearForm();
    bool TryClickButton(int selectedCount); // says why not
    void ChangeSelect(bool isSelect);       // only what may be chosen
    void OnButtonEvent(Button*) override { OnClick(this); }

private:
    void SetSelect(bool isSelect);

    Ref<WeaponForm> _weaponForm;
    OwnedWeapon _status;
    bool _isEquipped = false, _isSelect = false;
    FIELDS(WeaponRecycleForm, WeaponRecycleForm_Base, _weaponForm)
};

// Chooses all weapons of a rarity.
class WeaponRaritySelectForm : public WeaponRaritySelectForm_Base {
public:
    Event<WeaponRaritySelectForm*> OnClick;

    E_Rarity Rarity() const { return _rarity; }
    bool IsSelect() const { return GO_Select->IsActive(); }
    void ChangeSelect(bool isSelect) { GO_Select->SetActive(isSelect); }
    void OnButtonEvent(Button*) override { OnClick(this); }

private:
    E_Rarity _rarity{};
    FIELDS(WeaponRaritySelectForm, WeaponRaritySelectForm_Base, _rarity)
};

// Gives weapons away for scrolls and gold: single ones, or all of a rarity. At least one stays. {unique id} chooses one from the start.
class WeaponRecycleView : public WeaponRecycleView_Base, public IViewBase {
public:
    enum class OnBoardingType { NONE, SELECT, RECYCLE }; // what the tutorial's arrow points at

    void Init() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void OnButtonEvent(Button* button) override;

private:
    void FillForms();
    void OnClickWeapon(WeaponRecycleForm* form);
    void OnClickRarity(WeaponRaritySelectForm* toggle);
    std::vector<WeaponRecycleForm*> Selected() const;
    void RefreshCosts();
    void Recycle();
    void SetOnboarding(OnBoardingType type);
    Routine Co_ShowOnboarding();

    Ref<ScrollRect> _weaponSrollView, _costScrollView;
    std::vector<Ref<WeaponRaritySelectForm>> _raritySelectForms;
    std::vector<Ref<WeaponRecycleForm>> _weaponForms; // never fewer
    RefundForms _costForms;
    OnBoardingType _onboardingType = OnBoardingType::NONE;
    CloseListeners _onClose;
    FIELDS(WeaponRecycleView, WeaponRecycleView_Base, _weaponSrollView, _costScrollView, _raritySelectForms)
};

} // namespace Vantrel
