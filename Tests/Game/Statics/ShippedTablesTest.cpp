/*
 * Loads the tables that ship with the game and checks them against the rules that code relies on:
 * references that resolve, levels without gaps, odds that add up, quests that can be finished, and
 * texts that fit. The first test to run loads them into the shared DataBase and later ones reuse
 * them, so a test must not change a row. Checks of whole columns go through Parser::Table and
 * column names, while the others use the typed rows. Most checks go on after a failure and name
 * the row, so that one run lists many faults.
 */
#include "Engine/Animation/Clips.h"
#include "Engine/Canvas/Font.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"
#include "Game/Quest/QuestDisplay.h"
#include "Game/Statics/AbilityData.h"
#include "Game/Statics/BalancingData.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Statics/BulletData.h"
#include "Game/Statics/ChestData.h"
#include "Game/Statics/ConfigData.h"
#include "Game/Statics/CostumeData.h"
#include "Game/Statics/EffectData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/EnemySpawnGroupData.h"
#include "Game/Statics/GachaData.h"
#include "Game/Statics/IAPProduct.h"
#include "Game/Statics/IngameRVData.h"
#include "Game/Statics/LevelData.h"
#include "Game/Statics/Parser.h"
#include "Game/Statics/QuestData.h"
#include "Game/Statics/RemoteConfig.h"
#include "Game/Statics/RewardGroupData.h"
#include "Game/Statics/ShopData.h"
#include "Game/Statics/SkillData.h"
#include "Game/Statics/SpecialUpgradeData.h"
#include "Game/Statics/StackableItemData.h"
#include "Game/Statics/StageData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/Types/ShopTypes.h"
#include <algorithm>
#include <fstream>
#include <gtest/gtest.h>
#include <map>
#include <set>

using namespace Vantrel;

// The game's own tables, as players get them. A fault here once cost somebody a quest, a reward or a fair price.
class ShippedTables : public testing::Test {
protected:
    void SetUp() override {
        // An earlier test has loaded the tables already.
        if (DataBase::GetCount<WeaponData>()) return;
        Helper::Init(std::make_unique<Parser>());
        bool isLoaded = false;
        Helper::Load([&](bool isSuccess) { isLoaded = isSuccess; });
        // Derived values are built from the rows, so this comes after the load. Load has called
        // back by the time it returns, since the result is checked right here.
        PrepareStaticDatas();
        ASSERT_TRUE(isLoaded);
        ASSERT_EQ(Log::Count(LogLevel::Error), 0);
    }
    template<class T> static std::vector<const T*> Rows(auto wanted) {
        // A list of pointers in the table's order, which many callers count levels by. Taking some
        // out leaves the table itself alone.
        auto rows = DataBase::GetValues<T>();
        std::erase_if(rows, [&](const T* row) { return !wanted(*row); });
        return rows;
    }
};

// ---- Rules that hold for whole columns

// What a column holds, as texts: a list's entries, or one number.
static std::vector<std::string> ValuesOf(const DataTable& table, Data& row, std::string_view column) {
    const Field* field = table.fields(row).Find(column);
    EXPECT_NE(field, nullptr) << table.name << "." << column;
    // A number becomes a list of one, so that callers treat both kinds of column alike.
    if (field->type->kind == FieldKind::Int) return {std::to_string(field->As<int>(&row))};
    auto values = Split(field->As<std::string>(&row), ',');
    // An empty text thus refers to nothing and passes as a reference. A column whose first value
    // is taken directly must not be empty.
    std::erase(values, "");
    return values;
}

TEST_F(ShippedTables, EveryReferenceFindsItsRow) {
    struct {
        const char *table, *columns, *target; // a table, by key or id; or a column of it
        // The value that stands for "no reference". The default can match nothing, since ValuesOf
        // drops empty texts.
        const char* none = "";
    } references[] = {
        {"BulletData", "StartFx,HitFx", "EffectData"},
        {"BulletData", "StartSfx,HitSfx", "SoundData"},
        {"BulletData", "HitBullet,DeadBullet", "BulletData"},
        {"WeaponData", "FireBullet", "BulletData"},
        {"WeaponData", "StartFX,FireFX,HitFX", "EffectData"},
        {"WeaponData", "FireSFX", "SoundData"},
        {"WeaponData", "SkillID_BA,SkillID_PSV", "SkillData"},
        {"WeaponData", "NextTierID", "WeaponData", "0"},
        {"WeaponData", "LevelUpBonusGroup", "WeaponLevelUpBonusGroup.GroupID"},
        {"CostumeData", "SkillID_BA,SkillID_PSV", "SkillData"},
        {"EnemyData", "DeadFX", "EffectData"},
        {"EnemyData", "SkillList", "SkillData"},
        {"StageData", "UnlockCondEnemyID", "EnemyData", "0"},
        {"ChestSpawnerData", "ChestRespawnOrder", "ChestData"},
        {"ChestData", "RewardGroupId", "RewardGroupData.Group"},
        {"ChestData", "RateGroupId", "GachaRateData.Group"},
        {"LevelUpData_Smithy", "RewardGroup", "RewardGroupData.Group"},
        {"LevelUpData_Smithy", "GachaRateGroup", "GachaRateData.Group"},
        {"BuildingSmithyData", "GachaRateGroup", "GachaRateData.Group"},
        {"WeaponBoxData", "gacha_rate_group_id", "RewardGroupData.Group"},
        {"NpcData", "QuestGroupId", "QuestData.GroupId"},
        {"SubWeaponUnlockCostData", "RequireQuestId", "QuestData", "-1"},
        {"ShopProductData", "category_id", "ShopProductCategoryData"},
        {"ShopProductData", "cost_group_id", "ShopProductCostData.group_id"},
        {"ShopProductData", "reward_group_id", "ShopProductRewardData.group_id"},
    };
    for (auto& [name, columns, target, none] : references) {
        // "RewardGroupData.Group" splits into a table and a column, whose values are then the
        // known ones. A plain "SkillData" accepts a row's key as well as its id.
        auto path = Split(target, '.');
        DataTable &table = *Parser::Table(name), &other = *Parser::Table(path[0]);
        std::set<std::string> known;
        for (auto& row : other.rows)
            if (path.size() > 1)
                known.merge(std::set<std::string>{ValuesOf(other, *row, path[1])[0]});
            else
                known.merge(std::set<std::string>{row->key, std::to_string(row->id)});
        // Each entry of a list is looked up by itself: for a chest order of "3,5" both 3 and 5
        // must be there.
        for (auto& row : table.rows)
            for (const std::string& column : Split(columns, ','))
                for (const std::string& value : ValuesOf(table, *row, column))
                    EXPECT_TRUE(value == none || known.contains(value)) << name << " " << row->id << " " << column << ": " << value;
    }
}

