#pragma once
#include "Framework/Util/OrderedMap.h"
#include "Game/SaveData/SaveDataBase.h"
#include "Game/Types/QuestInfo.h"

namespace Vantrel {

// Finished quests, beaten bosses, and the active quest of each group.
class SaveData_Quest : public SaveDataBase {
public:
    std::vector<int32_t> CompletedQuests;                                            // in the order of completion
    OrderedMap<int32_t, bool> MainQuestClears;                                       // by the boss's place in the main line
    OrderedMap<int32_t, QuestInfo>& ActiveQuestInfos() { return _activeQuestInfos; } // by group
    OrderedMap<int32_t, QuestInfo> QuestsAside; // at which he stood, and which the table of this start doesn't know

    std::string Filename() const override { return "save_quest"; }

protected:
    void Members(SaveNode& node) override;

private:
    OrderedMap<int32_t, QuestInfo> _activeQuestInfos;
};

} // namespace Vantrel
