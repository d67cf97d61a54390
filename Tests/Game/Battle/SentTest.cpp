/*
 * Sends the hero to places, people, gifts and tasks, and checks that he arrives, does what he was
 * sent for and then behaves as he should. Destination::Seek takes an object as the goal, while
 * Destination::Follow takes a quest group and leads him wherever its task needs him. A test first
 * prepares level, cargo, gates and buildings, then places the hero, sends him and waits with a
 * deadline in game time. Many switch auto mode off, so that his walking comes from being sent and
 * not from hunting on his own.
 */
#include "Game/Battle/EnemySpawner.h"
#include "Game/Building/BuildingController.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/DivadaVadad/ChestSpawner.h"
#include "Game/DivadaVadad/GiftChest.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Gacha/WeaponGachaView.h"
#include "Game/Minimap/MinimapManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/Destination.h"
#include "Game/Quest/QuestDisplay.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/UI/GiftChestView.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"
#include "Tests/Game/Battle/Fight.h"

using namespace Vantrel;

// The smith's window stands below the world, and a tap on either closes it.
TEST_F(Fight, WhoIsSentGoesOnWhenAWindowIsClosed) {
    TakeDagger();
    StandAtTheFire();
    hero->SetInvincible(true);
    hero->SwitchAutoMode(false);
    // The first round closes the window with its button, the second with a tap on a point of the
    // screen. Each round starts anew, 30 units from home and with a new goal.
    for (const char* closes : {"WeaponGachaView/BTN_Close", ""}) {
        hero->ForceMove(WorldManager::Instance().TF_Home()->Position() + Vector3(0, 0, -30));
        play.Seconds(1);
        Destination::Seek(WorldManager::Instance().TF_Home());
        play.Seconds(1);
        ViewManager::ShowView<WeaponGachaView>(nullptr, {DataBase::Require<BuildingData>(BuildingData::Smithy)->id});
        play.Seconds(9); // he was not just sent
        ASSERT_TRUE(ViewManager::IsScreenOpen());
        *closes ? play.Tap(closes) : play.Tap({360, 400});
        // The window has to be gone before he is watched, or an arrival would say nothing about
        // going on after it was closed.
        play.Seconds(0.5);
        ASSERT_FALSE(ViewManager::IsScreenOpen());
        EXPECT_TRUE(play.Until([&] { return hero->IsAtHome(); }, 15)) << closes;
    }
}

// Also with the switch off, and from a giant's side: there he waits again.
TEST_F(Fight, WhoIsSentByATapGoesThere) {
    TakeDagger();
    StandAtTheFire();
    hero->SetInvincible(true);
    hero->SwitchAutoMode(false);
    SceneObject* home = WorldManager::Instance().TF_Home();
    Enemy* giant = Meet("CH1_Wood_Boss", 4);
    // Waits until the giant has lost health, so that he is called away from a fight that has
    // really begun.
    ASSERT_TRUE(play.Until([&] { return giant->InBattle() && giant->Hp() < giant->MaxHp(); }));
    Destination::Seek(home);
    EXPECT_TRUE(play.Until([&] { return hero->IsAtHome(); }, 20));
    giant->ReturnEnemy();
    // With auto mode off he must not run back to the giant: 20 seconds later he is still at home.
    play.Seconds(20);
    EXPECT_TRUE(hero->IsAtHome());

    const Vector3 place = home->Position() + Vector3(0, 0, -15);
    // A bare object without components is enough as a goal, so this part tests the walk alone.
    SceneObject* goal = SceneObject::Create("Goal");
    goal->SetPosition(place);
    Destination::Seek(goal);
    EXPECT_TRUE(play.Until([&] { return Distance(hero->CurPosition(), place) < 2; }, 10));
    play.Seconds(20);
    // Having arrived must not leave him hunting: he stays within 3 units of the goal for 20
    // seconds.
    EXPECT_FALSE(hero->IsHuntingByHimself());
    EXPECT_LT(Distance(hero->CurPosition(), place), 3);

    // Drops the goal of the part above, so that it can't lead him during the quest below.
    Destination::Seek(nullptr);
    UserCurrencyManager::SetGold(0); // he has to fetch it, and the next task is elsewhere
    constexpr int32_t BuildChestHouse = 7;
    play.SkipToQuest(BuildChestHouse);
    play.Seconds(1);
    // The skip to the quest may set the camera moving. It has to rest first, because the camera
    // trip started below is the one that he should wait for.
    ASSERT_TRUE(play.Until([] { return !CameraManager::Instance()->IsCameraMoving(); }, 30));
    Nudge();
    Destination::Follow(QuestManager::MAIN_QUEST_GROUP_ID);
    QuestDisplay::FocusCameraToQuest(QuestManager::QuestToDo()); // he goes when it is back
    ASSERT_TRUE(play.Until([] { return QuestManager::IsAchievedQuest(QuestManager::MAIN_QUEST_GROUP_ID); }, 20));
    // The place where the task was fulfilled. The next quest is set a second later, and he must
    // not set out for it unasked.
    const Vector3 site = hero->CurPosition();
    play.Seconds(1);
    play.SkipToQuest(BuildChestHouse + 1);
    play.Seconds(12);
    EXPECT_LT(Distance(hero->CurPosition(), site), 3);
}

