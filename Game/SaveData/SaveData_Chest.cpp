/*
 * Saves and loads the chests, their spawners and the count of unlocked slots. The two collections
 * for chests outside the slots are written only when they hold something, but are visited on every
 * load.
 */
#include "Game/SaveData/SaveData_Chest.h"
#include "Game/SaveData/SaveNode.h"

namespace Vantrel {

static constexpr char KEY_OWNLIST[] = "o_list", KEY_CHEST_SPAWNER_STATUS_LIST[] = "c_list", KEY_MAXSLOTCOUNT[] = "max_sc",
                      KEY_ASIDE[] = "aside", KEY_UNDER_WAY[] = "way";

void SaveData_Chest::Members(SaveNode& node) {
    node.Collection(KEY_OWNLIST, OwnChestList);
    node.Collection(KEY_CHEST_SPAWNER_STATUS_LIST, ChestSpawnerStatusList);
    if (node.IsLoading() || !ChestsUnderWay.IsEmpty()) node.Collection(KEY_UNDER_WAY, ChestsUnderWay);
    node.Value(KEY_MAXSLOTCOUNT, UnlockedSlotCount, 1);
    if (node.IsLoading() || !ChestsAside.empty()) node.Collection(KEY_ASIDE, ChestsAside);
}

} // namespace Vantrel
