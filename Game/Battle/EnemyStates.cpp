/*
 * Holds the behaviour of enemies as small states and puts together the set that fits each kind.
 * The factory registers one state per key, so ChangeState(Idle) leads to a standing, patrolling or
 * flying version depending on the enemy. States keep only their own timers and indexes; targets,
 * movement, speed and health belong to the host, so what Begin changes there is mostly undone in
 * _Finish, whichever way the state ends. Live runs on updates while the host is alive and decides
 * whether to move on.
 */
#include "Game/Battle/EnemyStates.h"
#include "Engine/Math/Random.h"
#include "Engine/Physics/Physics.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Battle/CharacterBasicCompos.h"
#include "Game/Battle/CharacterSkin.h"
#include "Game/Battle/Enemy.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Common/TimeManager.h"
#include "Game/Statics/ConfigData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Types/Hero.h"

namespace Vantrel {

namespace {

using enum E_EnemyState;
constexpr int MOVE = CharacterBase::ANIM_LAYER_MOVE, STATE = CharacterBase::ANIM_LAYER_STATE;

// The dead do nothing.
template<E_EnemyState Key> class EnemyState : public CharacterSimpleState<E_EnemyState, Enemy> {
public:
    // This is the key of the class, not necessarily the one it is registered under: the flying
    // state is registered as Idle, and the dragon has an Idle state under Wandering.
    E_EnemyState StateKey() const override { return Key; }

protected:
    virtual void Begin() {}
    virtual void Live() {}

    void _Start(E_EnemyState, const Any&) override { Begin(); }
    void _Update() override {
        if (_host->IsAlive()) Live();
    }

    // The hero, or a hit, asks for something else than this.
    bool IsCalledAway() {
        // Filled in by TryChangePatternState, and read only if that succeeds.
        E_EnemyState next;
        // A wish for the state it is already in counts as no call, so the state is not restarted
        // on each update.
        if (!_host->TryChangePatternState(next) || next == Key) return false;
        _host->ChangeState(next);
        return true;
    }
    void Fade(const char* animation, float seconds, int layer = STATE) { _host->PlayAnim_CrossFade_FixedTime(animation, layer, seconds); }
    void LookAtTarget(bool isInverse = false) {
        if (_host->IsRotateHeadToTarget()) _host->LookLookingTarget(isInverse);
    }
    bool HasTarget() const { return _host->BattleTarget() && _host->BattleTarget()->IsAlive(); }
    Vector3 Place() const { return _host->GetObject()->Position(); }
    bool IsAtWayPoint() const { // not only held up by a stop of the time
        return _host->IsReachedWayPoint() &&
               _host->GetDistanceSqrByTransform(_host->Agent()->Destination()) < CharacterBase::MOVE_STOP_DISTANCE;
    }
    // Either the agent or the smooth rotation turns the body, never both. Each call with true
    // needs one with false on leaving.
    void WalkByItself(bool isOn) { // its agent turns it, along its path
        _host->SetUseSmoothRotation(!isOn);
        _host->Agent()->SetAngularSpeed(isOn ? 360 : 0);
    }
};

// ---- At peace

class EnemyState_Idle : public EnemyState<Idle> {
    void Begin() override {
        _host->SetLookingTarget(nullptr);
        Fade("Idle", 0.2f);
        // With a cycle of 10 seconds it sets off after 7 to 10, so enemies that came together do
        // not all start walking at the same moment.
        _wanderStartTime = TimeManager::CurTime() + ConfigData::GetFloat(ConfigData::Enemy_WanderCycleTime) * Random::Range(0.7f, 1.f);
    }
    void Live() override {
        if (!IsCalledAway() && _wanderStartTime < TimeManager::CurTime()) _host->ChangeState(Wandering);
    }
    float _wanderStartTime = 0;
};

class EnemyState_Wandering : public EnemyState<Wandering> {
    static constexpr float MIN_REMAIN_DISTANCE = 0.5f;
    void Begin() override {
        _host->SetLookingTarget(nullptr);
        Fade("Idle", 0.2f);
        Vector3 goal = _host->SetNextWanderDestination();
        // Only x and z of the goal count; the height is the enemy's own.
        _host->Move_Agent({goal.x, Place().y, goal.z});
        _giveUpTime = TimeManager::CurTime() + 6;
    }
    void Live() override {
        // A goal that cannot be reached, behind a wall or on a slope, is as good as reached after a while.
        bool isThere = _host->GetDistanceSqrByTransform(_host->WanderDestPos()) < MIN_REMAIN_DISTANCE;
        if (!IsCalledAway() && (isThere || _giveUpTime < TimeManager::CurTime())) _host->ChangeState(Idle);
    }
    // Stops the agent, which would otherwise carry the old goal into the next state.
    void _Finish(E_EnemyState) override {
        _host->SetLookingTarget(nullptr);
        _host->StopMove_Agent();
    }
    float _giveUpTime = 0;
};

class EnemyState_Watch : public EnemyState<Watch> {
    void Begin() override {
        _host->SetLookingTarget(Hero::Object());
        Fade("Watch", 0.2f);
    }
    void Live() override {
        E_EnemyState next;
        // IsCalledAway won't do here: it returns false both when no pattern applies and when Watch
        // is wanted again, and only the first may lead back to Idle.
        if (!_host->TryChangePatternState(next))
            _host->ChangeState(Idle);
        else if (next != Watch)
            _host->ChangeState(next);
        else
            LookAtTarget();
    }
    void _Finish(E_EnemyState) override { _host->Anim()->SetSpeed(1); }
};

// ---- In a fight. An ordinary enemy follows as long as it is angry; the big ones never leave their place.

class EnemyState_Chase : public EnemyState<Chase> {
public:
    // The flag comes from the factory and ties the enemy to its spawn range even while it is
    // angry.
    explicit EnemyState_Chase(bool isBoss = false) : _isBoss(isBoss) {}

private:
    void Begin() override {
        Fade("Idle", 0.08f);
        _host->EnterBattle(Hero::Get());
    }
    void Live() override {
        if (!_host->InBattle()) return _host->TerminateState();
        // Attack comes before the reasons to retreat, so an enemy that can strike does so even
        // outside its range.
        if (_host->CheckBasicAttackAble()) return _host->StartAttack();
        if (!HasTarget() || (_isBoss && _host->IsOutSpawnRange())) return _host->ChangeState(Retreat);
        // With anger only the anger decides how far it follows; without it, the spawn range does.
        if (_host->HasAnger() ? !_host->IsAngry() : _host->IsOutSpawnRange()) return _host->ChangeState(Retreat);
        LookAtTarget();
        IBattleTarget* target = _host->BattleTarget();
        Vector3 way = target->Transform()->Position() - Place();
        // What is left to walk until the bodies are a battle range apart: at distance 10, with
        // range 2 and radii 0.5 and 1, that is 6.5. In reach it is zero or less, and no move is
        // ordered.
        float gap = way.Length() - (_host->GetBattleRange() + _host->ColRadius() + target->ColRadius());
        if (gap > 0.01f) _host->Move_Agent(Place() + way.Normalized() * gap);
    }
    bool _isBoss;
};

// Stands still and strikes. The blows come through timing events passed on to the host, while Live
// only watches the target and the time.
class EnemyState_Attack : public EnemyState<Attack> {
    static constexpr float C_ForceQuitTime = 6;
    void Begin() override {
        _host->StopMove_Agent();
        _forceQuitTimer.StartTimer(C_ForceQuitTime);
        _host->ActivateBasicAttack();
    }
    void _TimingEvent(int timing) override { _host->OnAttackTimingEvent(timing); }
    void Live() override {
        if (!HasTarget()) return _host->ChangeState(Idle);
        LookAtTarget();
        _forceQuitTimer.ElapsedTime(TimeManager::DeltaTime());
        // Ends an attack that nothing else has ended after 6 seconds, so the enemy can't hang in
        // this state.
        if (_forceQuitTimer.TimeOver()) _host->TerminateState();
    }
    // Put back here and not at the end of the strike, so that an attack cut short restores it too.
    void _Finish(E_EnemyState) override { _host->SetEnableHeadRotation(true); }
    GameTimer _forceQuitTimer;
};

// ---- Away from the hero. The gold goblin runs until it can vanish.

class EnemyState_Flee : public EnemyState<Flee> {
public:
    explicit EnemyState_Flee(bool isGoldGoblin = false) : _isGoldGoblin(isGoldGoblin) {}

private:
    void Begin() override {
        Fade("Idle", 0.08f);
        _host->SetLookingTarget(Hero::Object());
        _fleeEndTime = TimeManager::CurTime() + (_isGoldGoblin ? 5.f : 4.f);
    }
    void Live() override {
        if (_fleeEndTime < TimeManager::CurTime()) return _host->ChangeState(Retreat);
        // The goblin heeds no call and runs its full 5 seconds; the others can be drawn into
        // another state before their 4 are over.
        if (!_isGoldGoblin && IsCalledAway()) return;
        _host->ChangeToHealthRateSpeed();
        SceneObject* hero = _host->LookingTarget();
        if (!hero) return;
        // The goal is one step straight away from the hero and is renewed on each update, so the
        // flight bends as he moves.
        _host->Move_Agent(Place() + (Place() - hero->Position()).Normalized());
        LookAtTarget(true);
    }
    void _Finish(E_EnemyState) override {
        _host->SetLookingTarget(nullptr);
        _host->ResetMoveSpeed();
    }
    bool _isGoldGoblin;
    float _fleeEndTime = 0;
};

// ---- Home again, where it is as good as new. The big ones can't be drawn back on their way.

class EnemyState_Retreat : public EnemyState<Retreat> {
public:
    explicit EnemyState_Retreat(bool isBoss = false) : _isBoss(isBoss) {}

private:
    // Compared with a squared length: 0.8 means about 0.89 units from home.
    static constexpr float CROSSFADE_TIME = 0.2f, SQR_MIN_DISTANCE_BY_SPAWNPOINT = 0.8f;
    // Also squared: 25 means 5 units.
    static constexpr float SQR_NEAR = 25, PATIENCE = 3;
    void Begin() override {
        Fade("Idle", CROSSFADE_TIME);
        _giveUpTime = TimeManager::CurTime() + PATIENCE;
        _host->ChangeToRetreatSpeed();
        _host->ExitBattle();
        _host->ResetDamaged();
        _host->StartRetreatHeal();
        _host->Move_Agent(_host->BirthPos);
    }
    void Live() override {
        E_EnemyState next;
        // An ordinary enemy that is hit on its way home may turn back to the fight; this is tested
        // before arrival.
        if (!_isBoss && _host->TryChangeDamagedPattern(next)) return _host->ChangeState(next);
        // Others may stand on its place: after a while it is near enough.
        float sqrDistance = (_host->BirthPos - Place()).Flat().LengthSquared();
        // Farther than 5 units away the deadline is pushed on with each update, so patience runs
        // out only near home, never on a long way back.
        if (sqrDistance > SQR_NEAR) _giveUpTime = TimeManager::CurTime() + PATIENCE;
        if (sqrDistance < SQR_MIN_DISTANCE_BY_SPAWNPOINT || _giveUpTime < TimeManager::CurTime()) {
            _host->ChangeState(Idle);
            // Arrival fills whatever the gradual healing has not yet restored.
            _host->HealFullHp();
        } else if (!_host->IsMovingAgent())
            _host->Move_Agent(_host->BirthPos);
    }
    void _Finish(E_EnemyState) override {
        _host->ResetMoveSpeed();
        _host->ResetDamaged();
        _host->StopRetreatHeal();
        _host->StopMove_Agent();
    }
    bool _isBoss;
    float _giveUpTime = 0;
};

// Vanishes through a portal. Its spawner counts it as gone, nobody is paid.
class EnemyState_TeleportRetreat : public EnemyState<Retreat> {
    static constexpr float PORTAL_DISTANCE = 2, PORTAL_ENTER_TIME = 1, CROSSFADE_TIME = 0.2f;
    void Begin() override {
        Fade("Retreat", CROSSFADE_TIME);
        _host->ExitBattle();
        _host->ResetDamaged();
        _host->StopMove_Agent();
        _host->HideHPBar();
        // Set before the walk begins, as the enemy stays alive and in the world until the portal
        // is reached.
        _host->SetIsInvinsible(true);
        _host->Agent()->SetEnabled(false); // that holds him on the land, and the portal may open over water
        _host->StartRoutine(Co_EnterPortal());
    }
    Routine Co_EnterPortal() { // also when nobody looks any more
        const Vector3 start = Place(), portal = start + _host->LookVector() * PORTAL_DISTANCE;
        BattleManager::CreateEffect("FX_RetreatPortal", portal);
        for (float time = 0; time < PORTAL_ENTER_TIME; co_await NextFrame()) {
            time += TimeManager::DeltaTime();
            // The elapsed time serves directly as the share of the way because PORTAL_ENTER_TIME
            // is 1; another duration would have to be divided out. The goal lies one unit above
            // the portal's foot.
            _host->ForceMove(Lerp(start, portal + Vector3::Up, time));
        }
        // Changes only the state and does not call Enemy::Die, so there is no loot, no experience
        // and no reported kill. Leaving this state runs _Finish, which hands the enemy back.
        _host->ChangeState(Die);
    }
    void _Finish(E_EnemyState) override {
        // If it was killed instead, Enemy::Die has already cleared the flag and OnDead takes care
        // of the body; returning it here as well would do so twice.
        if (!_host->IsAlive()) return;
        _host->ResetUnit();
        _host->ReturnEnemy();
    }
};

// ---- Guards on their round

class EnemyState_Patrol_Idle : public EnemyState<Idle> {
    static constexpr float WAIT_TIME = 3;
    void _Init(const Any&) override { _host->SetFirstWayPoint(); }
    void Begin() override {
        _host->SetLookingTarget(nullptr);
        Fade("Idle", 0.2f);
        _idleFinishTime = TimeManager::CurTime() + WAIT_TIME;
        // Chosen on arrival, so the next Patrol, and a Retreat after a fight, head for this point.
        _host->SetNextWayPoint();
        _host->SetUseSmoothRotation(false);
    }
    void Live() override {
        // Being called away is tested first, so a guard reacts to the hero even in the moment its
        // wait ends.
        if (!IsCalledAway() && TimeManager::CurTime() >= _idleFinishTime) _host->ChangeState(Patrol);
    }
    void _Finish(E_EnemyState) override { _host->SetUseSmoothRotation(true); }
    float _idleFinishTime = 0;
};

// Walks to the point that the Idle state has chosen, then hands back to Idle, and so the two
// alternate around the path.
class EnemyState_Patrol_Move : public EnemyState<Patrol> {
    void Begin() override {
        Fade("Move", 0.02f, MOVE);
        WalkByItself(true);
        _host->MoveToWayPoint();
    }
    void Live() override {
        if (!IsCalledAway() && IsAtWayPoint()) _host->ChangeState(Idle);
    }
    void _Finish(E_EnemyState) override {
        // The walk was faded in on the movement layer, so that layer has to be reset here or the
        // guard would go on stepping in place.
        _host->PlayAnim("Idle", MOVE);
        _host->StopMove_Agent();
        WalkByItself(false);
    }
};

// Returns to the current point of the round rather than to the birthplace. It heeds neither hits
// nor the hero and has no time limit, so only arrival leads back to Idle.
class EnemyState_Patrol_Retreat : public EnemyState<Retreat> {
    void Begin() override {
        Fade("Idle", 0.2f);
        Fade("Move", 0.02f, MOVE);
        _host->ChangeToRetreatSpeed();
        _host->ExitBattle();
        _host->StartRetreatHeal();
        WalkByItself(true);
        _host->MoveToWayPoint();
    }
    void Live() override {
        if (IsAtWayPoint()) _host->ChangeState(Idle);
    }
    void _Finish(E_EnemyState) override { // it heals on until it is well
        Fade("Idle", 0.02f, MOVE);
        WalkByItself(false);
        _host->ResetMoveSpeed();
        _host->ResetDamaged();
    }
};

// ---- In the air: low over the ground, towards the spot under the next point of its path

class EnemyState_FlyPatrol : public EnemyState<FlyPatrol> {
    // The ray starts 0.4 * 20 = 8 units above the point ahead and is 20 long, so it finds ground
    // from 8 above to 12 below.
    static constexpr float C_CastUpRate = 0.4f, C_CastDistance = 20, C_ForwardGroundCheckDistance = 2;
    void Begin() override {
        Fade("Idle", 0.2f);
        // CreateEnemy puts a flyer at the first point of its round, so the first goal is the place
        // where it starts.
        _curflyingPathIndex = 0;
    }
    void Live() override {
        const std::vector<Vector3>& path = _host->FlyingPath();
        if (path.empty()) return Log::Error("[TryGetNextFlyingPathPos] _flyingPathList 가 null 입니다!");
        // Worked out anew from the data each time, so the slowdown does not pile up and ends with
        // the battle.
        _host->OriginStat()->SetMoveSpeed(_host->Data()->MoveSpeed * (_host->InBattle() ? Enemy::C_ANGRY_SLOWDOWN_MULT_FLYTYPE : 1));
        // The index only grows, and the remainder closes the path into a loop.
        Vector3 goal = GoalTowards(path[_curflyingPathIndex % path.size()]);
        _host->MoveForce(goal);
        // Directly under a corner the way to it points straight up, so the point ahead has the
        // enemy's own x and z and the goal is the ground at its feet. That closeness counts as
        // reaching the corner.
        if ((goal - Place()).LengthSquared() >= CharacterBase::MOVE_STOP_DISTANCE) return;
        ++_curflyingPathIndex;
        _host->RecalculateMaxHealth();
    }
    // Looks 2 units ahead and takes the height of the ground there, so the flight follows hills.
    // Where the ray meets nothing it heads for the corner itself.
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

// Needs no Live, since the base class skips it for the dead. Both layers switch to "Die" without a
// blend, and ReturnEnemy sets them back for the next use.
class EnemyState_Die : public EnemyState<Die> {
    void Begin() override {
        _host->BasicCompos()->SetShadowActive(false);
        _host->SetQuestMarkVisible(false);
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
    // A flyer gets just Die and Idle, so it has no Chase, Attack or Retreat to change to.
    if (enemy->EnemyType() == E_EnemyType::Fly) {
        add(Idle, std::make_shared<EnemyState_FlyPatrol>());
        return machine;
    }
    bool isDragon = enemy->Data()->key == EnemyData::CH2_Dragon, isGoldGoblin = enemy->Data()->key == EnemyData::CH2_Goblin_Gold;
    // The kinds exclude each other in this order: dragon, patrol, boss. A big enemy on a patrol is
    // thus no boss here and follows as long as its anger lasts, and the gold goblin patrols
    // whatever its spawner says.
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
