#pragma once
#include "Game/Skill/EnemySkill.h"
#include <map>
#include <memory>

namespace Vantrel {

// The ordinary blows and shots of foes, by their keys. Those of the hero are components named after theirs: SK_BA_Sword ...
std::map<E_SkillKeyType, std::unique_ptr<EnemySkillBase>> MakeEnemyBasicAttacks();

} // namespace Vantrel
