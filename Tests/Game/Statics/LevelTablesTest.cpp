/*
 * Parses small JSON tables and checks how look-ups fill gaps between rows, hold at the ends,
 * round, and answer for rows that are absent or unreadable. Tables with derived values need their
 * PrepareDatas after Parse and before the first look-up. Each list opens with a row that has no
 * values, and the results come from the rows after it. The fixture counts logged errors, so a test
 * can also tell how many faults were reported.
 */
#include "Engine/Core/Log.h"
#include "Engine/Math/Random.h"
#include "Game/Statics/AbilityData.h"
#include "Game/Statics/ActiveTimer.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/ChestData.h"
#include "Game/Statics/GachaData.h"
#include "Game/Statics/LevelData.h"
#include "Game/Statics/RemoteConfig.h"
#include "Game/Statics/WeaponData.h"
#include <gtest/gtest.h>

using namespace Vantrel;

// Each test fills small tables of its own.
class TablesOfLevels : public testing::Test {
protected:
    void SetUp() override {
        Log::SetShown(LogLevel::None);
        // Errors of earlier tests are in the log's count already, so counting starts from here.
        _errors = Log::Count(LogLevel::Error);
    }
    // Gives the errors since the last call and moves the mark, so that none is counted twice: a
    // second call right after the first gives 0.
    int NewErrors() { return Log::Count(LogLevel::Error) - std::exchange(_errors, Log::Count(LogLevel::Error)); }

private:
    int _errors = 0;
};

TEST_F(TablesOfLevels, AbilityLevelsLieOnALineBetweenTheirRows) {
    DataBase::Parse<AbilityLevelUpCostInfo>(R"([{"id": 1},
        {"id": 1, "AbilityType": 1, "CurLevel": 1, "EffectAmount": 100, "Cost1_Amount": 10, "Cost2_Type": 10, "Cost2_Amount": 5},
        {"id": 2, "AbilityType": 1, "CurLevel": 10, "EffectAmount": 1000, "Cost1_Amount": 15, "Cost2_Type": 20, "Cost2_Amount": 6},
        {"id": 3, "AbilityType": 1, "CurLevel": 20, "EffectAmount": 3000}])");
    AbilityLevelUpCostInfo::PrepareDatas();
    EXPECT_EQ(NewErrors(), 9); // the other abilities have no rows
    auto* row = AbilityLevelUpCostInfo::GetAbilityLevelUpCostData(E_AbilityType::Power, 4);
    // Level 4 is three of the nine steps from level 1 to 10: 100 + 900 * 3 / 9 = 400.
    EXPECT_EQ(row->EffectAmount, 400);
    EXPECT_EQ(row->Cost1_Amount, 12); // 11.67
    EXPECT_EQ(row->Cost2_Type_Enum, E_StackableItemType::Stackable_Wood);
    // The second cost is of type 10 in one row and 20 in the next. Amounts of different goods are
    // not mixed, so there is none in between.
    EXPECT_EQ(row->Cost2_Amount, 0);
    // The same pointer again: a row that was worked out is kept.
    EXPECT_EQ(row, AbilityLevelUpCostInfo::GetAbilityLevelUpCostData(E_AbilityType::Power, 4));
    EXPECT_FALSE(AbilityLevelUpCostInfo::GetAbilityLevelUpCostData(E_AbilityType::Power, 15)->IsMaxLevel());
    // Level 25 lies past the last row, 20, and is answered as the highest level.
    EXPECT_TRUE(AbilityLevelUpCostInfo::GetAbilityLevelUpCostData(E_AbilityType::Power, 25)->IsMaxLevel());
    EXPECT_EQ(NewErrors(), 0);
    // A level below the first row gives null, and an ability without rows gives 0. Each logs one
    // error.
    EXPECT_EQ(AbilityLevelUpCostInfo::GetAbilityLevelUpCostData(E_AbilityType::Power, 0), nullptr);
    EXPECT_EQ(AbilityLevelUpCostInfo::GetEffectAmount(E_AbilityType::Hp, 1), 0);
    EXPECT_EQ(NewErrors(), 2);
}

