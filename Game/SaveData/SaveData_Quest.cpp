/*
 * Saves and loads the finished quests, the main line's clears and the active quest of each group.
 * QuestsAside is written only when it holds something, but is visited on every load.
 */
#include "Game/SaveData/SaveData_Quest.h"
#include "Game/SaveData/SaveNode.h"

namespace Vantrel {

static constexpr char KEY_COMPLETED_QUESTS[] = "cmp", KEY_MAIN_QUEST[] = "mq", KEY_ACTIVE_QUEST_GROUP[] = "quest_group",
                      KEY_ASIDE[] = "aside";

void SaveData_Quest::Members(SaveNode& node) {
    node.Collection(KEY_COMPLETED_QUESTS, CompletedQuests);
    node.Collection(KEY_MAIN_QUEST, MainQuestClears);
    node.Collection(KEY_ACTIVE_QUEST_GROUP, _activeQuestInfos);
    if (node.IsLoading() || !QuestsAside.IsEmpty()) node.Collection(KEY_ASIDE, QuestsAside);
}

} // namespace Vantrel
