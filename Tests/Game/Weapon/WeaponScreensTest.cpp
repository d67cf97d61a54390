/*
 * Plays the weapon screens the way a player uses them: equipping, levelling, merging, recycling,
 * forging and following the tutorial. The fixture opens the locked contents and hands out weapons;
 * a test then shows a view, taps buttons by their path or cards by their weapon, and compares the
 * result with what the weapon and currency managers hold. The pauses between taps belong to the
 * tests, since views need time to open and close. Tests about saving play a first session in
 * Play::Before and open a second one on the same folder.
 */
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Scene.h"
#include "Engine/Input/Thumb.h"
#include "Engine/Platform/Screen.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Battle/Player.h"
#include "Game/Battle/TotalPowerManager.h"
#include "Game/Building/BuildingController.h"
#include "Game/Chest/ChestRewardView.h"
#include "Game/Common/AccountManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Gacha/SmithyUpgradePopup.h"
#include "Game/Gacha/WeaponGachaView.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/OnBoarding/OnBoardingUIArrow.h"
#include "Game/Statics/BalancingData.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/LevelData.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Game/UI/MergeRewardListView.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponAcquireView.h"
#include "Game/Weapon/WeaponDetailView.h"
#include "Game/Weapon/WeaponEquipSlotForm.h"
#include "Game/Weapon/WeaponEquipmentView.h"
#include "Game/Weapon/WeaponManagementView.h"
#include "Game/Weapon/WeaponMergeView.h"
#include "Game/Weapon/WeaponRecycleView.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;
using enum E_StackableItemType;

namespace {

// The thousands of an id are the kind and the rest is the grade, as the sums further down show.
// 2001 and 2002 are one kind a grade apart, so three Rulers merge into a BreadKnight.
constexpr int32_t Ruler = 2001, BreadKnight = 2002, Apple = 1002, Oar = 2005, TheOldPromise = 2008; // the last one is Exotic

class WeaponScreens : public testing::Test {
protected:
    // Empty at the start of a test and shared by its sessions, which is how the second one finds
    // the save of the first.
    TestFolder folder;

    // Brings the game to the state that the tests start from. Levelling, merging and recycling are
    // opened, as their buttons are tapped later, and the tutorial is set to no step, so that no
    // lesson mixes in.
    static void Begin(Play& play) {
        play.UntilGameScene();
        play.Seconds(4);
        using enum E_OpenContentsType;
        for (auto content : {OpenWeaponLevelUp, OpenWeaponMerge, OpenWeaponBatchMerge, OpenWeaponRecycle})
            OnBoardingManager::TryOpenContents(content, true);
        OnBoardingManager::SetTutoProgress(E_TutoProgress::None);
    }
    // The level is written straight into the weapon, past the upgrade and its checks. The list
    // sorted by strength has to be renewed by hand after that, or it would still go by the level
    // that the weapon was acquired with.
    static OwnedWeapon Get(int32_t weaponId, int32_t level = 1) {
        auto weapon = WeaponManager::GetWeaponStatus(WeaponManager::AcquireWeapon(weaponId, false, false));
        weapon->SetLevel(level);
        WeaponManager::UpdateDPSSortList();
        return weapon;
    }
    // Turns a screen position, whose y grows upwards, into thumb units, which count down from the
    // top of a screen 1280 high. On a screen of 2560 pixels a y of 2000 becomes (2560 - 2000) *
    // 0.5 = 280. Both axes use the same factor.
    static Vector2 PointOf(const SceneObject* widget) { // as thumbs count
        Vector2 pixel = RectTransform::Of(widget)->ScreenCenter();
        return Vector2{pixel.x, Screen::Size().y - pixel.y} * (1280 / Screen::Size().y);
    }
    static void TapOn(Play& play, const Component* widget) { play.Tap(PointOf(widget->GetObject())); }
    // Looks through all layers and skips cards that are hidden, as a closed view may still hold
    // one for the same weapon. A fatal assertion can't be used in a function that returns a value,
    // hence ADD_FAILURE and a null result.
    template<class Card> static Card* CardOf(const OwnedWeapon& weapon) { // in the list that is open
        for (Card* card : Scene::Find("UILayerGroup")->GetComponentsInChildren<Card>())
            if (card->GetObject()->IsActiveInHierarchy() && UniqueIdOf(card) == weapon->UniqueId) return card;
        ADD_FAILURE() << "no card";
        return nullptr;
    }
    // This card knows its id itself. The template below serves the other cards, which hold a
    // status that may be null; they then report -1, which is meant to match no weapon.
    static int32_t UniqueIdOf(WeaponOwnForm* card) { return card->UniqueId(); }
    template<class Card> static int32_t UniqueIdOf(Card* card) { return card->Status() ? card->Status()->UniqueId : -1; }
    // Asks for the view's own active flag. The view must have been created, since the result of
    // GetView is used unchecked.
    template<class View> static bool IsOpen() { return ViewManager::GetView<View>()->GetObject()->IsActive(); }
};

} // namespace

