/*
 * Kills an enemy and then the hero himself, and looks at where the dropped items lie and what the
 * hero has in his cargo afterwards. The first test follows the drops through being left alone,
 * gathered and lost by death. The second has him die with a full load close to a wall.
 */
#include "Engine/Navigation/NavMesh.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Tests/Game/Battle/Fight.h"
#include <algorithm>

using namespace Vantrel;

// Until he touches it; and not for ever.
TEST_F(Fight, WhatFallsLiesWhereItFell) {
    const Vector3 place(12, 0, -2);
    // Counts afresh at every call, and leaves out items that are inactive or can't be picked up.
    auto lying = [&] {
        return std::ranges::count_if(Living<StackableItem>(),
                                     [&](const StackableItem* item) { return item->GetObject()->IsActive() && item->Interactable(); });
    };
    hero->SetNotAttack(true);
    Meet("CH1_Slime_2", 3)->Die(nullptr);
    hero->ForceMove(place - Vector3(1, 0, 0));
    play.Seconds(2);
    EXPECT_GT(lying(), 0);
    EXPECT_EQ(UserCurrencyManager::CurCargo(), 0) << "it came to him";
    for (StackableItem* item : Living<StackableItem>()) {
        hero->ForceMove(item->GetObject()->Position());
        play.Seconds(0.5);
    }
    EXPECT_GT(UserCurrencyManager::CurCargo(), 0);
    // The hit is meant to kill, so he drops his load: it still lies after 35 seconds and is gone
    // after 41.
    hero->Damaged(1'000'000, nullptr, false, true, false);
    play.Seconds(35);
    EXPECT_GT(lying(), 0);
    play.Seconds(6);
    EXPECT_EQ(lying(), 0);
}

// The pile on his back hangs over the next terrace.
TEST_F(Fight, WhoFallsWithHisBackToAWallLosesNothingBehindIt) {
    const Vector3 wall(37, 0, 79);
    hero->ForceMove(wall);
    // Taken while he lives, as the piece of ground that the drops are compared with.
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
    // Without this the loop would also pass if nothing had fallen near the wall.
    EXPECT_GT(pieces, 10);
}