// A long way leads past others, over pads and bridges.
TEST_F(Fight, WhoIsSentFarAwayWithAutoOffDoesHisTask) {
    GetReady();
    constexpr int32_t BeatNapkins = 34;
    play.SkipToQuest(BeatNapkins);
    for (int32_t gate : {0, 1}) WorldManager::Instance().UnlockedStage_EnemyKill(0, gate);
    UserCurrencyManager::CheatSetLevel(25);
    // Room for the 300'000 gold that he is given below.
    UserCurrencyManager::SetMaxCargo(1'000'000);
    play.Seconds(8);
    hero->SwitchAutoMode(false);
    hero->ForceMove(WorldManager::Instance().TF_Home()->Position() + Vector3(12, 0, 6));
    Nudge();
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, 300'000);
    Destination::Follow(QuestManager::MAIN_QUEST_GROUP_ID);
    // An empty cargo shows that he delivered his load in passing, before he went on to the task.
    EXPECT_TRUE(play.Until([] { return CargoHold::CurCargo() == 0; }, 10)) << "the fire lies on his way";
    play.Seconds(3);
    play.Drag({{360, 900}, {400, 900}}, 0.5); // a nudge, with nobody near
    auto beaten = [] { return QuestManager::GetProgressValue(QuestManager::MAIN_QUEST_GROUP_ID); };
    // The first beaten foe proves that he got there. If he doesn't, the message tells where he is
    // stuck.
    EXPECT_TRUE(play.Until([&] { return beaten() > 0; }, 120)) << hero->CurPosition().x << " " << hero->CurPosition().z;
    play.Drag({{360, 900}, {400, 900}}, 0.8); // he dodges, and goes on until none is asked for any more
    EXPECT_TRUE(play.Until([] { return QuestManager::IsAchievedQuest(QuestManager::MAIN_QUEST_GROUP_ID); }, 300)) << beaten();
    play.Seconds(1);
    // The task is done and auto mode is off, so for ten seconds he should stay about where the
    // last fight ended.
    const Vector3 place = hero->CurPosition();
    play.Seconds(10);
    EXPECT_LT(Distance(hero->CurPosition(), place), 3);
}

// Who is sent for three levels brings home what all of them cost.
TEST_F(Fight, WhoIsSentForAPriceBringsItHome) {
    StandAtTheFire();
    hero->SetInvincible(true);
    QuestManager::SetIsSkipCamera(true);
    constexpr int32_t WeaponToLevel20 = 51, CroquetComet = 3004;
    const int32_t weapon = WeaponManager::AcquireWeapon(CroquetComet);
    WeaponManager::EquipWeapon(weapon, 0);
    // The weapon starts at level 17, and the price asked for below is that of the whole way from
    // 17 to 20, not of the next level alone.
    WeaponForge::CheatChangeWeaponLevel(weapon, 17);
    play.SkipToQuest(WeaponToLevel20);
    // Plenty of scrolls, so that gold is what he lacks.
    UserCurrencyManager::SetStackableItem(E_StackableItemType::Stackable_WeaponScroll_Normal, 1000);
    E_StackableItemType gold;
    int64_t price;
    // Fills in both the kind of gold and the sum, and the two are used together from here on.
    WeaponForge::GetRequireGoldRange(17, 20, gold, price);
    UserCurrencyManager::CheatSetLevel(12);
    UserCurrencyManager::SetMaxCargo(1'000'000);
    play.Seconds(8);
    UserCurrencyManager::SetGold(0);
    hero->SwitchAutoMode(false);
    hero->ForceMove(WorldManager::Instance().TF_Home()->Position() + Vector3(0, 0, -30));
    Nudge();
    // He carries 20 less than the price and has nothing at home, so going straight home isn't
    // enough: he has to gather the rest as well.
    UserCurrencyManager::AddStackableItem_Cargo(gold, price - 20);
    Destination::Follow(QuestManager::MAIN_QUEST_GROUP_ID);
    // This amount doesn't include the cargo, so it reaches the price only when the gold has been
    // delivered. The message shows what he still carries.
    EXPECT_TRUE(play.Until([&] { return UserCurrencyManager::GetStackableItemAmount(gold) >= price; }, 120)) << CargoHold::CurCargo();
    play.Seconds(10);
    EXPECT_LT(Distance(hero->CurPosition(), WorldManager::Instance().TF_Home()->Position()), 15) << "there he waits for the player";
}

