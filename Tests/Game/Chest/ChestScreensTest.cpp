/*
 * Taps through the chest screens as a player would, from the slots to the reward cards and the
 * list after them. EnterChestHouse brings up the slot view; the tests then hand out chests or gems
 * through the managers and compare what the widgets show with what the managers hold. Time passes
 * either in played seconds or by moving the UTC clock while the scene is paused.
 */
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Game/Chest/ChestManagementView.h"
#include "Game/Chest/ChestRewardListView.h"
#include "Game/Chest/ChestRewardView.h"
#include "Game/Common/ViewManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;
using enum E_StackableItemType;

template<class T> static bool IsShown() { return ViewManager::GetView<T>()->GetObject()->IsActive(); }
// Shows the slot view straight away instead of walking to it. Draws have to be paid for only once
// the given ones are used up, hence the high count, without which the gem prices below would not
// be asked.
static void EnterChestHouse(Play& play) {
    play.UntilGameScene();
    play.Seconds(3);
    OnBoardingManager::SetOnboardingForceGachaCount_Smithy(1000); // the first draws are given
    ViewManager::ShowView<ChestManagementView>(nullptr, {ChestManager::OwnChestList()});
}

TEST(ChestScreens, EveryTapBringsTheNextCardOfAChest) {
    TestFolder folder;
    Play::Before(folder.path, [](Play& play) {
        EnterChestHouse(play);
        ChestManager::AcquireChest(2);
        auto* slot = ViewManager::GetView<ChestManagementView>()->GetObject()->FindAnywhere("Slot0")->GetComponent<ChestRevealForm>();
        EXPECT_EQ(slot->TMP_RemainTime->GetText(), "9s");
        // 7.5 of the 9 seconds are not enough, so the button is still hidden here and the tap
        // below has to wait for it.
        play.Seconds(7.5);
        EXPECT_FALSE(slot->BTN_Frame_Completed->GetObject()->IsActive());
        play.Tap("Slot0/BTN_Frame_Completed/Chest"); // as soon as it is there: the chest itself, or the button on it
        EXPECT_FALSE(ChestManager::OwnChestList()[0]);
        EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount(Stackable_Key_T1), 1); // all of it is his before he sees it

        for (int tap = 0; tap < 5; ++tap) { // the chest and four cards, without waiting for anything to come to rest
            EXPECT_TRUE(IsShown<ChestRewardView>());
            play.Tap("ChestRewardView/BTN_BgBlack");
        }
        EXPECT_FALSE(IsShown<ChestRewardView>());
        EXPECT_TRUE(IsShown<ChestRewardListView>());
        play.Tap("ChestRewardListView/List/BTN_BgBlack");
        EXPECT_FALSE(IsShown<ChestRewardListView>());
        play.Seconds(1);
    });
    // Played again from the same folder, the rewards are there exactly once and the slot is still
    // empty.
    Play play("", folder.path);
    play.UntilGameScene();
    EXPECT_FALSE(ChestManager::OwnChestList()[0]);
    EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount(Stackable_Key_T1), 1);
    EXPECT_EQ(WeaponManager::OwnList_DPSSort().size(), 1u);
    EXPECT_TRUE(OnBoardingManager::FirstChestRewarded());
}

// Somebody waits before the open window, and the phone goes dark.
TEST(ChestScreens, ChestsRipenWhileThePhoneIsPutAside) {
    Play play;
    EnterChestHouse(play);
    OnBoardingManager::SetFirstChestAcquired(true); // this one takes two minutes
    ChestManager::AcquireChest(1);
    auto* slot = ViewManager::GetView<ChestManagementView>()->GetObject()->FindAnywhere("Slot0")->GetComponent<ChestRevealForm>();
    // The clock jumps between pause and resume, and no frame is played afterwards, so the slot has
    // to catch up on the resume itself.
    auto putAside = [](int64_t seconds) {
        Scene::Pause(true);
        Time::SetUtcTicks(Time::UtcTicks() + seconds * Time::TicksPerSecond);
        Scene::Pause(false);
    };
    // 90 of 120 seconds are gone, and the label is expected to read 31s. Another 90 go well past
    // the end.
    putAside(90);
    EXPECT_EQ(slot->TMP_RemainTime->GetText(), "31s");
    putAside(90);
    EXPECT_TRUE(slot->BTN_Frame_Completed->GetObject()->IsActive());
}

TEST(ChestScreens, SellSlotsAndChests) {
    Play play;
    EnterChestHouse(play);
    // The second slot costs 20 and leaves 24, one short of the 25 for a draw. Both refused taps
    // must leave gems and slots as they were.
    UserCurrencyManager::SetGem(44);
    // The gems were set behind the view's back, so it is told to look again.
    ViewManager::GetView<ChestManagementView>()->RefreshUI();
    play.Tap("Lock1/BTN_Purchase");
    EXPECT_EQ(ChestManager::UnlockedSlotCount(), 2);
    EXPECT_EQ(UserCurrencyManager::Gem(), 24);
    play.Tap("Lock2/BTN_Purchase"); // now it is this one's turn, and it costs more than he has
    play.Tap("BTN_Gacha_1");
    EXPECT_EQ(ChestManager::UnlockedSlotCount(), 2);
    EXPECT_EQ(UserCurrencyManager::Gem(), 24);
    EXPECT_FALSE(IsShown<ChestRewardView>());

    UserCurrencyManager::SetGem(25);
    play.Tap("BTN_Gacha_1");
    EXPECT_TRUE(IsShown<ChestRewardView>());
    // The drawn weapon goes straight to the player; no slot is used for it.
    EXPECT_EQ(WeaponManager::OwnList_DPSSort().size(), 1u);
    EXPECT_FALSE(ChestManager::OwnChestList()[0]);
}
