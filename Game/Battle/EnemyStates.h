#pragma once
#include "Game/Battle/CharacterStateMachine.h"
#include "Game/Types/BattleTypes.h"
#include <memory>

namespace Vantrel {

class Enemy;

using EnemyStateMachine = CharacterStateMachine<E_EnemyState, Enemy>;

// What an enemy does by itself. The same keys mean different behaviour for different kinds.
class EnemyStateMachineFactory {
public:
    static std::unique_ptr<EnemyStateMachine> CreateStateMachine(Enemy* enemy);
};

} // namespace Vantrel
