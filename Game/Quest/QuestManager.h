#pragma once
#include "Engine/Core/PerRun.h"
#include "Engine/Math/Vector.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/Quest/BossLine.h"
#include "Game/Quest/QuestDisplay.h"
#include "Game/Types/OnBoardingTypes.h"
#include "Game/Types/QuestInfo.h"
#include "Game/Types/QuestTypes.h"
#include <unordered_set>
#include <vector>

namespace Vantrel {

struct EventParam_Basic;
class NPC;

// The quests of one group, in the order in which they are given.
class QuestGroupInfo {
public:
    explicit QuestGroupInfo(int32_t groupId = 0) : _groupId(groupId) {}

    int32_t GroupId() const { return _groupId; }
    const std::vector<int32_t>& QuestIds() const { return _questIds; }
    void RegisterToQuestGroup(int32_t questId);
    int32_t GetNextQuestId(int32_t curQuestId) const; // after the last one its id + 1; -1 when there is none
    bool IsContainQuestId(int32_t questId) const { return _questIdKeys.contains(questId); }
    bool IsLastQuestId(int32_t questId) const { return !_questIds.empty() && _questIds.back() == questId; }

private:
    int32_t _groupId;
    std::vector<int32_t> _questIds;
    std::unordered_set<int32_t> _questIdKeys;
};

// Gives, advances and pays quests: one at a time in each group. A quest counts one kind of event.
// One event may go a long way within its call: progress, achieved, completed and paid, next quest received, which counts events again.
class QuestManager : public BossLine, public QuestDisplay {
public:
    static constexpr int32_t SOUL_QUEST_GROUP_ID = 0, MAIN_QUEST_GROUP_ID = 1;

    static bool Init(); // once; before it, whoever asks for quests finds none
    static void Release();

    static void ReceiveQuest(int32_t groupId); // the group's next one
    static void GoOn();                        // the world stands: who has no quest of a line gets its next one
    static void UpdateEventCount(E_GlobalEventType type, const EventParam_Basic& param);

    static const OrderedMap<int32_t, QuestInfo>* ActiveQuestInfos(); // by group; none without a save record
    static const QuestInfo* GetQuestInfo(int32_t groupId) { return Find(groupId); }
    static int32_t GetCurrentQuestId(int32_t groupId);                                             // 0 when the group has none
    static const Quorvel::Statics::QuestData* CurrentQuest(int32_t groupId = MAIN_QUEST_GROUP_ID); // or none
    static const Quorvel::Statics::QuestData*
    QuestToDo(int32_t groupId = MAIN_QUEST_GROUP_ID); // that one, while its target is not yet reached
    static const QuestGroupInfo* GetQuestGroupInfo(int32_t groupId);
    static int64_t GetProgressValue(int32_t groupId);
    static void SetProgressValue(int32_t groupId, int64_t value);

    static bool IsAchievedQuest(int32_t groupId); // its target is reached
    static bool TryAchieve(int32_t groupId);
    static void Achieve(int32_t groupId);
    // A claimed quest pays and hands on to the next. Rewards fly in from the given point; zero is none.
    static bool TryCompleteQuest(int32_t groupId, int32_t& nextQuestID, const Vector3& rewardSpreadWorldPos = {});
    static void CompleteQuest(int32_t groupId, int32_t& nextQuestID, const Vector3& rewardSpreadWorldPos, bool isGiveReward);
    static void GetReward(int32_t groupID, const Vector3& rewardSpreadWorldPos) { GetReward(GetQuestInfo(groupID), rewardSpreadWorldPos); }
    static void GetReward(const QuestInfo* questInfo, const Vector3& rewardSpreadWorldPos);

    static int32_t GetNextQuestId(int32_t groupId);
    static bool IsLastQuestFinished(int32_t groupId);
    static bool IsQuestCompleted(int32_t questId);
    static bool IsFinishQuestGroup(int32_t groupId);
    static bool CanRegisterQuest(int32_t groupId);      // its first quest is still to be done
    static bool HasBegun(E_TutoProgress step);          // a quest that sets it was received
    static std::string WhenBegins(E_TutoProgress step); // "with your next task", "in 3 tasks"

    // Characters that give a group's quests
    static void RegisterQuestVender(int32_t groupId, NPC* npc);
    static void UnRegisterQuestVender(int32_t groupId, NPC* npc);
    static void UnRegisterQuestVender(int32_t groupId);

    // While a type is in this list, its quests count as achieved when they are received.
    static void AddFreePassCondition(E_GlobalEventType type);
    static void RemoveFreePassCondition(E_GlobalEventType type);
    static void ClearFreePassCondition();
    static bool CheckFreePassCondition(E_GlobalEventType type);

    static std::vector<int32_t> GetQuestTargetUnitIDList(); // enemies that active quests ask for
    static bool IsSkipCamera();
    static void SetIsSkipCamera(bool isSkipCamera);

    static inline RunEvent<int32_t> OnQuestReceived, OnQuestProgressChanged, OnQuestAchieved, OnQuestCleared,
        OnQuestAllCleared; // with the group

    // For the developer's console
    static void Cheat_CompleteQuestsOnce(int32_t groupId);
    static void Cheat_CompleteQuestsOnceTime();
    static void Cheat_CompleteQuestsAll(int32_t groupId);
    static void Cheat_RemoveQuestGroup(int32_t groupId);

private:
    static QuestInfo* Find(int32_t groupId);
    static void Recall();
    static void PassOver(const QuestGroupInfo& group, QuestInfo& info);
};

} // namespace Vantrel
