#include "Engine/Canvas/Text.h"
#include "Game/Ability/AbilityPopupView.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Battle/Player.h"
#include "Game/Building/BuildingController.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/QuestData.h"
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

// What he has seen once, a touch ends; the same touch leads him on.
TEST(QuestCamera, ATouchEndsWhatHeHasSeen) {
    constexpr int32_t OldKnothole = 15;
    Play play;
    play.UntilGameScene();
    play.Seconds(5);
    auto* camera = CameraManager::Instance();
    Player* hero = Player::Instance();
    QuestManager::FocusCameraToQuest(QuestData::Get(OldKnothole));
    play.Seconds(8);
    QuestManager::FocusCameraToQuest(QuestData::Get(OldKnothole));
    play.Until([&] { return camera->Tracker()->Target() != hero->GetObject(); }, 3);
    Vector3 place = hero->CurPosition();
    play.Drag({{360, 900}, {360, 1000}}, 0.6);
    EXPECT_GT(Distance(hero->CurPosition(), place), 0.5f);
    EXPECT_TRUE(play.Until([&] { return !camera->IsCameraMoving() && TimeManager::TimeScale() == 1; }, 6));
}

// The buttons look as ever meanwhile, so they work.
TEST(QuestCamera, AButtonEndsIt) {
    constexpr int32_t OldKnothole = 15;
    Play play;
    play.UntilGameScene();
    play.Seconds(5);
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenAbility, true);
    play.SkipToQuest(4);
    GlobalEventManager::AddEventCount(Kill_SpecificEnemy, 4, QuestData::Get(4)->Condition_Param);
    play.Seconds(2);
    ASSERT_TRUE(play.Until([] { return !CameraManager::Instance()->IsCameraMoving() && !CameraManager::GetFocusEqueueCount(); }, 30));
    QuestManager::FocusCameraToQuest(QuestData::Get(OldKnothole));
    ASSERT_TRUE(play.Until([] { return CameraManager::IsVisiting() && TimeManager::TimeScale() == 0; }, 3));
    play.Tap("QuestPanelViewList/BTN_Achieved");
    EXPECT_TRUE(play.Until([] { return QuestManager::GetCurrentQuestId(QuestManager::MAIN_QUEST_GROUP_ID) == 5; }, 1));
    play.Seconds(8);

    auto isOpen = [] { return ViewManager::GetView<AbilityPopupView>()->GetObject()->IsActive(); };
    for (float after : {0.3f, 1.2f, 2.3f}) { // on the way there, there, on the way back
        QuestManager::FocusCameraToQuest(QuestData::Get(OldKnothole));
        ASSERT_TRUE(play.Until([] { return CameraManager::IsVisiting(); }, 3));
        play.Seconds(after);
        ASSERT_EQ(TimeManager::TimeScale(), 0);
        play.Tap("LobbySideMenuButtons/Ability/BTN_Click");
        EXPECT_TRUE(play.Until(isOpen, 0.5)) << after;
        play.Seconds(1);
        play.Tap("AbilityPopupView/BTN_Close");
        EXPECT_TRUE(
            play.Until([&] { return !isOpen() && !CameraManager::Instance()->IsCameraMoving() && TimeManager::TimeScale() == 1; }, 6));
    }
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
