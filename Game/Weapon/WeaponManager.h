#pragma once
#include "Engine/Core/Event.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/Types/ItemFormFillInfo.h"
#include "Game/Types/StatModification.h"
#include "Game/Types/WeaponStatus.h"
#include <array>
#include <functional>
#include <memory>
#include <vector>

namespace Quorvel::Statics {
struct WeaponData;
}
namespace Vantrel {

class SaveData_Weapon;

using OwnedWeapon = std::shared_ptr<WeaponStatus>;

// All weapons that the player owns, and the six slots in which they fight: slot 0 is the hero's hand, the others fly.
// A weapon is named by its unique id. A weapon is in one slot at most, an occupied slot is open, an equipped weapon is owned.
// Without a save record there are no weapons, and nothing changes.
class WeaponManager {
public:
    static constexpr int32_t WEAPON_MAIN_SLOT = 0, WEAPON_SLOT_COUNT_MIN = 1, WEAPON_SLOT_COUNT_MAX = 6;
    static constexpr E_Rarity MAX_RARITY = E_Rarity::Exotic; // does not merge further

    using Refunds = OrderedMap<E_StackableItemType, int64_t>; // goods that come back

    static bool Init();
    static void Release();
    static bool IsInit() { return _isInit; }
    static void ReserveSave();
    static void ReserveLoosySave();

    // ---- What is owned
    static const OrderedMap<int32_t, OwnedWeapon>& OwnList();
    static const OrderedMap<int32_t, std::vector<OwnedWeapon>>& OwnList_WeaponID() { return _byWeaponId; }
    static const std::vector<OwnedWeapon>& OwnList_DPSSort() { return _byDps; } // the strongest first
    static OwnedWeapon GetWeaponStatus(int32_t uniqueId);                       // none when it is not owned
    static const WeaponData* GetWeaponData(int32_t uniqueId);
    static void UpdateDPSSortList(); // after every change that may move a weapon; marks the recommended ones too
    static bool HasNewWeapon();
    static void HideAllRedDot();
    static bool CheckFirstAcquiredWeapon_AndRegist(int32_t weaponId); // true once for each kind of weapon
    static void LockWeapon(int32_t uniqueId, bool isLock);
    static void ShowDetailView(int32_t uniqueId, std::function<void()> onClose);

    // ---- The slots
    static const OrderedMap<int32_t, int32_t>& EquipWeaponList(); // slot to unique id
    static int32_t UnlockedSlotCount();
    static void SetUnlockedSlotCount(int32_t count);
    static int32_t MaxWeaponSlotCount() { return WEAPON_SLOT_COUNT_MAX; }
    static bool IsEquippingAllSlot();
    static int32_t EquippedSubWeaponCount();
    static int32_t EquippedWeaponCount();
    static OwnedWeapon GetWeaponStatusAtSlotIndex(int32_t slotIndex);
    static OwnedWeapon GetEquipingMainWeaponStatus() { return GetWeaponStatusAtSlotIndex(WEAPON_MAIN_SLOT); }
    static const WeaponData* GetEquipingMainWeaponData();
    static std::vector<OwnedWeapon> GetEquipingSubWeaponStatuses();
    static std::array<int32_t, WEAPON_SLOT_COUNT_MAX> GetEquipWeaponIds(); // weapon ids by slot, 0 for an empty one
    static int32_t GetEquipSlotIndex(int32_t uniqueId);                    // -1 when it is in none
    static bool IsEquipped(int32_t uniqueId) { return GetEquipSlotIndex(uniqueId) >= 0; }
    static bool IsMainWeapon(int32_t uniqueId) { return GetEquipSlotIndex(uniqueId) == WEAPON_MAIN_SLOT; }
    static bool IsMainSlot(int32_t slotIndex) { return slotIndex == WEAPON_MAIN_SLOT; }
    static bool IsEquippedSlot(int32_t slotIndex) { return GetWeaponStatusAtSlotIndex(slotIndex) != nullptr; }
    static bool IsEquippedMainSlot() { return IsEquippedSlot(WEAPON_MAIN_SLOT); }

    static bool EquipWeapon(int32_t uniqueId, int32_t slotIndex);
    static bool EquipMainWeapon(int32_t uniqueId);
    static bool EquipSubWeapon(int32_t uniqueId, int32_t slotIndex);
    static void UnequipWeapon(int32_t slotIndex) { UnequipSlot(slotIndex, true); }
    static bool TryFindEmptyIndex(int32_t& slotIndex);
    static void EquipBestWeapons();                                                         // the recommended ones
    static bool IsRecommend_EquipOptimized();                                               // other weapons would do better
    static bool CheckWeaponIsBetterThanEquipping(int32_t uniqueId, bool isPureDPS = false); // pure: as if all were of level 1
    static bool CheckWeaponIsBetterThanEquipping(const WeaponStatus& weapon, bool isPureDPS = false);
    static void SwapWeaponLevel(int32_t slotIndex, int32_t uniqueId); // puts it there, and the two trade their levels

