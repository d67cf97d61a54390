/*
 * Merges, levels, downgrades and sells weapons, and works out what levels cost. Raising a level
 * pays the cost rows of the current level, and TakeLevels gives them back, which merging also uses
 * for its two materials. Weapons are looked up and removed through Arsenal, goods move through
 * Purse, and WeaponSlots is told when an equipped weapon changes level. Refunds handed to callers
 * are already paid out and serve as a report. Where a method takes isSortDPSList, passing false
 * leaves updating the sorted list to the caller.
 */
#include "Game/Weapon/WeaponForge.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Game/Battle/TotalPowerManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/SaveData/SaveData_Weapon.h"
#include "Game/Statics/BalancingData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/Types/Gain.h"
#include "Game/UserCurrency/Purse.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponSlots.h"
#include <algorithm>

namespace Vantrel {

static void AddTo(WeaponForge::Refunds& sum, const WeaponForge::Refunds& refunds) {
    // Sums stop at the limit of the type instead of wrapping round, as totals over many weapons
    // can grow large.
    for (auto& [type, amount] : refunds) sum[type] = AddSaturated(sum[type], amount);
}

static void PayBack(const WeaponForge::Refunds& refunds, const Gain& gain = {}) {
    for (auto& [type, amount] : refunds) Purse::AddStackableItem(type, amount, gain);
}
static WeaponForge::Refunds TakeLevels(WeaponStatus& weapon, const Gain& gain) {
    // The costs depend on the level, so they are read before it is set back to 1. They are paid
    // here as well as returned; a caller must not pay them again.
    auto refunds = WeaponForge::GetRequireTotalLevelCosts(weapon.Level);
    weapon.SetLevel(1);
    PayBack(refunds, gain);
    if (WeaponSlots::IsEquipped(weapon.UniqueId)) WeaponSlots::OnChangeEquipWeaponLevel();
    Arsenal::ReserveSave();
    GlobalEventManager::AddEventCount(E_GlobalEventType::Weapon_DownGrade, 1, 0);
    return refunds;
}

// ---- Merging

bool WeaponForge::TryMergeWeapons(int32_t baseId, int32_t materialId1, int32_t materialId2, int32_t& newUniqueId, Refunds& refunds,
                                  bool isSortDPSList) {
    // Both results are reset first, so a refused merge leaves -1 and no refunds.
    newUniqueId = -1;
    refunds.Clear();
    int32_t slot = -1; // the new weapon takes the foremost place of the three
    for (auto [id, role] : {std::pair{baseId, "Base무기"}, {materialId1, "재료무기1"}, {materialId2, "재료무기2"}}) {
        if (!Arsenal::GetWeaponStatus(id)) {
            Log::Error(Format("[TryMergeWeapons] 존재하지 않는 무기를 재료로 소모하려 합니다.({0}) : id={1}", role, id));
            return false;
        }
        int32_t own = WeaponSlots::GetEquipSlotIndex(id);
        // Worn places are looked up while all three weapons still exist. With places 3, none and 1
        // the new weapon goes to 1; if none is worn, slot stays -1 and nothing is equipped.
        if (own >= 0 && (slot < 0 || own < slot)) slot = own;
    }
    // This handle is kept beyond the deletion below, because the new weapon takes its level from
    // it.
    auto base = Arsenal::GetWeaponStatus(baseId);
    auto* row = Arsenal::GetWeaponData(baseId);
    auto* next = row ? DataBase::Get<WeaponData>(row->NextTierID) : nullptr;
    // A weapon without a next tier cannot merge, and the same id given twice would use one weapon
    // for two. That the three are of one kind is for the caller to see to. Up to here nothing has
    // been changed, so returning is still free of consequences.
    if (!next || baseId == materialId1 || baseId == materialId2 || materialId1 == materialId2) {
        Log::Error(Format("[TryMergeWeapons] These do not merge: {0}, {1}, {2}", baseId, materialId1, materialId2));
        return false;
    }

    Hold hush = TotalPowerManager::Hush(); // without the three he is weaker for a moment, and what it brought is told once it was seen
    Arsenal::TryDeleteWeapon(baseId, false);
    // The materials' level costs come back, while the base's level lives on in the new weapon and
    // is not refunded. This must happen before the materials are deleted, as TakeLevels works on
    // their status.
    for (int32_t id : {materialId1, materialId2}) AddTo(refunds, TakeLevels(*Arsenal::GetWeaponStatus(id), {.isSilent = true}));
    Arsenal::TryDeleteWeapon(materialId1, false);
    Arsenal::TryDeleteWeapon(materialId2, false);

    newUniqueId = Arsenal::AcquireWeapon(next->id, {.isRandomDPS = false});
    Arsenal::GetWeaponStatus(newUniqueId)->SetLevel(base->Level);
    if (slot >= 0) WeaponSlots::EquipWeapon(newUniqueId, slot);
    // Counted twice on purpose of lookup: under 0 for all merges and under the new weapon's
    // rarity.
    GlobalEventManager::AddEventCount(E_GlobalEventType::Weapon_Merge, 1, 0);
    GlobalEventManager::AddEventCount(E_GlobalEventType::Weapon_Merge, 1, next->Rarity);
    if (isSortDPSList) Arsenal::UpdateDPSSortList();
    return true;
}

static bool IsFree(const OwnedWeapon& weapon) { return !weapon->IsLock; }
static bool CanMerge(const std::vector<OwnedWeapon>& group) {
    // Locked weapons do not count: four of a kind with two locked cannot merge. The count is
    // tested first, which also makes sure that front has a weapon to return.
    return std::ranges::count_if(group, IsFree) >= 3 && group.front()->Rarity < WeaponForge::MAX_RARITY;
}

bool WeaponForge::IsMergeAble() {
    for (auto& [weaponId, group] : Arsenal::OwnList_WeaponID())
        if (CanMerge(group)) return true;
    return false;
}
bool WeaponForge::IsMergeAble(int32_t weaponId) {
    auto* group = Arsenal::OwnList_WeaponID().Find(weaponId);
    return group && CanMerge(*group);
}

OrderedMap<int32_t, std::vector<OwnedWeapon>> WeaponForge::GetMergeTargetWeapons_DPSSorted() {
    OrderedMap<int32_t, std::vector<OwnedWeapon>> targets;
    for (auto& [weaponId, group] : Arsenal::OwnList_WeaponID())
        if (CanMerge(group)) {
            // Works on copies, so sorting leaves the order of the owned lists alone.
            std::ranges::copy_if(group, std::back_inserter(targets[weaponId]), IsFree);
            std::ranges::stable_sort(targets[weaponId], std::greater(), [](auto& weapon) { return weapon->DPS(); });
        }
    return targets;
}

bool WeaponForge::TryBatchMerge(std::vector<const WeaponData*>& mergedRows, std::vector<int32_t>& newUniqueIds, Refunds& refunds,
                                bool isSortDPSList) {
    if (!IsMergeAble()) return false;
    // The best weapons of a kind grow, the weakest feed them.
    std::vector<std::array<int32_t, 3>> triples;
    // All triples are settled before the first merge, so weapons made in this call are not merged
    // further in it.
    for (auto& [weaponId, weapons] : GetMergeTargetWeapons_DPSSorted()) {
        size_t count = weapons.size();
        // Bases are taken from the strong end and materials in pairs from the weak end. Of 7
        // weapons, 0 takes 6 and 5, then 1 takes 4 and 3, and 2 is left over. With count / 3
        // rounds the two ends never meet.
        for (size_t i = 0; i < count / 3; ++i)
            triples.push_back({weapons[i]->UniqueId, weapons[count - 1 - 2 * i]->UniqueId, weapons[count - 2 - 2 * i]->UniqueId});
        // One row for each kind, however many triples it gave.
        mergedRows.push_back(DataBase::Get<WeaponData>(weaponId));
    }
    for (auto& [base, material1, material2] : triples) {
        int32_t newUniqueId;
        Refunds own;
        // A refusal ends the batch, but the merges before it stay done and reported.
        if (!TryMergeWeapons(base, material1, material2, newUniqueId, own)) {
            Log::Error(Format("[WeaponManager.BatchMerge] 문제 발생! 재료무기들={0}, {1}, {2}", base, material1, material2));
            return false;
        }
        // The list may already hold weapons from an earlier round; those used up now are dropped,
        // because the sort below looks up each id and needs its weapon to exist.
        std::erase_if(newUniqueIds, [&](int32_t id) { return id == base || id == material1 || id == material2; });
        newUniqueIds.push_back(newUniqueId);
        // Added to what the caller passed in, which is not cleared here.
        AddTo(refunds, own);
    }
    if (isSortDPSList) Arsenal::UpdateDPSSortList();
    GlobalEventManager::AddEventCount(E_GlobalEventType::Weapon_BatchMerge, 1, 0);
    // Highest rarity first, by negating it, then the smaller WeaponId; equal ones keep the order
    // in which they were made.
    std::ranges::stable_sort(newUniqueIds, {}, [](int32_t id) {
        auto weapon = Arsenal::GetWeaponStatus(id);
        return std::pair(-int32_t(weapon->Rarity), weapon->WeaponId);
    });
    return true;
}

// ---- Back into goods

bool WeaponForge::DowngradeWeapon(int32_t uniqueId, Refunds& refunds, bool isSortDPSList) {
    auto weapon = Arsenal::GetWeaponStatus(uniqueId);
    // For an unknown id, refunds is left untouched.
    if (!weapon) return false;
    refunds = TakeLevels(*weapon, {});
    if (isSortDPSList) Arsenal::UpdateDPSSortList();
    return true;
}

void WeaponForge::SellRecycleWeapons(const std::vector<int32_t>& uniqueIds, Refunds& refunds, bool isSortDPSList) {
    refunds.Clear();
    for (int32_t uniqueId : uniqueIds) {
        auto weapon = Arsenal::GetWeaponStatus(uniqueId);
        auto* price = weapon ? BalancingData_Rarity::Get(weapon->Rarity) : nullptr;
        // The price is looked up first, so a weapon without one is not deleted, and one that could
        // not be deleted brings nothing. It follows from the rarity alone; the level does not
        // enter into it.
        if (!price || !Arsenal::TryDeleteWeapon(uniqueId, false)) continue;
        AddTo(refunds, {{price->SellType1_Enum, price->SellAmount1}});
        AddTo(refunds, {{price->SellScrollType_Enum, price->SellScrollAmount}});
    }
    // Paid once for the whole lot, after the sums are complete.
    PayBack(refunds);
    if (isSortDPSList) Arsenal::UpdateDPSSortList();
}

// ---- Levels

bool WeaponForge::CheckEnableUpgradeWeapon(E_Rarity rarity, int32_t level) {
    auto* balancing = BalancingData_Rarity::Get(rarity);
    // A cost row belongs to the step from its level to the next, so at the maximum there is
    // nothing left to buy.
    if (!balancing || level >= balancing->MaxLevel) return false;
    auto* gold = WeaponLevelUpGoldCostData::Get(level);
    auto* scrolls = WeaponLevelUpScrollCostData::Get(level);
    return gold && scrolls && Purse::CheckStackableItemEnough(gold->CostItemType_Enum, gold->RequireAmount) &&
           Purse::CheckStackableItemEnough(scrolls->CostItemType_Enum, scrolls->RequireAmount);
}

// Checks nothing itself and reports true in any case, so CheckEnableUpgradeWeapon has to be asked
// beforehand, as both upgrade methods do.
bool WeaponForge::PurchaseUpgradeWeapon(int32_t level) {
    E_StackableItemType type;
    int64_t gold;
    int32_t scrolls;
    GetRequireGold(level, type, gold);
    Purse::TryPayStackableItem(type, gold);
    GetRequireScroll(level, type, scrolls);
    Purse::TryPayStackableItem(type, scrolls);
    return true;
}

static void LevelUp(WeaponStatus& weapon) {
    // Paid before the level rises, since the price is looked up by the present level.
    WeaponForge::PurchaseUpgradeWeapon(weapon.Level);
    weapon.SetLevel(weapon.Level + 1);
    GlobalEventManager::AddEventCount(E_GlobalEventType::Weapon_LevelUp, 1, 0);
}

static void FinishUpgrade(const WeaponStatus& weapon) {
    // Keeps the highest level any upgrade has reached; levelling a weaker weapon does not lower
    // it.
    if (GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Weapon_Level_Reached, 0) < weapon.Level)
        GlobalEventManager::SetEventCount(E_GlobalEventType::Weapon_Level_Reached, weapon.Level, 0);
    // These steps are kept apart from LevelUp so that they run once, even when many levels are
    // bought together.
    if (WeaponSlots::IsEquipped(weapon.UniqueId)) WeaponSlots::OnChangeEquipWeaponLevel();
    Arsenal::UpdateDPSSortList();
    Arsenal::ReserveSave();
}

