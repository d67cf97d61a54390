#pragma once
#include "Engine/Core/Component.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Text/DateTime.h"
#include "Framework/Ads/Adopter/IAdapter.h"
#include <memory>
#include <vector>

namespace Quorvel {

using namespace Engine;

// Decides when an interstitial may come, has the adapter show adverts, and hands each result to its caller on a later frame.
class AdManager : public Component {
public:
    using Code = AdCode;
    using BannerPosiiton = AdBannerPosition;

    static inline RunValue<bool> Enable = false;
    static inline RunValue<bool> EnablePauseAd = false; // an interstitial after a long pause

    static void Init(const std::function<void()>& doneCallback); // has called back when it returns

    static bool IsRewardedAdReady();
    // Whoever watches a video that appears after its TIME_OUT, or whose reward is told late, is called back once more: REWARED.
    static void ShowRewardedVideo(std::function<void(Code)> callback, const std::string& placement, bool waitUntilLoaded = true,
                                  float timeOut = 5);

    static bool IsInterstitialReady();
    static void LoadInterstitial();
    static void ShowInterstitial(std::function<void(bool)> callback, const std::string& interstitialPlacement, bool waitUntilLoaded = true,
                                 float timeOut = 5);
    static void ShowInterstitialByCondition(std::function<void()> callback, std::string placement);
    static void CancelInterstitial();
    static void HideInterstitial();

    // The policy of the remote configuration. Each allowed check is one allowance, whether or not an advert follows.
    static bool CheckInterstitial(int32_t stage);
    static bool IsFirstInterstitial();
    static void SetToNotFirstInterstitial();
    static bool IsIntervalOver();
    static int32_t CurrentAdCounter() { return _adCounter; }
    static DateTime PrevTime() { return _prvTime; }

    static void LoadBanner(BannerPosiiton position, std::optional<float> width = {});
    static void ShowBanner();
    static void HideBanner();
    static bool IsVisibleBanner() { return _isVisibleBanner; }
    static bool IsMRECReady();
    static void ShowMREC();
    static void HideMREC();

    void OnCreate() override;
    void OnPause(bool isPaused) override;
    void Update() override;

private:
    static void _Init();
    static IAdapter* Adapter() { return singleton ? singleton->_adapter.get() : nullptr; }
    struct VideoAnswer {
        std::function<void(Code)> callback;
        Code code;
        bool isLate;
    };
    static void InvokeCallback_ShowRewardedVideo(const VideoAnswer& answer);
    static void InvokeCallback_Interstitial(bool isShown);

    std::unique_ptr<IAdapter> _adapter;

    static inline Ref<AdManager> singleton;
    static inline RunValue<std::function<void(bool)>> _callback_IS;
    static inline RunValue<std::vector<VideoAnswer>> _callbackResult_RV;
    static inline RunValue<bool> _callbackResult_IS = false, _isCallbackDone_IS = false;
    static inline RunValue<DateTime> _prvTime; // start of the current window of impressions
    static inline RunValue<int32_t> _adCounter = 0;
    static inline RunValue<bool> _isVisibleBanner = false;
};

} // namespace Quorvel
