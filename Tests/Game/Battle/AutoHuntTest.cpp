#include "Engine/Canvas/Text.h"
#include "Engine/Core/Scene.h"
#include "Engine/Input/Input.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Platform/Files.h"
#include "Framework/Util/SimpleTM/SimpleToastMessage.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Battle/Danger.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Building/BuildingController.h"
#include "Game/Chest/ChestManager.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/Destination.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Game/UI/OptionView.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Tests/Game/Battle/Fight.h"

using namespace Vantrel;

TEST_F(Fight, WhoHuntsByHimselfRunsAfterGoldhatAndTakesThePortalHome) {
    TakeDagger();
    UserCurrencyManager::CheatSetLevel(12);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    OnBoardingManager::SetOnboardingFlag(E_OnboardingFlag::Feature_HomePortal, true);
    hero->SetInvincible(true);
    const EnemyData* goldhat = DataBase::Require<EnemyData>(std::string_view(EnemyData::CH2_Goblin_Gold));
    EnemySpawner* place = WorldManager::Instance().FindEnemySpawnGroup(goldhat->id);
    ASSERT_TRUE(place->IsEnemySpawned());
    Enemy* foe = place->Enemies().front().Get();
    hero->ForceMove(foe->GetObject()->Position() + Vector3(5, 0, 0));
    hero->SwitchAutoMode(true);
    EXPECT_TRUE(play.Until([&] { return foe->Hp() < foe->MaxHp(); }, 10));

    AbilityManager::SetAbilityLevel(E_AbilityType::Cargo, 30);
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, CargoHold::MaxCargo() * 4 / 5);
    float away = Distance(hero->CurPosition(), WorldManager::Instance().TF_Home()->Position());
    play.Seconds(8); // it is all that he has, but the portal wants more
    EXPECT_GT(Distance(hero->CurPosition(), WorldManager::Instance().TF_Home()->Position()), away - 20);
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, CargoHold::MaxCargo());
    EXPECT_TRUE(play.Until([&] { return UserCurrencyManager::CurCargo() == 0; }, 20)); // on foot it takes a minute
    EXPECT_TRUE(play.Until([&] { return hero->IsAutoModeState(); }, 20));              // and on he goes
}

// The thumb let go: a sign says that he will soon go from foe to foe, as far as one sees them.
TEST_F(Fight, WhoRestsNearFoesHuntsByHimself) {
    TakeDagger();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    Vector3 camp = Camp(EnemyData::CH1_Slime_2)->GetObject()->Position();
    SceneObject* sign = Scene::Find("UILayerGroup")->FindAnywhere("IMG_AutoNears");
    auto rest = [&](float distance) {
        hero->ForceMove(camp + Vector3(0, 0, distance));
        Nudge();
        play.Seconds(1);
    };
    EXPECT_FALSE(sign->IsActive());
    rest(-6);
    EXPECT_TRUE(sign->IsActive());
    auto kills = [] { return GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Kill, 0); };
    EXPECT_TRUE(play.Until([&] { return kills() >= 3 && hero->IsAutoModeState(); }, 40));
    EXPECT_FALSE(sign->IsActive());
    EXPECT_EQ(Preferences::GetInt("IsAutoHuntExplained"), 1);

    CameraManager::ReserveFocusCamera(CameraManager::GetEnemyFocusInfo(1, WorldManager::Instance().TF_Home()));
    play.Until([] { return CameraManager::Instance()->IsCameraMoving(); });
    EXPECT_FALSE(hero->InAutoMode());
    EXPECT_TRUE(hero->Invincible());                                      // whom nobody sees
    EXPECT_TRUE(play.Until([&] { return hero->IsAutoModeState(); }, 20)); // he goes on by himself afterwards
    auto lies = [&](const StackableItem* item) {                          // and leaves nothing behind
        return item->Interactable() && item->GetObject()->IsActiveInHierarchy() && Distance(item->GetObject()->Position(), camp) < 5;
    };
    EXPECT_TRUE(play.Until([&] { return std::ranges::none_of(Living<StackableItem>(), lies); }, 15));
}

