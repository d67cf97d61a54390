/*
 * Holds what fighting characters share: health, targets, range checks, turning, movement and
 * animation speed. SetBattleTarget subscribes to the target's death and makes him the one to look
 * at; that sets a wanted direction, and SmoothRotate turns the body to it. Knock-backs run through
 * Airborne into a routine that moves the character step by step, stopping at walls, with the
 * navigation agent switched off for each step. Many methods do nothing once _isAlive is false, and
 * the attack checks also need _inBattle and a target.
 */
#include "Game/Battle/CharacterBase.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Physics/Physics.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/CharacterBasicCompos.h"
#include "Game/Battle/CharacterSkin.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/TimeManager.h"
#include "Game/Skill/BattleSkillManager.h"
#include "Game/Skill/MonoSkillContainer.h"

namespace Vantrel {

Animator* CharacterBase::Anim() const { return _skin->Anim(); }
SceneObject* CharacterBase::TF_Center() const { return _skin->TF_Center(); }
Vector3 CharacterBase::GetWorldPos_ForHUDShow() const { return _skin->TF_OverHead()->Position(); }
float CharacterBase::ColRadius() const { return _col_push->WorldRadius(); }

// ---- Life

void CharacterBase::SetHp(int64_t value) {
    // Keeps health between 0 and the maximum and tells the listeners even if nothing changed.
    // Reaching 0 here does not touch _isAlive.
    _hp = Clamp<int64_t>(value, 0, MaxHp());
    OnChangedHp(_hp, MaxHp());
}
void CharacterBase::Heal(int64_t amount, bool isShowNumber) {
    if (!_isAlive) return;
    // Only what is missing is healed and reported: at 90 of 100, a heal of 25 counts as 10, and at
    // full health nothing happens or is shown.
    amount = std::min(amount, MaxHp() - _hp);
    if (amount < 1) return;
    SetHp(_hp + amount);
    _OnHealed(amount, isShowNumber);
}

int64_t CharacterBase::DamageCalcFunc(int64_t amount, CharacterBase* attacker, bool isCritical, bool isBasicAttack) const {
    bool hasAttacker = attacker && attacker->Exists();
    float damage = float(amount);
    if (isCritical) {
        float raised = damage * (hasAttacker ? attacker->OriginStat()->CritDamage() : 1.5f);
        // A critical multiplier of 1 would look like a plain hit, so 100 becomes 101.
        damage = raised == damage ? damage + 1 : raised; // one always sees it
    }
    // Comes on top of the critical hit, for skills only. 100 with a critical 1.5 and a skill
    // multiplier of 1.25 gives 187.5, cut to 187. If the attacker is gone, a critical hit uses 1.5
    // and this step is left out.
    if (!isBasicAttack && hasAttacker) damage *= attacker->OriginStat()->SkillDamageMult();
    return TruncToLong(damage);
}

void CharacterBase::Release() {
    // Cleared first, so that SmoothRotate starts no new turn during the clean-up. Those who watch
    // this character then drop him through their own Remove_EnemyInAtkRangeCount.
    _isInit = false;
    TimeManager::RemoveOnTimeScaleChangedEvent(this, &CharacterBase::OnChangedTimeScale);
    SetBattleTarget(nullptr);
    RemoveAllObserveEnemies();
    StopAllRoutines();
    OnRelease();
}

void CharacterBase::SetCamp(E_Camp camp) {
    if (_camp == camp) return;
    _camp = camp;
    _onCampChanged(camp);
}

// ---- Who fights whom

void CharacterBase::EnterBattle(IBattleTarget* target) {
    // Once in battle, a new target passed here is ignored; SetBattleTarget changes it. The target
    // is set before the events, so listeners already find it.
    if (_inBattle) return;
    SetBattleTarget(target);
    _inBattle = true;
    _OnEnterBattle();
    OnEnterBattle();
}
void CharacterBase::ExitBattle() {
    if (!_inBattle) return;
    SetBattleTarget(nullptr);
    _inBattle = false;
    _OnExitBattle();
    OnExitBattle();
}
void CharacterBase::ResetBattle() {
    // Unlike ExitBattle this calls no exit event or hook, and it takes this character off the old
    // target's list.
    if (_battleTarget) _battleTarget->RemoveOnDeadSubscriber(this);
    _battleTarget = nullptr;
    _lookingTarget = nullptr;
    _inBattle = false;
}
void CharacterBase::SetBattleTarget(IBattleTarget* target) {
    _battleTarget = target;
    if (target) {
        // AddOnDeadSubscriber leaves an existing entry as it is, so the old one is removed first
        // to get a fresh one.
        target->RemoveOnDeadSubscriber(this);
        target->AddOnDeadSubscriber(this);
    }
    SetLookingTarget(target ? target->Transform() : nullptr);
}

CharacterBase* CharacterBase::Identify(Collider* collider) {
    auto* unit = collider && collider->Exists() ? collider->GetObject()->GetComponent<CharacterBase>() : nullptr;
    // Only the push collider stands for the character. His other colliders are passed over, so he
    // does not enter a range once for each of them.
    return unit && unit->_isIdentified && unit->_col_push.Get() == collider ? unit : nullptr;
}
void CharacterBase::OnColliderEnterInAtkRange(Collider* other) {
    CharacterBase* unit = Identify(other);
    if (unit && unit->_isRendering) Add_EnemyInAtkRangeCount(unit);
}
void CharacterBase::OnColliderExitInAtkRange(Collider* other) {
    CharacterBase* unit = Identify(other);
    if (unit && unit->_isRendering) Remove_EnemyInAtkRangeCount(unit);
}
void CharacterBase::Add_EnemyInAtkRangeCount(CharacterBase* opposite) {
    if (!opposite || !opposite->Exists()) return Log::Error("[Add_EnemyInAtkRangeCount] null 인 적을 발견했습니다. 무시합니다.");
    opposite->AddOnDeadSubscriber(this);
    OnAdd_EnemyInAtkRangeCount(opposite);
}
void CharacterBase::Remove_EnemyInAtkRangeCount(CharacterBase* opposite) {
    opposite->RemoveOnDeadSubscriber(this);
    OnRemove_EnemyInAtkRangeCount(opposite);
}
void CharacterBase::AddOnDeadSubscriber(CharacterBase* unit) {
    // A watcher has one entry however often he is added, and a single removal ends it. Nobody
    // watches himself.
    if (unit != this) _onDeadSubscriber.try_emplace(unit->GetInstanceID(), unit);
}
void CharacterBase::RemoveOnDeadSubscriber(CharacterBase* unit) { _onDeadSubscriber.erase(unit->GetInstanceID()); }
void CharacterBase::RemoveAllObserveEnemies() {
    // Walks over a copy, because each call erases its watcher from the real map. The second check
    // skips those who were removed by an earlier call.
    for (auto& [id, unit] : std::map(_onDeadSubscriber))
        if (unit && _onDeadSubscriber.contains(id)) unit->Remove_EnemyInAtkRangeCount(this);
}

// ---- Skills

MonoSkillContainer* CharacterBase::SkillContainer() const { return _basicCompos->SkillContainer(); }

bool CharacterBase::IsAttackAble(const BattleSkillBase* skill) const {
    if (_notAttack || !_isAlive || !_inBattle || InAirborne() || !skill || !skill->TimeOver() || !_battleTarget) return false;
    // Range is measured from body to body: a skill range of 2 with radii of 0.5 and 1 reaches 3.5
    // between the centres. Squares are compared, 12.25 here, which saves the root.
    float reach = skill->SkillRange() + ColRadius() + _battleTarget->ColRadius();
    return GetDistanceSqrByTransform(_battleTarget->Transform()->Position()) <= reach * reach;
}
bool CharacterBase::CheckBasicAttackAble() const { return IsAttackAble(SkillContainer()->CurPreparedBasicAttackSkill()); }
bool CharacterBase::CheckSkillAttackAble() const {
    // Passive skills also wait for the cool time they all share; basic attacks do not.
    return IsAttackAble(SkillContainer()->CurPreparedPassiveSkill()) && BattleSkillManager::GlobalCoolTimeReady();
}
void CharacterBase::ActivateBasicAttack() { SkillContainer()->ActivateBasicAttack(BattleTarget()); }
void CharacterBase::ActivatePassiveSkill() { SkillContainer()->ActivatePassiveSkill(BattleTarget()); }

Effect* CharacterBase::CreateEffect(const std::string& key, const std::optional<Vector3>& startPosOverride,
                                    const std::optional<Vector3>& lookVectorOverride) {
    return key.empty() ? nullptr : BattleManager::CreateEffect(key, this, startPosOverride, lookVectorOverride);
}
void CharacterBase::OnEnterSkill(int32_t animHash, IBattleTarget* target) {
    // A hash of -1 means the skill has no animation of its own to start.
    if (animHash != -1) PlayAnim(animHash, ANIM_LAYER_STATE, 0, OriginStat()->AtkSpdMult());
    if (target) SetLookVector_Smooth(target->Transform()->Position() - GetObject()->Position());
}

// ---- Where he looks

void CharacterBase::SetLookVector_Smooth(const Vector3& direction) {
    if (!_enableHeadRotation) return;
    Vector3 flat = direction.Flat().Normalized();
    // A direction without a level part, such as to a target at the same spot or straight above,
    // keeps the last heading, as no rotation could be made from it.
    if (!flat.IsZero()) _lookVector_Smooth = flat;
}
// The angle counts from +z towards +x: 0 looks along z, a quarter turn along x.
void CharacterBase::LookVectorRadian(float angle) { SetLookVector_Smooth({std::sin(angle), 0, std::cos(angle)}); }
void CharacterBase::SetLookingTarget(SceneObject* target) {
    _lookingTarget = target;
    if (target && _isRotateHeadToTarget) LookLookingTarget();
}
void CharacterBase::LookLookingTarget(bool isInverse) {
    if (!_lookingTarget) return;
    Vector3 way = _lookingTarget->Position() - GetObject()->Position();
    SetLookVector_Smooth(isInverse ? -way : way);
}
void CharacterBase::SetEnableHeadRotation(bool isOn) {
    _enableHeadRotation = isOn;
    // Switching off snaps the body to the last wanted direction instead of leaving it halfway
    // through a turn. From then on SetLookVector_Smooth changes nothing.
    if (!isOn) SmoothRotate(true);
}
void CharacterBase::SmoothRotate(bool isForced) {
    if (!_useSmoothRotation || !_isInit || !_isRendering || !_isAlive || !GetObject()->IsActiveInHierarchy()) return;
    Quaternion to = Quaternion::LookRotation(_lookVector_Smooth);
    if (isForced) {
        _turn.Stop();
        GetObject()->SetRotation(to);
    } else if (Angle(GetObject()->Rotation(), to) >= 1) {
        _turn.Stop();
        _turn = StartRoutine(Co_Turn(to));
    }
}
Routine CharacterBase::Co_Turn(Quaternion to) {
    Quaternion from = GetObject()->Rotation();
    for (float time = 0; time < SMOOTH_ROTATE_TIME;) {
        if (!_enableHeadRotation) co_await NextFrame();
        time += TimeManager::DeltaTime();
        GetObject()->SetRotation(Lerp(from, to, Clamp01(time / SMOOTH_ROTATE_TIME)));
        co_await NextFrame();
    }
}

// ---- How he moves

void CharacterBase::SetIsMoving(bool isMoving) {
    bool isChanged = _isMoving != isMoving;
    _isMoving = isMoving;
    // The flag is kept for the dead too, but they get neither animation nor event.
    if (!_isAlive || !isChanged) return;
    PlayAnim_CrossFade_FixedTime(isMoving ? "Move" : "Idle", ANIM_LAYER_MOVE, 0.02f);
    isMoving ? _OnStartMoving() : _OnEndMoving();
}
void CharacterBase::OnChangedTimeScale(float scale) {
    // The time scale goes into the agent's speed itself, so at a scale of 0 the agent stands
    // still.
    _agent->SetSpeed(MoveSpeed() * BASE_MOVESPEED_RATE * scale);
    SetAnimSpeed(_animSpeed); // what began in a stop of the time must not stay frozen after it
}
bool CharacterBase::IsMovingAgent() const {
    // A path alone is not enough: an agent that has one but stands still does not count as moving.
    return _agent->IsEnabled() && _agent->IsOnMesh() && (_agent->HasPath() || _agent->IsPathPending()) && !_agent->Velocity().IsZero();
}

void CharacterBase::MoveWithoutAgent(const Vector3& position) {
    bool wasEnabled = _agent->IsEnabled();
    if (wasEnabled) _agent->SetEnabled(false);
    GetObject()->SetPosition(position);
    if (wasEnabled) _agent->SetEnabled(true);
}
bool CharacterBase::FindMovablePoint(const Vector3& destination, Vector3& point) const {
    if (!_agent->IsEnabled()) {
        // Without an agent the result is just this frame's step, straight towards the destination.
        // With one, it is the point on the mesh nearest to the destination, however far away.
        point = MoveTowards(GetObject()->Position(), destination, MoveSpeed() * TimeManager::DeltaTime());
        return true;
    }
    Vector3 above = destination + Vector3::Up;
    return _agent->IsOnMesh() && (NavMesh::FindNearest(above, 2, point) || NavMesh::FindClosestEdge(above, point)) && !point.IsZero();
}
void CharacterBase::ForceMove(const Vector3& position) { MoveWithoutAgent(position); }
void CharacterBase::ForceMove_LocalPos(const Vector3& position) {
    MoveWithoutAgent(GetObject()->Parent() ? GetObject()->Parent()->ToWorld(position) : position);
}
void CharacterBase::ForceMove_WithCheckObstacle(const Vector3& position) {
    static const uint32_t walls = Layers::Mask("Ground", "Obstacle");
    Vector3 from = GetObject()->Position(), way = position - from, direction = way.Normalized();
    Vector3 lift{0, 0.5f, 0};
    RayHit hit;
    Vector3 to = position;
    if (Physics::Raycast(from + lift, direction, way.Length(), walls, &hit)) {
        // Stops one body radius before the wall: a hit 3 units away with a radius of 0.5 gives
        // 2.5. The height stays what it was, since the ray ran half a unit above the feet.
        to = hit.point - direction * ColRadius();
        to.y = from.y;
    }
    MoveWithoutAgent(to);
}

void CharacterBase::KnockBack(Vector3 direction, float push, float jump, bool isForce) {
    if (push == 0 || (!_isAlive && !isForce)) return;
    direction = direction.Flat().Normalized();
    // A push of 2 with a jump of 1 takes 0.63 s, rises by 1.3 times the curve and ends 2 units
    // away. With a push of 0 the jump is dropped as well.
    Airborne((push + jump) * 0.21f, jump * 1.3f, GetObject()->Position() + direction * push, isForce);
}
void CharacterBase::Airborne(float time, float height, const Vector3& destination, bool isForce) {
    if ((!isForce && !_isAlive) || !GetObject()->IsActiveInHierarchy()) return;
    _airborne.Stop();
    _airborne = StartRoutine(Co_Airborne(time, height, destination));
}
Routine CharacterBase::Co_Airborne(float time, float height, Vector3 destination) {
    Vector3 start = GetObject()->Position();
    const SO_ConfigData* config = SO_ConfigData::Instance();
    for (float t = 0; t < time; t += TimeManager::DeltaTime()) {
        float way = Clamp01(config->Airborne_MoveCurve.Evaluate(t / time)), lift = config->Airborne_JumpCurve.Evaluate(t / time);
        ForceMove_WithCheckObstacle(start + (destination - start) * way + Vector3::Up * (lift * height));
        co_await NextFrame();
    }
    // The loop ends before its last point, so this step completes the way. A time of 0 skips the
    // loop, and with it the division, and goes straight here.
    ForceMove_WithCheckObstacle(destination);
    _agent->Move({}); // down to the ground, which may be lower there
}

// ---- What he plays

void CharacterBase::SetAnimSpeed(float speed) {
    // Stored without the time scale, so that OnChangedTimeScale can work it out again: 1.5 is
    // played as 0.75 at half speed, as 0 in a stop, and as 1.5 afterwards.
    _animSpeed = speed;
    Anim()->SetFloat("AttackSpeed", TimeManager::TimeScale() * speed);
}
void CharacterBase::PlayAnim(StateName state, int layer, float normalizedTime, float speed) {
    SetAnimSpeed(speed);
    if (GetObject()->IsActiveInHierarchy()) Anim()->Play(state, layer, normalizedTime);
}
void CharacterBase::PlayAnim_CrossFade_FixedTime(StateName state, int layer, float transition, float speed) {
    // While he is not rendered the change is dropped, speed included, and not made up for later.
    if (!_isRendering) return;
    SetAnimSpeed(speed);
    if (GetObject()->IsActiveInHierarchy()) Anim()->CrossFade(state, transition, layer);
}

} // namespace Vantrel
