/*
 * Holds the table row of a visual effect: what to spawn, how long it lives, where it is anchored
 * and how it is pooled. FIELDS loads the raw columns, ParseJson derives two enums from them, and
 * the getters return const rows by id or key. Nothing here spawns or pools anything itself.
 */
#pragma once
#include "Framework/Statics/DataBase.h"
#include "Game/Types/BattleTypes.h"

namespace Quorvel::Statics {

using namespace Vantrel;

// Something to see for a moment.
struct EffectData : Data {
    // Row names as constants for Get by key; a constant whose text differs from the table's key
    // finds no row.
    KEY(GrassSlice)
    KEY(StonePick)
    KEY(WoodChop_S1)
    KEY(WoodChop_S2)
    KEY(FX_Heal)
    KEY(FX_ReturnPortal_Start)
    KEY(FX_ReturnPortal_End)
    KEY(FX_HeroLanding)
    KEY(FX_SwordSlash)
    KEY(FX_DaggerSlash)
    KEY(FX_Bash_Morningstar)
    KEY(FX_ShotGun_Fire)
    KEY(FX_ChainLightning)
    KEY(FX_ChainLightning_Line)
    KEY(FX_ChainLightning_Start)
    KEY(FX_ChainLightning_End)
    KEY(Hit_GreatSword)
    KEY(Hit_Dagger)
    KEY(Hit_Dagger_2)
    KEY(Hit_Mace)
    KEY(Hit_Wand)
    KEY(Hit_Gun)
    KEY(Hit_Gun_Fire)
    KEY(Hit_Bow)
    KEY(Hit_BasicBlood)
    KEY(FX_Hit_Slash)
    KEY(FX_Shotgun_Hit)
    KEY(FX_Gun_Fire)
    KEY(FX_Bow_Fire)
    KEY(FX_Wand_Expl)
    KEY(FX_Stings)
    KEY(FX_NailDrop)
    KEY(FX_RoundBash)
    KEY(FX_SwordDrop)
    KEY(FX_Tentacle)
    KEY(FX_MorningStarExpl)
    KEY(FX_Logrolling)
    KEY(FX_CactusTremble)
    KEY(FX_DrillExpl)
    KEY(FX_BatExpl)
    KEY(FX_SkullExpl)
    KEY(FX_ShotGun)
    KEY(FX_DragonBreath)
    KEY(FX_BigFireBallExpl)
    KEY(FX_ElectricField)
    KEY(FX_IcyRoad)
    KEY(FX_Dead)
    KEY(FX_RetreatPortal)
    KEY(FX_BossKill)
    KEY(FX_WarningCircle)
    KEY(FX_Slime_Elite_Skill_Muzzle)
    KEY(FX_Slime_Elite_Skill_Hit)
    KEY(FX_Wood_Elite_Skill)
    KEY(FX_Mimic_Elite_Skill)
    KEY(FX_Spider_Boss_Skill_Hit)
    KEY(FX_Golem_Elite_Skill)
    KEY(FX_Skeleton_Boss_Skill)
    KEY(FX_Wood_Elite_02_Skill)
    KEY(FX_Gargoyle_Skill)
    KEY(FX_SnowMan_Skill_Hit)
    KEY(FX_IceSkeleton_Boss_Skill)
    KEY(FX_WolfMan_Elite_Skill)
    KEY(FX_HellDog_Elite_Skill)
    KEY(FX_PigKing_Boss_Skill)
    KEY(FX_SkullGoblin_Elite_Skill_Hit)
    KEY(FX_Devil_Skill)
    KEY(FX_Chicken_Elite_Skill_Hit)
    KEY(FX_Flower_Elite_Skill_Hit)
    KEY(FX_Elf_Elite_Skill)
    KEY(FX_Dragon_Skill)
    KEY(FX_Spider_Unique_Skill_Hit)

    std::string Prefab;
    float LifeTime = 0; // seconds; below 0 for ever
    // PoolType is raw input for PoolType_Enum, converted once per parse.
    int PoolType = 0, PoolCapacity = 0;
    int AnchorPoint = 0;
    bool IsAttach = false, IsInheriRotation = false, IsInheriScale = false;
    // Starts at 0, so normal size needs an explicit 1 in the row.
    float ScaleMult = 0;
    float RandOffsetXZ = 0, RandOffsetY = 0;

    // Set by ParseJson and thus missing from FIELDS; zero before that.
    E_AnchorPoint AnchorPoint_Enum{};
    E_PoolType PoolType_Enum{};

    static std::vector<const EffectData*> GetAllData() { return DataBase::GetValues<EffectData>(); }
    static const EffectData* Get(int id) { return DataBase::Require<EffectData>(id); }
    // Looks up by key text; like the id version, it reports a missing row through Require.
    static const EffectData* Get(std::string_view key) { return DataBase::Require<EffectData>(key); }

    void ParseJson() override;
    // Add a new column here as well as above, or it keeps its default value.
    FIELDS(EffectData, Data, Prefab, LifeTime, PoolType, PoolCapacity, AnchorPoint, IsAttach, IsInheriRotation, IsInheriScale, ScaleMult,
           RandOffsetXZ, RandOffsetY)
};

} // namespace Quorvel::Statics
