#pragma once
#include "Game/Types/IBattleTarget.h"
#include "Game/Types/Shot.h"
#include "Game/Types/UnitStat.h"

namespace Vantrel {

class Bullet;
class Effect;

// Who casts skills: the hero, his weapons, his foes. A skill reaches the world only through its caster.
// Places and looks that are not given are his own.
class ISkillActor {
public:
    virtual bool IsAlive() const = 0;
    virtual UnitStat* OriginStat() const = 0;
    virtual Vector3 LookVector_Smooth() const = 0;
    virtual Vector3 LookVector() const = 0;
    virtual float ColRadius() const = 0;
    virtual std::string ActorName() const = 0;
    virtual SceneObject* Transform() const = 0;
    virtual IBattleTarget* BattleTarget() const = 0;
    // What a basic attack shows, fires and sounds like: keys, separated by ","
    virtual std::string BA_StartFX() const = 0;
    virtual std::string BA_FireFX() const = 0;
    virtual std::string BA_FireBullet() const = 0;
    virtual std::string BA_FireSFX() const = 0;
    virtual bool RecalculateNextAttackIsCritical() = 0;
    virtual bool RecalculateNextAttackIsDoubleAttack() = 0;
    virtual bool RecalculateNextAttackIsTripleAttack() = 0;
    virtual Bullet* CreateBullet(const Shot& shot) = 0;
    virtual Effect* CreateEffect(const std::string& key, const std::optional<Vector3>& startPosOverride = {},
                                 const std::optional<Vector3>& lookVectorOverride = {}) = 0;
    virtual void OnEnterSkill(int32_t animHash, IBattleTarget* target) = 0; // plays the animation, if any, and turns to the target
    virtual void Look_LookVector_Immediately() = 0;
    virtual SceneObject* GetFxAttachTransform() const = 0;

protected:
    ~ISkillActor() = default;
};

} // namespace Vantrel
