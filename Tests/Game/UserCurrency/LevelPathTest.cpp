/*
 * Follows the hero's levels and their rewards through played sessions: the path view, the reward
 * window, the experience bar and the save. A test waits for the game scene, sets a level or adds
 * experience through the managers, and then polls until the window's free button can be tapped,
 * which counts as the reward being offered. Marking a reward as claimed beforehand keeps its
 * window out of the way. Several tests let the window compete with a falling giant, a moving
 * camera or an automatic hunt, so the order of their steps is the point.
 */
#include "Engine/Canvas/Widgets.h"
#include "Engine/Input/Thumb.h"
#include "Engine/Services/Script.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Battle/Player.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/BossLine.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_UserCurrency.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/LevelData.h"
#include "Game/UserCurrency/ExpHUD.h"
#include "Game/UserCurrency/MainPlayerEXPBarView.h"
#include "Game/UserCurrency/PlayerLevel.h"
#include "Game/UserCurrency/PlayerLevelPathView.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

TEST(LevelPath, OpensOnTheLastRewardThatThePlayerHasReached) {
    Play play;
    play.UntilGameScene();
    play.Seconds(3);
    auto* path = ViewManager::GetView<PlayerLevelPathView>();
    // Adds each card's active flag as 0 or 1. It searches afresh at every call, so it counts what
    // the path shows after it was opened again.
    auto rewards = [&] {
        int shown = 0;
        for (auto* card : path->GetObject()->GetComponentsInChildren<RewardForm_Path>()) shown += card->GetObject()->IsActive();
        return shown;
    };
    play.Tap("MainPlayerEXPBarView/BTN_Path");
    EXPECT_EQ(path->TMP_RequireLevel->GetText(), "Requires Level 3!"); // the first one of all
    EXPECT_FALSE(path->GO_Claimed->IsActive());
    play.Tap("PlayerLevelPathView/BTN_Close");

    // Level 16 is one past the rewards of level 15, so the path must open on 15, which he has
    // reached, and not on the next goal. Picking the emblem of 20 then shows the other state, with
    // GO_Claimed off and the requirement back.
    UserCurrencyManager::ForceSetLevel_AndFillExpAcc(16);
    play.Seconds(1);
    play.Tap("MainPlayerEXPBarView/BTN_Path");
    EXPECT_TRUE(path->GO_Claimed->IsActive());
    EXPECT_EQ(rewards(), 3); // of level 15
    for (auto* emblem : path->GetObject()->GetComponentsInChildren<LevelEmblemView_Path>())
        if (emblem->Level() == 20) emblem->BTN_Click->Click();
    EXPECT_FALSE(path->GO_Claimed->IsActive());
    EXPECT_EQ(path->TMP_RequireLevel->GetText(), "Requires Level 20!");
}

// Arms the hero, sets him 2.5 units beside the giant's spawn group and gives the fight 40 seconds
// to clear main quest 0. A failing ASSERT_TRUE returns from this function alone, which must be
// void for it; the calling test goes on with the failure recorded.
static void BeatOldKnothole(Play& play) {
    WeaponManager::EquipMainWeapon(WeaponManager::AcquireWeapon(2008, true, true, 1'000'000));
    int32_t giant = DataBase::Require<EnemyData>(std::string_view(EnemyData::CH1_Wood_Boss))->id;
    Player::Instance()->ForceMove(WorldManager::Instance().FindEnemySpawnGroup(giant)->GetObject()->Position() + Vector3(2.5f, 0, 0));
    ASSERT_TRUE(play.Until([] { return BossLine::IsMainQuestCleared(0); }, 40));
}
// The camera is with the giant, and has the open gate still to show.
TEST(LevelPath, ANewLevelWhileAGiantFallsHoldsNothingUp) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    UserCurrencyManager::SaveClaimReward(3); // the giant brings him there
    BeatOldKnothole(play);
    ASSERT_TRUE(play.Until([] { return CameraManager::IsVisiting(); }, 2));
    play.Seconds(1);
    // The level is given one second into the camera's visit, so that the two really meet. The
    // window may take 20 seconds to come, and after it the joystick must work and the camera rest
    // within 30.
    UserCurrencyManager::ForceSetLevel_AndFillExpAcc(5);
    ASSERT_TRUE(play.Until([] { return Thumb::CanTap("PlayerLevelUpRewardView/BTN_Free"); }, 20));
    play.Seconds(1);
    play.Tap("PlayerLevelUpRewardView/BTN_Free");
    EXPECT_TRUE(play.Until([] { return Player::Instance()->EnableJoyStickControl() && !CameraManager::Instance()->IsCameraMoving(); }, 30));
}

// Who only watches gets his reward as well, between two foes.
TEST(LevelPath, ComesSoonToWhoHuntsByHimself) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    WeaponManager::EquipMainWeapon(WeaponManager::AcquireWeapon(1001));
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    int32_t blob = DataBase::Require<EnemyData>(std::string_view(EnemyData::CH1_Slime_2))->id;
    Player::Instance()->ForceMove(WorldManager::Instance().FindEnemySpawnGroup(blob)->GetObject()->Position());
    // The thumb moves 20 units in a tenth of a second and is lifted. Nobody steers after that, and
    // the hero has ten seconds to go over to auto mode.
    play.Drag({{360, 900}, {360, 880}}, 0.1);
    ASSERT_TRUE(play.Until([] { return Player::Instance()->IsAutoModeState(); }, 10));
    // Given only once auto mode runs, so the window has to find its gap during the hunt.
    UserCurrencyManager::ForceSetLevel_AndFillExpAcc(3);
    EXPECT_TRUE(play.Until([] { return Thumb::CanTap("PlayerLevelUpRewardView/BTN_Free"); }, 15));
}