TEST_F(TablesOfLevels, ExperienceGivesALevel) {
    DataBase::Parse<LevelUpData_Exp>(R"([{"id": 1}, {"id": 1}, {"id": 2, "RequireExp_Acc": 100}, {"id": 3, "RequireExp_Acc": 300}])");
    LevelUpData_Exp::PrepareDatas();
    struct {
        int64_t exp;
        int level;
    } cases[] = {{0, 1}, {99, 1}, {100, 1}, {101, 2}, {150, 2}, {299, 2}, {300, 3}, {9999, 3}};
    for (auto& [exp, level] : cases) EXPECT_EQ(LevelUpData_Exp::GetLevelByExpAcc(exp), level) << exp;
    // The experience between a level and the next: 300 - 100 = 200 for level 2. A level below 1
    // counts as 1, and the last level, which has no next, gives its own sum.
    EXPECT_EQ(LevelUpData_Exp::GetTotalRequireExp_CurLevel(-4), 100);
    EXPECT_EQ(LevelUpData_Exp::GetTotalRequireExp_CurLevel(2), 200);
    EXPECT_EQ(LevelUpData_Exp::GetTotalRequireExp_CurLevel(3), 300);
}

TEST_F(TablesOfLevels, SmithyStepsEndAtItsLastLevel) {
    DataBase::Parse<LevelUpData_Smithy>(R"([{"id": 1}, {"id": 1}, {"id": 2, "RequireExp_Acc": 10}, {"id": 3, "RequireExp_Acc": 30}])");
    LevelUpData_Smithy::PrepareDatas();
    // Level 1 takes 10 - 0 and level 2 takes 30 - 10. Level 3 is the last and repeats the step
    // before it. The entry at index 0 is not used.
    int expected[] = {0, 10, 20, 20}; // of level 1, 2 and 3
    for (int level = 1; level <= 3; ++level) EXPECT_EQ(LevelUpData_Smithy::GetRequireExp(level), expected[level]) << level;
    EXPECT_EQ(LevelUpData_Smithy::GetRequireExpAcc(9), 30);
    EXPECT_TRUE(LevelUpData_Smithy::IsMaxLevel(3));
}

TEST_F(TablesOfLevels, LastRewardsComeAgain) {
    DataBase::Parse<RemoteConfig>(R"([{"key": 1}, {"key": "LEVELUP_REWARD_INTERVAL", "value": "10"}])");
    DataBase::Parse<LevelUpRewardData>(
        R"([{"id": 1}, {"id": 1, "level": 5}, {"id": 2, "level": 20, "amount": 3}, {"id": 3, "level": 10}])");
    struct {
        int level, previous, next;
        bool hasRewards;
    } cases[] = {{5, 1, 10, true},    {7, 1, 999, false}, {10, 5, 20, true}, {20, 10, 30, true},
                 {25, 1, 999, false}, {30, 20, 40, true}, {40, 30, 50, true}};
    for (auto& [level, previous, next, hasRewards] : cases) {
        const LevelUpRewardData::Datas* rewards;
        EXPECT_EQ(LevelUpRewardData::TryGetDatas(level, rewards), hasRewards) << level;
        EXPECT_EQ(LevelUpRewardData::GetPrevLevel(level), previous) << level;
        EXPECT_EQ(LevelUpRewardData::GetNextLevel(level), next) << level;
    }
    // An interval that is zero, negative or no number stops the repetition, so nothing follows
    // level 20.
    for (const char* interval : {"0", "-5", "soon"}) { // as the remote service may say
        RemoteConfig::Change(RemoteConfig::LEVELUP_REWARD_INTERVAL, interval);
        EXPECT_FALSE(LevelUpRewardData::IsIntervalRewardLevel(30));
        EXPECT_EQ(LevelUpRewardData::GetNextLevel(20), 999);
    }
}

