/*
 * Holds the table row behind a projectile or hit box: how it moves, whom it aims at, what it does
 * on contact and which effects follow. The raw columns come in through FIELDS, ParseJson then
 * derives the enum members from four of them, and the static getters hand out const rows, looked
 * up by id or key.
 */
#pragma once
#include "Framework/Statics/DataBase.h"
#include "Game/Types/BattleTypes.h"

namespace Quorvel::Statics {

using namespace Vantrel;

// Whatever hits: a blow, an arrow, a falling stone.
struct BulletData : Data {
    // These constants name table rows; pass one to Get below instead of writing the text out, and
    // keep it equal to the row's key in the table.
    KEY(Harvest_Chop)
    KEY(Harvest_Pick)
    KEY(Harvest_Mow)
    KEY(Sword_Bash_Vert)
    KEY(Dagger_Bash_Vert)
    KEY(Morningstar_Bash_Vert)
    KEY(Wand_Bash_Vert)
    KEY(Wand_Hit_Sphere)
    KEY(SilverArrow)
    KEY(Bullet)
    KEY(Wand_Bullet)
    KEY(B_Wand_Expl)
    KEY(Sting_HitBox)
    KEY(B_Dagger_Spiner)
    KEY(B_NailDrop_HitBox)
    KEY(RoundBash_HitBox)
    KEY(B_SwordDrop_HitBox)
    KEY(B_Tentacle_HitBox)
    KEY(MorningStarExpl_HitBox)
    KEY(B_Logrolling_HitBox)
    KEY(B_CactusTremble)
    KEY(PiercingArrow)
    KEY(PiercingArrow_Sub)
    KEY(B_DrillExpl)
    KEY(B_Bat)
    KEY(B_Bat_Sub)
    KEY(B_BatExpl)
    KEY(B_Skull)
    KEY(B_Skull_Sub)
    KEY(B_SkullExpl)
    KEY(ShotGun_HitBox)
    KEY(B_DragonBreath_HitBox)
    KEY(B_MagmaBullet)
    KEY(BigFireBall)
    KEY(FireBallExpl_HitBox)
    KEY(B_ElectricField_HitBox)
    KEY(B_IcyRoad_HitBox)
    KEY(BasicMelee_HitBox)
    KEY(B_Basic_Range_Skill)
    KEY(B_Slime_Elite_Skill)
    KEY(B_Slime_Elite_Skill_Expl)
    KEY(B_Wood_Elite_Skill)
    KEY(B_Mimic_Elite_Skill)
    KEY(B_Spider_Boss_Skill)
    KEY(B_Spider_Boss_Skill_Expl)
    KEY(B_Golem_Elite_Skill)
    KEY(B_Golem_Elite_Skill_HitBox)
    KEY(B_Skeleton_Boss_Skill)
    KEY(B_Wood_Elite02_Skill)
    KEY(B_Gargoyle_Skill)
    KEY(B_Snowman_Boss_Skill)
    KEY(B_IceSkeleton_Boss_Skill)
    KEY(B_WolfMan_Elite_Skill)
    KEY(B_HellDog_Elite_Skill)
    KEY(B_PigKing_Boss_Skill)
    KEY(B_SkullGoblin_Elite_Skill)
    KEY(B_SkullGoblin_Elite_Skill_Expl)
    KEY(B_Devil_Skill)
    KEY(B_Chicken_Elite_Skill)
    KEY(B_Chicken_Elite_Skill_Expl)
    KEY(B_Flower_Elite_Skill)
    KEY(B_Flower_Elite_Skill_Expl)
    KEY(B_Elf_Elite_Skill)
    KEY(B_Dragon_Hidden_Breath)
    KEY(B_Spider_Unique_Skill)
    KEY(B_Ghost_Unique_Skill)
    KEY(B_Witch_Skill)
    KEY(BA_MagicWand)

    std::string Prefab;
    float Speed = 0, LifeTime = 0;
    // A factor that starts at 0, so a row has to supply 1 for unchanged damage.
    float DamageMult = 0;
    float KnockBack = 0, KnockBackJumpAmount = 0;
    bool IsCircularKnockBack = false;
    float Stun = 0; // seconds
    // Raw numbers as loaded; changing one later leaves its _Enum twin below as it was.
    int FireType = 0, TargetCamp = 0, AimingTargetType = 0, AnchorPoint = 0;
    bool IsHoming = false, IsGround = false, IsAttach = false, IsInheriRotation = false, IsInheriScale = false;
    // Starts at 0 as well, not at the neutral 1.
    float ScaleMult = 0;
    bool Penetration = false, IsHealBullet = false, IsBasicAttack = false, Haptic = false;
    std::string StartFx, HitFx;        // effects
    std::string StartSfx, HitSfx;      // sounds; HitSfx is a list to choose from
    std::string HitBullet, DeadBullet; // what follows on a hit and at the end
    int PoolCapacity = 0;

    // Derived, not loaded: these hold their zero value until ParseJson has run.
    E_Bullet_FireType FireType_Enum{};
    E_TargetCamp TargetCamp_Enum{};
    E_AimingTargetType AimingTargetType_Enum{};
    E_AnchorPoint AnchorPoint_Enum{};

    static std::vector<const BulletData*> GetAllData() { return DataBase::GetValues<BulletData>(); }
    // Goes through Require, which reports a missing row, so this suits ids that are expected to
    // exist.
    static const BulletData* Get(int id) { return DataBase::Require<BulletData>(id); }
    static const BulletData* Get(std::string_view key) { return DataBase::Require<BulletData>(key); }

    void ParseJson() override;
    // A new column needs both a member above and an entry here; the _Enum members stay out because
    // ParseJson computes them.
    FIELDS(BulletData, Data, Prefab, Speed, LifeTime, DamageMult, KnockBack, KnockBackJumpAmount, IsCircularKnockBack, Stun, FireType,
           TargetCamp, AimingTargetType, AnchorPoint, IsHoming, IsGround, IsAttach, IsInheriRotation, IsInheriScale, ScaleMult, Penetration,
           IsHealBullet, IsBasicAttack, Haptic, StartFx, HitFx, StartSfx, HitSfx, HitBullet, DeadBullet, PoolCapacity)
};

} // namespace Quorvel::Statics