TEST_F(WeaponScreens, EquipsLevelsAndLowersWithTheThumb) {
    Play::Before(folder.path, [](Play& play) {
        Begin(play);
        WeaponManager::SetUnlockedSlotCount(2);
        auto sword = Get(BreadKnight), dagger = Get(Apple);
        WeaponManager::EquipWeapon(sword->UniqueId, 0);
        UserCurrencyManager::SetGold(1000);
        UserCurrencyManager::SetStackableItem(Stackable_WeaponScroll_Normal, 100);
        ViewManager::ShowView<WeaponManagementView>();
        play.Seconds(1);

        TapOn(play, CardOf<WeaponOwnForm>(dagger));
        play.Seconds(1);
        play.Tap("WeaponDetailView/BTN_Equip");
        play.Seconds(0.5);
        // The second tap meets a slot that was filled a moment ago; the dagger has to stay in it.
        for (int tap = 0; tap < 2; ++tap) play.Tap("WeaponManagementView/Slot1/BTN_Equip"); // a hasty thumb
        EXPECT_EQ(WeaponManager::GetWeaponStatusAtSlotIndex(1), dagger);
        play.Seconds(1);
        EXPECT_FALSE(IsOpen<WeaponDetailView>());
        EXPECT_FALSE(ViewManager::GetView<WeaponManagementView>()->IsEquipMode());

        TapOn(play, CardOf<WeaponOwnForm>(dagger));
        play.Seconds(1);
        for (int i = 0; i < 3; ++i) play.Tap("WeaponDetailView/BTN_Upgrade");
        EXPECT_EQ(dagger->Level, 4);
        // The steps from level 1 to 4 cost 60, 70 and 80, which leaves 790. Lowering the weapon
        // must bring back all 210 and the scrolls too, so that both balances are where they began.
        EXPECT_EQ(UserCurrencyManager::Gold(), 1000 - 60 - 70 - 80);
        play.Tap("WeaponDetailView/BTN_Downgrade");
        play.Seconds(1);
        play.Tap("WeaponDowngradeView/BTN_Downgrade");
        EXPECT_EQ(dagger->Level, 1);
        EXPECT_EQ(UserCurrencyManager::Gold(), 1000);
        EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount(Stackable_WeaponScroll_Normal), 100);
        play.Tap("WeaponDetailView/BTN_Upgrade");
        play.Tap("WeaponDetailView/BTN_UpgradeMax"); // as far as the money goes
        // The dagger stops at 10, and the manager agrees with the screen that the next step can't
        // be taken.
        EXPECT_FALSE(WeaponManager::CheckEnableUpgradeWeapon(dagger->Rarity, dagger->Level));
        EXPECT_EQ(dagger->Level, 10);
        play.Tap("WeaponDetailView/BTN_Close");
        play.Tap("WeaponManagementView/BTN_Close");
        EXPECT_FALSE(IsOpen<WeaponManagementView>());
    });

    Play play({}, folder.path);
    play.UntilGameScene();
    auto dagger = WeaponManager::GetWeaponStatusAtSlotIndex(1);
    ASSERT_TRUE(dagger);
    EXPECT_EQ(dagger->WeaponId, Apple);
    EXPECT_EQ(dagger->Level, 10);
    // What is missing is the price of level 10 and no more, so raising, lowering and raising again
    // has cost nothing extra, and the save holds the slot, the level and the purse alike.
    EXPECT_EQ(UserCurrencyManager::Gold(), 1000 - int64_t(WeaponManager::GetRequireTotalLevelCosts(10).Get(Stackable_Gold)));
}

TEST_F(WeaponScreens, EquipBestTakesTheStrongest) {
    Play play;
    Begin(play);
    WeaponManager::SetUnlockedSlotCount(2);
    auto weak = Get(Apple), strong = Get(Oar), sharp = Get(Apple, 9);
    WeaponManager::EquipWeapon(weak->UniqueId, 0);
    ViewManager::ShowView<WeaponManagementView>();
    // The list is copied before the taps, strongest first. The weapon that is worn at the start is
    // the last in it, so it has to give up its place.
    auto best = WeaponManager::OwnList_DPSSort();
    ASSERT_EQ(best.back(), weak);
    for (int tap = 0; tap < 2; ++tap) { // the second one changes nothing
        play.Seconds(1);
        play.Tap("WeaponManagementView/BTN_EquipBest");
        for (int32_t slot : {0, 1}) EXPECT_EQ(WeaponManager::GetWeaponStatusAtSlotIndex(slot), best[size_t(slot)]);
        EXPECT_FALSE(WeaponManager::IsRecommend_EquipOptimized());
    }
    // Equipping from here moves no levels between weapons, unlike taking a gained weapon in the
    // WeaponEquipmentView.
    EXPECT_EQ(std::tuple(weak->Level, strong->Level, sharp->Level), std::tuple(1, 1, 9));
}

