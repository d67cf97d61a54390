#pragma once
#include "Game/Battle/CharacterStateMachine.h"
#include <memory>

namespace Vantrel {

class Enemy;

ENUM(E_EnemyState, None = 0, Idle = 1, Attack = 2, Die = 3, Wandering = 4, Retreat = 5, Chase = 6, Patrol = 7, FlyPatrol = 8, Watch = 9,
     Flee = 10)

using EnemyStateMachine = CharacterStateMachine<E_EnemyState>;

// What an enemy does by itself. The same keys mean different behaviour for different kinds.
class EnemyStateMachineFactory {
public:
    static std::unique_ptr<EnemyStateMachine> CreateStateMachine(Enemy* enemy);
};

} // namespace Vantrel
