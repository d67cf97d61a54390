#include "Game/Battle/EnemyStates.h"
#include "Engine/Math/Random.h"
#include "Engine/Physics/Physics.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/CharacterBasicCompos.h"
#include "Game/Battle/CharacterSkin.h"
#include "Game/Battle/Enemy.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Battle/Player.h"
#include "Game/Statics/ConfigData.h"
#include "Game/Statics/EnemyData.h"

namespace Vantrel {

namespace {

using enum E_EnemyState;
constexpr int MOVE = CharacterBase::ANIM_LAYER_MOVE, STATE = CharacterBase::ANIM_LAYER_STATE;

// Every state gets its enemy when the machine is made, and again when it begins. The dead do nothing.
template<E_EnemyState Key> class EnemyState : public CharacterSimpleState<E_EnemyState> {
public:
    E_EnemyState StateKey() const override { return Key; }

protected:
    virtual void OnInit() {}
    virtual void Begin() {}
    virtual void Live() {}

    void _Init(const Any& param) override {
        _hostEnemy = dynamic_cast<Enemy*>(param.AsObject<CharacterBase>());
        if (_hostEnemy) return OnInit();
        Log::Error("State를 생성한 주체가 Enemy가 아닙니다!");
    }
    void _Start(E_EnemyState, const Any& param) override {
        if (!param.AsObject<CharacterBase>()) return Log::Error("StateChange 시 대상 CharacterBase Param 이 넘어오지 않았습니다!!");
        if (_hostEnemy) Begin();
    }
    void _Update() override {
        if (_hostEnemy && _hostEnemy->IsAlive()) Live();
    }

    // The hero, or a hit, asks for something else than this.
    bool IsCalledAway() {
        E_EnemyState next;
        if (!_hostEnemy->TryChangePatternState(next) || next == Key) return false;
        _hostEnemy->ChangeState(next);
        return true;
    }
    void Fade(const char* animation, float seconds, int layer = STATE) {
        _hostEnemy->PlayAnim_CrossFade_FixedTime(animation, layer, seconds);
    }
    void LookAtTarget(bool isInverse = false) {
        if (_hostEnemy->IsRotateHeadToTarget()) _hostEnemy->LookLookingTarget(isInverse);
    }
    bool HasTarget() const { return _hostEnemy->BattleTarget() && _hostEnemy->BattleTarget()->IsAlive(); }
    Vector3 Place() const { return _hostEnemy->GetObject()->Position(); }
    void WalkByItself(bool isOn) { // its agent turns it, along its path
        _hostEnemy->SetUseSmoothRotation(!isOn);
        if (_hostEnemy->Agent()) _hostEnemy->Agent()->SetAngularSpeed(isOn ? 360 : 0);
    }

    Ref<Enemy> _hostEnemy;
};

// ---- At peace

class EnemyState_Idle : public EnemyState<Idle> {
    void Begin() override {
        _hostEnemy->SetLookingTarget(nullptr);
        if (_hostEnemy->IsBig()) _hostEnemy->SetLookVector_Smooth(-Vector3::Forward); // the camera sees his face
        Fade("Idle", 0.2f);
        _wanderStartTime = TimeManager::CurTime() + ConfigData::GetFloat(ConfigData::Enemy_WanderCycleTime) * Random::Range(0.7f, 1.f);
    }
    void Live() override {
        if (!IsCalledAway() && _wanderStartTime < TimeManager::CurTime()) _hostEnemy->ChangeState(Wandering);
    }
    float _wanderStartTime = 0;
};

class EnemyState_Wandering : public EnemyState<Wandering> {
    static constexpr float MIN_REMAIN_DISTANCE = 0.5f;
    void Begin() override {
        _hostEnemy->SetLookingTarget(nullptr);
        Fade("Idle", 0.2f);
        Vector3 goal = _hostEnemy->SetNextWanderDestination();
        _hostEnemy->Move_Agent({goal.x, Place().y, goal.z});
        _giveUpTime = TimeManager::CurTime() + 6;
    }
    void Live() override {
        // A goal that cannot be reached, behind a wall or on a slope, is as good as reached after a while.
        bool isThere = _hostEnemy->GetDistanceSqrByTransform(_hostEnemy->WanderDestPos()) < MIN_REMAIN_DISTANCE;
        if (!IsCalledAway() && (isThere || _giveUpTime < TimeManager::CurTime())) _hostEnemy->ChangeState(Idle);
    }
    void _Finish(E_EnemyState) override {
        _hostEnemy->SetLookingTarget(nullptr);
        _hostEnemy->StopMove_Agent();
    }
    float _giveUpTime = 0;
};

class EnemyState_Watch : public EnemyState<Watch> {
    void Begin() override {
        _hostEnemy->SetLookingTarget(Player::Instance()->GetObject());
        Fade("Watch", 0.2f);
    }
    void Live() override {
        E_EnemyState next;
        if (!_hostEnemy->TryChangePatternState(next))
            _hostEnemy->ChangeState(Idle);
        else if (next != Watch)
            _hostEnemy->ChangeState(next);
        else
            LookAtTarget();
    }
    void _Finish(E_EnemyState) override {
        if (_hostEnemy->Anim()) _hostEnemy->Anim()->SetSpeed(1);
    }
};

// ---- In a fight. An ordinary enemy follows as long as it is angry; the big ones never leave their place.

class EnemyState_Chase : public EnemyState<Chase> {
public:
    explicit EnemyState_Chase(bool isBoss = false) : _isBoss(isBoss) {}

private:
    void Begin() override {
        Fade("Idle", 0.08f);
        _hostEnemy->EnterBattle(Player::Instance());
    }
    void Live() override {
        if (!_hostEnemy->InBattle()) return _hostEnemy->TerminateState();
        if (_hostEnemy->CheckBasicAttackAble()) return _hostEnemy->StartAttack();
        if (!HasTarget() || (_isBoss && _hostEnemy->IsOutSpawnRange())) return _hostEnemy->ChangeState(Retreat);
        if (_hostEnemy->HasAnger() ? !_hostEnemy->IsAngry() : _hostEnemy->IsOutSpawnRange()) return _hostEnemy->ChangeState(Retreat);
        LookAtTarget();
        IBattleTarget* target = _hostEnemy->BattleTarget();
        Vector3 way = target->Transform()->Position() - Place();
        float gap = way.Length() - (_hostEnemy->GetBattleRange() + _hostEnemy->ColRadius() + target->ColRadius());
        if (gap > 0.01f) _hostEnemy->Move_Agent(Place() + way.Normalized() * gap);
    }
    bool _isBoss;
};

class EnemyState_Attack : public EnemyState<Attack> {
    static constexpr float C_ForceQuitTime = 6;
    void Begin() override {
        _hostEnemy->StopMove_Agent();
        _forceQuitTimer.StartTimer(C_ForceQuitTime);
        _hostEnemy->ActivateBasicAttack();
    }
    void _TimingEvent(int timing) override { _hostEnemy->OnAttackTimingEvent(timing); }
    void Live() override {
        if (!HasTarget()) return _hostEnemy->ChangeState(Idle);
        LookAtTarget();
        _forceQuitTimer.ElapsedTime(TimeManager::DeltaTime());
        if (_forceQuitTimer.TimeOver()) _hostEnemy->TerminateState();
    }
    void _Finish(E_EnemyState) override { _hostEnemy->SetEnableHeadRotation(true); }
    GameTimer _forceQuitTimer;
};

// ---- Away from the hero. The gold goblin runs until it can vanish.

class EnemyState_Flee : public EnemyState<Flee> {
public:
    explicit EnemyState_Flee(bool isGoldGoblin = false) : _isGoldGoblin(isGoldGoblin) {}

private:
    void Begin() override {
        Fade("Idle", 0.08f);
        _hostEnemy->SetLookingTarget(Player::Instance()->GetObject());
        _fleeEndTime = TimeManager::CurTime() + (_isGoldGoblin ? 5.f : 4.f);
    }
    void Live() override {
        if (_fleeEndTime < TimeManager::CurTime()) return _hostEnemy->ChangeState(Retreat);
        if (!_isGoldGoblin && IsCalledAway()) return;
        _hostEnemy->ChangeToHealthRateSpeed();
        SceneObject* hero = _hostEnemy->LookingTarget();
        if (!hero) return;
        _hostEnemy->Move_Agent(Place() + (Place() - hero->Position()).Normalized());
        LookAtTarget(true);
    }
    void _Finish(E_EnemyState) override {
        _hostEnemy->SetLookingTarget(nullptr);
        _hostEnemy->ResetMoveSpeed();
    }
    bool _isGoldGoblin;
    float _fleeEndTime = 0;
};

// ---- Home again, where it is as good as new. The big ones can't be drawn back on their way.

class EnemyState_Retreat : public EnemyState<Retreat> {
public:
    explicit EnemyState_Retreat(bool isBoss = false) : _isBoss(isBoss) {}

private:
    static constexpr float CROSSFADE_TIME = 0.2f, SQR_MIN_DISTANCE_BY_SPAWNPOINT = 0.8f;
    void Begin() override {
        Fade("Idle", CROSSFADE_TIME);
        _hostEnemy->ChangeToRetreatSpeed();
        _hostEnemy->ExitBattle();
        _hostEnemy->ResetDamaged();
        _hostEnemy->StartRetreatHeal();
        _hostEnemy->Move_Agent(_hostEnemy->BirthPos);
    }
    void Live() override {
        E_EnemyState next;
        if (!_isBoss && _hostEnemy->TryChangeDamagedPattern(next)) return _hostEnemy->ChangeState(next);
        if ((_hostEnemy->BirthPos - Place()).Flat().LengthSquared() < SQR_MIN_DISTANCE_BY_SPAWNPOINT) {
            _hostEnemy->ChangeState(Idle);
            _hostEnemy->HealFullHp();
        } else if (!_hostEnemy->IsMovingAgent())
            _hostEnemy->Move_Agent(_hostEnemy->BirthPos);
    }
    void _Finish(E_EnemyState) override {
        _hostEnemy->ResetMoveSpeed();
        _hostEnemy->ResetDamaged();
        _hostEnemy->StopRetreatHeal();
        _hostEnemy->StopMove_Agent();
    }
    bool _isBoss;
};

// Vanishes through a portal. Its spawner counts it as gone, nobody is paid.
class EnemyState_TeleportRetreat : public EnemyState<Retreat> {
    static constexpr float PORTAL_DISTANCE = 2, PORTAL_ENTER_TIME = 1, CROSSFADE_TIME = 0.2f;
    void Begin() override {
        Fade("Retreat", CROSSFADE_TIME);
        _hostEnemy->ExitBattle();
        _hostEnemy->ResetDamaged();
        _hostEnemy->StopMove_Agent();
        _hostEnemy->HideHPBar();
        _hostEnemy->SetIsInvinsible(true);
        _start = Place();
        _portal = _start + _hostEnemy->LookVector() * PORTAL_DISTANCE;
        BattleManager::CreateEffect("FX_RetreatPortal", _portal);
        _time = 0;
    }
    void Live() override {
        if (_time >= PORTAL_ENTER_TIME) return _hostEnemy->ChangeState(Die);
        _time += TimeManager::DeltaTime();
        _hostEnemy->ForceMove(Lerp(_start, _portal + Vector3::Up, _time));
    }
    void _Finish(E_EnemyState) override {
        if (!_hostEnemy->IsAlive()) return;
        _hostEnemy->ResetUnit();
        _hostEnemy->ReturnEnemy();
    }
    Vector3 _start, _portal;
    float _time = 0;
};

// ---- Guards on their round

class EnemyState_Patrol_Idle : public EnemyState<Idle> {
    static constexpr float WAIT_TIME = 3;
    void OnInit() override { _hostEnemy->SetFirstWayPoint(); }
    void Begin() override {
        _hostEnemy->SetLookingTarget(nullptr);
        Fade("Idle", 0.2f);
        _idleFinishTime = TimeManager::CurTime() + WAIT_TIME;
        _hostEnemy->SetNextWayPoint();
        _hostEnemy->SetUseSmoothRotation(false);
    }
    void Live() override {
        if (!IsCalledAway() && TimeManager::CurTime() >= _idleFinishTime) _hostEnemy->ChangeState(Patrol);
    }
    void _Finish(E_EnemyState) override { _hostEnemy->SetUseSmoothRotation(true); }
    float _idleFinishTime = 0;
};

class EnemyState_Patrol_Move : public EnemyState<Patrol> {
    void Begin() override {
        Fade("Move", 0.02f, MOVE);
        WalkByItself(true);
        _hostEnemy->MoveToWayPoint();
    }
    void Live() override {
        if (!IsCalledAway() && _hostEnemy->IsReachedWayPoint()) _hostEnemy->ChangeState(Idle);
    }
    void _Finish(E_EnemyState) override {
        _hostEnemy->PlayAnim("Idle", MOVE);
        _hostEnemy->StopMove_Agent();
        WalkByItself(false);
    }
};

class EnemyState_Patrol_Retreat : public EnemyState<Retreat> {
    void Begin() override {
        Fade("Idle", 0.2f);
        Fade("Move", 0.02f, MOVE);
        _hostEnemy->ChangeToRetreatSpeed();
        _hostEnemy->ExitBattle();
        _hostEnemy->StartRetreatHeal();
        WalkByItself(true);
        _hostEnemy->MoveToWayPoint();
    }
    void Live() override {
        if (_hostEnemy->IsReachedWayPoint()) _hostEnemy->ChangeState(Idle);
    }
    void _Finish(E_EnemyState) override { // it heals on until it is well
        Fade("Idle", 0.02f, MOVE);
        WalkByItself(false);
        _hostEnemy->ResetMoveSpeed();
        _hostEnemy->ResetDamaged();
    }
};

// ---- In the air: low over the ground, towards the spot under the next point of its path

class EnemyState_FlyPatrol : public EnemyState<FlyPatrol> {
    static constexpr float C_CastUpRate = 0.4f, C_CastDistance = 20, C_ForwardGroundCheckDistance = 2;
    void Begin() override {
        Fade("Idle", 0.2f);
        _curflyingPathIndex = 0;
    }
    void Live() override {
        const std::vector<Vector3>& path = _hostEnemy->FlyingPath();
        if (path.empty()) return Log::Error("[TryGetNextFlyingPathPos] _flyingPathList 가 null 입니다!");
        _hostEnemy->OriginStat()->SetMoveSpeed(_hostEnemy->Data()->MoveSpeed *
                                               (_hostEnemy->InBattle() ? Enemy::C_ANGRY_SLOWDOWN_MULT_FLYTYPE : 1));
        Vector3 goal = GoalTowards(path[_curflyingPathIndex % path.size()]);
        _hostEnemy->MoveForce(goal);
        if ((goal - Place()).LengthSquared() >= CharacterBase::MOVE_STOP_DISTANCE) return;
        ++_curflyingPathIndex;
        _hostEnemy->RecalculateMaxHealth();
    }
    Vector3 GoalTowards(const Vector3& corner) const {
        static const uint32_t ground = Layers::Mask("Ground", "Obstacle");
        Vector3 ahead = Place() + (corner - Place()).Normalized() * C_ForwardGroundCheckDistance;
        RayHit hit;
        if (!Physics::Raycast(ahead + Vector3::Up * (C_CastUpRate * C_CastDistance), -Vector3::Up, C_CastDistance, ground, &hit))
            return corner;
        return {ahead.x, hit.point.y, ahead.z};
    }
    size_t _curflyingPathIndex = 0;
};

class EnemyState_Die : public EnemyState<Die> {
    void Begin() override {
        if (_hostEnemy->BasicCompos()) _hostEnemy->BasicCompos()->SetShadowActive(false);
        Fade("Die", 0);
        Fade("Die", 0, MOVE);
    }
};

} // namespace

std::unique_ptr<EnemyStateMachine> EnemyStateMachineFactory::CreateStateMachine(Enemy* enemy) {
    if (!enemy) return nullptr;
    auto machine = std::make_unique<EnemyStateMachine>();
    machine->Init(enemy);
    auto add = [&]<class State>(E_EnemyState key, std::shared_ptr<State> state) { machine->RegisterState(key, std::move(state)); };
    add(Die, std::make_shared<EnemyState_Die>());
    if (enemy->EnemyType() == E_EnemyType::Fly) {
        add(Idle, std::make_shared<EnemyState_FlyPatrol>());
        return machine;
    }
    bool isDragon = enemy->Data()->key == EnemyData::CH2_Dragon, isGoldGoblin = enemy->Data()->key == EnemyData::CH2_Goblin_Gold;
    bool isPatrol = !isDragon && (isGoldGoblin || enemy->IsPatrolType()), isBoss = !isDragon && !isPatrol && enemy->IsBig();
    add(Attack, std::make_shared<EnemyState_Attack>());
    add(Chase, std::make_shared<EnemyState_Chase>(isBoss));
    add(Watch, std::make_shared<EnemyState_Watch>());
    add(Flee, std::make_shared<EnemyState_Flee>(isGoldGoblin));
    if (isPatrol) {
        add(Idle, std::make_shared<EnemyState_Patrol_Idle>());
        add(Patrol, std::make_shared<EnemyState_Patrol_Move>());
    } else
        add(Idle, std::make_shared<EnemyState_Idle>());
    if (isDragon)
        add(Wandering, std::make_shared<EnemyState_Idle>()); // it never leaves its place
    else if (!isPatrol || isGoldGoblin)
        add(Wandering, std::make_shared<EnemyState_Wandering>());
    if (isGoldGoblin)
        add(Retreat, std::make_shared<EnemyState_TeleportRetreat>());
    else if (isPatrol)
        add(Retreat, std::make_shared<EnemyState_Patrol_Retreat>());
    else
        add(Retreat, std::make_shared<EnemyState_Retreat>(isBoss));
    return machine;
}

} // namespace Vantrel
