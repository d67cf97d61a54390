#include "Framework/Core/FileSaveUtil.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/LevelData.h"
#include "Game/Statics/QuestData.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Tests/Expect.h"
#include "Tests/Game/Rules.h"
#include <map>
#include <set>

using namespace Vantrel;
using enum E_GlobalEventType;

static std::set<E_TutoProgress> steps; // that the tutorial has reached
static void NoteStep(E_TutoProgress step) { steps.insert(step); }

// A player who always does what the quest asks, and counts his money.
class QuestLine : public Rules {
protected:
    static void Add(E_GlobalEventType type, int32_t param = 0) { GlobalEventManager::AddEventCount(type, 1, param); }
    static void Raise(E_GlobalEventType type, int32_t param = 0) { // of what is counted by its height
        GlobalEventManager::SetEventCount(type, GlobalEventManager::GetEventAccumulativeCount(type, param) + 1, param);
    }

    static void Kill(int32_t enemyId) {
        auto* enemy = DataBase::Get<EnemyData>(enemyId);
        Add(E_GlobalEventType::Kill);
        Add(Kill_SpecificEnemy, enemyId);
        if (enemy->EnemyType_Enum == E_EnemyType::Elite || enemy->EnemyType_Enum == E_EnemyType::Boss) Add(Kill_Elite);
        QuestManager::ClearMainQuest(enemyId);
    }
    void Gather(E_StackableItemType type, int64_t amount) {
        UserCurrencyManager::AddStackableItem_Cargo(type, amount);
        UserCurrencyManager::ClearCargoToInventory(0);
        Add(EmptyCargo);
        _money[type] += amount;
    }
    void Build(int32_t buildingId) {
        for (auto& [type, price] : BuildingData::Get(buildingId)->CostValues) {
            int64_t missing = price - UserCurrencyManager::GetStackableItemAmount(type);
            if (missing > 0) Gather(type, missing);
            EXPECT_TRUE(UserCurrencyManager::TryPayStackableItem(type, price));
            _money[type] -= price;
        }
        Add(E_GlobalEventType::Build);
        Add(Build_SpecificBuilding, buildingId);
    }

    void DoWhatItAsks(const QuestData& quest) {
        int32_t param = quest.Condition_Param;
        switch (quest.Condition_Type_Enum) {
        case E_GlobalEventType::Kill: return Kill(101);
        case Kill_SpecificEnemy: return Kill(param);
        case Kill_Elite: return Kill(106);
        case Collect_SpecificObject: return Gather(E_StackableItemType(param), 5);
        case Build_SpecificBuilding: return Build(param);
        case Level_Reached: {
            int64_t missing =
                LevelUpData_Exp::GetTotalRequireExp_Acc(UserCurrencyManager::Level() + 1) + 1 - UserCurrencyManager::Exp_Acc();
            _exp += missing;
            return UserCurrencyManager::AddExp(missing);
        }
        case Upgrade: Add(Upgrade); return Add(Upgrade, param);
        case UnlockWeaponSlot:
        case Chest_SlotOpen:
        case Weapon_Level_Reached:
        case Build_SpecificBuilding_LevelUp: return Raise(quest.Condition_Type_Enum, param);
        default: return Add(quest.Condition_Type_Enum, param);
        }
    }

    void PlayUntil(int32_t groupId, int32_t lastQuestId) {
        for (int actions = 0; QuestManager::GetCurrentQuestId(groupId) <= lastQuestId; ++actions) {
            auto* quest = QuestManager::CurrentQuest(groupId);
            ASSERT_LT(actions, 10'000) << "stuck at quest " << quest->id;
            int32_t next;
            if (QuestManager::IsAchievedQuest(groupId))
                EXPECT_TRUE(QuestManager::TryCompleteQuest(groupId, next));
            else
                DoWhatItAsks(*quest);
        }
    }
    void ExpectAllPaidOnce() {
        auto expected = _money;
        int64_t exp = _exp;
        for (auto* quest : QuestData::GetAllData()) {
            if (!QuestManager::IsQuestCompleted(quest->id)) continue;
            if (quest->Reward_Type_Enum == E_ItemType::StackableItem)
                expected[E_StackableItemType(quest->Reward_Param)] += quest->Reward_Value;
            if (quest->Reward_Type_Enum == E_ItemType::Exp) exp += quest->Reward_Value;
        }
        EXPECT_EQ(UserCurrencyManager::Exp_Acc(), exp);
        for (auto& [type, amount] : expected) EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount(type), amount) << ToText(type);
    }