// On his way he is led to the Chest House first.
TEST_F(Fight, WhoIsSentForGoldStrikesWhoHasItAtOnce) {
    GetReady();
    constexpr int32_t BuildTheSmithy = 11;
    play.SkipToQuest(BuildTheSmithy);
    play.Seconds(8);
    UserCurrencyManager::SetGold(0);
    // Three units from the camp's centre, so that foes who drop gold are right beside him when he
    // is sent.
    hero->ForceMove(Camp("CH1_Slime_2")->GetObject()->Position() + Vector3(3, 0, 0));
    Nudge();
    Destination::Follow(QuestManager::MAIN_QUEST_GROUP_ID);
    const int64_t gold = CargoHold::CurCargo();
    // Six seconds are the point of the test: they leave little time for a detour before he has
    // gained more than 5 gold.
    EXPECT_TRUE(play.Until([&] { return CargoHold::CurCargo() > gold + 5; }, 6));
}

TEST_F(Fight, WhoIsSentToAGiantWithAChestInHisArmsGoesOn) {
    GetReady();
    constexpr int32_t BeatMadamWick = 29;
    play.SkipToQuest(BeatMadamWick);
    WorldManager::Instance().UnlockedStage_EnemyKill(0, 0);
    // The chest needs a house that takes it, else he couldn't get his arms free.
    WorldManager::Instance().GetBuildingController(BuildingData::ChestHouse)->CheatChangeState(BuildingStateType::Installed);
    UserCurrencyManager::CheatSetLevel(12);
    play.Seconds(8);
    hero->SwitchAutoMode(false);
    hero->ForceMove(WorldManager::Instance().TF_Home()->Position() + Vector3(12, 0, 6));
    Nudge();
    // Full pockets and a chest at once: both give him a reason to go home before he goes to the
    // giant.
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, CargoHold::MaxCargo());
    hero->PickUpChest(1, FieldChest::Create(1, nullptr));
    play.Seconds(1);
    Destination::Follow(QuestManager::MAIN_QUEST_GROUP_ID);
    EXPECT_TRUE(play.Until([&] { return !hero->IsCarryingChest(); }, 30));
    const Vector3 home = WorldManager::Instance().TF_Home()->Position();
    // More than 60 units from home means that he has set out again after bringing the chest away.
    // The message shows whether gold held him back.
    EXPECT_TRUE(play.Until([&] { return Distance(hero->CurPosition(), home) > 60; }, 40)) << CargoHold::CurCargo();
}

// Sets up a smithy that is for sale and a hero who owns exactly its price, and puts him at a
// chosen distance from the place where it is paid. The tests differ in that distance and in
// whether he is sent: from 4 units he is expected to go unasked, from 14 he is told to follow the
// quest.
class Site : public Fight {
protected:
    // He can pay the smithy, and is left beside it.
    void Begin(const Vector3& away) {
        TakeDagger();
        StandAtTheFire();
        QuestManager::SetIsSkipCamera(true);
        constexpr int32_t BuildSmithy = 11;
        play.SkipToQuest(BuildSmithy);
        // Adds the whole price for every kind of material, so nothing has to be gathered first.
        for (auto& [type, amount] : smithy->GetTotalPurchaseCost()) UserCurrencyManager::AddStackableItem(type, amount, true);
        play.Seconds(3);
        // The offset counts from the place of payment, not from the middle of the building.
        hero->ForceMove(smithy->BuildingObject()->Core()->PurchasePlace->GetObject()->Position() + away);
        Nudge();
    }
    bool IsBuilt() const { return smithy->BuildingState() == BuildingStateType::Installed; }
    // Looked up while the fixture is constructed, after Fight's own part and before SetUp runs, so
    // the world must exist by then.
    BuildingController* smithy = WorldManager::Instance().GetBuildingController(BuildingData::Smithy);
};

TEST_F(Site, TheLastStepsHeWalksHimself) {
    Begin({4, 0, 0});
    EXPECT_TRUE(play.Until([&] { return IsBuilt(); }, 20));
}

