#pragma once
#include "Engine/Core/PerRun.h"
#include "Game/SaveData/WithRecord.h"
#include "Game/Types/ChestStatus.h"
#include "Game/Types/ItemFormFillInfo.h"
#include <memory>
#include <string>
#include <vector>

namespace Vantrel {

class SaveData_Chest;

using OwnedChest = std::shared_ptr<ChestStatus>;

// The player's chests, each in a slot where it opens by itself, also while the app is closed. Whether one is done is decided when somebody
// asks, by the phone's own clock. It keeps the state of the places in the world where chests appear, too.
class ChestManager : public WithRecord<SaveData_Chest> {
public:
    static constexpr int32_t CHEST_SLOT_COUNT_LIMIT = 5;
    static constexpr int32_t STAGE2_CHEST_SPAWNER_ID = 102;

    static bool Init();
    static void Release();

    static const std::vector<OwnedChest>& OwnChestList(); // one entry a slot, none for an empty one
    static int32_t UnlockedSlotCount();
    static void SetUnlockedSlotCount(int32_t count);
    static bool IsFullSlot();
    static bool TryGetEmptySlotIndex(int32_t& slotIndex);
    static OwnedChest GetChestStatus_BySlotIndex(int32_t slotIndex);
    static OwnedChest GetChestStatus_ByChestId(int32_t chestId); // the first of that kind

    static bool AcquireChest(int32_t chestId); // into the first empty slot, where it begins to open
    static void RevealStartAtSlot(int32_t slotIndex);
    static float SecondsToReveal(ChestStatus& chest);             // 0: it is done
    static bool TryRevealCompleteChest_AtSlot(int32_t slotIndex); // its time has come
    static void TryRevealCompleteChest_AllSlot();
    static bool TryGetReward_RevealedChest_AtSlot(int32_t slotIndex); // pays and removes an opened chest
    static bool GetChestRewardAndRemove_AtSlot(int32_t slotIndex);    // opened or not
    static bool GetChestReward(int32_t chestId);                      // pays and shows what such a chest holds
    static bool TryPurchaseChestSlot(int32_t slotIndex);

    // Places in the world, by their table row
    static std::shared_ptr<ChestSpawnerStatus> GetSpawnerStatus(int32_t spawnerId); // a new place has its first chest
    static float SecondsToRespawn(int32_t spawnerId);
    static bool TryRespawnChest(int32_t spawnerId); // the next one lies there, if its time has come
    static bool TryPickUpChest(int32_t spawnerId);
    static std::vector<int32_t> ChestsUnderWay(); // taken there, and not yet brought home
    static void ForceSpawnChest(int32_t spawnerId);
    static void SpawnChestByQuest(int32_t questGroupId);

    static inline RunEvent<const OwnedChest&> OnChestAcquired, OnRevealStarted, OnRevealCompleted, OnChestOpened;
    static inline RunEvent<int32_t> OnChangeMaxSlotCount;
    static inline RunEvent<int32_t> OnChestForced; // at that place in the world, before its time

    // For the developer's console
    static void ForceRevealAllChest();
    static void CheatChangeUnlockSlotCount();

private:
    static void SortChests();
    static OwnedChest GetFilled(int32_t slotIndex, std::string_view action);
    static void ChangeSlotCount(int32_t count);
    static void ShowRewards(int32_t chestId, const std::vector<ItemFormFillInfo>& cards);
};

} // namespace Vantrel
