#include "Engine/Canvas/Text.h"
#include "Engine/Core/Scene.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Navigation/NavWay.h"
#include "Framework/Util/SimpleTM/SimpleToastMessage.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Building/BuildingController.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Common/Welcome.h"
#include "Game/DivadaVadad/GiftChest.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/Destination.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/QuestData.h"
#include "Game/UI/GiftChestView.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"
#include "Tests/Game/Battle/Fight.h"

using namespace Vantrel;

TEST_F(Fight, WhatHeLosesLiesThereUntilHeCanBeBack) {
    OnBoardingManager::SetTutoProgress(E_TutoProgress::KillSlime); // the bridge is open
    WorldManager::Instance().UnlockedStage_EnemyKill(0, 0);
    play.Until([] { return WorldManager::Instance().IsStageUnlockFinish() && !CameraManager::Instance()->IsCameraMoving(); });
    Vector3 place(-96, 0, -60);
    hero->ForceMove(place);
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, 30);
    hero->Damaged(1'000'000, nullptr, false, true, false);
    ASSERT_TRUE(play.Until([&] { return hero->IsAlive() && hero->EnableJoyStickControl(); }, 20));
    float way = 0, least = 1000;
    NavWay::FindLeg(hero->CurPosition(), place, {}, &way);
    for (const StackableItem* item : Living<StackableItem>())
        if (item->Interactable()) least = std::min(least, item->LifeLeft());
    constexpr float pause = 10, detours = 1.5f;
    EXPECT_GT(least, pause + detours * way / hero->GetAgentSpeed());
}

// The pile on his back hangs over the next terrace.
TEST_F(Fight, WhoFallsWithHisBackToAWallLosesNothingBehindIt) {
    const Vector3 wall(37, 0, 79);
    hero->ForceMove(wall);
    const int land = NavMesh::PieceAt(hero->CurPosition(), 1);
    UserCurrencyManager::SetMaxCargo(3000);
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, 3000);
    hero->SetLookVector_Smooth({0, 0, -1});
    play.Seconds(2);
    hero->Damaged(1'000'000, nullptr, false, true, false);
    play.Seconds(3);
    int pieces = 0;
    for (const StackableItem* item : Living<StackableItem>()) {
        if (!item->Interactable() || Distance(item->GetObject()->Position(), wall) > 8) continue;
        ++pieces;
        EXPECT_EQ(NavMesh::PieceAt(item->GetObject()->Position(), 1.5f), land);
    }
    EXPECT_GT(pieces, 10);
}

// In, and out again; from its feet he leaves them to the thumb.
TEST_F(Fight, WhoLostHisPocketsBesideAGiantRunsInForThem) {
    TakeDagger();
    StandAtTheFire();
    UserCurrencyManager::CheatSetLevel(8);
    OnBoardingManager::SetTutoProgress(E_TutoProgress::KillSlime);
    const EnemyData* boss = DataBase::Require<EnemyData>("CH1_Wood_Boss");
    const Vector3 lair = WorldManager::Instance().FindEnemySpawnGroup(boss->id)->GetObject()->Position();
    for (bool isAuto : {true, false}) {
        hero->ForceMove(lair + Vector3(0.6f * boss->SightRange, 0, 0));
        CargoHold::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, 12);
        hero->Damaged(1'000'000, hero, false, true, false);
        ASSERT_TRUE(play.Until([&] { return hero->IsAlive() && hero->EnableJoyStickControl(); }));
        ASSERT_EQ(CargoHold::CurCargo(), 0);
        hero->SwitchAutoMode(isAuto);
        play.Seconds(1);
        if (!isAuto) Destination::Seek(OnboardingArrow::CurrentTarget()); // by a tap on their mark
        EXPECT_TRUE(play.Until([] { return CargoHold::CurCargo() >= 8; }, 35)) << isAuto;
        EXPECT_TRUE(play.Until([&] { return Distance(hero->CurPosition(), lair) > boss->SightRange; }, 10)) << isAuto;
        EXPECT_TRUE(hero->IsAlive());
        hero->ForceMove(WorldManager::Instance().TF_Home()->Position());
        play.Seconds(2);
    }
}

