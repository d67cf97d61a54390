/*
 * Two kinds of button for the side menu. A door shows either its lock or its click button and
 * passes taps on both to its owner; the portal polls its cooldown in each frame, shows the time
 * left, and sends the player home when ready.
 */
#include "Game/UI/UIMenuButton.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Time.h"
#include "Engine/Text/Format.h"
#include "Framework/Core/Loader.h"
#include "Game/Battle/Player.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Types/Moment.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/PortalRest.h"

namespace Vantrel {

COMPONENT(UIMenuButton)
COMPONENT(UI_MenuButton_Portal)

void UIMenuButton::Init(std::function<void(Button*)> onClick) {
    // A door starts locked until its owner calls SetIsLock.
    BTN_Lock->GetObject()->SetActive(true);
    for (SceneObject* badge : {GO_New.Get(), GO_IsRecommend.Get(), GO_New_Merge.Get(), GO_Upgradable.Get()}) badge->SetActive(false);
    _onClick = std::move(onClick);
}
void UIMenuButton::SetIsLock(bool isLock) {
    BTN_Lock->GetObject()->SetActive(isLock);
    BTN_Click->GetObject()->SetActive(!isLock);
}
void UIMenuButton::OnButtonEvent(Button* button) {
    UIMenuButton_Base::OnButtonEvent(button);
    if (BTN_Lock == button) button->Refuse();
    // Taps on the lock are passed on too, so that the owner can say what is missing.
    if ((BTN_Click == button || BTN_Lock == button) && _onClick) _onClick(button);
}

void UI_MenuButton_Portal::Init() {
    UpdatePortalEnable();
    if (CargoHold::CheckCargoMaxed() && OnBoardingManager::IsOnboardingFlagExists(E_OnboardingFlag::Feature_HomePortal)) SetVisible(true);
}
void UI_MenuButton_Portal::UpdatePortalEnable() {
    // Remembered so that RefreshUI repaints only when the state flips.
    bool isReady = _isPortalCooltimeReady = PortalRest::IsPortalCooltimeReady();
    _anim->SetBool("IsPortalReady", isReady);
    IMG_BG_On->GetObject()->SetActive(isReady);
    TMP_Return->GetObject()->SetActive(isReady);
    IMG_BG_Off->GetObject()->SetActive(!isReady);
    _progressView->GetObject()->SetActive(!isReady);
}
void UI_MenuButton_Portal::Update() {
    if (Loader::IsDone()) RefreshUI();
}
void UI_MenuButton_Portal::RefreshUI() {
    if (_isPortalCooltimeReady != PortalRest::IsPortalCooltimeReady()) UpdatePortalEnable();
    if (_isPortalCooltimeReady) return;
    int64_t now = Moment::Now(), cooldown = PortalRest::PortalCooltimeTick();
    // Capped, so progress never passes 1.
    int64_t elapsed = std::min(cooldown, now - PortalRest::LastEnterPortalTimeTick());
    int64_t left = std::max<int64_t>(0, PortalRest::NextPortalTimeTick() - now);
    // Whole seconds plus one: 90.5 s left gives 91, shown as "1m 31s"; 59.5 s gives 60, where the
    // seconds part is left out.
    int64_t seconds = left / Time::TicksPerSecond + 1; // never 0 while it rests
    // A cooldown of 0 counts as full instead of dividing by it.
    _progressView->SetProgress(cooldown > 0 ? float(double(elapsed) / double(cooldown)) : 1);
    _progressView->SetText((seconds >= 60 ? Format("{0:#}m ", seconds / 60) : "") + (seconds % 60 ? Format("{0:#}s", seconds % 60) : ""));
}
void UI_MenuButton_Portal::OnButtonEvent(Button* button) {
    UI_MenuButton_Portal_Base::OnButtonEvent(button);
    if (BTN_Touch != button) return;
    // Being ready isn't enough; the player's state must also allow the shortcut.
    if (!_isPortalCooltimeReady || !Player::Instance()->IsShortCutUsable()) return button->Refuse();
    Player::Instance()->EnterHomePortal();
    SetVisible(false);
}

} // namespace Vantrel
