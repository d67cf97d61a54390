#include "Game/SaveData/SaveData_Weapon.h"
#include "Game/SaveData/SaveNode.h"
#include "Game/Statics/BalancingData.h"
#include "Game/Statics/WeaponData.h"
#include <algorithm>

namespace Vantrel {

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

void SaveData_Weapon::OnLoad(SaveNode* node) {
    if (!node) return;
    Members(*node);
    UnlockedSlotCount = std::clamp(std::max(UnlockedSlotCount, int32_t(Equip_List.Count())), 1, MAX_EQUIP_WEAPON_COUNT);
    int32_t mainWeapon = 0;
    node->Value(KEY_EQUIP_MAIN, mainWeapon);
    if (mainWeapon) ValidateMainWeapon(mainWeapon);
    ValidateData();
    for (auto& [uniqueId, status] : OwnList) LastInsertIndex = std::max(LastInsertIndex, uniqueId); // or a new one would take its place
}

void SaveData_Weapon::ValidateMainWeapon(int32_t uniqueId) {
    std::vector<std::pair<int32_t, int32_t>> slots;
    for (auto& [slot, id] : Equip_List) slots.emplace_back(slot, id);
    for (size_t i = slots.size(); i-- > 0;) Equip_List[slots[i].first + 1] = slots[i].second;
    Equip_List[0] = uniqueId;
}

void SaveData_Weapon::ValidateData() {
    if (DataBase::GetCount<WeaponData>() == 0) return; // the tables failed to load: nobody can say which weapons exist
    ValidateOwnList();
    ValidateEquipList();
}
void SaveData_Weapon::ValidateOwnList() {
    for (auto& [uniqueId, status] : OwnList) {
        auto* row = status ? DataBase::Get<WeaponData>(status->WeaponId) : nullptr;
        if (!row) {
            OwnList.Remove(uniqueId);
            continue;
        }
        if (!DataBase::Get<BalancingData_Rarity>(int(status->Rarity))) status->Rarity = row->Rarity_Enum;
        if (DataBase::Get<BalancingData_Rarity>(int(status->Rarity))) status->SetLevel(status->Level); // one that it can have
    }
}
void SaveData_Weapon::ValidateEquipList() {
    for (auto& [slot, uniqueId] : Equip_List)
        if (slot >= MAX_EQUIP_WEAPON_COUNT || !OwnList.Contains(uniqueId)) Equip_List.Remove(slot);
}

} // namespace Vantrel
