#pragma once
#include "Game/Skill/BattleSkillBase.h"
#include "Game/Types/SkillKeyType.h"

namespace Vantrel {

// The special move that a weapon gives to whoever fights with it: the hero, or the weapon itself when it flies. What each of them does
// stands in one table.
class WeaponSkill : public BattleSkillBase {
public:
    static bool Has(E_SkillKeyType id) { return Find(id); }
    E_SkillKeyType STATIC_SKILL_ID() const override { return _id; }
    void SetId(E_SkillKeyType id) { _id = id; }

protected:
    void _OnEnterSkill(ISkillActor*, IBattleTarget*) override {}
    void _OnTimingEvent(int timingIndex) override;

private:
    struct Plan;
    static const Plan* Find(E_SkillKeyType id);
    void StrikeAt(const Vector3& place, const std::optional<Vector3>& look);
    static Routine CO_Fire(const Plan* plan, Ref<ISkillActor> caster, Shot shot);
    Routine CO_TripleBullet(Vector3 start, Vector3 look);

    E_SkillKeyType _id = E_SkillKeyType::SK_None;
    const Plan* _plan = nullptr;
};

} // namespace Vantrel
