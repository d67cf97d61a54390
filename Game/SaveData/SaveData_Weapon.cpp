/*
 * Loads and saves the weapon record so that what the present tables or limits don't allow leaves
 * play but not the file. Members lists the stored values for both directions. OnLoad reads them,
 * brings an older layout into the present one and validates; what validation removes but may be
 * wanted later goes to _aside. OnSave merges _aside into a copy, so the record in play stays as it
 * is.
 */
#include "Game/SaveData/SaveData_Weapon.h"
#include "Game/SaveData/SaveNode.h"
#include "Game/Statics/BalancingData.h"
#include "Game/Statics/WeaponData.h"
#include <algorithm>
#include <ranges>

namespace Vantrel {

// These names are the file format: under a changed key, the value in an existing save is no longer
// found.
static constexpr char KEY_LAST_HAVE_INDEX[] = "l_index", KEY_MAXSLOTCOUNT[] = "max_sc", KEY_NEXT_ACQUIRE_INDEX[] = "nai",
                      KEY_EQUIP_SUBLIST[] = "e_list", KEY_OWNLIST[] = "o_list", KEY_GACHACOUNT[] = "g_count",
                      KEY_FIRST_AQUIRED_WEAPONS[] = "f_weapon";
static constexpr char KEY_EQUIP_MAIN[] = "e_main"; // of older files: the weapon in the hand; "e_list" held the others

void SaveData_Weapon::Members(SaveNode& node) {
    node.Value(KEY_LAST_HAVE_INDEX, LastInsertIndex);
    node.Value(KEY_MAXSLOTCOUNT, UnlockedSlotCount, 1);
    node.Value(KEY_NEXT_ACQUIRE_INDEX, NextAcquireIndex);
    node.Collection(KEY_EQUIP_SUBLIST, Equip_List);
    node.Collection(KEY_OWNLIST, OwnList);
    node.Collection(KEY_GACHACOUNT, GachaCount_PerRarity);
    node.Collection(KEY_FIRST_AQUIRED_WEAPONS, FirstAquiredWeapons);
}

void SaveData_Weapon::OnSave(SaveNode& node) {
    SaveData_Weapon all = *this;
    for (auto& [uniqueId, weapon] : std::views::reverse(_aside.weapons)) all.OwnList[uniqueId] = weapon; // each to the place that it left
    // What the player equipped since loading wins: a slot filled again, or a weapon now worn
    // elsewhere, keeps its new state.
    for (auto& [slot, uniqueId] : std::views::reverse(_aside.worn))
        if (!Equip_List.Contains(slot) && std::ranges::none_of(Equip_List, [uniqueId](auto& worn) { return worn.second == uniqueId; }))
            all.Equip_List[slot] = uniqueId;
    all.UnlockedSlotCount += _aside.slots;
    all.Members(node);
}

void SaveData_Weapon::OnLoad(SaveNode* node) {
    if (!node) return;
    _aside = {}; // an older version may have been read before
    Members(*node);
    // A file with 8 slots gives 6 in play and 2 aside, and OnSave writes 8 again.
    int32_t slots = std::max({UnlockedSlotCount, int32_t(Equip_List.Count()), 1});
    UnlockedSlotCount = std::min(slots, MAX_EQUIP_WEAPON_COUNT);
    _aside.slots = slots - UnlockedSlotCount;
    int32_t mainWeapon = 0;
    node->Value(KEY_EQUIP_MAIN, mainWeapon);
    // 0 means that the file has no such key, and then the slots must not be shifted.
    if (mainWeapon) ValidateMainWeapon(mainWeapon);
    // Runs before ValidateData takes weapons out, so the ids of those set aside count too.
    for (auto& [uniqueId, status] : OwnList) LastInsertIndex = std::max(LastInsertIndex, uniqueId); // or a new one would take its place
    ValidateData();
}

// Puts the weapon in slot 0 and moves the others up by one: main 10 with 11 and 12 in slots 0 and
// 1 becomes 10, 11, 12. The pairs are copied first because the loop writes to the map that it
// would be reading.
void SaveData_Weapon::ValidateMainWeapon(int32_t uniqueId) {
    std::vector<std::pair<int32_t, int32_t>> slots;
    for (auto& [slot, id] : Equip_List) slots.emplace_back(slot, id);
    for (size_t i = slots.size(); i-- > 0;) Equip_List[slots[i].first + 1] = slots[i].second;
    Equip_List[0] = uniqueId;
}

void SaveData_Weapon::ValidateData() {
    if (DataBase::GetCount<WeaponData>() > 0) ValidateOwnList(); // else nobody can say which weapons exist
    // Comes second, because it checks against the owned and set-aside weapons that ValidateOwnList
    // leaves.
    ValidateEquipList();
}
void SaveData_Weapon::ValidateOwnList() {
    for (auto& [uniqueId, status] : OwnList) {
        auto* row = status ? DataBase::Get<WeaponData>(status->WeaponId) : nullptr;
        if (!row) {
            // An empty entry holds nothing to bring back, so it is dropped for good.
            if (status) _aside.weapons.emplace_back(uniqueId, status);
            OwnList.Remove(uniqueId);
            continue;
        }
        status->UniqueId = uniqueId; // a damaged file can tell two
        // Must precede SetLevel, which takes its limit from the rarity.
        if (!DataBase::Get<BalancingData_Rarity>(int(status->Rarity))) status->Rarity = row->Rarity_Enum;
        int32_t level = status->Level;
        status->SetLevel(std::max(level, 1)); // a damaged file can tell any
        // Level 50 under a limit of 40 plays as 40 with 10 aside, and WriteComputed stores 50; a
        // level of -3 becomes 1 with none aside.
        status->LevelsAside = std::max(level - status->Level, 0);
    }
}
void SaveData_Weapon::ValidateEquipList() {
    auto isKnown = [this](int32_t slot, int32_t uniqueId) { return slot < MAX_EQUIP_WEAPON_COUNT && OwnList.Contains(uniqueId); };
    auto isAside = [this](int32_t uniqueId) {
        return std::ranges::count(_aside.weapons, uniqueId, [](auto& weapon) { return weapon.first; });
    };
    for (auto& [slot, uniqueId] : Equip_List) {
        if (slot >= 0 && isKnown(slot, uniqueId)) continue;
        // An owned weapon in slot 7 is beyond the limit of 6 and waits here; a negative slot, or
        // an id neither owned nor aside, is lost.
        if (slot >= 0 && (OwnList.Contains(uniqueId) || isAside(uniqueId))) _aside.worn.emplace_back(slot, uniqueId);
        Equip_List.Remove(slot);
    }
}

} // namespace Vantrel
