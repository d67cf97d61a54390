#include "Game/DivadaVadad/GiftChest.h"
#include "Engine/Core/Scene.h"
#include "Game/Battle/Player.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

TEST(GiftChest, OpensForWhoeverStaysAndGivesWhatItHolds) {
    Play play;
    GiftChestSpawnerController::ForceSpawn = true;
    GiftChestSpawnerController::ForceRespawnTime = 1;
    play.UntilGameScene();
    play.Seconds(3);
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenGiftChest, true);
    Scene::FindComponent<GiftChestSpawnerController>()->RestartSpanwerSequence();
    play.Seconds(2);
    auto* chest = Scene::FindComponent<GiftChestController>();
    ASSERT_TRUE(chest);
    int64_t gems = UserCurrencyManager::Gem() + UserCurrencyManager::Gold();
    Player::Instance()->ForceMove(chest->GetObject()->Position());
    play.Seconds(0.5);
    Player::Instance()->ForceMove({0, 0, -9}); // too early: it begins anew
    play.Seconds(1);
    EXPECT_EQ(GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::AcquireGiftChest, 0), 0);
    Player::Instance()->ForceMove(chest->GetObject()->Position());
    play.Seconds(1.5);
    play.Seconds(2.5);
    play.Tap("GiftChestView/BTN_Clame");
    play.Seconds(2);
    EXPECT_EQ(GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::AcquireGiftChest, 0), 1);
    EXPECT_GT(UserCurrencyManager::Gem() + UserCurrencyManager::Gold(), gems);
}
