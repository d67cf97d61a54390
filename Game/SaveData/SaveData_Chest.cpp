#include "Game/SaveData/SaveData_Chest.h"
#include "Game/SaveData/SaveNode.h"

namespace Vantrel {

static constexpr char KEY_OWNLIST[] = "o_list", KEY_CHEST_SPAWNER_STATUS_LIST[] = "c_list", KEY_MAXSLOTCOUNT[] = "max_sc",
                      KEY_ASIDE[] = "aside";

void SaveData_Chest::Members(SaveNode& node) {
    node.Collection(KEY_OWNLIST, OwnChestList);
    auto places = ChestSpawnerStatusList;
    for (auto& [id, chestId] : ChestsUnderWay)
        if (auto& place = places[id]; place && !place->IsChestSpawned()) {
            place = std::make_shared<ChestSpawnerStatus>(*place);
            place->SpawnedChestID = chestId;
        }
    node.Collection(KEY_CHEST_SPAWNER_STATUS_LIST, node.IsLoading() ? ChestSpawnerStatusList : places);
    node.Value(KEY_MAXSLOTCOUNT, UnlockedSlotCount, 1);
    if (node.IsLoading() || !ChestsAside.empty()) node.Collection(KEY_ASIDE, ChestsAside);
}

} // namespace Vantrel
