#pragma once
#include "Framework/Util/OrderedMap.h"
#include "Game/SaveData/SaveDataBase.h"
#include "Game/Types/ChestStatus.h"

namespace Vantrel {

// The owned chests, and the places in the world where chests appear.
class SaveData_Chest : public SaveDataBase {
public:
    std::vector<std::shared_ptr<ChestStatus>> OwnChestList;                          // one a slot; none for an empty slot
    OrderedMap<int32_t, std::shared_ptr<ChestSpawnerStatus>> ChestSpawnerStatusList; // by spawner id
    OrderedMap<int32_t, int32_t> ChestsUnderWay;           // in no slot yet; by their place, or the next free number
    std::vector<std::shared_ptr<ChestStatus>> ChestsAside; // that no table of this start knows, or for which there is no slot
    int32_t UnlockedSlotCount = 1;

    std::string Filename() const override { return "save_chest"; }

protected:
    void Members(SaveNode& node) override;
};

} // namespace Vantrel
