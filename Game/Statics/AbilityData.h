#pragma once
#include "Framework/Statics/DataBase.h"
#include "Game/Types/AbilityType.h"
#include "Game/Types/CurrencyInfo.h"

namespace Quorvel::Statics {

using namespace Vantrel;

// One level of one ability: its effect, and the price of the level after it. Levels between two rows are made from both.
struct AbilityLevelUpCostInfo : Data {
    int AbilityType = 0;
    int CurLevel = 0;
    int64_t EffectAmount = 0;
    int Cost1_Type = 0, Cost2_Type = 0, Cost3_Type = 0;
    int64_t Cost1_Amount = 0, Cost2_Amount = 0, Cost3_Amount = 0;
    int LockCondType = 0; // the ability that must have reached LockCondLevel first
    int LockCondLevel = 0;

    E_AbilityType AbilityType_Enum{}, LockCondType_Enum{};
    E_StackableItemType Cost1_Type_Enum{}, Cost2_Type_Enum{}, Cost3_Type_Enum{};

    static const AbilityLevelUpCostInfo* GetAbilityLevelUpCostData(E_AbilityType abilityType,
                                                                   int curLevel); // the last level's from there on
    static int64_t GetEffectAmount(E_AbilityType abilityType, int curLevel);
    static int GetMaxLevel(E_AbilityType abilityType);
    bool IsMaxLevel() const;
    std::vector<CurrencyInfo> Costs() const; // one to three

    static void PrepareDatas();
    void ParseJson() override;
    FIELDS(AbilityLevelUpCostInfo, Data, AbilityType, CurLevel, EffectAmount, Cost1_Type, Cost1_Amount, Cost2_Type, Cost2_Amount,
           Cost3_Type, Cost3_Amount, LockCondType, LockCondLevel)
};

// An ability as its screen lists it; the id is the ability.
struct AbilityListElementInfo : Data {
    std::string Title, Desc, IconName;
    E_AbilityType AbilityType_Enum{};

    static std::vector<const AbilityListElementInfo*> GetAllData() { return DataBase::GetValues<AbilityListElementInfo>(); }
    static const AbilityListElementInfo* Get(int id) { return DataBase::Require<AbilityListElementInfo>(id); }
    int MaxLevel() const { return AbilityLevelUpCostInfo::GetMaxLevel(AbilityType_Enum); }

    void ParseJson() override;
    FIELDS(AbilityListElementInfo, Data, Title, Desc, IconName)
};

} // namespace Quorvel::Statics
