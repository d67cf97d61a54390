#pragma once
#include "Engine/Core/Enum.h"
#include "Game/Types/Names.h"

namespace Vantrel {

ENUM(E_Camp, None = 0, Ally = 1, Enemy = 2)
ENUM(E_TargetCamp, None = 0, Ally = 1, Opposite = 2) // seen from who fires
ENUM(E_UnitSize, Unknown = -1, Small = 0, Medium = 1, Large = 2)
ENUM(E_EnemyType, Normal = 0, Elite = 1, Boss = 2, Unique = 3, Fly = 4, Special = 5)
ENUM(EEnemyAttitude, None = 0, Ignore = 1, Watch = 2, Fight = 3, Flee = 4)

ENUM(E_Bullet_FireType, Unknown = -1, JustStay = 0, Straight = 1, Bowshot = 2, Bowshot_FixedTime = 3)
ENUM(E_AimingTargetType, Unknown = -1, Oppo_Nearest = 0, Oppo_Farest = 1, Enemy_Nearest = 2, Enemy_Farest = 3, Player = 4)
ENUM(E_AnchorPoint, NONE = 0, ROOT = 1, OVERHEAD = 2, GUNFIRE = 3, HIP = 4, CENTER = 5, TARGET_ROOT = 6)
ENUM(E_PoolType, NONE = 0, Player = 1, Enemy = 100) // whose effects a pool keeps

} // namespace Vantrel
