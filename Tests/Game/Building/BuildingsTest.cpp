/*
 * Plays the life of the buildings in the whole game: they are offered, paid, built, upgraded and
 * used, and they survive restarts. Most tests start a game, bring a building into a state by a
 * cheat, put the hero on one of its zones and let time pass, because standing in a zone is what
 * triggers paying, collecting and opening windows. Tests about saving run earlier games with
 * Play::Before on a shared folder and then look at what a new game makes of it. Gold is followed
 * through home, cargo and paid sums.
 */
#include "Game/Building/Buildings.h"
#include "Engine/Canvas/Text.h"
#include "Engine/Core/Scene.h"
#include "Engine/Rendering/ModelRenderer.h"
#include "Engine/Resources/Template.h"
#include "Game/Battle/Player.h"
#include "Game/Building/BuildingController.h"
#include "Game/Building/BuildingUpgradeView.h"
#include "Game/Building/ChestStore.h"
#include "Game/Building/Storehouse.h"
#include "Game/Chest/ChestManagementView.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/DivadaVadad/ChestSpawner.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/OnBoarding/OnBoardingUIArrow.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_Building.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Types/Hero.h"
#include "Game/UI/InfoToastView.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Tests/Game/Walk.h"
#include <gtest/gtest.h>
#include <unistd.h>

using namespace Vantrel;
using enum E_StackableItemType;

namespace {

BuildingController& Get(const char* key) { return *WorldManager::Instance().GetBuildingController(key); }
// The frames after the move give the zone time to notice him.
void Stand(Play& play, const Component* zone) {
    Player::Instance()->ForceMove(zone->GetObject()->Position());
    play.Frames(3);
}
// Goes straight to the finished state, so nothing is paid.
void Build(const char* key) { Get(key).CheatChangeState(BuildingStateType::Installed); }
int64_t Count(E_GlobalEventType type, int32_t param) { return GlobalEventManager::GetEventAccumulativeCount(type, param); }
// Gold at home, gold carried and gold already paid into this building. Coins that are still flying
// are in none of the three, so the sum holds only when none are under way.
int64_t AllGold(const char* key) {
    return UserCurrencyManager::Gold() + UserCurrencyManager::GetStackableItemAmount_Cargo(Stackable_Gold) +
           Get(key).GetPaidValues().Get(Stackable_Gold);
}

} // namespace

// The first minute: the dagger, the foes behind it, and a fire for what they drop.
TEST(Buildings, ANewcomerPaysHisFireWithWhatHeFound) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    ASSERT_TRUE(WalkTo(play, {0.5f, 0, -21}, 0.5f));
    play.Seconds(3);
    // The foes may need several visits, so he goes back up to 20 times until the quest is
    // fulfilled. The walk's result doesn't matter here, the quest's does.
    for (int i = 0; i < 20 && !QuestManager::IsAchievedQuest(QuestManager::MAIN_QUEST_GROUP_ID); ++i) {
        WalkTo(play, {-0.4f, 0, -13}, 1.5f);
        play.Seconds(1);
    }
    int32_t next;
    // The fire is offered after this quest has been claimed, so the claim has to come first.
    ASSERT_TRUE(QuestManager::TryCompleteQuest(QuestManager::MAIN_QUEST_GROUP_ID, next));
    play.Seconds(2);
    BuildingController& fire = Get(BuildingData::Bonfire);
    EXPECT_EQ(fire.BuildingState(), BuildingStateType::Purchasable);
    WalkTo(play, fire.BuildingObject()->Core()->PurchasePlace->GetObject()->Position(), 0.5f);
    EXPECT_TRUE(play.Until([&] { return fire.CurLevel() == 1; }, 10));
    play.Seconds(1);
    EXPECT_GT(Distance(Player::Instance()->CurPosition(), fire.BuildingObject()->GetObject()->Position()), 3); // he doesn't hide it
    EXPECT_TRUE(QuestManager::IsAchievedQuest(QuestManager::MAIN_QUEST_GROUP_ID));
    EXPECT_TRUE(OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenAbility));
    // From now on he comes back to life at the fire.
    EXPECT_EQ(WorldManager::Instance().RebirthPosition(), WorldManager::Instance().TF_Home()->Position());
}