// Columns that are read as they are; for all others the load itself says so.
TEST_F(ShippedTables, EveryEnumeratedNumberIsAMember) {
    const EnumInfo &goods = InfoOfEnum<E_StackableItemType>(), &options = InfoOfEnum<E_BonusOption>();
    struct {
        const char *table, *columns;
        const EnumInfo& enumeration;
    } cases[] = {
        {"ChestSlotUnlockCostData", "CostType", goods},
        {"GiftChestData", "currency_type", goods},
        {"IngameRVData", "Currency_Type", goods},
        {"LevelUpRewardData", "reward_type", goods},
        {"ShopDynamicReward", "stackable_type", goods},
        {"SpecialUpgradeGradeData", "Cost1_Type,Cost2_Type", goods},
        {"SpecialUpgradeLevelData", "Cost1_Type,Cost2_Type,Cost3_Type", goods},
        {"SpecialUpgradeGradeData", "UpgradeType1,UpgradeType2", options},
        {"SpecialUpgradeLevelData", "OptionType", options},
        {"SpecialUpgradeTypeData", "OptionType", options},
        {"WeaponBonusOptionData", "OptionType", options},
        {"BalancingData_Rarity", "Rarity", InfoOfEnum<E_Rarity>()},
        {"RewardGroupData", "RewardType", InfoOfEnum<E_ItemType>()},
        {"ShopProductCategoryData", "id", InfoOfEnum<E_ShopCategory>()},
        {"ShopProductCategoryData", "tab_category", InfoOfEnum<E_ShopTabCategory>()},
        {"ShopProductCostData", "cost_type", InfoOfEnum<E_ShopCostType>()},
        {"WeaponBoxData", "box_type", InfoOfEnum<E_BoxType>()},
    };
    // Only the first value of a column is looked at, which is all there is in a column of numbers.
    // It went through text, so it is turned back into a number for the search.
    for (auto& [name, columns, enumeration] : cases)
        for (auto& row : Parser::Table(name)->rows)
            for (const std::string& column : Split(columns, ','))
                EXPECT_TRUE(enumeration.Find(std::stoi(ValuesOf(*Parser::Table(name), *row, column)[0]))) << name << " " << row->id;
}

TEST_F(ShippedTables, IdsRiseAndLevelsHaveNoGap) {
    // Tables in which the id is a level or a place in a row, so the ids must run 1, 2, 3. In the
    // others ids may skip numbers but must rise.
    const std::set<std::string_view> levels = {
        "BalancingData_Rarity",    "BuildingBonFireData",     "BuildingChestStoreData",  "BuildingLumberMillData",
        "BuildingSmithyData",      "BuildingStoneHouseData",  "ChestSlotUnlockCostData", "LevelUpData_Smithy",
        "LevelUpData_Exp",         "PlayerLevelData",         "SpecialUpgradeGradeData", "StageData",
        "SubWeaponUnlockCostData", "ShopProductCategoryData", "WeaponBoxData",           "WeaponLevelUpScrollCostData",
        "WeaponRandomDPSRange"};
    const Json versions = Json::Parse(Helper::staticVersions());
    for (auto& member : versions.Members()) {
        DataTable* table = Parser::Table(member.name);
        ASSERT_NE(table, nullptr) << member.name;
        EXPECT_FALSE(table->rows.empty()) << member.name;
        // Starting from 0 makes the first id at least 1, and exactly 1 for the tables above.
        int last = 0;
        for (auto& row : table->rows) {
            // Without an index by id there is no order to check.
            if (!table->byId) continue;
            EXPECT_GT(row->id, last) << member.name;
            if (levels.contains(member.name)) EXPECT_EQ(row->id, last + 1) << member.name;
            last = row->id;
        }
        // A key that occurs twice takes one place in the index, which then counts fewer entries
        // than the table has rows.
        if (table->byKey) EXPECT_EQ(table->byKey->Count(), table->rows.size()) << member.name << " has a key twice";
    }
    // The loop sees only what the list of versions names, so a table missing from that list would
    // go unnoticed without this count.
    EXPECT_GE(versions.Size(), 56u) << "a table is lost";
}

TEST_F(ShippedTables, EveryKeyThatCodeNamesHasItsRow) {
    // Keys that code may ask for though the shipped table has no row for them.
    const std::set<std::string> optional = {"PD_ON", "PD_INTERVAL"};
    int count = 0;
    for (const char* file : {"BuildingData", "BulletData", "ChestData", "ConfigData", "EffectData", "EnemyData", "EnemySpawnGroupData",
                             "RemoteConfig", "SkillData", "SoundData"}) {
        // The headers are read as text by a relative path, so the test has to run in the folder
        // that holds Game.
        std::ifstream header("Game/Statics/" + std::string(file) + ".h");
        ASSERT_TRUE(header) << file;
        DataTable* table = nullptr;
        for (std::string line; std::getline(header, line);) {
            // The name starts after "struct ", seven letters in, and ends at the next space. The
            // keys that follow belong to that table until the next struct.
            if (line.starts_with("struct ")) table = Parser::Table(line.substr(7, line.find(' ', 7) - 7));
            // This relies on the layout of the headers: four spaces, then KEY(. From "
            // KEY(FX_Heal)" the eight letters in front are cut and FX_Heal remains.
            if (!line.starts_with("    KEY(")) continue;
            std::string key = line.substr(8, line.find(')') - 8);
            EXPECT_TRUE(table->Get(std::string_view(key)) || optional.contains(key)) << table->name << " " << key;
            ++count;
        }
    }
    // If the layout changed, the scan would find no keys and pass. The count guards against that.
    EXPECT_GT(count, 450);
}

// ---- The fight

