#pragma once
#include "Game/Building/BuildingController.h"
#include <map>

namespace Vantrel {

class SaveData_Building;

// All buildings of the world, by their table rows.
class BuildingManager {
public:
    void Init(const std::vector<Ref<BuildingBase>>& buildings);
    void Release();
    BuildingController* GetBuildingController(int32_t id) const; // or none
    bool TryGetBuildingObject(int32_t id, BuildingBase*& building) const;

    int32_t BonfireLevel() const { return _bonfireLevel; } // 0 until it burns
    void SetBonFireLevel(int32_t level) { _bonfireLevel = level; }
    void ReserveSave();

private:
    std::shared_ptr<SaveData_Building> _saveData;
    std::map<int32_t, std::unique_ptr<BuildingController>> _buildingControllers;
    int32_t _bonfireLevel = 0;
};

} // namespace Vantrel