// Whenever the game ends, each coin is in a pocket or paid.
TEST(Buildings, ArePaidPieceByPieceAndNoCoinIsLost) {
    TestFolder folder;
    Play::Before(folder.path, [](Play& play) {
        play.UntilGameScene();
        play.Seconds(4);
        EXPECT_EQ(Get(BuildingData::Smithy).BuildingState(), BuildingStateType::NotVisible);
        // This step of the tutorial is what puts the smithy up for sale.
        OnBoardingManager::SetTutoProgress(E_TutoProgress::PurchaseSmithy);
        // 15 carried and 100 at home make the 115 that every later sum is compared with.
        UserCurrencyManager::AddStackableItem_Cargo(Stackable_Gold, 15);
        UserCurrencyManager::SetGold(100);
        Stand(play, Get(BuildingData::Smithy).BuildingObject()->Core()->PurchasePlace.Get());
        play.Seconds(0.2);
        EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount_Cargo(Stackable_Gold), 15); // who only passes by pays nothing
        // Now he has stood there for 0.9 seconds and paying has begun. The game ends in the middle
        // of it, with coins possibly still in the air.
        play.Seconds(0.7);
        EXPECT_LT(UserCurrencyManager::GetStackableItemAmount_Cargo(Stackable_Gold), 15);
    });
    Play play({}, folder.path);
    play.UntilGameScene();
    BuildingController& smithy = Get(BuildingData::Smithy);
    int64_t paid = smithy.GetPaidValues().Get(Stackable_Gold);
    EXPECT_GT(paid, 0);
    EXPECT_EQ(AllGold(BuildingData::Smithy), 115); // with what was in the air

    play.Seconds(4);
    // Three short visits of half a second and a long one of three. He leaves after each short one,
    // so that the next is a new entry.
    for (int i = 0; i < 4; ++i) { // who steps out and in again pays nothing twice
        Stand(play, smithy.BuildingObject()->Core()->PurchasePlace.Get());
        play.Seconds(i < 3 ? 0.5 : 3);
        if (i < 3) Player::Instance()->ForceMove(Vector3(0, 0, 2));
        play.Frames(2);
    }
    // The smithy costs 60 gold, so 55 of the 115 must be left.
    EXPECT_EQ(smithy.GetPaidValues().Get(Stackable_Gold), 60);
    EXPECT_EQ(smithy.BuildingState(), BuildingStateType::Purchasable); // the stones are missing
    UserCurrencyManager::SetStackableItem(Stackable_Rock, 12);
    // He steps out and in again, so that the zone meets him anew with the stones in his
    // possession.
    Player::Instance()->ForceMove(Vector3(0, 0, 2));
    play.Frames(5);
    Stand(play, smithy.BuildingObject()->Core()->PurchasePlace.Get());
    play.Until([&] { return smithy.BuildingState() == BuildingStateType::Installed; }, 3);
    EXPECT_EQ(smithy.CurLevel(), 1);
    // 10 of the 12 stones are the price, and no more than that is taken.
    EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount(Stackable_Rock), 2);
    EXPECT_EQ(AllGold(BuildingData::Smithy), 115);
    // Building is counted twice over: under 0 for any building and under the id for this one.
    EXPECT_EQ(Count(E_GlobalEventType::Build, 0), 1);
    EXPECT_EQ(Count(E_GlobalEventType::Build_SpecificBuilding, smithy.Id()), 1);
    EXPECT_TRUE(OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenBuildingSmithy));
}