// What a kind adds to the hero at some levels never outweighs a grade.
TEST_F(WeaponScreens, TheNextGradeOfAnyKindIsAClearStep) {
    // Epic is the grade as it stands in an id. The four slots wear 1004, 2004, 3004 and 4004, all
    // at level 25, and a candidate is one grade higher at the same level.
    constexpr int32_t Slots = 4, Kinds = 6, Epic = 4, Level = 25;
    Play play;
    Begin(play);
    for (auto [ability, level] : {std::pair{E_AbilityType::Power, 45}, {E_AbilityType::Crit_Rate, 10}, {E_AbilityType::Crit_Damage, 8}})
        AbilityManager::SetAbilityLevel(ability, level);
    WeaponManager::SetUnlockedSlotCount(Slots);
    for (int32_t slot = 0; slot < Slots; ++slot) WeaponManager::EquipWeapon(Get((slot + 1) * 1000 + Epic, Level)->UniqueId, slot);
    const int64_t power = TotalPowerManager::RecalculatePlayerTotalPower();
    for (int32_t slot = 0; slot < Slots; ++slot) {
        auto worn = WeaponManager::GetWeaponStatusAtSlotIndex(slot);
        const int64_t blow = Player::Instance()->GetFinalWeaponDps(slot);
        // Tries six kinds in a slot, such as 3005 in place of 1004. The whole power has to rise by
        // more than 6 percent and the damage of the slot by more than 30, even where the old kind
        // gave the hero a bonus that goes with it.
        for (int32_t kind = 1; kind <= Kinds; ++kind) {
            WeaponManager::EquipWeapon(Get(kind * 1000 + Epic + 1, Level)->UniqueId, slot);
            EXPECT_GT(float(TotalPowerManager::RecalculatePlayerTotalPower()), 1.06f * float(power)) << worn->WeaponId << " to " << kind;
            EXPECT_GT(float(Player::Instance()->GetFinalWeaponDps(slot)), 1.3f * float(blow)) << worn->WeaponId << " to " << kind;
        }
        // The old weapon goes back before the next slot is tried, because all slots are measured
        // against the one power taken at the start.
        WeaponManager::EquipWeapon(worn->UniqueId, slot);
    }
}

TEST_F(WeaponScreens, MergesThreeThatThePlayerChose) {
    Play::Before(folder.path, [](Play& play) {
        Begin(play);
        auto base = Get(Ruler, 5), first = Get(Ruler, 3), second = Get(Ruler), other = Get(Apple);
        WeaponManager::EquipWeapon(other->UniqueId, 0);
        // Three Rulers with levels 5, 3 and 1 will go into the merge. The first one chosen passes
        // its level on, so the refund is what level 3 has cost; level 1 adds nothing to it.
        int64_t gold = UserCurrencyManager::Gold(), refund = WeaponManager::GetRequireTotalLevelCosts(3).Get(Stackable_Gold);
        ViewManager::ShowView<WeaponManagementView>();
        play.Seconds(1);
        play.Tap("WeaponManagementView/BTN_Merge");
        play.Seconds(1);
        auto* screen = ViewManager::GetView<WeaponMergeView>();
        for (auto& weapon : {base, other, first, second}) { // the other one does not go with them
            TapOn(play, CardOf<WeaponMergeForm>(weapon));
            play.Seconds(1);
        }
        // Four cards were tapped, but the Apple is another weapon and is not taken.
        EXPECT_EQ(screen->SelectCount(), 3);
        TapOn(play, CardOf<WeaponMergeForm>(first)); // not this one after all
        EXPECT_EQ(screen->SelectCount(), 2);
        TapOn(play, CardOf<WeaponMergeForm>(first));
        play.Tap("WeaponMergeView/BTN_Merge_On");
        // Of four weapons three went in and one came out: the new BreadKnight and the Apple are
        // left.
        EXPECT_EQ(WeaponManager::OwnList().Count(), 2u);
        EXPECT_EQ(UserCurrencyManager::Gold(), gold + refund);
        EXPECT_FALSE(IsOpen<WeaponManagementView>());

        play.Until([] { return IsOpen<WeaponAcquireView>(); });
        // The game stands still while the new weapon is presented, and must run again once the
        // last of these views is closed.
        EXPECT_EQ(TimeManager::TimeScale(), 0);
        play.Seconds(2.5);
        // A list of what was gained may lie over the presentation and would catch the tap meant
        // for it, so it is closed first if it is there.
        if (auto* list = Scene::Find("UILayerGroup")->FindAnywhere("RewardListView"); list && list->IsActive())
            play.Tap("RewardListView/BTN_BgBlack");
        play.Tap("WeaponAcquireView/BTN_Click");
        play.Seconds(1);
        EXPECT_TRUE(IsOpen<WeaponEquipmentView>()); // it is better than the worn one
        play.Tap("WeaponEquipmentView/BTN_Close");
        play.Seconds(1);
        EXPECT_EQ(TimeManager::TimeScale(), 1);
    });

    Play play({}, folder.path);
    play.UntilGameScene();
    ASSERT_EQ(WeaponManager::OwnList_WeaponID().Get(BreadKnight).size(), 1u);
    // Level 5 comes from the Ruler that was chosen first.
    EXPECT_EQ(WeaponManager::OwnList_WeaponID().Get(BreadKnight)[0]->Level, 5);
    EXPECT_FALSE(WeaponManager::OwnList_WeaponID().Contains(Ruler));
}

