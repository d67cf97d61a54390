#pragma once
#include "Framework/Util/OrderedMap.h"
#include "Game/SaveData/SaveDataBase.h"
#include "Game/Types/AbilityType.h"

namespace Vantrel {

// The levels of the hero's abilities.
class SaveData_Ability : public SaveDataBase {
public:
    OrderedMap<E_AbilityType, int32_t> AbilityLevelDict;

    std::string Filename() const override { return "save_ability"; }

protected:
    void Members(SaveNode& node) override;
};

} // namespace Vantrel