bool WeaponForge::TryUpgradeWeapon(int32_t uniqueId) {
    auto weapon = Arsenal::GetWeaponStatus(uniqueId);
    if (!weapon) Log::Error("업그레이드할 무기가 없습니다!");
    if (!weapon || !CheckEnableUpgradeWeapon(weapon->Rarity, weapon->Level)) return false;
    LevelUp(*weapon);
    FinishUpgrade(*weapon);
    return true;
}

bool WeaponForge::TryUpgradeMaxWeapon(int32_t uniqueId) {
    auto weapon = Arsenal::GetWeaponStatus(uniqueId);
    if (!weapon) Log::Error("업그레이드할 무기가 없습니다!");
    // If not even one level can be bought, nothing is finished or saved. Afterwards the loop asks
    // again before each level, because every purchase shrinks the purse: level 5 with goods for
    // three steps ends at 8.
    if (!weapon || !CheckEnableUpgradeWeapon(weapon->Rarity, weapon->Level)) return false;
    while (CheckEnableUpgradeWeapon(weapon->Rarity, weapon->Level)) LevelUp(*weapon);
    FinishUpgrade(*weapon);
    return true;
}

bool WeaponForge::IsUpgradable() {
    if (!OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenWeaponLevelUp)) return false;
    // Only worn weapons are looked at, and one that can be upgraded is enough. Ids without a
    // weapon are passed over.
    for (auto& [slot, uniqueId] : WeaponSlots::EquipWeaponList())
        if (auto weapon = Arsenal::GetWeaponStatus(uniqueId); weapon && CheckEnableUpgradeWeapon(weapon->Rarity, weapon->Level))
            return true;
    return false;
}

