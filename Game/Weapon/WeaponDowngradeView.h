#pragma once
#include "Game/Common/IViewBase.h"
#include "Game/SaveData/WeaponStatus.h"
#include "Game/Weapon/RefundForms.h"
#include "Game/Weapon/WeaponForm.h"
#include "WeaponDowngradeView_Base.h"

namespace Vantrel {

// Asks whether a weapon shall go back to level 1 for all that its levels have cost. Shown with the OwnedWeapon.
class WeaponDowngradeView : public WeaponDowngradeView_Base, public IViewBase {
public:
    void Init() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void OnButtonEvent(Button* button) override;

private:
    Ref<WeaponForm> _curWeaponform, _downgradeWeaponForm;
    Ref<ScrollRect> _costScrollView;
    RefundForms _costForms;
    OwnedWeapon _status;
    CloseListeners _onClose;
    FIELDS(WeaponDowngradeView, WeaponDowngradeView_Base, _curWeaponform, _downgradeWeaponForm, _costScrollView)
};

} // namespace Vantrel
