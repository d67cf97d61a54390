/*
 * Writes a building's saved state to Json and reads it back. Entries that Load doesn't recognise
 * are set aside and written out again by Save, so a save passes through this code without losing
 * them.
 */
#include "Game/Types/BuildingStatus.h"
#include <algorithm>

namespace Vantrel {

static constexpr char KEY_ID[] = "id", KEY_LEVEL[] = "level", KEY_INSTALL_TYPE[] = "install_type",
                      KEY_CURRENT_STORAGE_AMOUNT[] = "cur_storage_amount", KEY_PAIEDVALUE[] = "paidv";

Json BuildingStatus::Save() const {
    Json node = Json::Object();
    node.Set(KEY_ID, std::to_string(Id));
    node.Set(KEY_LEVEL, std::to_string(Level));
    node.Set(KEY_INSTALL_TYPE, std::to_string(int(BuildingState)));
    if (CurStorageAmount) node.Set(KEY_CURRENT_STORAGE_AMOUNT, std::to_string(CurStorageAmount));
    Json paid = Json::Object(); // the one table whose keys are names
    for (auto& [type, amount] : PaidValues) paid.Set(ToText(type), amount);
    for (auto& [name, amount] : UnknownPaid.Members()) paid.Set(name, amount);
    // The table is stored as text inside the node, which is why Load parses it a second time.
    node.Set(KEY_PAIEDVALUE, paid.Write());
    for (auto& [name, value] : Unknown.Members()) node.Set(name, value);
    return node;
}

void BuildingStatus::Load(const Json& node) {
    *this = {};
    // Anything but an object leaves the defaults, with Id -1.
    if (!node.IsObject()) return;
    Id = node[KEY_ID].Int();
    Level = node[KEY_LEVEL].Int();
    BuildingState = BuildingStateType(node[KEY_INSTALL_TYPE].Int());
    CurStorageAmount = node[KEY_CURRENT_STORAGE_AMOUNT].Long();
    Json paid = Json::Parse(node[KEY_PAIEDVALUE].Text());
    for (auto& [name, amount] : paid.Members())
        if (E_StackableItemType type; TryParse(name, type))
            PaidValues[type] = amount.Long();
        else
            UnknownPaid.Set(name, amount);
    // Has to list each key that Save writes: one left out would also land in Unknown, which Save
    // sets last, over the current value.
    static constexpr std::string_view keys[] = {KEY_ID, KEY_LEVEL, KEY_INSTALL_TYPE, KEY_CURRENT_STORAGE_AMOUNT, KEY_PAIEDVALUE};
    for (auto& [name, value] : node.Members())
        if (std::ranges::find(keys, name) == std::end(keys)) Unknown.Set(name, value);
}

} // namespace Vantrel