// A task's experience comes out of its card.
TEST(LevelPath, TheBarStaysWhereItIsWhenATaskPays) {
    Play play;
    play.UntilGameScene();
    play.Seconds(3);
    SceneObject* bar = ViewManager::GetView<MainPlayerEXPBarView>()->GetObject()->FindAnywhere("Bar");
    const Vector3 place = bar->Position();
    // The experience starts three units below the bar, away from its place, so a bar that was
    // dragged along to that point would fail the exact comparison.
    ExpHUD::SetSpreadPoint(place - Vector3(0, 3));
    PlayerLevel::AddExp(5);
    play.Seconds(1);
    EXPECT_EQ(bar->Position(), place);
}

// Rewards wait until he has them, each for itself, over a restart as well.
TEST(LevelPath, OwesNoReward) {
    // The folder outlives both sessions: the first one saves into it, and the second, opened on
    // the same path, plays the restart.
    TestFolder folder;
    auto isOffered = [] { return Thumb::CanTap("PlayerLevelUpRewardView/BTN_Free"); };
    Play::Before(folder.path, [&](Play& play) {
        play.UntilGameScene();
        play.Seconds(3);
        Script().IsAdSkipped = true;
        UserCurrencyManager::ForceSetLevel_AndFillExpAcc(6); // 3 and 5 pay
        play.Until(isOffered);
        play.Seconds(1);
        play.Tap("PlayerLevelUpRewardView/BTN_RV");
        play.Seconds(3);
        // With the ad skipped, the RV button must not count as a claim; the free button then
        // claims 3, and 5 is left for the next session.
        EXPECT_FALSE(UserCurrencyManager::IsClaimedReward(3));
        play.Tap("PlayerLevelUpRewardView/BTN_Free");
        EXPECT_TRUE(UserCurrencyManager::IsClaimedReward(3));
        play.Seconds(1);
    });
    Play play({}, folder.path);
    play.UntilGameScene();
    play.Until(isOffered);
    play.Seconds(1);
    // Read when the window is already up, so the difference below holds just what the RV button
    // pays.
    int64_t gold = UserCurrencyManager::Gold();
    play.Tap("PlayerLevelUpRewardView/BTN_RV");
    play.Seconds(3);
    const LevelUpRewardData::Datas* rewards = nullptr;
    ASSERT_TRUE(LevelUpRewardData::TryGetDatas(5, rewards));
    // The RV button pays the amount times its multiplier: 100 with a multiplier of 3 would have to
    // show as 300. The amount is widened first, so the product is formed in 64 bits.
    EXPECT_EQ(UserCurrencyManager::Gold() - gold, int64_t(rewards->front()->amount) * rewards->front()->multiplier);
    EXPECT_TRUE(UserCurrencyManager::IsClaimedReward(5));
    play.Seconds(5);
    EXPECT_FALSE(isOffered());
}

// One digit too many in the file, and thousands of windows would follow one another.
TEST(LevelPath, EndsWithTheLastLevel) {
    Play play;
    play.UntilGameScene();
    // With all levels of the table claimed, a window could come only from levels beyond it.
    for (int level = 1; level <= LevelUpData_Exp::MaxLevel(); ++level) PlayerLevel::SaveClaimReward(level);
    SaveDataManager::GetData<SaveData_UserCurrency>()->Level = 1'000'000;
    play.Seconds(15);
    EXPECT_FALSE(Thumb::CanTap("PlayerLevelUpRewardView/BTN_Free"));
}

// His picture is the greatest of the game.
TEST(LevelPath, AGiantFallsBeforeTheLevelThatItBrings) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    // Level 4 passes the reward of level 3, whose window would otherwise come before the one that
    // is meant here.
    UserCurrencyManager::SaveClaimReward(3);
    UserCurrencyManager::ForceSetLevel_AndFillExpAcc(4);
    // Leaves him one point short of level 5. If level 5 takes 500 in all and he has 300, this adds
    // 199, so whatever the giant gives brings the level.
    PlayerLevel::AddExp(LevelUpData_Exp::GetTotalRequireExp_Acc(5) - PlayerLevel::Exp_Acc() - 1);
    play.Seconds(4);
    BeatOldKnothole(play);
    ASSERT_TRUE(play.Until([] { return CameraManager::IsVisiting(); }, 2));
    // Keeps the camera's state from the last poll before the window could be tapped, as the poll
    // that finds the window leaves it alone. It starts as true, so a window that is there at the
    // very first poll fails the test.
    bool isOnItsWay = true;
    ASSERT_TRUE(play.Until(
        [&] {
            bool isShown = Thumb::CanTap("PlayerLevelUpRewardView/BTN_Free");
            if (!isShown) isOnItsWay = CameraManager::GetFocusEqueueCount() > 0 || CameraManager::Instance()->IsCameraMoving();
            return isShown;
        },
        40));
    EXPECT_FALSE(isOnItsWay);
}
