#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Core/Hold.h"
#include "Engine/Navigation/NavAgent.h"
#include "Game/Battle/AtkRange.h"
#include "Game/Battle/IHUDOwner.h"
#include "Game/Common/GameTimer.h"
#include "Game/Common/ReliableRateCalculater.h"
#include "Game/Skill/ISkillActor.h"
#include "Game/Types/IBattleTarget.h"
#include "Game/Types/UnitStat.h"
#include <map>

namespace Vantrel {

class CharacterBasicCompos;
class CharacterSkin;
class BattleSkillBase;
class MonoSkillContainer;

// Everybody who fights: the hero and his foes. Life and damage, who fights whom, where he looks, how he moves and what he plays.
class CharacterBase : public BehaviourBase, public IAtkRangeNotifyReceiver, public IHUDOwner, public IBattleTarget, public ISkillActor {
public:
    static constexpr float BASE_MOVESPEED_RATE = 0.1f; // of the stat, in units a second
    static constexpr float MOVE_STOP_DISTANCE = 0.2f; // squared
    static constexpr float SMOOTH_ROTATE_TIME = 0.2f;
    static constexpr int ANIM_LAYER_MOVE = 0, ANIM_LAYER_IDLEPOSE = 1, ANIM_LAYER_STATE = 2, ANIM_LAYER_MOVE_OVERRIDE = 3,
                         ANIM_LAYER_HIT = 4;

    // ---- What each kind of unit supplies
    virtual const AttackInfo* SelfAttackInfo() const = 0;
    virtual std::string CurrentStateKeyName() const = 0;
    UnitStat* OriginStat() const override = 0;
    virtual void ResetAndAlive(const Vector3& lookVector) = 0;
    virtual void TerminateState() = 0;           // the current action is over
    virtual void DoTimingEvent(int timing) = 0;  // the animation has come to a moment that matters
    virtual int64_t Damaged(const Hit& hit) = 0; // returns what it cost him
    int64_t Damaged(int64_t amount, CharacterBase* attacker, bool isCritical, bool isBasicAttack, bool isSubWeaponAttack) {
        return Damaged({amount, attacker, isCritical, isBasicAttack, isSubWeaponAttack});
    }
    virtual void Die(const AttackInfo* attacker) = 0;
    virtual void Move_Agent(const Vector3& destination) = 0;
    virtual void StopMove_Agent() = 0;
    virtual void StartAttack() = 0; // an attack is ready and reaches

    // ---- Parts
    CharacterSkin* Skin() const { return _skin.Get(); }
    CharacterBasicCompos* BasicCompos() const { return _basicCompos.Get(); }
    Animator* Anim() const;
    SceneObject* TF_Center() const;
    SphereCollider* GetCollider() const { return _col_push.Get(); }
    NavAgent* Agent() const { return _agent.Get(); }

    // ---- Life
    int64_t Hp() const { return _hp; }
    void SetHp(int64_t value); // held within 0 and the maximum
    int64_t MaxHp() const { return OriginStat()->MaxHp(); }
    float MoveSpeed() const { return OriginStat()->MoveSpeed(); }
    float AttackRange() const { return OriginStat()->AtkRange(); }
    float BattleDistance() const { return OriginStat()->BattleDistance(); }
    int64_t AttackPower() const { return OriginStat()->DPS(); }
    void ResetFullHp() { SetHp(MaxHp()); }
    void HealFullHp() { Heal(MaxHp(), false); }
    void Heal(int64_t amount, bool isShowNumber); // nothing for the dead and the healthy
    void HealByRate(float amount, bool isShowNumber) { Heal(TruncToLong(amount) + 1, isShowNumber); } // at least 1
    virtual int64_t DamageCalcFunc(int64_t amount, CharacterBase* attacker, bool isCritical, bool isBasicAttack) const;
    void DeadDisappear() { OnDeadDisappear(); }
    void Release();

