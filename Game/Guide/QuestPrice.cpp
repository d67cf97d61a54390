/*
 * Works out what a quest still costs the hero. PriceOf(quest) picks a case by the quest's
 * condition type and either asks a manager directly or uses one of the helpers for abilities,
 * special upgrades, weapon levels and draws. The helpers that sum several steps first ask
 * CurrencyHelper::CanPay: when the next step is affordable they answer with that step alone,
 * otherwise with the amount up to the goal. The result follows the managers' current state, and an
 * empty Price stands for nothing to gather.
 */
#include "Game/Guide/QuestPrice.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Ability/SpecialUpgradeManager.h"
#include "Game/Building/BuildingController.h"
#include "Game/Gacha/GachaManager.h"
#include "Game/Guide/GoodsGuide.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/AbilityData.h"
#include "Game/Statics/QuestData.h"
#include "Game/Statics/SpecialUpgradeData.h"
#include "Game/UserCurrency/CurrencyHelper.h"
#include "Game/Weapon/WeaponForge.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

static Price PriceOf(E_AbilityType ability) {
    if (!AbilityListElementInfo::Get(int(ability))) return {};
    // The row of the current level holds the cost of the step to the next one. For a locked
    // ability the same row names the ability that opens it, and the call repeats with that one
    // until it meets one that is not locked.
    auto* row = AbilityLevelUpCostInfo::GetAbilityLevelUpCostData(ability, AbilityManager::GetAbilityLevel(ability));
    return AbilityManager::IsLockAbility(ability) ? PriceOf(row->LockCondType_Enum) : row->Costs(); // the one that unlocks it comes first
}
// All levels that he still lacks, unless he can buy the next one now: he comes home with full pockets.
static Price PriceOf(E_AbilityType ability, int32_t level) {
    Price next = PriceOf(ability);
    // For a locked ability, next is the price of another ability, so this one's rows must not be
    // added to it.
    if (AbilityManager::IsLockAbility(ability) || CurrencyHelper::CanPay(next)) return next;
    // next already holds the current level's row, so the sum starts one above it and stops before
    // the goal: from level 5 to 8 it takes rows 5, 6 and 7. Amounts are added only to currencies
    // that next already lists.
    for (int32_t own = AbilityManager::GetAbilityLevel(ability) + 1; own < level; ++own)
        if (auto* row = AbilityLevelUpCostInfo::GetAbilityLevelUpCostData(ability, own))
            for (auto& cost : row->Costs())
                for (auto& sum : next)
                    if (sum.CostType == cost.CostType) sum.Amount += cost.Amount;
    return next;
}
static Price PriceOfSpecialUpgrade() { // any of them will do; when all stand at the grade's end, the next grade comes first
    Price first;
    for (E_BonusOption option : SpecialUpgradeManager::GetEnableUpgradeTypes()) {
        auto* level = SpecialUpgradeManager::GetCurUpgradeLevelData(option);
        if (!level || SpecialUpgradeManager::IsGradeMaxLevel(option)) continue;
        // One affordable option is enough, so the answer is empty even if dearer options came
        // before it.
        if (CurrencyHelper::CanPay(level->Costs())) return {};
        if (first.empty()) first = level->Costs();
    }
    auto* grade = DataBase::Get<SpecialUpgradeGradeData>(SpecialUpgradeManager::CurGradeLevel());
    // The grade's own price counts only when the loop found no level left to pay for; at the
    // highest grade there is nothing further.
    if (!first.empty() || !grade || SpecialUpgradeManager::CurGradeLevel() == SpecialUpgradeManager::MAX_SPECIAL_LEVEL) return first;
    return {{grade->CostType1(), grade->Cost1_Amount}, {grade->CostType2(), grade->Cost2_Amount}};
}
// Up to that level, unless he can pay the next one now
static Price PriceOfLevels(const OwnedWeapon& weapon, int64_t level) {
    E_StackableItemType type{};
    int64_t amount = 0;
    // An empty slot gives one entry with amount zero, not an empty Price.
    if (!weapon) return {{type, amount}};
    WeaponForge::GetRequireGold(weapon->Level, type, amount);
    const Price next{{type, amount}};
    if (CurrencyHelper::CanPay(next)) return next;
    WeaponForge::GetRequireGoldRange(weapon->Level, int32_t(level), type, amount);
    return {{type, amount}};
}
// So many, unless he can pay one now.
static Price PriceOfDraws(int64_t count) {
    constexpr int64_t most = 10;
    const Price one{{GachaManager::SmithyCostType(), GachaManager::SmithyCost()}};
    if (CurrencyHelper::CanPay(one)) return one;
    // With a cost of 30, a count of 4 gives 120 and a count of 25 gives 300. The cap also keeps a
    // count of INT64_MAX from overflowing the product.
    return {{one[0].CostType, one[0].Amount * std::min(count, most)}};
}
Price PriceOf(const QuestData& quest) {
    using enum E_GlobalEventType;
    const int64_t rest = quest.Condition_Value - QuestManager::GetProgressValue(quest.GroupId);
    const Price draw = PriceOfDraws(1), draws = PriceOfDraws(INT64_MAX);
    switch (quest.Condition_Type_Enum) {
    case Build_SpecificBuilding_LevelUp: return BuildingController::AskedToGrow() ? BuildingController::AskedPrice() : draws;
    case Upgrade: return quest.Condition_Param ? PriceOf(E_AbilityType(quest.Condition_Param)) : Price{};
    case Upgrade_Reached: return PriceOf(E_AbilityType(quest.Condition_Param), int32_t(quest.Condition_Value));
    case UpgradeSpecialStat: return PriceOfSpecialUpgrade();
    case Weapon_LevelUp:
    case Weapon_Level_Reached: {
        const bool isCount = quest.Condition_Type_Enum == Weapon_LevelUp;
        auto step = isCount ? E_TutoProgress::LevelUpWeapon : E_TutoProgress::ReachWeaponLevel;
        const OwnedWeapon weapon = WeaponSlots::GetWeaponStatusAtSlotIndex(WeaponSlots::SlotAskedToGrow(step));
        // Weapon_LevelUp counts steps, so its goal is relative: a weapon at level 12 with 3 steps
        // left goes to 15. Weapon_Level_Reached names the level itself.
        if (WeaponForge::ComesFirst(step) == step) return PriceOfLevels(weapon, isCount ? weapon->Level + rest : quest.Condition_Value);
        // Another step comes before this one: nothing is needed while there are weapons for it,
        // otherwise one draw.
        return WeaponForge::HasWeaponsFor(step) ? Price{} : draw;
    }
    case Weapon_Merge:
    case Weapon_BatchMerge:
    case Weapon_Recycle:
        if (quest.Condition_Type_Enum == Weapon_Recycle ? WeaponForge::IsRecyclable() : WeaponForge::IsMergeAble()) return {};
        return quest.Condition_Param ? draws : draw; // without such weapons one draws first, and the rare ones take long
    case Smithy_Gacha: return PriceOfDraws(rest);
    case UnlockWeaponSlot:
        if (WeaponSlots::IsWaitingForLevel(WeaponSlots::UnlockedSlotCount())) return {GoodsGuide::Prey};
        [[fallthrough]];
    case Chest_SlotOpen: return BuildingController::AskedPrice();
    default: return {};
    }
}

} // namespace Vantrel
