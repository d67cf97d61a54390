#pragma once
#include "Engine/Core/Enum.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// Every skill; its number is the id of its row. There is no member 0, SK_None is the way to say "no skill".
ENUM(E_SkillKeyType, SK_None = 1, SK_BA_Sword = 2, SK_BA_Dagger = 3, SK_BA_MorningStar = 4, SK_BA_Gun = 5, SK_BA_CrossBow = 6,
     SK_BA_Wand = 7, SK_BA_MeleeEnemy = 101, SK_BA_RangedEnemy = 102, SK_BA_MeleeEnemyBoss = 103, SK_BA_SkillEnemyBoss = 104,
     SK_CH1_Slime_Elite = 1101, SK_CH1_Wood_Elite = 1102, SK_CH2_Mimic_Elite = 1103, SK_CH2_Spider_Elite = 1201, SK_CH2_Golem_Elite = 1202,
     SK_CH2_Dragon_Melee = 1203, SK_CH2_Spider_Unique = 1204, SK_CH3_Wood_Elite = 1301, SK_CH3_Skeleton_Elite = 1302,
     SK_CH3_Golem_Boss = 1303, SK_CH3_Ghost_Unique = 1304, SK_CH4_SnowMan_Elite = 1401, SK_CH4_IceSkeleton_Elite = 1402,
     SK_CH4_WolfMan_Elite = 1403, SK_CH4_Witch = 1404, SK_CH5_HellDog_Elite = 1501, SK_CH5_SkullGoblin_Elite = 1502,
     SK_CH5_PigKing_Elite = 1503, SK_CH5_Devil_Boss = 1504, SK_CH5_Chicken_Elite = 1601, SK_CH5_Flower_Elite = 1602,
     SK_CH5_Elf_Elite = 1603, SK_Stings = 2101, SK_NailDrop = 2102, SK_Spinner = 2103, SK_Stings_2 = 2104, SK_NailDrop_2 = 2105,
     SK_Spinner_2 = 2106, SK_Spinner_3 = 2107, SK_RoundBash = 2201, SK_Tentacle = 2202, SK_SwordDrop = 2203, SK_RoundBash_2 = 2204,
     SK_SwordDrop_2 = 2205, SK_Tentacle_2 = 2206, SK_SwordDrop_3 = 2207, SK_TripleGroundExpl = 2301, SK_Logrolling = 2302,
     SK_CactusTremble = 2303, SK_Logrolling_2 = 2304, SK_TripleGroundExpl_2 = 2305, SK_CactusTremble_2 = 2306, SK_Logrolling_3 = 2307,
     SK_PiercingArrow = 2401, SK_BatFire = 2402, SK_BatFire_2 = 2403, SK_SkullFire = 2404, SK_PiercingArrow_2 = 2405, SK_SkullFire_2 = 2406,
     SK_BatFire_3 = 2407, SK_ShotGun = 2501, SK_MagmaFire = 2502, SK_MagmaFire_2 = 2503, SK_DragonBreath = 2504, SK_ShotGun_2 = 2505,
     SK_DragonBreath_2 = 2506, SK_MagmaFire_3 = 2507, SK_BigFireBall = 2601, SK_IcyRoad = 2602, SK_IcyRoad_2 = 2603,
     SK_ElectricField = 2604, SK_ElectricField_2 = 2605, SK_BigFireBall_2 = 2606, SK_ElectricField_3 = 2607)

} // namespace Vantrel
