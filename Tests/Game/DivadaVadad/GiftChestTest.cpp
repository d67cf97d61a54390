/*
 * Lets gift chests appear in a running game and checks how they open, what they pay, how they are
 * marked at the edge of the screen, and that a way leads to them. Two static switches of the
 * spawner make a chest come after about a second; RestartSpanwerSequence starts that round, and
 * the chest is then looked up in the scene. For the questions of reach, the world is first brought
 * to a state (level, opened lands, ladders), given time to settle, and then asked for a way from
 * home.
 */
#include "Game/DivadaVadad/GiftChest.h"
#include "Engine/Core/Scene.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Navigation/NavWay.h"
#include "Engine/Platform/Screen.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/Player.h"
#include "Game/Building/BuildingController.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/ChestData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/QuestData.h"
#include "Game/UserCurrency/PlayerLevel.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>
#include <set>

using namespace Vantrel;

// The switches are set before the scene is reached, so that they hold from its first round on.
static void UntilGiftsComeAtOnce(Play& play) {
    GiftChestSpawnerController::ForceSpawn = true;
    GiftChestSpawnerController::ForceRespawnTime = 1;
    play.UntilGameScene();
    play.Seconds(3);
}

TEST(GiftChest, OpensForWhoeverStaysAndGivesWhatItHolds) {
    Play play;
    UntilGiftsComeAtOnce(play);
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenGiftChest, true);
    Scene::FindComponent<GiftChestSpawnerController>()->RestartSpanwerSequence();
    play.Seconds(2);
    auto* chest = Scene::FindComponent<GiftChestController>();
    ASSERT_TRUE(chest);
    // A gift may be gems or gold, so the sum is compared: it rises whichever is paid.
    int64_t gems = UserCurrencyManager::Gem() + UserCurrencyManager::Gold();
    Player::Instance()->ForceMove(chest->GetObject()->Position());
    play.Seconds(0.5);
    Player::Instance()->ForceMove({0, 0, -9}); // too early: it begins anew
    play.Seconds(1);
    EXPECT_EQ(GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::AcquireGiftChest, 0), 0);
    Player::Instance()->ForceMove(chest->GetObject()->Position());
    play.Seconds(4);
    play.Tap("GiftChestView/BTN_Clame");
    play.Seconds(2);
    EXPECT_EQ(GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::AcquireGiftChest, 0), 1);
    EXPECT_GT(UserCurrencyManager::Gem() + UserCurrencyManager::Gold(), gems);
}

TEST(GiftChest, IsHisOnceHoweverItsWindowCloses) {
    for (std::string button : {"BTN_Clame", "BTN_Close", ""}) { // or the game ends
        TestFolder folder;
        Play::Before(folder.path, [&](Play& play) {
            UntilGiftsComeAtOnce(play);
            OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenGiftChest, true);
            Scene::FindComponent<GiftChestSpawnerController>()->RestartSpanwerSequence();
            play.Seconds(2);
            Player::Instance()->ForceMove(Scene::FindComponent<GiftChestController>()->GetObject()->Position());
            play.Seconds(4);
            if (!button.empty()) play.Tap("GiftChestView/" + button);
            play.Seconds(0.5);
            // Ends the process at once, with no destructors and no orderly shutdown, so the gift
            // must be saved by now. The exit code is 0 without failures and 1 with one.
            _exit(testing::Test::HasFailure());
        });
        Play::Before(folder.path, [&](Play& play) {
            play.UntilGameScene();
            // Exact amounts catch a gift that was lost as well as one paid twice, by the chest and
            // again by its button.
            for (const GiftChestData* gift : GiftChestData::GetDataByLevel(1))
                EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount(E_StackableItemType(gift->currency_type)), gift->amount) << button;
        });
    }
}

TEST(GiftChest, IsMarkedAtTheEdgeWithAnArrowWhileItIsOutOfSight) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    const Vector3 hero = Player::Instance()->CurPosition();
    struct Case {
        Vector3 way;
        float arrow; // degrees; below 0: none
    };
    // The first lies 2 units off on both axes and needs no arrow; the others lie 60 units away,
    // one on each side, and the angles run from right over up to left and down.
    for (auto [way, arrow] : {Case{{2, 0, 2}, -1}, {{60, 0, 0}, 0}, {{0, 0, 60}, 90}, {{-60, 0, 0}, 180}, {{0, 0, -60}, 270}}) {
        auto* chest = ObjectUtil::LoadAndInstantiate<GiftChestController>("GiftChest/Prefabs/Item_GiftChest", nullptr, hero + way);
        chest->Init(1, 120);
        play.Seconds(0.2);
        SceneObject* mark = Scene::FindComponent<GiftChestNavigator>()->GetObject();
        auto* shown = mark->FindAnywhere("RTF_Arrow");
        EXPECT_EQ(shown->IsActive(), arrow >= 0) << way.x << " " << way.z;
        // A cosine above 0.7 allows about 45 degrees either way and is blind to full turns: 359
        // against 0 passes, where a plain difference would be 359.
        if (arrow >= 0) EXPECT_GT(std::cos((shown->EulerAngles().z - arrow) * Deg2Rad), 0.7f) << way.x << " " << way.z;
        const Vector2 middle = RectTransform::Of(mark->FindAnywhere("RTF_Point"))->ScreenCenter();
        EXPECT_TRUE(Rect(0, 0, float(Screen::Width()), float(Screen::Height())).Contains(middle)) << way.x << " " << way.z;
        chest->Release();
        play.Frames(2);
    }
}

