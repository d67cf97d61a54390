/*
 * Answers what an ability does and costs at a given level from a table that need not list every
 * level. ParseJson runs first, row by row, and notes the highest level of each ability;
 * PrepareDatas then groups the rows and hands them to an interpolation helper. Lookups read that
 * shared static map, so they need both steps done.
 */
#include "Game/Statics/AbilityData.h"
#include "Engine/Text/Format.h"
#include "Game/Statics/Interpolation.h"
#include <algorithm>

namespace Quorvel::Statics {

struct AbilityLevels {
    int max = 0;
    InterpolationHelper<AbilityLevelUpCostInfo> rows;
};
static OrderedMap<E_AbilityType, AbilityLevels> abilities;

void AbilityLevelUpCostInfo::ParseJson() {
    AbilityType_Enum = ConvertEnum<E_AbilityType>(AbilityType);
    Cost1_Type_Enum = ConvertEnum<E_StackableItemType>(Cost1_Type);
    Cost2_Type_Enum = ConvertEnum<E_StackableItemType>(Cost2_Type);
    Cost3_Type_Enum = ConvertEnum<E_StackableItemType>(Cost3_Type);
    LockCondType_Enum = ConvertEnum<E_AbilityType>(LockCondType);
    int& max = abilities[AbilityType_Enum].max;
    // The highest level seen so far, and at least 1: rows for levels 1, 5 and 10 leave 10, in
    // whatever order they are read.
    max = std::max({max, CurLevel, 1});
}

void AbilityLevelUpCostInfo::PrepareDatas() {
    OrderedMap<E_AbilityType, std::vector<const AbilityLevelUpCostInfo*>> lists;
    for (auto* row : DataBase::GetValues<AbilityLevelUpCostInfo>()) lists[row->AbilityType_Enum].push_back(row);
    for (auto& member : InfoOfEnum<E_AbilityType>().members) {
        auto ability = E_AbilityType(member.number);
        // None is no real ability and needs no rows. Any other ability without rows is logged, and
        // the rest are still prepared.
        if (ability == E_AbilityType::None) continue;
        if (!lists.Contains(ability))
            Log::Error(Format("데이터가 없습니다! : type={0} ({1})", ability, "AbilityLevelUpCostInfo"));
        else
            abilities[ability].rows.Init(lists[ability], "CurLevel", {"EffectAmount", "Cost1_Amount"}, {"Cost2_Amount", "Cost3_Amount"});
    }
}

const AbilityLevelUpCostInfo* AbilityLevelUpCostInfo::GetAbilityLevelUpCostData(E_AbilityType abilityType, int curLevel) {
    auto* ability = abilities.Find(abilityType);
    if (!ability) {
        Log::Error(Format("데이터가 없습니다! : type={0}, level={1} ({2})", abilityType, curLevel, "AbilityLevelUpCostInfo"));
        return nullptr;
    }
    // Levels past the end use the last one: with a maximum of 10, level 12 is answered as 10. An
    // unknown ability has already returned null above, so callers must test the result, as
    // GetEffectAmount does.
    curLevel = std::min(curLevel, ability->max);
    auto* row = ability->rows.GetData(curLevel);
    if (!row) Log::Error(Format("데이터가 없습니다! : abilType({0}) level({1}) ({2})", abilityType, curLevel, "AbilityLevelUpCostInfo"));
    return row;
}

int64_t AbilityLevelUpCostInfo::GetEffectAmount(E_AbilityType abilityType, int curLevel) {
    auto* row = GetAbilityLevelUpCostData(abilityType, curLevel);
    return row ? row->EffectAmount : 0;
}

int AbilityLevelUpCostInfo::GetMaxLevel(E_AbilityType abilityType) {
    if (auto* ability = abilities.Find(abilityType)) return ability->max;
    Log::Error(Format("[AbilityLevelUpCostInfo.GetMaxLevel] 최대레벨값이 준비되지 않은 AbilityType 입니다 : {0}", abilityType));
    return 0;
}

bool AbilityLevelUpCostInfo::IsMaxLevel() const { return CurLevel >= GetMaxLevel(AbilityType_Enum); }
std::vector<CurrencyInfo> AbilityLevelUpCostInfo::Costs() const {
    // The first cost is listed whatever its type; the second and third are tested separately, so a
    // row may have a third without a second.
    std::vector<CurrencyInfo> costs{{Cost1_Type_Enum, Cost1_Amount}};
    if (Cost2_Type_Enum != E_StackableItemType::Unknown) costs.push_back({Cost2_Type_Enum, Cost2_Amount});
    if (Cost3_Type_Enum != E_StackableItemType::Unknown) costs.push_back({Cost3_Type_Enum, Cost3_Amount});
    return costs;
}

void AbilityListElementInfo::ParseJson() { Take(AbilityType_Enum, id, "id"); }

} // namespace Quorvel::Statics