// A tap on the sign ends it until it is tapped once more.
TEST_F(Fight, WhoWantsToLookRoundSwitchesTheHuntOff) {
    TakeDagger();
    WorldManager::Instance().SetUnlockedStage(2);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    Vector3 camp = Camp(EnemyData::CH1_Slime_2)->GetObject()->Position();
    auto rest = [&] {
        hero->ForceMove(camp + Vector3(0, 0, -9));
        Nudge();
    };
    constexpr Vector2 sign(360, 790);
    auto hunts = [&](double seconds) {
        for (int i = 0; i < seconds * 10 && !hero->IsAutoModeState(); ++i) play.Seconds(0.1);
        return hero->IsAutoModeState();
    };
    rest();
    ASSERT_TRUE(hunts(5));
    for (int i = 0; i < 5; ++i) { // beside it or on a skill it was not meant for him
        play.Tap({200, 900});
        EXPECT_TRUE(hero->IsHuntingByHimself());
    }
    play.Seconds(1); // now he has seen that it is on
    play.Tap(sign);
    EXPECT_FALSE(hunts(6));
    play.Tap({200, 900}); // elsewhere it means nothing
    EXPECT_FALSE(hunts(6));
    play.Tap(sign);
    EXPECT_TRUE(hunts(1));
    play.Tap(sign);
    EXPECT_FALSE(hunts(3));
    play.Tap(sign);
    for (double soon : {1., 1.9, 2.4}) { // while it fills, or has just begun, he wants him to go
        ASSERT_TRUE(hunts(5));
        rest();
        play.Seconds(soon);
        play.Tap(sign);
        EXPECT_TRUE(hunts(0.5)) << soon;
    }
    play.Tap(sign);
    rest(); // also after a walk
    EXPECT_FALSE(hunts(6));
    play.Tap(sign);
    EXPECT_TRUE(hunts(1));
    ViewManager::ShowView<OptionView>(); // he does not run away behind a window
    EXPECT_FALSE((play.Seconds(1), hunts(5)));
    ViewManager::HideView<OptionView>();
    play.Seconds(0.2);
    play.Tap(sign); // it was meant for the window
    EXPECT_TRUE(hunts(0.5));

    StandAtTheFire();
    Nudge();
    EXPECT_FALSE(hunts(6)); // at home he waits for the player
    play.Tap(sign);
    EXPECT_TRUE(hunts(2)) << "he was about to go";
}

// He fights where the thumb has left him, and sets out after long only, unless a tap sends him.
TEST_F(Fight, TheWaysAreThePlayers) {
    TakeDagger();
    StandAtTheFire();
    QuestManager::SetIsSkipCamera(true);
    constexpr int32_t BeatFootstools = 4;
    play.SkipToQuest(BeatFootstools);
    const Vector3 place = WorldManager::Instance().TF_Home()->Position() + Vector3(6, 0, 0);
    for (bool isSent : {true, false}) {
        if (!isSent) WorldManager::Instance().SetUnlockedStage(2); // in later lands as well
        hero->ForceMove(place);
        Nudge();
        if (isSent) Destination::Follow(QuestManager::MAIN_QUEST_GROUP_ID);
        float nears = 0; // as his sign fills
        auto hasLeft = [&] {
            nears = std::max(nears, hero->AutoModeNears());
            return Distance(hero->CurPosition(), place) > 8;
        };
        double start = Time::Now();
        EXPECT_TRUE(play.Until(hasLeft, 40));
        EXPECT_EQ(Time::Now() - start > 25, !isSent) << Time::Now() - start;
        EXPECT_LT(nears, 1.1f) << "when it is full he goes";
    }
    play.SkipToQuest(BeatFootstools + 1); // with full pockets that doesn't stop him before the fire
    ASSERT_TRUE(hero->IsHuntingByHimself());
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, 10'000);
    EXPECT_TRUE(play.Until([] { return CargoHold::CurCargo() == 0; }, 15));
}

