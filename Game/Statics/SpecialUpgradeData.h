/*
 * Holds the rows behind the special upgrades: the grades, the levels within them, and the upgrade
 * types with their highest level a grade. Types of costs and bonuses are stored as numbers and
 * cast by small accessors at each use, while the highest levels are unpacked once by ParseJson.
 */
#pragma once
#include "Framework/Statics/DataBase.h"
#include "Game/Types/CurrencyInfo.h"
#include "Game/Types/WeaponTypes.h"

namespace Quorvel::Statics {

using namespace Vantrel;

// A grade of the special upgrades: what it gives, and what the next one costs.
struct SpecialUpgradeGradeData : Data {
    int UpgradeType1 = 0, UpgradeType2 = 0;
    // An amount of 25 means 0.025, or 2.5%. UpgradeAmount1 belongs to UpgradeType1, UpgradeAmount2
    // to UpgradeType2.
    int UpgradeAmount1 = 0, UpgradeAmount2 = 0; // in thousandths
    std::string UpgradeName1, UpgradeName2;
    int Cost1_Type = 0, Cost2_Type = 0;
    int64_t Cost1_Amount = 0, Cost2_Amount = 0;
    std::string CenterFx, GroundFx, MainWeaponFx, SubWeaponFx;

    // A plain cast without a check, like the accessors below: a number the enum lacks passes
    // through silently.
    E_BonusOption UpgradeOption1() const { return E_BonusOption(UpgradeType1); }
    E_BonusOption UpgradeOption2() const { return E_BonusOption(UpgradeType2); }
    E_StackableItemType CostType1() const { return E_StackableItemType(Cost1_Type); }
    E_StackableItemType CostType2() const { return E_StackableItemType(Cost2_Type); }
    FIELDS(SpecialUpgradeGradeData, Data, UpgradeType1, UpgradeType2, UpgradeAmount1, UpgradeAmount2, UpgradeName1, UpgradeName2,
           Cost1_Type, Cost2_Type, Cost1_Amount, Cost2_Amount, CenterFx, GroundFx, MainWeaponFx, SubWeaponFx)
};

// One level of one special upgrade, with the price of the level after it.
struct SpecialUpgradeLevelData : Data {
    int GradeLevel = 0, Level = 0;
    int UpgradeLevel = 0, OptionType = 0;
    // Same scale as the grade amounts: 150 is 0.15.
    int RateAmount = 0; // in thousandths
    int Cost1_Type = 0, Cost2_Type = 0, Cost3_Type = 0;
    int64_t Cost1_Amount = 0, Cost2_Amount = 0, Cost3_Amount = 0;

    E_BonusOption BonusOption() const { return E_BonusOption(OptionType); }
    E_StackableItemType CostType1() const { return E_StackableItemType(Cost1_Type); }
    E_StackableItemType CostType2() const { return E_StackableItemType(Cost2_Type); }
    E_StackableItemType CostType3() const { return E_StackableItemType(Cost3_Type); }
    // Keeps the order of the columns and leaves out slots whose type is Unknown, so an index in
    // the result need not match the column's number.
    std::vector<CurrencyInfo> Costs() const; // up to three
    FIELDS(SpecialUpgradeLevelData, Data, GradeLevel, Level, UpgradeLevel, OptionType, RateAmount, Cost1_Type, Cost2_Type, Cost3_Type,
           Cost1_Amount, Cost2_Amount, Cost3_Amount)
};

// A special upgrade.
struct SpecialUpgradeTypeData : Data {
    int OptionType = 0;
    std::string Title, Description, IconName;
    // Comma-separated integers, where the position is the grade; ParseJson turns it into
    // _maxLevelDict.
    std::string MaxLevelDatas; // its highest level in grade 1, 2 ...

    E_BonusOption BonusOption() const { return E_BonusOption(OptionType); }
    // Ask only for grades listed in MaxLevelDatas, counting from 1, and only after ParseJson has
    // run.
    int GetGradeMaxLevel(int grade) const { return _maxLevelDict.Get(grade); }

    void ParseJson() override;
    FIELDS(SpecialUpgradeTypeData, Data, OptionType, Title, Description, IconName, MaxLevelDatas)

private:
    // Derived from MaxLevelDatas, hence not in FIELDS.
    OrderedMap<int, int> _maxLevelDict;
};

} // namespace Quorvel::Statics
