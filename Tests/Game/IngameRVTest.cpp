#include "Engine/Input/Thumb.h"
#include "Engine/Services/Script.h"
#include "Game/Building/BuildingUpgradeView.h"
#include "Game/Common/ViewManager.h"
#include "Game/IngameRV/IngameRVManager.h"
#include "Game/IngameRV/IngameRVView.h"
#include "Game/Statics/BuildingData.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

// The natural way to switch it off
TEST(IngameRV, WithoutTimeThereIsNoOffer) {
    Play play;
    Script().Values = {{"IG_RV_START_WAIT_DURATION", "0"}, {"IG_RV_DURATION", "0"}, {"IG_RV_WAIT_DURATION", "0"}};
    play.UntilGameScene();
    play.Seconds(10);
    EXPECT_FALSE(IngameRVManager::Instance().Reward().IsActive());
}

TEST(IngameRV, OffersSomethingForAVideoAndPaysOnce) {
    Play play;
    play.UntilGameScene();
    RewardInst& offer = IngameRVManager::Instance().Reward();
    play.Seconds(590);
    EXPECT_FALSE(offer.IsActive());
    ASSERT_TRUE(play.Until([&] { return offer.IsActive(); }, 30));
    E_StackableItemType type = offer.RewardCurrencyType();
    int64_t amount = offer.RewardCurrenctAmount(), before = UserCurrencyManager::GetStackableItemAmount(type);
    EXPECT_GT(amount, 0);
    auto canBeTapped = [&] {
        play.Seconds(1);
        return Thumb::CanTap("IngameRVView/BTN_Button");
    };
    ViewManager::ShowView<BuildingUpgradeView>({}, {DataBase::Get<BuildingData>(BuildingData::Bonfire)->id});
    EXPECT_FALSE(canBeTapped()); // right above what closes the window
    ViewManager::HideView<BuildingUpgradeView>();
    EXPECT_TRUE(canBeTapped());
    play.Tap("IngameRVView/BTN_Button");
    EXPECT_FALSE(offer.IsActive()); // gone at once
    play.Until([&] { return UserCurrencyManager::GetStackableItemAmount(type) != before; }, 60);
    play.Seconds(5);
    EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount(type), before + amount);
}
