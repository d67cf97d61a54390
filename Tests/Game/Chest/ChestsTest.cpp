/*
 * Checks the rules of ChestManager without any screens: when chests open, what slots cost and how
 * chests come back in the world. Time moves only when a test calls Wait, which shifts the UTC
 * clock, so each deadline can be tried just before and just after it. Restart stands between steps
 * where a rule has to outlive the running game.
 */
#include "Engine/Core/Time.h"
#include "Engine/Text/DateTime.h"
#include "Game/Chest/ChestManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Statics/ChestData.h"
#include "Game/Statics/ConfigData.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"
#include "Tests/Game/Rules.h"

using namespace Vantrel;

class Chests : public Rules {
protected:
    // Counts from the current UTC time, so waits add up: first - 1 and then 1.1 end 0.1 seconds
    // past the opening time.
    static void Wait(double seconds) { Time::SetUtcTicks(DateTime::UtcNow().AddSeconds(seconds).ticks); }
};

TEST_F(Chests, OpenByTheClockAlsoWhileTheAppIsClosed) {
    ASSERT_TRUE(ChestManager::AcquireChest(2));
    // A new player has a single slot, so one chest fills it and the next is refused.
    EXPECT_TRUE(ChestManager::IsFullSlot());
    EXPECT_FALSE(ChestManager::AcquireChest(1));
    double first = ConfigData::GetFloat(ConfigData::FirstChest_OpenTimeSec); // the first one ever is quick
    Wait(first - 1);
    EXPECT_FALSE(ChestManager::TryRevealCompleteChest_AtSlot(0));
    EXPECT_FALSE(ChestManager::TryGetReward_RevealedChest_AtSlot(0));
    Wait(1.1);
    EXPECT_TRUE(ChestManager::TryRevealCompleteChest_AtSlot(0));
    size_t weapons = WeaponManager::OwnList().Count();
    EXPECT_TRUE(ChestManager::TryGetReward_RevealedChest_AtSlot(0));
    EXPECT_GT(WeaponManager::OwnList().Count(), weapons);
    EXPECT_FALSE(ChestManager::IsFullSlot());

    ASSERT_TRUE(ChestManager::AcquireChest(2));
    // Five seconds are left when the game restarts, and waiting six ends one second past the
    // deadline. From the second chest on, the time comes from the chest's own table row.
    Wait(ChestData::Get(2)->RevealTimeSec - 5);
    Restart();
    EXPECT_FALSE(ChestManager::TryRevealCompleteChest_AtSlot(0));
    Wait(6);
    EXPECT_TRUE(ChestManager::TryRevealCompleteChest_AtSlot(0));
    // Two chests were accepted, but only one reward was taken: the refused chest does not count as
    // received, nor the merely revealed one as opened.
    EXPECT_EQ(GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::GetTreasureBox, 0), 2);
    EXPECT_EQ(GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::OpenTreasureBox, 0), 1);
    EXPECT_EQ(NewErrors(), 0);
}

TEST_F(Chests, SlotsAreBoughtOneByOne) {
    for (int32_t slot = 1; slot < ChestManager::CHEST_SLOT_COUNT_LIMIT; ++slot) {
        EXPECT_FALSE(ChestManager::TryPurchaseChestSlot(slot));
        // Price rows are numbered from one and slots from zero, so slot 1 is paid for by row 2.
        auto* price = DataBase::Get<ChestSlotUnlockCostData>(slot + 1);
        UserCurrencyManager::AddStackableItem(E_StackableItemType(price->CostType), price->CostAmount, false);
        EXPECT_TRUE(ChestManager::TryPurchaseChestSlot(slot));
        EXPECT_EQ(ChestManager::UnlockedSlotCount(), slot + 1);
    }
    Log::SetShown(LogLevel::None);
    UserCurrencyManager::SetGem(1'000'000);
    // Even with a million gems this slot is not for sale, and the refusal must cost nothing.
    EXPECT_FALSE(ChestManager::TryPurchaseChestSlot(4));
    EXPECT_EQ(UserCurrencyManager::Gem(), 1'000'000);
}

TEST_F(Chests, LieInTheWorldOneAfterAnother) {
    int32_t place = 101, index = 0;
    for (int i = 0; i < 5; ++i) {
        // The index carries the position in the spawner's series from one round to the next,
        // keeping this count in step with the manager's own.
        int32_t expected = ChestSpawnerData::GetNextChestID(place, index, index);
        EXPECT_EQ(ChestManager::GetSpawnerStatus(place)->SpawnedChestID, expected);
        EXPECT_TRUE(ChestManager::TryPickUpChest(place));
        EXPECT_FALSE(ChestManager::TryPickUpChest(place));
        EXPECT_FALSE(ChestManager::TryRespawnChest(place));
        Wait(DataBase::Get<ChestSpawnerData>(place)->RespawnCoolTimeSec + 1.1);
        EXPECT_TRUE(ChestManager::TryRespawnChest(place));
    }
    EXPECT_EQ(ChestManager::GetSpawnerStatus(7), nullptr);
    ChestManager::GetSpawnerStatus(place)->SpawnedChestID = 99; // there is no such kind: the next one comes, and nobody has that one
    EXPECT_TRUE(ChestManager::TryPickUpChest(place));
    Restart();
    // Six pick-ups succeeded, but the one of the unknown kind is not among the chests, which
    // leaves five.
    EXPECT_EQ(ChestManager::ChestsUnderWay().size(), 5u) << "he has dropped them all on the way";
}
