/*
 * Plays the whole game up to its scene and follows the chest that the hero finds in the field:
 * picked up, dropped, handed over at home, kept over a restart and over a trip through the portal.
 * The hero is set down with ForceMove, and what follows from his new place shows only after the
 * play has run on for some seconds or frames. Tests about a restart run one play after another on
 * the same folder, which carries the saved game.
 */
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Resources/Resources.h"
#include "Game/Battle/Player.h"
#include "Game/Building/BuildingController.h"
#include "Game/Chest/ChestManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Statics/BuildingData.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

TEST(FieldChest, IsCarriedHomeOneAtATimeAndFollowedByTheNext) {
    Play play;
    play.UntilGameScene();
    play.Seconds(3);
    Player* hero = Player::Instance();
    // He first goes off and then comes back, so that even when he already stood at the spot he
    // arrives there anew.
    auto visit = [&] {
        hero->ForceMove({0, 0, -9});
        play.Seconds(1);
        hero->ForceMove({22.8f, 0, 11.8f});
        play.Seconds(1);
    };
    visit();
    EXPECT_FALSE(hero->IsCarryingChest()); // no chest before there is a house for them
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenChestStore, true);
    OnBoardingManager::SetTutoProgress(E_TutoProgress::PickUpChest);
    visit();
    ASSERT_TRUE(hero->IsCarryingChest());
    EXPECT_EQ(hero->CurrentStateKey(), E_UnitState::Carry);

    Player::DropChest();
    EXPECT_FALSE(hero->IsCarryingChest());
    hero->ForceMove({0, 0, -9});
    play.Seconds(3);
    // Steps of 0.8 give eight points, from 0 to 5.6, on a circle of 1.2 around the spot;
    // neighbours lie about 0.93 apart. The search stops as soon as he has the chest.
    for (float angle = 0; angle < 6.3f && !hero->IsCarryingChest(); angle += 0.8f) { // it lies somewhere around
        hero->ForceMove(Vector3(22.8f, 0, 11.8f) + Vector3(std::cos(angle), 0, std::sin(angle)) * 1.2f);
        play.Frames(5);
    }
    ASSERT_TRUE(hero->IsCarryingChest());
    hero->AcquireChest_HomePlace();
    EXPECT_FALSE(hero->IsCarryingChest());
    EXPECT_TRUE(ChestManager::GetChestStatus_BySlotIndex(0));

    visit();
    EXPECT_FALSE(hero->IsCarryingChest()); // the next one takes its time
    // Slot 0 is emptied first, or the chest brought home before could be what holds the next one
    // back.
    ChestManager::ForceRevealAllChest();
    ChestManager::TryGetReward_RevealedChest_AtSlot(0);
    Scene::Pause(true); // the phone lies in a drawer
    // The clock jumps 10800 seconds while the scene is paused, so the game meets the new time only
    // when it goes on.
    Time::SetUtcTicks(Time::UtcTicks() + 3 * 3600 * Time::TicksPerSecond);
    Scene::Pause(false);
    visit();
    EXPECT_TRUE(hero->IsCarryingChest());
}

TEST(FieldChest, IsTakenByItsHouse) {
    Play play;
    play.UntilGameScene();
    play.Seconds(3);
    BuildingController* house = WorldManager::Instance().GetBuildingController(BuildingData::ChestHouse);
    house->CheatChangeState(BuildingStateType::Installed);
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenChestStore, true);
    Player* hero = Player::Instance();
    hero->ForceMove({22.8f, 0, 11.8f});
    play.Seconds(2);
    ASSERT_TRUE(hero->IsCarryingChest());
    // No call hands the chest over here: standing at Insert has to be enough, unlike the test
    // above, which calls AcquireChest_HomePlace.
    hero->ForceMove(house->BuildingObject()->GetObject()->Find("Insert")->Position());
    play.Seconds(2);
    EXPECT_FALSE(hero->IsCarryingChest());
}