void WeaponForge::CheatChangeWeaponLevel(int32_t uniqueId, int32_t level) {
    auto weapon = Arsenal::GetWeaponStatus(uniqueId);
    if (!weapon) return;
    // Takes the level as given, without payment or event counts.
    weapon->SetLevel(level);
    Arsenal::UpdateDPSSortList();
    Arsenal::ReserveSave();
}

// ---- What levels cost. A damaged save may hold any level: no sum goes beyond the last one that can be bought.

static int32_t LastCostLevel() { return DataBase::GetCount<WeaponLevelUpScrollCostData>(); }

void WeaponForge::GetRequireGold(int32_t level, E_StackableItemType& type, int64_t& amount) {
    auto* cost = WeaponLevelUpGoldCostData::Get(level);
    // Both results are set even without a cost row, so callers may pass uninitialised variables;
    // the amount is then 0.
    type = cost ? cost->CostItemType_Enum : E_StackableItemType::Stackable_Gold;
    amount = cost ? cost->RequireAmount : 0;
}
void WeaponForge::GetRequireScroll(int32_t level, E_StackableItemType& type, int32_t& amount) {
    auto* cost = WeaponLevelUpScrollCostData::Get(level);
    type = cost ? cost->CostItemType_Enum : E_StackableItemType::Stackable_Gold;
    amount = cost ? cost->RequireAmount : 0;
}

