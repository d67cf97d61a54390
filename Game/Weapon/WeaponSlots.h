#pragma once
#include "Engine/Core/PerRun.h"
#include "Game/Types/StatModification.h"
#include "Game/Weapon/Arsenal.h"
#include <array>

namespace Vantrel {

// The six slots in which weapons fight: slot 0 is the hero's hand, the others fly. A weapon is in one slot at most, an occupied slot is
// open, an equipped weapon is owned.
class WeaponSlots : public WithRecord<SaveData_Weapon> {
public:
    static constexpr int32_t WEAPON_MAIN_SLOT = 0, WEAPON_SLOT_COUNT_MIN = 1, WEAPON_SLOT_COUNT_MAX = 6;
    static constexpr float MILLI_FACTOR = 1000; // from a bonus to what the hero's stats count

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
    static bool CheckWeaponEquipped(int32_t uniqueId) { return IsEquipped(uniqueId); }
    static bool CheckWeaponEquipped(int32_t uniqueId, int32_t& slotIndex) { return (slotIndex = GetEquipSlotIndex(uniqueId)) >= 0; }
    static bool CheckWeaponEquipped(int32_t uniqueId, int32_t& slotIndex, OwnedWeapon& weapon);
    static bool IsMainWeapon(int32_t uniqueId) { return GetEquipSlotIndex(uniqueId) == WEAPON_MAIN_SLOT; }
    static bool IsMainSlot(int32_t slotIndex) { return slotIndex == WEAPON_MAIN_SLOT; }
    static bool IsEquippedSlot(int32_t slotIndex) { return GetWeaponStatusAtSlotIndex(slotIndex) != nullptr; }
    static bool IsEquippedMainSlot() { return IsEquippedSlot(WEAPON_MAIN_SLOT); }

    static bool EquipWeapon(int32_t uniqueId, int32_t slotIndex);
    static bool EquipMainWeapon(int32_t uniqueId);
    static bool EquipSubWeapon(int32_t uniqueId, int32_t slotIndex);
    static void UnequipWeapon(int32_t slotIndex, bool isSendChange = true); // unless OnChangeEquipWeapon follows anyway
    static void UnEquipMainWeapon(bool isSendChange = true) { UnequipWeapon(WEAPON_MAIN_SLOT, isSendChange); }
    static void UnequipSubWeapon(int32_t uniqueId, bool isSendChange = true) { UnequipWeapon(GetEquipSlotIndex(uniqueId), isSendChange); }
    static void UnequipSubWeaponAtSlot(int32_t slotIndex, bool isSendChange = true) { UnequipWeapon(slotIndex, isSendChange); }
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

    // ---- What equipped weapons add to the hero beside their own damage
    static std::vector<StatModification> GetStatModifications();
    static void RegistWeaponBonusOption(const WeaponStatus& weapon, std::vector<StatModification>& modifications);
    static void RegistWeaponLevelBonus(const WeaponStatus& weapon, std::vector<StatModification>& modifications);
    static EStat GetBonusStatType(E_BonusOption option) { return Vantrel::GetBonusStatType(option); }

    // ---- How the hero holds them: states of its animator
    static int32_t GetIdleAnimHash_ByWeaponCategory(E_WeaponCategory category);
    static int32_t GetIdleAnimHash_ByEquipingWeapon();
    static int32_t GetMoveOverrideAnimHash_ByWeaponCategory(E_WeaponCategory category);

    static inline RunEvent<> OnChangeEquipWeapon;      // after the four below
    static inline RunEvent<> OnChangeEquipWeaponLevel; // of an equipped weapon
    static inline RunEvent<const OwnedWeapon&> OnEquipMainWeapon, OnUnequipMainWeapon;
    static inline RunEvent<int32_t, const OwnedWeapon&> OnEquipSubWeapon, OnUnequipSubWeapon; // with the slot
    static inline RunEvent<int32_t> OnChangeMaxSlotCount;

    // For the developer's console
    static void CheatOpenSlotCount(int32_t slotCount);

private:
    static void EquipAt(int32_t uniqueId, int32_t slotIndex);
};

} // namespace Vantrel
