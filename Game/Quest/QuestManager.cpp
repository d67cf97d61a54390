/*
 * Leads the player through groups of quests, with one active entry for each group in the save
 * record. Init builds the groups from the quest table and repairs the record; GoOn then hands out
 * what is due. A counted event enters at UpdateEventCount and runs through SetProgressValue,
 * TryAchieve and Achieve; a claim enters at TryCompleteQuest, where CompleteQuest pays and calls
 * ReceiveQuest for the next one. All this nests in one call and tells listeners on the way, so the
 * active entry may already be another quest when a call returns. What isn't saved lives in run
 * until Release.
 */
#include "Game/Quest/QuestManager.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Game/Common/AnalyticsHelper.h"
#include "Game/Common/CameraManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/NPC.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_Ability.h"
#include "Game/SaveData/SaveData_Quest.h"
#include "Game/SaveData/SaveData_Weapon.h"
#include "Game/SaveData/SaveData_World.h"
#include "Game/Statics/ConfigData.h"
#include "Game/Statics/QuestData.h"
#include "Game/Types/Gain.h"
#include "Game/UserCurrency/PlayerLevel.h"
#include "Game/UserCurrency/Purse.h"
#include "Game/Weapon/Arsenal.h"
#include <algorithm>

namespace Vantrel {

static LogClassPrinter _logClassPrinter("QuestManager", "33ffcc");

// --- A group

void QuestGroupInfo::RegisterToQuestGroup(int32_t questId) {
    // The list keeps the order of giving, the set answers IsContainQuestId quickly. Both must hold
    // the same ids.
    _questIds.push_back(questId);
    _questIdKeys.insert(questId);
}
// Needs the ids in ascending order, as the last one is taken from the back and the next one is the
// first larger id. With 11, 12 and 15: after 12 comes 15, after 13, which isn't in the list, also
// 15, after 15 comes 16, and after 20 comes -1. From 0 it gives 11, the first one.
int32_t QuestGroupInfo::GetNextQuestId(int32_t curQuestId) const {
    if (IsLastQuestId(curQuestId)) return curQuestId + 1;
    auto next = std::ranges::find_if(_questIds, [curQuestId](int32_t id) { return id > curQuestId; });
    return next == _questIds.end() ? -1 : *next;
}

// --- Start and end

struct QuestRun {
    OrderedMap<int32_t, QuestGroupInfo> groups;
    // The same ids as the record's CompletedQuests, as a set for quick lookup. FillGaps and
    // CompleteQuest add a new id to both.
    std::unordered_set<int32_t> completed;
    // By group. An entry may have become empty, so each is tested before it is called.
    OrderedMap<int32_t, std::vector<Ref<NPC>>> givers;
    std::vector<E_GlobalEventType> freePasses;
    Hold cameraStays;
};
static PerRun<QuestRun> run;

// The order matters: the groups and the completed ids must stand before Recall, which walks
// through the groups and asks IsQuestCompleted. Without a record it returns false, with the groups
// already filled.
bool QuestManager::Init() {
    if (IsInit()) return true;
    // A try that failed for want of a record has left its groups here. Without clearing, the next
    // one would register every id a second time.
    run->groups.Clear();
    for (auto* quest : QuestData::GetAllData()) {
        if (!run->groups.Contains(quest->GroupId)) run->groups[quest->GroupId] = QuestGroupInfo(quest->GroupId);
        run->groups[quest->GroupId].RegisterToQuestGroup(quest->id);
    }

    ListBosses();
    if (!TakeRecord()) {
        Log::Error("[QuestManager - OnInit] ManagedData is null !");
        return false;
    }
    run->completed.insert(Record()->CompletedQuests.begin(), Record()->CompletedQuests.end());
    Recall();
    return true;
}

// An empty or unknown name gives None, which SetStep and the other callers take as "no step".
static E_TutoProgress StepOf(const std::string& name) {
    E_TutoProgress step;
    return !name.empty() && TryParse(name, step, true) ? step : E_TutoProgress::None;
}

static void SetStep(const std::string& name) {
    if (E_TutoProgress step = StepOf(name); step != E_TutoProgress::None) OnBoardingManager::SetOnBoardingStep(step);
}

// Levels are told anew at each start. Progress that was saved for one may have been another's, before an update changed the quest.
static bool AsksForLevel(const QuestData& quest) {
    using enum E_GlobalEventType;
    constexpr E_GlobalEventType levels[] = {Upgrade_Reached, Build_SpecificBuilding_LevelUp, Level_Reached, UnlockWeaponSlot,
                                            Chest_SlotOpen};
    // Only for quests that read the running counter. One that counts from its own start keeps its
    // saved progress, even with a type from this list.
    return quest.Accumulate && std::ranges::count(levels, quest.Condition_Type_Enum) > 0;
}
// The saved step is a lesson of the quest that was in the place of today's. Those that offer houses stay.
static bool IsLeftBehind(E_TutoProgress step, E_TutoProgress start) {
    using enum E_TutoProgress;
    // The first range stops before UpgradeBonFire, the second includes BuildStair_6.
    bool offersHouse = (step >= PurchaseBonFire && step < UpgradeBonFire) || (step >= BuildLadder_1 && step <= BuildStair_6);
    if (step == start || step == None || offersHouse) return false;
    // Only rows that also name a finishing step count here; a step that begins a quest without one
    // is not taken as left behind.
    auto beginsWithIt = [step](const QuestData* row) {
        return StepOf(row->StartOnboarding) == step && !row->CondFinishedOnboarding.empty();
    };
    bool isAbility = step >= UpgradePower && step <= UpgradeTripleAttackAttackChance_Button;
    return isAbility || std::ranges::any_of(QuestData::GetAllData(), beginsWithIt);
}

// Those that an earlier version did not know have waited.
static void TakeUpWaiting(SaveData_Quest& record) {
    for (auto& [groupId, waiting] : record.QuestsAside) {
        auto* quest = QuestData::Get(waiting.QuestId);
        // Still unknown: the entry stays aside for a later start.
        if (!quest) continue;
        // A quest that was done in the meantime is just dropped from those waiting. Otherwise it
        // takes the group's place back from the quest given instead, with the progress it had.
        if (!QuestManager::IsQuestCompleted(quest->id)) {
            record.ActiveQuestInfos()[groupId] = waiting;
            SetStep(quest->StartOnboarding);
        }
        record.QuestsAside.Remove(groupId);
    }
}
static void FillGaps(SaveData_Quest& record) {
    for (auto& [groupId, group] : run->groups) {
        auto& ids = group.QuestIds();
        // ReceiveQuest counts Quest_Receive under the quest's id, so the counters still know what
        // was given when the record doesn't. The search from the back finds the latest.
        auto last = std::find_if(ids.rbegin(), ids.rend(), [](int32_t id) {
            return GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Quest_Receive, id) > 0;
        });
        // With ids 11, 12 and 13, of which 11 and 12 were received, a group without an entry goes
        // on at 12 with progress 0. The loop below then marks 11 as completed, without paying for
        // it.
        if (!QuestManager::GetQuestInfo(groupId) && last != ids.rend()) record.ActiveQuestInfos()[groupId] = {*last, 0, false};
        int32_t current = QuestManager::GetCurrentQuestId(groupId);
        for (int32_t id : ids) // those before it, also what was unknown while he passed it
            if (group.IsContainQuestId(current) && id < current && run->completed.insert(id).second) record.CompletedQuests.push_back(id);
    }
}
// What was raised, worn and asked for was counted.
static void CountAgain(SaveData_Quest& record) {
    // Raises a counter to what the records prove, and leaves one alone that is already as high or
    // higher.
    auto count = [](E_GlobalEventType type, int64_t least, int32_t param) {
        if (GlobalEventManager::GetEventAccumulativeCount(type, param) < least) GlobalEventManager::SetEventCount(type, least, param);
    };
    if (auto abilities = SaveDataManager::GetData<SaveData_Ability>())
        for (auto& [ability, level] : abilities->AbilityLevelDict) {
            // Level 1 is where an ability starts: level 5 means 4 upgrades, but 5 reached.
            count(E_GlobalEventType::Upgrade, int64_t(level) - 1, int32_t(ability));
            count(E_GlobalEventType::Upgrade_Reached, int64_t(level), int32_t(ability));
        }
    if (auto weapons = SaveDataManager::GetData<SaveData_Weapon>()) {
        count(E_GlobalEventType::Weapon_Equip, int64_t(weapons->Equip_List.Count()), 0);
        count(E_GlobalEventType::UnlockWeaponSlot, weapons->UnlockedSlotCount, 0); // the first one is a gift
    }
    count(E_GlobalEventType::Level_Reached, PlayerLevel::Level(), 0);
    // Comes after the counts above because it reads them. For a level quest the counter wins, even
    // when it is lower than the saved progress. For other accumulating quests the saved progress
    // lifts the counter, or the next event would set the progress back to a smaller number.
    for (auto& [groupId, info] : record.ActiveQuestInfos())
        if (auto* quest = QuestData::Get(info.QuestId); quest && AsksForLevel(*quest))
            info.QuestProgress = GlobalEventManager::GetEventAccumulativeCount(quest->Condition_Type_Enum, quest->Condition_Param);
        else if (quest && quest->Accumulate)
            count(quest->Condition_Type_Enum, info.QuestProgress, quest->Condition_Param);
}
// The tutorial's steps are gone through again, and open what they had opened. Its record may also be older than the quests'.
static void GoThroughSteps() {
    std::vector<const std::string*> steps;
    for (auto* quest : QuestData::GetAllData()) {
        bool isCurrent = QuestManager::GetCurrentQuestId(quest->GroupId) == quest->id,
             isCompleted = QuestManager::IsQuestCompleted(quest->id);
        // In table order, a quest's start before its end. The current quest adds its end only when
        // its target is reached.
        if (isCompleted || isCurrent) steps.push_back(&quest->StartOnboarding);
        if (isCompleted || (isCurrent && QuestManager::IsAchievedQuest(quest->GroupId))) steps.push_back(&quest->CondFinishedOnboarding);
    }
    auto hasOpened = [](const std::string* name) { return OnBoardingManager::HasOpened(StepOf(*name)); };
    auto* quest = QuestManager::CurrentQuest();
    const E_TutoProgress start = quest ? StepOf(quest->StartOnboarding) : E_TutoProgress::None;
    // Three reasons to go through the steps again: the tutorial stands at its beginning, a step
    // that was passed hasn't opened its contents, or the saved step belongs to another quest.
    if (OnBoardingManager::TutoProgress() <= E_TutoProgress::GameStarted || !std::ranges::all_of(steps, hasOpened) ||
        IsLeftBehind(OnBoardingManager::TutoProgress(), start))
        for (const std::string* name : steps) SetStep(*name);

    // Everybody is told the saved step. Where it was the end of a quest that asks for more since an update, that one leads on; where a
    // quest asks for less, nothing leads there any more.
    const E_TutoProgress step = OnBoardingManager::TutoProgress(),
                         end = quest ? StepOf(quest->CondFinishedOnboarding) : E_TutoProgress::None;
    const bool isAchieved = QuestManager::IsAchievedQuest(QuestManager::MAIN_QUEST_GROUP_ID);
    auto endsWithIt = [step](const QuestData* row) { return StepOf(row->CondFinishedOnboarding) == step; };
    // Say the saved step is the end of the current quest, with progress 5. If its target rose from
    // 5 to 8, it is no longer achieved and the step goes back to the start. The other way round,
    // with progress 6, a target that fell from 8 to 5 and the step still at the start, isLate
    // moves it to the end.
    bool isLeftAlone = start != E_TutoProgress::None && !isAchieved && std::ranges::any_of(QuestData::GetAllData(), endsWithIt);
    bool isLate = isAchieved && end != E_TutoProgress::None && step == start;
    OnBoardingManager::SetTutoProgress(isLeftAlone ? start : isLate ? end : step);
}
// What the records say together: one that was lost is made good from the others, or he could never go on.
void QuestManager::Recall() {
    // Each step builds on those before it. Waiting quests take their places first, so that
    // FillGaps sees which groups are really without one; CountAgain then needs all active entries,
    // and GoThroughSteps needs the completed ids and the progress.
    TakeUpWaiting(*Record());
    FillGaps(*Record());
    CountAgain(*Record());
    RecallBosses();
    GoThroughSteps();
}

