/*
 * Gives a monster its lives, its senses and its ways of moving. Init builds what lasts from the
 * data row, SetHome gives it a place, and ResetAndAlive starts a life with a fresh state machine.
 * While it is in view, Update drives that machine, then the skills, the level text and the maximum
 * health. TryChangePatternState picks the next state from the mark that Damaged leaves, or from a
 * look around for the hero. _isAlive and _isRendering decide how much of this runs.
 */
#include "Game/Battle/Enemy.h"
#include "Engine/Math/Random.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Physics/Physics.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/CharacterBasicCompos.h"
#include "Game/Battle/CharacterHUD.h"
#include "Game/Battle/CharacterSkin.h"
#include "Game/Battle/DmgFontManager.h"
#include "Game/Battle/EnemyManager.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Battle/EnemyStates.h"
#include "Game/Battle/EnemyStrategies.h"
#include "Game/Battle/TotalPowerManager.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/TimeManager.h"
#include "Game/Skill/BattleSkillManager.h"
#include "Game/Statics/ConfigData.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/SkillData.h"
#include "Game/Types/Hero.h"
#include "Game/UI/DPSView.h"
#include "Game/UserCurrency/PlayerLevel.h"

namespace Vantrel {

COMPONENT(Enemy)

// ---- Made once

Enemy::Enemy() = default;
// Both are defined here because the header only declares the state machine and strategy types, and
// a unique_ptr needs the whole type to delete what it owns.
Enemy::~Enemy() = default;

void Enemy::Init(E_Camp camp, const EnemyData* data) {
    if (_isInit) return;
    _data = data;
    _attackInfo.Name = data->key;
    GetObject()->SetName(data->key); // the log tells who
    _skin->SetModel(data->key);
    if (const Model* body = _skin->BodyRenderer()->GetModel()) {
        // The push radius is 0.8 of the model's, held between 0.4 and 2: a body of 1 gives 0.8,
        // one of 0.3 gives 0.4 and one of 3 gives 2. The centre is lifted by the same radius so
        // that the collider rests on the ground, and the agent gets the same width.
        _col_push->SetRadius(Clamp(body->Radius() * 0.8f, 0.4f, 2.f));
        _col_push->SetCenter({0, _col_push->Radius(), 0});
        _agent->SetRadius(_col_push->Radius());
    }
    _skin->Init(this);
    _skin->SetKeepAnimatorState(true);
    _originStat->SetDPS(data->AttackPower);
    _originStat->SetOriginAtkSpd(data->AttackSpeed);
    _originStat->SetAtkRange(data->AttackRange);
    _originStat->SetBattleDistance(data->BattleDistance);
    _originStat->SetMaxHp(data->MaxHp);
    _originStat->SetMoveSpeed(data->MoveSpeed);
    _originStat->SetRetreatSpeed(data->RetreatSpeed);
    _basicCompos->Init(this);
    _basicCompos->SetAtkRange(data->AttackRange);
    _basicCompos->SetShadowSize(data->UnitSize_Enum);
    SetCamp(camp);

    // The strategies must stand before ResetMoveSpeed below, which asks _speedStrategy for the
    // base speed.
    _healthStrategy = EnemyStrategyFactory::CreateHealthStrategy(*data);
    _speedStrategy = EnemyStrategyFactory::CreateSpeedStrategy(*data);
    _damagedStrategy = EnemyStrategyFactory::CreateDamagedStrategy(*data);
    // The agent must not turn the body. Facing comes from the look vector, which LookAhead sets.
    _agent->SetAngularSpeed(0);
    ResetMoveSpeed();
    ResetFullHp();

    _deadDisappearTimer.AddAlarmListener(this, &Enemy::DeadDisappear);
    _deadDisappearTimer.SetAlarmTime(ConfigData::GetFloat(ConfigData::Enemy_DeadDisappear_WaitTime));
    TimeManager::AddOnTimeScaleChangedEvent(static_cast<CharacterBase*>(this), &Enemy::OnChangedTimeScale);

    // The power of one is multiplied by the flock: 200 each in a flock of 5 counts as 1000. IsHard
    // compares this sum with the player's. The stats have to be filled in before.
    _totalPower = TotalPowerManager::CalcTotalPower(*_originStat) * data->FlockCount;
    _dropItemList = {{E_StackableItemType::Stackable_Gold, data->DropGoldAmount},
                     {data->DropItemType_Enum, data->DropItemAmount},
                     {data->DropItemType2_Enum, data->DropItemAmount2}};
    _skillContainer.Init(this, data->SkillListArr());
    _angryTime = data->AngryTime;
    // A flyer counts as rendered from here on. ResetUnit, OnEnter and OnExit leave the flag alone
    // for it, so its Update runs out of view too. _notAttack keeps CheckBasicAttackAble false.
    if (EnemyType() == E_EnemyType::Fly) {
        _isRendering = true;
        _notAttack = true;
        SetIsRotateHeadToTarget(false);
    }
    _isInit = true;
}
void Enemy::OnRelease() {
    _skillContainer.Release();
    _healthStrategy = nullptr;
    _speedStrategy = nullptr;
    _damagedStrategy = nullptr;
}

// Before the first life there is no state machine, and the answer is None.
E_EnemyState Enemy::CurrentStateKey() const { return _stateMachine ? _stateMachine->CurrentStateKey() : E_EnemyState::None; }
void Enemy::ChangeState(E_EnemyState key) {
    if (_stateMachine) _stateMachine->ChangeState(key);
}

E_EnemyType Enemy::EnemyType() const { return _data->EnemyType_Enum; }
bool Enemy::IsBig() const { return EnemyType() == E_EnemyType::Elite || EnemyType() == E_EnemyType::Boss; }
E_CharacterHUDType Enemy::HUDType() const {
    switch (EnemyType()) {
    case E_EnemyType::Elite: return E_CharacterHUDType::Enemy_Elite;
    case E_EnemyType::Boss: return E_CharacterHUDType::Enemy_Boss;
    case E_EnemyType::Unique:
    case E_EnemyType::Special: return E_CharacterHUDType::Enemy_Unique;
    default: return E_CharacterHUDType::Enemy;
    }
}
void Enemy::SetQuestMarkVisible(bool isVisible) { _basicCompos->SetQuestMarkVisible(isVisible); }

// ---- A new life

void Enemy::SetHome(EnemySpawner* spawner, const Vector3& birthPos, float wanderRadius, const std::vector<Vector3>& flyingPath) {
    _ownSpawnGroup = spawner;
    BirthPos = birthPos;
    _wanderRadius = wanderRadius;
    _flyingPath = flyingPath;
}

void Enemy::ResetAndAlive(const Vector3& lookVector) {
    // A life must have ended, through ResetUnit or otherwise, before the next can begin.
    if (_isAlive) return Log::Error("아직 살아있는 유닛을 ResetAndAlive 하려 합니다 : " + Name());
    _stateMachine = EnemyStateMachineFactory::CreateStateMachine(this);
    // Zero and plain Forward both mean that the caller has no wish, and a random facing is taken.
    bool isAnywhere = lookVector.IsZero() || lookVector == Vector3::Forward;
    SetLookVector_Smooth(isAnywhere ? Random::Rotation() * Vector3::Forward : lookVector);
    GetObject()->SetLocalScale(1);
    // ResetUnit clears _isAlive, so the flag is set only after it. ChangeState and OnAlive come
    // later still, as RefreshLevelInfo does nothing for the dead.
    ResetUnit();
    _isAlive = true;
    SetEnableHeadRotation(true);
    _basicCompos->SetShadowActive(true);
    GetObject()->SetActive(true);
    ChangeState(E_EnemyState::Idle);
    PlayAnim("Idle", ANIM_LAYER_MOVE);
    ResetFullHp();
    _skin->ResetBodyMaterial();
    RegistIdentifier();
    OnAlive();
}
void Enemy::OnAlive() {
    bool isFlying = EnemyType() == E_EnemyType::Fly;
    // This is undone at the end by ChangeActive for a walker that isn't in view yet; its agent
    // comes on again in OnEnter. A patrol keeps its agent.
    _agent->SetEnabled(!isFlying);
    _col_push->SetEnabled(true);
    // A flyer is listed at once, without waiting for the camera. AddVisibleEnemy skips one it
    // already has, so a later OnEnter doesn't list it twice.
    if (isFlying) EnemyManager::Instance().AddVisibleEnemy(this);
    GetObject()->SetRotation(Quaternion::LookRotation(LookVector_Smooth()));
    RefreshLevelInfo();
    RecalculateMaxHealth();
    ChangeActive(_isRendering);
}
void Enemy::ResetUnit() {
    _agent->SetEnabled(false);
    SetIsMoving(false);
    SetIsInvinsible(false);
    // A walker starts out of view and wakes when the camera reports it through OnEnter.
    if (EnemyType() != E_EnemyType::Fly) _isRendering = false;
    ResetBattle();
    _isDamaged = false;
    StopAirborne();
    ResetMoveSpeed();
    UnRegistIdentifier();
    RemoveAllObserveEnemies();
    if (_ownSpawnGroup) _ownSpawnGroup->HideRetreatRange();
    CameraManager::RemoveOpponent(GetObject());
    _isAlive = false;
}

// ---- Seen and unseen

void Enemy::OnEnter() {
    // Before Init there is no _data, and EnemyType would read through a null pointer.
    if (!_isInit) return;
    if (EnemyType() != E_EnemyType::Fly) SetRendered(true);
    EnemyManager::Instance().AddVisibleEnemy(this);
}
void Enemy::OnExit() {
    if (!_isInit) return;
    if (EnemyType() != E_EnemyType::Fly) SetRendered(false);
    EnemyManager::Instance().RemoveVisibleEnemy(this);
}
void Enemy::SetRendered(bool isRendered) {
    // The flag goes first, because RefreshLevelInfo reads it to choose between showing the level
    // and giving the HUD back.
    _isRendering = isRendered;
    ChangeActive(isRendered);
    _lastPlayerLevel = 0; // his level is shown over him as soon as he is seen
    RefreshLevelInfo();
}
void Enemy::ChangeActive(bool isActive) {
    _basicCompos->SetActive(isActive);
    _skin->SetVisible(isActive);
    if (EnemyType() != E_EnemyType::Fly && !IsPatrolType()) _agent->SetEnabled(isActive);
    // One that is seen again while still on its way home is made whole at once.
    if (isActive && CurrentStateKey() == E_EnemyState::Retreat) HealFullHp();
}

void Enemy::Update() {
    // Out of view everything here rests, the disappear timer of a dead one included, unless
    // UseIsRendering is set.
    if (!_isInit || (!_isRendering && !EnemyManager::Instance().UseIsRendering)) return;
    if (!_isAlive) return _deadDisappearTimer.ElapsedTime(TimeManager::DeltaTime());
    if (_agent->IsEnabled() && GetDistanceSqrByTransform(_agent->Destination()) < MOVE_STOP_DISTANCE) {
        _agent->SetVelocity({});
        SetIsMoving(false);
    }
    _stateMachine->Update();
    // The state's own update may end this life. Skills and health must not run on after that.
    if (!_isAlive) return;
    _skillContainer.Update();
    RefreshLevelInfo();
    RecalculateMaxHealth();
}

// Both must hold: a player of lower level but greater total power doesn't find it hard.
bool Enemy::IsHard() const { return PlayerLevel::Level() < _data->Level && TotalPowerManager::TotalPower() < _totalPower; }
void Enemy::RefreshLevelInfo() {
    int32_t level = PlayerLevel::Level();
    // The HUD is touched only when the player's level differs from the last one seen. SetRendered
    // sets that to 0 to force a refresh.
    if (!_isAlive || _lastPlayerLevel == level) return;
    _lastPlayerLevel = level;
    if (!IsBig() && EnemyType() != E_EnemyType::Unique) return;
    if (_isRendering)
        EnemyHUDManager::ShowLVText(this, _data->Level, IsHard() ? SO_ConfigData::Instance()->Color_RedHard : Color::White);
    else
        EnemyHUDManager::ReturnHUD(this);
}
void Enemy::RecalculateMaxHealth() {
    int64_t maximum = _healthStrategy->GetMaxHealth(), old = MaxHp();
    if (maximum == old) return;
    _originStat->SetMaxHp(maximum);
    // Health keeps its share of the maximum: 50 of 200 becomes 75 when the maximum rises to 300.
    SetHp(TruncToLong(float(_hp) / float(old) * float(maximum)));
}
void Enemy::ShowHPBar() { EnemyHUDManager::ShowEnemyHPHud(this, float(_hp) / float(MaxHp()), _dropItemList, 2.5f); }
void Enemy::HideHPBar() { EnemyHUDManager::HideHPBar(this); }

// ---- Hurt and healed

int64_t Enemy::Damaged(const Hit& hit) {
    if (!_isAlive) return 0;
    // While its spawner is invincible a hit costs no health, but the rest still happens: it is
    // marked as damaged, grows angry and shows the number 0.
    bool isProtected = _ownSpawnGroup && _ownSpawnGroup->IsInvinsible();
    int64_t damage = isProtected ? 0 : DamageCalcFunc(hit.amount, hit.by, hit.isCritical, hit.isBasic);
    SetHp(_hp - damage);
    _isDamaged = true;
    // Each hit starts the anger time afresh; it isn't added to what was left.
    _angryFinishTime = TimeManager::CurTime() + _angryTime;
    OnDamagedEvent(damage);
    _damagedStrategy->ExecuteDamaged(GetObject()->Position());
    ShowHPBar();
    DmgFontManager::CreateDmgFont(this, damage, hit.isCritical, hit.isBySubWeapon);
    DPSManager::RegistDamage(damage);
    if (GetObject()->IsActiveInHierarchy()) _skin->StartHitMaterialFx();
    // Without an attacker Die gets null. One that lives on plays the hit motion, except during its
    // own attack, which is not disturbed.
    if (_hp <= 0)
        Die(hit.by ? hit.by->SelfAttackInfo() : nullptr);
    else if (CurrentStateKey() != E_EnemyState::Attack)
        PlayAnim("Hit", ANIM_LAYER_HIT);
    // The attacker heals by a share of the damage, also on the killing blow: a rate of 0.1 on 200
    // damage passes 20.
    if (float vamp = hit.by ? hit.by->OriginStat()->VampRate() : 0; vamp > 0) hit.by->HealByRate(vamp * float(damage), true);
    return damage;
}
void Enemy::_OnHealed(int64_t, bool) { ShowHPBar(); }

void Enemy::StartRetreatHeal() {
    if (!GetObject()->IsActiveInHierarchy()) return;
    // An older routine is stopped first, or two would heal side by side at double speed.
    StopRetreatHeal();
    _co_RetreatHeal = StartRoutine(Co_RetreatHeal());
}
Routine Enemy::Co_RetreatHeal() {
    // It heals 0.4 of the maximum in a second of game time: with 1000 and a frame of 0.02 s that
    // is 8. A small maximum such as 100 would give 0.8, so at least 1 is passed to keep it moving.
    // Death or full health ends the loop.
    for (; _isAlive && _hp < MaxHp(); co_await NextFrame())
        HealByRate(std::max(1.f, TimeManager::DeltaTime() * float(MaxHp()) * RETREAT_HEALTH_REGEN_RATE), false);
}

void Enemy::KnockBack(Vector3 direction, float push, float jump, bool isForce) {
    // knockBackApply scales both push and jump: 0.5 halves them, and 0 or less means that it can't
    // be moved.
    if (_data->knockBackApply > 0) CharacterBase::KnockBack(direction, push * _data->knockBackApply, jump * _data->knockBackApply, isForce);
}

// ---- Fight

void Enemy::_OnEnterBattle() {
    if (IsBig() && _ownSpawnGroup) _ownSpawnGroup->ShowRetreatRange();
    if (IsBig() || EnemyType() == E_EnemyType::Unique) CameraManager::Instance()->AddOpponent(GetObject()); // some shoot from afar
}
void Enemy::_OnExitBattle() {
    if (IsBig() && _ownSpawnGroup) _ownSpawnGroup->HideRetreatRange();
    // This is called for every type, though only big and unique ones were added on entering
    // battle.
    CameraManager::RemoveOpponent(GetObject());
    // A flyer starts to heal as soon as its battle ends.
    if (EnemyType() == E_EnemyType::Fly) StartRetreatHeal();
}
void Enemy::TerminateState() {
    // A dead one keeps its state, so that a skill ending late can't set it walking again.
    if (_isAlive) ChangeState(_inBattle ? E_EnemyState::Chase : E_EnemyState::Idle);
}
void Enemy::DoTimingEvent(int timing) {
    if (_stateMachine) _stateMachine->DoTimingEvent(timing);
}

bool Enemy::CheckBasicAttackAble() const {
    // A new attack begins only from Chase, so one that is already attacking, fleeing or going home
    // can't start another.
    return !_notAttack && _isAlive && _inBattle && !InAirborne() && CurrentStateKey() == E_EnemyState::Chase &&
           _skillContainer.IsSkillAvailable(BattleTarget());
}
void Enemy::ActivateBasicAttack() {
    // When no skill can start, it goes back to Chase or Idle instead of standing in an attack that
    // never began.
    if (!_skillContainer.TryExecuteSkill(BattleTarget())) TerminateState();
}
void Enemy::OnAttackTimingEvent(int timing) {
    if (const SkillData* skill = _skillContainer.CurSkillData())
        BattleSkillManager::OnTimingEvent_Enemy(skill->SkillKeyType_Enum, _skillContainer.CurSkillActor(), timing);
}
Bullet* Enemy::CreateBullet(const Shot& shot) {
    // The bullet gets its own copy of the stats as they are at the shot. Later changes to this
    // enemy don't reach it, and neither does the enemy's end.
    return BattleManager::CreateBullet(shot, this, std::make_shared<EnemyUnitStat>(*_originStat));
}
SceneObject* Enemy::GetFxAttachTransform() const { return _skin->TFCustomHead() ? _skin->TFCustomHead() : GetObject(); }

// ---- What the hero, and hits, make of it

bool Enemy::TryChangeByAttitude(EEnemyAttitude attitude, E_EnemyState& key) {
    switch (attitude) {
    case EEnemyAttitude::Watch: key = E_EnemyState::Watch; return true;
    case EEnemyAttitude::Flee: key = E_EnemyState::Flee; return true;
    case EEnemyAttitude::Fight:
        // Choosing to fight renews the anger too, so the sight of the hero is enough for it,
        // without a hit.
        _angryFinishTime = TimeManager::CurTime() + _angryTime;
        key = E_EnemyState::Chase;
        return true;
    default: return false;
    }
}
bool Enemy::TryChangeDamagedPattern(E_EnemyState& key) {
    key = E_EnemyState::None;
    EEnemyAttitude attitude = _data->DamagedAttitude_Enum();
    // The exchange comes first in the test, so the mark is used up whatever the attitude says, and
    // one hit is answered once. Watch is no answer to a hit; the caller then goes on to look
    // around.
    return std::exchange(_isDamaged, false) && attitude != EEnemyAttitude::Watch && TryChangeByAttitude(attitude, key);
}
// A hit goes before sight: when it changes the state, no look around is made.
bool Enemy::TryChangePatternState(E_EnemyState& key) { return TryChangeDamagedPattern(key) || TryCheckInPatternRange(key); }
bool Enemy::TryCheckInPatternRange(E_EnemyState& key) {
    if (_nextSightTime >= TimeManager::CurTime()) return false;
    // The inner range decides first. If the hero is inside ActionRange but that attitude asks for
    // nothing, SightRange isn't tried.
    bool isChanged = FindTargetInRange(_data->ActionRange)  ? TryChangeByAttitude(_data->ActionAttitude_Enum(), key)
                     : FindTargetInRange(_data->SightRange) ? TryChangeByAttitude(_data->SightAttitude_Enum(), key)
                                                            : false;
    // Only a vain look sets the wait. After one at 10.0 s the next physics query comes once the
    // time has passed 10.1 s.
    if (!isChanged) _nextSightTime = TimeManager::CurTime() + INTERVAL_SIGHT_TIME;
    return isChanged;
}
bool Enemy::FindTargetInRange(float radius) const {
    static const uint32_t players = Layers::Mask("Player");
    std::array<Collider*, COLLIDER_FIND_MAX_COUNT> found;
    int count = Physics::OverlapSphere(GetObject()->Position(), radius, players, found);
    // Only the first count entries were filled by the query, so the search must stop there. The
    // player layer alone isn't enough: the collider has to belong to a hero.
    return std::any_of(found.begin(), found.begin() + count, [](Collider* collider) { return Hero::Is(collider->GetObject()); });
}
bool Enemy::IsAngry() const { return _angryFinishTime >= TimeManager::CurTime(); }
bool Enemy::IsOutSpawnRange() const { return _ownSpawnGroup && _ownSpawnGroup->IsOutRetreatRange(GetObject()->Position()); }
bool Enemy::IsPatrolType() const { return _ownSpawnGroup && _ownSpawnGroup->IsPatrol(); }

// ---- Its ways

void Enemy::SetAgentSpeed(float speed) { _agent->SetSpeed(speed * BASE_MOVESPEED_RATE * TimeManager::TimeScale()); }
// These three overwrite the same agent speed, so the last call holds until the next.
void Enemy::ResetMoveSpeed() { SetAgentSpeed(_speedStrategy->GetBaseSpeed()); }
void Enemy::ChangeToRetreatSpeed() { SetAgentSpeed(_speedStrategy->GetRetreatSpeed()); }
void Enemy::ChangeToHealthRateSpeed() { SetAgentSpeed(_speedStrategy->CalculateSpeedMultiplierByHealth(float(_hp), float(MaxHp()))); }
void Enemy::OnChangedTimeScale(float scale) {
    CharacterBase::OnChangedTimeScale(scale);
    Anim()->SetSpeed(scale);
}

void Enemy::LookAhead(const Vector3& point) {
    // While the head follows a target, walking must not turn the gaze away from it.
    if (!LookingTarget() || !IsRotateHeadToTarget()) SetLookVector_Smooth(point - GetObject()->Position());
}
void Enemy::Move_Agent(const Vector3& destination) {
    Vector3 point;
    // With no point to stand on, or with the goal already near, nothing changes, not even the
    // moving flag.
    if (!FindMovablePoint(destination, point) || GetDistanceSqrByTransform(destination) < MOVE_STOP_DISTANCE) return;
    LookAhead(point);
    // An agent that is off can't take a destination, so ForceMove is used instead.
    _agent->IsEnabled() ? _agent->SetDestination(point) : ForceMove(point);
    SetIsMoving(true);
}
void Enemy::MoveForce(const Vector3& destination) {
    Vector3 point = MoveTowards(GetObject()->Position(), destination, MoveSpeed() * TimeManager::DeltaTime());
    // Look before moving: once the position is set, the way from it to the point is zero and gives
    // no direction.
    LookAhead(point);
    GetObject()->SetPosition(point);
    SetIsMoving(true);
}
void Enemy::StopMove_Agent() {
    if (_agent->IsEnabled()) {
        _agent->ResetPath();
        _agent->SetVelocity({});
    }
    SetIsMoving(false);
}

Vector3 Enemy::SetNextWanderDestination() {
    Vector3 place = GetObject()->Position();
    Vector3 goal = place + Vector3(Random::Range(-WANDER_AMOUNT, WANDER_AMOUNT), 0, Random::Range(-WANDER_AMOUNT, WANDER_AMOUNT));
    // The goal is first pulled into the circle round the birthplace, then to within one stroll of
    // where it stands. With a radius of 2, birth at 0 and the enemy at x = 10, a goal near 10 is
    // drawn to 2 and then back to 8, so a strayed one comes home in steps of 2.
    if (Vector3 way = goal - BirthPos; way.Length() > _wanderRadius) goal = BirthPos + way.Normalized() * _wanderRadius;
    if (Vector3 way = goal - place; way.Length() > WANDER_AMOUNT) goal = place + way.Normalized() * WANDER_AMOUNT;
    return _wanderDestPos = goal;
}

void Enemy::SetNextWayPoint() {
    const PatrolPath* path = _ownSpawnGroup ? _ownSpawnGroup->GetPatrolPath() : nullptr;
    // The index wraps: with 3 points, 2 is followed by 0. Without a path, or with an empty one, it
    // stays 0, which also avoids a division by zero.
    _curWayPointIndex = path && path->WayPointCount() > 0 ? (_curWayPointIndex + 1) % path->WayPointCount() : 0;
}
static Vector3 WayPoint(const EnemySpawner* spawner, int index) {
    const PatrolPath* path = spawner ? spawner->GetPatrolPath() : nullptr;
    return path ? path->GetWayPoint(index) : Vector3();
}
void Enemy::MoveToWayPoint() {
    if (!_ownSpawnGroup || !_ownSpawnGroup->GetPatrolPath()) return; // he stays
    Vector3 place;
    // The search starts one unit above the point and reaches 2 units, so a point set slightly off
    // the ground still finds it.
    bool isLand = NavMesh::FindNearest(WayPoint(_ownSpawnGroup.Get(), _curWayPointIndex) + Vector3::Up, 2, place);
    if (isLand && _agent->IsEnabled()) _agent->SetDestination(place); // he passes over a point where nobody can stand
}
// One that has stopped moving counts as arrived too, so a point it can't get to doesn't hold up
// the patrol.
bool Enemy::IsReachedWayPoint() const {
    return GetDistanceSqrByTransform(WayPoint(_ownSpawnGroup.Get(), _curWayPointIndex)) < MOVE_STOP_DISTANCE || !IsMovingAgent();
}

} // namespace Vantrel
