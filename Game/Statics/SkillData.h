/*
 * Describes a skill row: its texts, animation names, timing and damage multiplier, with static
 * lookups into DataBase. Raw columns are plain numbers and strings; ParseJson derives the enum
 * members from them, so code that wants a rarity or category should read the _Enum member, not the
 * number beside it.
 */
#pragma once
#include "Framework/Statics/DataBase.h"
#include "Game/Types/SkillKeyType.h"
#include "Game/Types/WeaponTypes.h"

namespace Quorvel::Statics {

using namespace Vantrel;

// A skill of a weapon, a costume or an enemy; the id is its E_SkillKeyType.
struct SkillData : Data {
    // Each entry names one skill key. A name here should match its row's key, as the text overload
    // of Get looks rows up by such a name.
    KEY(SK_None)
    KEY(SK_BA_Sword)
    KEY(SK_BA_Dagger)
    KEY(SK_BA_MorningStar)
    KEY(SK_BA_Gun)
    KEY(SK_BA_CrossBow)
    KEY(SK_BA_Wand)
    KEY(SK_BA_MeleeEnemy)
    KEY(SK_BA_RangedEnemy)
    KEY(SK_BA_MeleeEnemyBoss)
    KEY(SK_BA_SkillEnemyBoss)
    KEY(SK_CH1_Slime_Elite)
    KEY(SK_CH1_Wood_Elite)
    KEY(SK_CH2_Mimic_Elite)
    KEY(SK_CH2_Spider_Elite)
    KEY(SK_CH2_Golem_Elite)
    KEY(SK_CH2_Dragon_Melee)
    KEY(SK_CH2_Spider_Unique)
    KEY(SK_CH3_Wood_Elite)
    KEY(SK_CH3_Skeleton_Elite)
    KEY(SK_CH3_Golem_Boss)
    KEY(SK_CH3_Ghost_Unique)
    KEY(SK_CH4_SnowMan_Elite)
    KEY(SK_CH4_IceSkeleton_Elite)
    KEY(SK_CH4_WolfMan_Elite)
    KEY(SK_CH4_Witch)
    KEY(SK_CH5_HellDog_Elite)
    KEY(SK_CH5_SkullGoblin_Elite)
    KEY(SK_CH5_PigKing_Elite)
    KEY(SK_CH5_Devil_Boss)
    KEY(SK_CH5_Chicken_Elite)
    KEY(SK_CH5_Flower_Elite)
    KEY(SK_CH5_Elf_Elite)
    KEY(SK_Stings)
    KEY(SK_NailDrop)
    KEY(SK_Spinner)
    KEY(SK_Stings_2)
    KEY(SK_NailDrop_2)
    KEY(SK_Spinner_2)
    KEY(SK_Spinner_3)
    KEY(SK_RoundBash)
    KEY(SK_Tentacle)
    KEY(SK_SwordDrop)
    KEY(SK_RoundBash_2)
    KEY(SK_SwordDrop_2)
    KEY(SK_Tentacle_2)
    KEY(SK_SwordDrop_3)
    KEY(SK_TripleGroundExpl)
    KEY(SK_Logrolling)
    KEY(SK_CactusTremble)
    KEY(SK_Logrolling_2)
    KEY(SK_TripleGroundExpl_2)
    KEY(SK_CactusTremble_2)
    KEY(SK_Logrolling_3)
    KEY(SK_PiercingArrow)
    KEY(SK_BatFire)
    KEY(SK_BatFire_2)
    KEY(SK_SkullFire)
    KEY(SK_PiercingArrow_2)
    KEY(SK_SkullFire_2)
    KEY(SK_BatFire_3)
    KEY(SK_ShotGun)
    KEY(SK_MagmaFire)
    KEY(SK_MagmaFire_2)
    KEY(SK_DragonBreath)
    KEY(SK_ShotGun_2)
    KEY(SK_DragonBreath_2)
    KEY(SK_MagmaFire_3)
    KEY(SK_BigFireBall)
    KEY(SK_IcyRoad)
    KEY(SK_IcyRoad_2)
    KEY(SK_ElectricField)
    KEY(SK_ElectricField_2)
    KEY(SK_BigFireBall_2)
    KEY(SK_ElectricField_3)

    int SkillKeyType = 0;
    std::string Name, Desc, IconSprite;
    std::string AnimName, AnimName_Crit;
    int Anim_Variation = 0;
    int BulletCount = 0; // a cast's damage is divided by it
    int SkillRate = 0;   // an enemy's weight when it chooses
    int Category = 0, Rarity = 0;
    // TotalDPSMult is a fraction, not a percentage: Description formats it with a percent pattern.
    float CoolTime = 0, MoveSpeedMult = 0, SkillRange = 0, TotalDPSMult = 0;
    bool IsBasicAttack = false, IsRanged = false;

    // Derived members, absent from FIELDS because no column holds them. They are
    // value-initialised, so a Rarity or Category that ParseJson rejects leaves the enumerator of
    // number 0, which can't be told from a real 0 by looking at the member.
    E_SkillKeyType SkillKeyType_Enum{};
    E_Rarity Rarity_Enum{};
    E_WeaponCategory Category_Enum{};

    // Builds a new vector of row pointers on each call, so keep the result rather than calling it
    // inside a loop.
    static std::vector<const SkillData*> GetAllData() { return DataBase::GetValues<SkillData>(); }
    static const SkillData* Get(int id) { return DataBase::Require<SkillData>(id); }
    // The same lookup by key text instead of number; both go through Require, not Get, of
    // DataBase.
    static const SkillData* Get(std::string_view key) { return DataBase::Require<SkillData>(key); }

    // Returns a fresh string and changes nothing in the row.
    std::string Description() const; // with its damage in place of {damagepercent}

    void ParseJson() override;
    // Lists the raw columns only. A new column needs both a member above and its name here; a new
    // derived member needs a line in ParseJson instead.
    FIELDS(SkillData, Data, SkillKeyType, Name, Desc, IconSprite, AnimName, AnimName_Crit, Anim_Variation, BulletCount, SkillRate, Category,
           Rarity, CoolTime, MoveSpeedMult, SkillRange, TotalDPSMult, IsBasicAttack, IsRanged)
};

} // namespace Quorvel::Statics