    // A further slot: one at a time, when its quest is done or the player's level is high enough.
    static bool IsUnlockSlot(int32_t slotIndex) { return slotIndex < UnlockedSlotCount(); }
    static bool IsNextPurchaseTargetSlot(int32_t slotIndex) { return slotIndex == UnlockedSlotCount(); }
    static bool IsPurchasableSlot(int32_t slotIndex);
    static bool IsConditionLockSlot(int32_t slotIndex);
    static bool IsWaitingForLevel(int32_t slotIndex); // the next one to buy, were it not for the player's level
    static bool TryPurchaseSubWeaponSlot();           // pays; the condition is its caller's

    // ---- Coming and going
    static int32_t AcquireWeapon(int32_t weaponID, const NewWeapon& has); // its unique id; 0 when there is no such weapon
    static int32_t AcquireWeapon(int32_t weaponID, bool isRandomDPS = true, bool isBonusOptions = true, int64_t fixedDPSAdd = 0,
                                 bool isSortDPSList = true) {
        return AcquireWeapon(weaponID, {isRandomDPS, isBonusOptions, fixedDPSAdd, isSortDPSList});
    }
    static std::vector<BonusOption> GetBonusOptions(int32_t count);
    static bool TryDeleteWeapon(int32_t uniqueId, bool isSortDPSList = true);

    // Draws by the odds of a rate group, or of a given rarity. A drawn weapon is the player's already; goods are only named.
    static ItemFormFillInfo AcquireRandomWeapon_Smithy(int32_t rateGroupId);
    static ItemFormFillInfo AcquireRandomWeaponByRate_Smithy(E_Rarity rarity);
    static ItemFormFillInfo AcquireRandomWeapon_InApp(int32_t rateGroupId, bool isEnableForce);
    static ItemFormFillInfo AcquireRandomWeaponByRate_InApp(E_Rarity rarity, bool isEnableForce);
    static const OrderedMap<E_Rarity, int32_t>& GachaCount_PerRarity();
    static int32_t GetGachaCount(E_Rarity rarity) { return GachaCount_PerRarity().Get(rarity); }

    // ---- Merging: three of a kind become one of the next tier, with the level of the first. The others' levels are paid back.
    static bool TryMergeWeapons(int32_t baseId, int32_t materialId1, int32_t materialId2, int32_t& newUniqueId, Refunds& refunds,
                                bool isSortDPSList = true);
    static bool IsMergeAble();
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
    static bool IsUpgradable();                        // an equipped weapon, for the red dot
    static void GetRequireGold(int32_t level, E_StackableItemType& type, int64_t& amount);
    static void GetRequireScroll(int32_t level, E_StackableItemType& type, int32_t& amount);
    static void GetRequireGoldRange(int32_t from, int32_t to, E_StackableItemType& type, int64_t& amount); // without the step from `to`
    static Refunds GetRequireScrollRange(int32_t from, int32_t to);
    static Refunds GetRequireLevelCostRange(int32_t from, int32_t to);
    static Refunds GetRequireTotalLevelCosts(int32_t level) { return GetRequireLevelCostRange(1, level); }

    // ---- What equipped weapons add to the hero beside their own damage
    static std::vector<StatModification> GetStatModifications();
    static void RegistWeaponBonusOption(const WeaponStatus& weapon, std::vector<StatModification>& modifications);
    static void RegistWeaponLevelBonus(const WeaponStatus& weapon, std::vector<StatModification>& modifications);

    // ---- How the hero holds them: states of its animator
    static int32_t GetIdleAnimHash_ByWeaponCategory(E_WeaponCategory category);
    static int32_t GetIdleAnimHash_ByEquipingWeapon();
    static int32_t GetMoveOverrideAnimHash_ByWeaponCategory(E_WeaponCategory category);

    static inline Event<> OnFinishInit;
    static inline Event<const OwnedWeapon&> OnAcquireWeapon, OnDeleteWeapon;
    static inline Event<> OnChangeEquipWeapon;      // after the four below
    static inline Event<> OnChangeEquipWeaponLevel; // of an equipped weapon
    static inline Event<const OwnedWeapon&> OnEquipMainWeapon, OnUnequipMainWeapon;
    static inline Event<int32_t, const OwnedWeapon&> OnEquipSubWeapon, OnUnequipSubWeapon; // with the slot
    static inline Event<int32_t> OnChangeMaxSlotCount;

    // For the developer's console
    static void CheatOpenSlotCount(int32_t slotCount);
    static void CheatDeleteWeapon(int32_t uniqueId) { TryDeleteWeapon(uniqueId); }
    static int32_t CheatRandomWeaponId(E_Rarity rarity); // 0 for NONE
    static void CheatChangeWeaponLevel(int32_t uniqueId, int32_t level);

private:
    static void UnequipSlot(int32_t slotIndex, bool isSendChange);
    static void EquipAt(int32_t uniqueId, int32_t slotIndex);
    static void LevelUp(WeaponStatus& weapon);
    static void FinishUpgrade(const WeaponStatus& weapon);
    static ItemFormFillInfo TakeDrawn(ItemFormFillInfo card);

    static inline std::shared_ptr<SaveData_Weapon> _saveData;
    static inline bool _isInit = false;
    static inline OrderedMap<int32_t, std::vector<OwnedWeapon>> _byWeaponId;
    static inline std::vector<OwnedWeapon> _byDps;
};

} // namespace Vantrel
