#pragma once
#include "Engine/Canvas/Graphic.h"
#include "Engine/Resources/Resources.h"
#include <string>
#include <vector>

namespace Quorvel {

using namespace Engine;

// What differs from build to build: the asset Quorvel/BuildSetting, loaded with its first use. Keys and tokens are no part of it:
// they come from outside, see OutsideSetting.
class BuildSetting : public Asset {
public:
    static bool IS_DEV() { return singleton()._dev; }
    static const std::string& CODE() { return singleton()._code; }
    static std::string FIREBASE_URL(); // of the remote tables; ends in "/statics", empty when there is none
    static std::string SLACK();        // the channel of development reports
    static bool IS_DeployAll() { return singleton()._isDeployAll; }
    static const std::string& DEVELOPER_ID() { return singleton()._developerId; }
    static const std::vector<std::string>& EX_DEVELOPER_IDS() { return singleton()._exDeveloperIds; }
    static std::string ADJUST_KEY();
    static std::string ADJUST_SECRET();
    static const std::string& APPLE_STORE_ID() { return singleton()._apple_store_id; }
    static const std::string& INTERSTITIAL_AD_ID();
    static const std::string& REWARDED_AD_ID();
    static const std::string& BANNER_AD_ID();
    static const std::string& MREC_AD_ID();
    static const std::string& APPOPEN_AD_ID();
    static const std::string& MAX_APPOPEN_AD_ID();
    static const std::vector<std::string>& BIDFLOOR_INTERSTITIAL_AD_IDS();
    static const std::vector<std::string>& BIDFLOOR_REWARD_AD_IDS();
    static Sprite* PartnerLogo() { return singleton()._partnerLogo.Get(); }
    static bool IS_ON_DEBUGLOG_AT_RELEASEMODE() { return _instance && _instance->_isOnDebugLogAtReleaseMode; }
    static std::string BundleId() { return _instance ? _instance->_bundleId : std::string(); }

private:
    static BuildSetting& singleton(); // without its asset: all defaults
    static inline Ref<BuildSetting> _instance;

    bool _dev = false;
    std::string _code, _adjust, _adjust_secret, _apple_store_id, _slack, _developerId;
    std::vector<std::string> _exDeveloperIds;
    std::string _rewardedVideo_aos, _interstitial_aos, _banner_aos, _rewardedVideo_ios, _interstitial_ios, _banner_ios;
    std::vector<std::string> _bidfloor_interstitial_ios, _bidfloor_reward_ios, _bidfloor_interstitial_aos, _bidfloor_reward_aos;
    std::string _mrec_aos, _mrec_ios, _appopen_ads_aos, _appopen_ads_ios, _max_appopen_ads_aos, _max_appopen_ads_ios;
    Ref<Sprite> _partnerLogo;
    bool _isOnDebugLogAtReleaseMode = false, _isDeployAll = false;
    std::string _bundleId;

    FIELDS(BuildSetting, void, _dev, _code, _adjust, _adjust_secret, _apple_store_id, _slack, _developerId, _exDeveloperIds,
           _rewardedVideo_aos, _interstitial_aos, _banner_aos, _rewardedVideo_ios, _interstitial_ios, _banner_ios,
           _bidfloor_interstitial_ios, _bidfloor_reward_ios, _bidfloor_interstitial_aos, _bidfloor_reward_aos, _mrec_aos, _mrec_ios,
           _appopen_ads_aos, _appopen_ads_ios, _max_appopen_ads_aos, _max_appopen_ads_ios, _partnerLogo, _isOnDebugLogAtReleaseMode,
           _isDeployAll, _bundleId)
};

// Keys, tokens and addresses that the repository must not hold: the environment variable VANTREL_<name>, or empty.
// Whoever finds one empty leaves his feature off, and says so once. They are never logged.
std::string OutsideSetting(const std::string& name);

} // namespace Quorvel