TEST_F(Site, WhoWasSentStaysThereUntilHisTaskIsClaimed) {
    Begin({14, 0, 0});
    Destination::Follow(QuestManager::MAIN_QUEST_GROUP_ID);
    ASSERT_TRUE(play.Until([&] { return IsBuilt(); }, 20));
    // Taken as soon as the smithy stands. The quest is fulfilled but not claimed, and for 12
    // seconds he may stray less than 5 units.
    const Vector3 place = hero->CurPosition();
    play.Seconds(12);
    EXPECT_LT(Distance(hero->CurPosition(), place), 5);
}

TEST_F(Fight, WhoCanPayWithFullPocketsBuildsFirst) {
    GetReady();
    constexpr int32_t BuildLadder = 37;
    play.SkipToQuest(BuildLadder);
    for (int32_t gate : {0, 1}) WorldManager::Instance().UnlockedStage_EnemyKill(0, gate);
    auto* ladder = WorldManager::Instance().GetBuildingController(BuildingData::Ladder_Stage3);
    // With these already standing, the ladder is the building that is left for him to pay here.
    for (const char* key :
         {BuildingData::ChestHouse, BuildingData::Smithy, BuildingData::Lumbermill, BuildingData::Quarry, BuildingData::Portal})
        WorldManager::Instance().GetBuildingController(key)->CheatChangeState(BuildingStateType::Installed);
    for (auto& [type, amount] : ladder->GetTotalPurchaseCost()) UserCurrencyManager::AddStackableItem(type, amount, true);
    // A full cargo would be a reason to go home. The price was added apart from it, so he can pay
    // without doing so.
    CargoHold::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, CargoHold::MaxCargo());
    hero->ForceMove(ladder->BuildingObject()->Core()->PurchasePlace->GetObject()->Position() + Vector3(0, 0, -16));
    hero->SwitchAutoMode(true);
    EXPECT_TRUE(play.Until([&] { return ladder->BuildingState() == BuildingStateType::Installed; }, 20));
}

TEST_F(Fight, NobodyIsSentWhereNoWayLeads) {
    StandAtTheFire();
    // A goal that can't be reached is refused when it is chosen, so no place is sought. The second
    // choice, with the id 0, must give one, which shows that choosing works at all.
    MinimapManager::OnGoalChosen(DataBase::Require<EnemyData>("CH6_Devil_Boss")->id);
    EXPECT_FALSE(Destination::SoughtPlace());
    MinimapManager::OnGoalChosen(0);
    EXPECT_TRUE(Destination::SoughtPlace());
}

// The mark over it was tapped: then neither a fight nor heavy pockets hold him.
TEST_F(Fight, WhoIsSentToAGiftTakesItAtOnce) {
    TakeDagger();
    hero->SetInvincible(true);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    EnemySpawner* camp = Camp("CH1_Spider");
    hero->ForceMove(camp->GetObject()->Position());
    hero->SwitchAutoMode(true);
    // The tap has to come in the middle of a fight, so the state is awaited first.
    ASSERT_TRUE(play.Until([&] { return hero->CurrentStateKey() == E_UnitState::AutoMode_Attack; }, 20));
    // So much health that the fight can't end by itself and free him. The maximum is raised first,
    // because the refill goes up to it.
    for (const Ref<Enemy>& foe : camp->Enemies()) foe->OriginStat()->SetMaxHp(1'000'000), foe->ResetFullHp();
    CargoHold::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, hero->GetMaxCargo() * 2 / 3);
    auto* gift = LayGift({-8, 0, -41}, 60);
    Destination::Seek(gift->GetObject());
    Vector3 start = hero->CurPosition();
    // Leaving has a short deadline of its own: more than 8 units within 4 seconds, whatever the
    // whole way to the gift takes.
    EXPECT_TRUE(play.Until([&] { return Distance(hero->CurPosition(), start) > 8; }, 4));
    SceneObject* window = ViewManager::GetView<GiftChestView>()->GetObject();
    EXPECT_TRUE(play.Until([&] { return window->IsActive(); }, 40));
}

TEST_F(Fight, WhoStandsBesideAGiftIsSentToItByATap) {
    TakeDagger();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    auto* gift = LayGift({-8, 0, -41}, 60);
    // About 6.4 units from the gift: 5 along x and 4 along z.
    hero->ForceMove({-3, 0, -37});
    Nudge();
    play.Seconds(0.5);
    Destination::Seek(gift->GetObject());
    // He must react to the tap within 1.2 seconds. That the window opens is checked separately,
    // with more time.
    EXPECT_TRUE(play.Until([&] { return hero->IsHuntingByHimself(); }, 1.2));
    SceneObject* window = ViewManager::GetView<GiftChestView>()->GetObject();
    EXPECT_TRUE(play.Until([&] { return window->IsActive(); }, 10));
}