// Blobs on the other side of the fire don't pull him back.
TEST_F(Fight, WhoHuntsByHimselfComesToAReadyChest) {
    TakeDagger();
    StandAtTheFire();
    QuestManager::SetIsSkipCamera(true);
    WorldManager::Instance().GetBuildingController(BuildingData::ChestHouse)->CheatChangeState(BuildingStateType::Installed);
    constexpr int32_t RaiseStrength = 6; // no arrow leads him
    play.SkipToQuest(RaiseStrength);
    UserCurrencyManager::SetGold(100'000);
    ChestManager::AcquireChest(1);
    ChestManager::ForceRevealAllChest();
    play.Seconds(3);
    hero->SwitchAutoMode(true);
    BuildingController* chests = WorldManager::Instance().GetBuildingController(BuildingData::ChestHouse);
    const Vector3 house = chests->BuildingObject()->GetObject()->Find("Insert")->Position();
    EXPECT_TRUE(play.Until([&] { return Distance(hero->CurPosition(), house) < 1; }, 20));
}

// Whatever pulls him now here, now there
TEST_F(Fight, WhoRunsToAndFroGoesHome) {
    GetReady();
    WorldManager::Instance().SetUnlockedStage(2);
    const Vector3 place(12, 0, -58);
    SceneObject* goal = SceneObject::Create("Goal");
    goal->SetPosition(place);
    hero->ForceMove(place);
    Destination::Seek(goal);
    hero->SwitchAutoMode(true);
    bool isHome = false;
    for (int i = 0; i < 60 && !isHome; ++i) {
        goal->SetPosition(place + Vector3(i % 4 < 2 ? 8.f : -8.f, 0, 0));
        play.Seconds(1);
        isHome = Distance(hero->CurPosition(), place) > 25;
    }
    EXPECT_TRUE(isHome);
}

// One chooses there what to buy; but nobody stands there for ever. What he lost won't wait for him.
TEST_F(Fight, WhoRestsAtHomeGoesOnAfterAWhile) {
    TakeDagger();
    WorldManager::Instance().SetUnlockedStage(2);
    StandAtTheFire();
    BuildingController* smithy = WorldManager::Instance().GetBuildingController(BuildingData::Smithy);
    smithy->CheatChangeState(BuildingStateType::Installed);
    hero->SwitchAutoMode(true);
    hero->ForceMove(smithy->BuildingObject()->Core()->UpgradeRange->GetObject()->Position() + Vector3(5.5f, 0, 0));
    play.Drag({{360, 1000}, {360, 980}}, 0.1);
    play.Seconds(5);
    ASSERT_FALSE(hero->IsAtHome());
    EXPECT_FALSE(hero->IsAutoModeState());
    EXPECT_TRUE(play.Until([&] { return hero->IsAutoModeState(); }, 10));
    hero->ForceMove(WorldManager::Instance().TF_Home()->Position());
    play.Drag({{360, 1000}, {360, 980}}, 0.1);
    SceneObject* sign = Scene::Find("UILayerGroup")->FindAnywhere("IMG_AutoNears");
    play.Seconds(5);
    ASSERT_TRUE(hero->IsAtHome());
    EXPECT_FALSE(hero->IsAutoModeState());
    EXPECT_EQ(sign->Find("TMP_AutoNears")->GetComponent<Text>()->GetText(), "AUTO") << "soon";
    EXPECT_TRUE(play.Until([&] { return !hero->IsAtHome(); }, 20));

    hero->ForceMove({0, 0, -30});
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, 30);
    play.Seconds(1);
    hero->SetHp(1);
    hero->Damaged(100, hero, false, true, false);
    play.Until([&] { return hero->IsAlive() && hero->EnableJoyStickControl(); });
    EXPECT_TRUE(play.Until([&] { return hero->IsAutoModeState(); }, 5));
    EXPECT_TRUE(play.Until([] { return CargoHold::CurCargo() > 0; }, 20));
}

