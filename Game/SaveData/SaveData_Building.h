#pragma once
#include "Framework/Util/OrderedMap.h"
#include "Game/SaveData/SaveDataBase.h"
#include "Game/Types/BuildingStatus.h"

namespace Vantrel {

// Every building's level, payments and store.
class SaveData_Building : public SaveDataBase {
public:
    OrderedMap<int32_t, std::shared_ptr<BuildingStatus>> BuildingStatusList; // by building id

    std::shared_ptr<BuildingStatus> LoadBuildingStatusBase(int32_t id, bool& isFirstLoad); // made when there is none

    std::string Filename() const override { return "save_bld"; }

protected:
    void Members(SaveNode& node) override;
};

} // namespace Vantrel
