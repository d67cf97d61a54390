/*
 * Turns two quick taps on a button into opening the shared cheat panel, and switches its own
 * object off outside development builds. OnButtonEvent passes each tap to Show, which does the
 * timing.
 */
#include "Game/Cheat/CheatView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Time.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Game/Cheat/CheatLoader.h"

namespace Vantrel::Cheat {

COMPONENT(CheatView)

void CheatView::Init() { GetObject()->SetActive(BuildSetting::IS_DEV()); }

void CheatView::Show(std::function<void()>, const Args&) {
    if (!BuildSetting::IS_DEV()) return;
    // After a first tap at 10.0, one at 10.4 opens the panel, while one at 10.6 counts as a first
    // tap again.
    if (Time::Now() - _lastTouchOnBtnTime > DOUBLE_TOUCH_INTERVAL)
        _lastTouchOnBtnTime = Time::Now();
    else
        CheatManager::Instance().Show();
}
void CheatView::Hide() {
    if (BuildSetting::IS_DEV()) CheatManager::Instance().Hide();
}

void CheatView::OnButtonEvent(Button* button) {
    CheatView_Base::OnButtonEvent(button);
    if (BTN_CheatOn == button) Show(nullptr, {});
}

} // namespace Vantrel::Cheat
