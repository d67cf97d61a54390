/*
 * Converts three number columns of a quest row to enums, giving Take each column's name.
 */
#include "Game/Statics/QuestData.h"

namespace Quorvel::Statics {

void QuestData::ParseJson() {
    Take(Quest_Type_Enum, Quest_Type, "Quest_Type");
    Take(Condition_Type_Enum, Condition_Type, "Condition_Type");
    Take(Reward_Type_Enum, Reward_Type, "Reward_Type");
}

} // namespace Quorvel::Statics