TEST_F(WeaponScreens, IntroduceAKindOnce) {
    Play play;
    Begin(play);
    OnBoardingManager::SetFirstChestRewarded(true);
    WeaponManager::EquipWeapon(Get(Oar)->UniqueId, 0);
    // The chest holds the same weapon both times. In the first round the WeaponAcquireView
    // introduces it, and in the second the way leads straight to the comparison with the worn
    // weapon.
    for (bool isNew : {true, false}) {
        std::vector<ItemFormFillInfo> cards{ItemFormFillInfo::CreateFillInfo_Weapon(*Get(BreadKnight))};
        ViewManager::ShowView<ChestRewardView>(nullptr, {1, cards});
        for (int tap = 0; tap < 2; ++tap) play.Tap("ChestRewardView/BTN_BgBlack");
        play.Seconds(1);
        play.Tap("ChestRewardListView/List/BTN_BgBlack");
        ASSERT_EQ(IsOpen<WeaponAcquireView>(), isNew);
        if (isNew) play.Seconds(2.5), play.Tap("WeaponAcquireView/BTN_Click");
        play.Seconds(1);
        ASSERT_TRUE(IsOpen<WeaponEquipmentView>());
        ViewManager::HideView<WeaponEquipmentView>();
    }

    AccountManager::ToggleBetterWeaponCompare(); // he wants to see only better ones
    // An Apple is new to him, so it is introduced. It is weaker than the Oar that he wears,
    // though, so with this setting no comparison may follow.
    WeaponEquipmentView::Offer(Get(Apple), nullptr, nullptr);
    play.Seconds(2.5);
    play.Tap("WeaponAcquireView/BTN_Click");
    play.Seconds(1);
    EXPECT_FALSE(IsOpen<WeaponAcquireView>());
    EXPECT_FALSE(IsOpen<WeaponEquipmentView>());
}

TEST_F(WeaponScreens, MergesAllThreesOnceAndAsksForAnEquippedOne) {
    Play play;
    Begin(play);
    // Ten make three merges and leave one over. The three BreadKnights that come of it would be
    // enough for a fourth merge, which must not happen in the same go.
    for (int i = 0; i < 10; ++i) Get(Ruler);
    for (int i = 0; i < 4; ++i) WeaponManager::LockWeapon(Get(Apple)->UniqueId, true); // he wants to keep these
    bool isTold = false;
    ViewManager::ShowView<WeaponMergeView>([&isTold] { isTold = true; });
    play.Seconds(1);
    play.Tap("WeaponMergeView/BTN_Batch");
    EXPECT_TRUE(isTold) << "whoever opened it hears that it has closed";
    EXPECT_EQ(WeaponManager::OwnList_WeaponID().Get(BreadKnight).size(), 3u) << "what comes of a merge isn't merged again";
    EXPECT_EQ(WeaponManager::OwnList_WeaponID().Get(Ruler).size(), 1u);
    EXPECT_EQ(WeaponManager::OwnList_WeaponID().Get(Apple).size(), 4u);
    play.Seconds(4);
    play.Tap("MergeRewardListView/BTN_BgBlack");
    play.Seconds(1);
    EXPECT_TRUE(IsOpen<WeaponManagementView>());

    // One of the three BreadKnights is worn now, so the batch has to ask first. The count stays at
    // 3 until he confirms; then all three are gone, and the main slot must not be left empty.
    WeaponManager::EquipWeapon(WeaponManager::OwnList_WeaponID().Get(BreadKnight)[0]->UniqueId, 0);
    play.Tap("WeaponManagementView/BTN_Merge");
    play.Seconds(1);
    play.Tap("WeaponMergeView/BTN_Batch");
    play.Seconds(1);
    EXPECT_EQ(WeaponManager::OwnList_WeaponID().Get(BreadKnight).size(), 3u);
    play.Tap("YesNoPopupView/BTN_Confirm");
    EXPECT_FALSE(WeaponManager::OwnList_WeaponID().Contains(BreadKnight));
    EXPECT_TRUE(WeaponManager::IsEquippedMainSlot());
}

TEST_F(WeaponScreens, ShowAllThatManyMergesMade) {
    Play play;
    Begin(play);
    // These 120 make 40 new weapons, more than the list can show at once.
    for (int i = 0; i < 3 * 40; ++i) Get(Ruler);
    ViewManager::ShowView<WeaponMergeView>();
    play.Seconds(1);
    play.Tap("WeaponMergeView/BTN_Batch");
    play.Seconds(6);
    auto* view = ViewManager::GetView<MergeRewardListView>();
    auto* last = view->GO_RewardItemList->GetComponentsInChildren<ItemForm>().back();
    // Counted from the top of the screen, so a value above 0 means that the long list hasn't
    // pushed the title out.
    EXPECT_GT(PointOf(view->TMP_Title->GetObject()).y, 0);
    // Two quick strokes upwards, with time to run out, have to reach the end: the middle of the
    // last card must then lie within the list's frame.
    play.Drag({{360, 700}, {360, 100}}, 0.1);
    play.Drag({{360, 700}, {360, 100}}, 0.1);
    play.Seconds(2);
    EXPECT_TRUE(view->RTF_WeaponList->WorldRect().Contains(last->GetRectTransform()->WorldRect().Center()));
    play.Tap("MergeRewardListView/BTN_BgBlack");
    EXPECT_FALSE(IsOpen<MergeRewardListView>());
}

