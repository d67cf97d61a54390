#pragma once
#include "Game/Battle/Enemy.h"
#include "Game/Battle/Player.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

namespace Vantrel {
class GiftChestController;
}

// The game of a new player, who stands where it begins, still without a weapon.
class Fight : public testing::Test {
protected:
    Fight();
    void StandAtTheFire();
    void TakeDagger();
    void GetReady(); // armed, at the fire; nothing beats him, and no picture holds him up
    Vantrel::Enemy* Meet(const std::string& key, float distance = 1.6f); // alone with one foe, far from all others
    static Vantrel::EnemySpawner* Camp(const std::string& foe);
    static Vantrel::GiftChestController* LayGift(const Vantrel::Vector3& place, float seconds);
    void Nudge() { play.Drag({{360, 900}, {360, 880}}, 0.1); } // the thumb leads him a step, and lets go

    Play play;
    Vantrel::Player* hero;
};