    std::map<E_StackableItemType, int64_t> _money; // gathered, less what buildings cost
    int64_t _exp = 0;                              // gained by himself
};

TEST_F(QuestLine, LeadsFromTheFirstQuestToTheLast) {
    constexpr int32_t Main = QuestManager::MAIN_QUEST_GROUP_ID;
    int32_t lastQuest = QuestManager::GetQuestGroupInfo(Main)->QuestIds().back();
    OnBoardingManager::OnChangeTutoProgress.Add(&NoteStep);
    QuestManager::ReceiveQuest(QuestManager::SOUL_QUEST_GROUP_ID);
    QuestManager::ReceiveQuest(Main);
    PlayUntil(Main, 40);
    ExpectAllPaidOnce();

    Restart();
    OnBoardingManager::OnChangeTutoProgress.Add(&NoteStep);
    EXPECT_EQ(QuestManager::GetCurrentQuestId(Main), 41);
    PlayUntil(Main, lastQuest);
    for (auto* giver : NpcData::GetAllData()) { // the errands beside it
        QuestManager::ReceiveQuest(giver->QuestGroupId);
        PlayUntil(giver->QuestGroupId, QuestManager::GetQuestGroupInfo(giver->QuestGroupId)->QuestIds().back());
        EXPECT_TRUE(QuestManager::IsFinishQuestGroup(giver->QuestGroupId)) << giver->Name;
    }
    ExpectAllPaidOnce();

    EXPECT_TRUE(QuestManager::GetQuestInfo(Main)->IsClearedAll);
    EXPECT_TRUE(QuestManager::IsFinishQuestGroup(Main));
    EXPECT_TRUE(QuestManager::IsFinishQuestGroup(QuestManager::SOUL_QUEST_GROUP_ID)); // beside it, one for each giant
    EXPECT_EQ(QuestManager::GetMainQuestClearRate(), 1);
    EXPECT_EQ(GlobalEventManager::GetEventAccumulativeCount(Quest_Finish, 0), DataBase::GetCount<QuestData>());
    QuestManager::ReceiveQuest(Main); // there is none left
    EXPECT_EQ(QuestManager::GetCurrentQuestId(Main), lastQuest + 1);

    // Every building is offered by a step, and guides wait for the others.
    for (auto& member : InfoOfEnum<E_TutoProgress>().members)
        if (member.name.starts_with("Purchase") || member.name.starts_with("Build"))
            EXPECT_TRUE(steps.contains(E_TutoProgress(member.number))) << member.name;
    for (auto content : {E_OpenContentsType::OpenWorldMap, E_OpenContentsType::OpenCostume, E_OpenContentsType::OpenGachaUpgradeSmithy,
                         E_OpenContentsType::OpenWeaponRecycle, E_OpenContentsType::OpenWeaponLevelUp, E_OpenContentsType::OpenWeaponMerge,
                         E_OpenContentsType::OpenWeaponBatchMerge})
        EXPECT_TRUE(OnBoardingManager::IsOpenedType(content)) << ToText(content);
}

