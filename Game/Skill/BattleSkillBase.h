#pragma once
#include "Engine/Core/Component.h"
#include "Engine/Core/Event.h"
#include "Game/Common/GameTimer.h"
#include "Game/Skill/ISkillActor.h"
#include "Game/Types/BattleTypes.h"
#include <functional>

namespace Quorvel::Statics {
struct SkillData;
}
namespace Vantrel {

// A skill of the hero or of a weapon: a component of its caster. It knows when it is ready, plays its animation, and at the moments that
// the animation tells it fires. Unless a skill says otherwise it fires the caster's own bullets, with their effects and sounds.
class BattleSkillBase : public Component {
public:
    virtual E_SkillKeyType STATIC_SKILL_ID() const = 0;
    int32_t SKILL_ANIM_HASH() const { return _animHash; }
    int32_t SKILL_CRIT_ANIM_HASH() const { return _critAnimHash; }

    void Init(ISkillActor* actor, std::function<void(BattleSkillBase*)> onReady); // once; then it waits a whole cool time
    bool EnterSkill(ISkillActor* actor, IBattleTarget* target);                   // false while it is not ready
    void OnTimingEvent(int timingIndex);
    void RestartCoolTime();
    void FinishCoolTime_Force() { _skillCoolTimer.StopAndInvoke(); }

    E_SkillKeyType Key() const { return STATIC_SKILL_ID(); }
    const SkillData* Data() const { return _data; }
    float RemainTime() const { return _skillCoolTimer.RemainTime(); }
    float ElapsedRate() const { return _skillCoolTimer.ElapsedRate(); }
    bool TimeOver() const { return _skillCoolTimer.TimeOver(); } // ready
    bool IsBasicAttack() const;
    float SkillRange() const;
    bool IsCrit() const { return _isCrit; }
    bool IsDoubleAttack() const { return _isDoubleAttack; }
    bool IsTripleAttack() const { return _isTripleAttack; }

    Event<BattleSkillBase*> Action_OnEnterSkill, Action_OnCoolTimeReady;
    Event<BattleSkillBase*, float> Action_OnStartCoolTime;

    void Update() override;

protected:
    virtual void _OnEnterSkill(ISkillActor* actor, IBattleTarget* target);
    virtual void _OnTimingEvent(int timingIndex);

    Shot ShotOf(const std::string& key, const std::optional<Vector3>& startPosOverride = {},
                const std::optional<Vector3>& lookVectorOverride = {}) const; // as strong as this use of the skill
    Bullet* CreateBullet(const std::string& key, const std::optional<Vector3>& startPosOverride = {},
                         const std::optional<Vector3>& lookVectorOverride = {});
    Effect* CreateEffect(const std::string& key, const std::optional<Vector3>& startPosOverride = {},
                         const std::optional<Vector3>& lookVectorOverride = {});
    void CreateMultipleBullets(const std::string& keys);
    void CreateMultipleEffects(const std::string& keys,
                               bool isMirrored = true); // the second and later variations strike from the other side
    void PlayMultipleSounds(const std::string& names, float volume = 0.3f, float lowestPitch = 1, float highestPitch = 1); // one of them
    static bool CheckSkillActorAlive(const Ref<ISkillActor>& actor) { return actor && actor->IsAlive(); }

    Ref<ISkillActor> _lastSkillActor;
    Ref<IBattleTarget> _lastTarget;

private:
    int32_t NextAnimation();
    void OnReady();

    int32_t _animHash = -1, _critAnimHash = -1;
    std::vector<int32_t> _additional_AnimHash;
    int32_t _ba_Anim_Index = 0;
    const SkillData* _data = nullptr;
    GameTimer _skillCoolTimer;
    std::function<void(BattleSkillBase*)> _onReady;
    bool _isInitialized = false, _isCrit = false, _isDoubleAttack = false, _isTripleAttack = false;
};

} // namespace Vantrel