TEST(Buildings, WhoPaidMoreThanTheyCostSinceAnUpdateGetsItBack) {
    TestFolder folder;
    Play::Before(folder.path, [](Play& play) {
        play.UntilGameScene();
        OnBoardingManager::SetTutoProgress(E_TutoProgress::PurchaseSmithy);
        UserCurrencyManager::SetGold(100);
        // Filled in by the call below and not used afterwards.
        bool isFirst;
        SaveDataManager::GetData<SaveData_Building>()
            ->LoadBuildingStatusBase(Get(BuildingData::Smithy).Id(), isFirst)
            ->SetPaidValue(Stackable_Gold, 75);
    });
    // The price is 60, so 15 of the 75 come back and 100 becomes 115. The second start must find
    // the same numbers: the refund is saved and not given again.
    for (int start = 0; start < 2; ++start)
        Play::Before(folder.path, [](Play& play) {
            play.UntilGameScene();
            EXPECT_EQ(Get(BuildingData::Smithy).GetPaidValues().Get(Stackable_Gold), 60);
            EXPECT_EQ(UserCurrencyManager::Gold(), 115);
        });
}

// The tutorial tells of its step once only; what is lost of it would keep the player from going on for ever.
TEST(Buildings, AreOfferedForAsLongAsTheTutorialAsksForThem) {
    TestFolder folder;
    Play::Before(folder.path, [](Play& play) {
        play.UntilGameScene();
        OnBoardingManager::SetTutoProgress(E_TutoProgress::PurchaseSmithy);
        // Saves a state that contradicts the tutorial's step, which the next start has to put
        // right.
        Get(BuildingData::Smithy).CheatChangeState(BuildingStateType::NotVisible);
    });
    Play play({}, folder.path);
    play.UntilGameScene();
    EXPECT_EQ(Get(BuildingData::Smithy).BuildingState(), BuildingStateType::Purchasable);
    // The step asks for the smithy, so other buildings stay hidden.
    EXPECT_EQ(Get(BuildingData::Bonfire).BuildingState(), BuildingStateType::NotVisible);
}

TEST(Buildings, StorehousesGoOnWithoutTheHeroAndWhileTheGameIsClosed) {
    TestFolder folder;
    Play::Before(folder.path, [](Play& play) {
        play.UntilGameScene();
        play.Seconds(4);
        Build(BuildingData::Lumbermill);
        // The cast isn't checked at run time. It relies on the lumbermill's object being a
        // Storehouse.
        auto& mill = *static_cast<Storehouse*>(Get(BuildingData::Lumbermill).BuildingObject());
        EXPECT_EQ(mill.Workers().WorkerCount(), 2);
        EXPECT_TRUE(play.Until([&] { return mill.WareHouse().CurStorageCargo() >= 4; }, 200)) << "nobody brings wood";
        play.Seconds(1);
    });
    Play::Before(folder.path, [](Play& play) {
        Time::SetUtcTicks(Time::UtcTicks() + 7200 * Time::TicksPerSecond); // half the time in which it fills up
        play.UntilGameScene();
        play.Frames(3);
        Scene::Pause(true); // put aside for another quarter
        Time::SetUtcTicks(Time::UtcTicks() + 1800 * Time::TicksPerSecond);
        Scene::Pause(false);
        play.Seconds(2);
        Time::SetUtcTicks(Time::UtcTicks() + 1800 * Time::TicksPerSecond); // the computer slept, and told nobody
        play.Seconds(2);
        // Neither exit handlers nor destructors of statics run after this, so the next game finds
        // just what was written to the folder before.
        _exit(0); // the system ends it at once: nothing comes twice
    });
    Play play({}, folder.path);
    Time::SetUtcTicks(Time::UtcTicks() + 3610 * Time::TicksPerSecond); // soon after that: the calendar knows its start
    play.UntilGameScene();
    auto& mill = *static_cast<Storehouse*>(Get(BuildingData::Lumbermill).BuildingObject());
    int64_t stored = mill.WareHouse().CurStorageCargo();
    EXPECT_GE(stored, 33);
    EXPECT_LE(stored, 38);
    EXPECT_EQ(Get(BuildingData::Lumbermill).CurStorgeAmount(), stored); // saved already

    // He takes what he can carry; no log is lost or doubled.
    play.Seconds(4);
    // Leaves room for exactly 10 more pieces.
    UserCurrencyManager::AddStackableItem_Cargo(Stackable_Gold, UserCurrencyManager::MaxCargo() - 10);
    stored = mill.WareHouse().CurStorageCargo();
    Stand(play, mill.Core()->BuildingRange.Get());
    play.Seconds(2);
    int64_t left = mill.WareHouse().CurStorageCargo();
    EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount_Cargo(Stackable_Wood), 10);
    EXPECT_TRUE(UserCurrencyManager::CheckCargoMaxed());
    // He takes 10, but the workers may bring up to 4 in the same time, so between 6 and 10 fewer
    // are left.
    EXPECT_GE(left, stored - 10);
    EXPECT_LE(left, stored - 6);

    // What floats over his head is in nobody's way at a house, and comes back when he goes on.
    auto isLevelSeen = [] {
        // Looked up at every call. A missing or inactive canvas counts as not seen.
        SceneObject* hud = Scene::Find("UILayerGroup")->FindAnywhere("PlayerHUDCanvas");
        return hud && hud->IsActive() && hud->Find("Level")->IsActive();
    };
    EXPECT_FALSE(isLevelSeen());
    Player::Instance()->ForceMove(Vector3(0, 0, -9));
    play.Frames(5);
    EXPECT_TRUE(isLevelSeen());
    EXPECT_TRUE(play.Until([&] { return mill.WareHouse().IsMaxStorageCargo(); }, 600)) << "somebody is stuck on his way";
}

