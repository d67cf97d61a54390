#pragma once
#include "Game/Types/BattleTypes.h"

namespace Vantrel {

template<class Key, class Host> class CharacterStateMachine;
class Player;

// What the hero does. Most actions end with their animation, which tells him so: Player::TerminateState.
void RegisterPlayerStates(CharacterStateMachine<E_UnitState, Player>& machine);

} // namespace Vantrel