TEST_F(WeaponScreens, RecyclesAllOfARarityButTheLastWeapon) {
    Play::Before(folder.path, [](Play& play) {
        Begin(play);
        for (int i = 0; i < 4; ++i) Get(Ruler);
        auto levelled = Get(Ruler, 2);
        UserCurrencyManager::SetGold(0);
        ViewManager::ShowView<WeaponRecycleView>();
        play.Seconds(1);
        TapOn(play, CardOf<WeaponRecycleForm>(levelled)); // its levels would be lost
        play.Tap("WeaponRecycleView/Normal/BTN_Touch");
        play.Tap("WeaponRecycleView/BTN_Recycle_On");
        // Four of the five are sold. The one that is kept is the one with a higher level, which
        // the next part counts on when it deletes it.
        EXPECT_EQ(WeaponManager::OwnList().Count(), 1u);
        EXPECT_EQ(UserCurrencyManager::Gold(), 4 * BalancingData_Rarity::Get(E_Rarity::Normal)->SellAmount1);

        for (int i = 0; i < 3; ++i) Get(Apple);
        // Now the three Apples are all that he owns. Choosing their whole rarity must still spare
        // one, so two are sold.
        WeaponManager::CheatDeleteWeapon(levelled->UniqueId);
        ViewManager::ShowView<WeaponRecycleView>();
        play.Seconds(1);
        play.Tap("WeaponRecycleView/Fine/BTN_Touch");
        play.Tap("WeaponRecycleView/BTN_Recycle_On");
        EXPECT_EQ(WeaponManager::OwnList().Count(), 1u);
    });

    Play play({}, folder.path);
    play.UntilGameScene();
    EXPECT_EQ(WeaponManager::OwnList().Count(), 1u);
    // The purse was set to 0 before the first sale, so it holds the price of four Normal and two
    // Fine weapons.
    int64_t gold =
        4 * BalancingData_Rarity::Get(E_Rarity::Normal)->SellAmount1 + 2 * BalancingData_Rarity::Get(E_Rarity::Fine)->SellAmount1;
    EXPECT_EQ(UserCurrencyManager::Gold(), gold);
}

TEST_F(WeaponScreens, HasCardsOnlyForWhatIsSeen) {
    Play play;
    Begin(play);
    for (int i = 0; i < 300; ++i) WeaponManager::AcquireWeapon(Ruler);
    ViewManager::ShowView<WeaponRecycleView>();
    auto* screen = ViewManager::GetView<WeaponRecycleView>()->GetObject();
    // For 300 weapons no more than 50 cards may exist, so what is chosen can't be kept in the
    // cards alone.
    EXPECT_LE(screen->GetComponentsInChildren<WeaponRecycleForm>().size(), 50u);
    play.Seconds(1);
    play.Drag({{360, 1000}, {360, 500}}, 0.3);
    play.Tap("WeaponRecycleView/Normal/BTN_Touch"); // those out of sight as well
    play.Tap("WeaponRecycleView/BTN_Recycle_On");
    // Of 300 weapons 299 are sold, although most had no card at that moment, and the last one
    // stays.
    EXPECT_EQ(WeaponManager::OwnList().Count(), 1u);
}

TEST_F(WeaponScreens, OfferNothingBeyondTheHighestLevelAndRarity) {
    Play play;
    Begin(play);
    int32_t highest = BalancingData_Rarity::Get(E_Rarity::Normal)->MaxLevel;
    // One level below the limit the upgrade is still offered, and at the limit it isn't. Both
    // rounds use a new Ruler.
    for (int32_t level : {highest - 1, highest}) {
        WeaponManagementView::ShowDetails(Get(Ruler, level)->UniqueId);
        EXPECT_EQ(ViewManager::GetView<WeaponDetailView>()->GO_UpgradeLabel->IsActive(), level < highest);
        ViewManager::HideView<WeaponDetailView>();
    }
    // Three of a kind are enough for a merge. The Apples get the sign for it, while the three that
    // are already of the highest rarity have nothing to become.
    for (int32_t weaponId : {Apple, TheOldPromise}) {
        for (int i = 0; i < 2; ++i) Get(weaponId);
        auto third = Get(weaponId);
        ViewManager::ShowView<WeaponMergeView>();
        EXPECT_EQ(CardOf<WeaponMergeForm>(third)->GO_New_Merge->IsActive(), weaponId == Apple);
    }
}

TEST_F(WeaponScreens, ForgesAWeaponThatIsWornFirst) {
    Play::Before(folder.path, [](Play& play) {
        Begin(play);
        // Forging once costs 10, so 15 gems pay for one weapon and the 5 that remain are too few
        // for another, which the second press relies on.
        UserCurrencyManager::SetGem(15);
        ViewManager::ShowView<WeaponGachaView>(nullptr, {3});
        play.Seconds(1);
        play.Tap("WeaponGachaView/BTN_Gacha");
        EXPECT_EQ(UserCurrencyManager::Gem(), 5);
        // A tap somewhere on the screen while he works must not keep the weapon from being
        // presented.
        play.Tap(Vector2{360, 1100}); // he is at work
        play.Until([] { return IsOpen<WeaponAcquireView>(); });
        ASSERT_EQ(WeaponManager::OwnList().Count(), 1u);
        play.Tap("WeaponAcquireView/BTN_Click"); // too early
        EXPECT_TRUE(IsOpen<WeaponAcquireView>());
        play.Seconds(2);
        play.Tap("WeaponAcquireView/BTN_Click");
        play.Seconds(1.5);
        ASSERT_TRUE(IsOpen<WeaponEquipmentView>());
        EXPECT_FALSE(Thumb::CanTap("WeaponEquipmentView/BTN_StoreReal")); // the first one is worn
        EXPECT_TRUE(IsOpen<WeaponEquipmentView>());
        play.Tap("WeaponEquipmentView/BTN_EquipReal");
        EXPECT_TRUE(WeaponManager::GetEquipingMainWeaponStatus());
        EXPECT_FALSE(IsOpen<WeaponEquipmentView>());
        play.Tap("WeaponGachaView/BTN_Gacha"); // too dear
        EXPECT_EQ(UserCurrencyManager::Gem(), 5);
        play.Tap("WeaponGachaView/BTN_Close");
        // Visibility is asked here and not the active flag that IsOpen reads.
        EXPECT_FALSE(ViewManager::GetView<WeaponGachaView>()->IsVisible());
    });

    Play play({}, folder.path);
    play.UntilGameScene();
    EXPECT_EQ(UserCurrencyManager::Gem(), 5);
    EXPECT_TRUE(WeaponManager::GetEquipingMainWeaponStatus());
}