TEST(FieldChest, APlaceWithoutChestsInItsTableStaysEmpty) {
    Play play;
    Log::SetShown(LogLevel::None);
    auto* table = Make<TextAsset>();
    table->text = R"([{"id": 1, "key": "Chest_Stage1"}])";
    // Has to be added before the play starts, or the tables could be read without this row, which
    // names no chest.
    Resources::Add("TextAsset", "text/statics/ChestSpawnerData_1", table);
    play.UntilGameScene();
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenChestStore, true);
    play.Seconds(5);
    Player::Instance()->ForceMove({22.8f, 0, 11.8f});
    play.Seconds(1);
    EXPECT_FALSE(Player::Instance()->IsCarryingChest());
}

TEST(FieldChest, IsInHisArmsAgainAfterTheGameEndedOnTheWay) {
    using enum E_TutoProgress;
    for (auto [task, way] : {std::pair(PickUpChest, ChestPickedUp), {PickUpChest2, ChestPickedUp2}}) {
        TestFolder folder;
        // The first run picks the chest up; the other two do nothing but load. The third shows
        // that loading once does not use the saved chest up.
        for (bool isFirst : {true, false, false})
            Play::Before(folder.path, [&](Play& play) {
                play.UntilGameScene();
                play.Seconds(3);
                OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenChestStore, true);
                if (isFirst) {
                    OnBoardingManager::SetTutoProgress(task);
                    Player::Instance()->ForceMove({22.8f, 0, 11.8f});
                }
                play.Seconds(1);
                EXPECT_TRUE(Player::Instance()->IsCarryingChest());
                EXPECT_EQ(OnBoardingManager::TutoProgress(), way) << "he is led home";
            });
    }
}

// He had dropped it on the way, and then brought another one.
TEST(FieldChest, WaitsBesideHimAfterARestartWhileNoSlotIsFree) {
    TestFolder folder;
    auto begin = [](Play& play) {
        play.UntilGameScene();
        play.Seconds(3);
        OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenChestStore, true);
    };
    Play::Before(folder.path, [&](Play& play) {
        begin(play);
        OnBoardingManager::SetTutoProgress(E_TutoProgress::PickUpChest);
        Player::Instance()->ForceMove({22.8f, 0, 11.8f});
        play.Seconds(1);
        // Inside the lambda a failed ASSERT leaves just the lambda; the second play below still
        // runs.
        ASSERT_TRUE(Player::Instance()->IsCarryingChest());
        Player::DropChest();
        Player::Instance()->ForceMove({0, 0, -9});
        // Fills the slot while the dropped chest still lies outside, so the saved game holds both.
        ChestManager::AcquireChest(2);
    });
    Play play({}, folder.path);
    begin(play);
    EXPECT_FALSE(Player::Instance()->IsCarryingChest()) << "the house would lose it";
    EXPECT_EQ(OnBoardingManager::TutoProgress(), E_TutoProgress::PickUpChest);
    ChestManager::ForceRevealAllChest();
    ChestManager::TryGetReward_RevealedChest_AtSlot(0);
    const Vector3 place = Player::Instance()->CurPosition();
    // The chest lies where he starts, so he must go away and return to meet it, now that the slot
    // is free.
    Player::Instance()->ForceMove(place + Vector3(0, 0, -9));
    play.Seconds(1);
    Player::Instance()->ForceMove(place);
    EXPECT_TRUE(play.Until([] { return Player::Instance()->IsCarryingChest(); }, 5));
}

TEST(FieldChest, StaysBehindWhenHeGoesThroughThePortal) {
    Play play;
    play.UntilGameScene();
    play.Seconds(3);
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenChestStore, true);
    const Vector3 place(22.8f, 0, 11.8f);
    Player::Instance()->ForceMove(place);
    play.Seconds(1);
    ASSERT_TRUE(Player::Instance()->IsCarryingChest());
    Player::Instance()->EnterHomePortal();
    play.Seconds(4);
    EXPECT_FALSE(Player::Instance()->IsCarryingChest());
    EXPECT_TRUE(Player::Instance()->EnableJoyStickControl());
    Player::Instance()->ForceMove(place);
    EXPECT_TRUE(play.Until([] { return Player::Instance()->IsCarryingChest(); }, 5)) << "it lies there";
}
