#pragma once
#include "Framework/Statics/DataBase.h"
#include "Game/Types/OnBoardingTypes.h"

namespace Quorvel::Statics {

using namespace Vantrel;

// Design constants, read by key. Integers and floats of a missing or unreadable value are 0.
struct ConfigData : Data {
    KEY(Player_Init_AtkSpd)
    KEY(Enemy_WanderCycleTime)
    KEY(Enemy_DeadKnockback)
    KEY(Enemy_DeadDisappear_WaitTime)
    KEY(SubWeapon_AttackRange)
    KEY(FirstChest_OpenTimeSec)
    KEY(WeaponGachaType)
    KEY(WeaponGachaCost)
    KEY(ChestShop_ChestPriceType_Wooden)
    KEY(ChestShop_ChestPriceType_Silver)
    KEY(ChestShop_ChestPrice_Wooden)
    KEY(ChestShop_ChestPrice_Silver)
    KEY(MainQuestBossEnemies)
    KEY(HomePortalCoolTimeSec)
    KEY(WeaponGacha_ForceResult_InApp)
    KEY(WeaponGacha_ForceResult)
    KEY(WeaponGacha_ForceCount_LockRandomDPS)
    KEY(WeaponGacha_ForceCount_LockRandomOption)
    KEY(WeaponGacha_ForceCount_MaxFixedDPSAdd)
    KEY(BatchMergeUnlockOnboardingProgress)
    KEY(Text_NoOpenShop)

    std::string value;

    static inline E_TutoProgress BatchMergeUnlockOnboardingProgress_Enum{};

    static const std::string& GetText(std::string_view key); // "" and one error line when the row is missing
    static int GetInt(std::string_view key);
    static float GetFloat(std::string_view key);
    static std::vector<std::string> GetList(std::string_view key); // split at ",", each entry trimmed

    void ParseJson() override;
    FIELDS(ConfigData, Data, value)
};

} // namespace Quorvel::Statics
