/*
 * Passes a toggle's changes on to its own listeners and redraws the knob and the objects of each
 * state. It hears the toggle from OnEnable or the first SetIsOn until it is disabled.
 */
#include "Game/UI/SwitchToggle.h"

namespace Vantrel {

COMPONENT(SwitchToggle)

void SwitchToggle::Listen() {
    // The flag is set as it is read, so OnEnable and SetIsOn can both come here and the handler is
    // still added once.
    if (!std::exchange(_isListening, true)) _toggle->OnValueChanged.Add(this, &SwitchToggle::ChangeValue);
}
void SwitchToggle::OnDisable() {
    if (std::exchange(_isListening, false)) _toggle->OnValueChanged.Remove(this, &SwitchToggle::ChangeValue);
}

void SwitchToggle::SetIsOn(bool isOn) {
    Listen();
    _toggle->SetOn(isOn);
    Redraw(isOn);
}
void SwitchToggle::ChangeValue(bool isOn) {
    Redraw(isOn);
    _onValueChanged(isOn);
}
void SwitchToggle::Redraw(bool isOn) {
    if (_TF_switch) _TF_switch->SetLocalPosition(isOn ? _switchPos_On : _switchPos_Off);
    for (auto& object : _on_ShowingObjects)
        if (object) object->SetActive(isOn);
    for (auto& object : _off_ShowingObjects)
        if (object) object->SetActive(!isOn);
}

} // namespace Vantrel
