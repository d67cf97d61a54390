/*
 * Drives the mediation through requests, events and timers. A load or a show is asked of
 * Services::Ads(), whose events come back through OnAdEvent and are sorted by format. Since an
 * event may be lost, loads and shows of interstitials and rewarded videos are covered by a timer
 * that acts in its place. An interstitial has one request at a time, held in a few fields, while
 * rewarded videos have a list of requests with a state each. Both move User::LastAdTime, from
 * which the wait before the next interstitial is counted.
 */
#include "Framework/Ads/Adopter/ApplovinAdapter.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Platform/Files.h"
#include "Framework/Ads/CMP/UMPHelper.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Framework/Core/ABTestHelper/RemoteValues.h"
#include "Framework/Core/AnalyticsV3/AnalyticsManager.h"
#include "Framework/Core/App.h"
#include "Framework/Core/Performance/FirebasePerformance.h"
#include <algorithm>
#include <cmath>
#include <ranges>

namespace Quorvel {

static FuncLogPrinter& Printer(const char* function) {
    static LogClassPrinter printer("Ads.Adapter.Applovin", "#afeeee");
    return printer.GetFuncPrinter(function);
}

// ---- Each stage of an advert is timed under a name of its own.

static void StartTrace(const char* name, const std::string& unitId) {
    FirebasePerformance::StartTrace(name);
    FirebasePerformance::PutAttribute(name, "AdUnitId", unitId);
}
// The network is the one named by the last Loaded event, since nothing about the show itself is
// known yet.
static void StartTrace(const char* name, const std::string& unitId, const std::string& placement, const std::string& network) {
    StartTrace(name, unitId);
    FirebasePerformance::PutAttribute(name, "Placement", placement);
    FirebasePerformance::PutAttribute(name, "Network", network);
}
// The names end in an underscore so that what the event reports stands beside what StartTrace
// wrote, instead of replacing it.
static void StopTrace(const char* name, const AdEvent& event) {
    FirebasePerformance::PutAttribute(name, "AdUnitId_", event.info.unitId);
    FirebasePerformance::PutAttribute(name, "Network_", event.info.network);
    FirebasePerformance::PutAttribute(name, "Placement_", event.info.networkPlacement);
    if (!event.error.message.empty()) FirebasePerformance::PutAttribute(name, "Error", event.error.message);
    FirebasePerformance::StopTrace(name);
}

// Game time. It stands still while an advert puts the app aside, and runs on while one plays within it.
static constexpr double Silence = 10;     // until it appears
static constexpr double EndSilence = 120; // on the screen, longer than any advert: its end was lost
static constexpr double LoadSilence = 60; // after which it is asked for again

Routine ApplovinAdapter::Co_After(double seconds, std::function<void()> action) {
    co_await Seconds(seconds);
    action();
}

// ---- Start

ApplovinAdapter::~ApplovinAdapter() { Services::Ads().OnEvent.Remove(this, &ApplovinAdapter::OnAdEvent); }

void ApplovinAdapter::Init() {
    // A second call would subscribe and start the mediation again.
    if (std::exchange(_isInitialized, true)) return;
    IAdMediation& ads = Services::Ads();
    // Subscribed before the start, so that no event of the first loads is missed.
    ads.OnEvent.Add(this, &ApplovinAdapter::OnAdEvent);
    ads.SetKey(BuildTools::BuildSecrets::Get().AdSdkKey);
    ads.SetVerboseLogging(true);
    ads.Start([this] { OnStarted(); });
}
void ApplovinAdapter::OnStarted() {
    IAdMediation& ads = Services::Ads();
    // The consents come before the first loads, so that those requests are already made under the
    // user's choice.
    ads.SetUserConsents(UMPHelper::AllowsTracking());
    ads.SetDoNotSell(false);
    LoadInterstitial();
    LoadRewardedAd();
    // Without a unit id _isInitedMREC stays false, so IsMRECReady says no and the rectangle is
    // neither shown nor hidden.
    if (MRECAdUnitId().empty())
        Printer("InitializeMREC").Log("MREC Uint id is null or empty.");
    else if (!std::exchange(_isInitedMREC, true))
        ads.CreateRectangle(MRECAdUnitId());
    // The stored 1 keeps the debugger from opening again at later starts.
    if (BuildSetting::IS_DEV() && Preferences::GetInt("SDK_TEST") == 0) {
        Preferences::SetInt("SDK_TEST", 1);
        ads.OpenDebugger();
    }
}

void ApplovinAdapter::OnAdEvent(const AdEvent& event) {
    switch (event.format) {
    case AdFormat::Interstitial: return OnInterstitial(event);
    case AdFormat::Rewarded: return OnRewarded(event);
    case AdFormat::Banner: return OnBanner(event);
    case AdFormat::Rectangle: return OnMREC(event);
    }
}
// Whatever is neither an interstitial nor a rewarded video counts as a banner, the rectangle
// included, and is sent without its waterfall.
void ApplovinAdapter::RevenuePaid(const AdEvent& event) {
    EAdType type = event.format == AdFormat::Interstitial ? EAdType::Interstitial
                   : event.format == AdFormat::Rewarded   ? EAdType::RewardedVideo
                                                          : EAdType::Banner;
    const AdInfo& ad = event.info;
    if (auto* sender = AnalyticsManager::Instance().AdEvent())
        sender->RevenuePaid(
            {type, ad.network, ad.unitId, ad.placement, ad.networkPlacement, type == EAdType::Banner ? "" : ad.waterfall, ad.revenue});
}

// ---- Interstitials

void ApplovinAdapter::LoadInterstitial() {
    const std::string& id = InterstitialAdUnitId();
    if (id.empty()) return Printer("LoadInterstitial").Stop("interstitial unit id is empty");
    // One handle holds both the pause after a failure and the watch over a running load, so at
    // most one further load is pending. Stopping it here lets a call from outside load at once,
    // even in the middle of a pause.
    _interstitialRetry.Stop();
    StartTrace("QV_IS_LOAD", id);
    _interstitialRetry = App::Coroutine(Co_After(LoadSilence, [this] { LoadInterstitial(); })); // first: the answer stops it
    Services::Ads().Load(AdFormat::Interstitial, id);
}
bool ApplovinAdapter::IsInterstitialReady() { return Services::Ads().IsReady(AdFormat::Interstitial, InterstitialAdUnitId()); }

// Answers false at once when it can't take the request. Otherwise the request is stored and goes
// one of three ways: a ready advert is played, a caller who won't wait is told false, and for the
// rest a load is started, whose Loaded event plays the advert if it comes within timeOut seconds.
void ApplovinAdapter::ShowInterstitial(std::function<void(bool)> callback, const std::string& interstitialPlacement, bool waitUntilLoaded,
                                       float timeOut) {
    // A video that was answered but stays listed for a late reward does not stand in the way.
    bool isVideoAwaited = std::ranges::any_of(_rewardedVideos, [](auto& video) { return !video->isAnswered; });
    if (_interstitialCallback || isVideoAwaited || InterstitialAdUnitId().empty()) return callback(false);
    // CancelInterstitial and HideInterstitial leave their timer running. Left alone, it would
    // answer this new request with false before its time.
    _interstitialTimeOut.Stop();
    _interstitialPlacement = interstitialPlacement;
    _interstitialShow = true;
    _interstitialCallback = std::move(callback);
    if (IsInterstitialReady()) return PlayInterstitial();
    if (!waitUntilLoaded) return CancelInterstitial();
    _interstitialTimeOut = App::Coroutine(Co_After(timeOut, [this] { CancelInterstitial(); }));
    LoadInterstitial();
}
void ApplovinAdapter::PlayInterstitial() {
    // The request no longer waits, so another Loaded event does not play it a second time.
    _interstitialShow = false;
    _interstitialTimeOut.Stop();
    // Set before Show, because Displayed and DisplayFailed are what stop it. If neither comes, the
    // caller is told false and a new advert is loaded.
    _interstitialTimeOut = App::Coroutine(Co_After(Silence, [this] {
        CancelInterstitial();
        LoadInterstitial();
    }));
    StartTrace("QV_IS_SHOW", InterstitialAdUnitId(), _interstitialPlacement, _interstitialNetwork);
    Services::Ads().Show(AdFormat::Interstitial, InterstitialAdUnitId(), _interstitialPlacement);
}
// Answers the waiting request, if there still is one, and clears its state. The callback is taken
// out and the timer stopped before the call, so a callback that asks for another interstitial
// finds the place free and keeps its own timer.
void ApplovinAdapter::DispatchInterstitial(bool isShowed) {
    auto callback = std::exchange(_interstitialCallback, nullptr);
    _interstitialTimeOut.Stop();
    _interstitialDisplayed = _interstitialLoaded = _interstitialShow = false;
    if (callback) callback(isShowed);
}
// Reached from the Hidden event, or from the timer when that event was lost. The cooldown starts
// at the end of the advert, not at its beginning.
void ApplovinAdapter::EndInterstitial() {
    DispatchInterstitial(true);
    LoadInterstitial();
    User::LastAdTime = User::SteadyNow();
}
// Tells the caller false and forgets the request. An advert already handed to the mediation is not
// closed; its later events then find no callback.
void ApplovinAdapter::CancelInterstitial() {
    _interstitialShow = false;
    if (auto callback = std::exchange(_interstitialCallback, nullptr)) callback(false);
}
// Unlike CancelInterstitial this gives no answer: the callback is dropped uncalled.
void ApplovinAdapter::HideInterstitial() {
    _interstitialCallback = nullptr;
    _interstitialShow = false;
}

void ApplovinAdapter::OnInterstitial(const AdEvent& event) {
    switch (event.kind) {
    case AdEvent::Loaded:
        StopTrace("QV_IS_LOAD", event);
        _interstitialRetry.Stop();
        _interstitialLoaded = true;
        _interstitialNetwork = event.info.network;
        _interstitialLoadedTime = Time::RealNow();
        _retryAttempt = 0;
        // A request that was waiting for this load is served now.
        if (_interstitialShow) PlayInterstitial();
        break;
    case AdEvent::LoadFailed:
        StopTrace("QV_IS_LOAD", event);
        _interstitialLoaded = false;
        // Whoever waits is told at once instead of sitting out the time limit.
        if (_interstitialShow) DispatchInterstitial(false);
        ++_retryAttempt;
        _interstitialRetry.Stop();
        // The pause doubles with each failure in a row: 2 seconds after the first, 4 after the
        // second, 64 after the sixth, and 64 from then on. A success sets the count back to 0.
        _interstitialRetry = App::Coroutine(Co_After(std::pow(2, std::min(6, _retryAttempt)), [this] { LoadInterstitial(); }));
        break;
    case AdEvent::DisplayFailed:
        StopTrace("QV_IS_SHOW", event);
        DispatchInterstitial(false);
        break;
    case AdEvent::Displayed:
        // The advert has appeared, so the short timer gives way to a long one that stands in for a
        // lost Hidden event.
        _interstitialTimeOut.Stop();
        _interstitialTimeOut = App::Coroutine(Co_After(EndSilence, [this] { EndInterstitial(); }));
        StopTrace("QV_IS_SHOW", event);
        StartTrace("QV_IS_COMPLETE", event.info.unitId, event.info.placement, event.info.network);
        _interstitialDisplayed = true;
        break;
    case AdEvent::Hidden:
        StopTrace("QV_IS_COMPLETE", event);
        EndInterstitial();
        break;
    case AdEvent::RevenuePaid: RevenuePaid(event); break;
    default: Printer("Interstitial").Log(event.info.unitId);
    }
}

// ---- Rewarded videos

void ApplovinAdapter::LoadRewardedAd() {
    // Loads at once when the delay is 0, and otherwise after that delay. The first load sets it to
    // 5, so a failure is followed by a new try 5 seconds later, and a load without any answer by
    // one after 60 + 5 = 65 seconds. The Loaded event sets it back to 0, so the load that follows
    // a watched video is not held up.
    const std::string& id = RewardedAdUnitId();
    if (id.empty()) return Printer("LoadRewardedAd").Stop("rewarded unit id is empty");
    // The id is copied, because this may run seconds after the method has returned.
    auto load = [this, id] {
        StartTrace("QV_RV_LOAD", id);
        _rewardedRetry = App::Coroutine(Co_After(LoadSilence, [this] { LoadRewardedAd(); }));
        Services::Ads().Load(AdFormat::Rewarded, id);
    };
    _rewardedRetry.Stop();
    if (_dealyedLoadTimeRewardedVideo != 0) {
        _rewardedRetry = App::Coroutine(Co_After(_dealyedLoadTimeRewardedVideo, load));
        return;
    }
    _dealyedLoadTimeRewardedVideo = 5; // until the next success
    load();
}
bool ApplovinAdapter::IsRewardedVideoReady() {
    const std::string& id = RewardedAdUnitId();
    return !id.empty() && Services::Ads().IsReady(AdFormat::Rewarded, id);
}

// Without a unit id, or when the caller won't wait and nothing is ready, the callback runs before
// this returns and no request is listed. Otherwise each call adds a request of its own, so several
// may be open at a time.
void ApplovinAdapter::ShowRewardedVideo(std::function<void(AdCode)> callback, const std::string& placement, bool waitUntilLoaded,
                                        float timeOut) {
    if (RewardedAdUnitId().empty()) return callback(AdCode::FAIL);
    if (!waitUntilLoaded && !IsRewardedVideoReady()) return callback(AdCode::LOAD_FAIL);
    App::Coroutine(
        Co_WaitForVideo(this, _rewardedVideos.emplace_back(std::make_shared<RewardedVideo>(placement, std::move(callback))), timeOut));
}
Routine ApplovinAdapter::Co_WaitForVideo(ApplovinAdapter* self, RewardedRequest video, float timeOut) {
    // Polled every frame, so the Loaded event needs no knowledge of who is waiting. A video that
    // is ready already skips the loop and its time limit.
    while (!self->IsRewardedVideoReady()) {
        co_await NextFrame();
        timeOut -= Time::DeltaTime();
        if (timeOut < 0) {
            std::erase(self->_rewardedVideos, video); // it was not even shown
            self->TimeOutRewardedVideo(video);
            co_return;
        }
    }
    self->PlayRewardedVideo(video);
}
void ApplovinAdapter::PlayRewardedVideo(const RewardedRequest& video) {
    // Taken when the video is asked for, not when it appears; MoveCoolDownAfterVideo measures from
    // here.
    _rvDisplayStartTime = User::SteadyNow();
    video->state = RewardedVideo::Asked;
    App::Coroutine(Co_After(Silence, [this, video] {
        // After DisplayFailed the state is still Asked, but the caller has been answered, so
        // isAnswered must be checked as well. A video that times out here stays in the list, where
        // a late Displayed or reward can still find it.
        if (video->state == RewardedVideo::Asked && !video->isAnswered) TimeOutRewardedVideo(video);
    }));
    StartTrace("QV_RV_SHOW", RewardedAdUnitId(), video->placement, _rewardedNetwork);
    Services::Ads().Show(AdFormat::Rewarded, RewardedAdUnitId(), video->placement);
}
void ApplovinAdapter::TimeOutRewardedVideo(const RewardedRequest& video) {
    DispatchRewardedVideo(video, AdCode::TIME_OUT);
    LoadRewardedAd();
}
// Takes null as well: when no request matches the event, the cooldown still moves and the next
// video is still loaded.
void ApplovinAdapter::EndRewardedVideo(const RewardedRequest& video) {
    // The reward may be told a moment after the end, or a while.
    if (video) {
        // Also tells the timer set at Displayed that the end has come.
        video->state = RewardedVideo::Over;
        // The delay leaves room for a reward told after the end. If it arrives within half a
        // second the answer becomes REWARED; if later, SUCCESS is told first and REWARED follows.
        App::Coroutine(Co_After(0.5, [this, video] { DispatchRewardedVideo(video, AdCode::SUCCESS); }));
    }
    MoveCoolDownAfterVideo();
    LoadRewardedAd();
}
// Lets through one plain answer and one REWARED. A rewarded video passes only if it can still be
// removed from the list, so its reward is told once; an unrewarded one passes only if nothing was
// told yet, and stays listed. For example, a video times out, TIME_OUT is told, then its reward
// comes: it is removed and REWARED is told. The video must be the caller's own pointer, not a
// reference into the list, since the removal would change what it refers to.
void ApplovinAdapter::DispatchRewardedVideo(const RewardedRequest& video, AdCode code) {
    Printer("DispatchRewardedVideo").Log(Format("DispatchRewardedVideo _isRewarded: {0}", video->isRewarded));
    if (video->isRewarded ? std::erase(_rewardedVideos, video) == 0 : video->isAnswered) return;
    video->isAnswered = true;
    video->callback(video->isRewarded ? AdCode::REWARED : code);
}
// Events name only the place. Whose reward it is doesn't matter there: as many videos are paid as rewards are told.
ApplovinAdapter::RewardedRequest ApplovinAdapter::FindRewardedVideo(const AdEvent& event,
                                                                    std::initializer_list<RewardedVideo::State> states) const {
    // The states are tried in the order given, and within a state the newest request comes first.
    // If one video of a place is Over and a newer one is Asked, a reward goes to the one that is
    // Over, as OnRewarded names that state earlier. A reward passes over videos that already have
    // one, so two rewards pay two videos.
    bool isReward = event.kind == AdEvent::RewardReceived;
    for (auto state : states)
        for (auto& video : std::views::reverse(_rewardedVideos))
            if (video->state == state && video->placement == event.info.placement && !(isReward && video->isRewarded)) return video;
    return nullptr;
}

void ApplovinAdapter::OnRewarded(const AdEvent& event) {
    using enum RewardedVideo::State;
    switch (event.kind) {
    case AdEvent::Loaded:
        StopTrace("QV_RV_LOAD", event);
        _rewardedRetry.Stop();
        _dealyedLoadTimeRewardedVideo = 0;
        _rewardedNetwork = event.info.network;
        break;
    case AdEvent::LoadFailed:
        StopTrace("QV_RV_LOAD", event);
        Printer("RewardedLoadFailed").Log("Rewarded ad failed to load with error code: " + event.error.name);
        // The delay is still 5 here, so this does not load again at once.
        LoadRewardedAd();
        break;
    case AdEvent::DisplayFailed:
        StopTrace("QV_RV_SHOW", event);
        if (RewardedRequest video = FindRewardedVideo(event, {Asked})) {
            // A video that could not be displayed earns nothing, so it isn't kept for a late
            // reward. If TIME_OUT was told before, the next line adds no second answer.
            std::erase(_rewardedVideos, video);
            DispatchRewardedVideo(video, AdCode::LOAD_FAIL);
        }
        LoadRewardedAd();
        break;
    case AdEvent::Displayed:
        StopTrace("QV_RV_SHOW", event);
        StartTrace("QV_RV_COMPLETE", event.info.unitId, event.info.placement, event.info.network);
        if (RewardedRequest video = FindRewardedVideo(event, {Asked})) {
            video->state = OnScreen;
            App::Coroutine(Co_After(EndSilence, [this, video] {
                // Hidden makes the state Over, and then this timer has nothing left to do.
                if (video->state == OnScreen) EndRewardedVideo(video);
            }));
        }
        break;
    case AdEvent::RewardReceived:
        // Asked is accepted too, in case the reward is told before Displayed or without it.
        if (RewardedRequest video = FindRewardedVideo(event, {OnScreen, Over, Asked})) {
            // Normally this is just a mark, and the answer waits for the end of the video.
            video->isRewarded = true;
            if (video->isAnswered) DispatchRewardedVideo(video, AdCode::REWARED); // late, and earned all the same
        }
        break;
    case AdEvent::Hidden:
        StopTrace("QV_RV_COMPLETE", event);
        // Asked stands for a video whose Displayed event did not come.
        EndRewardedVideo(FindRewardedVideo(event, {OnScreen, Asked}));
        break;
    case AdEvent::RevenuePaid: RevenuePaid(event); break;
    default: Printer("Rewarded").Log(event.info.unitId);
    }
}

int32_t ApplovinAdapter::InterstitialInterval() { return StringExtension::RemoteConfigToInt("IS_INTERVAL"); }
// Both values must exist remotely and the switch must be 1; otherwise the interval of this style
// counts as 0.
bool ApplovinAdapter::EnabledInterstitialIntervalWithA() {
    return RemoteValues::Find("IS_ITV_A_ON") && RemoteValues::Find("IS_ITV_A") && StringExtension::RemoteConfigToInt("IS_ITV_A_ON") == 1;
}
int32_t ApplovinAdapter::InterstitialStyleAInterval() {
    return EnabledInterstitialIntervalWithA() ? StringExtension::RemoteConfigToInt("IS_ITV_A") : 0;
}
// With an interval of 60 seconds, an advert that ended 20 seconds ago leaves 40, and one that
// ended 80 seconds ago leaves 0.
double ApplovinAdapter::RemainingInterstitialCooltime() {
    return std::max(0.0, User::LastAdTime.AddSeconds(InterstitialInterval()).SecondsSince(User::SteadyNow()));
}

// Sets LastAdTime so that the remaining cooldown comes out as wanted. With the style disabled, a
// video counts as an interstitial and the whole interval starts anew.
void ApplovinAdapter::MoveCoolDownAfterVideo() {
    const std::string line = "[Quorvel.ApplovinAdapter.RewardedVideoAdClosedEvent]  - ";
    DateTime now = User::SteadyNow(), before = User::LastAdTime;
    int32_t interval = InterstitialInterval();
    if (!EnabledInterstitialIntervalWithA()) {
        User::LastAdTime = now;
        return Log::Info(line + "disabled Style A");
    }
    // The video began after more than half of the interval had passed. With an interval of 60 and
    // a style interval of 20, LastAdTime becomes now - 40, which leaves 20 seconds. Exactly half
    // still goes the other way.
    if (std::max(0.0, _rvDisplayStartTime.SecondsSince(before)) > interval * 0.5) {
        User::LastAdTime = now.AddSeconds(InterstitialStyleAInterval() - interval);
        return Log::Info(line + Format("run Style A | now: {0},  lastAdTime: {1},  cooltime: {2}", now, User::LastAdTime,
                                       RemainingInterstitialCooltime()));
    }
    // With an interval of 60, a video begun 10 seconds after the last advert and watched for 30
    // moves LastAdTime by 30, so the 50 seconds that remained before it remain after it.
    User::LastAdTime = before.AddSeconds(now.SecondsSince(_rvDisplayStartTime)); // the time of watching does not count
    Log::Info(line + Format("run Org Value | now: {0},  before-LastAdTime: {1},  after-LastAdTime: {2},  cooltime: {3}", now, before,
                            User::LastAdTime, RemainingInterstitialCooltime()));
}

// ---- Banner and rectangle

void ApplovinAdapter::LoadBanner(AdBannerPosition position, std::optional<float> bannerWidth) {
    const std::string& id = BannerAdUnitId();
    if (id.empty() || _bannerLoaded || _bannerProcLoading) return;
    // Remembered for ShowBanner, which may have to create the banner again.
    _bannerWidth = bannerWidth;
    _bannerPosition = position;
    _bannerProcLoading = true;
    // In the order of the values of AdBannerPosition, which index it; an undefined value falls
    // back to the bottom centre.
    static const char* const places[] = {"top centre", "bottom centre", "top left", "top right", "bottom left", "bottom right"};
    if (bannerWidth) Services::Ads().SetBannerWidth(id, *bannerWidth);
    Services::Ads().CreateBanner(id, IsDefined(position) ? places[int(position)] : places[1]);
    // Set as soon as the banner is created, without waiting for its Loaded event, so that a
    // reserved show can follow below.
    _bannerLoaded = true;
    _bannerProcLoading = false;
    if (std::exchange(_bannerReservedShow, false)) ShowBanner();
}
void ApplovinAdapter::ShowBanner() {
    _bannerShow = true;
    if (!_bannerLoaded) {
        // LoadBanner sees the reservation and calls back here with _bannerLoaded set, which then
        // takes the path below. Without a unit id LoadBanner returns early and nothing is shown.
        _bannerReservedShow = true;
        return LoadBanner(_bannerPosition, _bannerWidth);
    }
    Services::Ads().SetBannerBackground(BannerAdUnitId(), Color::Black);
    Services::Ads().Show(AdFormat::Banner, BannerAdUnitId(), {});
}
void ApplovinAdapter::HideBanner() {
    // Clearing _bannerLoaded makes the next ShowBanner create the banner anew, unless a Loaded
    // event sets it again before that.
    _bannerReservedShow = _bannerLoaded = _bannerShow = false;
    Services::Ads().Hide(AdFormat::Banner, BannerAdUnitId());
}
void ApplovinAdapter::OnBanner(const AdEvent& event) {
    if (event.kind == AdEvent::RevenuePaid) return RevenuePaid(event);
    if (event.kind == AdEvent::LoadFailed) _bannerLoaded = false;
    if (event.kind != AdEvent::Loaded) return Printer("Banner").Log(event.info.unitId);
    _bannerLoaded = true;
    // A banner hidden in the meantime is not brought back by a late load.
    if (_bannerShow) ShowBanner();
}

void ApplovinAdapter::ShowMREC() {
    if (!IsMRECReady()) return Printer("ShowMREC").Stop("is not ready.");
    // The flag lets one Show through until HideMREC clears it.
    if (std::exchange(_isShowingMREC, true)) return Printer("ShowMREC").Stop("Already showing.");
    Services::Ads().Show(AdFormat::Rectangle, MRECAdUnitId(), {});
}
void ApplovinAdapter::HideMREC() {
    if (!IsMRECReady()) return Printer("HideMREC").Stop("is not ready.");
    if (!std::exchange(_isShowingMREC, false)) return Printer("HideMREC").Stop("is not showing");
    Services::Ads().Hide(AdFormat::Rectangle, MRECAdUnitId());
}
void ApplovinAdapter::OnMREC(const AdEvent& event) {
    if (event.kind == AdEvent::Loaded)
        _isLoadedMREC = true;
    else if (event.kind == AdEvent::LoadFailed)
        Services::Ads().Load(AdFormat::Rectangle, event.info.unitId);
    else
        Printer("MREC").Log(event.info.unitId);
}

} // namespace Quorvel