// Dropping run takes the groups, completed ids, givers, free passes and the camera hold away
// together. Init must build them again before quests can go on.
void QuestManager::Release() {
    LeaveRecord();
    run.Reset();
}

// --- What is asked

const OrderedMap<int32_t, QuestInfo>* QuestManager::ActiveQuestInfos() { return Record() ? &Record()->ActiveQuestInfos() : nullptr; }
// Points at the entry in the record itself: what is written through it is what gets saved, and a
// quest received later for the group shows up in the same entry.
QuestInfo* QuestManager::Find(int32_t groupId) { return Record() ? Record()->ActiveQuestInfos().Find(groupId) : nullptr; }
int32_t QuestManager::GetCurrentQuestId(int32_t groupId) {
    auto* info = GetQuestInfo(groupId);
    return info ? info->QuestId : 0;
}
const QuestData* QuestManager::CurrentQuest(int32_t groupId) { return QuestData::Get(GetCurrentQuestId(groupId)); }
const QuestData* QuestManager::QuestToDo(int32_t groupId) { return IsAchievedQuest(groupId) ? nullptr : CurrentQuest(groupId); }
int64_t QuestManager::GetProgressValue(int32_t groupId) {
    auto* info = GetQuestInfo(groupId);
    return info ? info->QuestProgress : 0;
}
const QuestGroupInfo* QuestManager::GetQuestGroupInfo(int32_t groupId) {
    auto* group = run->groups.Find(groupId);
    if (!group) Log::Error(Format("QuestData에 없는 GroupId({0})를 요청했습니다.", groupId));
    return group;
}
// Without an active entry it is the group's first quest. -1 means an unknown or empty group, or
// nothing beyond the current id. After the last quest it is that id + 1, which the group doesn't
// contain, so callers must still look the quest up.
int32_t QuestManager::GetNextQuestId(int32_t groupId) {
    auto* group = GetQuestGroupInfo(groupId);
    if (!group) return -1;
    auto* info = GetQuestInfo(groupId);
    if (info) return group->GetNextQuestId(info->QuestId);
    return group->QuestIds().empty() ? -1 : group->QuestIds().front();
}
// True between the completion of the last quest and the change of its entry. Once CompleteQuest
// has moved that entry to the last id + 1, this is false again; IsFinishQuestGroup goes by the
// completed ids and stays true.
bool QuestManager::IsLastQuestFinished(int32_t groupId) {
    auto* group = GetQuestGroupInfo(groupId);
    return group && group->IsLastQuestId(GetCurrentQuestId(groupId)) && IsQuestCompleted(GetCurrentQuestId(groupId));
}
bool QuestManager::IsQuestCompleted(int32_t questId) { return run->completed.contains(questId); }
bool QuestManager::IsFinishQuestGroup(int32_t groupId) {
    auto* group = GetQuestGroupInfo(groupId);
    return group && std::ranges::all_of(group->QuestIds(), IsQuestCompleted);
}
bool QuestManager::CanRegisterQuest(int32_t groupId) {
    auto* group = GetQuestGroupInfo(groupId);
    return group && !group->QuestIds().empty() && !IsQuestCompleted(group->QuestIds().front());
}
bool QuestManager::HasBegun(E_TutoProgress step) {
    return step != E_TutoProgress::None && std::ranges::any_of(QuestData::GetAllData(), [step](auto* quest) {
               return StepOf(quest->StartOnboarding) == step &&
                      (IsQuestCompleted(quest->id) || GetCurrentQuestId(quest->GroupId) == quest->id);
           });
}
// Counts the main quests after the current one, in table order. At quest 10, with 11, 12 and 13 to
// come, a step that starts with 11 is "with your next task" and one that starts with 13 is "in 3
// tasks". A step that no coming quest starts gives "later", also when it has already begun.
std::string QuestManager::WhenBegins(E_TutoProgress step) {
    int count = 0;
    for (const QuestData* quest : QuestData::GetAllData()) {
        if (quest->GroupId != MAIN_QUEST_GROUP_ID || quest->id <= GetCurrentQuestId(MAIN_QUEST_GROUP_ID)) continue;
        ++count;
        if (StepOf(quest->StartOnboarding) == step) return count == 1 ? "with your next task" : Format("in {0} tasks", count);
    }
    return "later";
}
// False as well when the entry's id has no row in the table, so such an entry can't be claimed.
// Progress beyond the target counts as reached.
bool QuestManager::IsAchievedQuest(int32_t groupId) {
    auto* info = GetQuestInfo(groupId);
    auto* quest = info ? QuestData::Get(info->QuestId) : nullptr;
    return quest && info->QuestProgress >= quest->Condition_Value;
}
// For this event type the quest's parameter is the enemy's id. Two groups that ask for the same
// enemy list it twice.
std::vector<int32_t> QuestManager::GetQuestTargetUnitIDList() {
    std::vector<int32_t> enemies;
    if (Record())
        for (auto& [groupId, info] : Record()->ActiveQuestInfos())
            if (auto* quest = QuestData::Get(info.QuestId); quest && quest->Condition_Type_Enum == E_GlobalEventType::Kill_SpecificEnemy)
                enemies.push_back(quest->Condition_Param);
    return enemies;
}

