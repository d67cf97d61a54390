/*
 * Works out the wait between two basic attacks and writes a unit's stats to the log as a table.
 */
#include "Game/Types/UnitStat.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"

namespace Vantrel {

float UnitStat::AtkCoolTime() const {
    // A speed of 2 with a multiplier of 1.25 makes 2.5 attacks a second, so 0.4 seconds between
    // them.
    if (_originAtkSpd != 0) return 1 / (_originAtkSpd * _atkSpdMult);
    Log::Error("AtkSpd 값이 0 이면 안됩니다!");
    // More than eleven days: a unit without speed practically stops attacking, and nothing is
    // divided by zero.
    return 999999;
}

void UnitStat::ShowLog() const {
    // Leaves before any line is put together when nobody listens at this level.
    if (!Log::IsHeard(LogLevel::Info)) return;
    Log::Info("<color=green>UnitStat-------------------------------------</color>");
    auto line = [](std::string label, FormatValue value) {
        // Pads the label to 20 characters so that the equals signs stand in one column; a longer
        // label would be cut.
        label.resize(20, ' ');
        Log::Info(label + "= " + value.ToText());
    };
    line("DPS", _dps);
    line("MaxHp", _maxHp);
    line("OriginAtkSpd", _originAtkSpd);
    line("AtkSpdMult", _atkSpdMult);
    line("SpreadAtkCount", _splashAtkCount);
    line("AtkRange", _atkRange);
    line("BattleRange", _battleDistance);
    line("MoveSpeed", _moveSpeed);
    line("RetreatSpeed", _retreatSpeed);
    line("CritRate", _critRate);
    line("CritDamage", _critDamage);
    line("HPRegen", _hpRegen);
    line("DoubleAttackRate", _doubleAttackRate);
    line("TripleAttackRate", _tripleAttackRate);
    line("VampRate", _vampRate);
    line("SkillCoolDownRate", _skillCoolDownRate);
    line("DodgeRate", _dodgeRate);
    line("SkillDamageMult", _skillDamageMult);
    Log::Info(std::string(45, '-'));
}

} // namespace Vantrel
