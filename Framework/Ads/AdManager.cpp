/*
 * Passes requests for rewarded videos, interstitials, banners and MRECs on to one ad adapter,
 * which Init creates together with the single manager component. Answers from the adapter are only
 * noted in static state; Update then runs the callers' callbacks, while a request refused at the
 * start is answered at once. ShowInterstitialByCondition puts remotely configured limits before an
 * interstitial: a switch, a start stage, a cooldown and a number per time window.
 */
#include "Framework/Ads/AdManager.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Engine/Services/Services.h"
#include "Framework/Ads/Adopter/ApplovinAdapter.h"
#include "Framework/Core/ABTestHelper/RemoteValues.h"
#include "Framework/Core/AnalyticsV3/AnalyticsManager.h"
#include "Framework/Core/User.h"
#include "Framework/Util/SimpleLoading/SimpleLoading.h"
#include <algorithm>

namespace Quorvel {

COMPONENT(AdManager)

static constexpr const char* FirstKey = "qv_am_is_ifi";

// May be called again: the second call creates nothing, but the callback runs in both cases,
// before Init returns.
void AdManager::Init(const std::function<void()>& doneCallback) {
    Log::Info("[Quorvel.Admanager.Init] Begin");
    if (singleton)
        Log::Info("[Quorvel.Admanager.Init] Stop. already inited");
    else
        _Init();
    if (doneCallback) doneCallback();
}
void AdManager::_Init() {
    Log::Info("[Quorvel.Admanager._Init] Begin.");
    SceneObject* object = SceneObject::Create("AdManager");
    singleton = object->AddComponent<AdManager>();
    singleton->_adapter = std::make_unique<ApplovinAdapter>();
    Services::HeaderBidding().SetStoreAddress("store://details/" + std::string(Device::BundleId));
    Enable = true;
    singleton->_adapter->Init();
    Scene::Keep(object);
    Log::Info("[Quorvel.Admanager._Init] End.");
}
void AdManager::OnCreate() {
    // The first instance passes whether singleton is still null or already points to it. Any other
    // one removes its whole object.
    if (singleton && singleton != this) Destroy(GetObject());
}
void AdManager::OnPause(bool isPaused) {
    // Only _Init hands out an adapter, so an extra instance has none.
    if (_adapter) _adapter->OnApplicationPause(isPaused);
}

// ---- Results wait for the next frame, so that callers never run inside a service's callback.

void AdManager::Update() {
    // The list is emptied before the first callback runs. A callback may ask for another video,
    // and an answer that comes meanwhile goes into the new list instead of changing the one being
    // walked.
    for (const VideoAnswer& answer : std::exchange(*_callbackResult_RV, {})) InvokeCallback_ShowRewardedVideo(answer);
    if (_isCallbackDone_IS) {
        // The flag and the result are reset before the callback, so an answer to a request made
        // inside it is kept for the next Update.
        _isCallbackDone_IS = false;
        InvokeCallback_Interstitial(std::exchange(*_callbackResult_IS, false));
    }
}
void AdManager::InvokeCallback_ShowRewardedVideo(const VideoAnswer& answer) {
    Log::Info("[Quorvel.Admanager.InvokeCallback_ShowRewardedVideo] BEGIN | code: {0}", answer.code);
    // Only the first answer of a request takes down the screen cover that the request put up. A
    // late one could otherwise remove the cover of a newer request.
    if (!answer.isLate) SimpleLoading::HidePartsOfScreen();
    if (answer.callback) answer.callback(answer.code);
    Log::Info("[Quorvel.Admanager.InvokeCallback_ShowRewardedVideo] PROC | code: {0},  proc 3", answer.code);
}
void AdManager::InvokeCallback_Interstitial(bool isShown) {
    // Emptying the slot first means that a callback runs once, and that it can start another
    // interstitial without its new callback being wiped afterwards.
    if (auto callback = std::exchange(*_callback_IS, nullptr)) callback(isShown);
}

// ---- Rewarded videos

bool AdManager::IsRewardedAdReady() { return Adapter() && Enable && Adapter()->IsRewardedVideoReady(); }

// Without an adapter or with ads disabled, the callback gets FAIL inside this call, and the screen
// is not covered. Otherwise the answer arrives through Update.
void AdManager::ShowRewardedVideo(std::function<void(Code)> callback, const std::string& placement, bool waitUntilLoaded, float timeOut) {
    const std::string line = "[Quorvel.Admanager.ShowRewardedVideo] ";
    Log::Info(line + "BEGIN | placement: " + placement);
    if (!Adapter() || !Enable) {
        Log::Info(line + "STOP | placement: " + placement + (Adapter() ? ", false == enable" : ", error singleton"));
        if (callback) callback(Code::FAIL);
        return;
    }
    SimpleLoading::ShowPartsOfScreen(); // takes all touches: one request at a time
    if (auto* sender = AnalyticsManager::Instance().AdEvent()) sender->CallAd(EAdType::RewardedVideo, placement);
    Adapter()->ShowRewardedVideo(
        [callback = std::move(callback), isLate = false](Code code) mutable {
            // The exchange gives false for the first answer and true for all later ones of the
            // same request. The callback is copied, not moved, so that a later answer still has
            // it.
            _callbackResult_RV->push_back({callback, code, std::exchange(isLate, true)});
        },
        placement, waitUntilLoaded, timeOut);
    Log::Info(line + "END | placement: " + placement);
}

// ---- Interstitials

bool AdManager::IsInterstitialReady() { return Adapter() && Adapter()->IsInterstitialReady(); }
void AdManager::LoadInterstitial() {
    if (Adapter()) Adapter()->LoadInterstitial();
}
void AdManager::CancelInterstitial() {
    if (Adapter()) Adapter()->CancelInterstitial();
}
void AdManager::HideInterstitial() {
    if (Adapter()) Adapter()->HideInterstitial();
}

void AdManager::ShowInterstitial(std::function<void(bool)> callback, const std::string& interstitialPlacement, bool waitUntilLoaded,
                                 float) {
    if (!Adapter() || !Enable) {
        if (callback) callback(false);
        return;
    }
    // There is one slot for all interstitials: a request made before the last one was answered
    // replaces its callback.
    _callback_IS = std::move(callback);
    Adapter()->ShowInterstitial(
        [](bool isShown) {
            // A result of false is an answer too, so a separate flag tells Update that one has
            // come.
            _callbackResult_IS = isShown;
            _isCallbackDone_IS = true;
        },
        interstitialPlacement, waitUntilLoaded, 5);
}

// The callback means "go on", not "an ad was shown": it also runs when ads are disabled, when the
// limits refuse, and when showing fails.
void AdManager::ShowInterstitialByCondition(std::function<void()> callback, std::string placement) {
    auto done = [callback] {
        if (callback) callback();
    };
    if (!Enable) return done();
    if (placement.empty()) placement = "levelend";
    // This check has side effects, as it counts the call against the window and uses up the
    // first-time mark. Ask it only when an ad is to be shown right after.
    if (CheckInterstitial(User::Stage())) {
        if (auto* sender = AnalyticsManager::Instance().AdEvent()) sender->CallAd(EAdType::Interstitial, placement);
        return ShowInterstitial([done](bool) { done(); }, placement, true);
    }
    // A refused call is used to load an interstitial for a later one, if none is ready.
    if (!IsInterstitialReady()) LoadInterstitial();
    done();
}

bool AdManager::CheckInterstitial(int32_t stage) {
    const std::string line = "[Quorvel.AdManager.CheckInterstitial] ";
    if (StringExtension::RemoteConfigToInt("IS_ON") == 0) return Log::Info(line + "Is turned off."), false;
    if (stage < StringExtension::RemoteConfigToInt("IS_START_LV"))
        return Log::Info(line + Format("Failed to reach the exposure start stage. stage: {0}", User::Stage())), false;
    // The very first interstitial, known by a saved mark, skips the cooldown but still has to pass
    // the window below.
    if (IsFirstInterstitial())
        SetToNotFirstInterstitial();
    else if (!IsIntervalOver())
        return false;

    // "60;2": a window of 60 seconds admits the call that opens it and two more.
    std::vector<std::string> window = Split(StringExtension::RemoteConfigToString("IS_N_SECSHOW"), ';');
    // Split gives at least one piece, so window[0] exists even for an empty setting. What cannot
    // be read stays 0; with 0 seconds a call passes as soon as the clock has moved on since the
    // last window opened.
    int32_t seconds = 0, most = 0;
    TryParse(window[0], seconds);
    if (window.size() > 1) TryParse(window[1], most);
    DateTime now = User::SteadyNow();
    // With "60;2" and calls at 0, 10, 20, 30 and 61 seconds, the first opens the window, the next
    // two raise the counter to 2, the fourth is refused and the fifth opens a new window. Refused
    // calls do not move _prvTime, so they do not prolong the window.
    if (now.SecondsSince(_prvTime) > seconds) {
        _prvTime = now;
        _adCounter = 0;
        return true;
    }
    if ((*_adCounter)++ < most) return true;
    Log::Info(line + Format("More than {0} impressions were called per {1} seconds.", most, seconds));
    return false;
}
// Only the presence of the key counts, not its value.
bool AdManager::IsFirstInterstitial() { return !Preferences::Has(FirstKey); }
void AdManager::SetToNotFirstInterstitial() { Preferences::SetInt(FirstKey, 1); }

bool AdManager::IsIntervalOver() {
    int32_t interval = StringExtension::RemoteConfigToInt("IS_INTERVAL");
    double elapsed = User::SteadyNow().SecondsSince(User::LastAdTime);
    // The cooldown is at least 5 seconds, even if the setting is 0 or negative. With 30, an
    // elapsed time of 29.9 is still too short and 30 is enough.
    bool isOver = elapsed >= std::max(5, interval);
    Log::Info(isOver ? "[Quorvel.AdManager.IsIntervalOver] interval is over. timesec: {0},  interval: {1}"
                     : "[Quorvel.AdManager.IsIntervalOver] During cooldown. timeSec: {0},  interval: {1}",
              elapsed, interval);
    return isOver;
}

// ---- Banners

void AdManager::LoadBanner(BannerPosiiton position, std::optional<float> width) {
    if (Enable && Adapter()) Adapter()->LoadBanner(position, width);
}
void AdManager::ShowBanner() {
    Log::Info("[QV.AdManager.ShowBanner] BEGIN");
    if (!Enable || _isVisibleBanner || !Adapter())
        return Log::Info("[QV.AdManager.ShowBanner] STOP | enable: {0},  IsVisibleBanner: {1}", Enable, _isVisibleBanner);
    // Notes what was asked for, not whether a banner has appeared. Repeated calls stop above until
    // HideBanner clears it.
    _isVisibleBanner = true;
    Adapter()->ShowBanner();
    Log::Info("[QV.AdManager.ShowBanner] END");
}
void AdManager::HideBanner() {
    Log::Info("[QV.AdManager.HideBanner] BEGIN");
    // Enable is not asked here, so a banner shown before ads were disabled can still be taken
    // away.
    if (!_isVisibleBanner) return Log::Info("[QV.AdManager.HideBanner] STOP | false == IsVisibleBanner");
    _isVisibleBanner = false;
    if (Adapter()) Adapter()->HideBanner();
    Log::Info("[QV.AdManager.HideBanner] END");
}
bool AdManager::IsMRECReady() { return Adapter() && Adapter()->IsMRECReady(); }
// No flag is kept for these, unlike for the banner: every call reaches the adapter if there is
// one, whatever Enable says.
void AdManager::ShowMREC() {
    if (Adapter()) Adapter()->ShowMREC();
}
void AdManager::HideMREC() {
    if (Adapter()) Adapter()->HideMREC();
}

} // namespace Quorvel
