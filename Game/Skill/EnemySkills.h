#pragma once
#include "Game/Skill/EnemySkill.h"
#include <map>
#include <memory>

namespace Vantrel {

// All skills of foes, by their keys. Those of the hero are components named after theirs: SK_BA_Sword ...
using EnemySkillSet = std::map<E_SkillKeyType, std::unique_ptr<EnemySkillBase>>;
EnemySkillSet MakeEnemySkills();

} // namespace Vantrel