TEST_F(ShippedTables, BulletsHitWhomTheyShould) {
    for (auto* bullet : BulletData::GetAllData()) {
        SCOPED_TRACE(bullet->key);
        // Tools are told by their key alone. They aim at no camp, all other bullets at the
        // opposite one.
        bool isTool = bullet->key.starts_with("Harvest_");
        EXPECT_EQ(bullet->TargetCamp_Enum, isTool ? E_TargetCamp::None : E_TargetCamp::Opposite);
        EXPECT_FALSE(bullet->IsHealBullet) << "would heal a foe";
        EXPECT_GE(bullet->LifeTime, 0.05f);
        if (bullet->FireType_Enum == E_Bullet_FireType::Bowshot) EXPECT_EQ(bullet->AimingTargetType_Enum, E_AimingTargetType::Player);
        // Follows the bullets that each leave another when they end. A chain of two stops at 2,
        // but a circle runs on to 10 and fails, as would ten real steps.
        int follow = 0;
        for (auto* next = bullet; next && !next->DeadBullet.empty() && follow < 10; ++follow) next = BulletData::Get(next->DeadBullet);
        EXPECT_LT(follow, 10) << "never ends";
    }
    EXPECT_FALSE(BulletData::Get(BulletData::BasicMelee_HitBox)->IsBasicAttack) << "would ignore the skill's strength";
    EXPECT_GE(BulletData::Get(BulletData::MorningStarExpl_HitBox)->LifeTime, 0.3f);
}

TEST_F(ShippedTables, EffectsHaveTheirPlace) {
    // The key doubles as the name of the prefab, so the two must be the same text.
    for (auto* effect : EffectData::GetAllData()) EXPECT_TRUE(effect->Prefab == effect->key && effect->PoolCapacity >= 1) << effect->key;
    for (const char* landing : {EffectData::FX_Mimic_Elite_Skill, EffectData::FX_HellDog_Elite_Skill})
        EXPECT_EQ(EffectData::Get(landing)->AnchorPoint_Enum, E_AnchorPoint::TARGET_ROOT) << landing;
    for (const char* own : {EffectData::FX_Heal, EffectData::FX_ReturnPortal_Start, EffectData::FX_ReturnPortal_End})
        EXPECT_EQ(EffectData::Get(own)->PoolType_Enum, E_PoolType::Player) << own << " vanishes when the hero comes home";
}

TEST_F(ShippedTables, SkillsAndEnemiesCanFight) {
    for (auto* skill : SkillData::GetAllData()) {
        SCOPED_TRACE(skill->key);
        // Code looks skills up by the number of the enumeration, and enemies list them so. Id,
        // number and key must therefore all name the same skill.
        EXPECT_EQ(skill->id, skill->SkillKeyType);
        EXPECT_EQ(skill->key, ToText(skill->SkillKeyType_Enum));
        EXPECT_TRUE(skill->BulletCount >= 1 && skill->SkillRate >= 1);
        // The prefix and the flag must agree in both directions: neither may be there without the
        // other.
        EXPECT_EQ(skill->IsBasicAttack, skill->key.starts_with("SK_BA_"));
    }
    EXPECT_EQ(SkillData::Get(int(E_SkillKeyType::SK_None))->TotalDPSMult, 0);
    // Collected over all enemies and needed after the loop, to find skills that no enemy has.
    std::set<E_SkillKeyType> used;
    for (auto* enemy : EnemyData::GetAllData()) {
        SCOPED_TRACE(enemy->key);
        auto& skills = enemy->SkillListArr();
        used.insert(skills.begin(), skills.end());
        // A set drops repeats, so a smaller size means that a skill is listed twice.
        EXPECT_EQ(std::set(skills.begin(), skills.end()).size(), skills.size());
        auto basic = std::ranges::find_if(skills, [](E_SkillKeyType skill) { return SkillData::Get(int(skill))->IsBasicAttack; });
        // Stops the test here, since the next line reads the skill that was found.
        ASSERT_NE(basic, skills.end());
        EXPECT_GT(SkillData::Get(int(*basic))->SkillRange, enemy->BattleDistance) << "stands too far away to strike";
        EXPECT_TRUE(enemy->AttackSpeed > 0 && enemy->PoolCapacity >= 1 && enemy->MaxHp >= 1);
        EXPECT_TRUE(enemy->EnemyType_Enum != E_EnemyType::Fly || enemy->MoveSpeed < 10) << "flies ten times too fast";
        EXPECT_EQ(enemy->KillOnboardingEvent, "") << "every kill would set the step and break the guide that runs then";

        // Each tier's count is rounded up by itself. With 0.2 and 1.5 the tiers take 1 + 2 = 3
        // pieces, so at least 4 are needed. An enemy without gold is exempt.
        float tiers = std::ceil(enemy->DropGoldT2_Count) + std::ceil(enemy->DropGoldT3_Count);
        EXPECT_TRUE(!enemy->DropGoldAmount || enemy->DropGoldPieceCount > tiers) << "gold pieces must leave a plain one";
        // Each piece is worth at least one gold. An amount of 0 still allows one piece.
        EXPECT_LE(enemy->DropGoldPieceCount, std::max<int64_t>(enemy->DropGoldAmount, 1));
        // A negative type means no item, and must go with an amount of 0 and so with no pieces. A
        // real type needs an amount, and no more pieces than that.
        for (auto [type, amount, pieces] : {std::tuple{enemy->DropItemType, enemy->DropItemAmount, enemy->DropItemPieceCount},
                                            {enemy->DropItemType2, enemy->DropItemAmount2, enemy->DropItemPieceCount2}})
            EXPECT_TRUE((type < 0) == (amount == 0) && pieces <= amount);
    }
    // The prefix marks the skills that are meant for foes, so some enemy must list each of them.
    for (auto* skill : SkillData::GetAllData())
        EXPECT_TRUE(!skill->key.starts_with("SK_CH") || used.contains(skill->SkillKeyType_Enum)) << "no foe can do " << skill->key;
    EXPECT_EQ(EnemyData::Get(EnemyData::CH2_Goblin_Gold)->DamagedAttitude_Enum(), EEnemyAttitude::Flee);
    for (auto* group : EnemySpawnGroupData::GetAllData()) EXPECT_TRUE(group->RespawnCoolTime > 0 && group->RetreatRange > 0) << group->key;

    auto bosses = ConfigData::GetList(ConfigData::MainQuestBossEnemies);
    for (auto& boss : bosses) EXPECT_EQ(EnemyData::Get(boss)->EnemyType_Enum, E_EnemyType::Boss) << boss;
    // There is one land more than there are bosses: six bosses need seven rows.
    EXPECT_EQ(StageData::MaxStage(), int(bosses.size()) + 1) << "the last boss's banner needs a row";
}

// ---- Weapons and draws