// That the main line has asked for when a land's giant falls first, and opens the next one.
static int64_t LevelAtTheGiantOf(int32_t land) {
    // Keeps the last level that a main quest asked for and stops at the first kill quest whose foe
    // is a boss of this land. Level 5, level 9, then the boss gives 9; with no level quest before
    // it the result is 0.
    int64_t level = 0;
    for (const QuestData* quest : QuestData::GetAllData()) {
        if (quest->GroupId != QuestManager::MAIN_QUEST_GROUP_ID) continue;
        if (quest->Condition_Type_Enum == E_GlobalEventType::Level_Reached) level = quest->Condition_Value;
        if (quest->Condition_Type_Enum != E_GlobalEventType::Kill_SpecificEnemy) continue;
        auto* foe = DataBase::Get<EnemyData>(quest->Condition_Param);
        if (foe->EnemyType_Enum == E_EnemyType::Boss && foe->ThemeId == land) break;
    }
    return level;
}

TEST(GiftChest, LiesWhereHisLevelCanGo) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    QuestManager::SetIsSkipCamera(true);
    OnBoardingManager::SetTutoProgress(E_TutoProgress::KillSlime); // the bridge is open
    const Vector3 home = WorldManager::Instance().TF_Home()->Position();
    const char* ladders[] = {"", BuildingData::Ladder_Stage3, BuildingData::Ladder_Stage4, ""}; // built since the last levels
    const auto rows = DataBase::GetValues<GiftChestSpawnData>();
    ASSERT_EQ(rows.size(), std::size(ladders));
    WorldManager::Instance().UnlockedStage_EnemyKill(0, 0); // they come with the third land
    for (size_t i = 0; i < rows.size(); ++i) {
        // Row 0 runs with kills 0 and 1, which open lands 2 and 3; each later row opens one land
        // more. What is open or built stays so for the rows after it.
        WorldManager::Instance().UnlockedStage_EnemyKill(0, int32_t(i) + 1);
        EXPECT_GT(rows[i]->MinLevel, LevelAtTheGiantOf(int32_t(i) + 2)) << "with the gate still shut";
        if (auto* ladder = *ladders[i] ? DataBase::Get<BuildingData>(ladders[i]) : nullptr)
            WorldManager::Instance().GetBuildingController(ladder->id)->CheatChangeState(BuildingStateType::Installed);
        play.Seconds(25);
        for (const Land::Thing* thing : BattleManager::CurWorld()->GetLand()->Things("gift")) {
            // Passes over the places that this row does not list by their number.
            if (std::ranges::find(rows[i]->SpawnerIdsArr(), int(thing->text.Number(0))) == rows[i]->SpawnerIdsArr().end()) continue;
            const Vector3 place{thing->Place().x, BattleManager::CurWorld()->GetLand()->Height(thing->Place()), thing->Place().y};
            EXPECT_TRUE(NavWay::FindLeg(home, place)) << "level " << rows[i]->MinLevel << ": " << place.x << " " << place.z;
        }
    }
}

// He hunted longer than most before he beat a giant, or has not built the ladder.
TEST(GiftChest, ComesOnlyWhereAWayLeads) {
    Play play;
    UntilGiftsComeAtOnce(play);
    QuestManager::SetIsSkipCamera(true);
    OnBoardingManager::SetTutoProgress(E_TutoProgress::KillSlime); // the bridge is open
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenGiftChest, true);
    for (int32_t level = 1; level < 100; ++level) UserCurrencyManager::SaveClaimReward(level); // no window holds him up
    const Vector3 home = WorldManager::Instance().TF_Home()->Position();
    // Counts the open lands and is kept over the cases: to get 3, kills 0 and 1 are reported; from
    // 3 to 4, only kill 2.
    int32_t open = 1;
    struct Case {
        int32_t level, lands;
        size_t places;
    };
    for (auto [level, lands, places] : {Case{5, 1, 4}, {13, 3, 2}, {24, 4, 3}, {42, 4, 1}}) { // at last only that of his first gift
        while (PlayerLevel::Level() < level) PlayerLevel::AddExp(100);
        for (; open < lands; ++open) WorldManager::Instance().UnlockedStage_EnemyKill(0, open - 1);
        play.Seconds(25);
        std::set<std::string> found;
        // Each round shows one place, so many are needed to see them all. If four are drawn
        // evenly, 30 rounds miss a given one with a chance of 0.75^30, about 0.0002.
        for (int i = 0; i < 30; ++i) {
            Scene::FindComponent<GiftChestSpawnerController>()->RestartSpanwerSequence();
            play.Seconds(1.1);
            auto* chest = Scene::FindComponent<GiftChestController>();
            ASSERT_TRUE(chest);
            const std::string& place = chest->GetObject()->Parent()->Name();
            // insert tells true for a new name only, so the way is asked for once per place and
            // case.
            if (found.insert(place).second) EXPECT_TRUE(NavWay::FindLeg(home, chest->GetObject()->Position())) << level << ": " << place;
        }
        EXPECT_EQ(found.size(), places) << level;
    }
}
