/*
 * Reads design constants from their text on each call, so numbers are parsed when asked for and
 * not when loaded. The exception is one tutorial step, which ParseJson turns into a static enum.
 */
#include "Game/Statics/ConfigData.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Text.h"
#include <set>

namespace Quorvel::Statics {

void ConfigData::ParseJson() {
    // Runs for each row, but just the one with this key writes the shared static.
    if (key != BatchMergeUnlockOnboardingProgress) return;
    BatchMergeUnlockOnboardingProgress_Enum = E_TutoProgress::None;
    if (!TryParse(value, BatchMergeUnlockOnboardingProgress_Enum, true))
        Log::Error("파싱 에러! RemoteConfig.BatchMergeUnlockOnboardingProgress 을 E_OpenContentsType로 파싱 실패 : 값=" + value);
}

const std::string& ConfigData::GetText(std::string_view key) {
    static const std::string none;
    if (auto* row = DataBase::Get<ConfigData>(key)) return row->value;
    static std::set<std::string, std::less<>> reported;
    // The set remembers missing keys, so a value polled often is reported once.
    if (reported.emplace(key).second) DataBase::Require<ConfigData>(key);
    return none;
}

int ConfigData::GetInt(std::string_view key) {
    int value = 0;
    TryParse(GetText(key), value);
    return value;
}

float ConfigData::GetFloat(std::string_view key) {
    float value = 0;
    TryParse(GetText(key), value);
    return value;
}

std::vector<std::string> ConfigData::GetList(std::string_view key) {
    auto entries = Split(GetText(key), ',');
    for (std::string& entry : entries) entry = Trim(entry);
    return entries;
}

} // namespace Quorvel::Statics
