/*
 * Keeps two JSON files, one about the device and one about the installation. Initialize fills the
 * device record from its file and the platform, asks for the country if it is not known, and holds
 * the caller's callback until that is settled. The installation record is loaded on first use,
 * receives an installation date if it has none that can be read, and then collects the days of
 * access and where the player came from. Changes to either go through SaveInfo, which hands the
 * write to Files::Later.
 */
#include "Framework/Core/AnalyticsCommon/DeviceInfoManager.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Engine/Services/Services.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Json.h"
#include "Engine/Text/Text.h"
#include "Framework/BuildTools/BuildSetting.h"
#include <algorithm>

namespace Quorvel {

using namespace Engine;

struct DeviceInfoData {
    std::string countryCode, deviceId, operatingSystem, googleAdId, adjustId;
    FIELDS(DeviceInfoData, void, countryCode, deviceId, operatingSystem, googleAdId, adjustId)
};
static RunValue<DeviceInfoData> device;
static RunValue<std::function<void()>> pending;

static void SaveInfo(const char* what, const char* file, const Json& data) {
    // The text is made now, so the later write does not depend on the record, which may have
    // changed by then. The two names are kept as bare pointers and must live on, as literals and
    // constants do.
    Files::Later([what, file, text = data.Write(true)] {
        std::string error;
        bool isWritten = Files::Write(file, text, &error);
        if (!isWritten) Log::Error(Format("Failed to save {0} info: {1}", what, error));
        return isWritten;
    });
}
static void SaveDevice() { SaveInfo("device", DeviceInfoManager::InfoFileName, ToJson(*device)); }
// Called by Initialize, for a country known from the file, and by TakeCountry, for a fresh answer.
// The callback is taken out of pending before it runs, so a second visit finds nothing to call.
static void CheckForCompletion() {
    if (auto callback = device->countryCode.empty() ? nullptr : std::exchange(*pending, nullptr)) callback();
}

// Any page can answer with success, a hotel's log-in for one: only two letters are a country.
static bool IsCountry(std::string_view text) {
    auto isLetter = [](char c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); };
    return text.size() == 2 && isLetter(text[0]) && isLetter(text[1]);
}
static void TakeCountry(int status, const std::string& body) {
    // Trimmed first, since a line break after the two letters would fail the test on length.
    std::string code(Trim(body));
    if (status >= 200 && status < 300 && IsCountry(code)) {
        device->countryCode = code;
        SaveDevice();
        Log::Info("Country code fetched and saved: " + code);
    } else {
        if (status != 200 || !code.empty()) // else nobody knows, or there is no address to ask
            Log::Error("Error fetching country code: " + (status ? "status " + std::to_string(status) : std::string("no answer")));
        // Not empty, so the callback is released even though the lookup failed. A later save of
        // the record can carry this word into the file.
        device->countryCode = "Unknown"; // for this run
    }
    CheckForCompletion();
}

void DeviceInfoManager::Initialize(std::function<void()> callback) {
    // Stored before the lookup starts, so an immediate answer finds it. Another Initialize before
    // the answer replaces the callback.
    pending = std::move(callback);
    if (auto text = Files::Read(InfoFileName)) {
        std::string error;
        Json json = Json::Parse(*text, &error);
        if (json.IsObject())
            FromJson(json, *device);
        else
            Log::Error("Failed to load device info: " + error);
    }
    // A saved "Unknown" comes from a lookup that failed; clearing it makes this run ask again.
    if (device->countryCode == "Unknown") device->countryCode.clear();
    // What the file holds goes before what the platform says, so an id once saved stays the same.
    if (device->deviceId.empty()) device->deviceId = Services::DeviceIdentity().DeviceId();
    if (device->operatingSystem.empty()) device->operatingSystem = Services::DeviceIdentity().OperatingSystem();
    SaveDevice();
    if (device->countryCode.empty()) Services::CountryLookup().Get(BuildTools::BuildSecrets::Get().CountryUrl, &TakeCountry);
    CheckForCompletion();
}
void DeviceInfoManager::SetGoogleAdId(const std::string& id) {
    device->googleAdId = id;
    SaveDevice();
}
void DeviceInfoManager::SetAdjustId(const std::string& id) {
    // Such an id does not overwrite one stored earlier.
    if (id.empty() || id == "null") return;
    device->adjustId = id;
    SaveDevice();
}
const std::string& DeviceInfoManager::CountryCode() { return device->countryCode; }
const std::string& DeviceInfoManager::DeviceId() { return device->deviceId; }
const std::string& DeviceInfoManager::OperatingSystem() { return device->operatingSystem; }
const std::string& DeviceInfoManager::GoogleAdId() { return device->googleAdId; }
const std::string& DeviceInfoManager::AdjustId() { return device->adjustId; }
std::string DeviceInfoManager::BuildVersion() { return std::string(Device::AppVersion); }

// ---- The installation

