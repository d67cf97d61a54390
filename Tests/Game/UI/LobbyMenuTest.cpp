/*
 * Plays the lobby and checks its side menu: a locked door that tells what opens it, the effect of
 * a door opening, the marks for weapons that can be levelled or merged, the weapon draw, and the
 * arrows that guide to the shop. Each test starts its own Play, runs to the game scene and lets
 * four seconds pass before it touches anything. From there the static managers or taps change the
 * game, and the views fetched from ViewManager are asked for the result.
 */
#include "Engine/Canvas/Widgets.h"
#include "Engine/Input/Input.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Minimap/MinimapView.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/OnBoarding/OnboardingSequenceManager.h"
#include "Game/UI/InfoToastView.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;
using enum E_OpenContentsType;
using enum E_StackableItemType;

static LobbySideMenuButtons* Menu() { return ViewManager::GetView<LobbySideMenuButtons>(); }

TEST(LobbyMenu, TellsWhatOpensADoorAndOpensIt) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    play.Tap("LobbySideMenuButtons/Gacha/BTN_Lock");
    auto* toast = ViewManager::GetView<InfoToastView>();
    EXPECT_TRUE(toast->GetObject()->IsActive());
    EXPECT_EQ(toast->GetObject()->FindAnywhere("TMP_Info")->GetComponent<Text>()->GetText(), "Build a Smithy!");

    OnBoardingManager::TryOpenContents(OpenWeaponInventory, true); // opens quietly
    EXPECT_FALSE(Menu()->IsPlayingFx());
    // Three doors are opened without a frame between them, so the later ones arrive while an
    // effect may already be due.
    OnBoardingManager::TryOpenContents(OpenWorldMap, true);
    OnBoardingManager::TryOpenContents(OpenCostume, true);
    OnBoardingManager::TryOpenContents(OpenBuildingSmithy, true); // takes the place of the one before
    EXPECT_TRUE(Menu()->IsPlayingFx());
    play.Until([] { return !Menu()->IsPlayingFx(); }, 5);
    play.Tap("LobbySideMenuButtons/BTN_Minimap");
    EXPECT_TRUE(ViewManager::GetView<MinimapView>()->GetObject()->IsActive());
    Input::SetKey(Key::Back, true); // the phone's
    // The back key has half a second to close the map, after which no screen may be left open.
    play.Seconds(0.5);
    EXPECT_FALSE(ViewManager::IsScreenOpen());
}

TEST(LobbyMenu, HoldsNobodyUpWhenItIsShownAgainWhileADoorOpens) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    OnBoardingManager::TryOpenContents(OpenBuildingSmithy, true);
    ViewManager::ShowView<LobbySideMenuButtons>();          // still to come
    // Waiting for the camera flag puts the second ShowView in the middle of the opening. If
    // showing the menu again cut the effect off without releasing the camera, the flag would still
    // be set five seconds later.
    play.Until([] { return CameraManager::IsWaitMove(); }); // the door opens
    ViewManager::ShowView<LobbySideMenuButtons>();
    play.Seconds(5);
    EXPECT_FALSE(CameraManager::IsWaitMove());
}