// Also when the thumb let go while he could not walk.
TEST_F(Fight, WhoLetsGoWhileNothingMovesHuntsAfterwards) {
    TakeDagger();
    hero->SetInvincible(true);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    Vector3 camp = Camp(EnemyData::CH1_Slime_2)->GetObject()->Position();
    for (bool isVisiting : {false, true}) {
        hero->ForceMove(camp + Vector3(0, 0, -6));
        Input::Down(1, {360, 280});
        play.Frames(3);
        Input::Move(1, {360, 380});
        play.Seconds(0.5);
        Hold rest = isVisiting ? Hold() : TimeManager::Stop();
        if (isVisiting) CameraManager::ReserveFocusCamera(CameraManager::GetEnemyFocusInfo(1, WorldManager::Instance().TF_Home()));
        play.Seconds(0.5);
        Input::Up(1);
        play.Seconds(0.5);
        rest = {};
        EXPECT_TRUE(play.Until([&] { return hero->IsAutoModeState(); }, 15)) << (isVisiting ? "during a visit" : "while the world stood");
    }
}

TEST_F(Fight, WhoPaysForABuildingByHimselfStaysUntilItStands) {
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    BuildingController* door = WorldManager::Instance().GetBuildingController(BuildingData::Portal);
    door->CheatChangeState(BuildingStateType::Purchasable);
    for (auto& [type, amount] : door->GetTotalPurchaseCost()) UserCurrencyManager::AddStackableItem(type, amount, true);
    Vector3 place = door->BuildingObject()->Core()->PurchasePlace->GetObject()->Position();
    hero->ForceMove(place);
    StackableItemHelper::SpitOutFromHarvestableObject(E_StackableItemType::Stackable_Gold, 9, 9, place + Vector3(-4, 0, -2), true, 0.5f);
    SceneObject* next = SceneObject::Create("Next"); // he has just been sent there
    next->SetPosition({0, 0, -50});
    Destination::Seek(next);
    play.Frames(40);
    hero->SwitchAutoMode(true);
    play.Until([&] { return door->BuildingState() == BuildingStateType::Installed || Distance(hero->CurPosition(), place) > 3; }, 5);
    EXPECT_EQ(door->BuildingState(), BuildingStateType::Installed);
}

// The camera shows him a new task as soon as he is home.
TEST_F(Fight, WhoWasOnHisWayLeavesTheFireAfterAVisit) {
    TakeDagger();
    StandAtTheFire();
    hero->SwitchAutoMode(true);
    ASSERT_TRUE(play.Until([&] { return hero->IsAutoModeState(); }, 5));
    CameraManager::ReserveFocusCamera(CameraManager::GetEnemyFocusInfo(1, WorldManager::Instance().TF_Home()));
    play.Until(&CameraManager::IsVisiting);
    hero->ForceMove(WorldManager::Instance().TF_Home()->Position());
    play.Until([] { return !CameraManager::Instance()->IsCameraMoving(); });
    EXPECT_TRUE(play.Until([&] { return !hero->IsAtHome(); }, 10));
}

TEST_F(Fight, AThumbThatCameDownDuringAVisitHoldsHim) {
    TakeDagger();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    hero->ForceMove({0, 0, -13});
    hero->SwitchAutoMode(true);
    ASSERT_TRUE(play.Until([&] { return hero->IsAutoModeState(); }, 5));
    CameraManager::ReserveFocusCamera(CameraManager::GetEnemyFocusInfo(1, WorldManager::Instance().TF_Home()));
    play.Until(&CameraManager::IsVisiting);
    Input::Down(1, {200, 380});
    play.Until([] { return !CameraManager::Instance()->IsCameraMoving(); });
    play.Seconds(0.5);
    EXPECT_FALSE(hero->InAutoMode());
    Input::Up(1);
}

