#pragma once
#include "Game/Battle/CharacterStateMachine.h"

namespace Vantrel {

class Player;

ENUM(E_UnitState, None = 0, Idle = 1, Attack = 2, Die = 3, Landing = 4, Carry = 5, StandUp = 6, ItemGet = 7, EnterHomePortal = 8,
     ExitPortal = 9, HandCrafting = 10, Negotiating = 11, AxeChopping = 12, PickPicking = 13, Mowing = 14, AutoMode_Idle = 15,
     AutoMode_Attack = 16, Wandering = 17, Retreat = 18, Patrol = 19, Ally_ReGroup = 20, Attack_Sword = 21, Attack_CrossBow = 22,
     Attack_Dagger = 23, Attack_Morningstar = 24, Attack_Gun = 25, Attack_Wand = 26)

// What the hero does. Most actions end with their animation, which tells him so: Player::TerminateState.
void RegisterPlayerStates(CharacterStateMachine<E_UnitState>& machine);

} // namespace Vantrel
