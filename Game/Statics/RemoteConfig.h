#pragma once
#include "Engine/Text/DateTime.h"
#include "Framework/Statics/DataBase.h"

namespace Quorvel::Statics {

// Settings of adverts and offers. What ships are defaults; the remote service may change them at the start.
struct RemoteConfig : Data {
    KEY(IS_ON)
    KEY(IS_N_SECSHOW)
    KEY(IS_START_LV)
    KEY(IS_INTERVAL)
    KEY(IS_DATA_RESET)
    KEY(PD_ON)
    KEY(PD_INTERVAL)
    KEY(INGAME_RV_GROUP)
    KEY(IG_RV_START_WAIT_DURATION)
    KEY(IG_RV_WAIT_DURATION)
    KEY(IG_RV_DURATION)
    KEY(LEVELUP_REWARD_INTERVAL)
    KEY(IS_BaseEnter)
    KEY(IS_ChestStoreExit)
    KEY(IS_SmithyExit)
    KEY(IS_SpecialUpgradeExit)
    KEY(IS_ActiveType)
    KEY(IS_ActiveCondition_Boss)
    KEY(IS_ActiveCondition_Quest)
    KEY(IS_ActiveCondition_UnlockStage)
    KEY(IS_ActiveCondition_Level)
    KEY(CONDITIONAL_IS_INTERVAL)

    std::string value;

    static bool Change(std::string_view key, std::string_view value); // false when there is no such row or it says so already
    FIELDS(RemoteConfig, Data, value)
};

// Remote settings by type. A missing row is "", and what does not convert is 0.
std::string RemoteConfigAsString(std::string_view key);
int RemoteConfigAsInt(std::string_view key);
int64_t RemoteConfigAsLong(std::string_view key);
float RemoteConfigAsFloat(std::string_view key);
double RemoteConfigAsDouble(std::string_view key);
DateTime RemoteConfigAsDateTime(std::string_view key); // "2026/12/24/18/00"; DateTime::Min when it is none

} // namespace Quorvel::Statics