TEST_F(ShippedTables, WeaponsGetBetterWithTheirRarity) {
    // The motions are looked up in the states of one hero model, which stands for them all here.
    auto* hero = StateTable::FindForModel("Skin_Acorn");
    ASSERT_TRUE(hero);
    auto canMove = [hero](const std::string& motion) {
        // A motion counts if any layer has a state of that name. Find gives a negative number
        // where there is none.
        return std::ranges::any_of(hero->layers, [&](auto& layer) { return layer.Find(Animator::Hash(motion)) >= 0; });
    };
    std::set<std::string> names;
    for (auto* weapon : WeaponData::GetAllData()) {
        SCOPED_TRACE(weapon->id);
        names.insert(weapon->Name);
        // Category and rarity can be read from the id: category 2 with rarity 4 is 2004.
        EXPECT_EQ(weapon->id, int(weapon->Category_Enum) * 1000 + weapon->Rarity);
        bool isLast = weapon->Rarity_Enum == E_Rarity::Exotic;
        // The highest rarity has nothing above it. The check for it comes first, so its next tier
        // is not looked up.
        EXPECT_TRUE(isLast || WeaponData::Get(weapon->NextTierID)->Rarity == weapon->Rarity + 1);
        EXPECT_TRUE(weapon->AtkSpeed > 0 && weapon->SplashAtkCount >= 1);
        auto* basic = SkillData::Get(weapon->SkillID_BA);
        auto* passive = SkillData::Get(weapon->SkillID_PSV);
        // The skill has to reach at least as far as the weapon, or the hero would stop where the
        // strike falls short.
        EXPECT_TRUE(basic->IsBasicAttack && basic->SkillRange >= weapon->AtkRange);
        EXPECT_TRUE(canMove(basic->AnimName) && canMove(basic->AnimName_Crit)) << "strikes without a motion";
        // The first motion has no number, so the further ones start at 2: with three variations
        // the hero needs the plain name and those ending in 2 and 3.
        for (int n = 2; n <= basic->Anim_Variation; ++n) EXPECT_TRUE(canMove(basic->AnimName + std::to_string(n))) << n;
        EXPECT_TRUE(passive->SkillKeyType_Enum == E_SkillKeyType::SK_None || passive->SkillRange >= weapon->AtkRange);
        auto bullets = Split(weapon->FireBullet, ',');
        // Only the first bullet has to be the basic attack; others may follow it, except for a
        // crossbow.
        EXPECT_TRUE(BulletData::Get(bullets[0])->IsBasicAttack);
        EXPECT_TRUE(weapon->Category_Enum != E_WeaponCategory::CrossBow || bullets.size() == 1);
    }
    EXPECT_EQ(names.size(), WeaponData::GetAllData().size()) << "two weapons have one name";
    // The rarity before the current one. After the loop it is the highest, whose level limit the
    // next checks use.
    const BalancingData_Rarity* below = nullptr;
    for (auto* rarity : BalancingData_Rarity::GetAllData()) {
        EXPECT_EQ(rarity->id, rarity->Rarity);
        EXPECT_FALSE(Rows<WeaponData>([&](auto& weapon) { return weapon.Rarity == rarity->id; }).empty()) << rarity->id;
        EXPECT_LE(rarity->BonusOptionCount, 3);
        EXPECT_GE(WeaponRandomDPSRange::Get(E_Rarity(rarity->id))->MaxCount, 1);
        // The added strength must rise with each rarity, while the highest level may stay the same
        // but not fall.
        if (below) EXPECT_TRUE(rarity->WeaponDPSAdd > below->WeaponDPSAdd && rarity->MaxLevel >= below->MaxLevel) << rarity->id;
        below = rarity;
    }
    EXPECT_GE(WeaponLevelDPSData::MaxLevel(), below->MaxLevel);
    // Going from level 1 to the highest takes one step fewer than there are levels, and each step
    // needs a price.
    EXPECT_GE(DataBase::GetCount<WeaponLevelUpScrollCostData>(), below->MaxLevel - 1);
}

TEST_F(ShippedTables, DrawsGiveWhatTheyPromise) {
    std::map<int, int> sums;
    std::set<std::pair<int, int>> rarities;
    for (auto* rate : GachaRateData::GetAllData()) {
        // Rates are parts of 10000 within a group, so a rate of 1 is a chance of 0.01 percent.
        sums[rate->Group] += rate->Rate;
        // The insertion fails if the group already has that rarity.
        EXPECT_TRUE(rarities.insert({rate->Group, rate->Rarity}).second) << rate->id;
    }
    for (auto& [group, sum] : sums) EXPECT_EQ(sum, 10000) << "group " << group;
    for (auto* reward : DataBase::GetValues<RewardGroupData>()) {
        SCOPED_TRACE(reward->id);
        EXPECT_TRUE(reward->RewardCount_Max > reward->RewardCount_Min && reward->RewardCount_Min > 0 && reward->Rate > 0);
        // The type decides what the parameter means: a kind of goods, a weapon's id, or a group of
        // odds. The odds are looked up among the sums above, so those must be complete first.
        switch (reward->RewardType_Enum) {
        case E_ItemType::StackableItem: EXPECT_TRUE(IsDefined(E_StackableItemType(reward->RewardParam))); break;
        case E_ItemType::Weapon: EXPECT_TRUE(WeaponData::Get(reward->RewardParam)); break;
        case E_ItemType::Weapon_Rarity: EXPECT_TRUE(sums.contains(reward->RewardParam)); break;
        default: EXPECT_EQ(reward->RewardType_Enum, E_ItemType::Exp);
        }
    }
    // A group from which weapons are drawn begins with its odds, since the screens show those.
    auto drawsWeapon = [](int group, bool hasOneBundle) {
        auto& rows = *RewardGroupData::Get(group);
        // The first row is the one that gets read for the odds, so the order of rows within a
        // group matters.
        EXPECT_EQ(rows[0]->RewardType_Enum, E_ItemType::Weapon_Rarity) << group;
        // Chests may mix several bundles. The smithy and the boxes must keep to one.
        if (hasOneBundle)
            for (auto* row : rows) EXPECT_EQ(row->BundleGroup, rows[0]->BundleGroup) << group;
    };
    for (auto* chest : ChestData::GetAllData()) drawsWeapon(chest->RewardGroupId, false);
    for (auto* level : DataBase::GetValues<LevelUpData_Smithy>()) drawsWeapon(level->RewardGroup, true);
    // Each box is tied to a certain group, and the numbers run against each other: box 1 has group
    // 10003 and box 3 has 10001.
    for (auto [box, group] : {std::pair{1, 10003}, {2, 10002}, {3, 10001}}) {
        EXPECT_EQ(DataBase::Get<WeaponBoxData>(box)->gacha_rate_group_id, group);
        drawsWeapon(group, true);
    }
    drawsWeapon(1001, true); // whenever there is no other

    for (const char* key : {ConfigData::WeaponGacha_ForceResult, ConfigData::WeaponGacha_ForceResult_InApp})
        for (auto& entry : ConfigData::GetList(key)) {
            // What stands before the colon is an id. Weapons are looked up first, and a number
            // below 1000 may also be a kind of goods.
            int id = std::stoi(Split(entry, ':')[0]);
            EXPECT_TRUE(DataBase::Get<WeaponData>(id) || (id < 1000 && IsDefined(E_StackableItemType(id)))) << key << " " << entry;
        }
    // Whoever forges only when told can pay for it, and has three alike for the first merge: one dagger lies in the grass.
    auto forced = ConfigData::GetList(ConfigData::WeaponGacha_ForceResult);
    auto line = Rows<QuestData>([](auto& quest) { return quest.GroupId == 1; });
    auto forge = std::ranges::find(line, E_GlobalEventType::Smithy_Gacha, &QuestData::Condition_Type_Enum);
    int64_t gems = 0, draws = (*forge)->Condition_Value;
    // Counts the gems from all quests of the main line before the first one that asks for forging.
    // What that quest itself pays comes too late.
    for (auto* quest : std::span(line.begin(), forge))
        if (quest->Reward_Param == int(E_StackableItemType::Stackable_Gem)) gems += quest->Reward_Value;
    EXPECT_GE(gems, draws * ConfigData::GetInt(ConfigData::WeaponGachaCost));
    // Looks at one draw more than the quest asks for, so the list must be at least that long. An
    // entry counts only if it is exactly "1001", without anything after a colon.
    EXPECT_GE(std::count(forced.begin(), forced.begin() + 1 + draws, "1001"), 2) << "the first one comes from a chest";
}

