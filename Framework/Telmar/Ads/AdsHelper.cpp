/*
 * Stands between the game and AdManager for both kinds of advert. An interstitial's callback is
 * parked in a static member, from which either the manager's answer or a time-out takes it through
 * Finish. A rewarded video hands its callback straight to the manager's answer and turns the
 * resulting code into true or false.
 */
#include "Framework/Telmar/Ads/AdsHelper.h"
#include "Engine/Platform/Files.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Text/Format.h"
#include "Framework/Ads/AdManager.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Framework/Core/App.h"
#include "Framework/Core/User.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"

namespace Quorvel::Telmar::Ads {

// The stored switch counts in development builds only; elsewhere a value of 1 has no effect.
static bool IsSkipped(const char* key) { return BuildSetting::IS_DEV() && Preferences::GetInt(key) == 1; }

// ---- Between two moments of the game

static LogClassPrinter& InterstitialPrinter() {
    static LogClassPrinter printer("AdsHelper.Interstitial", "ff6347");
    return printer;
}
static constexpr char SKIP_INTERSTITIALS[] = "ah_is_sk", SKIP_VIDEOS[] = "ah_rv_sk";

bool AdsHelper::Interstitial::IsAdReady() { return AdManager::IsInterstitialReady(); }
bool AdsHelper::Interstitial::IsOnSkippedCheat() { return IsSkipped(SKIP_INTERSTITIALS); }
void AdsHelper::Interstitial::SetIsOnSkippedCheat(bool isOn) { Preferences::SetInt(SKIP_INTERSTITIALS, isOn); }

void AdsHelper::Interstitial::Show(EInterstitialPlacement placement, std::function<void()> doneCallback) {
    FuncLogPrinter& log = InterstitialPrinter().GetFuncPrinter("Show");
    std::string name = ToText(placement);
    log.Begin("placement: " + name);
    // The game goes on at once, before any unloading or timer, and the callback runs inside this
    // call.
    if (User::NoAds() || IsOnSkippedCheat()) {
        log.Stop((User::NoAds() ? "Has No ads. placement: " : "Is on skipped cheat. placement: ") + name);
        if (doneCallback) doneCallback();
        return;
    }
    Resources::UnloadUnused();
    _doneCallback = std::move(doneCallback);
    // Started before the advert is requested, so that the answer has this timer to stop even if it
    // comes immediately.
    _coTimeOut = App::Coroutine(Co_TimeOut());
    log.Call("AdManager.ShowInterstitialByCondition");
    AdManager::ShowInterstitialByCondition(
        [&log, name] {
            log.Callback("AdManager.ShowInterstitialByCondition");
            // A timer left running would call Finish later and could take the callback of a
            // following Show.
            _coTimeOut.Stop();
            log.End("placement: " + name);
            Finish();
        },
        name);
}
void AdsHelper::Interstitial::Finish() {
    // The member is emptied before the call. A second Finish then finds nothing to do, and the
    // callback may itself call Show without its new callback being wiped.
    if (auto done = std::exchange(_doneCallback, nullptr)) done();
}
Routine AdsHelper::Interstitial::Co_TimeOut() {
    // If no answer comes within 30 seconds, the game is released anyway.
    co_await Seconds(30);
    Finish();
}

// ---- For a reward

bool AdsHelper::RewardedVideo::IsAdReady() { return AdManager::IsRewardedAdReady(); }
bool AdsHelper::RewardedVideo::IsOnSkippedCheat() { return IsSkipped(SKIP_VIDEOS); }
void AdsHelper::RewardedVideo::SetIsOnSkippedCheat(bool isOn) { Preferences::SetInt(SKIP_VIDEOS, isOn); }

void AdsHelper::RewardedVideo::Show(ERewardedPlacement placement, std::function<void(bool)> doneCallback) {
    static LogClassPrinter printer("AdsHelper.RewardedVideo", "ff8c00");
    FuncLogPrinter& log = printer.GetFuncPrinter("Show");
    std::string name = ToText(placement);
    log.Begin("placement: " + name);
    // Only logged; the video is still requested.
    if (placement == ERewardedPlacement::Unknown) log.Error("placement is unknown.");
    if (IsOnSkippedCheat()) {
        log.Stop("Is on skipped cheat. placement: " + name);
        // Reports a reward without setting the user's reward flag. The callback is called without
        // a check, so one must be given.
        return doneCallback(true);
    }
    log.Call("AdManager.ShowRewardedVideo");
    AdManager::ShowRewardedVideo(
        [&log, name, doneCallback = std::move(doneCallback)](AdCode code) {
            log.Callback("AdManager.ShowRewardedVideo", Format("result: {0}", code));
            log.End("placement: " + name);
            // Set before the callback, which can therefore already rely on it. Every code other
            // than REWARED reports false.
            if (code == AdCode::REWARED) User::SetIsRewardShown(true);
            doneCallback(code == AdCode::REWARED);
        },
        name);
}

} // namespace Quorvel::Telmar::Ads
