#pragma once
#include "Engine/Resources/Resources.h"
#include <string>
#include <vector>

namespace Engine {
class Sprite;
}

namespace Quorvel::BuildTools {

// What differs from build to build, from the asset "Quorvel/BuildSetting". Read once, on first use; without the asset all is empty.
class BuildSetting : public Engine::Asset {
public:
    using Texts = std::vector<std::string>;

    static bool IS_DEV(); // or of a run with --dev; never in a release build
    static const std::string& CODE() { return singleton()._code; }
    static const std::string& FIREBASE_URL() { return singleton()._firebase_url; }
    static const std::string& SLACK();
    static bool IS_DeployAll() { return singleton()._isDeployAll; }
    static const std::string& DEVELOPER_ID() { return singleton()._developerId; }
    static const Texts& EX_DEVELOPER_IDS() { return singleton()._exDeveloperIds; }
    static const std::string& ADJUST_KEY();
    static const std::string& ADJUST_SECRET();
    static const std::string& APPLE_STORE_ID() { return singleton()._apple_store_id; }
    static const std::string& INTERSTITIAL_AD_ID();
    static const std::string& REWARDED_AD_ID();
    static const std::string& BANNER_AD_ID();
    static const std::string& MREC_AD_ID();
    static const std::string& APPOPEN_AD_ID();
    static const std::string& MAX_APPOPEN_AD_ID();
    static const Texts& BIDFLOOR_INTERSTITIAL_AD_IDS();
    static const Texts& BIDFLOOR_REWARD_AD_IDS();
    static Engine::Sprite* PartnerLogo() { return singleton()._partnerLogo.Get(); }
    static bool IS_ON_DEBUGLOG_AT_RELEASEMODE() { return _instance && _instance->_isOnDebugLogAtReleaseMode; } // these two do not load it
    static std::string BundleId() { return _instance ? _instance->_bundleId : ""; }

    static BuildSetting& singleton(); // tests may change it

    bool _dev = false;
    std::string _code, _adjust, _adjust_secret, _apple_store_id, _slack, _developerId;
    Texts _exDeveloperIds;
    std::string _rewardedVideo_aos, _interstitial_aos, _banner_aos, _rewardedVideo_ios, _interstitial_ios, _banner_ios;
    Texts _bidfloor_interstitial_ios, _bidfloor_reward_ios, _bidfloor_interstitial_aos, _bidfloor_reward_aos;
    std::string _mrec_aos, _mrec_ios, _appopen_ads_aos, _appopen_ads_ios, _max_appopen_ads_aos, _max_appopen_ads_ios;
    Engine::Ref<Engine::Sprite> _partnerLogo;
    bool _isOnDebugLogAtReleaseMode = false, _isDeployAll = false;
    std::string _bundleId;
    std::string _firebase_url, _slack_default, _slack_default_deployAll;

    FIELDS(BuildSetting, void, _dev, _code, _adjust, _adjust_secret, _apple_store_id, _slack, _developerId, _exDeveloperIds,
           _rewardedVideo_aos, _interstitial_aos, _banner_aos, _rewardedVideo_ios, _interstitial_ios, _banner_ios,
           _bidfloor_interstitial_ios, _bidfloor_reward_ios, _bidfloor_interstitial_aos, _bidfloor_reward_aos, _mrec_aos, _mrec_ios,
           _appopen_ads_aos, _appopen_ads_ios, _max_appopen_ads_aos, _max_appopen_ads_ios, _partnerLogo, _isOnDebugLogAtReleaseMode,
           _isDeployAll, _bundleId, _firebase_url, _slack_default, _slack_default_deployAll)

private:
    static Engine::Ref<BuildSetting> _instance;
};

// Keys that are nobody's business: "Quorvel/BuildSecrets" is put beside the assets when the game is packaged, and is not in the repository.
class BuildSecrets : public Engine::Asset {
public:
    static const BuildSecrets& Get();
    std::string AdjustKey, AdjustSecret, AdSdkKey;
    std::string CountryUrl, ConsentTestDevice;
    std::string DatabaseUrl, ChatUrl, ChatToken; // of the development reports; the addresses end in "/"
    FIELDS(BuildSecrets, void, AdjustKey, AdjustSecret, AdSdkKey, CountryUrl, ConsentTestDevice, DatabaseUrl, ChatUrl, ChatToken)
};

} // namespace Quorvel::BuildTools

namespace Quorvel {
using BuildTools::BuildSetting;
}