struct DeviceInstallationInfoData {
    std::string userAcquisitionChannel, userCampaign, installationDate;
    std::vector<std::string> accessedDates;
    FIELDS(DeviceInstallationInfoData, void, userAcquisitionChannel, userCampaign, installationDate, accessedDates)
};
static constexpr const char* DayPattern = "yyyy-MM-dd";

static void SaveInstallation(const DeviceInstallationInfoData& data) {
    SaveInfo("device installation", DeviceInstallationInfo::InfoFileName, ToJson(data));
}

// Older files hold channel and campaign in one text: "Network One cmp_spring_01 (4711)". The campaign begins with the first later word
// that holds a "_".
static void SplitCampaign(DeviceInstallationInfoData& data) {
    std::string& channel = data.userAcquisitionChannel;
    // A record that has a campaign is left alone, so this can run on each load without splitting
    // twice.
    if (!data.userCampaign.empty() || channel.empty()) return;
    // Starts at 1 to leave at least one character for the channel. In the example above "One" has
    // no "_" before its end and is passed over; the next word has one, so the channel becomes
    // "Network One" and the campaign "cmp_spring_01 (4711)".
    for (size_t blank = channel.find(' ', 1); blank != std::string::npos; blank = channel.find(' ', blank + 1)) {
        size_t word = channel.find_first_not_of(' ', blank);
        if (word == std::string::npos) return;
        size_t end = channel.find(' ', word), mark = channel.find('_', word);
        // A "_" that ends its word, before a blank or at the end of the text, does not count.
        if (mark == std::string::npos || mark >= end || mark + 1 >= channel.size() || channel[mark + 1] == ' ') continue;
        data.userCampaign = channel.substr(word);
        channel.resize(blank);
        return;
    }
}

static DeviceInstallationInfoData& Installation() {
    // Loaded once for the life of the process; callers change this record in place and save it
    // themselves.
    static DeviceInstallationInfoData data = [] {
        DeviceInstallationInfoData loaded;
        if (auto text = Files::Read(DeviceInstallationInfo::InfoFileName)) {
            std::string error;
            Json json = Json::Parse(*text, &error);
            if (json.IsObject())
                FromJson(json, loaded);
            else
                Log::Error("Failed to load device installation info: " + error);
            SplitCampaign(loaded);
        }
        DateTime date;
        // A missing file, one that is no JSON object and a date that does not parse all end here:
        // the present moment becomes the installation date. Otherwise nothing is saved, and a
        // split campaign reaches the file with the next save.
        if (!DateTime::TryParse(loaded.installationDate, DateTime::UtcStamp, date)) {
            loaded.installationDate = DateTime::UtcNow().ToText(DateTime::UtcStamp);
            SaveInstallation(loaded);
        }
        return loaded;
    }();
    return data;
}

void DeviceInstallationInfo::RecordAccessDate() {
    auto& data = Installation();
    std::string today = DateTime::UtcNow().ToText(DayPattern);
    // One entry for each UTC day, as GetActiveDaysCount takes the number of entries for the number
    // of days.
    if (std::ranges::count(data.accessedDates, today)) return;
    data.accessedDates.push_back(today);
    SaveInstallation(data);
}
DateTime DeviceInstallationInfo::InstallationDate() {
    DateTime date;
    // Installation has seen to it that the text parses, so the result is not checked.
    DateTime::TryParse(Installation().installationDate, DateTime::UtcStamp, date);
    return date;
}
int32_t DeviceInstallationInfo::GetDaysSinceInstallation() {
    // Both times are cut to their UTC day first, so midnights are counted, not spans of 24 hours:
    // installed at 23:50, it is 1 at 00:10.
    return int32_t((DateTime::UtcNow().Date().ticks - InstallationDate().Date().ticks) / DateTime::TicksPerDay);
}
// The first day does not count: three dates give 2, and before the first RecordAccessDate the
// result is -1.
int32_t DeviceInstallationInfo::GetActiveDaysCount() { return int32_t(Installation().accessedDates.size()) - 1; }

void DeviceInstallationInfo::SetUserAcquisitionChannel(const std::string& channel, const std::string& campaign) {
    auto& data = Installation();
    // Only an empty or "Unknown" channel is replaced; "Unattributed" stays. The campaign is judged
    // by itself and can come from a later answer than the channel.
    bool isNewChannel = data.userAcquisitionChannel.empty() || data.userAcquisitionChannel == "Unknown";
    bool isNewCampaign = data.userCampaign.empty();
    if (isNewChannel) data.userAcquisitionChannel = channel;
    if (isNewCampaign) data.userCampaign = campaign;
    if (isNewChannel || isNewCampaign) SaveInstallation(data);
}
const std::string& DeviceInstallationInfo::UserAcquisitionChannel() { return Installation().userAcquisitionChannel; }
const std::string& DeviceInstallationInfo::UserAcquisitionCampaign() { return Installation().userCampaign; }

} // namespace Quorvel
