#include "Game/Statics/ConfigData.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"

namespace Quorvel::Statics {

void ConfigData::ParseJson() {
    if (key != BatchMergeUnlockOnboardingProgress) return;
    BatchMergeUnlockOnboardingProgress_Enum = {};
    if (!TryParse(value, BatchMergeUnlockOnboardingProgress_Enum, true))
        Log::Error(Format("[ConfigData.ParseJson] E_TutoProgress 으로 파싱이 불가능한 데이터입니다. : {0} = {1}", key, value));
}

const std::string& ConfigData::GetText(std::string_view key) {
    static const std::string none;
    auto* row = DataBase::Get<ConfigData>(key);
    if (row) return row->value;
    static OrderedMap<std::string, bool> missing;
    if (!missing.Contains(std::string(key))) DataBase::Require<ConfigData>(key);
    missing[std::string(key)] = true;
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
