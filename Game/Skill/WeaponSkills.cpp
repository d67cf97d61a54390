#include "Game/Skill/WeaponSkills.h"
#include "Engine/Physics/Physics.h"
#include "Framework/Core/App.h"
#include "Game/Battle/Bullet.h"
#include "Game/Battle/Effect.h"
#include "Game/Common/SoundManager.h"
#include "Game/Types/Hero.h"
#include "Game/Types/SkillKeyType.h"

namespace Vantrel {

COMPONENT(WeaponSkill)

enum class Way {
    Fire,       // a bullet, with an effect if it has one
    FireBySelf, // another bullet when a flying weapon casts it
    Sting,      // shows at moment 0, strikes at moment 1
    Follow,     // hits where its effect stands
    Strike,     // hits the target's place, once or again and again
    Explosions, // three in a row ahead
};
struct WeaponSkill::Plan {
    std::vector<E_SkillKeyType> tiers; // the stronger ones differ by their rows of the table
    Way way;
    const char *bullet, *effect = nullptr, *sound = nullptr;
    float volume = 0.3f;
    int hits = 1;
    float delay = 0, interval = 0;
};

const WeaponSkill::Plan* WeaponSkill::Find(E_SkillKeyType id) {
    using enum E_SkillKeyType;
    static const Plan plans[] = {
        {{SK_Stings, SK_Stings_2}, Way::Sting, "Sting_HitBox", "FX_Stings", "Stings"},
        {{SK_NailDrop, SK_NailDrop_2}, Way::Strike, "B_NailDrop_HitBox", "FX_NailDrop", "NailDrop", 0.7f, 5, 0, 0.2f},
        {{SK_Spinner}, Way::Fire, "B_Dagger_Spiner"},
        {{SK_Spinner_2, SK_Spinner_3}, Way::Fire, "B_Dagger_Spiner", nullptr, "Boomerang"},
        {{SK_RoundBash, SK_RoundBash_2}, Way::Fire, "RoundBash_HitBox", "FX_RoundBash"},
        {{SK_Tentacle, SK_Tentacle_2}, Way::Strike, "B_Tentacle_HitBox", "FX_Tentacle", "Liquid_Expl", 0.3f, 1, 0.65f},
        {{SK_SwordDrop, SK_SwordDrop_2, SK_SwordDrop_3}, Way::Strike, "B_SwordDrop_HitBox", "FX_SwordDrop", "HolySpell", 0.7f, 1, 0.2f},
        {{SK_TripleGroundExpl, SK_TripleGroundExpl_2}, Way::Explosions, "MorningStarExpl_HitBox", nullptr, "EarthPunch_Triple"},
        {{SK_Logrolling, SK_Logrolling_2, SK_Logrolling_3}, Way::Fire, "B_Logrolling_HitBox"},
        {{SK_CactusTremble, SK_CactusTremble_2}, Way::Strike, "B_CactusTremble", "FX_CactusTremble", "CactusTremble", 0.3f, 6, 0, 0.3f},
        {{SK_PiercingArrow, SK_PiercingArrow_2}, Way::FireBySelf, "PiercingArrow"},
        {{SK_BatFire, SK_BatFire_2, SK_BatFire_3}, Way::FireBySelf, "B_Bat"},
        {{SK_SkullFire, SK_SkullFire_2}, Way::FireBySelf, "B_Skull"},
        {{SK_ShotGun, SK_ShotGun_2}, Way::Fire, "ShotGun_HitBox", "FX_ShotGun"},
        {{SK_MagmaFire, SK_MagmaFire_2, SK_MagmaFire_3}, Way::Fire, "B_MagmaBullet"},
        {{SK_DragonBreath, SK_DragonBreath_2}, Way::Follow, "B_DragonBreath_HitBox", "FX_DragonBreath"},
        {{SK_BigFireBall, SK_BigFireBall_2}, Way::Fire, "BigFireBall"},
        {{SK_IcyRoad, SK_IcyRoad_2}, Way::Follow, "B_IcyRoad_HitBox", "FX_IcyRoad", nullptr, 0, 1, 0.1f},
        {{SK_ElectricField, SK_ElectricField_2, SK_ElectricField_3},
         Way::Strike,
         "B_ElectricField_HitBox",
         "FX_ElectricField",
         "ElectricField",
         0.3f,
         6,
         0,
         0.25f},
    };
    for (const Plan& plan : plans)
        if (std::ranges::find(plan.tiers, id) != plan.tiers.end()) return &plan;
    return nullptr;
}

// A weapon that casts by itself floats: its skill begins on the ground, as the hero's does at his feet. It is level with him when the
// weapon waits behind him, and so reaches as far as he does. The foe to whom it has flown may stand on another terrace than he.
static std::optional<Vector3> StartOf(const ISkillActor& caster) {
    if (Hero::Is(caster.Transform())) return {};
    Vector3 place = caster.Transform()->Position(), look = caster.LookVector();
    place += look * std::max(Dot(Hero::Place() - place, look), 0.f);
    const IBattleTarget* target = caster.BattleTarget();
    const Vector3 hero = Hero::Place(), foe = target ? target->Transform()->Position() : hero;
    const Vector3 beside = Distance(place, foe) < Distance(place, hero) ? foe : hero;
    RayHit ground; // below whom a blow has thrown up
    place.y = Physics::Raycast(beside + Vector3::Up, {0, -1, 0}, 5, Layers::Mask("Ground"), &ground) ? ground.point.y : beside.y;
    return place;
}

void WeaponSkill::_OnTimingEvent(int timingIndex) {
    if (!_plan) _plan = Find(_id);
    const Plan& plan = *_plan;
    SceneObject* caster = _lastSkillActor->Transform();
    switch (plan.way) {
    case Way::Fire:
        CreateBullet(plan.bullet, StartOf(*_lastSkillActor));
        if (plan.effect) CreateEffect(plan.effect, StartOf(*_lastSkillActor));
        break;
    case Way::FireBySelf: CreateBullet(Hero::Is(caster) ? std::string(plan.bullet) : std::string(plan.bullet) + "_Sub"); break;
    case Way::Sting:
        if (timingIndex == 1) {
            _lastSkillActor->Look_LookVector_Immediately();
            CreateBullet(plan.bullet, StartOf(*_lastSkillActor));
        }
        if (timingIndex != 0) return;
        CreateEffect(plan.effect, StartOf(*_lastSkillActor));
        break;
    case Way::Follow:
        if (Effect* effect = CreateEffect(plan.effect, StartOf(*_lastSkillActor))) StrikeAt(effect->GetObject()->Position(), {});
        break;
    case Way::Strike: {
        IBattleTarget* target = _lastSkillActor->BattleTarget();
        Vector3 place = (target ? target->Transform() : caster)->Position();
        Effect* effect = CreateEffect(plan.effect, place);
        bool isWhip = _id == E_SkillKeyType::SK_Tentacle || _id == E_SkillKeyType::SK_Tentacle_2; // strikes the way it grew
        if (effect || !isWhip) StrikeAt(place, isWhip ? std::optional(effect->LookVector()) : std::nullopt);
        break;
    }
    case Way::Explosions:
        if (timingIndex != 0) return;
        StartRoutine(CO_TripleBullet(caster->Position(), _lastSkillActor->LookVector()));
        break;
    }
    if (plan.sound) SoundManager::PlaySfx(plan.sound, plan.volume);
}

void WeaponSkill::StrikeAt(const Vector3& place, const std::optional<Vector3>& look) {
    App::Coroutine(CO_Fire(_plan, _lastSkillActor, ShotOf(_plan->bullet, place, look)));
}
Routine WeaponSkill::CO_Fire(const Plan* plan, Ref<ISkillActor> caster, Shot shot) { // goes on when the weapon is put away
    for (int hit = 0; hit < plan->hits; ++hit) {
        co_await Seconds(hit == 0 ? plan->delay : plan->interval);
        if (!CheckSkillActorAlive(caster)) co_return;
        caster->CreateBullet(shot);
        if (shot.look) SoundManager::PlaySfx("Whip_Small", 0.3f);
    }
}
Routine WeaponSkill::CO_TripleBullet(Vector3 start, Vector3 look) {
    std::vector<Ref<Bullet>> fired; // whom one of them hits, the others spare
    for (int i = 0; i < 3; ++i) {
        Ref<Bullet> bullet = CreateBullet(_plan->bullet, start + look.Normalized() * (2 + 1.35f * float(i)), look);
        for (const Ref<Bullet>& other : fired)
            if (other && bullet) {
                other->AddLinkedBullet(bullet.Get());
                bullet->AddLinkedBullet(other.Get());
            }
        fired.push_back(bullet);
        co_await Seconds(0.1f);
        if (!CheckSkillActorAlive(_lastSkillActor)) co_return;
    }
}

} // namespace Vantrel