    bool IsAlive() const override { return _isAlive; }
    bool Invincible() const { return _invincible || _protection; } // takes no damage; not the same as IsInvinsible
    Hold Protect() { return _protection.Take(); }                  // for as long as it is held
    bool IsProtected() const { return bool(_protection); }
    void SetInvincible(bool isOn) { _invincible = isOn; }
    bool IsInvinsible() const { return _isInvinsible; } // shots pass him by
    void SetIsInvinsible(bool isOn) { _isInvinsible = isOn; }
    bool NotAttack() const { return _notAttack; }
    void SetNotAttack(bool isOn) { _notAttack = isOn; }
    bool InBattle() const { return _inBattle; }
    bool IsRendering() const { return _isRendering; } // near enough to be seen
    void SetIsRendering(bool isOn) { _isRendering = isOn; }

    E_Camp Camp() const { return _camp; }
    void SetCamp(E_Camp camp);

    // ---- Who fights whom
    void EnterBattle(IBattleTarget* target);
    void ExitBattle();
    void ResetBattle(); // without a word to anybody
    IBattleTarget* BattleTarget() const override { return _battleTarget.Get(); }
    void SetBattleTarget(IBattleTarget* target);
    bool RecalculateNextAttackIsCritical() override { return _critRateCalculater.GetNextResult(); }
    bool RecalculateNextAttackIsDoubleAttack() override { return _doubleAttackRateCalculater.GetNextResult(); }
    bool RecalculateNextAttackIsTripleAttack() override { return _tripleAttackRateCalculater.GetNextResult(); }

    void Add_EnemyInAtkRangeCount(CharacterBase* opposite);
    void Remove_EnemyInAtkRangeCount(CharacterBase* opposite);
    void RemoveAllObserveEnemies();                     // nobody counts him any more
    static CharacterBase* Identify(Collider* collider); // whose body it is; none for others, and for the dead

    SceneObject* Transform() const override { return GetObject(); }
    float GetBattleRange() const override { return BattleDistance(); }
    float ColRadius() const override;
    void AddOnDeadSubscriber(CharacterBase* unit) override;
    void RemoveOnDeadSubscriber(CharacterBase* unit) override;
    void OnColliderEnterInAtkRange(Collider* other) override;
    void OnColliderExitInAtkRange(Collider* other) override;
    Event<E_Camp>& OnCampChanged() override { return _onCampChanged; }

    Vector3 GetWorldPos_ForHUDShow() const override;
    E_CharacterHUDType HUDType() const override { return E_CharacterHUDType::Unknown; }
    SceneObject* GetOwnerObject() const override { return GetObject(); }

    Event<int64_t> OnDamagedEvent;
    Event<int64_t, int64_t> OnChangedHp; // with the maximum; at every write
    Event<> OnEnterBattle, OnExitBattle;

    // ---- Skills. They wait in his container; an attack that is ready starts when the target is within its reach.
    ISkillActor* GetSkillActor() { return this; }
    MonoSkillContainer* SkillContainer() const;
    virtual bool CheckBasicAttackAble() const;
    bool CheckSkillAttackAble() const;
    virtual void ActivateBasicAttack();
    void ActivatePassiveSkill();
    std::string ActorName() const override { return Name(); }
    std::string BA_StartFX() const override { return {}; }
    std::string BA_FireFX() const override { return {}; }
    std::string BA_FireBullet() const override { return {}; }
    std::string BA_FireSFX() const override { return {}; }
    Effect* CreateEffect(const std::string& key, const std::optional<Vector3>& startPosOverride = {},
                         const std::optional<Vector3>& lookVectorOverride = {}) override;
    void OnEnterSkill(int32_t animHash, IBattleTarget* target) override;
    SceneObject* GetFxAttachTransform() const override { return GetObject(); }

    // ---- Where he looks: the body follows his look within a fifth of a second
    Vector3 LookVector_Smooth() const override { return _lookVector_Smooth; }
    void SetLookVector_Smooth(const Vector3& direction);
    void LookVectorRadian(float angle);
    Vector3 LookVector() const override { return GetObject()->Forward(); }
    SceneObject* LookingTarget() const { return _lookingTarget.Get(); }
    void SetLookingTarget(SceneObject* target);
    void LookLookingTarget(bool isInverse = false);
    bool IsRotateHeadToTarget() const { return _isRotateHeadToTarget; }
    void SetIsRotateHeadToTarget(bool isOn) { _isRotateHeadToTarget = isOn; }
    bool EnableHeadRotation() const { return _enableHeadRotation; }
    void SetEnableHeadRotation(bool isOn);
    void SetUseSmoothRotation(bool isOn) { _useSmoothRotation = isOn; }
    void Look_LookVector_Immediately() override { SmoothRotate(true); }
    float GetDistanceSqrByTransform(const Vector3& position) const { return (position - GetObject()->Position()).LengthSquared(); }

