#pragma once
#include "Framework/Statics/DataBase.h"
#include "Game/Types/StackableItemType.h"

namespace Quorvel::Statics {

using namespace Vantrel;

// What a video in the middle of the game may pay a player of exactly that level.
struct IngameRVData : Data {
    int Group = 0, Level = 0, Currency_Type = 0;
    int64_t Amount_Min = 0, Amount_Max = 0;
    float Rand_Weight = 0;

    E_StackableItemType Currency_Type_Enum() const { return _currencyType_Enum; }
    bool IsValid() const; // the first fault is an error line

    void ParseJson() override;
    FIELDS(IngameRVData, Data, Group, Level, Currency_Type, Amount_Min, Amount_Max, Rand_Weight)

private:
    E_StackableItemType _currencyType_Enum = E_StackableItemType::Unknown;
};

} // namespace Quorvel::Statics