// ---- Levels and prices

TEST_F(ShippedTables, EveryLevelIsAGain) {
    // Both tables describe the same levels, so they must end at the same one.
    EXPECT_EQ(LevelUpData_Exp::MaxLevel(), PlayerLevelData::MaxLevel());
    EXPECT_EQ(LevelUpData_Exp::Get(1)->RequireExp_Acc, 0);
    for (int level = 2; level <= LevelUpData_Exp::MaxLevel(); ++level)
        EXPECT_GT(LevelUpData_Exp::Get(level)->RequireExp_Acc, LevelUpData_Exp::Get(level - 1)->RequireExp_Acc) << level;
    // Asks for the steps below the last level. The last has no step of its own.
    for (int level = 2; level <= LevelUpData_Smithy::MaxLevel(); ++level)
        EXPECT_GT(LevelUpData_Smithy::GetRequireExp(level - 1), 0) << level;
    EXPECT_EQ(LevelUpData_Smithy::MaxLevel(), DataBase::GetCount<BuildingSmithyData>());

    for (auto* ability : AbilityListElementInfo::GetAllData()) {
        SCOPED_TRACE(ability->Title);
        // The first two abilities start at level 1 and the others at 0, so their rows are counted
        // from there.
        int first = ability->id <= 2 ? 1 : 0, level = first;
        // Below any real effect, so that the first row may have an effect of 0.
        int64_t effect = -1;
        for (auto* row : Rows<AbilityLevelUpCostInfo>([&](auto& row) { return row.AbilityType == ability->id; })) {
            EXPECT_EQ(row->CurLevel, level++);
            // Compares with the row before and stores the new value in the same step. An equal
            // effect fails as well, since the level would bring nothing.
            EXPECT_GT(row->EffectAmount, std::exchange(effect, row->EffectAmount));
            EXPECT_GE(row->Cost1_Type, 0);
            // The level that another ability must reach first has to exist there, or this one
            // would stay locked.
            if (row->LockCondType) EXPECT_LE(row->LockCondLevel, AbilityLevelUpCostInfo::GetMaxLevel(row->LockCondType_Enum));
        }
        // Fails if the ability has no rows at all.
        EXPECT_GT(level, first);
    }
    // The first rows are the hero's own strength.
    EXPECT_EQ(AbilityLevelUpCostInfo::GetEffectAmount(E_AbilityType::AttackSpeed, 0), 1000);
    EXPECT_EQ(AbilityLevelUpCostInfo::GetEffectAmount(E_AbilityType::Crit_Damage, 0), 1500);
    EXPECT_EQ(AbilityLevelUpCostInfo::GetEffectAmount(E_AbilityType::Cargo, 1), 15);
    EXPECT_GE(AbilityLevelUpCostInfo::GetEffectAmount(E_AbilityType::MoveSpeed, 0), 30);
    // A level past the last row is answered with the last one, so this is the greatest speed that
    // can be reached.
    EXPECT_LT(AbilityLevelUpCostInfo::GetEffectAmount(E_AbilityType::MoveSpeed, 999), 70) << "the camera loses so fast a hero";

    for (auto* upgrade : DataBase::GetValues<SpecialUpgradeTypeData>()) {
        int level = 0;
        for (auto* row : Rows<SpecialUpgradeLevelData>([&](auto& row) { return row.OptionType == upgrade->OptionType; }))
            EXPECT_TRUE(row->UpgradeLevel == level++ && row->Cost1_Type >= 0) << upgrade->Title;
        // Levels count from 0, so there is one row more than the highest level: a limit of 50
        // needs 51 rows.
        EXPECT_EQ(level, upgrade->GetGradeMaxLevel(5) + 1) << upgrade->Title;
    }
    for (auto* grade : DataBase::GetValues<SpecialUpgradeGradeData>()) EXPECT_TRUE(grade->Cost1_Type >= 0 && grade->Cost2_Type >= 0);
    // The last amount of each type of reward. It starts at 0, so the first must be positive, and
    // each later one has to be greater than the one before.
    std::map<int, int> before;
    for (auto& [level, rewards] : LevelUpRewardData::GetAllDatas()) {
        EXPECT_TRUE(level > 1 && rewards.size() <= 3) << level;
        for (auto* reward : rewards) EXPECT_GT(reward->amount, std::exchange(before[reward->reward_type], reward->amount)) << level;
    }
}

TEST_F(ShippedTables, EveryPlayerLevelHasItsOffers) {
    int last = 0;
    for (auto* band : DataBase::GetValues<GiftChestSpawnData>()) {
        // The bands must join without gap or overlap: if one ends at level 5, the next begins at
        // 6. The first begins at 1.
        EXPECT_EQ(band->MinLevel, last + 1);
        // Ids and weights belong together by their place in the lists.
        EXPECT_EQ(band->SpawnerIdsArr().size(), band->SpawnWeightArr().size());
        last = band->MaxLevel;
    }
    EXPECT_EQ(last, LevelUpData_Exp::MaxLevel());
    for (int level = 1; level <= last; ++level) {
        EXPECT_FALSE(GiftChestData::GetDataByLevel(level).empty()) << level;
        EXPECT_FALSE(Rows<IngameRVData>([&](auto& offer) { return offer.Level == level && offer.IsValid(); }).empty()) << level;
    }
}

