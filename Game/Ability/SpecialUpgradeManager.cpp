/*
 * Keeps the rules and saved progress of the special upgrades: Init indexes the type and level
 * tables by option, and later calls combine those indexes with the saved record. Most questions
 * come down to two numbers, the clamped grade from CurGradeLevel and the cap of an option in that
 * grade. Buying a level or a grade writes the record first and raises its event afterwards, so
 * listeners read the new state. Init has to come before the rest, because until then no option is
 * known and levels read as 0.
 */
#include "Game/Ability/SpecialUpgradeManager.h"
#include "Engine/Rendering/ParticleSystem.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Resources/Template.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/SaveData/SaveData_SpecialUpgrade.h"
#include "Game/Statics/MilestonePresetData.h"
#include "Game/Statics/QuestData.h"
#include "Game/Statics/SpecialUpgradeData.h"
#include "Game/UserCurrency/CurrencyHelper.h"
#include "Game/UserCurrency/Purse.h"
#include <map>

namespace Vantrel {

static const LogClassPrinter& Printer() {
    static const LogClassPrinter printer("SpecialUpgradeManager", "5d1698");
    return printer;
}

// Both maps point at rows that DataBase hands out. Init fills them and Release empties them.
struct SpecialUpgradeRun {
    OrderedMap<E_BonusOption, const SpecialUpgradeTypeData*> options; // that can be upgraded, in order
    std::map<std::pair<E_BonusOption, int32_t>, const SpecialUpgradeLevelData*> levels;
};
static PerRun<SpecialUpgradeRun> run;

void SpecialUpgradeManager::Init() {
    // A record that is already there ends the call, so a second Init neither fills the maps again
    // nor adds the quest listener twice.
    if (Record()) return;
    if (!TakeRecord()) {
        Printer().Error("Init", "ManagedData is null !");
        return;
    }
    for (auto* row : DataBase::GetValues<SpecialUpgradeTypeData>()) {
        E_BonusOption option = row->BonusOption();
        // The first row of an option wins, and a later duplicate is logged and skipped.
        if (run->options.Contains(option)) {
            Printer().Error("Init",
                            Format("SpecialUpgradeTypeData에 중복된 OptionType이 있습니다. id({0}) optionType({1})", row->id, option));
            continue;
        }
        run->options[option] = row;
        // An option new to the save starts at level 0. GetCurGradeStatLevel and ChangeGrade pass
        // over options without a saved level, so each listed option needs this entry.
        if (!Record()->HasUpgradeLevel(option)) Record()->SetUpgradeLevel(option, 0);
    }
    // try_emplace keeps the first row when two share the same option and level.
    for (auto* row : DataBase::GetValues<SpecialUpgradeLevelData>()) run->levels.try_emplace({row->BonusOption(), row->UpgradeLevel}, row);
    QuestManager::OnQuestReceived.Add(&ReceiveQuest);
}

void SpecialUpgradeManager::Release() {
    QuestManager::OnQuestReceived.Remove(&ReceiveQuest);
    run.Reset();
}

void SpecialUpgradeManager::ReceiveQuest(int32_t questGroupId) {
    auto* quest = QuestManager::CurrentQuest(questGroupId);
    if (quest && quest->Condition_Type_Enum == E_GlobalEventType::UpgradeSpecialStat)
        OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenBuildingSpecialUpgrade, true);
}

// ---- Levels. An option's cap is its highest level in a grade; the next grade begins there.

static int32_t Cap(E_BonusOption option, int32_t grade) {
    // An unknown option has cap 0 in any grade, so its level range is empty and callers need no
    // check of their own.
    auto* type = run->options.Get(option);
    return type ? type->GetGradeMaxLevel(grade) : 0;
}

// The saved grade is forced into 1 to 5 on reading, which keeps the loops and cap lookups below
// within the known grades.
int32_t SpecialUpgradeManager::CurGradeLevel() { return Record() ? std::clamp(Record()->GradeLevel(), 1, MAX_SPECIAL_LEVEL) : 1; }
// The saved level is fitted between the cap of the previous grade and that of the current one.
// With caps of 10 and 20 for grades 1 and 2, a saved 7 reads as 10 in grade 2 and a saved 25 reads
// as 20.
int32_t SpecialUpgradeManager::GetStatLevel(E_BonusOption option) {
    if (!Record()) return 0;
    int32_t grade = CurGradeLevel(), lowest = Cap(option, grade - 1); // whatever the caps were when he paid
    // std::clamp needs its upper bound to be no less than its lower, and the max keeps that true
    // even if a grade's cap lies below the one before.
    return std::clamp(Record()->GetUpgradeLevel(option), lowest, std::max(lowest, Cap(option, grade)));
}

