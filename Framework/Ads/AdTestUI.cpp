/*
 * Runs a small screen for trying adverts by hand. A press on an advert button is logged first and
 * then passed to AdManager; interstitials and rewarded videos add another line when their result
 * comes. Create puts up a single copy and keeps it in _it, through which the static AppendLog
 * finds the log, or drops the text once the screen is closed.
 */
#include "Framework/Ads/AdTestUI.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Scene.h"
#include "Engine/Resources/Template.h"
#include "Engine/Text/Format.h"
#include "Framework/Ads/AdManager.h"

namespace Quorvel {

COMPONENT(AdTestUI)

void AdTestUI::Create() {
    if (_it) return;
    auto* original = Resources::Load<AdTestUI>("AdTestUI");
    if (!original) return;
    _it = Copy(original);
    Scene::Keep(_it->GetObject());
}
void AdTestUI::OnClose() {
    // Cleared first, so that results told from now on find no screen, and Create can open a new
    // one.
    _it = nullptr;
    Destroy(GetObject());
}
void AdTestUI::AppendLog(const std::string& text) {
    if (_it) _it->TMP_Log->SetText(_it->TMP_Log->GetText() + "\n" + text);
}

void AdTestUI::OnClearLog() { TMP_Log->SetText({}); }

void AdTestUI::OnShowBanner() {
    AppendLog("AdManager.ShowBanner");
    AdManager::Enable ? AdManager::ShowBanner() : AppendLog("AdManager is disabled");
}
void AdTestUI::OnHideBanner() {
    AppendLog("AdManager.HideBanner");
    AdManager::HideBanner();
}
void AdTestUI::OnShowInterstitial() {
    AppendLog("AdManager.ShowInterstitial");
    if (!AdManager::Enable) return AppendLog("AdManager is disabled");
    // Asked beforehand, so the wait for loading that the call below allows is normally not needed.
    if (!AdManager::IsInterstitialReady()) return AppendLog("Interstitial is not ready");
    AdManager::ShowInterstitial([](bool isShown) { AppendLog(Format("AdManager.ShowInterstitial.onComplete : {0}", isShown)); }, "", true);
}
void AdTestUI::OnShowRewardVideo() {
    AppendLog("AdManager.ShowRewardedVideo");
    if (!AdManager::Enable) return AppendLog("AdManager is disabled");
    if (!AdManager::IsRewardedAdReady()) return AppendLog("RewardedVideo is not ready");
    AdManager::ShowRewardedVideo([](AdCode code) { AppendLog(Format("AdManager.ShowRewardedVideo.onComplete : {0}", code)); }, "", true, 5);
}

void AdTestUI::OnButtonEvent(Button* button) {
    AdTestUI_Base::OnButtonEvent(button);
    if (button == BTN_ShowBanner) OnShowBanner();
    if (button == BTN_HideBanner) OnHideBanner();
    if (button == BTN_ShowInterstitial) OnShowInterstitial();
    if (button == BTN_ShowRewardVideo) OnShowRewardVideo();
    if (button == BTN_ClearLog) OnClearLog();
    // Last, because it destroys the screen whose buttons the lines above compare.
    if (button == BTN_Close) OnClose();
}

} // namespace Quorvel
