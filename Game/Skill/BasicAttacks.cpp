/*
 * Defines what each of the hero's weapons does at the moments of its attack animation.
 * BattleSkillBase handles the cool time, the critical roll and the animation, then calls
 * _OnTimingEvent, which a weapon overrides only if it differs from the common way of firing. The
 * wands start routines there, because their lightning takes longer than one call. Aim, Tip and
 * Strike are shared by both wands.
 */
#include "Engine/Core/Log.h"
#include "Engine/Text/Text.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Battle/CharacterSkin.h"
#include "Game/Battle/Effect.h"
#include "Game/Skill/BattleSkillBase.h"
#include "Game/Types/Hero.h"
#include "Game/Types/SkillKeyType.h"

namespace Vantrel {

// ---- The hero's, one for each kind of weapon. Moment 0 hurts, moment 1 shows, unless a weapon does both at once.

class SK_BA_Sword : public BattleSkillBase {
public:
    // Init finds the skill's table row by this key, so a weapon needs a row of its own or shares
    // that of its base class.
    E_SkillKeyType STATIC_SKILL_ID() const override { return E_SkillKeyType::SK_BA_Sword; }

protected:
    // The two moments are independent: the animation may send them in either order, and further
    // ones do nothing.
    void _OnTimingEvent(int timingIndex) override {
        if (timingIndex == 1) CreateMultipleEffects(_lastSkillActor->BA_FireFX());
        if (timingIndex != 0) return;
        CreateMultipleBullets(_lastSkillActor->BA_FireBullet());
        PlayMultipleSounds(_lastSkillActor->BA_FireSFX());
    }
};
COMPONENT(SK_BA_Sword)

class SK_BA_Dagger : public BattleSkillBase {
public:
    // Without an override, every moment fires effects, bullets and sound, whatever its index; an
    // animation that sends two moments shoots twice.
    E_SkillKeyType STATIC_SKILL_ID() const override { return E_SkillKeyType::SK_BA_Dagger; }
};
COMPONENT(SK_BA_Dagger)

class SK_BA_Gun : public BattleSkillBase {
public:
    // Fires like the dagger, through the base class; only the table row and the caster's own keys
    // make the difference.
    E_SkillKeyType STATIC_SKILL_ID() const override { return E_SkillKeyType::SK_BA_Gun; }
};
COMPONENT(SK_BA_Gun)

class SK_BA_MorningStar : public BattleSkillBase {
public:
    static constexpr float C_HammerSoundVolume = 0.7f;
    E_SkillKeyType STATIC_SKILL_ID() const override { return E_SkillKeyType::SK_BA_MorningStar; }

protected:
    // Here the sound comes first and the bullets wait for moment 1. The pitch varies by a tenth
    // either way so that repeated blows don't sound alike.
    void _OnTimingEvent(int timingIndex) override {
        if (timingIndex == 0) PlayMultipleSounds(_lastSkillActor->BA_FireSFX(), C_HammerSoundVolume, 0.9f, 1.1f);
        if (timingIndex != 1) return;
        CreateMultipleEffects(_lastSkillActor->BA_FireFX(), false);
        CreateMultipleBullets(_lastSkillActor->BA_FireBullet());
    }
};
COMPONENT(SK_BA_MorningStar)

// Three bolts in a fan; whom one of them hits, the others spare.
class SK_BA_CrossBow : public BattleSkillBase {
public:
    E_SkillKeyType STATIC_SKILL_ID() const override { return E_SkillKeyType::SK_BA_CrossBow; }

protected:
    // Fires at any moment. The key is used whole, not split at commas as in CreateMultipleBullets;
    // if it is empty, effects and sound still play. Each bolt has the strength from ShotOf, so
    // only a BulletCount of 3 in the table divides the damage among them.
    void _OnTimingEvent(int) override {
        CreateMultipleEffects(_lastSkillActor->BA_FireFX(), false);
        std::string key = _lastSkillActor->BA_FireBullet();
        std::vector<Bullet*> bolts;
        for (float degrees : {-11.f, 0.f, 11.f})
            if (Bullet* bolt =
                    key.empty() ? nullptr : CreateBullet(key, {}, Quaternion::Euler(0, degrees, 0) * _lastSkillActor->LookVector()))
                bolts.push_back(bolt);
        // Needs a second pass, since a bolt can be linked only to those that exist already. Each
        // one is also given itself; three bolts make nine calls.
        for (Bullet* bolt : bolts)
            for (Bullet* other : bolts) bolt->AddLinkedBullet(other);
        PlayMultipleSounds(_lastSkillActor->BA_FireSFX());
    }
};
COMPONENT(SK_BA_CrossBow)

// Lightning that leaps from its target to the two nearest.
class SK_BA_Wand : public BattleSkillBase {
public:
    static constexpr const char* C_ChainLightning_Bullet = "Wand_Hit_Sphere";
    static constexpr float C_ChainLightning_SplitRange = 4.0f, C_ChainLightning_Interval = 0.1f;
    // Counts the first target too, so at most two others are struck.
    static constexpr int C_ChainLightning_Count = 3;
    E_SkillKeyType STATIC_SKILL_ID() const override { return E_SkillKeyType::SK_BA_Wand; }

protected:
    void _OnTimingEvent(int timingIndex) override {
        // Other moments do nothing, and the usual bullets of the caster are not fired.
        if (timingIndex == 1) StartRoutine(CO_ChainLightning());
    }