// --- A quest's way: received, advanced, achieved, completed and paid, next one received

void QuestManager::ReceiveQuest(int32_t groupId) {
    if (!Record()) return;
    auto* group = run->groups.Find(groupId);
    if (!group) return Log::Error(Format("해당 GroupId({0})가 statics에 등록되지 않았습니다.", groupId));
    // An entry that is cleared and points past the group's ids means that everything is done:
    // nothing more to give.
    auto* before = GetQuestInfo(groupId);
    if (before && before->IsClearedAll && !group->IsContainQuestId(before->QuestId)) return;

    // Starts after the current entry, or at the first quest without one.
    int32_t id = GetNextQuestId(groupId);
    while (IsQuestCompleted(id) && !group->IsLastQuestId(id)) id = group->GetNextQuestId(id); // while an earlier one was unknown
    auto* quest = QuestData::Get(id);
    if (!quest) return Log::Info("[{0}] id: {1}에 대한 퀘스트가 존재하지 않습니다.", "QuestManager", id);
    // An accumulating quest also counts what was done before it was given: with 7 on the counter
    // and a target of 5 it starts at 7, and TryAchieve below achieves it at once. Others start at
    // 0.
    int64_t done =
        quest->Accumulate ? GlobalEventManager::GetEventAccumulativeCount(quest->Condition_Type_Enum, quest->Condition_Param) : 0;
    // Stored before anybody is told, because the event count and the listeners below may ask for
    // the current quest or advance it.
    Record()->ActiveQuestInfos()[groupId] = {id, done, false};

    FocusCameraToQuest(quest);
    GlobalEventManager::AddEventCount(E_GlobalEventType::Quest_Receive, 1, id);
    OnQuestReceived(groupId);
    AnalyticsHelper::SendFunnel_Start(Format("Quest Start:{0}", id));
    SetStep(quest->StartOnboarding);
    // A free pass tells the listeners and sets the finishing step, but leaves the progress as it
    // is. The TryAchieve after it goes by the progress alone.
    if (CheckFreePassCondition(quest->Condition_Type_Enum)) Achieve(groupId);
    TryAchieve(groupId);
    ReserveSave();
}

