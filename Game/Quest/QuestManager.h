#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Math/Vector.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/Types/OnBoardingTypes.h"
#include "Game/Types/QuestInfo.h"
#include "Game/Types/QuestTypes.h"
#include <memory>
#include <unordered_set>
#include <vector>

namespace Engine {
class Sprite;
}
namespace Quorvel::Statics {
struct QuestData;
}
namespace Vantrel {

struct EventParam_Basic;
class NPC;
class SaveData_Quest;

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
class QuestManager {
public:
    static constexpr int32_t SOUL_QUEST_GROUP_ID = 0, MAIN_QUEST_GROUP_ID = 1;
    static constexpr const char* ICN_PATH_QUEST = "Quest/Icon/";

    static bool Init(); // once; before it, whoever asks for quests finds none
    static void Release();
    static bool IsInit() { return _isInit; }
    static void ReserveSave();
    static void ReserveLoosySave();

    static void ReceiveQuest(int32_t groupId); // the group's next one
    static void GoOn();                        // the world stands: who has no quest of a line gets its next one
    static void UpdateEventCount(E_GlobalEventType type, const EventParam_Basic& param);

    static const OrderedMap<int32_t, QuestInfo>* ActiveQuestInfos(); // by group; none without a save record
    static const QuestInfo* GetQuestInfo(int32_t groupId) { return Find(groupId); }
    static int32_t GetCurrentQuestId(int32_t groupId); // 0 when the group has none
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
    static bool IsQuestCompleted(int32_t questId) { return _completedQuests.contains(questId); }
    static bool IsFinishQuestGroup(int32_t groupId);
    static bool CanRegisterQuest(int32_t groupId); // its first quest is still to be done
    static bool HasBegun(E_TutoProgress step);     // a quest that sets it was received

    // Characters that give a group's quests
    static void RegisterQuestVender(int32_t groupId, NPC* npc);
    static void UnRegisterQuestVender(int32_t groupId, NPC* npc);
    static void UnRegisterQuestVender(int32_t groupId);

    // While a type is in this list, its quests count as achieved when they are received.
    static void AddFreePassCondition(E_GlobalEventType type);
    static void RemoveFreePassCondition(E_GlobalEventType type);
    static void ClearFreePassCondition() { _freePassCondition.clear(); }
    static bool CheckFreePassCondition(E_GlobalEventType type);

    // Bosses of the main line, each of which opens a stage
    static void ClearMainQuest(int32_t killedEnemyID);
    static bool IsMainQuestCleared(int32_t bossIndex);
    static int32_t GetMainQuestClearCount();
    static int32_t MainQuestClearedCount() { return GetMainQuestClearCount(); }
    static int32_t MainQuestCount() { return _mainQuestCount; }
    static float GetMainQuestClearRate();

    static void FocusCameraToQuest(const QuestData* quest);

    // For views. All outputs are -1 when the group has no quest.
    static void GetQuestProgression(int32_t groupId, float& rate, int64_t& progressionCount, int64_t& conditionCount);
    static Sprite* GetQuestIcon(int32_t questId);
    static Sprite* GetRewardIcon(int32_t questId);
    static std::string GetDescText_FilledWithConditions(int32_t questId);

    static std::vector<int32_t> GetQuestTargetUnitIDList(); // enemies that active quests ask for
    static bool IsSkipCamera() { return _isSkipCamera; }
    static void SetIsSkipCamera(bool isSkipCamera) { _isSkipCamera = isSkipCamera; }

    static inline Event<int32_t> OnQuestReceived, OnQuestProgressChanged, OnQuestAchieved, OnQuestCleared,
        OnQuestAllCleared; // with the group

    // For the developer's console
    static void Cheat_CompleteQuestsOnce(int32_t groupId);
    static void Cheat_CompleteQuestsOnceTime();
    static void Cheat_CompleteQuestsAll(int32_t groupId);
    static void Cheat_RemoveQuestGroup(int32_t groupId);
    static void CheatResetMainQuestObject();

private:
    static QuestInfo* Find(int32_t groupId);
    static void Recall();

    static inline std::shared_ptr<SaveData_Quest> _saveData;
    static inline bool _isInit = false;
    static inline OrderedMap<int32_t, QuestGroupInfo> _questGroupInfos;
    static inline std::unordered_set<int32_t> _completedQuests;
    static inline OrderedMap<int32_t, std::vector<Ref<NPC>>> _questVenders;
    static inline std::vector<E_GlobalEventType> _freePassCondition;
    static inline OrderedMap<int32_t, int32_t> _enemyBossDict; // enemy to its place in the main line
    static inline int32_t _mainQuestCount = 0;
    static inline bool _isSkipCamera = false;
};

} // namespace Vantrel
