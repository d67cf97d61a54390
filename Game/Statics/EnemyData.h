/*
 * Holds the table row of an enemy, from fighting values and temper to loot and skills. FIELDS
 * loads the plain columns; ParseJson then derives enums and the skill list from some of them. The
 * attitudes and skills are private behind const getters, while the other derived enums are public
 * members. Rows are handed out as const pointers, so the state of a living enemy belongs
 * elsewhere.
 */
#pragma once
#include "Framework/Statics/DataBase.h"
#include "Game/Types/BattleTypes.h"
#include "Game/Types/StackableItemType.h"

namespace Quorvel::Statics {

using namespace Vantrel;

struct EnemyData : Data {
    // Constants for Get by key; each has to match the key of a table row to find it.
    KEY(CH0_Bat)
    KEY(CH2_Bat)
    KEY(CH3_Bat)
    KEY(CH4_Bat)
    KEY(CH5_Bat)
    KEY(CH6_Bat)
    KEY(CH2_Dragon)
    KEY(CH1_Mandragora)
    KEY(CH1_Slime_2)
    KEY(CH1_Mushroom)
    KEY(CH1_Spider)
    KEY(CH1_Slime_Elite)
    KEY(CH1_Wood_Boss)
    KEY(CH2_Cactus)
    KEY(CH2_Goblin)
    KEY(CH2_Spider)
    KEY(CH2_Golem_Unique)
    KEY(CH2_Goblin_Unique)
    KEY(CH2_Spider_Unique)
    KEY(CH2_Goblin_Gold)
    KEY(CH2_Mimic_Elite)
    KEY(CH2_Goblin_Elite)
    KEY(CH2_Spider_Boss)
    KEY(CH3_Ghost)
    KEY(CH3_Mushroom)
    KEY(CH3_Frog)
    KEY(CH3_Skeleton)
    KEY(CH3_Frog_Unique)
    KEY(CH3_Ghost_Unique)
    KEY(CH3_Elephant)
    KEY(CH3_Wood_Elite)
    KEY(CH3_Frog_Elite)
    KEY(CH3_Golem_Boss)
    KEY(CH4_Wolf)
    KEY(CH4_IceGoblin)
    KEY(CH4_Skeleton)
    KEY(CH4_IceGoblin_Unique)
    KEY(CH4_Witch)
    KEY(CH4_WolfMan_Elite)
    KEY(CH4_SnowMan_Elite)
    KEY(CH4_IceSkeleton_Boss)
    KEY(CH5_Chicken)
    KEY(CH5_Flower)
    KEY(CH5_Elf)
    KEY(CH5_Flower_Unique)
    KEY(CH5_Chicken_Elite)
    KEY(CH5_Flower_Elite)
    KEY(CH5_Elf_Boss)
    KEY(CH6_HellDog)
    KEY(CH6_Orc)
    KEY(CH6_Devilknight)
    KEY(CH6_Orc_Unique)
    KEY(CH6_HellDog_Elite)
    KEY(CH6_SkullGoblin_Elite)
    KEY(CH6_PigKing_Elite)
    KEY(CH6_Devil_Boss)

    std::string Name;
    // EnemyType and UnitSize are raw numbers with an _Enum twin below; Level, Rarity and ThemeId
    // have none.
    int Level = 0, Rarity = 0, EnemyType = 0, UnitSize = 0, ThemeId = 0;
    int64_t MaxHp = 0;
    // For example, 2.5 stands for two and a half seconds of the hero's damage on top of MaxHp.
    float MaxHp_DPSMult = 0; // seconds of the hero's damage on top
    // A rate, not the damage of one blow.
    int64_t AttackPower = 0; // damage a second
    float AttackSpeed = 0, AttackRange = 0;
    float SightRange = 0, ActionRange = 0, BattleDistance = 0;
    float MoveSpeed = 0, RetreatSpeed = 0;
    float AngryTime = 0, FleeTime = 0;
    float knockBackApply = 0;
    // Raw; read them through the getters below, which return the converted values.
    int ActionAttitude = 0, SightAttitude = 0, DamagedAttitude = 0;
    int FlockCount = 0;
    bool IsCollection = false;
    int64_t DropGoldAmount = 0;
    int DropGoldPieceCount = 0;
    float DropGoldT2_Count = 0, DropGoldT3_Count = 0;
    int64_t DropAccountExpAmount = 0;
    // Two loot slots, each with its own type, amount and piece count; the members ending in 2
    // belong together.
    int DropItemType = 0, DropItemType2 = 0;
    int DropItemAmount = 0, DropItemAmount2 = 0;
    int DropItemPieceCount = 0, DropItemPieceCount2 = 0;
    std::string DeadFX;
    std::string SkillList;           // names, separated by ","
    std::string KillOnboardingEvent; // the tutorial step that its death sets
    int PoolCapacity = 0;

    E_StackableItemType DropItemType_Enum{}, DropItemType2_Enum{};
    E_UnitSize UnitSize_Enum{};
    E_EnemyType EnemyType_Enum{};

    EEnemyAttitude ActionAttitude_Enum() const { return _actionAttitude; }
    EEnemyAttitude SightAttitude_Enum() const { return _sightAttitude; }
    EEnemyAttitude DamagedAttitude_Enum() const { return _damagedAttitude; }
    const std::vector<E_SkillKeyType>& SkillListArr() const { return _skillList; }
    // Excludes two types instead of listing the lone ones, so a new enemy type counts as lone by
    // default.
    bool IsLone() const { return EnemyType_Enum != E_EnemyType::Normal && EnemyType_Enum != E_EnemyType::Fly; } // of no pack

    static std::vector<const EnemyData*> GetAllData() { return DataBase::GetValues<EnemyData>(); }
    static const EnemyData* Get(int id) { return DataBase::Require<EnemyData>(id); }
    static const EnemyData* Get(std::string_view key) { return DataBase::Require<EnemyData>(key); }

    void ParseJson() override;
    // The derived enums and _skillList are not columns and stay out.
    FIELDS(EnemyData, Data, Name, Level, Rarity, EnemyType, UnitSize, ThemeId, MaxHp, MaxHp_DPSMult, AttackPower, AttackSpeed, AttackRange,
           SightRange, ActionRange, BattleDistance, MoveSpeed, RetreatSpeed, AngryTime, FleeTime, knockBackApply, ActionAttitude,
           SightAttitude, DamagedAttitude, FlockCount, IsCollection, DropGoldAmount, DropGoldPieceCount, DropGoldT2_Count, DropGoldT3_Count,
           DropAccountExpAmount, DropItemType, DropItemType2, DropItemAmount, DropItemAmount2, DropItemPieceCount, DropItemPieceCount2,
           DeadFX, SkillList, KillOnboardingEvent, PoolCapacity)

private:
    // Written by ParseJson alone; outsiders get copies.
    EEnemyAttitude _actionAttitude{}, _sightAttitude{}, _damagedAttitude{};
    std::vector<E_SkillKeyType> _skillList;
};

} // namespace Quorvel::Statics
