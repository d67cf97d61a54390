/*
 * Hands out the settings of a build from two assets, one for ordinary values and one for keys.
 * Each is loaded on first access and kept in a static reference, with an empty record made if the
 * asset is not there. The getters choose between Android and iOS fields, or fall back to a default
 * when the build's own value is empty.
 */
#include "Framework/BuildTools/BuildSetting.h"
#include "Engine/Canvas/Graphic.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Launch.h"

namespace Quorvel::BuildTools {

using namespace Engine;

SETTINGS(BuildSetting)
SETTINGS(BuildSecrets)

Ref<BuildSetting> BuildSetting::_instance;

// The asset, or a record without values in its place.
template<class T> static T* LoadOrMake(std::string_view path) {
    if (T* loaded = Resources::Load<T>(path)) return loaded;
    T* made = Make<T>();
    // Added under the type and path that were looked for, so that a direct load of that path can
    // find this record too.
    Resources::Add(TypeName<T>(), path, made);
    return made;
}

BuildSetting& BuildSetting::singleton() {
    if (!_instance) _instance = LoadOrMake<BuildSetting>("Quorvel/BuildSetting");
    return *_instance;
}
const BuildSecrets& BuildSecrets::Get() {
    static Ref<BuildSecrets> instance;
    if (!instance) instance = LoadOrMake<BuildSecrets>("Quorvel/BuildSecrets");
    return *instance;
}

// A release build settles this at compile time and does not load the asset for it.
bool BuildSetting::IS_DEV() {
#ifdef RELEASE_BUILD
    return false;
#else
    return singleton()._dev || Launch::IsDevelopment();
#endif
}
const std::string& BuildSetting::SLACK() {
    const BuildSetting& s = singleton();
    // The build's own value goes first. With _slack empty, _isDeployAll picks the default, and
    // that one is returned even if it is empty too.
    return !s._slack.empty() ? s._slack : s._isDeployAll ? s._slack_default_deployAll : s._slack_default;
}
const std::string& BuildSetting::ADJUST_KEY() {
    const std::string& key = singleton()._adjust;
    return key.empty() ? BuildSecrets::Get().AdjustKey : key;
}
const std::string& BuildSetting::ADJUST_SECRET() {
    // Chosen apart from the key: a build that sets _adjust alone still takes its secret from
    // BuildSecrets.
    const std::string& secret = singleton()._adjust_secret;
    return secret.empty() ? BuildSecrets::Get().AdjustSecret : secret;
}

// Whatever is not Android gets the iOS value. The result refers to one of the arguments, so they
// must outlive it, as the fields of the kept asset do.
template<class T> static const T& Choose(const T& aos, const T& ios) { return Device::IsAndroid() ? aos : ios; }
const std::string& BuildSetting::INTERSTITIAL_AD_ID() { return Choose(singleton()._interstitial_aos, singleton()._interstitial_ios); }
const std::string& BuildSetting::REWARDED_AD_ID() { return Choose(singleton()._rewardedVideo_aos, singleton()._rewardedVideo_ios); }
const std::string& BuildSetting::BANNER_AD_ID() { return Choose(singleton()._banner_aos, singleton()._banner_ios); }
const std::string& BuildSetting::MREC_AD_ID() { return Choose(singleton()._mrec_aos, singleton()._mrec_ios); }
const std::string& BuildSetting::APPOPEN_AD_ID() { return Choose(singleton()._appopen_ads_aos, singleton()._appopen_ads_ios); }
const std::string& BuildSetting::MAX_APPOPEN_AD_ID() { return Choose(singleton()._max_appopen_ads_aos, singleton()._max_appopen_ads_ios); }
const BuildSetting::Texts& BuildSetting::BIDFLOOR_INTERSTITIAL_AD_IDS() {
    return Choose(singleton()._bidfloor_interstitial_aos, singleton()._bidfloor_interstitial_ios);
}
const BuildSetting::Texts& BuildSetting::BIDFLOOR_REWARD_AD_IDS() {
    return Choose(singleton()._bidfloor_reward_aos, singleton()._bidfloor_reward_ios);
}

} // namespace Quorvel::BuildTools
