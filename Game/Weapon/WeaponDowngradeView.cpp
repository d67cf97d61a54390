/*
 * Asks for confirmation before a weapon goes back to level 1, showing it as it is beside how it
 * would be, with the refund below. _status holds the weapon while the view is open; Hide clears it
 * and then tells the caller, who redraws.
 */
#include "Game/Weapon/WeaponDowngradeView.h"
#include "Engine/Canvas/Widgets.h"
#include "Game/Battle/TotalPowerToastView.h"
#include "Game/Common/SoundManager.h"
#include "Game/Weapon/WeaponForge.h"

namespace Vantrel {

COMPONENT(WeaponDowngradeView)

void WeaponDowngradeView::Init() {
    GetObject()->SetActive(false);
    _costForms.Init(_costScrollView.Get());
}

void WeaponDowngradeView::Show(std::function<void()> onClose, const Args& datas) {
    auto weapon = datas.empty() ? nullptr : datas[0].As<OwnedWeapon>();
    if (!weapon) return;
    _status = weapon;
    _onClose = std::move(onClose);
    _curWeaponform->SetForm(*weapon);
    _downgradeWeaponForm->SetForm(*weapon);
    // The same weapon fills both cards; only the level shown on the second is forced.
    _downgradeWeaponForm->ForceSetLevel(1);
    GetObject()->SetActive(true);
    TMP_Empty->GetObject()->SetActive(!_costForms.Show(WeaponForge::GetRequireTotalLevelCosts(weapon->Level)));
    SoundManager::PlaySfx("UI_Open");
}
void WeaponDowngradeView::Hide() {
    GetObject()->SetActive(false);
    _status = nullptr;
    _onClose();
}

void WeaponDowngradeView::OnButtonEvent(Button* button) {
    WeaponDowngradeView_Base::OnButtonEvent(button);
    // The downgrade comes before Hide, which clears _status. Other buttons than these three leave
    // the view open.
    if (BTN_Downgrade == button && _status) {
        WeaponForge::Refunds refunds;
        TotalPowerToastView::ShowLower([&] { return WeaponForge::DowngradeWeapon(_status->UniqueId, refunds); });
    } else if (BTN_BgBlack != button && BTN_Close != button)
        return;
    Hide();
    SoundManager::PlaySfx("UI_Click_Switch");
}

} // namespace Vantrel
