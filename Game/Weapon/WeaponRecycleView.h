#pragma once
#include "Engine/Core/PerRun.h"
#include "Game/Common/IViewBase.h"
#include "Game/SaveData/WeaponStatus.h"
#include "Game/UI/RecycleController.h"
#include "Game/Weapon/RefundForms.h"
#include "Game/Weapon/WeaponForm.h"
#include "WeaponRaritySelectForm_Base.h"
#include "WeaponRecycleForm_Base.h"
#include "WeaponRecycleView_Base.h"

namespace Vantrel {

// A line of the recycle list.
struct WeaponRecycleFormData {
    OwnedWeapon Status;
    bool IsEquipped = false, IsSelect = false;
    bool CanSelect() const { return !IsEquipped && !Status->IsLock && Status->Level == 1; }
};

// A weapon that may be given away. Which ones are chosen is the screen's to know.
class WeaponRecycleForm : public WeaponRecycleForm_Base, public IRecycleItemView<WeaponRecycleFormData> {
public:
    static inline RunEvent<WeaponRecycleForm*> OnClick; // of every one

    const OwnedWeapon& Status() const { return _status; }
    RectTransform* RectTfm() override { return GetRectTransform(); }
    float Width() const override { return GetRectTransform()->Width(); }
    float Height() const override { return GetRectTransform()->Height(); }
    void SetData(const WeaponRecycleFormData& data) override;
    void Refuse(const char* reason) const;
    void OnButtonEvent(Button*) override { OnClick(this); }

private:
    Ref<WeaponForm> _weaponForm;
    OwnedWeapon _status;
    FIELDS(WeaponRecycleForm, WeaponRecycleForm_Base, _weaponForm)
};

class WeaponRecycleScrollRect : public RecycleController<WeaponRecycleForm, WeaponRecycleFormData> {};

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
    void Release() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void OnButtonEvent(Button* button) override;

private:
    void CollectWeapons();
    void OnClickWeapon(WeaponRecycleForm* form);
    void Choose(int32_t uniqueId); // or not any more; says why not
    void OnClickRarity(WeaponRaritySelectForm* toggle);
    std::vector<OwnedWeapon> Selected() const;
    void RefreshUI();
    void RefreshCosts();
    void Recycle();
    void SetOnboarding(OnBoardingType type);
    Routine Co_ShowOnboarding();

    Ref<WeaponRecycleScrollRect> _weaponSrollView;
    Ref<ScrollRect> _costScrollView;
    std::vector<Ref<WeaponRaritySelectForm>> _raritySelectForms;
    std::vector<WeaponRecycleFormData> _weapons;
    RefundForms _costForms;
    OnBoardingType _onboardingType = OnBoardingType::NONE;
    CloseListeners _onClose;
    FIELDS(WeaponRecycleView, WeaponRecycleView_Base, _weaponSrollView, _costScrollView, _raritySelectForms)
};

} // namespace Vantrel
