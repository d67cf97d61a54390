/*
 * Declares the settings popup, whose switches pass changes on to the account while its labels
 * follow the account's events.
 */
#pragma once
#include "Game/Common/IViewBase.h"
#include "Game/UI/SwitchToggle.h"
#include "OptionView_Base.h"

namespace Vantrel {

// The player's settings.
class OptionView : public PopupOf<OptionView_Base> {
public:
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void OnButtonEvent(Button* button) override;

private:
    // Attaches or removes the switch and account listeners together; calls with true and false
    // must stay paired.
    void Listen(bool isOn);
    void SwitchSound(bool isOn);
    void SwitchHaptic(bool isOn);
    void SwitchBetterWeaponCompare(bool isOn);
    // Called by hand on showing and afterwards by the account's event.
    void WriteSound(bool isOn) { TMP_SoundOn->SetText(isOn ? "SOUND ON" : "SOUND OFF"); }
    void WriteHaptic(bool isOn) { TMP_HapticOn->SetText(isOn ? "HAPTIC ON" : "HAPTIC OFF"); }

    Ref<SwitchToggle> _switchToggle_Sound, _switchToggle_Haptic, _switchToggle_BetterWeapon;
    FIELDS(OptionView, OptionView_Base, _switchToggle_Sound, _switchToggle_Haptic, _switchToggle_BetterWeapon)
};

} // namespace Vantrel
