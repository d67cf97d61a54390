#pragma once
#include "Engine/Text/DateTime.h"
#include <functional>
#include <string>

namespace Quorvel {

// Facts about the device, in device_info.json. The country is asked for once a run, until it is known.
class DeviceInfoManager {
public:
    static constexpr const char* InfoFileName = "device_info.json";

    static void Initialize(std::function<void()> callback); // called once the country is known or the question has failed
    static void SetGoogleAdId(const std::string& id);
    static void SetAdjustId(const std::string& id); // nothing for none and "null"

    static const std::string& CountryCode(); // two letters, or "Unknown"; empty until it has answered
    static const std::string& DeviceId();
    static const std::string& OperatingSystem();
    static const std::string& GoogleAdId();
    static const std::string& AdjustId();
    static std::string BuildVersion();
};

// Facts about the installation, in device_installation_info.json. Days are those of UTC.
class DeviceInstallationInfo {
public:
    static constexpr const char* InfoFileName = "device_installation_info.json";

    static void RecordAccessDate();
    static int32_t GetDaysSinceInstallation();
    static int32_t GetActiveDaysCount();                                                            // without the first one
    static void SetUserAcquisitionChannel(const std::string& channel, const std::string& campaign); // the first ones stay

    static Engine::DateTime InstallationDate();
    static const std::string& UserAcquisitionChannel();
    static const std::string& UserAcquisitionCampaign();
};

} // namespace Quorvel
