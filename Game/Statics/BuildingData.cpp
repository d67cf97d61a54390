/*
 * Turns comma-separated cost lists into usable prices when a row is parsed. Types and amounts pair
 * up by position; a building sums them per type, while a building level keeps them as an ordered
 * list.
 */
#include "Game/Statics/BuildingData.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"

namespace Quorvel::Statics {

void BuildingData::ParseJson() {
    auto types = Split(BuildCostType, ','), amounts = Split(BuildCostAmount, ',');
    for (size_t i = 0; i < types.size(); ++i) {
        E_StackableItemType type;
        if (!TryParse(types[i], type)) {
            Log::Error("[BuildingData.ParseJson] Enum 파싱 실패! E_StackableItemType");
            continue;
        }
        int64_t amount = 0;
        // A missing amount counts as 0, and a repeated type adds up: A,A with 5,7 costs 12 of A.
        if (i < amounts.size()) TryParse(amounts[i], amount);
        CostValues[type] = AddSaturated(CostValues[type], amount);
    }
}

void BuildingLevelData::ParseJson() {
    std::string name = "Quorvel.Statics." + ShortTypeName(typeid(*this));
    auto types = Split(UpgradeCostTypes, ','), amounts = Split(UpgradeCostAmounts, ',');
    if (types.size() != amounts.size()) {
        Log::Error(Format("[{0}]id({1})재화 타입, 수량의 길이가 다릅니다.", name, id));
        // Without equal lengths the pairing is unclear, so the level gets no price.
        return;
    }
    for (size_t i = 0; i < types.size(); ++i) {
        CurrencyInfo info;
        int amount;
        if (!TryParse(types[i], info.CostType))
            Log::Error(Format("[{0}]id({1})StackableType이 아닙니다 value({2})", name, id, types[i]));
        else if (TryParse(amounts[i], amount)) {
            info.Amount = amount;
            _currencyInfos.push_back(info);
        }
    }
}

} // namespace Quorvel::Statics
