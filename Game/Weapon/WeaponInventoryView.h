#pragma once
#include "Game/SaveData/WeaponStatus.h"
#include "Game/UserCurrency/WithPrices.h"
#include "Game/Weapon/WeaponOwnForm.h"
#include "WeaponInventoryView_Base.h"

namespace Vantrel {

class CostForm;

class WeaponInventoryScrollRect : public RecycleController<WeaponOwnForm, OwnedWeapon> {};

// The bag on the weapon screen: all weapons, the strongest first, and below them the scrolls that raise their levels.
class WeaponInventoryView : public WithPrices<WeaponInventoryView_Base> {
public:
    static constexpr float ADDITIONAL_HEIGHT = 200; // free below the last line

    void Init();
    void Release();
    void RefreshUI();
    void Show();
    void Hide();
    void ShowEquipMode() { _scrollController->GetObject()->SetActive(false); }
    void HideEquipMode() { _scrollController->GetObject()->SetActive(true); }
    Vector3 GetOnboardingFirstItemPosition() const; // of the strongest weapon that is not worn

private:
    void ShowPrices() override; // the scrolls
    void OnSellWeapon(const OwnedWeapon&) { RefreshUI(); }

    Ref<WeaponInventoryScrollRect> _scrollController;
    Ref<RectTransform> _costFormContainer_recycle;
    Ref<CostForm> _costFormOrigin;
    std::vector<Ref<CostForm>> _costForms_recycle;
    std::vector<OwnedWeapon> _sortWeaponStatuses; // as the list shows them
    Vector2 _listSize;                            // without the scrolls
    bool _isInit = false;
    FIELDS(WeaponInventoryView, WeaponInventoryView_Base, _scrollController, _costFormContainer_recycle, _costFormOrigin)
};

} // namespace Vantrel
