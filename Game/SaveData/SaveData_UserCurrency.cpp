/*
 * Saves and loads the purse so that goods in transit outlast a restart. OnSave adds Promised to
 * the balances of a copy, and Members adds CargoUnderWay to the cargo it writes; neither map has a
 * key of its own, and the live amounts stay as they are. OnLoad reads through Members, then brings
 * the numbers back into range.
 */
#include "Game/SaveData/SaveData_UserCurrency.h"
#include "Engine/Math/Mathf.h"
#include "Game/SaveData/SaveNode.h"
#include <algorithm>

namespace Vantrel {

static constexpr char KEY_GOLD[] = "gold", KEY_GEM[] = "gem", KEY_CRYSTAL[] = "crystal", KEY_LEVEL[] = "lv", KEY_EXP_ACC[] = "exp",
                      KEY_STACKABLES[] = "stack", KEY_MAXCARGO[] = "max", KEY_STACKABLES_CARGO[] = "stack_c", KEY_SMITHY_LEVEL[] = "s_lv",
                      KEY_SMITHY_EXP_ACC[] = "s_exp", KEY_LAST_ENTER_PORTAL[] = "pot", KEY_GET_LEVEL_REWARDS[] = "r_lv",
                      KEY_LOST[] = "lost"; // an earlier version's: the cargo that lay where he was beaten

void SaveData_UserCurrency::Members(SaveNode& node) {
    node.Value(KEY_GOLD, Gold);
    node.Value(KEY_GEM, Gem);
    node.Value(KEY_CRYSTAL, Crystal);
    node.Value(KEY_LEVEL, Level);
    node.Value(KEY_EXP_ACC, ExpAcc);
    node.Collection(KEY_STACKABLES, StackableItems);
    node.Value(KEY_MAXCARGO, MaxCargo, INIT_MAXCARGO);
    if (node.IsLoading() || CargoUnderWay.IsEmpty())
        node.Collection(KEY_STACKABLES_CARGO, StackableItemsCargo);
    else {
        // Summed in a copy, as the goods under way have left the live cargo: with 4 carried and 3
        // under way, 7 are written and 4 stay in memory.
        auto all = StackableItemsCargo;
        for (auto& [type, amount] : CargoUnderWay) all[type] = AddSaturated(all[type], amount);
        node.Collection(KEY_STACKABLES_CARGO, all);
    }
    node.Value(KEY_SMITHY_LEVEL, SmithyLevel);
    node.Value(KEY_SMITHY_EXP_ACC, SmithyExpAcc);
    node.Value(KEY_LAST_ENTER_PORTAL, LastEnterPortalTimeTick);
    node.Collection(KEY_GET_LEVEL_REWARDS, ClaimedLevelRewards);
    if (!node.IsLoading()) return;
    // Reached only when loading, so Members never writes this key. It comes after the cargo was
    // read, as the amounts are added to it.
    decltype(StackableItemsCargo) lost;
    node.Collection(KEY_LOST, lost);
    for (auto& [type, amount] : lost) StackableItemsCargo[type] = AddSaturated(StackableItemsCargo[type], amount);
    for (const char* unread : {"lost_x", "lost_y", "lost_z"}) node.Get(unread);
}

void SaveData_UserCurrency::OnSave(SaveNode& node) {
    // The copy brings CargoUnderWay along, so Members still adds that to the cargo. With 100 Gold
    // and 50 promised, 150 are written while Gold stays 100.
    SaveData_UserCurrency all = *this;
    for (auto& [type, amount] : Promised) {
        using enum E_StackableItemType;
        // Three kinds have a field of their own; any other goes into the map, which gets an entry
        // if it had none.
        int64_t& owned = type == Stackable_Gold      ? all.Gold
                         : type == Stackable_Gem     ? all.Gem
                         : type == Stackable_Crystal ? all.Crystal
                                                     : all.StackableItems[type];
        owned = AddSaturated(owned, amount);
    }
    all.Members(node);
}

void SaveData_UserCurrency::OnLoad(SaveNode* node) {
    // Without a node the record keeps the values it has.
    if (!node) return;
    Members(*node);
    // Amounts below 0 become 0, and levels below 1 become 1, whatever the text held.
    for (int64_t* amount : {&Gold, &Gem, &Crystal}) *amount = std::max<int64_t>(*amount, 0);
    for (auto* goods : {&StackableItems, &StackableItemsCargo})
        for (auto& [type, amount] : *goods) amount = std::max<int64_t>(amount, 0);
    Level = std::max(Level, 1);
    ExpAcc = std::max<int64_t>(ExpAcc, 0);
    SmithyLevel = std::max(SmithyLevel, 1);
    SmithyExpAcc = std::max(SmithyExpAcc, 0);
    StackableItems.Remove(E_StackableItemType::Unknown);
    StackableItemsCargo.Remove(E_StackableItemType::Unknown);
}

} // namespace Vantrel
