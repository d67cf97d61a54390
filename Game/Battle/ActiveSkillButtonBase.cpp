/*
 * Turns a joypad-like button into aiming for an active skill. Pointer input goes through
 * PanelJoypad, whose hooks here pass begin, update and finish on to each listener. If the button
 * is disabled in the middle, the listeners get a cancel instead of a finish.
 */
#include "Game/Battle/ActiveSkillButtonBase.h"
#include "Game/UI/InfoToastView.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(ActiveSkillButtonBase)

void ActiveSkillButtonBase::AddListener(ISkillAimAble* listener) {
    // A listener added twice is kept once, so it hears each step once.
    if (std::ranges::find(*_aimAbleListeners, listener) == _aimAbleListeners->end()) _aimAbleListeners->emplace_back(listener);
}
void ActiveSkillButtonBase::RemoveListener(ISkillAimAble* listener) { std::erase(*_aimAbleListeners, listener); }

template<class Call> static void Tell(std::vector<Ref<ISkillAimAble>> listeners, Call call) { // a copy: they may come and go meanwhile
    for (auto& listener : listeners)
        if (listener) call(*listener);
}
static SkillAimingStatus Status(float radian, float factor) {
    SkillAimingStatus status;
    status.Radian = radian;
    status.Factor = factor;
    return status;
}

void ActiveSkillButtonBase::OnPointerDown(const Pointer& pointer) {
    if (!Interactable()) InfoToastView::Refuse("Go back home To Refill.", GetObject()->Position());
    // The press still goes on to the joypad after the refusal.
    PanelJoypad::OnPointerDown(pointer);
}
void ActiveSkillButtonBase::OnDisable() {
    // Clearing the flag as it is read sends the cancel once, and only if input had begun.
    if (!std::exchange(_beginInput, false)) return;
    GoHome();
    Tell(*_aimAbleListeners, [](ISkillAimAble& listener) { listener.CancelSkillAiming(); });
}

void ActiveSkillButtonBase::BeginInput() {
    _beginPoint = _point;
    PanelJoypad::BeginInput();
    GoHome();
}
void ActiveSkillButtonBase::DragInput() {
    // A pull this short gives no usable direction.
    if (FindPull().Length() > 1e-5f) PanelJoypad::DragInput();
}
void ActiveSkillButtonBase::OnBeginInput() {
    Tell(*_aimAbleListeners, [](ISkillAimAble& listener) { listener.BeginSkillAiming({}); });
}
void ActiveSkillButtonBase::OnUpdateMoveFactor(float radian, float factor) {
    Tell(*_aimAbleListeners, [&](ISkillAimAble& listener) { listener.UpdateSkillAiming(Status(radian, factor)); });
}
void ActiveSkillButtonBase::OnFinishMoveFactor(float radian, float factor) {
    Tell(*_aimAbleListeners, [&](ISkillAimAble& listener) { listener.FinishSkillAiming(Status(radian, factor)); });
}

} // namespace Vantrel
