/*
 * Describes a costume: its looks, its bonus, its price and the skills it brings. FIELDS loads the
 * raw columns, and ParseJson fills the enum members from three of them.
 */
#pragma once
#include "Framework/Statics/DataBase.h"
#include "Game/Types/StackableItemType.h"
#include "Game/Types/WeaponTypes.h"

namespace Quorvel::Statics {

using namespace Vantrel;

struct CostumeData : Data {
    std::string Name, Prefab, IconSprite;
    int Rarity = 0;
    int OptionType = 0;
    float OptionValue = 0; // a fraction
    std::string OptionName;
    int Cost_Type = 0;
    int64_t Cost_Amount = 0;
    int SkillID_BA = 0, SkillID_PSV = 0; // skills of the bare hand, and a passive one

    // Left out of FIELDS since ParseJson computes them; they stay at zero until then.
    E_BonusOption OptionType_Enum{};
    E_Rarity Rarity_Enum{};
    E_StackableItemType Cost_Type_Enum{};

    static std::vector<const CostumeData*> GetAllData() { return DataBase::GetValues<CostumeData>(); }
    // Require reports an id that has no row.
    static const CostumeData* Get(int id) { return DataBase::Require<CostumeData>(id); }

    void ParseJson() override;
    FIELDS(CostumeData, Data, Name, Prefab, IconSprite, Rarity, OptionType, OptionValue, OptionName, Cost_Type, Cost_Amount, SkillID_BA,
           SkillID_PSV)
};

} // namespace Quorvel::Statics