    // ---- How he moves
    virtual bool IsMoving() const { return _isMoving; }
    virtual void SetIsMoving(bool isMoving);
    bool IsMovingAgent() const;
    void ForceMove_WithCheckObstacle(const Vector3& position);
    void ForceMove(const Vector3& position);
    void ForceMove_LocalPos(const Vector3& position);
    virtual void KnockBack(Vector3 direction, float push, float jump, bool isForce = false);
    void Airborne(float time, float height, const Vector3& destination, bool isForce = false);
    void StopAirborne() { _airborne.Stop(); }
    bool InAirborne() const { return _airborne.IsRunning(); }

    // ---- What he plays
    void PlayAnim(StateName state, int layer, float normalizedTime = 0, float speed = 1);
    void PlayAnim_CrossFade_FixedTime(StateName state, int layer, float transition, float speed = 1);

    Vector3 BirthPos; // where his spawner made him

    void LateUpdate() override { SmoothRotate(false); }

protected:
    virtual void OnRelease() {}
    virtual void OnChangedTimeScale(float scale);
    virtual void OnAlive() {}
    virtual void _OnEnterBattle() {}
    virtual void _OnExitBattle() {}
    virtual void _OnStartMoving() {}
    virtual void _OnEndMoving() {}
    virtual void _OnHealed(int64_t /*amount*/, bool /*isShowNumber*/) {}
    virtual void OnDead() {}
    virtual void OnBeforeDead() {}
    virtual void OnDeadDisappear() {}
    virtual void OnAdd_EnemyInAtkRangeCount(CharacterBase* /*opposite*/) {}
    virtual void OnRemove_EnemyInAtkRangeCount(CharacterBase* /*opposite*/) {}

    void RegistIdentifier() { _isIdentified = true; }
    void UnRegistIdentifier() { _isIdentified = false; }
    void SmoothRotate(bool isForced);
    void MoveWithoutAgent(const Vector3& position);
    bool FindMovablePoint(const Vector3& destination, Vector3& point) const; // where the agent can go; a step ahead without one

    bool _isInit = false;
    Ref<CharacterSkin> _skin;
    Ref<CharacterBasicCompos> _basicCompos;
    Ref<SphereCollider> _col_push; // the body; on the unit's own object
    Ref<NavAgent> _agent;
    int64_t _hp = 999;
    E_Camp _camp = E_Camp::None;
    Holders _protection;
    bool _isAlive = false, _invincible = false, _isMoving = false, _notAttack = false, _inBattle = false, _isRendering = false;
    bool _isInvinsible = false, _isIdentified = false, _useSmoothRotation = true;
    GameTimer _deadDisappearTimer;
    ReliableRateCalculater _critRateCalculater, _doubleAttackRateCalculater, _tripleAttackRateCalculater;

private:
    Routine Co_Turn(Quaternion to);
    Routine Co_Airborne(float time, float height, Vector3 destination);
    bool IsAttackAble(const BattleSkillBase* skill) const;
    void SetAnimSpeed(float speed);

    Ref<IBattleTarget> _battleTarget;
    Ref<SceneObject> _lookingTarget;
    Vector3 _lookVector_Smooth = Vector3::Forward;
    bool _isRotateHeadToTarget = true, _enableHeadRotation = true;
    RoutineHandle _turn, _airborne;
    float _animSpeed = 1;                                     // of the last state played, in game time
    std::map<uint32_t, Ref<CharacterBase>> _onDeadSubscriber; // by instance id
    Event<E_Camp> _onCampChanged;

    FIELDS(CharacterBase, void, Needed(_skin), Needed(_basicCompos), Needed(_col_push), Needed(_agent))
};

} // namespace Vantrel
