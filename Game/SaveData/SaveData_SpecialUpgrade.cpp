/*
 * Saves and loads the grade level and the level of each option; each setter reserves a save after
 * its change.
 */
#include "Game/SaveData/SaveData_SpecialUpgrade.h"
#include "Game/SaveData/SaveNode.h"

namespace Vantrel {

static constexpr char KEY_GRADE_LEVEL[] = "g_lv", KEY_UPGRADE_DICT[] = "ulv_dict";

void SaveData_SpecialUpgrade::Members(SaveNode& node) {
    node.Value(KEY_GRADE_LEVEL, _gradeLevel, 1);
    node.Collection(KEY_UPGRADE_DICT, _specialUpgradeLevelDict);
}

void SaveData_SpecialUpgrade::SetGradeLevel(int32_t level) {
    _gradeLevel = level;
    ReserveSave();
}
void SaveData_SpecialUpgrade::SetUpgradeLevel(E_BonusOption statType, int32_t statLevel) {
    _specialUpgradeLevelDict[statType] = statLevel;
    ReserveSave();
}
void SaveData_SpecialUpgrade::ResetUpgradeLevels() {
    // Zeros are written instead of clearing the map, so HasUpgradeLevel stays true for options
    // that were in it.
    for (auto& [statType, level] : _specialUpgradeLevelDict) level = 0;
    ReserveSave();
}

} // namespace Vantrel
