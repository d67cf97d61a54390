#pragma once
#include "Framework/Util/OrderedMap.h"
#include "Game/SaveData/SaveDataBase.h"
#include "Game/Types/QuestTypes.h"

namespace Vantrel {

// How often everything countable happened.
class SaveData_Event : public SaveDataBase {
public:
    OrderedMap<E_GlobalEventType, OrderedMap<int32_t, int64_t>> EventCountList; // by the event's parameter

    std::string Filename() const override { return "save_event"; }

protected:
    void Members(SaveNode& node) override;
};

} // namespace Vantrel
