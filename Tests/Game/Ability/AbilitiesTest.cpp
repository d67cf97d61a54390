/*
 * Plays through the rules for buying ability levels and special grades by calling the managers
 * directly, without a screen. Prices, caps and locks are read from the data tables where possible,
 * so most expectations follow a change of balance. The managers keep their state statically and a
 * test changes it step by step, which makes the order of the calls matter. Restart stands between
 * steps to show that levels and grades come back from the save.
 */
#include "Game/Ability/AbilityManager.h"
#include "Game/Ability/SpecialUpgradeManager.h"
#include "Game/Battle/PlayerStatCalculator.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_SpecialUpgrade.h"
#include "Game/Statics/AbilityData.h"
#include "Game/Statics/SpecialUpgradeData.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Tests/Game/Rules.h"

using namespace Vantrel;

class Abilities : public Rules {};

TEST_F(Abilities, BeginWithWhatTheHeroCan) {
    PlayerStatCalculator hero;
    // Both sources have to be registered before Recalculate, which is what gathers their modifiers
    // into the stats.
    hero.RegistStatModifier(AbilityManager::GetStatModifications);
    hero.RegistStatModifier(SpecialUpgradeManager::GetStatModifications);
    hero.Recalculate();
    EXPECT_EQ(hero.GetStatValue(EStat::Cargo), 15);
    EXPECT_EQ(hero.GetStatValue(EStat::AttackSpeedRate), 1000);
    EXPECT_EQ(hero.GetStatValue(EStat::CriticalDamageRate), 1500);
    EXPECT_GE(hero.GetStatValue(EStat::MoveSpeed), 30);
    EXPECT_EQ(NewErrors(), 0);
}

TEST_F(Abilities, AreBoughtLevelByLevel) {
    using enum E_AbilityType;
    EXPECT_FALSE(AbilityManager::IsPurchasable(Power)); // nobody asked for its level yet
    // This read also prepares the level for the checks below; before it, the ability could not be
    // bought at all.
    EXPECT_EQ(AbilityManager::GetAbilityLevel(Power), 1);
    EXPECT_FALSE(AbilityManager::CanAnyAbilityBeUpgraded());
    // The price of the next level stands in the row of the current one, so going from 1 to 2 is
    // paid by row 1.
    UserCurrencyManager::SetGold(AbilityLevelUpCostInfo::GetAbilityLevelUpCostData(Power, 1)->Cost1_Amount);
    EXPECT_TRUE(AbilityManager::IsPurchasable(Power));
    EXPECT_TRUE(AbilityManager::CanAnyAbilityBeUpgraded());
    AbilityManager::IncreaseAbilityLevel(Power);
    EXPECT_EQ(AbilityManager::GetAbilityLevel(Power), 2);
    // The event holds the level reached and not the number of purchases: one purchase has been
    // made, and the count is 2.
    EXPECT_EQ(GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Upgrade_Reached, int32_t(Power)), 2);
    // A level beyond the table is cut to the last one instead of being stored as given.
    AbilityManager::SetAbilityLevel(Power, 100'000);
    EXPECT_EQ(AbilityManager::GetAbilityLevel(Power), AbilityLevelUpCostInfo::GetMaxLevel(Power));
    EXPECT_FALSE(AbilityManager::IsPurchasable(Power));
    Restart();
    EXPECT_EQ(AbilityManager::GetAbilityLevel(Power), AbilityLevelUpCostInfo::GetMaxLevel(Power));

    for (auto* row : AbilityListElementInfo::GetAllData()) {
        auto* first = AbilityLevelUpCostInfo::GetAbilityLevelUpCostData(row->AbilityType_Enum,
                                                                        AbilityManager::GetAbilityLevel(row->AbilityType_Enum));
        // The lock is worked out again from the row of the ability's present level: it waits while
        // the ability named there is below the level asked for. A row without a condition is open.
        // Power stands at its highest level here, so conditions on it are met.
        bool waits = first->LockCondType && AbilityManager::GetAbilityLevel(first->LockCondType_Enum) < first->LockCondLevel;
        EXPECT_EQ(AbilityManager::IsLockAbility(row->AbilityType_Enum), waits) << row->Title;
    }
}

