#include "Engine/Canvas/Widgets.h"
#include "Game/Common/ViewManager.h"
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

    UserCurrencyManager::ForceSetLevel_AndFillExpAcc(16);
    play.Seconds(1);
    play.Tap("MainPlayerEXPBarView/BTN_Path");
    EXPECT_TRUE(path->GO_Claimed->IsActive());
    EXPECT_EQ(rewards(), 3); // of level 15
    for (auto* emblem : path->GetObject()->GetComponentsInChildren<LevelEmblemView_Path>())
        if (emblem->Level() == 10) emblem->BTN_Click->Click();
    EXPECT_TRUE(path->GO_Claimed->IsActive());
    EXPECT_EQ(rewards(), 2);
}
