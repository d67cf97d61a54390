/*
 * Declares the adapter that stands between AdManager's requests and the mediation's events. The
 * public overrides start loads and shows, OnAdEvent passes what comes back to a handler for each
 * format, and private helpers turn it into one answer for the caller. Timers act when an event
 * stays away. Init has to come first, as it subscribes to the events and starts the first loads.
 */
#pragma once
#include "Engine/Core/Routine.h"
#include "Engine/Services/Services.h"
#include "Engine/Text/DateTime.h"
#include "Framework/Ads/Adopter/IAdapter.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Framework/Core/User.h"
#include <memory>
#include <vector>

namespace Quorvel {

using namespace Engine;

// Keeps one interstitial and one rewarded video loaded, shows them, and turns the mediation's events into results.
class ApplovinAdapter : public IAdapter {
public:
    ~ApplovinAdapter() override;
    void OnApplicationPause(bool) override {}
    void Init() override;
    void LoadBanner(AdBannerPosition position, std::optional<float> bannerWidth) override;
    void HideBanner() override;
    void ShowBanner() override;
    void LoadInterstitial() override;
    void ShowInterstitial(std::function<void(bool)> callback, const std::string& interstitialPlacement, bool waitUntilLoaded,
                          float timeOut) override;
    void HideInterstitial() override;
    void CancelInterstitial() override;
    bool IsInterstitialReady() override;
    bool IsRewardedVideoReady() override;
    void ShowRewardedVideo(std::function<void(AdCode)> callback, const std::string& placement, bool waitUntilLoaded,
                           float timeOut) override;
    // The rectangle must have been created and loaded once; no later event takes that back.
    bool IsMRECReady() override { return _isInitedMREC && _isLoadedMREC; }
    void ShowMREC() override;
    void HideMREC() override;

    void OnAdEvent(const AdEvent& event);

    static const std::string& InterstitialAdUnitId() { return BuildSetting::INTERSTITIAL_AD_ID(); }
    static const std::string& RewardedAdUnitId() { return BuildSetting::REWARDED_AD_ID(); }
    static const std::string& BannerAdUnitId() { return BuildSetting::BANNER_AD_ID(); }
    static const std::string& MRECAdUnitId() { return BuildSetting::MREC_AD_ID(); }
    static int32_t InterstitialInterval();          // seconds between two
    static bool EnabledInterstitialIntervalWithA(); // a video shortens the wait for the next interstitial to
    static int32_t InterstitialStyleAInterval();    // so many seconds
    static double RemainingInterstitialCooltime();

private:
    void OnStarted();
    void OnInterstitial(const AdEvent& event);
    void OnRewarded(const AdEvent& event);
    void OnBanner(const AdEvent& event);
    void OnMREC(const AdEvent& event);
    void RevenuePaid(const AdEvent& event);

    void PlayInterstitial();
    void DispatchInterstitial(bool isShowed);
    void EndInterstitial(); // it was seen
    void LoadRewardedAd();
    // One request for a video, shared by the list, its timers and its waiting routine, so it lives
    // on after it has left the list.
    struct RewardedVideo {
        std::string placement;
        std::function<void(AdCode)> callback;
        // Waits until a video is ready, Asked once Show was called, OnScreen after Displayed, Over
        // after the end. Events are matched to requests by these states.
        enum State { Waits, Asked, OnScreen, Over } state = Waits;
        // Kept apart, because a reward may come before the answer or after it.
        bool isRewarded = false, isAnswered = false;
    };
    using RewardedRequest = std::shared_ptr<RewardedVideo>;
    void PlayRewardedVideo(const RewardedRequest& video);
    RewardedRequest FindRewardedVideo(const AdEvent& event, std::initializer_list<RewardedVideo::State> states) const; // rather the first
    void DispatchRewardedVideo(const RewardedRequest& video, AdCode code); // once, and again for a reward that comes after all
    void TimeOutRewardedVideo(const RewardedRequest& video);               // and asks for another one
    void EndRewardedVideo(const RewardedRequest& video);                   // the same
    void MoveCoolDownAfterVideo();                                         // of the interstitials

    // The action is taken by value, because the routine outlives the call that started it.
    static Routine Co_After(double seconds, std::function<void()> action);
    // The request is a copy of the pointer: a reference into _rewardedVideos would dangle once the
    // list grows or shrinks during the wait.
    static Routine Co_WaitForVideo(ApplovinAdapter* self, RewardedRequest video, float timeOut);

    bool _isInitialized = false;

    // The network is that of the last loaded advert; it labels the trace of the next show.
    std::string _interstitialPlacement, _interstitialNetwork;
    bool _interstitialLoaded = false, _interstitialDisplayed = false;
    bool _interstitialShow = false; // the request waits for its advert
    double _interstitialLoadedTime = 0;
    // Set while a request is open, which makes ShowInterstitial refuse another one.
    std::function<void(bool)> _interstitialCallback;
    // The first serves three waits in turn: for the load, for the advert to appear and for its
    // end. The second is for the next load.
    RoutineHandle _interstitialTimeOut, _interstitialRetry;
    // Failed loads in a row, from which the pause before the next try is worked out.
    int32_t _retryAttempt = 0;

    std::vector<RewardedRequest> _rewardedVideos; // whose end or reward may still be told: a mediation takes its time
    std::string _rewardedNetwork;
    RoutineHandle _rewardedRetry;
    // Seconds before the next load: 0 at the start and after a success, 5 once a load was asked
    // for.
    float _dealyedLoadTimeRewardedVideo = 0;
    DateTime _rvDisplayStartTime = User::SteadyNow();

    // _bannerShow is the wish to see the banner, and _bannerReservedShow a show that waits for
    // LoadBanner to finish.
    bool _bannerProcLoading = false, _bannerLoaded = false, _bannerShow = false, _bannerReservedShow = false;
    AdBannerPosition _bannerPosition = AdBannerPosition::BOTTOM;
    std::optional<float> _bannerWidth;
    bool _isInitedMREC = false, _isLoadedMREC = false, _isShowingMREC = false;
};

} // namespace Quorvel