// The quest at which he stands is none that there is: another version's, or a damaged number. It waits, and he goes on after the last one
// that he has done. Or there are more of them than when he had done all.
void QuestManager::PassOver(const QuestGroupInfo& group, QuestInfo& info) {
    // Must come before info is overwritten. One that already waits for this group is kept, and a
    // cleared entry has no progress worth keeping.
    if (!info.IsClearedAll && !Record()->QuestsAside.Contains(group.GroupId())) Record()->QuestsAside[group.GroupId()] = info;
    int32_t last = 0;
    for (int32_t id : group.QuestIds())
        if (IsQuestCompleted(id)) last = id;
    // Puts the group on its last completed quest, so that ReceiveQuest gives the one after it.
    // With ids 11, 12 and 13, of which 11 and 12 are done, an entry at 99 becomes 12 and 13
    // follows. With none done it is 0, and 11 follows.
    info = {last, 0, false};
    // All are done: the entry becomes the same end mark that CompleteQuest writes, and
    // ReceiveQuest stops at it.
    if (group.IsLastQuestId(last)) info = {last + 1, 0, true};
}
void QuestManager::GoOn() {
    using enum E_GlobalEventType;
    if (OnBoardingManager::IsDaggerEat() && !GlobalEventManager::GetEventAccumulativeCount(Guide_AcquireTutoDagger, 0))
        GlobalEventManager::AddEventCount(Guide_AcquireTutoDagger, 1, 0); // the game had ended while he held it up
    for (auto* quest : QuestData::GetAllData())                           // it used to open later
        if (quest->CondFinishedOnboarding == ToText(ConfigData::BatchMergeUnlockOnboardingProgress_Enum) && IsQuestCompleted(quest->id))
            OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenWeaponBatchMerge, true);
    for (int32_t groupId : {SOUL_QUEST_GROUP_ID, MAIN_QUEST_GROUP_ID}) {
        auto* info = Find(groupId);
        auto* group = run->groups.Find(groupId);
        // A sound entry is either in the group and not cleared, or past its ids and cleared. Equal
        // answers are the two odd cases: an unknown id that isn't cleared, or a cleared entry
        // whose id + 1 has since become a real quest.
        bool isNone = info && group && group->IsContainQuestId(info->QuestId) == info->IsClearedAll;
        if (isNone) PassOver(*group, *info);
        if (!info || isNone) {
            ReceiveQuest(groupId);
            continue;
        }
        // The counters may know more than an older record of the quests: what was built can't be built again.
        auto* quest = QuestData::Get(info->QuestId);
        if (!quest || !quest->Accumulate) continue;
        int64_t done = GlobalEventManager::GetEventAccumulativeCount(quest->Condition_Type_Enum, quest->Condition_Param);
        // Counters may raise a quest that is short of its target, but don't touch one that has
        // reached it. Level quests follow the counter both ways.
        bool isNews = info->QuestProgress < quest->Condition_Value && done > info->QuestProgress;
        // Taken before the progress changes. If a level quest drops below its target, say from 5
        // to 3 with a target of 5, its starting step is set again so that the player is led there
        // once more.
        bool wasAchieved = IsAchievedQuest(groupId);
        if (isNews || (AsksForLevel(*quest) && done != info->QuestProgress)) SetProgressValue(groupId, done);
        if (wasAchieved && !IsAchievedQuest(groupId)) SetStep(quest->StartOnboarding);
    }
}

