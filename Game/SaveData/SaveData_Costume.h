/*
 * Holds the worn costume as an id beside the map of owned ones; both are public, so changing them
 * reserves no save.
 */
#pragma once
#include "Framework/Util/OrderedMap.h"
#include "Game/SaveData/SaveDataBase.h"
#include "Game/Types/CostumeStatus.h"

namespace Vantrel {

// Owned costumes, and the worn one.
class SaveData_Costume : public SaveDataBase {
public:
    int32_t EquipID = 1;
    OrderedMap<int32_t, CostumeStatus> OwnList;

    std::string Filename() const override { return "save_costume"; }

protected:
    void Members(SaveNode& node) override;
};

} // namespace Vantrel