TEST_F(TablesOfLevels, PricesAreListsOfTwoColumns) {
    DataBase::Parse<BuildingBonFireData>(R"([{"id": 1},
        {"id": 1, "UpgradeCostTypes": "Stackable_Gold,10", "UpgradeCostAmounts": "100,20"},
        {"id": 2, "UpgradeCostTypes": "0,10", "UpgradeCostAmounts": "100,many"},
        {"id": 3, "UpgradeCostTypes": "0,Gold", "UpgradeCostAmounts": "100,20"},
        {"id": 4, "UpgradeCostTypes": "0", "UpgradeCostAmounts": "100,20"}])");
    EXPECT_EQ(NewErrors(), 2);
    // An entry that can't be read, "many" or "Gold", costs its own pair, so levels 2 and 3 keep
    // one. Columns of unequal length give no price at all.
    size_t counts[] = {2, 1, 1, 0};
    for (int level = 1; level <= 4; ++level)
        EXPECT_EQ(BuildingBonFireData::Get(level)->GetUpgradeCurrencyInfos().size(), counts[level - 1]) << level;
    EXPECT_EQ(BuildingBonFireData::Get(1)->GetUpgradeCurrencyInfos()[1].Amount, 20);

    DataBase::Parse<BuildingData>(R"([{"id": 1}, {"id": 1, "BuildCostType": "0,10,0,20", "BuildCostAmount": "5,6,7"}])");
    // Gold is named twice, and its amounts add up: 5 + 7. A type that has no amount stays at 0.
    EXPECT_EQ(BuildingData::Get(1)->CostValues.Get(E_StackableItemType::Stackable_Gold), 12);
    EXPECT_EQ(BuildingData::Get(1)->CostValues.Get(E_StackableItemType::Stackable_Rock), 0);
}

