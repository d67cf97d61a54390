/*
 * Hooks one button's click to the system browser; an empty address, or a call that names another
 * button, is ignored.
 */
#include "Framework/UI/v2/SimpleOpenURLBtn.h"
#include "Engine/Platform/Device.h"

using namespace Engine;

namespace Quorvel {

COMPONENT(SimpleOpenURLBtn)

void SimpleOpenURLBtn::OnCreate() {
    if (_button) _button->OnClick.Add(this, &SimpleOpenURLBtn::OnClickButton_OpenUrlEvent);
}
void SimpleOpenURLBtn::OnClickButton_OpenUrlEvent(Button* button) {
    if (button && _button == button && !_url.empty()) Device::OpenBrowser(_url);
}

} // namespace Quorvel
