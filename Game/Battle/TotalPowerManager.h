#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Core/Hold.h"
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
    static bool IsInit() { return _isInit; }

    static int64_t TotalPower(); // worked out at the first use
    static int64_t RecalculatePlayerTotalPower();
    static int64_t CalcTotalPower(const UnitStat& stat);
    static float CalculateDPSFactor();          // what criticals, speed and double attacks add to the hero's damage
    static inline bool IsShowToastPopup = true; // changes are told on the screen
    static Hold Hush() { return _hush.Take(); } // they are not, for as long as it is held
    static inline Event<int64_t> OnChangeTotalPower;

    static int64_t DPS_MainWeapon() { return _dpsMain; }
    static int64_t DPS_MainWeapon_Skill() { return _dpsMainSkill; }
    static int64_t DPS_SubWeapons() { return _dpsSub; }
    static int64_t DPS_SubWeapons_Skill() { return _dpsSubSkill; }

private:
    static inline Holders _hush;
    static void Subscribe(bool isOn);
    static void PreCalculateMainAndSubWeaponDPS();
    static void OnChanged() { RecalculatePlayerTotalPower(); }
    static void OnChangeLevel(int32_t);
    static void OnChangeAbility(E_AbilityType type, int32_t);
    static void OnChangeCostume(int32_t, int32_t) { RecalculatePlayerTotalPower(); }
    static Routine Co_RecalculateLater();

    static inline bool _isInit = false;
    static inline int64_t _totalPower = 0, _dpsMain = 0, _dpsMainSkill = 0, _dpsSub = 0, _dpsSubSkill = 0;
};

} // namespace Vantrel
