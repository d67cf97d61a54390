/*
 * Gathers the prices of an upgrade level into one list, and unpacks the text of highest levels
 * into a table by grade.
 */
#include "Game/Statics/SpecialUpgradeData.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"

namespace Quorvel::Statics {

std::vector<CurrencyInfo> SpecialUpgradeLevelData::Costs() const {
    std::vector<CurrencyInfo> costs;
    // A slot of type Unknown is unused and skipped; one with a known type stays even if its amount
    // is 0.
    for (CurrencyInfo cost : {CurrencyInfo{CostType1(), Cost1_Amount}, {CostType2(), Cost2_Amount}, {CostType3(), Cost3_Amount}})
        if (cost.CostType != E_StackableItemType::Unknown) costs.push_back(cost);
    return costs;
}

void SpecialUpgradeTypeData::ParseJson() {
    int grade = 0, level = 0;
    for (const std::string& entry : Split(MaxLevelDatas, ',')) {
        if (!TryParse(entry, level)) {
            Log::Error(
                Format("[SpecialUpgradeTypeData]MaxLevelDatas의 최대레벨이 정수가 아닙니다.id({0}) MaxLevelDatas({1})", id, MaxLevelDatas));
            return;
        }
        // Grades count from 1: "10,20,30" gives 1:10, 2:20, 3:30. A bad entry stops the loop, and
        // the grades before it stay.
        _maxLevelDict[++grade] = level;
    }
}

} // namespace Quorvel::Statics
