#pragma once
#include "Engine/Text/Json.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/Types/BuildingTypes.h"
#include "Game/Types/StackableItemType.h"
#include <cstdint>

namespace Vantrel {

// What is saved of one building. The save record owns it, the building's controller shares it.
struct BuildingStatus {
    int32_t Id = -1; // its table row
    int32_t Level = 0;
    BuildingStateType BuildingState = BuildingStateType::NotVisible;
    OrderedMap<E_StackableItemType, int64_t> PaidValues; // towards its price
    int64_t CurStorageAmount = 0;
    Json Unknown, UnknownPaid; // what a newer version of the game has saved

    void AddPaidValue(E_StackableItemType type, int64_t count) { PaidValues[type] += count; }
    void SetPaidValue(E_StackableItemType type, int64_t count) { PaidValues[type] = count; }

    Json Save() const;
    void Load(const Json& node);
};

} // namespace Vantrel