    // The sound plays in every case. Null ends the caller's routine: a missing target has already
    // been answered with the plain shot, while one that is no CharacterBase gets none.
    CharacterBase* Aim() { // without a target it shoots straight on
        PlayMultipleSounds(_lastSkillActor->BA_FireSFX());
        if (!_lastTarget) {
            Log::Warning("[CO_ChainLightning] _lastTarget 이 null 입니다. 그냥 레이저 쏩니다!");
            CreateBullet("BA_MagicWand");
            return nullptr;
        }
        auto* target = dynamic_cast<CharacterBase*>(_lastTarget.Get());
        if (!target) Log::Error("[CO_ChainLightning] _lastTarget 을 CharacterBase 로 변환하지 못했습니다!");
        return target;
    }
    Vector3 Tip() const { // of the wand, in a hand or by itself
        SceneObject* self = GetObject();
        // The hero's skin knows the muzzle point; any other caster has it estimated from its own
        // position and facing.
        return Hero::Is(_lastSkillActor->Transform()) ? Hero::Get()->Skin()->TF_GunFire()->Position()
                                                      : self->Position() + Vector3::Up * 0.72f + self->Forward() * 0.5f;
    }
    // Draws the line and puts the hurting bullet at its far end; the bullet comes even if no line
    // could be created.
    void Strike(const Vector3& from, const Vector3& to) {
        Vector3 way = to - from;
        if (Effect* line = CreateEffect("FX_ChainLightning_Line", from, way)) {
            // A line without length has no direction to face, which happens when the chain stays
            // in one place.
            line->GetObject()->SetForward(way.IsZero() ? Vector3::Forward : way);
            Vector3 scale = line->GetObject()->LocalScale();
            // The z scale is the distance itself: ends 3 units apart give 3.
            line->GetObject()->SetLocalScale({scale.x, scale.y, way.Length()});
        }
        CreateBullet(C_ChainLightning_Bullet, to);
        CreateEffect("FX_ChainLightning_End", to);
    }

private:
    Routine CO_ChainLightning() {
        CharacterBase* target = Aim();
        if (!target) co_return;
        // Held as Ref, because an enemy may be gone by the time the lightning reaches it.
        std::vector<Ref<CharacterBase>> others;
        // The range is measured around the first target, not from leap to leap, and the choice is
        // made before the first strike.
        for (auto& [distance, enemy] :
             BattleManager::GetNearEnemyList(target->GetObject()->Position(), target, C_ChainLightning_SplitRange))
            if (others.size() + 1 < size_t(C_ChainLightning_Count)) others.emplace_back(enemy);

        Vector3 from = Tip(), to = target->TF_Center()->Position();
        CreateEffect("FX_ChainLightning_Start", from);
        Strike(from, to);
        co_await Seconds(C_ChainLightning_Interval);
        for (const Ref<CharacterBase>& next : others) {
            from = to;
            // If the next one is dead or gone, "to" stays, so the strike falls on the last place
            // again and the chain keeps its rhythm: 0, 0.1 and 0.2 seconds.
            if (next && next->IsAlive()) to = next->TF_Center()->Position();
            Strike(from, to);
            co_await Seconds(C_ChainLightning_Interval);
        }
    }
};
COMPONENT(SK_BA_Wand)

// For pictures of it: the lightning spreads over a sector, and every ray goes on once more. A cheat puts it in the other's place.
class SK_BA_Wand_CPI : public SK_BA_Wand {
protected:
    void _OnEnterSkill(ISkillActor* actor, IBattleTarget* target) override {
        SK_BA_Wand::_OnEnterSkill(actor, target);
        // A second wave still waiting from the last attack is cancelled, so that it cannot mix
        // with the new one.
        _corLightingAttack.Stop();
    }
    // Replaces the chain but not the key, so it runs on the ordinary wand's table row.
    void _OnTimingEvent(int timingIndex) override {
        if (timingIndex == 1) _corLightingAttack = StartRoutine(CO_Sector());
    }

private:
    Routine CO_Sector() {
        CharacterBase* target = Aim();
        if (!target) co_return;
        Vector3 from = Tip(), way = target->TF_Center()->Position() - from;
        std::vector<Vector3> rays;
        int count = std::max(BattleManager::ChainSectorCount, 1);
        for (int i = 0; i < count; ++i) {
            // With 5 rays over 60 degrees they lie at -30, -15, 0, 15 and 30. A single ray goes
            // straight, as the division would be by zero.
            float degrees = count > 1 ? BattleManager::ChainSectorAngle * (float(i) / float(count - 1) - 0.5f) : 0;
            rays.push_back(Quaternion::Euler(0, degrees, 0) * way);
        }
        CreateEffect("FX_ChainLightning_Start", from);
        for (const Vector3& ray : rays) Strike(from, from + ray);
        co_await Seconds(C_ChainLightning_Interval);
        // Each ray goes on from its own end for the same length, so the second wave reaches twice
        // the target's distance.
        for (const Vector3& ray : rays) Strike(from + ray, from + ray * 2);
    }
    RoutineHandle _corLightingAttack;
};
COMPONENT(SK_BA_Wand_CPI)

} // namespace Vantrel
