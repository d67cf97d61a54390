#pragma once
#include "Engine/Core/Hold.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Routine.h"
#include "Game/Types/AbilityType.h"
#include "Game/Types/Names.h"
#include <cstdint>

namespace Vantrel {

class UnitStat;

// The hero's combat power, one number for all strength, and what his weapons do in a second: some foes grow with it.
class TotalPowerManager {
public:
    static void Init(); // once
    static void Release();
    static void FollowHero(); // once he is in the world: he hears of every change first, and makes his figures anew
    static bool IsInit();

    static int64_t TotalPower(); // worked out at the first use
    static int64_t RecalculatePlayerTotalPower();
    static int64_t CalcTotalPower(const UnitStat& stat);
    static float CalculateDPSFactor();          // what criticals, speed and double attacks add to the hero's damage
    static inline bool IsShowToastPopup = true; // changes are told on the screen
    static Hold Hush();                         // they are not, for as long as it is held
    static inline RunEvent<int64_t> OnChangeTotalPower;

    static int64_t DPS_MainWeapon();
    static int64_t DPS_MainWeapon_Skill();
    static int64_t DPS_SubWeapons();
    static int64_t DPS_SubWeapons_Skill();

private:
    static void Subscribe(bool isOn);
    static void PreCalculateMainAndSubWeaponDPS();
    static void OnChanged() { RecalculatePlayerTotalPower(); }
    static void OnChangeLevel(int32_t);
    static void OnChangeAbility(E_AbilityType type, int32_t);
    static void OnChangeCostume(int32_t, int32_t) { RecalculatePlayerTotalPower(); }
    static Routine Co_RecalculateLater();
};

} // namespace Vantrel