void QuestManager::UpdateEventCount(E_GlobalEventType type, const EventParam_Basic& param) {
    if (!Init()) return;
    std::vector<int32_t> groupIds; // a quest that is completed here may hand out the first one of another group
    for (auto& [groupId, info] : Record()->ActiveQuestInfos()) groupIds.push_back(groupId);
    for (int32_t groupId : groupIds) {
        // Looked up anew in each round, since the round before may have changed or replaced this
        // group's quest.
        auto* info = GetQuestInfo(groupId);
        auto* quest = info && !info->IsClearedAll ? QuestData::Get(info->QuestId) : nullptr;
        if (!quest || quest->Condition_Type_Enum != type || quest->Condition_Param != param.EventParam) continue;
        // A quest that has reached its target and waits to be claimed counts no further; otherwise
        // each later event would tell its achievement again.
        if (info->QuestProgress >= quest->Condition_Value) continue;
        // The counter as it is now: the reward of another group's quest may have been counted since the event.
        SetProgressValue(groupId, quest->Accumulate ? GlobalEventManager::GetEventAccumulativeCount(type, param.EventParam)
                                                    : AddSaturated(info->QuestProgress, param.LastIncreasedCount));
        ReserveLoosySave();
    }
}

// Sets the value as given, without a limit at the target. After TryAchieve the entry may belong to
// the next quest, so nothing here may use info after it.
void QuestManager::SetProgressValue(int32_t groupId, int64_t value) {
    auto* info = Find(groupId);
    if (!info) return Log::Error(Format("가지지 않은 GroupId({0})입니다.", groupId));
    info->QuestProgress = value;
    ReserveSave();
    OnQuestProgressChanged(groupId);
    TryAchieve(groupId);
}