TEST_F(Fight, WhoBuysBiggerPocketsFillsThem) {
    TakeDagger();
    hero->SetInvincible(true);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    Vector3 place(-8, 0, -41);
    hero->ForceMove(place);
    CargoHold::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, CargoHold::MaxCargo());
    hero->SwitchAutoMode(true);
    ASSERT_TRUE(play.Until([&] { return Distance(hero->CurPosition(), place) > 2; }, 10)); // on his way home
    StackableItemHelper::SpitOutFromHarvestableObject(E_StackableItemType::Stackable_Gold, 40, 8, hero->CurPosition(), true, 8);
    AbilityManager::SetAbilityLevel(E_AbilityType::Cargo, 10);
    int64_t most = 0, full = CargoHold::CurCargo();
    for (int i = 0; i < 150; ++i) play.Seconds(0.1), most = std::max(most, CargoHold::CurCargo());
    EXPECT_GE(most, full + 40);
}

TEST_F(Fight, WhoIsFullBeatsThoseBesideHimWhomHisTaskWants) {
    GetReady();
    constexpr int32_t Main = QuestManager::MAIN_QUEST_GROUP_ID, BeatGoblins = 17;
    play.SkipToQuest(BeatGoblins);
    WeaponManager::EquipMainWeapon(WeaponManager::AcquireWeapon(2004));
    UserCurrencyManager::CheatSetLevel(7);
    play.Seconds(3);
    EnemySpawner* pack = WorldManager::Instance().FindEnemySpawnGroup(QuestData::Get(BeatGoblins)->Condition_Param);
    ASSERT_FALSE(pack->Enemies().front()->IsHard());
    hero->ForceMove(pack->GetObject()->Position());
    CargoHold::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, CargoHold::MaxCargo());
    hero->SwitchAutoMode(true);
    EXPECT_TRUE(play.Until([] { return QuestManager::GetProgressValue(Main) >= 3; }, 15));
    EXPECT_TRUE(play.Until([&] { return hero->IsAtHome(); }, 120));
    auto* note = Scene::FindComponent<SimpleToastMessageItemView>()->GetObject()->GetComponentInChildren<Text>();
    EXPECT_TRUE(play.Until([&] { return note->GetText().starts_with("Pockets too small?"); }, 5));
}

TEST_F(Fight, WhoRestsBesideGoodsGathersThem) {
    TakeDagger();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    Vector3 place(-8, 0, -41); // no camp is in sight
    hero->ForceMove(place);
    StackableItemHelper::SpitOutFromHarvestableObject(E_StackableItemType::Stackable_Gold, 3, 3, place + Vector3(3, 0, 0), true, 0.5f);
    Nudge();
    EXPECT_TRUE(play.Until([] { return CargoHold::CurCargo() == 3; }, 10));
    play.Seconds(1);
    EXPECT_FALSE(hero->IsAutoModeState());
}

TEST_F(Fight, WhoHuntsByHimselfTakesAGiftInTime) {
    TakeDagger();
    hero->SetInvincible(true);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    SceneObject* window = ViewManager::GetView<GiftChestView>()->GetObject();
    for (auto [seconds, isInTime] : {std::pair(5.f, false), {60.f, true}}) {
        hero->ForceMove({0, 0, -25});
        auto* gift = LayGift({-8, 0, -41}, seconds);
        hero->SwitchAutoMode(true);
        for (float time = 0; time < seconds / 2 && !window->IsActive(); ++time) play.Seconds(1);
        EXPECT_EQ(window->IsActive(), isInTime);
        if (!isInTime) gift->Release();
        play.Seconds(22); // nobody is there
        EXPECT_FALSE(window->IsActive());
        hero->SwitchAutoMode(false);
        play.Seconds(1);
    }
}