TEST_F(TablesOfLevels, RaritiesAreDrawnByWeight) {
    DataBase::Parse<GachaRateData>(
        R"([{"id": 1}, {"id": 1, "Group": 1, "Rarity": 1, "Rate": 70}, {"id": 2, "Group": 1, "Rarity": 3, "Rate": 25},
        {"id": 3, "Group": 1, "Rarity": 4, "Rate": 5}, {"id": 4, "Group": 2, "Rarity": 2, "Rate": 0}, {"id": 5, "Group": 3, "Rarity": 2, "Rate": 1},
        {"id": 6, "Group": 3, "Rarity": 3, "Rate": 2}])");
    GachaRateData::PrepareDatas();
    // A rate's share of its group's sum: 1 of 3 is 33.33, and 2 of 3 is cut to 66.66, not rounded
    // up. A group whose sum is 0 gives 0.
    float percents[] = {70, 25, 5, 0, 33.33f, 66.66f};
    for (int id = 1; id <= 6; ++id) EXPECT_EQ(GachaRateData::Get(id)->RatePercent(), percents[id - 1]) << id;

    // The fixed seed makes the draws repeatable. The allowed differences are more than three
    // standard deviations, which is about 145 for the first rarity.
    Random::SetSeed(1);
    std::map<E_Rarity, int> drawn;
    for (int i = 0; i < 100'000; ++i) ++drawn[GachaRateData::GetRandomRarity(1)];
    EXPECT_NEAR(drawn[E_Rarity::Normal], 70'000, 500);
    EXPECT_NEAR(drawn[E_Rarity::Rare], 25'000, 500);
    EXPECT_NEAR(drawn[E_Rarity::Epic], 5'000, 250);
    EXPECT_EQ(NewErrors(), 0);
    // A group without weight and a group without rows both fall back to the lowest rarity, with
    // one error each.
    EXPECT_EQ(GachaRateData::GetRandomRarity(2), E_Rarity::Normal);
    EXPECT_EQ(GachaRateData::GetRandomRarity(99), E_Rarity::Normal);
    EXPECT_EQ(NewErrors(), 2);
}

TEST_F(TablesOfLevels, ChestsComeInTheirOrder) {
    DataBase::Parse<ChestSpawnerData>(R"([{"id": 1}, {"id": 1, "ChestRespawnOrder": "3,x,5,6"}, {"id": 2, "ChestRespawnOrder": ""}])");
    EXPECT_EQ(NewErrors(), 2);
    struct {
        int spawner, index, chest, next;
    } cases[] = {{1, 0, 3, 1}, {1, 2, 6, 0}, {1, 7, 3, 0}, {1, -2, 3, 1}, {2, 0, -1, 0}, {9, 1, -1, 1}};
    for (auto& [spawner, index, chest, next] : cases) {
        int after;
        EXPECT_EQ(ChestSpawnerData::GetNextChestID(spawner, index, after), chest) << spawner << " " << index;
        EXPECT_EQ(after, next) << spawner << " " << index;
    }
}

TEST_F(TablesOfLevels, ANewWeaponsLuckRisesWithItsDraws) {
    DataBase::Parse<WeaponRandomDPSRange>(R"([{"id": 1}, {"id": 1, "MaxCount": 10, "SingleRange": 0.1, "TotalRange": 0.1}])");
    Random::SetSeed(1);
    // The range keeps its width of 0.1 and slides up with the count: after 5 of 10 draws it runs
    // from -0.05 to 0.05. From 10 on it stays.
    for (auto& [count, low, high] : {std::tuple{0, -0.1f, 0.f}, {5, -0.05f, 0.05f}, {10, 0.f, 0.1f}, {25, 0.f, 0.1f}}) {
        float least = 1, most = -1;
        // With 2000 draws the least and the greatest come within 0.001 of the true ends.
        for (int i = 0; i < 2000; ++i) {
            float rate = WeaponRandomDPSRange::GetRandomDPS_AddRate(E_Rarity::Normal, count);
            least = std::min(least, rate);
            most = std::max(most, rate);
        }
        EXPECT_NEAR(least, low, 0.001f) << count;
        EXPECT_NEAR(most, high, 0.001f) << count;
    }
}

TEST_F(TablesOfLevels, OffersLastAsLongAsTheRemoteSettingsSay) {
    DataBase::Parse<RemoteConfig>(R"([{"key": 1}, {"key": "on", "value": "1"}, {"key": "from", "value": "2026/01/02/03/04"},
        {"key": "to", "value": "2026/02/01/00/00"}, {"key": "grace", "value": "60"}, {"key": "off", "value": "true"}])");
    DateTime now;
    // The clock reads the variable by reference, so that setting it moves the time for the offer.
    auto clock = [&now] { return now; };
    auto offer = ActiveTimer::CreateFromRemoteConfig("on", "from", "to", "grace", clock);
    struct {
        DateTime now;
        bool isLive, isGrace;
    } cases[] = {{DateTime::Of(2026, 1, 2, 3, 3), false, false},
                 {DateTime::Of(2026, 1, 2, 3, 4), true, true},
                 {DateTime::Of(2026, 2, 1), true, true},
                 {DateTime::Of(2026, 2, 1, 0, 30), false, true},
                 {DateTime::Of(2026, 2, 1, 1, 1), false, false}};
    for (auto& [moment, isLive, isGrace] : cases) {
        now = moment;
        EXPECT_EQ(offer.IsLivePeriod(), isLive) << moment.ToText();
        EXPECT_EQ(offer.IsGracePeriod(), isGrace) << moment.ToText();
    }
    auto never = ActiveTimer::CreateFromRemoteConfig("off", "from", "to", clock);
    // Forcing must not open an offer whose switch is not "1".
    never.ForceActive_ForCheat();
    EXPECT_FALSE(never.IsLivePeriod() || never.IsGracePeriod());
}
