/*
 * Converts a row's currency number to its enum while parsing, and checks the row's numbers for
 * faults on request.
 */
#include "Game/Statics/IngameRVData.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"

namespace Quorvel::Statics {

void IngameRVData::ParseJson() { _currencyType_Enum = E_StackableItemType(Currency_Type); }

// The checks stop at the first failure, so a row with several faults logs only one. A level or
// weight of 0 passes, and so does a minimum equal to the maximum.
bool IngameRVData::IsValid() const {
    auto fail = [](const std::string& fault) {
        Log::Error(fault + " 시트를 확인해주세요.");
        return false;
    };
    // ParseJson casts without a check, so an undefined number gets this far.
    if (!IsDefined(E_StackableItemType(Currency_Type)))
        return fail(
            Format("[IngameRVData] ID({0})의 currency_type({1})은 {2}에 정의되어있지 않습니다.", id, Currency_Type, "E_StackableItemType"));
    if (Level < 0) return fail(Format("[IngameRVData] ID({0})의 level({1}) 값이 범위를 벗어났습니다.", id, Level));
    if (Rand_Weight < 0) return fail(Format("[IngameRVData] ID({0})의 rand_weight({1})값이 범위를 벗어났습니다.", id, Rand_Weight));
    if (Amount_Min < 0) return fail(Format("[IngameRVData] ID({0})의 amount_min({1})값이 범위를 벗어났습니다.", id, Amount_Min));
    if (Amount_Max < 0) return fail(Format("[IngameRVData] ID({0})의 amount_max({1})값이 범위를 벗어났습니다.", id, Amount_Max));
    if (Amount_Max < Amount_Min)
        return fail(Format("[IngameRVData] ID({0})의 amount_min({1})이 amount_max({2})보다 큽니다.", id, Amount_Min, Amount_Max));
    return true;
}

} // namespace Quorvel::Statics