TEST_F(ShippedTables, BuildingsCanBePaid) {
    for (auto* building : BuildingData::GetAllData()) {
        EXPECT_FALSE(building->CostValues.IsEmpty()) << building->key;
        for (auto& [type, amount] : building->CostValues) EXPECT_GT(amount, 0) << building->key;
    }
    // Every level needs a price, and the limit that limitOf reads may not fall from one level to
    // the next. After the loop the last limit is the highest, so it alone is compared with the
    // number of bonfire levels.
    auto check = [](const auto& levels, auto limitOf) {
        int limit = 1;
        for (auto* level : levels) {
            EXPECT_FALSE(level->GetUpgradeCurrencyInfos().empty()) << level->PrefabName;
            EXPECT_GE(limitOf(*level), std::exchange(limit, limitOf(*level))) << level->PrefabName;
        }
        EXPECT_LE(limit, DataBase::GetCount<BuildingBonFireData>()) << "asks for a fire that does not exist";
    };
    auto byFire = [](auto& level) { return level.LimitBonfireLevel; };
    check(DataBase::GetValues<BuildingLumberMillData>(), byFire);
    check(DataBase::GetValues<BuildingStoneHouseData>(), byFire);
    check(DataBase::GetValues<BuildingChestStoreData>(), byFire);
    // The reverse of the check above: each bonfire level from 2 on must allow a new level of the
    // lumber mill or the stone house. The chest store does not count here.
    for (int fire = 2; fire <= int(DataBase::GetCount<BuildingBonFireData>()); ++fire) {
        auto waits = [fire](auto* level) { return level->LimitBonfireLevel == fire; };
        EXPECT_TRUE(std::ranges::any_of(DataBase::GetValues<BuildingLumberMillData>(), waits) ||
                    std::ranges::any_of(DataBase::GetValues<BuildingStoneHouseData>(), waits))
            << "a fire of level " << fire << " is good for nothing";
    }
    // These have no limit by the bonfire, so a constant takes its place and only the prices are
    // really checked.
    check(DataBase::GetValues<BuildingBonFireData>(), [](auto&) { return 1; });
    check(DataBase::GetValues<BuildingSmithyData>(), [](auto&) { return 1; });
    for (auto* mill : DataBase::GetValues<BuildingLumberMillData>())
        EXPECT_TRUE(mill->BuildingCargo > 0 && mill->FillMaxTime > 0 && mill->WorkerCount > 0) << mill->id;
}

// ---- Quests

TEST_F(ShippedTables, EveryQuestCanBeDone) {
    using enum E_GlobalEventType;
    // Overwritten with each quest, so the last row of a group remains.
    std::map<int, int> lastOfGroup;
    std::set<int> fallen; // bosses whom an earlier quest asks for
    // Which ability each icon was first used for.
    std::map<const Sprite*, int> abilities;
    for (auto* quest : QuestData::GetAllData()) {
        SCOPED_TRACE(quest->Title);
        lastOfGroup[quest->GroupId] = quest->id;
        int parameter = quest->Condition_Param;
        // The condition's type decides what its parameter means, so each case looks it up
        // elsewhere.
        switch (quest->Condition_Type_Enum) {
        case Kill_SpecificEnemy: {
            // Only bosses are entered in the set, and the insertion succeeds for the first quest
            // that names one. That quest must count earlier kills; later quests for the same boss
            // are not held to it.
            bool isFirst = EnemyData::Get(parameter)->EnemyType_Enum == E_EnemyType::Boss && fallen.insert(parameter).second;
            EXPECT_TRUE(quest->Accumulate || !isFirst) << "a boss may have fallen before the quest came";
            break;
        }
        case Build_SpecificBuilding:
        case Build_SpecificBuilding_LevelUp: EXPECT_TRUE(BuildingData::Get(parameter)); break;
        case Collect_SpecificObject: EXPECT_TRUE(IsDefined(E_StackableItemType(parameter))); break;
        case Upgrade:
        case Upgrade_Reached:
            EXPECT_TRUE(IsDefined(E_AbilityType(parameter)));
            // If the icon is known already, the entry stays as it was and gives the earlier
            // ability. Two quests may share an icon only for the same ability.
            EXPECT_EQ(abilities.emplace(QuestDisplay::GetQuestIcon(quest->id), parameter).first->second, parameter) << "another's picture";
            break;
        case Weapon_Get:
        case Weapon_Merge: EXPECT_TRUE(IsDefined(E_Rarity(parameter))); break;
        case UnlockStage: break;
        // All other conditions count without a parameter, and a value here would keep them from
        // matching.
        default: EXPECT_EQ(parameter, 0) << "nobody raises it so";
        }
        // Such conditions can be met before the quest begins. Without counting what was done
        // earlier, the quest might wait for something that can't happen again.
        for (auto set :
             {UnlockWeaponSlot, Chest_SlotOpen, Level_Reached, Upgrade_Reached, Weapon_Level_Reached, Build_SpecificBuilding_LevelUp})
            EXPECT_TRUE(quest->Condition_Type_Enum != set || quest->Accumulate) << "must count what was done before";
        EXPECT_TRUE(quest->Condition_Value > 0 && quest->Reward_Value > 0);
        EXPECT_TRUE(QuestDisplay::GetQuestIcon(quest->id)) << "has no picture";
        EXPECT_TRUE(quest->Reward_Type_Enum != E_ItemType::StackableItem || IsDefined(E_StackableItemType(quest->Reward_Param)));
        E_TutoProgress step;
        // Both names may be empty. Otherwise they must be steps of the guide, and only the main
        // line, group 1, may use them.
        for (auto& name : {quest->StartOnboarding, quest->CondFinishedOnboarding})
            if (!name.empty()) EXPECT_TRUE(TryParse(name, step, true) && quest->GroupId == 1) << name;
        if (quest->GroupId == 0)
            EXPECT_TRUE(quest->Quest_Type_Enum == E_QuestType::MagicStone && quest->ImmediatelyComplete) << "has no panel";
        if (quest->GroupId != 1)
            EXPECT_TRUE(quest->Condition_Type_Enum != AcquireGiftChest && quest->Condition_Type_Enum != UpgradeSpecialStat);
    }
    // The quest with the next id counts as the follower, so the id after a group's last quest has
    // to stay free.
    for (auto& [group, last] : lastOfGroup) EXPECT_FALSE(QuestData::Get(last + 1)) << "would follow the last quest of group " << group;
}

