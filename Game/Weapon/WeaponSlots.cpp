/*
 * Keeps which weapon is in which slot, as a map from slot to unique id in the save record; the
 * weapons themselves are looked up in Arsenal by that id. Slots change through EquipAt and
 * UnequipWeapon, which keep a weapon in one slot at most. The events of the single slot come
 * first, then OnChangeEquipWeapon. Without a record, reads answer as if nothing were equipped and
 * one slot were open. The choice of the best weapons leans on Arsenal's list sorted by DPS, which
 * has to be refreshed when levels change.
 */
#include "Game/Weapon/WeaponSlots.h"
#include "Engine/Animation/Animator.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/SaveData/SaveData_Weapon.h"
#include "Game/Statics/BalancingData.h"
#include "Game/Statics/QuestData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UserCurrency/PlayerLevel.h"
#include "Game/UserCurrency/Purse.h"
#include "Game/Weapon/Arsenal.h"
#include <algorithm>
#include <ranges>

namespace Vantrel {

const OrderedMap<int32_t, int32_t>& WeaponSlots::EquipWeaponList() {
    // Static because a reference is returned: without a record, callers can still loop over it and
    // look things up.
    static const OrderedMap<int32_t, int32_t> none;
    return Record() ? Record()->Equip_List : none;
}

int32_t WeaponSlots::UnlockedSlotCount() { return Record() ? Record()->UnlockedSlotCount : WEAPON_SLOT_COUNT_MIN; }
void WeaponSlots::SetUnlockedSlotCount(int32_t count) {
    if (!Record()) return;
    // Stored before the event goes out, so a listener that asks UnlockedSlotCount gets the new
    // number.
    Record()->UnlockedSlotCount = count;
    OnChangeMaxSlotCount(count);
    GlobalEventManager::SetEventCount(E_GlobalEventType::UnlockWeaponSlot, count, 0);
    ReserveSave();
}

bool WeaponSlots::IsEquippingAllSlot() { return int32_t(EquipWeaponList().Count()) == UnlockedSlotCount(); }
int32_t WeaponSlots::EquippedSubWeaponCount() {
    // Contains counts as 1 or 0: with slots 0, 2 and 3 taken this is 3 - 1 = 2, and with an empty
    // hand nothing is taken off.
    return int32_t(EquipWeaponList().Count()) - int32_t(EquipWeaponList().Contains(WEAPON_MAIN_SLOT));
}
int32_t WeaponSlots::EquippedWeaponCount() {
    int32_t count = 0;
    // Only entries whose weapon is in the bag count, while IsEquippingAllSlot goes by the bare
    // size of the list.
    for (auto& [slot, uniqueId] : EquipWeaponList()) count += Arsenal::OwnList().Contains(uniqueId);
    return count;
}

OwnedWeapon WeaponSlots::GetWeaponStatusAtSlotIndex(int32_t slotIndex) {
    return Arsenal::GetWeaponStatus(EquipWeaponList().Get(slotIndex));
}
const WeaponData* WeaponSlots::GetEquipingMainWeaponData() { return Arsenal::GetWeaponData(EquipWeaponList().Get(WEAPON_MAIN_SLOT)); }
std::vector<OwnedWeapon> WeaponSlots::GetEquipingSubWeaponStatuses() {
    std::vector<OwnedWeapon> weapons;
    for (auto& [slot, uniqueId] : EquipWeaponList())
        if (auto weapon = slot == WEAPON_MAIN_SLOT ? nullptr : Arsenal::GetWeaponStatus(uniqueId)) weapons.push_back(weapon);
    return weapons;
}
std::array<int32_t, WeaponSlots::WEAPON_SLOT_COUNT_MAX> WeaponSlots::GetEquipWeaponIds() {
    std::array<int32_t, WEAPON_SLOT_COUNT_MAX> ids{};
    for (int32_t slot = 0; slot < WEAPON_SLOT_COUNT_MAX; ++slot)
        if (auto weapon = GetWeaponStatusAtSlotIndex(slot)) ids[size_t(slot)] = weapon->WeaponId;
    return ids;
}
int32_t WeaponSlots::GetEquipSlotIndex(int32_t uniqueId) {
    for (auto& [slot, id] : EquipWeaponList())
        if (id == uniqueId) return slot;
    return -1;
}

bool WeaponSlots::CheckWeaponEquipped(int32_t uniqueId, int32_t& slotIndex, OwnedWeapon& weapon) {
    bool isEquipped = CheckWeaponEquipped(uniqueId, slotIndex);
    weapon = isEquipped ? Arsenal::GetWeaponStatus(uniqueId) : nullptr;
    return isEquipped;
}

// ---- In and out

bool WeaponSlots::EquipWeapon(int32_t uniqueId, int32_t slotIndex) {
    if (uniqueId <= 0) return false;
    return slotIndex == WEAPON_MAIN_SLOT ? EquipMainWeapon(uniqueId) : EquipSubWeapon(uniqueId, slotIndex);
}

bool WeaponSlots::EquipMainWeapon(int32_t uniqueId) {
    auto weapon = Arsenal::GetWeaponStatus(uniqueId);
    // A weapon already in the hand is turned away, so it causes no events, no save and no quest
    // count.
    if (!weapon || IsMainWeapon(uniqueId)) return false;
    EquipAt(uniqueId, WEAPON_MAIN_SLOT);
    OnEquipMainWeapon(weapon);
    OnChangeEquipWeapon();
    weapon->IsNew = false;
    ReserveSave();
    GlobalEventManager::AddEventCount(E_GlobalEventType::Weapon_Equip, 1, 0);
    return true;
}

bool WeaponSlots::EquipSubWeapon(int32_t uniqueId, int32_t slotIndex) {
    if (slotIndex < 0) {
        Log::Error(Format("[WeaponInfo.EquipWeapon] 슬롯 index가 0보다 작습니다! : index={0}", slotIndex));
        return false;
    }
    // With 3 slots open, indexes 0 to 2 pass.
    if (!IsUnlockSlot(slotIndex)) {
        Log::Error(Format("장칙 요청한 슬롯은 열리지 않았습니다.slotIndex({0})", slotIndex));
        return false;
    }
    auto weapon = Arsenal::GetWeaponStatus(uniqueId);
    if (!weapon) return false;
    // A weapon already in this slot isn't turned away: it is taken out and put back, with the
    // events for both.
    EquipAt(uniqueId, slotIndex);
    OnEquipSubWeapon(slotIndex, weapon);
    OnChangeEquipWeapon();
    weapon->IsNew = false;
    GlobalEventManager::AddEventCount(E_GlobalEventType::Weapon_Equip, 1, 0);
    GlobalEventManager::AddEventCount(E_GlobalEventType::SubWeapon_Equip, 1, 0);
    ReserveSave();
    return true;
}

// Whoever is in the slot leaves it, and the weapon leaves the slot where it was.
void WeaponSlots::EquipAt(int32_t uniqueId, int32_t slotIndex) {
    // With A in slot 1 and B in slot 3, putting B into slot 1 first takes A out, then takes B out
    // of 3, then writes B to 1. Slot 3 stays empty; A doesn't move there. Both calls hold back
    // OnChangeEquipWeapon, which the caller raises once when the new weapon is in.
    UnequipWeapon(slotIndex, false);
    // Goes by the slot in which the weapon is found, so it empties the hand as well when the
    // weapon was there.
    UnequipSubWeapon(uniqueId, false);
    Record()->Equip_List[slotIndex] = uniqueId;
}

void WeaponSlots::UnequipWeapon(int32_t slotIndex, bool isSendChange) {
    // Fetched before the entry is removed, since the events pass the weapon on. An empty slot ends
    // here, without event or save.
    auto weapon = GetWeaponStatusAtSlotIndex(slotIndex);
    if (!weapon) return;
    Record()->Equip_List.Remove(slotIndex);
    if (slotIndex == WEAPON_MAIN_SLOT)
        OnUnequipMainWeapon(weapon);
    else
        OnUnequipSubWeapon(slotIndex, weapon);
    if (isSendChange) OnChangeEquipWeapon();
    ReserveSave();
}

bool WeaponSlots::TryFindEmptyIndex(int32_t& slotIndex) {
    // Takes the lowest open slot, so an empty hand is found before any other place.
    for (slotIndex = 0; slotIndex < UnlockedSlotCount(); ++slotIndex)
        if (!IsEquippedSlot(slotIndex)) return true;
    slotIndex = -1;
    return false;
}

// ---- Which are best

void WeaponSlots::EquipBestWeapons() {
    Arsenal::UpdateDPSSortList(); // the marks are as old as the last change of the bag
    // A copy, so that dropping the weapons that aren't recommended leaves Arsenal's own list as it
    // is.
    std::vector<OwnedWeapon> best = Arsenal::OwnList_DPSSort();
    std::erase_if(best, [](auto& weapon) { return !weapon->IsRecommend; });
    // The strongest goes to the hand and the rest follow by slot. With B in 0 and A in 1 and the
    // order A, B, placing A empties both slots, then B goes to 1. A later step can't disturb an
    // earlier one, as it only empties its own slot and the one its weapon comes from.
    for (int32_t slot = 0; auto& weapon : best) EquipWeapon(weapon->UniqueId, slot++);
}

// Whether a weapon of that damage would be stronger than one that fights.
static bool IsBetter(int64_t dps, int64_t (WeaponStatus::*dpsOf)() const) {
    auto main = WeaponSlots::GetEquipingMainWeaponStatus();
    // An empty hand loses to any weapon. The comparison is strict, so equal damage is not better.
    if (!main || (*main.*dpsOf)() < dps) return true;
    return std::ranges::any_of(WeaponSlots::GetEquipingSubWeaponStatuses(), [&](auto& weapon) { return (*weapon.*dpsOf)() < dps; });
}

bool WeaponSlots::IsRecommend_EquipOptimized() {
    if (!IsEquippingAllSlot()) { // a free place helps whoever has a weapon for it
        const size_t owned = Arsenal::OwnList().Count();
        // With 3 slots open and 2 weapons equipped, a third owned one makes this true. With only
        // those 2 owned it is true just when the hand is empty, since one of them could move
        // there.
        return size_t(EquippedWeaponCount()) < owned || (owned > 0 && !IsEquippedMainSlot());
    }
    // Only as many of the strongest as there are slots can matter. IsBetter is needed for ties:
    // with 50 and 30 equipped, a spare 30 may be sorted into the first two, yet changing to it
    // would gain nothing.
    return std::ranges::any_of(Arsenal::OwnList_DPSSort() | std::views::take(UnlockedSlotCount()),
                               [](auto& weapon) { return !IsEquipped(weapon->UniqueId) && IsBetter(weapon->DPS(), &WeaponStatus::DPS); });
}

bool WeaponSlots::CheckWeaponIsBetterThanEquipping(const WeaponStatus& weapon, bool isPureDPS) {
    auto dpsOf = isPureDPS ? &WeaponStatus::OriginDPS : &WeaponStatus::DPS;
    // Both sides are measured by the same function, and a free slot answers true without
    // comparing.
    return !IsEquippingAllSlot() || IsBetter((weapon.*dpsOf)(), dpsOf);
}
bool WeaponSlots::CheckWeaponIsBetterThanEquipping(int32_t uniqueId, bool isPureDPS) {
    if (auto weapon = Arsenal::GetWeaponStatus(uniqueId)) return CheckWeaponIsBetterThanEquipping(*weapon, isPureDPS);
    Log::Error(Format("찾으려는 UniqueID 의 WeaponStatus 가 없습니다! : uniqueID={0}", uniqueId));
    return false;
}

void WeaponSlots::SwapWeaponLevel(int32_t slotIndex, int32_t uniqueId) {
    auto leaving = GetWeaponStatusAtSlotIndex(slotIndex), coming = Arsenal::GetWeaponStatus(uniqueId);
    if (!leaving || !coming) return;
    int32_t level = leaving->Level;
    // Levels trade before the weapon is equipped, so listeners to the equip events see the new
    // ones: a leaving weapon of level 12 and a coming one of level 1 end as 1 and 12.
    leaving->SetLevel(coming->Level);
    coming->SetLevel(level);
    EquipWeapon(uniqueId, slotIndex);
    Arsenal::UpdateDPSSortList();
    ReserveSave();
}

// ---- Further slots

bool WeaponSlots::IsPurchasableSlot(int32_t slotIndex) {
    auto* price = SubWeaponUnlockCostData::Get(slotIndex);
    return IsNextPurchaseTargetSlot(slotIndex) && price && PlayerLevel::Level() >= price->RequireLevel;
}

bool WeaponSlots::IsConditionLockSlot(int32_t slotIndex) {
    auto* price = SubWeaponUnlockCostData::Get(slotIndex);
    // False doesn't mean that the slot can be bought: slots that aren't next in line and slots
    // without a price row answer false too.
    if (!IsNextPurchaseTargetSlot(slotIndex) || !price) return false;
    // Where the row names an existing quest, that quest alone decides and the level isn't looked
    // at.
    if (QuestData::Get(price->RequireQuestId)) return !QuestManager::IsQuestCompleted(price->RequireQuestId);
    return PlayerLevel::Level() < price->RequireLevel;
}

bool WeaponSlots::IsWaitingForLevel(int32_t slotIndex) {
    return slotIndex != WEAPON_MAIN_SLOT + 1 && IsConditionLockSlot(slotIndex); // the first flying weapon waits for a quest
}

bool WeaponSlots::TryPurchaseSubWeaponSlot() {
    int32_t count = UnlockedSlotCount();
    if (count >= WEAPON_SLOT_COUNT_MAX) {
        Log::Error(Format("[WeaponInfo.TryPurchaseSubWeaponSlot] 이미 최대 보조무기슬롯이 최대치로 열려있는데 또 추가구매 하려 합니다! : "
                          "curSlotCount = {0}",
                          count));
        return false;
    }
    // The count serves as the index of the slot to buy: with slots 0 and 1 open it is 2, and so is
    // the price row.
    auto* price = SubWeaponUnlockCostData::Get(count);
    if (!price) {
        Log::Error(
            Format("[WeaponInfo.TryPurchaseSubWeaponSlot] SubWeaponUnlockCostData에 구매하려는 무기 슬롯 정보가 없습니다.({0})", count));
        return false;
    }
    // Paying is the last thing that can fail, so a refusal costs nothing. The record is tested
    // first because SetUnlockedSlotCount does nothing without one, and the price would be lost.
    if (!Record() || !Purse::TryPayStackableItem(price->RequireType_Enum, price->RequireCost)) return false;
    SetUnlockedSlotCount(count + 1);
    Arsenal::UpdateDPSSortList();
    return true;
}

void WeaponSlots::CheatOpenSlotCount(int32_t slotCount) {
    // Only ever opens slots: a request for 9 ends at 6, and one below the present count is
    // ignored.
    if (slotCount > UnlockedSlotCount()) SetUnlockedSlotCount(std::min(slotCount, WEAPON_SLOT_COUNT_MAX));
}

// ---- What they add to the hero

static void AddBonus(E_BonusOption option, EStatContentType source, float amount, std::vector<StatModification>& modifications) {
    // Options that stand for no stat are dropped. The rest become whole thousandths, so 0.25 is
    // stored as 250.
    if (EStat stat = GetBonusStatType(option); stat != EStat::None)
        modifications.push_back({stat, source, RoundToLong(amount * WeaponSlots::MILLI_FACTOR)});
}

void WeaponSlots::RegistWeaponBonusOption(const WeaponStatus& weapon, std::vector<StatModification>& modifications) {
    for (const BonusOption& option : weapon.BonusOptions)
        AddBonus(option.BonusOptionType, EStatContentType::WeaponOption, option.Value, modifications);
}

// One bonus for every rarity whose last level the weapon has reached: a merged weapon keeps those of the lower ones.
void WeaponSlots::RegistWeaponLevelBonus(const WeaponStatus& weapon, std::vector<StatModification>& modifications) {
    auto* row = DataBase::Get<WeaponData>(weapon.WeaponId);
    auto* group = row ? WeaponLevelUpBonusGroup::GetGroupList(row->LevelUpBonusGroup) : nullptr;
    if (!group) return;
    for (auto* bonus : *group) {
        auto* balancing = BalancingData_Rarity::Get(bonus->Rarity_Enum);
        // If the rarities' last levels were 10, 20 and 30, a weapon of level 20 would get the
        // first two bonuses, and one of level 19 only the first.
        if (balancing && weapon.Level >= balancing->MaxLevel)
            AddBonus(bonus->OptionType_Enum, EStatContentType::WeaponLevelBonus, bonus->Amount, modifications);
    }
}

std::vector<StatModification> WeaponSlots::GetStatModifications() {
    std::vector<StatModification> modifications;
    // Entries are appended without being summed, so the same stat may occur several times, from
    // one weapon or from several.
    for (int32_t slot = 0; slot < WEAPON_SLOT_COUNT_MAX; ++slot)
        if (auto weapon = GetWeaponStatusAtSlotIndex(slot)) {
            RegistWeaponBonusOption(*weapon, modifications);
            RegistWeaponLevelBonus(*weapon, modifications);
        }
    return modifications;
}

// ---- How the hero holds them

int32_t WeaponSlots::GetIdleAnimHash_ByWeaponCategory(E_WeaponCategory category) {
    if (IsDefined(category)) return Animator::Hash("Idle_" + ToText(category));
    Log::Error(Format("[WeaponInfo.GetIdleAnimHash_ByWeaponCategory] 정의되지 않은 카테고리 입니다! : {0}", category));
    return -1;
}
int32_t WeaponSlots::GetIdleAnimHash_ByEquipingWeapon() {
    auto* row = GetEquipingMainWeaponData();
    // With an empty hand the category None is passed on, and the lookup above decides what that
    // gives.
    return GetIdleAnimHash_ByWeaponCategory(row ? row->Category_Enum : E_WeaponCategory::None);
}
int32_t WeaponSlots::GetMoveOverrideAnimHash_ByWeaponCategory(E_WeaponCategory category) {
    // Guns have a move state of their own; all other categories share one.
    return Animator::Hash(category == E_WeaponCategory::Gun ? "Move_Gun" : "Move");
}

} // namespace Vantrel