// He stands before it only because the camera shows him something else.
TEST_F(Fight, WhoHuntsByHimselfPassesAHouse) {
    TakeDagger();
    hero->SetInvincible(true);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    BuildingController* house = WorldManager::Instance().GetBuildingController(BuildingData::CostumeShop);
    house->CheatChangeState(BuildingStateType::Installed);
    play.Seconds(2);
    hero->SwitchAutoMode(true);
    ASSERT_TRUE(play.Until([&] { return hero->IsHuntingByHimself(); }));
    hero->ForceMove(house->BuildingObject()->Core()->BuildingRange->GetObject()->Position());
    play.Frames(5);
    CameraManager::ReserveFocusCamera(
        {.KeyName = "Task", .TargetTF = WorldManager::Instance().TF_Home(), .StartCallBack = [] { TimeManager::StartStopMotion(5); }});
    for (int second = 0; second < 12; ++second) {
        play.Seconds(1);
        EXPECT_FALSE(ViewManager::IsScreenOpen()) << second;
    }
}

// A pad that only lies on his way would carry him to another land.
TEST_F(Fight, WhoWalksByHimselfRunsOverPads) {
    TakeDagger();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    QuestManager::SetIsSkipCamera(true);
    play.SkipToQuest(30);
    int crossed = 0;
    for (const NavJump* pad : Living<NavJump>()) {
        Vector3 place = pad->GetObject()->Position(), aside(3.5f, 0, 0), from, to;
        bool isWide = NavMesh::FindNearest(place - aside, 0.1f, from) && NavMesh::FindNearest(place + aside, 0.1f, to) &&
                      (NavMesh::FindPath(from, to).back() - to).Length() < 0.1f;
        if (!pad->GetObject()->IsActiveInHierarchy() || !isWide || Danger::FindGuard(place)) continue;
        hero->ForceMove(from);
        StackableItemHelper::SpitOutFromHarvestableObject(E_StackableItemType::Stackable_Gold, 1, 1, to, true, 0.1f);
        play.Seconds(1);
        hero->SwitchAutoMode(true);
        play.Until([&] { return hero->CurPosition().x > place.x + 1 || hero->UsingShortCut; }, 5);
        EXPECT_FALSE(hero->UsingShortCut) << place.x << ", " << place.z;
        if (++crossed == 3) break;
    }
    EXPECT_GT(crossed, 0);
}

TEST_F(Fight, WhoRestsGoesForThoseWhomTheQuestWants) {
    TakeDagger();
    hero->SetInvincible(true);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    QuestManager::SetIsSkipCamera(true);
    constexpr int32_t Main = QuestManager::MAIN_QUEST_GROUP_ID, BeatFootstools = 4;
    play.SkipToQuest(BeatFootstools);
    play.Seconds(3);
    Vector3 others = Camp(EnemyData::CH1_Slime_2)->GetObject()->Position();
    hero->ForceMove(others + Vector3(0, 0, -6));
    Nudge();
    EXPECT_TRUE(play.Until([] { return QuestManager::IsAchievedQuest(Main); }, 60));
}