TEST_F(ShippedTables, TheMainLineOpensEverythingInOrder) {
    auto line = Rows<QuestData>([](auto& quest) { return quest.GroupId == 1; });
    // The place in the main line of the quest that starts a step. If there is none, it is the
    // length of the line, which the checks below use to notice a missing step.
    auto starts = [&](std::string_view step) {
        return std::ranges::find_if(line, [&](auto* quest) { return quest->StartOnboarding == step; }) - line.begin();
    };
    struct {
        const char *building, *step;
    } offers[] = {{BuildingData::Bonfire, "PurchaseBonFire"},
                  {BuildingData::ChestHouse, "PurchaseKeyHouse"},
                  {BuildingData::Smithy, "PurchaseSmithy"},
                  {BuildingData::Lumbermill, "PurchaseWoodHouse"},
                  {BuildingData::Quarry, "PurchaseStoneHouse"},
                  {BuildingData::Portal, "PurchasePortal"},
                  {BuildingData::CostumeShop, "PurchaseCostumeStore"},
                  {BuildingData::SpecialUpgrade, "PurchaseSpecialUpgrade"},
                  {BuildingData::Ladder_Stage3, "BuildLadder_1"},
                  {BuildingData::Ladder_Stage4, "BuildLadder_2"},
                  {BuildingData::Stair_Stage6, "BuildStair_6"}};
    for (auto& [building, step] : offers) {
        // Must stop here, since the place is used as an index next.
        ASSERT_LT(starts(step), std::ssize(line)) << building << " is never offered";
        auto* quest = line[size_t(starts(step))];
        EXPECT_TRUE(quest->Condition_Type_Enum == E_GlobalEventType::Build_SpecificBuilding) << building;
        // The guide's step and the quest must be about the same building, not just about some
        // building.
        EXPECT_EQ(quest->Condition_Param, DataBase::Get<BuildingData>(building)->id);
    }
    for (auto [first, later] : {std::pair{"PurchaseBonFire", "UpgradePower"},
                                {"PurchaseKeyHouse", "PickUpChest"},
                                {"PickUpChest", "PickUpChest2"},
                                {"PurchaseSmithy", "EquipWeapon"},
                                {"PurchaseSmithy", "CreateWeapon"},
                                {"UnlockWeaponSlot", "EquipSubWeapon"},
                                {"MergeWeapon", "BatchMergeWeapon"},
                                {"PurchaseWoodHouse", "UpgradeWoodHouse"},
                                {"PurchaseStoneHouse", "UpgradeStoneHouse"},
                                {"PurchaseSpecialUpgrade", "UpgradeSpecialMuscle"}})
        EXPECT_TRUE(starts(first) < starts(later) && starts(later) < std::ssize(line)) << first << " must come before " << later;
    for (const char* step : {"KilledWoodKing", "KilledGolem"})
        EXPECT_TRUE(std::ranges::any_of(line, [&](auto* quest) { return EqualsIgnoreCase(quest->CondFinishedOnboarding, step); })) << step;

    // What code waits for by number
    using enum E_GlobalEventType;
    EXPECT_EQ(QuestData::Get(16)->Condition_Type_Enum, PurchaseShopFirstChest);
    // Quest 15 comes right before quest 16, which opens the box, so the key is in hand by then.
    EXPECT_EQ(QuestData::Get(15)->Reward_Param, int(E_StackableItemType::Stackable_Key_T1)) << "the first shop box needs its key";
    EXPECT_EQ(QuestData::Get(67)->Condition_Param, DataBase::Get<BuildingData>(BuildingData::SpecialUpgrade)->id);
    EXPECT_EQ(QuestData::Get(68)->Condition_Type_Enum, UpgradeSpecialStat);
    EXPECT_TRUE(QuestData::Get(27));
    EXPECT_EQ(Rows<QuestData>([](auto& quest) { return quest.Condition_Type_Enum == AcquireGiftChest; }).size(), 1u);
    // The slot opens with the quest before this one, so the two ids must differ by exactly 1.
    EXPECT_EQ(line[size_t(starts("UnlockWeaponSlot"))]->id, SubWeaponUnlockCostData::Get(1)->RequireQuestId + 1);

    for (auto* quest : line) { // the first giants' heaps have room in the pockets that were just asked for
        if (quest->Condition_Type_Enum != Upgrade_Reached || quest->Condition_Param != int(E_AbilityType::Cargo)) continue;
        // The quest right after one that asks for more room is taken to ask for a kill, so its
        // parameter is read as an enemy. A quest put between the two would break this.
        auto* giant = EnemyData::Get(QuestData::Get(quest->id + 1)->Condition_Param);
        // The room at the level that was asked for must hold all the gold this enemy drops.
        EXPECT_GE(AbilityLevelUpCostInfo::GetEffectAmount(E_AbilityType::Cargo, int(quest->Condition_Value)), giant->DropGoldAmount)
            << giant->Name;
    }
}

// ---- The shop