TEST_F(QuestLine, CountsFromItsReceiptOrFromTheBeginning) {
    DataBase::Parse<QuestData>(R"([{"id":1},
        {"id":9001, "GroupId":90, "Condition_Type":8, "Condition_Param":101, "Condition_Value":10, "Accumulate":true},
        {"id":9101, "GroupId":91, "Condition_Type":8, "Condition_Param":101, "Condition_Value":10},
        {"id":9201, "GroupId":92, "Condition_Type":8, "Condition_Param":0, "Condition_Value":1}])");
    QuestManager::Release();
    QuestManager::Init();
    for (int i = 0; i < 7; ++i) Kill(101);
    for (int group : {90, 91, 92}) QuestManager::ReceiveQuest(group);
    for (int i = 0; i < 5; ++i) Kill(101);
    EXPECT_EQ(QuestManager::GetProgressValue(90), 10); // stops at its target
    EXPECT_EQ(QuestManager::GetProgressValue(91), 5);
    EXPECT_EQ(QuestManager::GetProgressValue(92), 0); // kills in general are another event
    EXPECT_TRUE(QuestManager::IsAchievedQuest(90));

    // Claimed once more, it pays and counts nothing.
    int32_t next;
    EXPECT_FALSE(QuestManager::TryCompleteQuest(91, next));
    EXPECT_TRUE(QuestManager::TryCompleteQuest(90, next));
    EXPECT_FALSE(QuestManager::TryCompleteQuest(90, next));
    EXPECT_EQ(GlobalEventManager::GetEventAccumulativeCount(Quest_Finish, 0), 1);
}

// A quest of one group that is completed within an event raises others; the next group's quest still hears of the first event.
TEST_F(QuestLine, EachEventKeepsItsOwnCount) {
    DataBase::Parse<QuestData>(R"([{"id":1},
        {"id":9001, "GroupId":90, "Condition_Type":3, "Condition_Value":5, "ImmediatelyComplete":true, "Reward_Type":1, "Reward_Param":10, "Reward_Value":77},
        {"id":9101, "GroupId":91, "Condition_Type":3, "Condition_Value":100},
        {"id":9201, "GroupId":92, "Condition_Type":4, "Condition_Value":5, "ImmediatelyComplete":true, "Reward_Type":1, "Reward_Param":20, "Reward_Value":50},
        {"id":9301, "GroupId":93, "Condition_Type":4, "Condition_Value":1000, "Accumulate":true},
        {"id":9401, "GroupId":94, "Condition_Type":4, "Condition_Value":1000}])");
    QuestManager::Release();
    QuestManager::Init();
    for (int group : {90, 91}) QuestManager::ReceiveQuest(group);
    GlobalEventManager::AddEventCount(E_GlobalEventType::Kill, 5, 0);
    EXPECT_TRUE(QuestManager::GetQuestInfo(90)->IsClearedAll);
    EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount(E_StackableItemType::Stackable_Wood), 77);
    EXPECT_EQ(QuestManager::GetProgressValue(91), 5);

    for (int group : {92, 93, 94}) QuestManager::ReceiveQuest(group);
    UserCurrencyManager::AddStackableItem(E_StackableItemType::Stackable_Gold, 5, true);
    EXPECT_EQ(QuestManager::GetProgressValue(93), 77 + 5 + 50); // the reward is collected within the event, and counts
    EXPECT_EQ(QuestManager::GetProgressValue(94), 5 + 50);
}

TEST_F(QuestLine, GoesOnThoughTheCountersWereLost) {
    constexpr int32_t Main = QuestManager::MAIN_QUEST_GROUP_ID;
    QuestManager::ReceiveQuest(Main);
    PlayUntil(Main, 11);
    Add(Weapon_Equip); // the dagger; now a better one is asked for
    Restart([] { Quorvel::FileSaveUtil::Delete("save_event_1"); });
    Add(Weapon_Equip);
    EXPECT_TRUE(QuestManager::IsAchievedQuest(Main));
}

TEST_F(QuestLine, GoesOnThoughItsOwnRecordWasLost) {
    constexpr int32_t Main = QuestManager::MAIN_QUEST_GROUP_ID;
    QuestManager::ReceiveQuest(Main);
    PlayUntil(Main, 11);
    int32_t quest = QuestManager::GetCurrentQuestId(Main);
    Restart([] { Quorvel::FileSaveUtil::Delete("save_quest_1"); });
    QuestManager::GoOn();
    EXPECT_EQ(QuestManager::GetCurrentQuestId(Main), quest);
}

