#include "Framework/BuildTools/BuildSetting.h"
#include "Engine/Platform/Device.h"
#include <cstdlib>

namespace Quorvel {

SETTINGS(BuildSetting)

BuildSetting& BuildSetting::singleton() {
    if (!_instance) _instance = Resources::Load<BuildSetting>("Quorvel/BuildSetting");
    if (!_instance) Resources::Add("BuildSetting", "Quorvel/BuildSetting", (_instance = Make<BuildSetting>()).Get());
    return *_instance;
}

std::string OutsideSetting(const std::string& name) {
    const char* value = std::getenv(("VANTREL_" + name).c_str());
    return value ? value : "";
}

static std::string OrOutside(const std::string& value, const char* name) { return value.empty() ? OutsideSetting(name) : value; }
std::string BuildSetting::FIREBASE_URL() {
    std::string base = OutsideSetting("DATABASE_URL");
    return base.empty() ? "" : base + "/statics";
}
std::string BuildSetting::SLACK() { return OrOutside(singleton()._slack, IS_DeployAll() ? "CHAT_CHANNEL_QA" : "CHAT_CHANNEL_DEV"); }
std::string BuildSetting::ADJUST_KEY() { return OrOutside(singleton()._adjust, "ADJUST_KEY"); }
std::string BuildSetting::ADJUST_SECRET() { return OrOutside(singleton()._adjust_secret, "ADJUST_SECRET"); }

template<class T> static const T& OfPlatform(const T& android, const T& ios) { return Device::IsAndroid() ? android : ios; }
const std::string& BuildSetting::INTERSTITIAL_AD_ID() { return OfPlatform(singleton()._interstitial_aos, singleton()._interstitial_ios); }
const std::string& BuildSetting::REWARDED_AD_ID() { return OfPlatform(singleton()._rewardedVideo_aos, singleton()._rewardedVideo_ios); }
const std::string& BuildSetting::BANNER_AD_ID() { return OfPlatform(singleton()._banner_aos, singleton()._banner_ios); }
const std::string& BuildSetting::MREC_AD_ID() { return OfPlatform(singleton()._mrec_aos, singleton()._mrec_ios); }
const std::string& BuildSetting::APPOPEN_AD_ID() { return OfPlatform(singleton()._appopen_ads_aos, singleton()._appopen_ads_ios); }
const std::string& BuildSetting::MAX_APPOPEN_AD_ID() {
    return OfPlatform(singleton()._max_appopen_ads_aos, singleton()._max_appopen_ads_ios);
}
const std::vector<std::string>& BuildSetting::BIDFLOOR_INTERSTITIAL_AD_IDS() {
    return OfPlatform(singleton()._bidfloor_interstitial_aos, singleton()._bidfloor_interstitial_ios);
}
const std::vector<std::string>& BuildSetting::BIDFLOOR_REWARD_AD_IDS() {
    return OfPlatform(singleton()._bidfloor_reward_aos, singleton()._bidfloor_reward_ios);
}

} // namespace Quorvel