// There is time to look first.
TEST_F(Fight, WhoWasLedToAGiftTakesItAfterAWhile) {
    TakeDagger();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    LayGift({-8, 0, -41}, 60);
    hero->ForceMove({-4, 0, -39});
    Nudge();
    play.Seconds(6);
    EXPECT_TRUE(hero->IsAutoModeOff()) << "it is the thumb's turn";
    SceneObject* window = ViewManager::GetView<GiftChestView>()->GetObject();
    EXPECT_TRUE(play.Until([&] { return window->IsActive(); }, 35)) << "it would be lost";
}

// Short of a few coins for what his task wants, he does not go twice.
TEST_F(Fight, WhoHuntsByHimselfBringsHomeAllThatIsWanted) {
    GetReady();
    AbilityManager::SetAbilityLevel(E_AbilityType::Cargo, 10);
    constexpr int32_t BuildChestHouse = 7;
    play.SkipToQuest(BuildChestHouse);
    play.Seconds(5);
    int64_t price = 0;
    for (auto& [type, amount] : WorldManager::Instance().GetBuildingController(BuildingData::ChestHouse)->GetTotalPurchaseCost())
        if (type == E_StackableItemType::Stackable_Gold) price = amount;
    ASSERT_GT(price, 10);
    ASSERT_LT(price, hero->GetMaxCargo());
    hero->ForceMove({13, 0, -5});
    UserCurrencyManager::SetGold(0);
    CargoHold::ClearCargoToInventory(0);
    UserCurrencyManager::SetGold(0);
    CargoHold::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, price - 8);
    play.Seconds(1);
    hero->SwitchAutoMode(true);
    int64_t brought = 0;
    play.Until([&] { return brought = std::max(brought, CargoHold::CurCargo()), CargoHold::CurCargo() == 0; }, 60);
    EXPECT_GE(brought, price);
}

TEST_F(Fight, WhoLeavesForAnotherLandTakesHalfFullPocketsHomeFirst) {
    GetReady();
    constexpr int32_t BeatGoblins = 17;
    play.SkipToQuest(BeatGoblins);
    WorldManager::Instance().UnlockedStage_EnemyKill(0, 0);
    UserCurrencyManager::CheatSetLevel(12);
    UserCurrencyManager::SetGold(1000);
    play.Seconds(5);
    hero->ForceMove({-8, 0, -30});
    UserCurrencyManager::SetMaxCargo(400);
    UserCurrencyManager::SetStackableItem_Cargo(E_StackableItemType::Stackable_Gold, 240);
    hero->SwitchAutoMode(true);
    EXPECT_TRUE(play.Until([] { return CargoHold::CurCargo() == 0; }, 20));
}

// Goods behind him draw him back, and then the arrow draws him on.
TEST_F(Fight, GoodsBesideHisWayDoNotHoldHim) {
    TakeDagger();
    hero->SetInvincible(true);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    SceneObject* goal = Camp(EnemyData::CH1_Slime_2)->GetObject();
    for (float gap : {10.f, 12.5f, 15.f}) {
        Vector3 place = goal->Position() + Vector3(0, 0, gap);
        hero->ForceMove(place);
        StackableItemHelper::SpitOutFromHarvestableObject(E_StackableItemType::Stackable_Gold, 1, 1, place + Vector3(0, 0, 6), true, 0.1f);
        int64_t cargo = CargoHold::CurCargo();
        play.Drag({{360, 900}, {360, 900}}, 0.1);
        int backwards = 0; // steps in a row
        auto goesOn = [&] {
            Vector3 step = hero->CurPosition() - std::exchange(place, hero->CurPosition());
            backwards = Dot(step, hero->GetObject()->Rotation() * Vector3::Forward) < 0 ? backwards + 1 : 0;
            return backwards > 20 || CargoHold::CurCargo() > cargo || Distance(place, goal->Position()) < 6;
        };
        EXPECT_TRUE(play.Until(goesOn, 12)) << gap;
        EXPECT_LE(backwards, 20) << gap;
    }
}

