/*
 * Names the camps, unit kinds, states and firing modes of a battle, each with a fixed number. The
 * hero's and the enemies' states number the same names differently (Wandering is 17 and 4), so
 * never cast one to the other. E_SkillKeyType is only declared, with int beneath, so its
 * definition must keep that type.
 */
#pragma once
#include "Engine/Core/Enum.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// An absolute side, whereas E_TargetCamp is relative: Opposite, seen from an Enemy, means Ally.
// Both use 2 for their last member, so a cast between them would compile and mislead.
ENUM(E_Camp, None = 0, Ally = 1, Enemy = 2)
ENUM(E_TargetCamp, None = 0, Ally = 1, Opposite = 2) // seen from who fires
ENUM(E_UnitSize, Unknown = -1, Small = 0, Medium = 1, Large = 2)
ENUM(E_EnemyType, Normal = 0, Elite = 1, Boss = 2, Unique = 3, Fly = 4, Special = 5)
ENUM(EEnemyAttitude, None = 0, Ignore = 1, Watch = 2, Fight = 3, Flee = 4)

// What the hero does, and what his foes do
ENUM(E_UnitState, None = 0, Idle = 1, Attack = 2, Die = 3, Landing = 4, Carry = 5, StandUp = 6, ItemGet = 7, EnterHomePortal = 8,
     ExitPortal = 9, HandCrafting = 10, Negotiating = 11, AxeChopping = 12, PickPicking = 13, Mowing = 14, AutoMode_Idle = 15,
     AutoMode_Attack = 16, Wandering = 17, Retreat = 18, Patrol = 19, Ally_ReGroup = 20, Attack_Sword = 21, Attack_CrossBow = 22,
     Attack_Dagger = 23, Attack_Morningstar = 24, Attack_Gun = 25, Attack_Wand = 26)
ENUM(E_EnemyState, None = 0, Idle = 1, Attack = 2, Die = 3, Wandering = 4, Retreat = 5, Chase = 6, Patrol = 7, FlyPatrol = 8, Watch = 9,
     Flee = 10)

ENUM(E_Bullet_FireType, Unknown = -1, JustStay = 0, Straight = 1, Bowshot = 2, Bowshot_FixedTime = 3)
ENUM(E_AimingTargetType, Unknown = -1, Oppo_Nearest = 0, Oppo_Farest = 1, Enemy_Nearest = 2, Enemy_Farest = 3, Player = 4)
ENUM(E_AnchorPoint, NONE = 0, ROOT = 1, OVERHEAD = 2, GUNFIRE = 3, HIP = 4, CENTER = 5, TARGET_ROOT = 6)
ENUM(E_PoolType, NONE = 0, Player = 1, Enemy = 100) // whose effects a pool keeps

enum class E_SkillKeyType : int; // its members: SkillKeyType.h

} // namespace Vantrel
