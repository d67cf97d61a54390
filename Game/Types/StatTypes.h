#pragma once
#include "Engine/Core/Enum.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// The hero's stats; rates are in thousandths.
ENUM(EStat, None = 0, Dps = 1, Hp = 2, AttackSpeedRate = 3, MoveSpeed = 4, CriticalRate = 5, CriticalDamageRate = 6, HpRegen = 7,
     DoubleAttackRate = 8, TripleAttackRate = 9, VampRate = 10, SkillCoolDownRate = 11, Cargo = 12, SkillDamageRate = 13)

// Where a part of a stat comes from.
ENUM(EStatContentType, None = 0, Base = 1, PlayerLevel = 2, Ability = 3, Weapon = 4, WeaponOption = 5, WeaponLevelBonus = 6, Costume = 7,
     SpecialUpgrade = 8)

} // namespace Vantrel