std::vector<E_BonusOption> SpecialUpgradeManager::GetEnableUpgradeTypes() {
    std::vector<E_BonusOption> all;
    for (auto& [option, type] : run->options) all.push_back(option);
    return all;
}

const SpecialUpgradeTypeData* SpecialUpgradeManager::GetStatTypeData(E_BonusOption option) {
    auto* type = run->options.Get(option);
    if (!type) Printer().Error("GetStatTypeData", Format("활성화되지 않은 옵션입니다! bonusOption({0})", option));
    return type;
}

const SpecialUpgradeLevelData* SpecialUpgradeManager::GetLevelData(E_BonusOption option, int32_t level) {
    auto row = run->levels.find({option, level});
    return row == run->levels.end() ? nullptr : row->second;
}

int32_t SpecialUpgradeManager::GetNextStatLevelAmount(E_BonusOption option) {
    auto* next = GetNextUpgradeLevelData(option);
    return next ? next->RateAmount : -1;
}

// Looks for the first grade with a cap other than 0. If there is none the top grade is returned,
// with an error line only when the option is a listed one.
int32_t SpecialUpgradeManager::GetUnlockGrade(E_BonusOption option) {
    for (int32_t grade = 1; grade <= MAX_SPECIAL_LEVEL; ++grade)
        if (Cap(option, grade)) return grade;
    if (run->options.Contains(option)) Printer().Error("GetUnlockGrade", Format("언락될 수 없는 스탯입니다! ({0})", option));
    return MAX_SPECIAL_LEVEL;
}

// Counts from the previous grade's cap: a total level of 13 after a cap of 10 gives 3. Right after
// a grade is bought this falls to 0 by itself, because the cap subtracted has moved up while the
// level stays.
int32_t SpecialUpgradeManager::GetCurGradeStatLevel(E_BonusOption option) {
    bool hasLevel = run->options.Contains(option) && Record() && Record()->HasUpgradeLevel(option);
    return hasLevel ? GetStatLevel(option) - Cap(option, CurGradeLevel() - 1) : 0;
}
int32_t SpecialUpgradeManager::GetUpgradeMaxLevel(E_BonusOption option, int32_t grade) {
    return Cap(option, grade) - Cap(option, grade - 1);
}
// An option that gains no levels in this grade has 0 of 0 and so counts as full, which keeps it
// from blocking the next grade.
bool SpecialUpgradeManager::IsGradeMaxLevel(E_BonusOption option) {
    return run->options.Contains(option) && GetCurGradeStatLevel(option) == GetUpgradeMaxLevel(option);
}

int32_t SpecialUpgradeManager::GetTotalCurUpgradeExp() {
    int32_t sum = 0;
    for (auto& [option, type] : run->options) sum += GetCurGradeStatLevel(option);
    return sum;
}
int32_t SpecialUpgradeManager::GetMaxUpgradeCount() {
    int32_t sum = 0;
    if (CurGradeLevel() < MAX_SPECIAL_LEVEL)
        for (auto& [option, type] : run->options) sum += GetUpgradeMaxLevel(option);
    return sum;
}

// Both ends are allowed. The lower one is the previous grade's cap, the level at which an option
// enters the grade.
bool SpecialUpgradeManager::CanChangeStatLevel(E_BonusOption option, int32_t grade, int32_t level) {
    return run->options.Contains(option) && Cap(option, grade - 1) <= level && level <= Cap(option, grade);
}

// ---- Buying

bool SpecialUpgradeManager::IsPurchasableCostType(E_StackableItemType type, int64_t amount) {
    return type == E_StackableItemType::Unknown || Purse::CheckStackableItemEnough(type, amount);
}