TEST_F(WeaponScreens, OnePressOnTheAnvilForgesOneHoweverLong) {
    Play play;
    Begin(play);
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenBuildingSmithy, true);
    play.Seconds(5);
    UserCurrencyManager::SetGem(95);
    Vector2 anvil = PointOf(Scene::Find("UILayerGroup")->FindAnywhere("Gacha")->FindAnywhere("BTN_Click"));
    // From the anvil to the same point in four seconds: a thumb that is held down without moving.
    // The 95 gems would pay for nine weapons, so a button that repeats itself would be noticed.
    play.Drag({anvil, anvil}, 4);
    play.Seconds(1);
    EXPECT_EQ(WeaponManager::OwnList().Count(), 1u);
    EXPECT_EQ(UserCurrencyManager::Gem(), 85);
}

TEST_F(WeaponScreens, ForgeGrowsWithItsWorkAndItsBuilding) {
    Play play;
    Begin(play);
    auto building = [](const char* key) { return WorldManager::Instance().GetBuildingController(key); };
    BuildingController *fire = building(BuildingData::Bonfire), *smithy = building(BuildingData::Smithy);
    // Both buildings are put up without being paid for, since the popup needs a smithy that
    // stands.
    for (auto* built : {fire, smithy}) built->CheatChangeState(BuildingStateType::Installed);
    fire->SetBuildingLevel(2); // no building outgrows it
    fire->OnUpgradeLevel(false);
    play.Seconds(2);
    UserCurrencyManager::SetGold(9'000);
    for (auto goods : {Stackable_Wood, Stackable_Rock}) UserCurrencyManager::SetStackableItem(goods, 100);
    ViewManager::ShowView<SmithyUpgradePopup>(nullptr, {smithy->Id()});
    play.Seconds(1);
    // Gold, wood and stone are there, so what holds the button back is the missing work at the
    // forge.
    EXPECT_FALSE(Thumb::CanTap("SmithyUpgradePopup/BTN_LevelUp")) << "he has forged nothing yet";
    ViewManager::HideView<SmithyUpgradePopup>();
    const int need = LevelUpData_Smithy::GetRequireExpAcc(2);
    UserCurrencyManager::SetSmithyExpAcc(need + 1);
    UserCurrencyManager::SetGold(10'000);
    ViewManager::ShowView<SmithyUpgradePopup>(nullptr, {smithy->Id()});
    auto* forged = ViewManager::GetView<SmithyUpgradePopup>()->GetObject()->FindAnywhere("Exp")->Find("TMP_Text")->GetComponent<Text>();
    // The text shows the true count, one more than is needed, and does not stop at the goal.
    EXPECT_EQ(forged->GetText(), Format("{0}/{1}", need + 1, need));
    play.Seconds(1);
    auto* price = ViewManager::GetView<SmithyUpgradePopup>()->GetObject()->FindAnywhere("Costs");
    play.Tap("SmithyUpgradePopup/BTN_LevelUp");
    // The place of the costs is taken right after the tap and again half a second later, when the
    // new level's texts are in. They must not push the layout about.
    float before = RectTransform::Of(price)->ScreenCenter().y;
    play.Seconds(0.5);
    EXPECT_EQ(RectTransform::Of(price)->ScreenCenter().y, before) << "the window jumps";
    // The level of the forge in the purse and that of its building are kept in two places and have
    // to rise together.
    EXPECT_EQ(UserCurrencyManager::SmithyCurLevel(), 2);
    EXPECT_EQ(smithy->CurLevel(), 2);
    EXPECT_EQ(UserCurrencyManager::Gold(), 10'000 - 700);
}

// Whatever is worn and gained: what its levels have cost is in the two weapons or in the purse, and the new one is never weaker for it.
TEST_F(WeaponScreens, EquippingLosesNoLevels) {
    Play play;
    Begin(play);
    // The first number is the level of the worn Oar, the second that of the gained Ruler: the worn
    // one higher, lower and equal, and also beyond what a Ruler can take over.
    for (auto [wornLevel, gainedLevel] : {std::pair(2, 10), {10, 2}, {25, 2}, {25, 10}, {1, 1}}) {
        auto worn = Get(Oar, wornLevel), gained = Get(Ruler, gainedLevel);
        WeaponManager::EquipWeapon(worn->UniqueId, 0);
        // Adds to the purse what the levels of both weapons have cost. Levels that move from one
        // to the other or are paid back leave this sum as it was, and a level lost or given away
        // would change it.
        auto gold = [&] {
            int64_t sum = UserCurrencyManager::Gold();
            for (auto& weapon : {worn, gained}) sum += WeaponManager::GetRequireTotalLevelCosts(weapon->Level).Get(Stackable_Gold);
            return sum;
        };
        int64_t before = gold();
        ViewManager::ShowView<WeaponEquipmentView>(nullptr, {gained});
        play.Seconds(1.5);
        play.Tap("WeaponEquipmentView/BTN_EquipReal");
        play.Seconds(0.5);
        // The question comes up for some pairs and not for others, so it is answered if it is
        // there.
        if (IsOpen<WeaponGachaSellPopup>()) play.Tap("WeaponGachaSellPopup/BTN_Confirm");
        EXPECT_EQ(WeaponManager::GetEquipingMainWeaponStatus(), gained);
        EXPECT_GE(gained->Level, gainedLevel);
        EXPECT_EQ(gold(), before) << wornLevel << " worn, gained " << gainedLevel;
        play.Seconds(3);
        ViewManager::HideView<WeaponEquipmentView>();
    }
}

TEST_F(WeaponScreens, GainedWeaponTakesOverTheLevelsThatItCanHold) {
    Play play;
    Begin(play);
    auto old = Get(Oar, 25), gained = Get(Ruler);
    WeaponManager::EquipWeapon(old->UniqueId, 0);
    // The Oar is at 25 and the Ruler can take over 10, so the steps from 10 to 25 are paid back in
    // gold.
    int64_t gold = UserCurrencyManager::Gold(), refund = WeaponManager::GetRequireLevelCostRange(10, 25).Get(Stackable_Gold);
    int closed = 0;
    ViewManager::ShowView<WeaponEquipmentView>([&] { ++closed; }, {gained});
    play.Seconds(1.5);
    play.Tap("WeaponEquipmentView/BTN_EquipReal");
    play.Seconds(0.5);
    play.Tap("WeaponGachaSellPopup/BTN_Cancel");
    // After Cancel nothing has been exchanged, and the same button must ask again.
    EXPECT_EQ(WeaponManager::GetEquipingMainWeaponStatus(), old);
    play.Tap("WeaponEquipmentView/BTN_EquipReal");
    play.Seconds(0.5);
    play.Tap("WeaponGachaSellPopup/BTN_Confirm");
    EXPECT_EQ(WeaponManager::GetEquipingMainWeaponStatus(), gained);
    EXPECT_EQ(gained->Level, 10);
    EXPECT_EQ(old->Level, 1);
    EXPECT_EQ(UserCurrencyManager::Gold(), gold + refund);
    play.Seconds(3); // the levels flow over
    play.Tap("WeaponEquipmentView/BTN_StoreReal");
    // The callback has run as soon as the button is tapped, while the window may take longer to
    // vanish. When it is gone the count must still be 1.
    EXPECT_EQ(closed, 1);
    play.Seconds(1.5);
    EXPECT_FALSE(IsOpen<WeaponEquipmentView>());
    EXPECT_EQ(closed, 1);
}

// Who taps where the tutorial points gets there.
TEST_F(WeaponScreens, TheTutorialsArrowLeadsThrough) {
    Play play;
    Begin(play);
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenWeaponInventory, true);
    UserCurrencyManager::SetGold(100'000);
    UserCurrencyManager::SetStackableItem(Stackable_WeaponScroll_Normal, 1000);
    auto count = [](size_t weapons) { return WeaponManager::OwnList().Count() == weapons; };
    // The lessons build on each other's weapons. After an Apple and a Ruler, a second Ruler is
    // recycled, which leaves 2; two further Rulers merge with the first one, which leaves 2 again;
    // three of 3001 become one, which makes 3. Changing the order breaks these counts.
    struct {
        E_TutoProgress step;
        std::function<void()> prepare;
        std::function<bool()> isDone;
    } lessons[]{
        {E_TutoProgress::EquipWeapon, [] { Get(Apple); }, [] { return WeaponManager::IsEquippedSlot(0); }},
        {E_TutoProgress::EquipSubWeapon, [] { Get(Ruler), WeaponManager::SetUnlockedSlotCount(2); },
         [] { return WeaponManager::IsEquippedSlot(1); }},
        {E_TutoProgress::LevelUpWeapon, [] {}, [] { return WeaponManager::GetEquipingMainWeaponStatus()->Level == 2; }},
        {E_TutoProgress::RecycleWeapon, [] { Get(Ruler); }, [=] { return count(2); }},
        {E_TutoProgress::MergeWeapon, [] { Get(Ruler), Get(Ruler); }, [=] { return count(2); }},
        {E_TutoProgress::BatchMergeWeapon, [] { Get(3001), Get(3001), Get(3001); }, [=] { return count(3); }},
    };
    for (auto& lesson : lessons) {
        SCOPED_TRACE(ToText(lesson.step));
        lesson.prepare();
        OnBoardingManager::SetTutoProgress(lesson.step);
        // Taps whatever the first arrow points at until the lesson is done. Nine taps are the
        // limit, and a step without any arrow ends the test.
        for (int taps = 0; taps < 9 && !lesson.isDone(); ++taps) {
            play.Seconds(1.2);
            auto arrows = Scene::Find("UILayerGroup")->GetComponentsInChildren<OnBoardingUIArrow>();
            ASSERT_FALSE(arrows.empty()) << "after " << taps << " taps";
            TapOn(play, arrows.front());
        }
        EXPECT_TRUE(lesson.isDone());
        OnBoardingManager::SetTutoProgress(E_TutoProgress::None);
        play.Seconds(4); // what is celebrated
        // Clears away what the lesson left open. This takes the lobby's buttons too, so they are
        // shown again, as the next lesson may begin there.
        ViewManager::HideAll();
        play.Seconds(1);
        ViewManager::ShowView<LobbySideMenuButtons>();
    }
}

// Over the menu's button stands one for merging. In the bag a row lies behind the arrow, scrolled away but for its edge.
TEST_F(WeaponScreens, AllOfTheArrowIsToBeSeenBesideAFullBag) {
    Play play;
    Begin(play);
    for (int i = 0; i < 20; ++i) Get(Ruler);
    OnBoardingManager::SetTutoProgress(E_TutoProgress::RecycleWeapon);
    play.Seconds(1.2);
    SceneObject* menu = ViewManager::GetView<LobbySideMenuButtons>()->GetObject();
    // The sign for merging has to be visible, or the distance measured to it would prove nothing.
    ASSERT_TRUE(menu->FindAnywhere("Mergeable")->IsActive());
    auto* hint = Scene::Find("UILayerGroup")->GetComponentInChildren<OnBoardingUIArrow>();
    ASSERT_TRUE(hint);
    // In thumb units: the arrow has to keep clear of the sign for merging instead of covering it.
    EXPECT_GT(Distance(PointOf(hint->GetObject()->FindAnywhere("Arrow")), PointOf(menu->FindAnywhere("Mergeable"))), 65);
    ViewManager::ShowView<WeaponManagementView>();
    play.Seconds(1.2);
    auto arrows = Scene::Find("UILayerGroup")->GetComponentsInChildren<OnBoardingUIArrow>();
    ASSERT_FALSE(arrows.empty());
    Vector2 arrow = PointOf(arrows.front()->GetObject()->FindAnywhere("Arrow"));
    Vector2 button = PointOf(ViewManager::GetView<WeaponManagementView>()->GetObject()->FindAnywhere("BTN_Recycle"));
    // The arrow stays clear of the left edge of the screen and still close enough to its button to
    // point at it.
    EXPECT_GT(arrow.x, 36);
    EXPECT_LT(Distance(arrow, button), 120);

    play.Tap("WeaponManagementView/BTN_Recycle");
    play.Seconds(1);
    auto cards = ViewManager::GetView<WeaponRecycleView>()->GetObject()->GetComponentsInChildren<WeaponRecycleForm>();
    TapOn(play, cards.at(2)); // any of them will do
    play.Seconds(1);
    // Once a card is chosen the hint moves on to the button that recycles. It is the same hint
    // object that was found over the menu.
    EXPECT_LT(Distance(PointOf(hint->GetObject()), PointOf(ViewManager::GetView<WeaponRecycleView>()->BTN_Recycle_On->GetObject())), 20);
}

TEST_F(WeaponScreens, SellsTheNextPlaceWhenItCanBeHad) {
    Play play;
    Begin(play);
    // Levels 3, 2 and 1 for two open places: the weakest Apple stays in the bag and is the one
    // that waits for the third place.
    for (int slot : {0, 1, 2}) Get(Apple, 3 - slot);
    WeaponManager::SetUnlockedSlotCount(2); // the next one costs 100 gems, from level 11 on
    WeaponManager::EquipBestWeapons();
    UserCurrencyManager::SetGem(100);
    ViewManager::ShowView<WeaponManagementView>();
    play.Seconds(1);
    SceneObject* buy = ViewManager::GetView<WeaponManagementView>()->GetObject()->FindAnywhere("Slot2")->FindAnywhere("BTN_Purchase");
    // The gems are there but the level is too low, so the button is hidden.
    EXPECT_FALSE(buy->IsActive());
    UserCurrencyManager::ForceSetLevel_AndFillExpAcc(11);
    // No frame is run in between: the open screen must show the button as soon as the level
    // changes.
    EXPECT_TRUE(buy->IsActive());
    play.Tap("WeaponManagementView/Slot2/BTN_Purchase");
    EXPECT_EQ(WeaponManager::UnlockedSlotCount(), 3);
    EXPECT_EQ(UserCurrencyManager::Gem(), 0);
    EXPECT_TRUE(ViewManager::GetView<WeaponManagementView>()->GO_New_EquipBest->IsActive()); // somebody waits for it
}

// A quest that asks for a further place may take long: until he can have it he uses his weapons as ever.
TEST_F(WeaponScreens, AreOpenWhileAQuestIsTooDear) {
    constexpr int32_t MorePlaces = 62;
    Play play;
    Begin(play);
    play.SkipToQuest(MorePlaces);
    WeaponManager::SetUnlockedSlotCount(3);
    WeaponManager::EquipWeapon(Get(Apple)->UniqueId, 0);
    // Far more gems than a place costs, so the level alone keeps him from buying it.
    UserCurrencyManager::SetGem(100'000);
    UserCurrencyManager::ForceSetLevel_AndFillExpAcc(15); // too low
    play.Seconds(10);
    ViewManager::ShowView<WeaponManagementView>();
    play.Seconds(1);
    SceneObject* screen = ViewManager::GetView<WeaponManagementView>()->GetObject(); // the levels' rewards lie above it
    // Pressed through code, because a thumb can't reach a slot that is covered.
    screen->GetComponentInChildren<WeaponEquipSlotForm>()->ClickEquip();
    EXPECT_TRUE(IsOpen<WeaponDetailView>());
}
