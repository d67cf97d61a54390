#pragma once
#include "Engine/Core/Enum.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// What the hero trains for gold. Saved by number.
ENUM(E_AbilityType, None = 0, Power = 1, Cargo = 2, MoveSpeed = 3, Hp = 4, Crit_Rate = 5, AttackSpeed = 8, Crit_Damage = 9, HPRegen = 10,
     DoubleAttack_Rate = 11, TripleAttack_Rate = 12)

} // namespace Vantrel
