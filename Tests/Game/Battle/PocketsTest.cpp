#include "Engine/Navigation/NavMesh.h"
#include "Engine/Navigation/NavWay.h"
#include "Game/Common/CameraManager.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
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