// Else they slide over the ground as stiff figures.
TEST(Buildings, WhoeverIsPosedInTheWorldHasAState) {
    Play play;
    play.UntilGameScene();
    for (const BuildingData* data : BuildingData::GetAllData()) Build(data->key.c_str());
    play.Seconds(5);
    int helpers = 0;
    for (Animator* animator : Living<Animator>()) {
        // Animators in hidden objects and those without a model of their own, which move no
        // figure, are passed over.
        if (!animator->GetObject()->IsActiveInHierarchy() || !animator->GetComponent<ModelRenderer>()) continue;
        EXPECT_NE(animator->CurrentState(), -1) << animator->Name();
        helpers += animator->GetComponent<Worker>() != nullptr;
    }
    // Makes sure that the loop really met workers, not only other figures.
    EXPECT_GE(helpers, 4);
}

TEST(Buildings, WhoWalksStraightAtTheFireGoesRoundIt) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    Build(BuildingData::Bonfire);
    play.Seconds(2);
    // He starts three units before the fire, and the upward drag drives him towards greater z,
    // right at it.
    Player::Instance()->ForceMove(Get(BuildingData::Bonfire).BuildingTransform()->Position() - Vector3(0, 0, 3));
    play.Drag({{360, 900}, {360, 780}}, 3);
    EXPECT_GT(Player::Instance()->CurPosition().z, 4);
}

