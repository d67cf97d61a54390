#pragma once
#include "Engine/Core/Enum.h"
#include <functional>
#include <optional>
#include <string>

namespace Quorvel {

// How a rewarded video ended.
ENUM(AdCode, NONE = 0, REWARED = 1, SUCCESS = 2, FAIL = 3, CANCEL = 4, LOAD_FAIL = 5, TIME_OUT = 6)
ENUM(AdBannerPosition, TOP = 0, BOTTOM = 1, TOP_LEFT = 2, TOP_RIGHT = 3, BOTTOM_LEFT = 4, BOTTOM_RIGHT = 5)

// What the ad manager asks of a mediation. Times are in seconds.
class IAdapter {
public:
    virtual ~IAdapter() = default;
    virtual void OnApplicationPause(bool pauseStatus) = 0;
    virtual void Init() = 0;
    virtual void LoadBanner(AdBannerPosition position, std::optional<float> bannerWidth) = 0;
    virtual void HideBanner() = 0;
    virtual void ShowBanner() = 0;
    virtual void LoadInterstitial() = 0;
    virtual void ShowInterstitial(std::function<void(bool)> callback, const std::string& interstitialPlacement, bool waitUntilLoaded,
                                  float timeOut) = 0;
    virtual void HideInterstitial() = 0;
    virtual void CancelInterstitial() = 0;
    virtual bool IsInterstitialReady() = 0;
    virtual bool IsRewardedVideoReady() = 0;
    // Calls back once; a second time with REWARED when the video came after its TIME_OUT and was watched all the same.
    virtual void ShowRewardedVideo(std::function<void(AdCode)> callback, const std::string& placement, bool waitUntilLoaded,
                                   float timeOut) = 0;
    virtual bool IsMRECReady() = 0;
    virtual void ShowMREC() = 0;
    virtual void HideMREC() = 0;
};

} // namespace Quorvel
