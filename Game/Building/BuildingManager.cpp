/*
 * Builds a controller for each building that has a data row, joins it to its saved status and
 * keeps it under the building's id. The controllers report changes back through ReserveSave, which
 * passes them to the save data. Without save data Init stops before making any, and lookups return
 * null.
 */
#include "Game/Building/BuildingManager.h"
#include "Engine/Text/Format.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_Building.h"
#include "Game/Statics/BuildingData.h"

namespace Vantrel {

void BuildingManager::Init(const std::vector<Ref<BuildingBase>>& buildings) {
    _saveData = SaveDataManager::GetData<SaveData_Building>();
    if (!_saveData) return Log::Error("[BuildingInfo - OnInit] ManagedData is null!");
    for (const Ref<BuildingBase>& building : buildings) {
        int32_t id = building->Id();
        if (!DataBase::Require<BuildingData>(id)) { // it would cost nothing
            building->GetObject()->SetActive(false);
            continue;
        }
        // Creates an empty slot for a new id. A filled slot means that the id came up before: the
        // first building keeps it, and the second gets no controller.
        auto& controller = _buildingControllers[id];
        if (controller) {
            Log::Error(Format("중복된 건물 아이디가 있습니다!! : id={0}, name={1}", id, building->Name()));
            continue;
        }
        controller = std::make_unique<BuildingController>();
        bool isFirstLoad;
        auto status = _saveData->LoadBuildingStatusBase(id, isFirstLoad);
        controller->Init(
            building.Get(), status, [this] { ReserveSave(); }, isFirstLoad);
    }
}
void BuildingManager::Release() {
    // Each controller has to leave the tutorial event before clear destroys it.
    for (auto& [id, controller] : _buildingControllers) controller->Release();
    _buildingControllers.clear();
    _saveData = nullptr;
}

BuildingController* BuildingManager::GetBuildingController(int32_t id) const {
    auto found = _buildingControllers.find(id);
    return found == _buildingControllers.end() ? nullptr : found->second.get();
}
bool BuildingManager::TryGetBuildingObject(int32_t id, BuildingBase*& building) const {
    BuildingController* controller = GetBuildingController(id);
    // Null whenever the result is false, so an old pointer does not survive a failed lookup.
    building = controller ? controller->BuildingObject() : nullptr;
    return building;
}
void BuildingManager::ReserveSave() {
    if (_saveData) _saveData->ReserveSave();
}

} // namespace Vantrel
