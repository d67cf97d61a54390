/*
 * Derives a costume's option, rarity and cost enums from the raw numbers of its row.
 */
#include "Game/Statics/CostumeData.h"

namespace Quorvel::Statics {

void CostumeData::ParseJson() {
    Take(OptionType_Enum, OptionType, " OptionType");
    Take(Rarity_Enum, Rarity, "Rarity");
    Take(Cost_Type_Enum, Cost_Type, "Cost_Type");
}

} // namespace Quorvel::Statics
