#include "Engine/Canvas/Widgets.h"
#include "Engine/Input/Thumb.h"
#include "Engine/Services/Script.h"
#include "Game/Common/ViewManager.h"
#include "Game/Statics/LevelData.h"
#include "Game/UserCurrency/PlayerLevelPathView.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

TEST(LevelPath, OpensOnTheLastRewardThatThePlayerHasReached) {
    Play play;
    play.UntilGameScene();
    play.Seconds(3);
    auto* path = ViewManager::GetView<PlayerLevelPathView>();
    auto rewards = [&] {
        int shown = 0;
        for (auto* card : path->GetObject()->GetComponentsInChildren<RewardForm_Path>()) shown += card->GetObject()->IsActive();
        return shown;
    };
    play.Tap("MainPlayerEXPBarView/BTN_Path");
    EXPECT_EQ(path->TMP_RequireLevel->GetText(), "Requires Level 3!"); // the first one of all
    EXPECT_FALSE(path->GO_Claimed->IsActive());
    play.Tap("PlayerLevelPathView/BTN_Close");

    for (int32_t level : {3, 5, 10}) UserCurrencyManager::SaveClaimReward(level);
    UserCurrencyManager::ForceSetLevel_AndFillExpAcc(16);
    play.Seconds(1);
    play.Tap("MainPlayerEXPBarView/BTN_Path");
    EXPECT_FALSE(path->GO_Claimed->IsActive());
    EXPECT_EQ(rewards(), 3); // of level 15
    for (auto* emblem : path->GetObject()->GetComponentsInChildren<LevelEmblemView_Path>())
        if (emblem->Level() == 10) emblem->BTN_Click->Click();
    EXPECT_TRUE(path->GO_Claimed->IsActive());
    EXPECT_EQ(rewards(), 2);
}

// Rewards wait until he has them, each for itself, over a restart as well.
TEST(LevelPath, OwesNoReward) {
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
        EXPECT_FALSE(UserCurrencyManager::IsClaimedReward(3));
        play.Tap("PlayerLevelUpRewardView/BTN_Free");
        EXPECT_TRUE(UserCurrencyManager::IsClaimedReward(3));
        play.Seconds(1);
    });
    Play play({}, folder.path);
    play.UntilGameScene();
    play.Until(isOffered);
    play.Seconds(1);
    int64_t gold = UserCurrencyManager::Gold();
    play.Tap("PlayerLevelUpRewardView/BTN_RV");
    play.Seconds(3);
    const LevelUpRewardData::Datas* rewards = nullptr;
    ASSERT_TRUE(LevelUpRewardData::TryGetDatas(5, rewards));
    EXPECT_EQ(UserCurrencyManager::Gold() - gold, int64_t(rewards->front()->amount) * rewards->front()->multiplier);
    EXPECT_TRUE(UserCurrencyManager::IsClaimedReward(5));
    play.Seconds(5);
    EXPECT_FALSE(isOffered());
}