TEST(LobbyMenu, MarksWhatCanBeDoneWithWeapons) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    OnBoardingManager::TryOpenContents(OpenWeaponInventory, true);
    // Three copies of one weapon, with gold and scrolls to spare, are enough for both marks. They
    // stay dark at first only because levelling and merging are not open yet.
    for (int i = 0; i < 3; ++i) WeaponManager::AcquireWeapon(1002);
    WeaponManager::EquipBestWeapons();
    UserCurrencyManager::SetGold(100'000);
    UserCurrencyManager::SetStackableItem(Stackable_WeaponScroll_Normal, 100);
    ViewManager::ShowView<LobbySideMenuButtons>();
    SceneObject *level = Menu()->GetObject()->FindAnywhere("Weapon")->FindAnywhere("GO_Upgradable"),
                *merge = Menu()->GetObject()->FindAnywhere("Mergeable");
    EXPECT_FALSE(level->IsActive() || merge->IsActive());
    OnBoardingManager::TryOpenContents(OpenWeaponLevelUp, true);
    OnBoardingManager::TryOpenContents(OpenWeaponMerge, true);
    EXPECT_TRUE(level->IsActive() && merge->IsActive());
    // No ShowView comes between the change of gold and the check, so the mark has to follow the
    // purse by itself.
    for (int64_t gold : {0, 100'000}) { // as long as he can pay for it
        UserCurrencyManager::SetGold(gold);
        EXPECT_EQ(level->IsActive(), gold > 0);
    }
}

TEST(LobbyMenu, DrawsAWeaponForItsPrice) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    OnBoardingManager::TryOpenContents(OpenBuildingSmithy, true);
    play.Until([] { return !Menu()->IsPlayingFx(); }, 5);
    size_t owned = WeaponManager::OwnList().Count();
    play.Tap("LobbySideMenuButtons/Gacha/BTN_Click"); // no gems, no weapon
    EXPECT_FALSE(Menu()->IsPlayingGachaFx());
    // A draw costs 10 gems, so 12 leave 2.
    UserCurrencyManager::SetGem(12);
    play.Tap("LobbySideMenuButtons/Gacha/BTN_Click");
    EXPECT_TRUE(Menu()->IsPlayingGachaFx());
    EXPECT_EQ(UserCurrencyManager::Gem(), 2);
    EXPECT_EQ(WeaponManager::OwnList().Count(), owned + 1);
    play.Until([] { return !Menu()->IsPlayingGachaFx(); }, 5);

    Menu()->OpenGacha(ItemFormFillInfo::CreateFillInfo_StackableItem(Stackable_Wood, 3));
    play.Frames(2);
    SceneObject* onAnvil = Menu()->GetObject()->FindAnywhere("OnAnvil");
    EXPECT_TRUE(onAnvil->IsActive());
    // Hiding the menu has to end the effect and clear the anvil, or the item would still lie there
    // when the menu comes back.
    Menu()->Hide(); // a window opens in the middle of it
    Menu()->Show();
    EXPECT_FALSE(Menu()->IsPlayingGachaFx());
    EXPECT_FALSE(onAnvil->IsActive());

    Menu()->OpenGacha(ItemFormFillInfo::CreateFillInfo_StackableItem(Stackable_Wood, 3));
    play.Seconds(5); // it flew into the bag
    Menu()->Hide();
    Menu()->Show();
    play.Frames(2);
    // This time the effect ran to its end before the menu was hidden. Showing the menu again must
    // not bring back the picture of the item on its way into the bag.
    EXPECT_EQ(RectTransform::Of(Menu()->GetObject()->FindAnywhere("PutIn"))->GetPose().opacity, 0);
}

TEST(LobbyMenu, GuidesToTheShopsChests) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    OnBoardingManager::SetTutoProgress(E_TutoProgress::PurchaseShopNovisChest);
    EXPECT_TRUE(OnBoardingManager::IsActiveArrows());
    OnboardingSequenceManager::FinishSequence();
    OnBoardingManager::HideUIArrow();
    // Restarting the step of a finished sequence must not bring the arrow back, while setting the
    // same progress anew does.
    OnboardingSequenceManager::RestartStep(); // it is finished
    EXPECT_FALSE(OnBoardingManager::IsActiveArrows());
    OnBoardingManager::SetTutoProgress(E_TutoProgress::PurchaseShopNovisChest);
    EXPECT_TRUE(OnBoardingManager::IsActiveArrows());
    OnBoardingManager::SetTutoProgress(E_TutoProgress::FinishPurchaseShopNovisChest);
    EXPECT_FALSE(OnBoardingManager::IsActiveArrows());
}
