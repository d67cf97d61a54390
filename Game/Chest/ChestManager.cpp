/*
 * Keeps the player's chests in a save record and takes them from a place in the world to their
 * reward. TryPickUpChest empties a spawner and notes the chest as under way, AcquireChest puts it
 * into a slot and starts its countdown, TryRevealCompleteChest_AtSlot marks it as done, and
 * TryGetReward_RevealedChest_AtSlot pays out and frees the slot. Start and finish are stored as
 * moments, not as a running count, so waiting goes on while the game is closed. Init has to take
 * the record first; without one there are no chests and one slot counts as open.
 */
#include "Game/Chest/ChestManager.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Game/Chest/ChestRewardView.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/SaveData/SaveData_Chest.h"
#include "Game/Statics/ChestData.h"
#include "Game/Statics/ConfigData.h"
#include "Game/Statics/QuestData.h"
#include "Game/Statics/RewardGroupData.h"
#include "Game/Types/Moment.h"
#include "Game/UserCurrency/CurrencyHelper.h"
#include "Game/UserCurrency/Purse.h"
#include "Game/Weapon/WeaponDraws.h"
#include <algorithm>

namespace Vantrel {

bool ChestManager::Init() {
    // A repeated Init stops here, so the quest handler isn't added twice.
    if (Record()) return true;
    if (!TakeRecord()) {
        Log::Warning("[ChestManager - OnInit] ManagedData is null !");
        return false;
    }
    SortChests();
    // A negative index from the record is raised to 0 before it is used to look for the next
    // chest. Entries without a status are passed over.
    for (auto& [id, spawner] : Record()->ChestSpawnerStatusList)
        if (spawner) spawner->NextChestIndex = std::max(spawner->NextChestIndex, 0);
    QuestManager::OnQuestReceived.Add(&SpawnChestByQuest);
    return true;
}

// Chests that this start doesn't know give their slots to others, and come back when they are known and a slot is free.
void ChestManager::SortChests() {
    auto& chests = Record()->OwnChestList;
    // The list may grow here but isn't cut yet: with a limit of 4 and 6 saved entries, the loop
    // still has to meet the last two and move their chests to the waiting ones. The cut follows
    // after it.
    chests.resize(std::max(chests.size(), size_t(CHEST_SLOT_COUNT_LIMIT)));
    // Takes the chests out and leaves the list empty, so those that still find no place can be put
    // back without appearing twice.
    std::vector<OwnedChest> waiting = std::exchange(Record()->ChestsAside, {});
    for (size_t slot = 0; slot < chests.size(); ++slot)
        if (chests[slot] && (slot >= CHEST_SLOT_COUNT_LIMIT || !DataBase::Get<ChestData>(chests[slot]->ID_Chest)))
            waiting.push_back(std::exchange(chests[slot], nullptr));
        else if (chests[slot])
            chests[slot]->SlotIndex = int32_t(slot);
    chests.resize(CHEST_SLOT_COUNT_LIMIT);
    for (auto& chest : waiting) {
        if (!chest) continue;
        // A reference into the chest, so the search below writes the new slot straight into it, or
        // -1 when none is free. A chest of an unknown kind never gets to the search and keeps its
        // old slot number for a later start.
        int32_t& slot = chest->SlotIndex;
        bool isFree = slot >= 0 && slot < UnlockedSlotCount() && !chests[size_t(slot)]; // where it was
        if (DataBase::Get<ChestData>(chest->ID_Chest) && (isFree || TryGetEmptySlotIndex(slot)))
            chests[size_t(slot)] = chest;
        else
            Record()->ChestsAside.push_back(chest);
    }
}

void ChestManager::Release() {
    QuestManager::OnQuestReceived.Remove(&SpawnChestByQuest);
    LeaveRecord();
}

// ---- Slots

const std::vector<OwnedChest>& ChestManager::OwnChestList() {
    // Callers get a reference, so there has to be a lasting empty list for when there is no
    // record.
    static const std::vector<OwnedChest> none;
    return Record() ? Record()->OwnChestList : none;
}

int32_t ChestManager::UnlockedSlotCount() { // another version or a damaged file may say anything
    // A stored 0 or -5 reads as 1, and anything above the limit as the limit. The stored value
    // itself isn't changed here.
    return Record() ? std::clamp(Record()->UnlockedSlotCount, 1, CHEST_SLOT_COUNT_LIMIT) : 1;
}
void ChestManager::SetUnlockedSlotCount(int32_t count) {
    if (!Record()) return;
    Record()->UnlockedSlotCount = count;
    ReserveSave();
}

bool ChestManager::IsFullSlot() {
    int32_t slotIndex;
    return !TryGetEmptySlotIndex(slotIndex);
}
// Finds the lowest free slot among the open ones, or sets -1. With 3 slots open and 0 and 1 taken
// it gives 2; with 2 taken as well it fails, even if locked slots are empty.
bool ChestManager::TryGetEmptySlotIndex(int32_t& slotIndex) {
    auto& chests = OwnChestList();
    for (slotIndex = 0; slotIndex < UnlockedSlotCount() && size_t(slotIndex) < chests.size(); ++slotIndex)
        if (!chests[size_t(slotIndex)]) return true;
    slotIndex = -1;
    return false;
}

OwnedChest ChestManager::GetChestStatus_BySlotIndex(int32_t slotIndex) {
    // Both range checks come before the list is read. A null result can mean a bad index, a locked
    // or empty slot, or no record; only the index cases write a line.
    if (slotIndex < 0 || slotIndex >= CHEST_SLOT_COUNT_LIMIT) {
        Log::Error(Format("[ChestManager.GetChestStatus_BySlotIndex] 범위 밖의 상자에 접근하려 합니다! : slotIndex={0}", slotIndex));
        return nullptr;
    }
    if (slotIndex >= UnlockedSlotCount()) {
        Log::Error(Format("[ChestManager.GetChestStatus_BySlotIndex] 구매하지 않은 범위의 상자에 접근하려 합니다! : slotIndex={0}, "
                          "UnlockedSlotCount={1}",
                          slotIndex, UnlockedSlotCount()));
        return nullptr;
    }
    return Record() ? OwnChestList()[size_t(slotIndex)] : nullptr;
}
// With several chests of the same kind, the one in the lowest slot is returned.
OwnedChest ChestManager::GetChestStatus_ByChestId(int32_t chestId) {
    for (auto& chest : OwnChestList())
        if (chest && chest->ID_Chest == chestId) return chest;
    return nullptr;
}

// The index picks the price row, while the slot that opens is the next one in order. Callers have
// to pass the number of open slots as the index, as ChestSlotPurchaseButton does, for the two to
// agree.
bool ChestManager::TryPurchaseChestSlot(int32_t slotIndex) {
    auto* price = DataBase::Require<ChestSlotUnlockCostData>(slotIndex + 1);
    if (!price || !Record()) return false;
    // Tested before the payment, so that nobody pays when there is no slot left to open.
    if (UnlockedSlotCount() >= CHEST_SLOT_COUNT_LIMIT) {
        Log::Error(Format("[ChestManager.TryPurchaseChestSlot] All slots are open: {0}", UnlockedSlotCount()));
        return false;
    }
    if (!Purse::TryPayStackableItem(E_StackableItemType(price->CostType), price->CostAmount)) return false;
    ChangeSlotCount(UnlockedSlotCount() + 1);
    WorldManager::Instance().ChangeChestBuildingModel(price->BuildingName);
    return true;
}

// The count is stored before the event goes out, so listeners that ask UnlockedSlotCount get the
// new number.
void ChestManager::ChangeSlotCount(int32_t count) {
    SetUnlockedSlotCount(count);
    GlobalEventManager::SetEventCount(E_GlobalEventType::Chest_SlotOpen, count, 0);
    OnChangeMaxSlotCount(count);
}

void ChestManager::CheatChangeUnlockSlotCount() {
    // Counts up and starts over after the limit: if that were 4, then 3 would become 4 and 4 would
    // become 1.
    ChangeSlotCount(UnlockedSlotCount() % CHEST_SLOT_COUNT_LIMIT + 1);
    // The row number equals the new count, because buying slot index 2 uses row 3 and leaves 3
    // slots open.
    if (auto* look = DataBase::Get<ChestSlotUnlockCostData>(UnlockedSlotCount()))
        WorldManager::Instance().ChangeChestBuildingModel(look->BuildingName);
}

// ---- Opening

// The chest in the slot; an empty slot is an error line.
OwnedChest ChestManager::GetFilled(int32_t slotIndex, std::string_view action) {
    auto& chests = OwnChestList();
    // An index outside the list is treated like an empty slot. Whether the slot is unlocked isn't
    // checked here.
    auto chest = slotIndex >= 0 && size_t(slotIndex) < chests.size() ? chests[size_t(slotIndex)] : nullptr;
    if (!chest) Log::Error(Format("빈 슬롯을 {0} 했습니다! : SlotIndex={1}", action, slotIndex));
    return chest;
}

bool ChestManager::AcquireChest(int32_t chestId) {
    int32_t slotIndex;
    if (!Record() || !TryGetEmptySlotIndex(slotIndex)) {
        Log::Info("[상자획득실패] 상자를 먹었지만 빈 슬롯이 없습니다!");
        return false;
    }
    auto chest = std::make_shared<ChestStatus>();
    chest->ID_Chest = chestId;
    chest->SlotIndex = slotIndex;
    // The chest has to be in its slot before RevealStartAtSlot, which looks it up there.
    Record()->OwnChestList[size_t(slotIndex)] = chest;
    // One chest of this kind has arrived, so one entry is struck off; others of the same kind
    // stay. The loop ends right after the removal, as it can't go on over a map that has just
    // changed.
    for (auto [place, carried] : Record()->ChestsUnderWay)
        if (carried == chestId) {
            Record()->ChestsUnderWay.Remove(place);
            break;
        }
    // Started before OnChestAcquired is raised, so its listeners find the finish time already set.
    RevealStartAtSlot(slotIndex);
    Log::Info("[상자획득] slotIndex={0}, chestID={1}!", slotIndex, chestId);
    OnChestAcquired(chest);
    GlobalEventManager::AddEventCount(E_GlobalEventType::GetTreasureBox, 1, 0);
    ReserveSave();
    return true;
}

// The listed time is divided by the game speed: 600 seconds at speed 2 become 300. A chest without
// a row needs no time at all.
static float RevealSeconds(const ChestStatus& chest) {
    auto* row = ChestData::Get(chest.ID_Chest);
    return row ? float(row->RevealTimeSec) / TimeManager::GameSpeed() : 0;
}
void ChestManager::RevealStartAtSlot(int32_t slotIndex) {
    auto chest = GetFilled(slotIndex, "RevealStart");
    if (!chest) return;
    float seconds = RevealSeconds(*chest);
    if (!OnBoardingManager::FirstChestAcquired()) { // the first one ever opens while the player looks on
        seconds = ConfigData::GetFloat(ConfigData::FirstChest_OpenTimeSec);
        OnBoardingManager::SetFirstChestAcquired(true);
    }
    // Start and finish are set together, because SecondsToReveal later shifts the finish by as
    // much as the start moves.
    chest->RevealStartTimeTick = Moment::Now();
    chest->RevealFinishTimeTick = chest->RevealStartTimeTick + Moment::Ticks(seconds);
    OnRevealStarted(chest);
    ReserveSave();
}

// More than a query: Moment::Since may move the stored start, and the finish then moves by the
// same distance. A start that goes from 100 to 80 takes a finish of 400 to 380, so the length
// stays 300. The sum is saturated, so extreme values in the record don't overflow.
float ChestManager::SecondsToReveal(ChestStatus& chest) {
    int64_t start = std::max<int64_t>(chest.RevealStartTimeTick, 0);
    Moment::Since(chest.RevealStartTimeTick); // moved, it takes its end along
    chest.RevealFinishTimeTick = AddSaturated(chest.RevealFinishTimeTick, chest.RevealStartTimeTick - start);
    return float(double(Moment::Until(chest.RevealFinishTimeTick, Moment::Ticks(RevealSeconds(chest)))) / Time::TicksPerSecond);
}
// A chest that is already complete can pass through again and raise the event once more, so
// listeners have to bear repeats. After ForceRevealAllChest the result can be false for a complete
// chest whose time hasn't run out.
bool ChestManager::TryRevealCompleteChest_AtSlot(int32_t slotIndex) {
    auto chest = GetFilled(slotIndex, "TryRevealComplete");
    if (!chest || SecondsToReveal(*chest) > 0) return false;
    chest->State = E_ChestOpenState::RevealComplete;
    OnRevealCompleted(chest);
    ReserveSave();
    return true;
}
void ChestManager::TryRevealCompleteChest_AllSlot() {
    // Empty slots are left out because GetFilled would write an error line for each.
    for (size_t slot = 0; slot < OwnChestList().size(); ++slot)
        if (OwnChestList()[slot]) TryRevealCompleteChest_AtSlot(int32_t(slot));
}

void ChestManager::ForceRevealAllChest() {
    // Sets the state and leaves the times alone. Collecting a reward asks for the state, so such a
    // chest can be opened at once.
    for (auto chest : OwnChestList())
        if (chest) {
            chest->State = E_ChestOpenState::RevealComplete;
            OnRevealCompleted(chest);
        }
    ReserveSave();
}

// ---- Rewards

bool ChestManager::TryGetReward_RevealedChest_AtSlot(int32_t slotIndex) {
    auto chest = GetFilled(slotIndex, "TryGetReward");
    // The state is tested before anything is given, and the opening is counted after the reward
    // has gone through.
    if (!chest || chest->State != E_ChestOpenState::RevealComplete || !GetChestRewardAndRemove_AtSlot(slotIndex)) return false;
    GlobalEventManager::AddEventCount(E_GlobalEventType::OpenTreasureBox, 1, 0);
    return true;
}
bool ChestManager::GetChestRewardAndRemove_AtSlot(int32_t slotIndex) {
    auto chest = GetFilled(slotIndex, "GetChestReward");
    // The slot is emptied only after the reward was given, so a chest whose reward can't be found
    // isn't lost. The local pointer keeps the chest alive for the event after the slot has let go
    // of it.
    if (!chest || !GetChestReward(chest->ID_Chest)) return false;
    Record()->OwnChestList[size_t(slotIndex)] = nullptr;
    OnChestOpened(chest);
    ReserveSave();
    return true;
}

bool ChestManager::GetChestReward(int32_t chestId) {
    auto* chest = ChestData::Get(chestId);
    auto* rows = chest ? RewardGroupData::Get(chest->RewardGroupId) : nullptr;
    if (!rows) return false;
    // New players get one of the weapons that are given to them, and nothing else, while there are any.
    const bool isGiven = WeaponDraws::IsNextGiven() && rows->front()->RewardType_Enum == E_ItemType::Weapon_Rarity;
    const auto cards = isGiven ? std::vector{WeaponDraws::AcquireRandomWeapon_Smithy(rows->front()->RewardParam)}
                               : RewardGroupData::CalculateRewards(chest->RewardGroupId);
    // The rewards are given before they are shown, so they arrive even when there is no reward
    // view.
    CurrencyHelper::GiveRewards(cards);
    ShowRewards(chestId, cards);
    return true;
}

void ChestManager::ShowRewards(int32_t chestId, const std::vector<ItemFormFillInfo>& cards) {
    if (ViewManager::GetView<ChestRewardView>()) ViewManager::ShowView<ChestRewardView>(nullptr, {chestId, cards});
}

// ---- Places in the world

static int64_t RespawnTicks(int32_t spawnerId) {
    // The cooldown is divided by the game speed and gets one second on top: 60 seconds at speed 2
    // make 31. A negative cooldown counts as 0, and so does a missing row, which leaves one
    // second.
    auto* row = DataBase::Get<ChestSpawnerData>(spawnerId);
    return Moment::Ticks(float(row ? std::max(row->RespawnCoolTimeSec, 0) : 0) / TimeManager::GameSpeed() + 1);
}
float ChestManager::SecondsToRespawn(int32_t spawnerId) {
    auto spawner = Record() ? Record()->ChestSpawnerStatusList.Get(spawnerId) : nullptr;
    return spawner ? float(double(Moment::Until(spawner->RespawnFinishTimeTick, RespawnTicks(spawnerId))) / Time::TicksPerSecond) : 0;
}

std::shared_ptr<ChestSpawnerStatus> ChestManager::GetSpawnerStatus(int32_t spawnerId) {
    if (!Record() || !DataBase::Get<ChestSpawnerData>(spawnerId)) return nullptr;
    // The index operator adds an empty entry for a new spawner, which is then filled through the
    // reference. The row test above keeps unknown ids out of the record.
    auto& spawner = Record()->ChestSpawnerStatusList[spawnerId];
    if (!spawner) {
        spawner = std::make_shared<ChestSpawnerStatus>();
        // A new spawner starts with a chest, looked up from index 0, and has no cooldown to wait
        // for first.
        spawner->SpawnedChestID = ChestSpawnerData::GetNextChestID(spawnerId, 0, spawner->NextChestIndex);
    }
    return spawner;
}

bool ChestManager::TryRespawnChest(int32_t spawnerId) {
    auto spawner = Record() ? Record()->ChestSpawnerStatusList.Get(spawnerId) : nullptr;
    if (!spawner) Log::Error(Format("[ChestManager.TryRespawnChest] status 를 찾을 수 없습니다! :key ={0}", spawnerId));
    // Refuses while a chest is still lying there or the cooldown is running.
    if (!spawner || spawner->IsChestSpawned() || SecondsToRespawn(spawnerId) > 0) return false;
    spawner->SpawnedChestID = ChestSpawnerData::GetNextChestID(spawnerId, spawner->NextChestIndex, spawner->NextChestIndex);
    // Starts another cooldown, so that a spawner without a chest to offer isn't searched again
    // right away.
    if (!spawner->IsChestSpawned()) spawner->RespawnFinishTimeTick = Moment::Now() + RespawnTicks(spawnerId); // none is listed
    ReserveSave();
    return spawner->IsChestSpawned();
}

bool ChestManager::TryPickUpChest(int32_t spawnerId) {
    auto spawner = Record() ? Record()->ChestSpawnerStatusList.Get(spawnerId) : nullptr;
    if (!spawner) Log::Error(Format("[ChestManager.TryPickUpChest] status 를 찾을 수 없습니다! :key ={0}", spawnerId));
    if (!spawner || !spawner->IsChestSpawned()) return false;
    // The key is the first free one from the spawner's id upwards: with 5 and 6 taken, spawner 5
    // gets 7. It therefore doesn't tell for certain where a chest came from, and AcquireChest
    // looks for the chest id instead.
    int32_t chest = std::exchange(spawner->SpawnedChestID, -1), key = spawnerId;
    while (Record()->ChestsUnderWay.Contains(key)) ++key;                       // an earlier one lies somewhere on the way
    if (DataBase::Get<ChestData>(chest)) Record()->ChestsUnderWay[key] = chest; // else nobody has seen it
    // The cooldown runs from the pick-up, whether or not the chest ever reaches a slot.
    spawner->RespawnFinishTimeTick = Moment::Now() + RespawnTicks(spawnerId);
    ReserveSave();
    return true;
}

std::vector<int32_t> ChestManager::ChestsUnderWay() {
    std::vector<int32_t> chests;
    if (Record())
        for (auto& [place, chest] : Record()->ChestsUnderWay) chests.push_back(chest);
    return chests;
}

void ChestManager::ForceSpawnChest(int32_t spawnerId) {
    auto spawner = Record() ? Record()->ChestSpawnerStatusList.Get(spawnerId) : nullptr;
    if (!spawner || spawner->IsChestSpawned()) return;
    // Clears the cooldown so that TryRespawnChest doesn't refuse. The event follows only if a
    // chest really appeared.
    spawner->RespawnFinishTimeTick = 0;
    if (TryRespawnChest(spawnerId)) OnChestForced(spawnerId);
}

void ChestManager::SpawnChestByQuest(int32_t questGroupId) {
    // Runs for each quest group that is received; a group without a current quest, or with another
    // onboarding step, puts out no chest.
    auto* quest = QuestManager::CurrentQuest(questGroupId);
    if (quest && quest->StartOnboarding == "PickUpChest2") ForceSpawnChest(STAGE2_CHEST_SPAWNER_ID);
}

} // namespace Vantrel
