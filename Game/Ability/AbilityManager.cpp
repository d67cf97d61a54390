/*
 * Keeps the abilities' levels in the save record and answers what a level gives, costs and
 * requires. Init first gathers the lowest and highest level of each ability from the cost table,
 * then takes the record; reads and writes are both clamped to these bounds. A raise goes through
 * SetAbilityLevel, which stores the level, tells the listeners and reserves a save. The queries
 * about price, lock and stat start from GetAbilityLevel and the cost row of that level.
 */
#include "Game/Ability/AbilityManager.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/SaveData/SaveData_Ability.h"
#include "Game/Statics/AbilityData.h"
#include "Game/UserCurrency/CurrencyHelper.h"
#include <algorithm>

namespace Vantrel {

// GetStatModifications makes one entry for each pair, in this order. An ability left out here
// could still be levelled but would add nothing to that list.
static constexpr std::pair<E_AbilityType, EStat> stats[] = {
    {E_AbilityType::Hp, EStat::Hp},
    {E_AbilityType::Power, EStat::Dps},
    {E_AbilityType::AttackSpeed, EStat::AttackSpeedRate},
    {E_AbilityType::MoveSpeed, EStat::MoveSpeed},
    {E_AbilityType::Crit_Rate, EStat::CriticalRate},
    {E_AbilityType::Crit_Damage, EStat::CriticalDamageRate},
    {E_AbilityType::HPRegen, EStat::HpRegen},
    {E_AbilityType::DoubleAttack_Rate, EStat::DoubleAttackRate},
    {E_AbilityType::TripleAttack_Rate, EStat::TripleAttackRate},
    {E_AbilityType::Cargo, EStat::Cargo},
};

struct AbilityRun {
    OrderedMap<E_AbilityType, std::pair<int32_t, int32_t>> bounds; // the lowest and highest level that the tables have
};
static PerRun<AbilityRun> run;

bool AbilityManager::Init() {
    if (IsInit()) return true;
    auto& bounds = run->bounds;
    for (auto* row : DataBase::GetValues<AbilityLevelUpCostInfo>()) {
        // The first row seeds both ends, since a fresh pair of zeros would pull the lowest level
        // down to 0. Rows with levels 3, 1 and 2 end as 1 and 3.
        if (!bounds.Contains(row->AbilityType_Enum)) bounds[row->AbilityType_Enum] = {row->CurLevel, row->CurLevel};
        auto& [lowest, highest] = bounds[row->AbilityType_Enum];
        lowest = std::min(lowest, row->CurLevel);
        highest = std::max(highest, row->CurLevel);
    }
    if (!TakeRecord()) Log::Warning("[AbilityInfo - OnInit] ManagedData is null !");
    return IsInit();
}
void AbilityManager::Release() { LeaveRecord(), run.Reset(); }

int32_t AbilityManager::GetAbilityLevel(E_AbilityType ability) {
    if (!Record() || ability == E_AbilityType::None) {
        Log::Error(Record() ? "[AbilityInfo.GetLevel] E_AbilityType.None 타입의 Level을 받으려 합니다!"
                            : "[AbilityInfo.GetLevel] SaveData_Ability가 로드되지 않았습니다!");
        return -1;
    }
    auto& levels = Record()->AbilityLevelDict;
    // The first read of an ability puts its starting level into the record, so a getter changes
    // the dictionary here. No save is reserved for that.
    if (!levels.Contains(ability)) levels[ability] = ability == E_AbilityType::Power || ability == E_AbilityType::Cargo ? 1 : 0;
    auto* bound = run->bounds.Find(ability); // a level that no table knows could never be left
    // Only the result is clamped. With bounds of 0 and 50, a stored 60 reads as 50 and stays 60 in
    // the record.
    return bound ? std::clamp(levels[ability], bound->first, bound->second) : levels[ability];
}

void AbilityManager::IncreaseAbilityLevel(E_AbilityType ability) {
    if (!Record()) {
        Log::Error("[AbilityInfo.IncreaseLevel] SaveData_Ability가 로드되지 않았습니다!");
        return;
    }
    int32_t level = (Record()->AbilityLevelDict.Contains(ability) ? GetAbilityLevel(ability) : 1) + 1;
    SetAbilityLevel(ability, level);
    // One raise is counted twice, once under 0 and once under the ability's own number, while the
    // level reached is set rather than added.
    GlobalEventManager::AddEventCount(E_GlobalEventType::Upgrade, 1, 0);
    GlobalEventManager::AddEventCount(E_GlobalEventType::Upgrade, 1, int32_t(ability));
    GlobalEventManager::SetEventCount(E_GlobalEventType::Upgrade_Reached, level, int32_t(ability));
}

void AbilityManager::SetAbilityLevel(E_AbilityType ability, int32_t level) {
    static LogClassPrinter printer("AbilityManager", "ff4422");
    auto refuse = [](std::string_view why) { printer.Error("OnSetAbilityLevel", why); };
    auto* bound = run->bounds.Find(ability);
    // Clamping comes before the checks, so 51 with bounds of 0 and 50 is stored as 50 without an
    // error. An ability that the table does not have becomes level 1 and is then refused by the
    // row lookup.
    level = bound ? std::clamp(level, bound->first, bound->second) : 1;
    if (ability == E_AbilityType::None) return refuse("E_AbilityType.None 타입의 Level을 상승시키려 합니다!");
    if (!Record()) return refuse("SaveData_Ability가 로드되지 않았습니다!");
    // Catches a level that lies within the bounds but has no row, which the lowest and highest
    // alone cannot tell.
    if (!AbilityLevelUpCostInfo::GetAbilityLevelUpCostData(ability, level))
        return refuse(Format("statics 시트에 abilityType({0}), level({1})의 데이터가 없습니다.", ability, level));
    Record()->AbilityLevelDict[ability] = level;
    // The level is stored before the event, so a listener that asks for it gets the new one.
    OnChangeAbilityLevel(ability, level);
    Record()->ReserveSave();
}

const AbilityLevelUpCostInfo* AbilityManager::GetCurrentRow(E_AbilityType ability) {
    return AbilityLevelUpCostInfo::GetAbilityLevelUpCostData(ability, GetAbilityLevel(ability));
}

int64_t AbilityManager::GetAbilityStat(E_AbilityType ability) {
    return AbilityLevelUpCostInfo::GetEffectAmount(ability, GetAbilityLevel(ability));
}

bool AbilityManager::IsPurchasable(E_AbilityType ability) {
    // An ability counts only once it is in the dictionary. This is tested before GetCurrentRow,
    // whose level read would add it.
    if (ability == E_AbilityType::None || !Record() || !Record()->AbilityLevelDict.Contains(ability)) return false;
    auto* row = GetCurrentRow(ability);
    return row && !row->IsMaxLevel() && !IsLockAbility(ability) && CurrencyHelper::CanPay(row->Costs());
}

bool AbilityManager::IsLockAbility(E_AbilityType ability) {
    auto* row = GetCurrentRow(ability);
    // A missing row counts as locked, which blocks a purchase. Otherwise a requirement of level 10
    // locks while the other ability is at 9 and opens at 10.
    if (!row) return true;
    return row->LockCondType_Enum != E_AbilityType::None && GetAbilityLevel(row->LockCondType_Enum) < row->LockCondLevel;
}

bool AbilityManager::CanAnyAbilityBeUpgraded() {
    if (!Record()) return false;
    // Goes through the stored abilities, so one that was never read or set is not considered.
    for (auto& [ability, level] : Record()->AbilityLevelDict)
        if (ability != E_AbilityType::Crit_Damage && IsPurchasable(ability)) return true;
    return false;
}

std::vector<StatModification> AbilityManager::GetStatModifications() {
    std::vector<StatModification> modifications;
    for (auto [ability, stat] : stats) modifications.push_back({stat, EStatContentType::Ability, GetAbilityStat(ability)});
    return modifications;
}

} // namespace Vantrel