TEST(Buildings, GrowNoFurtherThanTheBonfireAllows) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    Build(BuildingData::Bonfire);
    Build(BuildingData::Quarry);
    BuildingController &fire = Get(BuildingData::Bonfire), &quarry = Get(BuildingData::Quarry);
    // The gold is chosen to run short: the fire's upgrade takes 1000 of the 3100, and the 2100
    // left are 100 less than the quarry's asks.
    UserCurrencyManager::SetGold(3100);
    for (auto type : {Stackable_Wood, Stackable_Rock}) UserCurrencyManager::SetStackableItem(type, 100);

    auto* window = ViewManager::GetView<BuildingUpgradeView>();
    // Goes the player's way, from the zone over the sign to the window, and returns the level
    // after it. A refused upgrade shows as an unchanged level.
    auto upgrade = [&](BuildingController& building) {
        Stand(play, building.BuildingObject()->Core()->UpgradeRange.Get());
        play.Seconds(1);
        play.Tap(building.BuildingTransform()->Name() + "/UpgradeSign/UpgradePanel/BTN_Interaction"); // over the house
        play.Seconds(1);
        play.Tap("BuildingUpgradeView/BTN_Upgrade");
        play.Tap("BuildingUpgradeView/BTN_Close");
        EXPECT_FALSE(window->GetObject()->IsActive());
        return building.CurLevel();
    };
    EXPECT_EQ(quarry.BuildingObject()->GetUpgradeInfos(1)->front().Label, "2") << "the second level has no more workers";
    EXPECT_EQ(upgrade(quarry), 1); // the fire is too small
    EXPECT_EQ(UserCurrencyManager::Gold(), 3100);
    EXPECT_EQ(upgrade(fire), 2);
    EXPECT_EQ(UserCurrencyManager::Gold(), 2100);
    EXPECT_EQ(upgrade(quarry), 1); // it costs 2200
    EXPECT_EQ(ViewManager::GetView<InfoToastView>()->TMP_Info->GetText(), "Need More Materials!");
    UserCurrencyManager::SetGold(2200);
    EXPECT_EQ(upgrade(quarry), 2);
    EXPECT_EQ(UserCurrencyManager::Gold(), 0);
    // Both upgrades together took 45 of the 100 stones. The refused attempts took none.
    EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount(Stackable_Rock), 55);
    // The count is 2 after a single upgrade, so it agrees with the level reached and not with the
    // number of upgrades.
    EXPECT_EQ(Count(E_GlobalEventType::Build_SpecificBuilding_LevelUp, quarry.Id()), 2);

    play.Tap("Quarry/UpgradeSign/UpgradePanel/BTN_Interaction");
    play.Seconds(1);
    EXPECT_TRUE(window->GetObject()->IsActive());
    Player::Instance()->ForceMove(Vector3(0, 0, -9)); // he walks away
    play.Frames(5);
    EXPECT_FALSE(window->GetObject()->IsActive());
}

