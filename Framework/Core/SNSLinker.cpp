/*
 * Finds the address of a page, first in the remote values and then in the settings asset, and
 * opens it in the browser. Types are checked with IsDefined before they index the key tables.
 */
#include "Framework/Core/SNSLinker.h"
#include "Engine/Core/Log.h"
#include "Engine/Platform/Device.h"
#include "Engine/Text/Format.h"
#include "Framework/Core/ABTestHelper/RemoteValues.h"
#include <algorithm>

using namespace Engine;

namespace Quorvel {

SETTINGS(SNSSettings)

static constexpr const char* enabledKey = "SNS_A_ON";
static constexpr const char* addressKeys[] = {"SNS_A_I", "SNS_A_Y", "SNS_A_T"}; // by ESNSType
static constexpr const char* rewardKeys[] = {"SNS_A_I_RA", "SNS_A_Y_RA", "SNS_A_T_RA"};

// A missing value counts as on, one other than "1" as off. The first call fixes the answer, so
// remote values that arrive after it change nothing.
bool SNSLinker::Enabled() {
    static const bool isEnabled = [] {
        const std::string* value = RemoteValues::Find(enabledKey);
        return !value || *value == "1";
    }();
    return isEnabled;
}

// An empty remote value counts as none. Without the asset the result is empty, which TryOpenSNS
// reports as not found.
std::string SNSLinker::AddressOf(ESNSType type) {
    if (const std::string* remote = RemoteValues::Find(addressKeys[int(type)]); remote && !remote->empty()) return *remote;
    auto* settings = Resources::Load<SNSSettings>("Quorvel/SNSSettings");
    if (!settings) return {};
    return type == ESNSType::Instagram ? settings->Instagram : type == ESNSType::Youtube ? settings->Youtube : settings->TikTok;
}
bool SNSLinker::TryOpenSNS(ESNSType type) {
    std::string address = IsDefined(type) ? AddressOf(type) : "";
    if (address.empty()) {
        Log::Warning(Format("[Quorvel.SNSLinker.TryOpenSNS] Not found {0} url.", ToText(type)));
        return false;
    }
    Device::OpenBrowser(address);
    return true;
}
// A negative amount becomes 0, and so does an undefined type.
int32_t SNSLinker::GetRewardAmount(ESNSType type) {
    return IsDefined(type) ? std::max(0, StringExtension::RemoteConfigToInt(rewardKeys[int(type)])) : 0;
}

} // namespace Quorvel
