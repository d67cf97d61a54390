#pragma once
#include "Framework/Util/Repository/IPoolObject.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Common/CullableDetector.h"
#include "Game/Skill/EnemySkill.h"
#include "Game/Types/StackableItemType.h"

namespace Quorvel::Statics {
struct EnemyData;
}
namespace Vantrel {

template<class Key, class Host> class CharacterStateMachine;
class EnemySpawner;
class IDamageStrategy;
class IHealthStrategy;
class ISpeedStrategy;

// A monster of the open world, made from one row of the enemy table. It belongs to a spawner, which places it and calls it back to life.
// Out of the camera's sight it sleeps, unless it flies.
class Enemy : public CharacterBase, public IPoolObject, public ICullable {
public:
    static constexpr float INTERVAL_SIGHT_TIME = 0.1f, WANDER_AMOUNT = 2, C_ANGRY_SLOWDOWN_MULT_FLYTYPE = 0.6f;
    static constexpr float RETREAT_HEALTH_REGEN_RATE = 0.4f, C_DEAD_SPIT_RANDOM_ANGLE = 40;
    static constexpr float BOSS_KILL_SLOW_DURATION = 3, BOSS_KILL_SLOW_TIME_SCALE = 0.08f;
    static constexpr int COLLIDER_FIND_MAX_COUNT = 10;

    Enemy();
    ~Enemy() override;
    void Init(E_Camp camp, const EnemyData* data); // once
    // Where it lives from now on. A flying one follows the path.
    void SetHome(EnemySpawner* spawner, const Vector3& birthPos, float wanderRadius, const std::vector<Vector3>& flyingPath);
    void ResetAndAlive(const Vector3& lookVector) override;
    void ReturnEnemy(); // back to its pool, dead or gone away

    const EnemyData* Data() const { return _data; }
    E_EnemyType EnemyType() const;
    bool IsBig() const; // an elite or a boss
    EnemySpawner* OwnSpawnGroup() const { return _ownSpawnGroup.Get(); }
    void SetQuestMarkVisible(bool isVisible);
    bool IsHard() const; // the hero is weaker
    int64_t TotalPower() const { return _totalPower; }

    // ---- As a character
    const AttackInfo* SelfAttackInfo() const override { return &_attackInfo; }
    std::string CurrentStateKeyName() const override { return ToText(CurrentStateKey()); }
    E_EnemyState CurrentStateKey() const;
    void ChangeState(E_EnemyState key);
    UnitStat* OriginStat() const override { return _originStat.get(); }
    E_CharacterHUDType HUDType() const override;
    void TerminateState() override;
    void DoTimingEvent(int timing) override;
    using CharacterBase::Damaged;
    int64_t Damaged(const Hit& hit) override;
    void Die(const AttackInfo* attacker) override;
    void KnockBack(Vector3 direction, float push, float jump, bool isForce = false) override;

    bool CheckBasicAttackAble() const override;
    void StartAttack() override { ChangeState(E_EnemyState::Attack); }
    void ActivateBasicAttack() override;
    void OnAttackTimingEvent(int timing);
    Bullet* CreateBullet(const Shot& shot) override;
    SceneObject* GetFxAttachTransform() const override;

    // ---- What its states ask: what the hero, or a hit, makes it do next. False when it may go on.
    bool TryChangePatternState(E_EnemyState& key);
    bool TryChangeDamagedPattern(E_EnemyState& key);
    void ResetDamaged() { _isDamaged = false; }
    bool IsAngry() const;
    bool HasAnger() const { return _angryTime > 0; }
    bool IsOutSpawnRange() const;
    bool IsPatrolType() const;

    // ---- Its ways
    void Move_Agent(const Vector3& destination) override;
    void StopMove_Agent() override;
    void MoveForce(const Vector3& destination); // without the agent
    void ResetMoveSpeed();
    void ChangeToRetreatSpeed();
    void ChangeToHealthRateSpeed();
    Vector3 SetNextWanderDestination(); // near by, and near its birthplace
    const Vector3& WanderDestPos() const { return _wanderDestPos; }
    void SetNextWayPoint();
    void SetFirstWayPoint() { _curWayPointIndex = 0; }
    void MoveToWayPoint();
    bool IsReachedWayPoint() const;
    const std::vector<Vector3>& FlyingPath() const { return _flyingPath; }

    // ---- Walking home it heals.
    void StartRetreatHeal();
    void StopRetreatHeal() { _co_RetreatHeal.Stop(); }
    void HideHPBar();
    void RecalculateMaxHealth(); // keeps the share
    void ResetUnit();

    void Update() override;
    void OnEnter() override; // into the camera's sight
    void OnExit() override;

    void SetOwnPool(IPoolBase* pool) override { _ownPool = pool; }
    IPoolBase* OwnPool() override { return _ownPool; }
    void OnGenerate() override {}
    void OnGet() override {}
    void OnReturn() override {}
    void OnTerminate() override {}

protected:
    void OnRelease() override;
    void OnChangedTimeScale(float scale) override;
    void OnAlive() override;
    void _OnEnterBattle() override;
    void _OnExitBattle() override;
    void _OnHealed(int64_t amount, bool isShowNumber) override;
    void OnBeforeDead() override;
    void OnDead() override;
    void OnDeadDisappear() override;

private:
    void SetAgentSpeed(float speed);
    void SetRendered(bool isRendered);
    void ChangeActive(bool isActive);
    void LookAhead(const Vector3& point);
    void RefreshLevelInfo();
    void ShowHPBar();

    bool TryCheckInPatternRange(E_EnemyState& key);
    bool TryChangeByAttitude(EEnemyAttitude attitude, E_EnemyState& key);
    bool FindTargetInRange(float radius) const;
    Routine Co_RetreatHeal();

    void SpitOutStackableItem(float spreadAngle) const;
    float SpreadPower() const;
    bool IsFirstFall() const;
    void ReportKill();
    void ShowFirstBossKill();

    const EnemyData* _data = nullptr;
    std::unique_ptr<EnemyUnitStat> _originStat = std::make_unique<EnemyUnitStat>();
    EnemySkillContainer _skillContainer;
    AttackInfo _attackInfo;
    std::unique_ptr<CharacterStateMachine<E_EnemyState, Enemy>> _stateMachine; // made anew for each life
    std::unique_ptr<IHealthStrategy> _healthStrategy;
    std::unique_ptr<ISpeedStrategy> _speedStrategy;
    std::unique_ptr<IDamageStrategy> _damagedStrategy;
    Ref<EnemySpawner> _ownSpawnGroup;
    float _angryTime = -1, _angryFinishTime = -1, _nextSightTime = 0;
    bool _isDamaged = false;
    std::vector<std::pair<E_StackableItemType, int64_t>> _dropItemList;
    int64_t _totalPower = 0;
    int32_t _lastPlayerLevel = 0;
    float _wanderRadius = 2;
    Vector3 _wanderDestPos;
    std::vector<Vector3> _flyingPath;
    int _curWayPointIndex = 0;
    RoutineHandle _co_RetreatHeal;
    IPoolBase* _ownPool = nullptr;
};

} // namespace Vantrel