void SpecialUpgradeManager::IncreaseUpgradeLevel(E_BonusOption option) {
    if (!run->options.Contains(option)) {
        Printer().Error("IncreaseUpgradeLevel", Format("활성화되지 않은 옵션입니다! statType({0})", option));
        return;
    }
    // At the cap the next level falls outside the grade's range, so the check below refuses it and
    // nothing is written.
    int32_t grade = CurGradeLevel(), level = GetStatLevel(option) + 1;
    if (!CanChangeStatLevel(option, grade, level)) {
        Printer().Error("IncreaseUpgradeLevel",
                        Format("스탯 업그레이드 실패! statType({0}) CurGradeLevel({1}) requireLevel({2})", option, grade, level));
        return;
    }
    Record()->SetUpgradeLevel(option, level);
    OnChangeStatLevel();
    // IsFinishOnboarding reads this same counter.
    GlobalEventManager::AddEventCount(E_GlobalEventType::UpgradeSpecialStat, 1, 0);
}

bool SpecialUpgradeManager::CanUpgradeGrade() {
    int32_t grade = CurGradeLevel();
    auto* row = DataBase::Get<SpecialUpgradeGradeData>(grade);
    if (!row) {
        Printer().Error("CanUpgradeGrade", Format("SpecialUpgradeGradeData 데이터가 없습니다.({0})", grade));
        return false;
    }
    // The sums run over the same options, so they are equal when each option is full. The top
    // grade needs its own test, because there the maximum is reported as 0 and a total of 0 would
    // match it.
    return IsPurchasableCostType(row->CostType1(), row->Cost1_Amount) && IsPurchasableCostType(row->CostType2(), row->Cost2_Amount) &&
           grade != MAX_SPECIAL_LEVEL && GetTotalCurUpgradeExp() == GetMaxUpgradeCount();
}

// CanUpgradeGrade judges the current grade while the price comes from the row of the given one, so
// callers must pass the current grade.
bool SpecialUpgradeManager::TryPurchaseGrade(int32_t grade) {
    auto* row = DataBase::Get<SpecialUpgradeGradeData>(grade);
    if (!row || !CanUpgradeGrade()) return false;
    Purse::TryPayStackableItem(row->CostType1(), row->Cost1_Amount);
    if (row->CostType2() != E_StackableItemType::Unknown) Purse::TryPayStackableItem(row->CostType2(), row->Cost2_Amount);
    // The options' levels are left as they are, since the end of the old grade is the start of the
    // new one.
    IncreaseGradeLevel();
    OnChangeGrade();
    return true;
}
void SpecialUpgradeManager::IncreaseGradeLevel() {
    if (Record()) Record()->SetGradeLevel(CurGradeLevel() + 1);
}

bool SpecialUpgradeManager::CanAnySpecialUpgradable() {
    if (!OnBoardingManager::IsOpenedType(E_OpenContentsType::OpenBuildingSpecialUpgrade) || CurGradeLevel() == MAX_SPECIAL_LEVEL)
        return false;
    if (CanUpgradeGrade()) return true;
    // The price is read from the row of the level the option stands at, not of the level it would
    // reach.
    for (auto& [option, type] : run->options)
        if (auto* row = GetCurUpgradeLevelData(option); row && !IsGradeMaxLevel(option) && CurrencyHelper::CanPay(row->Costs()))
            return true;
    return false;
}

bool SpecialUpgradeManager::IsFinishOnboarding() {
    return GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::UpgradeSpecialStat, 0) > 0;
}

// A level's amount stands for the whole option and is taken once, while grade bonuses add up from
// grade 1 to the current one. An option at 300 with a bonus of 50 in each of grades 1 and 2 gives
// 400 in grade 2.
std::vector<StatModification> SpecialUpgradeManager::GetStatModifications() {
    OrderedMap<E_BonusOption, int32_t> sums;
    for (auto& [option, type] : run->options)
        if (auto* row = GetCurUpgradeLevelData(option)) sums[option] = row->RateAmount;
    for (int32_t grade = 1; grade <= CurGradeLevel(); ++grade)
        if (auto* row = DataBase::Get<SpecialUpgradeGradeData>(grade)) {
            // A negative amount counts as 0, so a grade can't lower a stat.
            sums[row->UpgradeOption1()] += std::max(0, row->UpgradeAmount1);
            sums[row->UpgradeOption2()] += std::max(0, row->UpgradeAmount2);
        }
    std::vector<StatModification> modifications;
    for (auto& [option, sum] : sums) modifications.push_back({GetBonusStatType(option), EStatContentType::SpecialUpgrade, sum});
    return modifications;
}

// ---- What a grade shows