TEST(Buildings, TheirWindowStaysUntilItIsClosed) {
    Play play;
    play.UntilGameScene();
    play.Seconds(8);
    Build(BuildingData::Bonfire);
    UserCurrencyManager::SetGold(1'000'000'000);
    for (auto type : {Stackable_Wood, Stackable_Rock}) UserCurrencyManager::SetStackableItem(type, 100'000);
    Stand(play, Get(BuildingData::Bonfire).BuildingObject()->Core()->UpgradeRange.Get());
    auto* window = ViewManager::GetView<BuildingUpgradeView>();
    play.Seconds(1);
    play.Tap("Bonfire/UpgradeSign/UpgradePanel/BTN_Interaction");
    play.Seconds(1);
    // Nine taps without a pause between them lead from level 1 to 10, and the title has to show
    // the new level right after each.
    for (int32_t level = 2; level <= 10; ++level) {
        play.Tap("BuildingUpgradeView/BTN_Upgrade");
        EXPECT_EQ(window->TMP_TitleLevel->GetText(), Format("Lv{0}", level));
    }
    play.Seconds(3);
    ASSERT_TRUE(window->GetObject()->IsActive());
    EXPECT_TRUE(window->GO_IsMax->IsActive());
    play.Tap("BuildingUpgradeView/BTN_Close");
    play.Tap("Bonfire/UpgradeSign/UpgradePanel/BTN_Interaction"); // also at its last level
    EXPECT_TRUE(window->GetObject()->IsActive());
}

TEST(Buildings, TheArrowAtAnUpgradeOutlivesOtherScreens) {
    constexpr int32_t FanTheFlames = 38;
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    for (int32_t level = 1; level < 100; ++level) UserCurrencyManager::SaveClaimReward(level); // no window of theirs comes
    play.SkipToQuest(FanTheFlames);
    Build(BuildingData::Bonfire);
    UserCurrencyManager::SetGold(10'000);
    for (auto type : {Stackable_Wood, Stackable_Rock}) UserCurrencyManager::SetStackableItem(type, 1000);
    play.Seconds(1);
    // The skipped quest can move the camera, and the taps below need a picture that stands still.
    ASSERT_TRUE(play.Until([] { return !CameraManager::Instance()->IsCameraMoving(); }, 300));
    BuildingCore* fire = Get(BuildingData::Bonfire).BuildingObject()->Core();
    // Searches below the sign at every call, because the arrow comes and goes with the screens.
    auto isAsked = [&] { return fire->UpgradePanel->GetObject()->GetComponentInChildren<OnBoardingUIArrow>() != nullptr; };
    Stand(play, fire->UpgradeRange.Get());
    play.Seconds(1);
    ASSERT_TRUE(isAsked());
    // Opens another screen over the lobby. The arrow has to vanish with it and return after
    // GoBack.
    play.Tap("LobbySideMenuButtons/Ability/BTN_Click");
    play.Seconds(1);
    EXPECT_FALSE(isAsked());
    ViewManager::GoBack();
    play.Seconds(1);
    EXPECT_TRUE(isAsked());

    // As he walks it may lie below a button of the lobby, which it doesn't mean.
    auto* arrow = fire->UpgradePanel->GetObject()->GetComponentInChildren<OnBoardingUIArrow>();
    auto* button = RectTransform::Of(ViewManager::GetView<LobbySideMenuButtons>()->GetObject()->FindAnywhere("BTN_Minimap"));
    Vector2 place = RectTransform::Of(arrow->GetObject())->ScreenCenter();
    // Instead of walking until they overlap, the test moves the button to the arrow's place on the
    // screen, converted to the world of the button's canvas.
    button->GetObject()->SetPosition(button->GetCanvas()->Root()->ScreenToWorld(place));
    play.Seconds(1);
    // An arrow that took the button for its target would have shifted this part. At zero it is
    // unmoved.
    EXPECT_EQ(arrow->GetObject()->Find("Turn")->LocalPosition(), Vector3());
}

TEST(Buildings, TheSignOverTheForgeIsThereWhenItCanGrow) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    Build(BuildingData::Bonfire);
    Build(BuildingData::Smithy);
    SmithyLevel::CheatGainSmithyExp();
    for (auto type : {Stackable_Wood, Stackable_Rock}) UserCurrencyManager::SetStackableItem(type, 1000);
    UserCurrencyManager::SetGold(100000);
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenGachaUpgradeSmithy, true);
    SceneObject* sign = ViewManager::GetView<LobbySideMenuButtons>()->GetObject()->FindAnywhere("UpgradeSmithy");
    // The sign must not depend on the gold at hand: it stays with 10 just as with 100000.
    for (int64_t gold : {100000, 10, 100000}) {
        UserCurrencyManager::SetGold(gold);
        EXPECT_TRUE(sign->IsActive()) << gold;
    }
}

TEST(Buildings, TheChestHouseTakesTheChestThatTheHeroBrings) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    Build(BuildingData::ChestHouse);
    auto& house = *static_cast<ChestStore*>(Get(BuildingData::ChestHouse).BuildingObject());
    // Handed to him directly, so no chest has to be found in the field first.
    Player::Instance()->PickUpChest(1, FieldChest::Create(1, nullptr));
    play.Seconds(1);
    ASSERT_TRUE(Player::Instance()->IsCarryingChest());
    Stand(play, house.GetObject()->Find("Insert")->GetComponent<InteractionPlace>());
    EXPECT_FALSE(Player::Instance()->IsCarryingChest());
    // Slots count from 0 here, while the objects in the house are named from 1: index 0 is Slot1.
    ASSERT_TRUE(ChestManager::GetChestStatus_BySlotIndex(0));
    auto* slot = house.GetObject()->FindAnywhere("Slot1")->GetComponent<FieldChestSlot>();
    // A chest just put in isn't ready, and neither is the sign. Twelve seconds later both are.
    EXPECT_FALSE(slot->IsRevealReady());
    EXPECT_FALSE(house.GetObject()->Find("ReadySign")->IsActive());
    play.Seconds(12);
    EXPECT_TRUE(slot->IsRevealReady());
    EXPECT_TRUE(house.GetObject()->Find("ReadySign")->IsActive());

    auto* window = ViewManager::GetView<ChestManagementView>()->GetObject();
    EXPECT_FALSE(window->IsActive());
    Stand(play, house.Core()->BuildingRange.Get());
    EXPECT_TRUE(window->IsActive());
    // The drag makes him walk out of the range, which closes the window.
    play.Drag({{360, 300}, {240, 300}}, 1);
    EXPECT_FALSE(window->IsActive());
}

