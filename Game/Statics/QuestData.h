#pragma once
#include "Framework/Statics/DataBase.h"
#include "Game/Types/QuestTypes.h"
#include "Game/Types/StackableItemType.h"

namespace Quorvel::Statics {

using namespace Vantrel;

struct QuestData : Data {
    int GroupId = 0; // one quest of a group at a time, in order of id
    int Quest_Type = 0;
    int Condition_Type = 0, Condition_Param = 0; // the event that counts, and its parameter
    int64_t Condition_Value = 0;
    bool Accumulate = false;          // counts what was done before, too
    bool ImmediatelyComplete = false; // pays without being claimed
    int Reward_Type = 0, Reward_Param = 0;
    int64_t Reward_Value = 0;
    std::string Title, Desc;
    std::string Talk;                                    // what its giver says meanwhile; empty: the usual
    std::string StartOnboarding, CondFinishedOnboarding; // tutorial steps

    E_QuestType Quest_Type_Enum{};
    E_GlobalEventType Condition_Type_Enum{};
    E_ItemType Reward_Type_Enum{};

    static std::vector<const QuestData*> GetAllData() { return DataBase::GetValues<QuestData>(); }
    static const QuestData* Get(int id) { return DataBase::Get<QuestData>(id); }

    void ParseJson() override;
    FIELDS(QuestData, Data, GroupId, Quest_Type, Condition_Type, Condition_Param, Condition_Value, Accumulate, ImmediatelyComplete,
           Reward_Type, Reward_Param, Reward_Value, Title, Desc, Talk, StartOnboarding, CondFinishedOnboarding)
};

// A character that gives a group's quests.
struct NpcData : Data {
    std::string Name;
    int QuestGroupId = 0;
    std::string Talk, TalkAchieved; // what stands in the speech bubble, and while a reward waits

    static std::vector<const NpcData*> GetAllData() { return DataBase::GetValues<NpcData>(); }
    static const NpcData* Get(int id) { return DataBase::Require<NpcData>(id); }
    FIELDS(NpcData, Data, Name, QuestGroupId, Talk, TalkAchieved)
};

} // namespace Quorvel::Statics
