/*
 * Saves and loads the ability levels as one collection under a single key.
 */
#include "Game/SaveData/SaveData_Ability.h"
#include "Game/SaveData/SaveNode.h"

namespace Vantrel {

static constexpr char KEY_ABILITY_LEVELS[] = "lvs";

void SaveData_Ability::Members(SaveNode& node) { node.Collection(KEY_ABILITY_LEVELS, AbilityLevelDict); }

} // namespace Vantrel
