/*
 * Checks how a stat's value comes from the amounts that its sources report, and how sources are
 * asked again. Amounts are either registered directly or delivered by a modifier function that
 * Recalculate calls.
 */
#include "Game/Battle/PlayerStatCalculator.h"
#include <gtest/gtest.h>

using namespace Vantrel;
using enum EStatContentType;

TEST(PlayerStatCalculator, AddsUpTheSourcesOfEachStat) {
    struct {
        EStat stat;
        std::vector<std::pair<EStatContentType, int64_t>> parts;
        int64_t value;
    } cases[] = {
        {EStat::Dps, {}, 0},
        {EStat::Dps, {{PlayerLevel, 10}, {EStatContentType::Ability, 5}, {Weapon, 10}, {WeaponOption, 100}}, 28}, // 27.5
        {EStat::Dps, {{Weapon, 1}, {Weapon, 1}, {Base, 50}, {Costume, 250}}, 2},                                  // 2.5
        {EStat::Hp, {{PlayerLevel, 16'777'217}}, 16'777'216},
        {EStat::Hp, {{PlayerLevel, 100}, {Weapon, 50}, {WeaponLevelBonus, 20}, {SpecialUpgrade, 30}}, 105},
        {EStat::Cargo, {{EStatContentType::Ability, 15}, {PlayerLevel, 100}, {WeaponOption, 500}}, 22}, // 22.5
        {EStat::AttackSpeedRate, {{EStatContentType::Ability, 1000}, {WeaponOption, 20}, {SpecialUpgrade, 500}}, 1020},
        {EStat::CriticalDamageRate, {{EStatContentType::Ability, 1500}, {SpecialUpgrade, 500}}, 2000},
        {EStat::VampRate, {{EStatContentType::Ability, 9}, {Costume, 3}}, 3},
        {EStat::SkillDamageRate, {}, 1000},
        {EStat::SkillDamageRate, {{SpecialUpgrade, 150}}, 1150},
    };
    // Rates count in thousandths: 10 + 5 + 10 with a rate of 100 is 25 * 1.1 = 27.5. Halves go to
    // the even number, so 27.5 becomes 28 but 2.5 becomes 2 and 22.5 becomes 22. The large Hp case
    // loses 1 because a float can't hold 16'777'217. Sources that don't count for a stat are
    // ignored, as Base is for Dps.
    for (auto& [stat, parts, value] : cases) {
        PlayerStatCalculator calculator;
        for (auto [source, amount] : parts) calculator.RegistStatModification({stat, source, amount});
        EXPECT_EQ(calculator.GetStatValue(stat), value) << ToText(stat);
    }
}

TEST(PlayerStatCalculator, AsksItsSourcesAnew) {
    PlayerStatCalculator calculator;
    // The modifier captures this by reference, so a later change shows at the next recalculation.
    int64_t gold = 5;
    calculator.RegistStatModifier(
        [&] { return std::vector<StatModification>{{EStat::Hp, PlayerLevel, gold}, {EStat::None, PlayerLevel, 1}}; });
    calculator.Recalculate();
    // Recalculating adds to what is there: twice 5 makes 10. Whoever wants a fresh value has to
    // clear first, as is done below.
    calculator.Recalculate();
    EXPECT_EQ(calculator.GetStatValue(EStat::Hp), 10);
    gold = 7;
    // Clears the amounts but keeps the modifier, which then delivers 7.
    calculator.ClearAllStatValue();
    calculator.Recalculate();
    EXPECT_EQ(calculator.GetStatValue(EStat::Hp), 7);
    calculator.ResetStatValue(EStat::Hp, PlayerLevel);
    EXPECT_EQ(calculator.GetStatValue(EStat::Hp), 0);
}