TEST_F(Abilities, AllFiveSpecialGradesCanBePaid) {
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenBuildingSpecialUpgrade, true);
    // The last grade is left out because nothing can be bought beyond it. Starting from grade 1,
    // four purchases lead to grade 5.
    for (int32_t grade = 1; grade < SpecialUpgradeManager::MAX_SPECIAL_LEVEL; ++grade) {
        SCOPED_TRACE(grade);
        EXPECT_EQ(SpecialUpgradeManager::GetTotalCurUpgradeExp(), 0);
        EXPECT_GT(SpecialUpgradeManager::GetMaxUpgradeCount(), 0);
        for (E_BonusOption option : SpecialUpgradeManager::GetEnableUpgradeTypes())
            while (!SpecialUpgradeManager::IsGradeMaxLevel(option)) {
                // The amount has to be read before the increase, since afterwards the same call
                // would speak of the level after that.
                int32_t amount = SpecialUpgradeManager::GetNextStatLevelAmount(option);
                SpecialUpgradeManager::IncreaseUpgradeLevel(option);
                EXPECT_EQ(SpecialUpgradeManager::GetCurUpgradeLevelData(option)->RateAmount, amount);
                // If an increase changed nothing, IsGradeMaxLevel would stay false and the loop
                // would never end.
                if (HasFailure()) return;
            }
        EXPECT_FALSE(SpecialUpgradeManager::TryPurchaseGrade(grade)); // the purse is empty
        auto* price = DataBase::Get<SpecialUpgradeGradeData>(grade);
        // One piece of the first currency is missing while the second is complete, so a check that
        // looks at just one of them, or at the filled levels alone, would show the mark too early.
        UserCurrencyManager::AddStackableItem(price->CostType1(), price->Cost1_Amount - 1, false);
        UserCurrencyManager::AddStackableItem(price->CostType2(), price->Cost2_Amount, false);
        EXPECT_FALSE(SpecialUpgradeManager::CanAnySpecialUpgradable()) << "a red mark, and everything says MAX";
        UserCurrencyManager::AddStackableItem(price->CostType1(), 1, false);
        EXPECT_TRUE(SpecialUpgradeManager::CanAnySpecialUpgradable());
        EXPECT_TRUE(SpecialUpgradeManager::TryPurchaseGrade(grade));
        // The purse held exactly the price, so zero proves that both parts were taken in full. It
        // also lets the next grade start with nothing.
        EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount(price->CostType1()), 0);
        EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount(price->CostType2()), 0);
        Restart(); // and goes on where it was
    }
    EXPECT_EQ(SpecialUpgradeManager::CurGradeLevel(), 5);
    EXPECT_EQ(SpecialUpgradeManager::GetMaxUpgradeCount(), 0);
    EXPECT_FALSE(SpecialUpgradeManager::CanUpgradeGrade());
    EXPECT_TRUE(SpecialUpgradeManager::IsFinishOnboarding());
    EXPECT_EQ(NewErrors(), 0);
}

// With an update the caps may lie above or below what he has bought.
TEST_F(Abilities, NoLevelFromBeforeAnUpdateStopsHimAtHisGrade) {
    constexpr auto Option = E_BonusOption::DpsMult;
    UserCurrencyManager::SetGold(100'000'000);
    UserCurrencyManager::SetStackableItem(E_StackableItemType::Stackable_SoulStone2, 1000);
    for (int32_t saved : {0, 2, 4, 10, 12}) {
        SCOPED_TRACE(saved);
        // The grade survives Restart, so each round sets it anew before the levels that belong to
        // it.
        SpecialUpgradeManager::ChangeGrade(2);
        // The other options are filled to their caps, which leaves the one under test to decide
        // whether the grade is complete.
        for (auto option : SpecialUpgradeManager::GetEnableUpgradeTypes())
            SpecialUpgradeManager::SetStatLevel(option, 2, SpecialUpgradeManager::GetStatTypeData(option)->GetGradeMaxLevel(2));
        SpecialUpgradeManager::SetStatLevel(Option, 2, saved);
        Restart();
        EXPECT_EQ(SaveDataManager::GetData<SaveData_SpecialUpgrade>()->GetUpgradeLevel(Option), saved) << "it stays as it came";
        // A saved level at or above the cap has to count as full and skip this loop. One below it
        // climbs in steps of one, so a jump or a standstill is a failure and ends the loop.
        while (!SpecialUpgradeManager::IsGradeMaxLevel(Option) && !HasFailure()) {
            int32_t level = SpecialUpgradeManager::GetStatLevel(Option);
            SpecialUpgradeManager::IncreaseUpgradeLevel(Option);
            EXPECT_EQ(SpecialUpgradeManager::GetStatLevel(Option), level + 1);
        }
        EXPECT_TRUE(SpecialUpgradeManager::CanUpgradeGrade());
    }
}

TEST_F(Abilities, DevelopersCanSetAGrade) {
    SpecialUpgradeManager::ChangeGrade("3");
    for (E_BonusOption option : SpecialUpgradeManager::GetEnableUpgradeTypes())
        EXPECT_EQ(SpecialUpgradeManager::GetCurGradeStatLevel(option), 0);
    // One number above the top grade, one word and one empty text: each has to leave grade 3 as it
    // was.
    for (const char* wrong : {"9", "three", ""}) SpecialUpgradeManager::ChangeGrade(wrong);
    EXPECT_EQ(SpecialUpgradeManager::CurGradeLevel(), 3);
}
