/*
 * Starts the attribution service with the key and secret of the build and passes on what it finds
 * out. The answer arrives through OnAdjustAttChanged, which files the device id and the origin of
 * the player before it calls the listeners. Listeners can therefore read the stored values at
 * once.
 */
#include "Framework/Core/AnalyticsCommon/AdjustVersionHelper.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Services/Services.h"
#include "Engine/Text/Text.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Framework/Core/AnalyticsCommon/DeviceInfoManager.h"

namespace Quorvel {

using namespace Engine;

// "(1, 2, 3, 4, 5)" as five numbers; anything else as none.
static std::vector<int64_t> ReadSecret(std::string text) {
    std::erase_if(text, [](char c) { return c == ' ' || c == '(' || c == ')'; });
    std::vector<int64_t> secret;
    for (const std::string& part : Split(text, ',')) {
        int64_t number;
        if (!TryParse(part, number)) return {};
        secret.push_back(number);
    }
    // Four or six numbers count as none, just like a part that is no number.
    return secret.size() == 5 ? secret : std::vector<int64_t>();
}

void AdjustVersionHelper::InitAdjust() {
    Log::Info("[Quorvel.App.AdjustVersionHelper.InitAdjust] BEGIN");
    IAttribution::Settings settings;
    settings.appToken = BuildSetting::ADJUST_KEY();
    // Without a key nothing is started, so no answer comes and the listeners stay uncalled.
    if (settings.appToken.empty()) return Log::Info("[Quorvel.App.AdjustVersionHelper.InitAdjust] STOP | Key is null or empty");
    Scene::Keep(SceneObject::Create("Adjust"));
    settings.isSandbox = BuildSetting::IS_DEV();
    settings.logLevel = settings.isSandbox ? "info" : "error";
    settings.sendsInBackground = true;
    settings.secret = ReadSecret(BuildSetting::ADJUST_SECRET());
    Services::Attribution().Start(settings, &OnAdjustAttChanged);
    DeviceInfoManager::SetGoogleAdId(Services::Attribution().AdvertisingId());
    Log::Info("[Quorvel.App.AdjustVersionHelper.InitAdjust] END");
}

void AdjustVersionHelper::OnAdjustAttChanged(const Attribution& attribution) {
    Log::Info("[Quorvel.App.AdjustVersionHelper.OnAdjustAttChanged] BEGIN");
    // Set before the listeners run, so one that asks IsChangedAttribution gets true.
    _isChangedAttribution = true;
    DeviceInfoManager::SetAdjustId(attribution.deviceId);
    // Both texts are needed: a network with an empty campaign is filed as "Unattributed" with no
    // campaign.
    bool isKnown = !attribution.campaign.empty() && !attribution.network.empty();
    DeviceInstallationInfo::SetUserAcquisitionChannel(isKnown ? attribution.network : "Unattributed", attribution.campaign);
    Log::Info("[Quorvel.App.AdjustVersionHelper.OnAdjustAttChanged] Invoke att changed listeners");
    OnChangedAttribution();
    Log::Info("[Quorvel.App.AdjustVersionHelper.OnAdjustAttChanged] END");
}

} // namespace Quorvel
