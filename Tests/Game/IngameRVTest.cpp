/*
 * Checks two kinds of adverts against simulated time and a scripted ad service: the offer that
 * pays for a video, and the interstitials shown between. The offer is followed from its first
 * appearance through the tap to a single payment. The interstitials are counted in the journal
 * after each exit from the smithy, in a row of cases that build on each other.
 */
#include "Engine/Input/Thumb.h"
#include "Engine/Services/Journal.h"
#include "Engine/Services/Script.h"
#include "Framework/Core/App.h"
#include "Framework/Core/User.h"
#include "Game/Building/BuildingUpgradeView.h"
#include "Game/Common/ViewManager.h"
#include "Game/IngameRV/IngameRVManager.h"
#include "Game/IngameRV/IngameRVView.h"
#include "Game/IngameRV/InterstitialManager.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

// The natural way to switch it off
TEST(IngameRV, WithoutTimeThereIsNoOffer) {
    Play play;
    // The values are set before the game scene is reached, so that the offer starts out with them.
    Script().Values = {{"IG_RV_START_WAIT_DURATION", "0"}, {"IG_RV_DURATION", "0"}, {"IG_RV_WAIT_DURATION", "0"}};
    play.UntilGameScene();
    play.Seconds(10);
    EXPECT_FALSE(IngameRVManager::Instance().Reward().IsActive());
}

TEST(IngameRV, OffersSomethingForAVideoAndPaysOnce) {
    Play play;
    play.UntilGameScene();
    RewardInst& offer = IngameRVManager::Instance().Reward();
    play.Seconds(230);
    EXPECT_FALSE(offer.IsActive());
    // Together with the wait above, the first offer has to come between 230 and 260 seconds into
    // the game scene.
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
    // The loop above stops at the first change of the amount. These further seconds give a second
    // payment time to arrive, which would break the equality below.
    play.Seconds(5);
    EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount(type), before + amount);
}

// Each time he leaves the smithy
TEST(IngameRV, AdvertsBetweenComeLateSeldomAndNotToWhoPaidForNone) {
    Play play("AppAlone");
    // This scene does not go through the game scene, so the test starts the managers it needs
    // itself, once the app is ready.
    play.Until(&App::IsInitialized);
    SaveDataManager::Init();
    GlobalEventManager::Init();
    InterstitialManager::Init();
    // The order matters, as the clock, the opened land and the last advert carry over. The advert
    // in the second case starts the count: 880 seconds later is too soon, and 30 more make 910,
    // past the 900 of a quarter of an hour.
    struct Case {
        const char* what;
        double wait;
        bool isShown;
        std::function<void()> before = [] {};
    } cases[] = {{"before the fifth land", 1000, false},
                 {"in the fifth land", 0, true, [] { GlobalEventManager::AddEventCount(E_GlobalEventType::UnlockStage, 1, 5); }},
                 {"a little too soon", 880, false},
                 {"after a quarter of an hour", 30, true},
                 {"paid for none", 1000, false, [] { User::SetNoAds(true); }}};
    for (auto& c : cases) {
        c.before();
        play.Seconds(c.wait);
        // The journal keeps the adverts of earlier cases too, so only the growth since this point
        // tells whether one was shown now.
        int before = Journal::Count("ads", "show interstitial");
        GlobalEventManager::AddEventCount(E_GlobalEventType::SmithyView_Exit, 1, 0);
        play.Frames(60);
        EXPECT_EQ(Journal::Count("ads", "show interstitial") > before, c.isShown) << c.what;
    }
}
