#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/SaveData/SaveData_Weapon.h"
#include "Game/Statics/QuestData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"
#include <algorithm>

namespace Vantrel {

const OrderedMap<int32_t, int32_t>& WeaponManager::EquipWeaponList() {
    static const OrderedMap<int32_t, int32_t> none;
    return _saveData ? _saveData->Equip_List : none;
}

int32_t WeaponManager::UnlockedSlotCount() { return _saveData ? _saveData->UnlockedSlotCount : WEAPON_SLOT_COUNT_MIN; }
void WeaponManager::SetUnlockedSlotCount(int32_t count) {
    if (!_saveData) return;
    _saveData->UnlockedSlotCount = count;
    OnChangeMaxSlotCount(count);
    GlobalEventManager::SetEventCount(E_GlobalEventType::UnlockWeaponSlot, count, 0);
    ReserveSave();
}

bool WeaponManager::IsEquippingAllSlot() { return int32_t(EquipWeaponList().Count()) == UnlockedSlotCount(); }
int32_t WeaponManager::EquippedSubWeaponCount() {
    return int32_t(EquipWeaponList().Count()) - int32_t(EquipWeaponList().Contains(WEAPON_MAIN_SLOT));
}
int32_t WeaponManager::EquippedWeaponCount() {
    int32_t count = 0;
    for (auto& [slot, uniqueId] : EquipWeaponList()) count += OwnList().Contains(uniqueId);
    return count;
}

OwnedWeapon WeaponManager::GetWeaponStatusAtSlotIndex(int32_t slotIndex) { return GetWeaponStatus(EquipWeaponList().Get(slotIndex)); }
const WeaponData* WeaponManager::GetEquipingMainWeaponData() { return GetWeaponData(EquipWeaponList().Get(WEAPON_MAIN_SLOT)); }
std::vector<OwnedWeapon> WeaponManager::GetEquipingSubWeaponStatuses() {
    std::vector<OwnedWeapon> weapons;
    for (auto& [slot, uniqueId] : EquipWeaponList())
        if (auto weapon = slot == WEAPON_MAIN_SLOT ? nullptr : GetWeaponStatus(uniqueId)) weapons.push_back(weapon);
    return weapons;
}
std::array<int32_t, WeaponManager::WEAPON_SLOT_COUNT_MAX> WeaponManager::GetEquipWeaponIds() {
    std::array<int32_t, WEAPON_SLOT_COUNT_MAX> ids{};
    for (int32_t slot = 0; slot < WEAPON_SLOT_COUNT_MAX; ++slot)
        if (auto weapon = GetWeaponStatusAtSlotIndex(slot)) ids[size_t(slot)] = weapon->WeaponId;
    return ids;
}
int32_t WeaponManager::GetEquipSlotIndex(int32_t uniqueId) {
    for (auto& [slot, id] : EquipWeaponList())
        if (id == uniqueId) return slot;
    return -1;
}

// ---- In and out

bool WeaponManager::EquipWeapon(int32_t uniqueId, int32_t slotIndex) {
    if (uniqueId <= 0) return false;
    return slotIndex == WEAPON_MAIN_SLOT ? EquipMainWeapon(uniqueId) : EquipSubWeapon(uniqueId, slotIndex);
}

bool WeaponManager::EquipMainWeapon(int32_t uniqueId) {
    auto weapon = GetWeaponStatus(uniqueId);
    if (!weapon || IsMainWeapon(uniqueId)) return false;
    EquipAt(uniqueId, WEAPON_MAIN_SLOT);
    OnEquipMainWeapon(weapon);
    OnChangeEquipWeapon();
    weapon->IsNew = false;
    ReserveSave();
    GlobalEventManager::AddEventCount(E_GlobalEventType::Weapon_Equip, 1, 0);
    return true;
}

bool WeaponManager::EquipSubWeapon(int32_t uniqueId, int32_t slotIndex) {
    if (slotIndex < 0) {
        Log::Error(Format("[WeaponInfo.EquipWeapon] 슬롯 index가 0보다 작습니다! : index={0}", slotIndex));
        return false;
    }
    if (!IsUnlockSlot(slotIndex)) {
        Log::Error(Format("장칙 요청한 슬롯은 열리지 않았습니다.slotIndex({0})", slotIndex));
        return false;
    }
    auto weapon = GetWeaponStatus(uniqueId);
    if (!weapon) return false;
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
void WeaponManager::EquipAt(int32_t uniqueId, int32_t slotIndex) {
    UnequipSlot(slotIndex, false);
    UnequipSlot(GetEquipSlotIndex(uniqueId), false);
    _saveData->Equip_List[slotIndex] = uniqueId;
}

void WeaponManager::UnequipSlot(int32_t slotIndex, bool isSendChange) {
    auto weapon = GetWeaponStatusAtSlotIndex(slotIndex);
    if (!weapon) return;
    _saveData->Equip_List.Remove(slotIndex);
    if (slotIndex == WEAPON_MAIN_SLOT)
        OnUnequipMainWeapon(weapon);
    else
        OnUnequipSubWeapon(slotIndex, weapon);
    if (isSendChange) OnChangeEquipWeapon();
    ReserveSave();
}

bool WeaponManager::TryFindEmptyIndex(int32_t& slotIndex) {
    for (slotIndex = 0; slotIndex < UnlockedSlotCount(); ++slotIndex)
        if (!IsEquippedSlot(slotIndex)) return true;
    slotIndex = -1;
    return false;
}

// ---- Which are best

void WeaponManager::EquipBestWeapons() {
    std::vector<int32_t> best;
    for (size_t i = 0; i < _byDps.size() && int32_t(i) < UnlockedSlotCount(); ++i)
        if (_byDps[i]->IsRecommend) best.push_back(_byDps[i]->UniqueId);
    for (size_t i = 0; i < best.size(); ++i) EquipWeapon(best[i], int32_t(i));
}

// Whether a weapon of that damage would be stronger than one that fights.
static bool IsBetter(int64_t dps, int64_t (WeaponStatus::*dpsOf)() const) {
    auto main = WeaponManager::GetEquipingMainWeaponStatus();
    if (!main || (*main.*dpsOf)() < dps) return true;
    return std::ranges::any_of(WeaponManager::GetEquipingSubWeaponStatuses(), [&](auto& weapon) { return (*weapon.*dpsOf)() < dps; });
}

bool WeaponManager::IsRecommend_EquipOptimized() {
    if (!IsEquippingAllSlot()) return true;
    for (size_t i = 0; i < _byDps.size() && int32_t(i) < UnlockedSlotCount(); ++i)
        if (!IsEquipped(_byDps[i]->UniqueId) && IsBetter(_byDps[i]->DPS(), &WeaponStatus::DPS)) return true;
    return false;
}

bool WeaponManager::CheckWeaponIsBetterThanEquipping(const WeaponStatus& weapon, bool isPureDPS) {
    auto dpsOf = isPureDPS ? &WeaponStatus::OriginDPS : &WeaponStatus::DPS;
    return !IsEquippingAllSlot() || IsBetter((weapon.*dpsOf)(), dpsOf);
}
bool WeaponManager::CheckWeaponIsBetterThanEquipping(int32_t uniqueId, bool isPureDPS) {
    if (auto weapon = GetWeaponStatus(uniqueId)) return CheckWeaponIsBetterThanEquipping(*weapon, isPureDPS);
    Log::Error(Format("찾으려는 UniqueID 의 WeaponStatus 가 없습니다! : uniqueID={0}", uniqueId));
    return false;
}

void WeaponManager::SwapWeaponLevel(int32_t slotIndex, int32_t uniqueId) {
    auto leaving = GetWeaponStatusAtSlotIndex(slotIndex), coming = GetWeaponStatus(uniqueId);
    if (!leaving || !coming) return;
    int32_t level = leaving->Level;
    leaving->SetLevel(coming->Level);
    coming->SetLevel(level);
    EquipWeapon(uniqueId, slotIndex);
    UpdateDPSSortList();
    ReserveSave();
}

// ---- Further slots

bool WeaponManager::IsPurchasableSlot(int32_t slotIndex) {
    auto* price = SubWeaponUnlockCostData::Get(slotIndex);
    return IsNextPurchaseTargetSlot(slotIndex) && price && UserCurrencyManager::Level() >= price->RequireLevel;
}

bool WeaponManager::IsConditionLockSlot(int32_t slotIndex) {
    auto* price = SubWeaponUnlockCostData::Get(slotIndex);
    if (!IsNextPurchaseTargetSlot(slotIndex) || !price) return false;
    if (QuestData::Get(price->RequireQuestId)) return !QuestManager::IsQuestCompleted(price->RequireQuestId);
    return UserCurrencyManager::Level() < price->RequireLevel;
}

bool WeaponManager::IsWaitingForLevel(int32_t slotIndex) {
    return slotIndex != WEAPON_MAIN_SLOT + 1 && IsConditionLockSlot(slotIndex); // the first flying weapon waits for a quest
}

bool WeaponManager::TryPurchaseSubWeaponSlot() {
    int32_t count = UnlockedSlotCount();
    if (count >= WEAPON_SLOT_COUNT_MAX) {
        Log::Error(Format("[WeaponInfo.TryPurchaseSubWeaponSlot] 이미 최대 보조무기슬롯이 최대치로 열려있는데 또 추가구매 하려 합니다! : "
                          "curSlotCount = {0}",
                          count));
        return false;
    }
    auto* price = SubWeaponUnlockCostData::Get(count);
    if (!price) {
        Log::Error(
            Format("[WeaponInfo.TryPurchaseSubWeaponSlot] SubWeaponUnlockCostData에 구매하려는 무기 슬롯 정보가 없습니다.({0})", count));
        return false;
    }
    if (!_saveData || !UserCurrencyManager::TryPayStackableItem(price->RequireType_Enum, price->RequireCost)) return false;
    SetUnlockedSlotCount(count + 1);
    UpdateDPSSortList();
    return true;
}

void WeaponManager::CheatOpenSlotCount(int32_t slotCount) {
    if (slotCount > UnlockedSlotCount()) SetUnlockedSlotCount(std::min(slotCount, WEAPON_SLOT_COUNT_MAX));
}

} // namespace Vantrel
