/*
 * Shows the current video offer on a button, reading it from the RewardInst that IngameRVManager
 * keeps. Show fills in icon and amount once, while Update follows the remaining time frame by
 * frame. A press asks the manager for the video and adds the goods to the purse only on success.
 */
#include "Game/IngameRV/IngameRVView.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/ViewManager.h"
#include "Game/IngameRV/IngameRVManager.h"
#include "Game/Types/Gain.h"
#include "Game/UserCurrency/Purse.h"

namespace Vantrel {

COMPONENT(IngameRVView)

void IngameRVView::Show(std::function<void()>, const Args&) {
    // A hide still waiting for its animation would otherwise switch the button off again while it
    // appears.
    _coHide.Stop();
    GetObject()->SetActive(true);
    _animator->Play("Appear");
    const RewardInst& reward = IngameRVManager::Instance().Reward();
    IMG_Icon->SetSprite(CacheResourceManager::Instance().GetCurrencyPackageIcon(reward.RewardCurrencyType()));
    TMP_Price->SetText(Exrensions::To1000KFormat(reward.RewardCurrenctAmount()));
    Update();
}
void IngameRVView::Hide() {
    // With no animation to be seen there is nothing to wait for, so the object goes off at once.
    if (!GetObject()->IsActiveInHierarchy()) return GetObject()->SetActive(false);
    _animator->Play("Disappear");
    _coHide.Stop();
    _coHide = StartRoutine(Co_Hide());
}
Routine IngameRVView::Co_Hide() {
    do co_await NextFrame();
    while (!_animator->HasEnded("Disappear"));
    GetObject()->SetActive(false);
}
void IngameRVView::Update() {
    constexpr float Fade = 0.15f;
    // The step is the frame's share of Fade, so a full change takes 0.15 s: a frame of 0.03 s
    // moves alpha by 0.2.
    _group->SetAlpha(MoveTowards(_group->Alpha(), ViewManager::IsScreenOpen() ? 0.f : 1.f, Time::DeltaTime() / Fade));
    const RewardInst& reward = IngameRVManager::Instance().Reward();
    if (!reward.IsActive()) return;
    _progressView->SetProgress(reward.ActiveElapsedPercent());
    // The cast drops the fraction: of 30 s with 12.4 s gone, 17.6 are left and it reads 17s.
    _progressView->SetText(Format("{0}s", int(reward.ActiveDuration() - reward.ActiveElapsed())));
    bool isLate = reward.ActiveElapsedPercent() > _redLimit;
    _progressView->SetBarColor(isLate ? Color{1, 0.35f, 0.37f, 1} : Color{1, 0.69f, 0.18f, 1});
    _iconAnimator->SetSpeed(isLate ? 3.f : 1.f);
}
void IngameRVView::OnButtonEvent(Button* button) {
    IngameRVView_Base::OnButtonEvent(button);
    if (BTN_Button != button) return;
    const RewardInst& reward = IngameRVManager::Instance().Reward();
    // Type, amount and place are copied now, because the lambda runs after the video, when the
    // offer may have changed.
    E_StackableItemType type = reward.RewardCurrencyType();
    int64_t amount = reward.RewardCurrenctAmount();
    Vector3 from = IMG_Icon->GetObject()->Position();
    IngameRVManager::PlayButtonRV([=] { Purse::AddStackableItem(type, amount, {.from = from}); });
}

} // namespace Vantrel
