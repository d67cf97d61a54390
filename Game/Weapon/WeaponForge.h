#pragma once
#include "Game/Types/StackableItemType.h"
#include "Game/Weapon/Arsenal.h"

namespace Vantrel {

// What is done to weapons: they get levels, merge, and turn back into goods.
class WeaponForge {
public:
    static constexpr E_Rarity MAX_RARITY = E_Rarity::Exotic; // does not merge further

    using Refunds = OrderedMap<E_StackableItemType, int64_t>; // goods that come back

    // ---- Merging: three of a kind become one of the next tier, with the level of the first. The others' levels are paid back.
    static bool TryMergeWeapons(int32_t baseId, int32_t materialId1, int32_t materialId2, int32_t& newUniqueId, Refunds& refunds,
                                bool isSortDPSList = true);
    static bool IsMergeAble();
    static bool IsMergeAble(int32_t weaponId); // three of them or more; what the player has locked counts for none
    static OrderedMap<int32_t, std::vector<OwnedWeapon>> GetMergeTargetWeapons_DPSSorted(); // what can be merged, by weapon id
    // All threes at once; adds to what its caller has gathered. The new ones are not merged again.
    static bool TryBatchMerge(std::vector<const WeaponData*>& mergedRows, std::vector<int32_t>& newUniqueIds, Refunds& refunds,
                              bool isSortDPSList = true);

    // ---- Back into goods
    static bool DowngradeWeapon(int32_t uniqueId, Refunds& refunds, bool isSortDPSList = true); // to level 1
    static void SellRecycleWeapons(const std::vector<int32_t>& uniqueIds, Refunds& refunds, bool isSortDPSList = true);

    // ---- Levels
    static bool CheckEnableUpgradeWeapon(E_Rarity rarity, int32_t level); // the next one can be bought now
    static bool TryUpgradeWeapon(int32_t uniqueId);
    static bool TryUpgradeMaxWeapon(int32_t uniqueId); // as many as can be paid; false when there was none
    static bool PurchaseUpgradeWeapon(int32_t level);  // pays for the step from it
    static bool IsUpgradable();                        // an equipped weapon, for the red dot
    static void GetRequireGold(int32_t level, E_StackableItemType& type, int64_t& amount);
    static void GetRequireScroll(int32_t level, E_StackableItemType& type, int32_t& amount);
    static void GetRequireGoldRange(int32_t from, int32_t to, E_StackableItemType& type, int64_t& amount); // without the step from `to`
    static int64_t GetRequireTotalGold(int32_t level);
    static Refunds GetRequireScrollRange(int32_t from, int32_t to);
    static Refunds GetRequireLevelCostRange(int32_t from, int32_t to);
    static Refunds GetRequireTotalLevelCosts(int32_t level) { return GetRequireLevelCostRange(1, level); }

    // For the developer's console
    static void CheatChangeWeaponLevel(int32_t uniqueId, int32_t level);
};

} // namespace Vantrel