bool QuestManager::TryAchieve(int32_t groupId) {
    // Kept from before Achieve, which may complete the quest and move the group on; asked
    // afterwards, the answer would be about another quest.
    bool isAchieved = IsAchievedQuest(groupId);
    if (isAchieved) Achieve(groupId);
    return isAchieved;
}
// Doesn't check the progress; that is up to the caller, and free passes and the console use it
// without. The quest's row is fetched before the listeners run, so the finishing step is still
// this quest's if they lead on.
void QuestManager::Achieve(int32_t groupId) {
    int32_t questId = GetCurrentQuestId(groupId);
    auto* quest = QuestData::Get(questId);
    if (!quest) return Log::Error(Format("[QuestManager.Achieve] 활성화중인 퀘스트의 questId({0})가 비정상적입니다.", questId));
    OnQuestAchieved(groupId);
    SetStep(quest->CondFinishedOnboarding);
    // TryCompleteQuest asks for the target itself, so a free pass alone doesn't pay here.
    if (int32_t next; quest->ImmediatelyComplete) TryCompleteQuest(groupId, next);
}

// Returns whether the target was reached. If not, nothing changes and nextQuestID is -1.
bool QuestManager::TryCompleteQuest(int32_t groupId, int32_t& nextQuestID, const Vector3& rewardSpreadWorldPos) {
    const FuncLogPrinter& log = _logClassPrinter.GetFuncPrinter("TryCompleteQuest");
    log.Begin();
    nextQuestID = -1;
    bool isAchieved = IsAchievedQuest(groupId);
    if (isAchieved) {
        int32_t id = GetCurrentQuestId(groupId);
        // An active quest that is already among the completed ones is closed without a second
        // reward, so that the group can't get stuck on it.
        bool isCompleted = IsQuestCompleted(id);
        log.Log(Format(isCompleted ? "이미 클리어 한 퀘스트를 다시 클리어 요청합니다. 보상 안주고 강제 해결처리 합니다. : ID={0}"
                                   : "Quest Complete!!! ID={0}",
                       id));
        CompleteQuest(groupId, nextQuestID, rewardSpreadWorldPos, !isCompleted);
    } else
        log.Log(Format("IsAchievedQuest Fail Quest Group Id({0})", groupId));
    log.End();
    return isAchieved;
}

