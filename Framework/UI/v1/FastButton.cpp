/*
 * Turns an accepted press into a click; a refused press does not restart the half-second wait.
 */
#include "Framework/UI/v1/FastButton.h"
#include "Engine/Core/Time.h"

using namespace Engine;

namespace Quorvel {

COMPONENT(FastButton)

void FastButton::OnPointerDown(const Pointer& pointer) {
    Button::OnPointerDown(pointer);
    if (!CanInteract() || Time::RealNow() - sec < 0.5) return;
    sec = Time::RealNow();
    Click();
}

} // namespace Quorvel