// The first step into a new land is the thumb's. When it doesn't come he goes in by himself.
TEST_F(Fight, WhoWaitsBeforeANewLandInVainEntersIt) {
    GetReady();
    constexpr int32_t BeatGoblins = 17;
    play.SkipToQuest(BeatGoblins);
    WorldManager& world = WorldManager::Instance();
    world.UnlockedStage_EnemyKill(0, 0);
    UserCurrencyManager::CheatSetLevel(12);
    AbilityManager::SetAbilityLevel(E_AbilityType::Cargo, 10);
    play.Seconds(5);
    hero->SwitchAutoMode(true);
    hero->ForceMove({0, 0, -13});
    Nudge();
    ASSERT_TRUE(play.Until([&] { return hero->IsAutoModeOff(); }, 60));
    auto* menu = ViewManager::GetView<LobbySideMenuButtons>(); // a draw lies over the word
    menu->OpenGacha(ItemFormFillInfo::CreateFillInfo_StackableItem(E_StackableItemType::Stackable_Gold, 5));
    auto isTold = [] {
        auto* note = Scene::FindComponent<SimpleToastMessageItemView>();
        const std::string& text = note->GetObject()->GetComponentsInChildren<Text>()[0]->GetText();
        return note->GetComponent<CanvasGroup>()->Alpha() > 0.9f && text.starts_with("A new land");
    };
    EXPECT_TRUE(play.Until(isTold, 12));
    EXPECT_EQ(world.CurrentStage(), 1);
    play.Tap("LobbySideMenuButtons/Ability/BTN_Click");
    play.Seconds(40);
    play.Tap("AbilityPopupView/BTN_Close");
    play.Seconds(15);
    EXPECT_EQ(world.CurrentStage(), 1) << "who was in a window has not waited yet";
    EXPECT_TRUE(play.Until([&] { return world.CurrentStage() == 2; }, 60));
    Nudge();
    play.Seconds(5);
    EXPECT_FALSE(hero->IsHuntingByHimself()) << "there is much to look at";
}

// The ladder is not built yet.
TEST_F(Fight, WhoIsCutOffTakesThePortalHome) {
    GetReady();
    constexpr int32_t UpgradeSmithy = 35;
    play.SkipToQuest(UpgradeSmithy);
    OnBoardingManager::SetOnboardingFlag(E_OnboardingFlag::Feature_HomePortal, true);
    UserCurrencyManager::SetGold(1'000'000);
    UserCurrencyManager::SetGem(1000);
    play.Seconds(3);
    hero->ForceMove({-46, 2.2f, 43.2f});
    play.Seconds(1);
    hero->SwitchAutoMode(true);
    EXPECT_TRUE(play.Until([&] { return hero->CurPosition().x > 0; }, 40));
}

// While the main quest waits for the thumb he neither idles nor goes for the first blobs.
TEST_F(Fight, WhoRestsDoesAnErrandMeanwhile) {
    TakeDagger();
    hero->SetInvincible(true);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    QuestManager::SetIsSkipCamera(true);
    constexpr int32_t Main = QuestManager::MAIN_QUEST_GROUP_ID, BeatFootstools = 4, Errands = 2, GardenWall = 204;
    play.SkipToQuest(BeatFootstools);
    QuestManager::SetProgressValue(Main, 4);
    if (!QuestManager::GetQuestInfo(Errands)) QuestManager::ReceiveQuest(Errands);
    play.SkipToQuest(GardenWall);
    play.Seconds(5);
    hero->ForceMove({13.2f, 0, -14.8f}); // among rocks
    play.Drag({{360, 900}, {360, 800}}, 0.3);
    EXPECT_TRUE(play.Until([] { return QuestManager::GetProgressValue(Errands) > 2; }, 120));
}

// A new player has to lead him first; who comes back needs no touch.
TEST(Return, HeGoesOnByHimself) {
    TestFolder folder;
    auto light = [] {
        OnBoardingManager::SetIsBoneFireUnlocked(true);
        WorldManager::Instance().GetBuildingController(BuildingData::Bonfire)->CheatChangeState(BuildingStateType::Installed);
    };
    Play::Before(folder.path, [&](Play& play) {
        play.UntilGameScene();
        light();
        play.Seconds(20);
        EXPECT_FALSE(Player::Instance()->InAutoMode());
    });
    Play play({}, folder.path);
    play.UntilGameScene();
    EXPECT_TRUE(play.Until([] { return Player::Instance()->IsAutoModeState(); }, 35));
}
