#pragma once
#include "Framework/Util/OrderedMap.h"
#include "Game/SaveData/SaveDataBase.h"
#include "Game/Types/WeaponTypes.h"

namespace Vantrel {

// The grade of the special upgrades, and a level for each. Reserves its own saves.
class SaveData_SpecialUpgrade : public SaveDataBase {
public:
    int32_t GradeLevel() const { return _gradeLevel; }
    void SetGradeLevel(int32_t level);
    bool HasUpgradeLevel(E_BonusOption statType) const { return _specialUpgradeLevelDict.Contains(statType); }
    int32_t GetUpgradeLevel(E_BonusOption statType) const { return _specialUpgradeLevelDict.Get(statType); }
    void SetUpgradeLevel(E_BonusOption statType, int32_t statLevel);
    void ResetUpgradeLevels(); // to 0; the options stay

    std::string Filename() const override { return "save_special_upgrade"; }

protected:
    void Members(SaveNode& node) override;

private:
    int32_t _gradeLevel = 1;
    OrderedMap<E_BonusOption, int32_t> _specialUpgradeLevelDict;
};

} // namespace Vantrel