static SceneObject* CreateEffect(std::string SpecialUpgradeGradeData::*column, SceneObject* parent) {
    auto* row = DataBase::Get<SpecialUpgradeGradeData>(SpecialUpgradeManager::CurGradeLevel());
    if (!row || (row->*column).empty()) return nullptr;
    const std::string& name = row->*column;
    if (!ParticleSystem::Has(name)) {
        Printer().Error("CreateEffect", "특수 업그레이드 이펙트 리소스가 없습니다. path(Ability/Special/Fx/" + name + ")");
        return nullptr;
    }
    return ParticleSystem::AddTo(parent, name)->GetObject();
}
SceneObject* SpecialUpgradeManager::CreateGroundFx(SceneObject* parent) { return CreateEffect(&SpecialUpgradeGradeData::GroundFx, parent); }
SceneObject* SpecialUpgradeManager::CreateCenterFx(SceneObject* parent) { return CreateEffect(&SpecialUpgradeGradeData::CenterFx, parent); }
SceneObject* SpecialUpgradeManager::CreateMainWeaponFx(SceneObject* parent) {
    return CreateEffect(&SpecialUpgradeGradeData::MainWeaponFx, parent);
}
SceneObject* SpecialUpgradeManager::CreateSubWeaponFx(SceneObject* parent) {
    return CreateEffect(&SpecialUpgradeGradeData::SubWeaponFx, parent);
}

// ---- For the developer's console

void SpecialUpgradeManager::ChangeGrade(int32_t grade) {
    // A grade without a row is refused before anything is written.
    if (!Record() || !DataBase::Get<SpecialUpgradeGradeData>(grade)) return;
    Record()->SetGradeLevel(grade);
    // Each option goes to the previous grade's cap. With caps of 10 and 20, a change to grade 2
    // sets it to 10, whatever it had before.
    for (auto& [option, type] : run->options)
        if (Record()->HasUpgradeLevel(option)) Record()->SetUpgradeLevel(option, Cap(option, grade - 1));
    // Both events wait until grade and levels are written, so no listener sees the new grade with
    // old levels.
    OnChangeGrade();
    OnChangeStatLevel();
}

void SpecialUpgradeManager::ChangeGrade(std::string_view grade) {
    int32_t number;
    // Text that isn't a number is ignored.
    if (TryParse(grade, number)) ChangeGrade(number);
}

// Raises neither OnChangeGrade nor OnChangeStatLevel itself.
void SpecialUpgradeManager::ResetGradeLevel() {
    if (!Record()) return;
    Record()->SetGradeLevel(1);
    Record()->ResetUpgradeLevels();
}

// The grade is not used and the level is stored unchecked. GetStatLevel still clamps it on
// reading, and SetPresetData tests the range before calling.
void SpecialUpgradeManager::SetStatLevel(E_BonusOption option, int32_t, int32_t level) {
    if (Record()) Record()->SetUpgradeLevel(option, level);
}

void SpecialUpgradeManager::SetPresetData(int32_t presetId) {
    auto* preset = MilestonePresetData::Get(presetId);
    if (!preset) return;
    // The grade comes first because it resets the options to its beginning. A preset level outside
    // the grade's range is then skipped and leaves its option there.
    ChangeGrade(preset->Lv_Sp_Grade);
    // The first pair spells out its type so that the bare braces after it can take the same one.
    for (auto [option, level] : {std::pair{E_BonusOption::DpsMult, preset->Lv_Sp_Power},
                                 {E_BonusOption::CargoMult, preset->Lv_Sp_Cargo},
                                 {E_BonusOption::HpMult, preset->Lv_Sp_Hp},
                                 {E_BonusOption::LifeStealAdd, preset->Lv_Sp_LifeSteal},
                                 {E_BonusOption::MoveSpeedMult, preset->Lv_Sp_MoveSpeed},
                                 {E_BonusOption::HPRegenMult, preset->Lv_Sp_HPRegen},
                                 {E_BonusOption::CritRateAdd, preset->Lv_Sp_Crit_Rate},
                                 {E_BonusOption::DoubleAttackRate, preset->Lv_Sp_DoubleAttack_Rate},
                                 {E_BonusOption::SkillDamageMult, preset->Lv_Sp_SkillDamage},
                                 {E_BonusOption::TrippleAttackRate, preset->Lv_Sp_TripleAttack_Rate},
                                 {E_BonusOption::SkillCooldownAdd, preset->Lv_Sp_SkillCooldown}})
        if (CanChangeStatLevel(option, preset->Lv_Sp_Grade, level)) SetStatLevel(option, preset->Lv_Sp_Grade, level);
    OnChangeStatLevel();
}

} // namespace Vantrel
