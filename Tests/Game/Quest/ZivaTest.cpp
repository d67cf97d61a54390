#include "Engine/Core/Scene.h"
#include "Engine/Rendering/Land.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/Player.h"
#include "Game/Common/ViewManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/NPC_Ziva.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Quest/QuestPopupView.h"
#include "Game/Quest/TutoDagger.h"
#include "Game/Statics/QuestData.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

TEST(Ziva, FindsTheFireWhenThePlayerHasComeSoFar) {
    Play play;
    play.UntilGameScene();
    auto* ziva = Scene::FindComponent<NPC_Ziva>();
    auto* animator = ziva->GetObject()->GetComponent<Animator>();
    play.Frames(2);
    EXPECT_TRUE(animator->IsIn("Frustrating"));
    OnBoardingManager::SetTutoProgress(E_TutoProgress::KillSlime);
    EXPECT_TRUE(animator->IsIn("Frustrating"));
    OnBoardingManager::SetTutoProgress(E_TutoProgress::EmptyCargo);
    EXPECT_TRUE(animator->IsIn("WalkIn"));
    EXPECT_EQ(ziva->GetObject()->Position(), WorldManager::Instance().TF_MainNPC()->Position());
    OnBoardingManager::SetTutoProgress(E_TutoProgress::EmptyCargo); // she is there
    play.Seconds(2);
    EXPECT_TRUE(animator->IsIn("Idle"));
}

TEST(Ziva, GivesTheMainTaskToWhoeverComesUpToHer) {
    TestFolder folder;
    Play::Before(folder.path, [](Play& play) {
        play.UntilGameScene();
        OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenAbility, true);
    });
    Play play({}, folder.path);
    play.UntilGameScene();
    play.Seconds(3);
    const Vector3 place = Scene::FindComponent<NPC_Ziva>()->GetObject()->Position();
    EXPECT_EQ(place, WorldManager::Instance().TF_MainNPC()->Position()); // she has been there before
    for (float distance : {1.8f, 1.f, 1.8f}) {
        Player::Instance()->ForceMove(place + Vector3(0, 0, -distance));
        play.Seconds(1);
        EXPECT_EQ(ViewManager::GetView<QuestPopupView>()->GetObject()->IsActiveInHierarchy(), distance < 1.5f);
    }
}

TEST(TutoDagger, LiesThereUntilItWasTakenOnce) {
    Play play;
    play.UntilGameScene();
    auto lies = [&] {
        auto* dagger = SceneObject::Create("Dagger")->AddComponent<TutoDagger>();
        play.Frames(2);
        return dagger->GetObject()->IsActive();
    };
    EXPECT_TRUE(lies());
    OnBoardingManager::SetIsDaggerEat(true);
    EXPECT_TRUE(lies()); // a quest still asks for it
    QuestManager::Cheat_CompleteQuestsOnce(QuestManager::MAIN_QUEST_GROUP_ID);
    EXPECT_FALSE(lies());
}

TEST(TutoDagger, IsHisAlsoWhenTheGameEndsWhileHeHoldsItUp) {
    TestFolder folder;
    Play::Before(folder.path, [](Play& play) {
        play.UntilGameScene();
        Vector2 place = BattleManager::CurWorld()->GetLand()->Things("dagger").front()->Place();
        Player::Instance()->ForceMove({place.x, 0, place.y});
        play.Until([] { return !WeaponManager::OwnList().IsEmpty(); });
        play.Frames(2);
        _exit(testing::Test::HasFailure());
    });
    Play play({}, folder.path);
    play.UntilGameScene();
    EXPECT_EQ(WeaponManager::OwnList().Count(), 1u);
    EXPECT_GT(UserCurrencyManager::Gold(), 0); // that quest has paid
    EXPECT_EQ(QuestManager::CurrentQuest()->Condition_Type_Enum, E_GlobalEventType::Kill_SpecificEnemy);
}