TEST_F(ShippedTables, TheShopSellsFairly) {
    // The ids of store products met so far, to find one that is sold twice.
    std::set<int> sold; // products of the phone's store
    for (auto* product : DataBase::GetValues<ShopProductData>()) {
        SCOPED_TRACE(product->id);
        for (auto* cost : Rows<ShopProductCostData>([&](auto& cost) { return cost.group_id == product->cost_group_id; })) {
            if (cost->CostType == E_ShopCostType::StackableItem) {
                // A price in goods needs a positive amount and has no limit of purchases.
                EXPECT_TRUE(IsDefined(E_StackableItemType(cost->cost_param)) && cost->cost_value > 0 && !cost->max_purchase_count);
            } else if (cost->ExternalCurrency != E_ExternalCurrency::Cash) {
                EXPECT_GE(cost->max_purchase_count, 1) << "free and video uses need a number a day";
            } else {
                // For a price in cash the value is no amount but the id of the store's product.
                auto* item = DataBase::Get<IAPProduct>(cost->cost_value);
                ASSERT_TRUE(item);
                EXPECT_TRUE(sold.insert(item->id).second) << "two products share one of the store's";
                // What is used up carries -1, and anything else can be bought once.
                EXPECT_EQ(cost->max_purchase_count, item->ProductCategory == Telmar::EProductCategory::Consumable ? -1 : 1);
            }
        }
        auto rewards = Rows<ShopProductRewardData>([&](auto& reward) { return reward.group_id == product->reward_group_id; });
        for (auto* reward : rewards) {
            if (reward->ShopRewardType == E_ShopRewardType::Weapon) EXPECT_TRUE(WeaponData::Get(reward->item_id));
            if (reward->ShopRewardType == E_ShopRewardType::WeaponBox) EXPECT_TRUE(DataBase::Get<WeaponBoxData>(reward->item_id));
            // Only goods without an amount of their own go on: their amount depends on the level
            // and is looked up in ShopDynamicReward.
            if (reward->ShopRewardType != E_ShopRewardType::StackableItem || reward->amount) continue;
            EXPECT_TRUE(reward->dynamic_reward >= 1 && reward->dynamic_reward <= 3);
            int level = 1;
            // The rows for these goods must run through the levels from 1 without a gap, in the
            // table's order.
            for (auto* amount : Rows<ShopDynamicReward>([&](auto& row) { return row.stackable_type == reward->item_id; }))
                EXPECT_EQ(amount->level, level++);
            // Fails if there is no row, which the loop alone would let pass.
            EXPECT_GT(level, 1);
        }
        if (product->category_id <= 2) EXPECT_TRUE(rewards.size() >= 3 && rewards.size() <= 5) << "a pack shows three to five things";
    }
    // No product was taken twice and each one exists, so equal counts mean that every product of
    // the store is sold exactly once.
    EXPECT_EQ(int(sold.size()), DataBase::GetCount<IAPProduct>());
    for (auto* item : DataBase::GetValues<IAPProduct>()) {
        EXPECT_NE(item->ProductName, Telmar::EProductName::Unknown) << item->product_name;
        // The name must tell the kind in both directions: all that is used up begins with "gem",
        // and nothing else does.
        EXPECT_EQ(item->ProductCategory == Telmar::EProductCategory::Consumable, item->product_name.starts_with("gem"))
            << item->product_name;
    }
    auto boxes = Rows<ShopProductData>([](auto& product) { return product.category_id == int(E_ShopCategory::EquipmentBox); });
    // The place on the screen comes from this column and not from the order of rows, so the boxes
    // are sorted before the first two are checked.
    std::ranges::sort(boxes, {}, &ShopProductData::order_in_category);
    EXPECT_TRUE(boxes[0]->prefab == "WeaponBox_Legendary" && boxes[1]->prefab == "WeaponBox_Legendary") << "they share the large card";
    for (int box : {121, 131}) EXPECT_TRUE(DataBase::Get<ShopProductData>(box)) << "the guide points at it";
}

// ---- All else

TEST_F(ShippedTables, SettingsAreSound) {
    EXPECT_EQ(RemoteConfigAsInt(RemoteConfig::IS_START_LV), 1) << "adverts would never begin";
    EXPECT_GT(RemoteConfigAsInt(RemoteConfig::LEVELUP_REWARD_INTERVAL), 0);
    EXPECT_TRUE(EnemyData::Get(RemoteConfigAsInt(RemoteConfig::IS_ActiveCondition_Boss)));
    EXPECT_NE(ConfigData::BatchMergeUnlockOnboardingProgress_Enum, E_TutoProgress::None);
    // Members with a negative number are no goods and have no row. For the others the icon has the
    // name of the member.
    for (auto& member : InfoOfEnum<E_StackableItemType>().members)
        if (member.number >= 0) EXPECT_EQ(StackableItemData::Get(E_StackableItemType(member.number))->PackageIcon, member.name);
    // This goes by the first row of the table, so a new costume must not be put before it.
    EXPECT_EQ(CostumeData::GetAllData()[0]->OptionType_Enum, E_BonusOption::Unknown) << "the first costume is nobody's prize";
    EXPECT_TRUE(DataBase::Get<ChestData>(1) && DataBase::Get<ChestData>(2)) << "the chest house sells them";
}

TEST_F(ShippedTables, TextsReadWell) {
    const Json versions = Json::Parse(Helper::staticVersions());
    for (auto& member : versions.Members()) {
        DataTable& table = *Parser::Table(member.name);
        for (auto& row : table.rows)
            for (auto& field : table.fields(*row).fields) {
                // Numbers and lists are passed over; only fields that hold text are read.
                if (field.type->kind != FieldKind::Text) continue;
                const std::string& text = field.As<std::string>(row.get());
                std::string lower = ToLower(text);
                // Spaces at the ends are allowed in one column only.
                EXPECT_TRUE(text == Trim(text) || field.name == "OptionName") << table.name << " " << row->id << " " << field.name;
                // Compared in small letters, so "HURRY" is found too. The first entry is no phrase
                // but two spaces in a row.
                for (const char* pressure :
                     {"  ", "hurry", "last chance", "only today", "limited time", "best deal", "now or never", "!!", "% off"})
                    EXPECT_EQ(lower.find(pressure), std::string::npos) << table.name << " " << row->id << ": " << text;
            }
    }
}

TEST_F(ShippedTables, TextsFitTheirPlaces) {
    Font* font = Font::Find("text");
    ASSERT_TRUE(font);
    // Adds up the advances of the letters, which are given for size 1: ten letters of 0.5 at size
    // 20 take 100. The text is measured as one line, without breaks.
    auto expectRoom = [font](const std::string& text, float size, float room) {
        float width = 0;
        for (char letter : text) width += font->Get(char32_t(letter))->advance * size;
        EXPECT_LE(width, room) << text;
    };
    for (auto* quest : QuestData::GetAllData()) {
        std::string name;
        if (quest->Condition_Type_Enum == E_GlobalEventType::Kill_SpecificEnemy) name = EnemyData::Get(quest->Condition_Param)->Name;
        // The parameter is read as a building only if the text asks for a name and no enemy has
        // given one. Other quests keep an empty name, since their parameter may mean something
        // else.
        if (quest->Desc.find("{1}") != std::string::npos && name.empty()) name = BuildingData::Get(quest->Condition_Param)->Name;
        // Measured with the number and the name filled in, because the pattern alone may be
        // shorter than what is shown.
        expectRoom(Format(quest->Desc, quest->Condition_Value, name), 20, 214);
        expectRoom(quest->Title, 38, 540);
    }
    for (auto* ability : AbilityListElementInfo::GetAllData()) expectRoom(ability->Desc, 21, 290);
    for (auto* upgrade : DataBase::GetValues<SpecialUpgradeTypeData>()) expectRoom(upgrade->Description, 21, 290);
    // A skill's text gets far more room than the others.
    for (auto* skill : SkillData::GetAllData()) expectRoom(skill->Desc, 22, 1200);
}
