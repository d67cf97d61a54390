#include "Engine/Animation/Animator.h"
#include "Engine/Canvas/Text.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Battle/Player.h"
#include "Game/Building/BuildingController.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/QuestData.h"
#include "Game/UI/LocationNameToastView.h"
#include "Game/UI/LocationOpenFXView.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>
#include <set>

using namespace Vantrel;
using enum E_GlobalEventType;

// Whatever a quest sends the hero to, he has seen it before; nobody strikes him while the camera is away.
TEST(QuestCamera, ShowsEveryGoalAndComesBack) {
    Play play;
    play.UntilGameScene();
    auto& camera = *CameraManager::Instance();
    auto isBack = [&] { return !camera.IsCameraMoving(); };
    play.Seconds(1);
    ASSERT_TRUE(play.Until(isBack, 30));

    std::set<SceneObject*> seen;
    for (const QuestData* quest : QuestData::GetAllData()) {
        SceneObject* goal = nullptr;
        if (quest->Condition_Type_Enum == Kill_SpecificEnemy)
            goal = WorldManager::Instance().FindEnemySpawnGroup(quest->Condition_Param)->GetCameraFocusTarget();
        if (quest->Condition_Type_Enum == Build_SpecificBuilding || quest->Condition_Type_Enum == Build_SpecificBuilding_LevelUp)
            goal = WorldManager::Instance().GetBuildingController(quest->Condition_Param)->BuildingTransform();
        if (!goal || !seen.insert(goal).second) continue;
        SCOPED_TRACE(quest->id);
        QuestManager::FocusCameraToQuest(quest);
        EXPECT_TRUE(play.Until([&] { return camera.Tracker()->Target() == goal && TimeManager::TimeScale() == 0; },
                               3)); // it rests a little with the hero
        EXPECT_TRUE(play.Until(isBack, 5));
        EXPECT_EQ(camera.Tracker()->Target(), Player::Instance()->GetObject());
        EXPECT_TRUE(play.Until([] { return TimeManager::TimeScale() == 1; }, 5));
    }
    EXPECT_GT(seen.size(), 8u);
}

TEST(QuestCamera, ShowsTheCampThatTheLandNames) {
    Play play;
    play.UntilGameScene();
    constexpr int32_t Clacker = 303; // of several camps, the one behind the gate
    EXPECT_TRUE(WorldManager::Instance().FindEnemySpawnGroup(Clacker)->IsQuestFocusTarget());
}

// He had left the game in another land, begins at home, and sees first where his task is.
TEST(QuestCamera, TheLandOfTheHeroIsNamedWhenItIsSeen) {
    TestFolder folder;
    Play::Before(folder.path, [](Play& play) {
        play.UntilGameScene();
        play.SkipToQuest(34); // in the third land
        WorldManager::EnterStage(3);
    });
    Play play({}, folder.path);
    play.UntilGameScene();
    Animator* board = ViewManager::GetView<LocationNameToastView>()->AMT_Show.Get();
    bool hasVisited = false;
    EXPECT_TRUE(play.Until(
        [&] {
            hasVisited |= CameraManager::IsVisiting();
            return board->IsIn("Show");
        },
        20));
    EXPECT_TRUE(hasVisited);
    EXPECT_FALSE(CameraManager::IsVisiting());
}

TEST(QuestCamera, TheLastQuestEndsAtTheTempleAndHePlaysOn) {
    Play play;
    play.UntilGameScene();
    play.Seconds(5);
    QuestManager::OnQuestAllCleared(QuestManager::SOUL_QUEST_GROUP_ID);
    play.Seconds(2);
    EXPECT_FALSE(CameraManager::Instance()->IsCameraMoving());
    WorldManager::Instance().UnlockedStage_EnemyKill(0, 5); // he claims it while the last giant falls
    QuestManager::OnQuestAllCleared(QuestManager::MAIN_QUEST_GROUP_ID);
    auto* banner = ViewManager::GetView<LocationOpenFXView>();
    ASSERT_TRUE(play.Until([=] { return banner->GetObject()->IsActive() && banner->TMP_Open->GetText() == "THE END"; }, 40));
    EXPECT_TRUE(play.Until([] { return !CameraManager::Instance()->IsCameraMoving() && TimeManager::TimeScale() == 1; }, 8));
    EXPECT_FALSE(banner->GetObject()->IsActive());
}

TEST(QuestCamera, WhoClosesTheGameBeforeTheEndSeesItNextTime) {
    TestFolder folder;
    constexpr int32_t Main = QuestManager::MAIN_QUEST_GROUP_ID;
    auto seesEnd = [](Play& play) {
        auto* banner = ViewManager::GetView<LocationOpenFXView>();
        bool isSeen = false;
        for (int i = 0; i < 120; ++i, play.Seconds(0.1))
            isSeen |= banner->GetObject()->IsActive() && banner->TMP_Open->GetText() == "THE END";
        return isSeen;
    };
    Play::Before(folder.path, [&](Play& play) {
        play.UntilGameScene();
        play.Seconds(5);
        while (!QuestManager::IsFinishQuestGroup(Main)) QuestManager::Cheat_CompleteQuestsOnce(Main);
        play.Frames(2);
    });
    Play::Before(folder.path, [&](Play& play) {
        play.UntilGameScene();
        EXPECT_TRUE(seesEnd(play));
    });
    Play play({}, folder.path);
    play.UntilGameScene();
    EXPECT_FALSE(seesEnd(play)) << "once more";
}