TEST(Buildings, LaddersLeadUpAndDown) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    SceneObject* ladder = Get(BuildingData::Ladder_Stage3).BuildingTransform();
    Player* hero = Player::Instance();
    Build(BuildingData::Ladder_Stage3);
    // The pads are named for where they lead: "Up" lies at the foot and "Down" at the top. Each
    // has a child that marks where he should land.
    for (const char* end : {"Up", "Down"}) {
        hero->ForceMove(ladder->Find(end)->Position());
        play.Seconds(2);
        EXPECT_LT(Distance(hero->CurPosition(), ladder->Find(std::string(end) + "/End")->Position()), 0.3f) << end;
    }
    const Vector3 top = ladder->Find("Down")->Position(), foot = ladder->Find("Up")->Position();
    hero->ForceMove(top);
    // Waits until he is as far from the top, measured over the ground, as the foot is. At that
    // moment he must still be higher than where he set out.
    play.Until([&] { return (hero->CurPosition() - top).Flat().Length() >= (foot - top).Flat().Length(); }, 2);
    EXPECT_GT(hero->CurPosition().y, top.y) << "he falls through the rungs";

    // A pad that belongs to a stair carries nobody before it is built.
    SceneObject* stair = Get(BuildingData::Stair_Stage6).BuildingTransform();
    // The pad is found below the stair's parent, not below the stair itself.
    SceneObject* pad = stair->Parent()->Find(Ladder::PadOf(BuildingData::Stair_Stage6));
    // The unbuilt case has to come first, as nothing here takes the stair down again. Going home
    // in between makes the second visit a new entry.
    for (bool isBuilt : {false, true}) {
        if (isBuilt) Build(BuildingData::Stair_Stage6);
        hero->ForceMove(pad->Position());
        play.Seconds(2);
        EXPECT_EQ(Distance(hero->CurPosition(), pad->Find("End")->Position()) < 0.3f, isBuilt);
        hero->ForceMove(WorldManager::Instance().TF_Home()->Position());
        play.Seconds(1);
    }
}

TEST(Buildings, ABoxInTheFieldOpensForItsPrice) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    SceneObject* original = Template::Parse(
        R"(<FieldItemPlace purchasePlace="Pay" costType="Stackable_Gold" costAmount="10" sampleModel="Closed" nextPurchasePlace="Next">
        <PurchasePlace name="Pay" template="Building/PurchasePlace"/><Object name="Closed"/><Object name="Next" active="false"/></FieldItemPlace>)",
        "Box", "Box");
    // Plays with a copy and destroys the parsed original, so the names in the attributes, such as
    // "Pay", have to lead to the copy's own children.
    SceneObject* box = Copy(original);
    Destroy(original);
    box->SetPosition({0, 0, -9});
    play.Frames(2);
    // 12 gold for a price of 10 leaves 2, which shows that he pays once and no more than asked.
    UserCurrencyManager::SetGold(12);
    Stand(play, box->Find("Pay")->GetComponent<PurchasePlace>());
    play.Seconds(2);
    EXPECT_EQ(UserCurrencyManager::Gold(), 2);
    EXPECT_FALSE(box->Find("Closed")->IsActive());
    EXPECT_TRUE(box->Find("Next")->IsActive());
}