// A file may come back from a backup, and a later version may open more with an early quest.
TEST_F(QuestLine, OpensWhatTheTutorialHasMissed) {
    constexpr int32_t Main = QuestManager::MAIN_QUEST_GROUP_ID;
    QuestManager::ReceiveQuest(Main);
    PlayUntil(Main, 12);
    SaveDataManager::SaveAll();
    std::string older = Quorvel::FileSaveUtil::Load("save_onboarding_1");
    PlayUntil(Main, 23);
    Restart([&] { Quorvel::FileSaveUtil::Save("save_onboarding_1", older); });
    EXPECT_TRUE(OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenWeaponMerge));
    EXPECT_EQ(OnBoardingManager::TutoProgress(), E_TutoProgress::LevelUpWeapon);
}

// With an update a quest asks for more than he had done for it: arrows lead him on.
TEST_F(QuestLine, LeadsOnWhereAQuestHasGrown) {
    constexpr int32_t Main = QuestManager::MAIN_QUEST_GROUP_ID;
    QuestManager::ReceiveQuest(Main);
    PlayUntil(Main, 5);
    OnBoardingManager::SetTutoProgress(E_TutoProgress::AbilityUpgraded);
    Restart();
    EXPECT_EQ(OnBoardingManager::TutoProgress(), E_TutoProgress::UpgradePower);
}

// With an update another quest stands in the place of the one at which he saved: neither its progress nor its lesson counts any more.
TEST_F(QuestLine, AnotherQuestInThePlaceOfHisBeginsAnew) {
    constexpr int32_t Main = QuestManager::MAIN_QUEST_GROUP_ID;
    QuestManager::ReceiveQuest(Main);
    PlayUntil(Main, 17); // the next one asks for a slot
    int64_t level = QuestManager::GetProgressValue(Main);
    for (auto lesson : {E_TutoProgress::UpgradeAttackSpeed, E_TutoProgress::UpgradeBonFire, E_TutoProgress::PurchaseShopExpertChest}) {
        QuestManager::SetProgressValue(Main, 10);
        OnBoardingManager::SetTutoProgress(lesson);
        Restart();
        QuestManager::GoOn();
        EXPECT_EQ(QuestManager::GetProgressValue(Main), level);
        EXPECT_EQ(OnBoardingManager::TutoProgress(), E_TutoProgress::UnlockWeaponSlot);
    }
}

// With an update his quest asks for less, and he has done that already: no arrow leads there any more.
TEST_F(QuestLine, WhatAnUpdateMadeShorterIsOver) {
    constexpr int32_t Main = QuestManager::MAIN_QUEST_GROUP_ID;
    QuestManager::ReceiveQuest(Main);
    PlayUntil(Main, 9); // the next one asks for stones
    QuestManager::SetProgressValue(Main, 10);
    OnBoardingManager::SetTutoProgress(E_TutoProgress::PickUpStones);
    Restart();
    EXPECT_EQ(OnBoardingManager::TutoProgress(), E_TutoProgress::StonePickedUp);
}

// He has three daggers alike long before he may merge them.
TEST_F(QuestLine, TellsWhenALessonComes) {
    constexpr int32_t Main = QuestManager::MAIN_QUEST_GROUP_ID;
    QuestManager::ReceiveQuest(Main);
    PlayUntil(Main, 16);
    EXPECT_EQ(QuestManager::WhenBegins(E_TutoProgress::MergeWeapon), "in 4 tasks");
    PlayUntil(Main, 19);
    EXPECT_EQ(QuestManager::WhenBegins(E_TutoProgress::MergeWeapon), "with your next task");
}

// A start that comes too early changes nothing, and the next one finds everything in order.
TEST_F(QuestLine, NeedsItsSavesAndStartsOnce) {
    size_t quests = QuestManager::GetQuestGroupInfo(1)->QuestIds().size();
    Restart([] {
        ExpectError("ManagedData is null");
        EXPECT_FALSE(QuestManager::Init());
        EXPECT_FALSE(GlobalEventManager::Init());
        GlobalEventManager::AddEventCount(E_GlobalEventType::Kill, 1, 0);
        GlobalEventManager::SetEventCount(E_GlobalEventType::Kill, 1, 0);
        GlobalEventManager::ResetEventCount(E_GlobalEventType::Kill);
    });
    EXPECT_EQ(GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Kill, 0), 0);
    EXPECT_EQ(QuestManager::GetQuestGroupInfo(1)->QuestIds().size(), quests);
}