void WeaponForge::GetRequireGoldRange(int32_t from, int32_t to, E_StackableItemType& type, int64_t& amount) {
    type = E_StackableItemType::Stackable_Gold;
    amount = 0;
    // The target level is not included: from 1 to 4 sums the rows of 1, 2 and 3. A start below 1
    // is raised to 1, and the loop ends at LastCostLevel, however high the target is.
    for (int32_t level = std::max(from, 1); level < to && level <= LastCostLevel(); ++level) {
        int64_t step;
        GetRequireGold(level, type, step);
        amount = AddSaturated(amount, step);
    }
}

int64_t WeaponForge::GetRequireTotalGold(int32_t level) {
    E_StackableItemType type;
    int64_t amount;
    // The sum from level 1, so level 1 itself costs 0.
    GetRequireGoldRange(1, level, type, amount);
    return amount;
}

WeaponForge::Refunds WeaponForge::GetRequireScrollRange(int32_t from, int32_t to) {
    Refunds costs;
    for (int32_t level = std::max(from, 1); level < to && level <= LastCostLevel(); ++level) {
        E_StackableItemType type;
        int32_t amount;
        GetRequireScroll(level, type, amount);
        // Summed by type, as scroll rows may name different goods.
        costs[type] += amount;
    }
    return costs;
}

WeaponForge::Refunds WeaponForge::GetRequireLevelCostRange(int32_t from, int32_t to) {
    Refunds costs = GetRequireScrollRange(from, to);
    E_StackableItemType type;
    int64_t gold;
    GetRequireGoldRange(from, to, type, gold);
    // Zero gold adds no entry, so an empty range gives an empty result, which
    // ExchangeWeaponLevelFx relies on. The gold is set, not added, which counts on the scrolls
    // being of another type.
    if (gold > 0) costs[type] = gold;
    return costs;
}

} // namespace Vantrel
