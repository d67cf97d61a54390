/*
 * Writes the buildings as a list and rebuilds the map from it, taking each key from the building's
 * own Id. LoadBuildingStatusBase works on the same map and fills it on demand.
 */
#include "Game/SaveData/SaveData_Building.h"
#include "Game/SaveData/SaveNode.h"

namespace Vantrel {

static constexpr char KEY_BUILDINGSTATUS[] = "b_list";

void SaveData_Building::Members(SaveNode& node) {
    if (!node.IsLoading()) {
        Json buildings = Json::List();
        for (auto& [id, status] : BuildingStatusList)
            if (status) buildings.Add(status->Save());
        return node.Set(KEY_BUILDINGSTATUS, std::move(buildings));
    }
    // Cleared before the check, so a text without the list leaves no buildings.
    BuildingStatusList.Clear();
    if (!node.Get(KEY_BUILDINGSTATUS).IsList()) return;
    for (auto& [name, building] : node.Get(KEY_BUILDINGSTATUS).Members()) {
        if (building.GetKind() == Json::Kind::Null) continue;
        auto status = std::make_shared<BuildingStatus>();
        status->Load(building);
        // Of two entries with the same Id, the later one stays.
        BuildingStatusList[status->Id] = status;
    }
}

std::shared_ptr<BuildingStatus> SaveData_Building::LoadBuildingStatusBase(int32_t id, bool& isFirstLoad) {
    // A reference into the map: an unknown id gets an empty entry here, which is filled below.
    auto& status = BuildingStatusList[id];
    isFirstLoad = !status;
    if (isFirstLoad) {
        status = std::make_shared<BuildingStatus>();
        status->Id = id;
    }
    return status;
}

} // namespace Vantrel