void QuestManager::CompleteQuest(int32_t groupId, int32_t& nextQuestID, const Vector3& rewardSpreadWorldPos, bool isGiveReward) {
    nextQuestID = -1;
    // Completed without reaching its target: the listeners and the finishing step still get their
    // turn before it is closed.
    if (!IsAchievedQuest(groupId)) Achieve(groupId);
    auto* info = Find(groupId);
    if (!info) return _logClassPrinter.Log("CompleteQuest", Format("activeQuestInfo가 null 입니다! : groupID={0}.", groupId));

    // Noted before it pays: whoever hears of the reward may claim again.
    int32_t id = info->QuestId;
    // insert tells whether the id is new. This keeps the record's list free of doubles and lets
    // the events and analytics below happen once for a quest.
    bool isFirstTime = run->completed.insert(id).second;
    if (isFirstTime) Record()->CompletedQuests.push_back(id);
    if (isGiveReward) GetReward(info, rewardSpreadWorldPos);
    if (isFirstTime) {
        OnQuestCleared(groupId);
        GlobalEventManager::AddEventCount(E_GlobalEventType::Quest_Finish, 1, 0);
        AnalyticsHelper::SendFunnel_End(Format("Quest End:{0}", id));
        if (groupId == MAIN_QUEST_GROUP_ID) AnalyticsHelper::SendMainQuestClearEvent(id, PlayerLevel::Level());
    }
    // info is the live entry, so a changed id shows that a nested call has moved the group on.
    // Going further would skip a quest.
    if (info->QuestId != id) return; // a listener has already led on to the next one

    // After a last quest 12 the entry becomes 13, cleared. The group doesn't contain 13, so
    // ReceiveQuest gives nothing more; should 13 be added one day, GoOn finds it there.
    if (IsLastQuestFinished(groupId)) {
        *info = {id + 1, 0, true};
        OnQuestAllCleared(groupId);
    } else {
        nextQuestID = GetNextQuestId(groupId);
        if (nextQuestID != -1) ReceiveQuest(groupId);
    }
    // Goes through a copy, because a giver may sign off or on while it is told, which changes the
    // list.
    if (auto* npcs = run->givers.Find(groupId))
        for (auto npc : std::vector(*npcs))
            if (npc) npc->OnQuestCompleted();
    ReserveSave();
    if (auto world = SaveDataManager::GetData<SaveData_World>()) world->ReserveSave();
}

void QuestManager::GetReward(const QuestInfo* questInfo, const Vector3& rewardSpreadWorldPos) {
    auto* quest = questInfo ? QuestData::Get(questInfo->QuestId) : nullptr;
    if (!quest) return;
    Log::Info("[{0}] QuestType: {1}, type: {2}의 보상을 {3}개 획득합니다.", "QuestManager", quest->Quest_Type_Enum, quest->Reward_Type_Enum,
              quest->Reward_Value);
    Gain gain; // of a quest that completes itself its panel has told the place
    // A zero vector stands for "no place", and gain keeps its default origin.
    if (!rewardSpreadWorldPos.IsZero()) gain.from = rewardSpreadWorldPos;
    // Reward_Param picks the stackable item or the weapon; Reward_Value is the amount of items or
    // experience. Other types pay nothing.
    switch (quest->Reward_Type_Enum) {
    case E_ItemType::StackableItem: return Purse::AddStackableItem(E_StackableItemType(quest->Reward_Param), quest->Reward_Value, gain);
    case E_ItemType::Weapon: Arsenal::AcquireWeapon(quest->Reward_Param); return;
    case E_ItemType::Exp: return PlayerLevel::AddExp(quest->Reward_Value, gain);
    default: return;
    }
}