TEST_F(Fight, WhoRestsAmongRocksWorksWhileAQuestAsksForStone) {
    TakeDagger();
    WorldManager::Instance().SetUnlockedStage(2);
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    QuestManager::SetIsSkipCamera(true);
    auto stones = [] {
        return UserCurrencyManager::GetStackableItemAmount(E_StackableItemType::Stackable_Rock) +
               UserCurrencyManager::GetStackableItemAmount_Cargo(E_StackableItemType::Stackable_Rock);
    };
    auto rest = [&] {
        hero->ForceMove({13.2f, 0, -14.8f}); // some steps away
        play.Drag({{360, 900}, {360, 800}}, 0.3);
    };
    rest();
    play.Seconds(40);
    EXPECT_EQ(stones(), 0);
    play.SkipToQuest(10);
    play.Seconds(5);
    rest();
    play.Until([&] { return hero->IsHuntingByHimself() && hero->CurrentStateKey() == E_UnitState::PickPicking; }, 30);
    EXPECT_FALSE(Welcome::IsNow());                              // no window opens while he works by himself
    EXPECT_TRUE(play.Until([&] { return stones() >= 10; }, 90)); // more than one rock has
    hero->ForceMove({13.4f, 0, -19.8f});                         // foes stand on the other side, just in sight
    hero->SwitchAutoMode(true);
    EXPECT_TRUE(play.Until([&] { return hero->CurrentStateKey() == E_UnitState::PickPicking; }, 8));
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, UserCurrencyManager::MaxCargo());
    EXPECT_TRUE(play.Until([&] { return hero->IsAtHome(); }, 40)) << "with full pockets";
}

// Also when his pockets get full meanwhile: he empties them and comes back.
TEST_F(Fight, WhoIsLedToWhatHisTaskWantsGathersAllOfIt) {
    GetReady();
    constexpr int32_t GatherTenStones = 10;
    play.SkipToQuest(GatherTenStones);
    play.Seconds(5);
    UserCurrencyManager::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, UserCurrencyManager::MaxCargo() - 4);
    hero->ForceMove({13.2f, 0, -14.8f});
    play.Drag({{360, 900}, {360, 800}}, 0.3);
    EXPECT_TRUE(play.Until([] { return QuestManager::IsAchievedQuest(QuestManager::MAIN_QUEST_GROUP_ID); }, 40));
}

TEST_F(Fight, WhoWorksByHimselfLeavesTheRockForGoldhat) {
    TakeDagger();
    OnBoardingManager::SetIsBoneFireUnlocked(true);
    QuestManager::SetIsSkipCamera(true);
    constexpr int32_t GatherStones = 10;
    play.SkipToQuest(GatherStones);
    play.Seconds(5);
    EnemySpawner* place = Camp(EnemyData::CH2_Goblin_Gold);
    Enemy* goldhat = place->Enemies().front().Get();
    goldhat->ForceMove(goldhat->BirthPos = {-62, 0, -49.5f});
    hero->SetInvincible(true);
    hero->ForceMove({-63.8f, 0, -36.8f}); // between two rocks
    hero->ChangeState(E_UnitState::PickPicking);
    hero->SwitchAutoMode(true);
    EXPECT_TRUE(play.Until([&] { return goldhat->Hp() < goldhat->MaxHp(); }, 20));
}

TEST_F(Fight, WhoComesHomeForATaskLeavesTheGiantForLater) {
    GetReady();
    constexpr int32_t Errands = 2, BeatOldKnothole = 15, ComeHome = 202;
    play.SkipToQuest(BeatOldKnothole);
    QuestManager::ReceiveQuest(Errands);
    play.SkipToQuest(ComeHome);
    hero->SwitchAutoMode(true);
    for (bool isSent : {false, true}) {
        const EnemySpawner* lair = WorldManager::Instance().FindEnemySpawnGroup(QuestData::Get(BeatOldKnothole)->Condition_Param);
        hero->ForceMove(lair->GetObject()->Position() + Vector3(13, 0, 0));
        if (!isSent) play.Seconds(8);
        CargoHold::AddStackableItem_Cargo(E_StackableItemType::Stackable_Gold, CargoHold::MaxCargo());
        if (isSent) Destination::Follow(Errands);
        EXPECT_TRUE(play.Until([&] { return hero->IsAtHome() && CargoHold::CurCargo() == 0; }, 60)) << isSent;
    }
}
