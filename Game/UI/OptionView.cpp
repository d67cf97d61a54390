/*
 * Lets the player switch sound, haptics and the better-weapon comparison. A switch writes its
 * value to AccountManager, and the sound and haptic labels are rewritten from AccountManager's own
 * events, not from the switches. The listeners are attached while the popup is shown and removed
 * when it hides.
 */
#include "Game/UI/OptionView.h"
#include "Engine/Canvas/Widgets.h"
#include "Game/Common/AccountManager.h"
#include "Game/Common/SoundManager.h"

namespace Vantrel {

COMPONENT(OptionView)

void OptionView::Show(std::function<void()> onClose, const Args& datas) {
    // Showing it again while open would otherwise attach the listeners a second time.
    if (GetObject()->IsActive()) Listen(false);
    PopupOf::Show(std::move(onClose), datas);
    // The switches take the saved values before Listen(true), so setting them here is not taken
    // for the player's own choice and saved back.
    _switchToggle_Sound->SetIsOn(AccountManager::IsSoundOn());
    _switchToggle_Haptic->SetIsOn(AccountManager::IsHapticOn());
    _switchToggle_BetterWeapon->SetIsOn(AccountManager::IsBetterCompareOn());
    // No event has reached the labels yet, so they are written once by hand.
    WriteSound(_switchToggle_Sound->isOn());
    WriteHaptic(_switchToggle_Haptic->isOn());
    Listen(true);
    SoundManager::PlaySfx("UI_Open", 1, 1, 0);
}
void OptionView::Hide() {
    PopupOf::Hide();
    Listen(false);
    SoundManager::PlaySfx("UI_Close", 1, 1, 0);
}

void OptionView::Listen(bool isOn) {
    if (isOn) {
        _switchToggle_Sound->AddListener(this, &OptionView::SwitchSound);
        _switchToggle_Haptic->AddListener(this, &OptionView::SwitchHaptic);
        _switchToggle_BetterWeapon->AddListener(this, &OptionView::SwitchBetterWeaponCompare);
    } else {
        _switchToggle_Sound->RemoveListener(this, &OptionView::SwitchSound);
        _switchToggle_Haptic->RemoveListener(this, &OptionView::SwitchHaptic);
        _switchToggle_BetterWeapon->RemoveListener(this, &OptionView::SwitchBetterWeaponCompare);
    }
    // The better-weapon switch has no label here and so needs no such event.
    AccountManager::OnToggleSound.Listen(isOn, this, &OptionView::WriteSound);
    AccountManager::OnToggleHaptic.Listen(isOn, this, &OptionView::WriteHaptic);
}
void OptionView::SwitchSound(bool isOn) { AccountManager::SetSoundOn(isOn); }
void OptionView::SwitchHaptic(bool isOn) { AccountManager::SetHapticOn(isOn); }
void OptionView::SwitchBetterWeaponCompare(bool isOn) { AccountManager::SetBetterWeaponCompareOn(isOn); }

void OptionView::OnButtonEvent(Button* button) {
    OptionView_Base::OnButtonEvent(button);
    if (BTN_Close == button || BTN_BgBlack == button) Hide();
}

} // namespace Vantrel