// --- Free passes and givers

void QuestManager::AddFreePassCondition(E_GlobalEventType type) {
    // Quests received from now on are covered by the list; those already active with this type are
    // achieved below. The groups are collected first because Achieve may change the map of active
    // quests.
    if (!CheckFreePassCondition(type)) run->freePasses.push_back(type);
    std::vector<int32_t> groupIds;
    if (Record())
        for (auto& [groupId, info] : Record()->ActiveQuestInfos())
            if (auto* quest = QuestData::Get(info.QuestId); quest && !info.IsClearedAll && quest->Condition_Type_Enum == type)
                groupIds.push_back(groupId);
    for (int32_t groupId : groupIds) Achieve(groupId);
}
void QuestManager::ClearFreePassCondition() { run->freePasses.clear(); }
void QuestManager::RemoveFreePassCondition(E_GlobalEventType type) { std::erase(run->freePasses, type); }
bool QuestManager::CheckFreePassCondition(E_GlobalEventType type) { return std::ranges::count(run->freePasses, type) > 0; }

void QuestManager::RegisterQuestVender(int32_t groupId, NPC* npc) {
    if (groupId < 0) return;
    auto& npcs = run->givers[groupId];
    // A giver is listed once for a group, or it would be told of each completion twice. Its Init
    // runs at every call, though.
    if (std::ranges::none_of(npcs, [npc](auto& other) { return other == npc; })) npcs.push_back(npc);
    npc->Init();
}
void QuestManager::UnRegisterQuestVender(int32_t groupId, NPC* npc) {
    auto* npcs = run->givers.Find(groupId);
    // Releases the giver only if it was listed, so a second call does nothing.
    if (npcs && std::erase_if(*npcs, [npc](auto& other) { return other == npc; })) npc->Release();
}
void QuestManager::UnRegisterQuestVender(int32_t groupId) {
    // The list is emptied before the first Release, so a giver that signs off from within it finds
    // nothing left and isn't released twice.
    if (auto* npcs = run->givers.Find(groupId))
        for (auto& npc : std::exchange(*npcs, {}))
            if (npc) npc->Release();
}

bool QuestManager::IsSkipCamera() { return bool(run->cameraStays); }
// The refusal lasts as long as the Hold is kept; an empty one in its place lets go of it.
void QuestManager::SetIsSkipCamera(bool isSkipCamera) { run->cameraStays = isSkipCamera ? CameraManager::RefuseVisits() : Hold(); }

// --- For the developer's console

void QuestManager::Cheat_CompleteQuestsOnce(int32_t groupId) {
    auto* quest = CurrentQuest(groupId);
    if (!quest || !GetQuestInfo(groupId)) return;
    int32_t next;
    // For a quest that completes itself this call has already paid and led on. TryCompleteQuest
    // then looks at the next quest and closes it only if its target is reached too.
    SetProgressValue(groupId, quest->Condition_Value);
    TryCompleteQuest(groupId, next);
}
void QuestManager::Cheat_CompleteQuestsOnceTime() {
    // Collected first, since completing a quest changes the entries that are walked through here.
    std::vector<int32_t> groupIds;
    if (Record())
        for (auto& [groupId, info] : Record()->ActiveQuestInfos())
            if (!info.IsClearedAll) groupIds.push_back(groupId);
    for (int32_t groupId : groupIds) Cheat_CompleteQuestsOnce(groupId);
}
void QuestManager::Cheat_CompleteQuestsAll(int32_t groupId) {
    // Passes through the quests without claiming them; only those that complete themselves pay.
    // The limit is needed because the entry stays where it is when ReceiveQuest finds no further
    // quest, and the other conditions then remain true.
    for (int round = 0; round < 1000 && GetQuestInfo(groupId) && CurrentQuest(groupId); ++round) {
        Achieve(groupId);
        ReceiveQuest(groupId);
    }
}
void QuestManager::Cheat_RemoveQuestGroup(int32_t groupId) {
    auto* group = run->groups.Find(groupId);
    // An active entry also proves that there is a record, which is used below without a test.
    if (!group || !GetQuestInfo(groupId)) return;
    for (int32_t id : group->QuestIds()) run->completed.erase(id);
    Record()->ActiveQuestInfos().Remove(groupId);
    // Before the removal below, as it finds the givers to release through that same list.
    UnRegisterQuestVender(groupId);
    run->givers.Remove(groupId);
    ReserveSave();
}

} // namespace Vantrel
