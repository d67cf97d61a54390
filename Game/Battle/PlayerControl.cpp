#include "Engine/Core/Time.h"
#include "Game/Battle/AutoHunt.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Battle/CharacterHUD.h"
#include "Game/Battle/CharacterStateMachine.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Battle/HuntFears.h"
#include "Game/Battle/HuntFinds.h"
#include "Game/Battle/HuntHaul.h"
#include "Game/Battle/Player.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Statics/EnemyData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/Weapon/WeaponSlots.h"
#include <utility>

namespace Vantrel {

// ---- The thumb

bool Player::IsControllable() const { return EnableJoyStickControl() && TimeManager::DeltaTime() != 0 && _isAlive; }

void Player::BeginControl() {
    _touchedAt = Time::InterfaceNow();
    if (!IsMereTap()) TakeControl();
}
// Meant for something else, it doesn't stop who hunts by himself.
bool Player::IsMereTap() const {
    constexpr double longest = 0.3;
    return !_inJoyStickControl && (_hunt->IsOn() || _hunt->IsJustSent()) && Time::InterfaceNow() - _touchedAt < longest;
}
void Player::TakeControl() {
    if (!IsControllable()) return;
    _inJoyStickControl = true;
    CameraManager* camera = CameraManager::Instance();
    if (!camera->IsCameraMoving()) {
        float zoom = (MoveSpeed() - 50) * 0.2f; // the faster he is, the more one has to see
        camera->PlayZoomRadiusLerp(zoom < 1.5f ? 0 : zoom);
    }
    if (IsAutoModeState()) SetIsMoving(false); // until the thumb pulls
    ExitAutoMode();
    _hunt->TakeOver();
}
void Player::UpdateMoveFactor(float radian, float /*factor*/) {
    if (!IsControllable()) return;
    if (!_inJoyStickControl) TakeControl(); // the thumb was there before he could walk
    Camera* camera = CameraManager::Instance()->MainCamera();
    float angle = radian + (camera ? camera->GetObject()->EulerAngles().y * Deg2Rad : 0);
    Move_Agent(CurPosition() + Vector3(std::sin(angle), 0, std::cos(angle)).Normalized());
}
void Player::FinishMoveFactor() {
    if (!_inJoyStickControl && !IsMereTap()) TakeControl(); // a thumb that only lies there holds him as well
}
void Player::FinishControl() {
    if (IsMereTap()) return;
    // Whatever holds him now, a thumb that is gone must not leave him running on the spot.
    _inJoyStickControl = false;
    _restPlace = CurPosition();
    SetIsMoving(false);
    _hunt->LetGo();
    if (!IsControllable()) return;
    CameraManager* camera = CameraManager::Instance();
    if (!camera->IsCameraMoving()) camera->PlayZoomRadiusLerp(0);
    StopMove_Agent();
}

// ---- Walking

void Player::Move_Agent(const Vector3& destination) {
    if (GetDistanceSqrByTransform(destination) < MOVE_STOP_DISTANCE) return;
    Vector3 point = destination;
    // On the ground he glides along its edges by himself; the nearest point that one can reach may be the corner he stands in.
    if (_agent->IsEnabled() ? _agent->IsOnMesh() : FindMovablePoint(destination, point)) ExecuteMove(point);
}
// Inside a giant one would see neither of them.
static Vector3 RoundGiants(const Player& hero, const Vector3& direction) {
    for (const Enemy* foe : Living<Enemy>()) {
        if (!foe->IsAlive() || !foe->IsBig()) continue;
        Vector3 gap = (foe->GetObject()->Position() - hero.CurPosition()).Flat(), to = gap.Normalized(), side(to.z, 0, -to.x);
        if (gap.Length() < foe->ColRadius() + hero.ColRadius() && Dot(direction, to) > 0) return Dot(direction, side) < 0 ? -side : side;
    }
    return direction;
}
void Player::ExecuteMove(const Vector3& finalDestination) {
    Vector3 direction = RoundGiants(*this, (finalDestination - CurPosition()).Normalized());
    if (_agent->IsEnabled())
        direction = _steps.Take(*_agent, direction, GetAgentSpeed() * TimeManager::DeltaTime());
    else
        GetObject()->SetPosition(finalDestination);
    if (!LookingTarget() || !IsRotateHeadToTarget()) SetLookVector_Smooth(direction);
    SetIsMoving(true);
}
void Player::WalkTo(const Vector3& goal) {
    _walkGoal = goal;
    Vector3 start = CurPosition();
    _agent->Follow(goal, GetAgentSpeed() * TimeManager::DeltaTime());
    Vector3 way = (CurPosition() - start).Flat();
    if (!way.IsZero() && (!LookingTarget() || !IsRotateHeadToTarget())) SetLookVector_Smooth(way.Normalized());
    SetIsMoving(true);
}
void Player::StopMove_Agent() {
    StopAirborne();
    if (_agent->IsEnabled()) {
        _agent->ResetPath();
        _agent->SetVelocity({});
    }
    SetIsMoving(false);
}
void Player::UpdateAgentSpeed() { _agent->SetSpeed(GetAgentSpeed() * TimeManager::TimeScale()); }
void Player::OnChangedTimeScale(float scale) {
    CharacterBase::OnChangedTimeScale(scale);
    Anim()->SetFloat("MoveSpeed", TimeManager::TimeScale());
}

void Player::SetIsMoving(bool isMoving) {
    if (!_isAlive) {
        PlayAnim("Idle", ANIM_LAYER_MOVE);
        PlayAnim("Idle", ANIM_LAYER_MOVE_OVERRIDE);
        return;
    }
    if (_isMoving == isMoving) return;
    _isMoving = isMoving;
    PlayAnim_CrossFade_FixedTime(isMoving ? "Move" : "Idle", ANIM_LAYER_MOVE, 0.02f);
    const WeaponData* weapon = WeaponSlots::GetEquipingMainWeaponData();
    StateName override = !isMoving ? StateName("Idle")
                         : weapon  ? StateName(WeaponSlots::GetMoveOverrideAnimHash_ByWeaponCategory(weapon->Category_Enum))
                                   : StateName("Move");
    PlayAnim_CrossFade_FixedTime(override, ANIM_LAYER_MOVE_OVERRIDE, 0.02f);
    isMoving ? _OnStartMoving() : _OnEndMoving();
}

// ---- Hunting by himself

void Player::UpdateAutoHunt() {
    bool isGiantNear = _rangeTargetEnemy && _rangeTargetEnemy->IsBig() && !_rangeTargetEnemy->IsOutgrown();
    bool isTalking = IsIdleState() || CurrentStateKey() == E_UnitState::Negotiating;
    bool isWorking = InInteraction() && !isTalking && !IsCarryingChest();
    bool isAtOwnWork = isWorking && !_hunt->Goals().FindHarvest(); // else it goes on with the next tree
    _hunt->Update(isGiantNear || isAtOwnWork || CameraManager::Instance()->IsCameraMoving());
}
bool Player::InAutoMode() const { return _hunt->IsOn(); }
bool Player::CameByHimself() const { return _hunt->CameByHimself(); }
bool Player::IsHuntingByHimself() const { return _hunt->IsUnderWay(); }
float Player::AutoModeNears() const { return _hunt->Nears(); }
bool Player::IsAutoModeOff() const { return _hunt->LooksOff(); }
bool Player::IsAutoModeSwitchOn() const { return _hunt->IsSwitchOn(); }
bool Player::IsAutoModeSwitchedOff() const { return _hunt->IsSwitchedOff(); }
void Player::SwitchAutoMode(bool isOn) { _hunt->Switch(isOn); }
bool Player::Spares(const CharacterBase& foe) const {
    auto* enemy = dynamic_cast<const Enemy*>(&foe);
    return enemy && _hunt->Spares(*enemy);
}
const Vector3* Player::NextOnHisWay(const SceneObject& goal) const { return _hunt->Goals().NextOnWayTo(goal); }
bool Player::IsEarningMeanwhile() const { return _hunt->Goals().IsEarning(); }
bool Player::IsPursued() const { return _hunt->Goals().Fears().IsPursued(); }
bool Player::IsFacingFoe() const { return _hunt->Goals().IsFacingFoe(); }
void Player::SetArePocketsLost(bool areLost) { _hunt->Goals().Fears().SetArePocketsLost(areLost); }
void Player::SetMissing(int64_t goods) { _hunt->Goals().Haul().SetMissing(goods); }
void Player::SetReadyChests(SceneObject* house, int32_t count) { _hunt->Goals().Finds().SetReadyChests(house, count); }
void Player::SetPrey(SceneObject* prey) { _hunt->Goals().SetPrey(prey); }
void Player::EnterAutoMode() { _hunt->Begin(); }
void Player::ExitAutoMode() { _hunt->End(); }
HuntStep Player::NextInAutoMode() { return _hunt->Goals().Next(); }
bool Player::FollowArrowInAutoMode() {
    std::optional<Vector3> place = IsRecoveringInAutoMode() ? std::nullopt : _hunt->Goals().FindWay();
    if (place) WalkTo(*place);
    return place.has_value();
}
bool Player::IsRecoveringInAutoMode() const { return _hunt->Goals().Fears().IsRecovering(); }
bool Player::IsGoalInAutoMode(const Component& thing) const { return _hunt->Goals().IsGoal(&thing); }
Enemy* Player::FindBeside() const {
    constexpr float step = 1.6f, memory = 2;
    if (_inJoyStickControl || _notAttack) return nullptr;
    auto isNear = [this](const Enemy& foe, const Vector3& place) {
        return Distance(foe.GetObject()->Position(), place) < GetBattleRange() + ColRadius() + foe.ColRadius() + step;
    };
    bool wasStruck = _striker && _striker->IsAlive() && TimeManager::CurTime() < _struckTime + memory;
    if (wasStruck && isNear(*_striker, CurPosition())) return _striker.Get();
    if (Distance(CurPosition(), _restPlace) > step) return nullptr; // he doesn't wander from one to the next
    for (Enemy* foe : Living<Enemy>())
        if (foe->IsAlive() && !foe->Data()->IsLone() && !foe->IsHard() && isNear(*foe, _restPlace)) return foe;
    return nullptr;
}

// ---- Aiming

void Player::BeginSkillAiming(const SkillAimingStatus& status) {
    TimeManager::StartSlowMotion(TimeManager::UNTIL_ENDED, 0.05f);
    UpdateSkillAiming(status);
}
void Player::FinishSkillAiming(const SkillAimingStatus& status) {
    TimeManager::EndSlowMotion();
    UpdateSkillAiming(status);
}
void Player::CancelSkillAiming() {
    TimeManager::EndSlowMotion();
    TerminateState();
}

// ---- The camera looks at something else

void Player::OnStartFocus() {
    _focusRest = RestThumb();
    _focusProtection = Protect(); // he can't dodge what nobody sees
    SetIsMoving(false);
    _wasHunting |= InAutoMode();
    ExitAutoMode();
}
void Player::OnFinishFocus() {
    TimeManager::EndStopMotion();
    _focusRest = _focusProtection = {};
    ExitAutoMode();
    if (std::exchange(_wasHunting, false)) _hunt->Resume();
}

// ---- Jump pads

bool Player::IsShortCutUsable() const {
    constexpr float there = 1.5f;
    if (IsHuntingByHimself() && Distance(_walkGoal, CurPosition()) > there) return false; // it only lies on his way
    return IsAlive() && !UsingShortCut && CurrentStateKey() != E_UnitState::EnterHomePortal;
}
void Player::ForceMove(const Vector3& position) {
    StopAirborne();
    CharacterBase::ForceMove(position);
}
Routine Player::CO_ApproachingToShortCutStartPos(Vector3 startPos, float duration) {
    UsingShortCut = true; // a portal that opened now would never let go of him
    _flightProtection = Protect();
    Vector3 from = CurPosition();
    for (float elapsed = 0; elapsed < duration;) {
        elapsed += TimeManager::DeltaTime();
        ForceMove(Lerp(from, startPos, elapsed / duration));
        SetLookVector_Smooth(startPos - CurPosition());
        co_await NextFrame();
    }
    ForceMove(startPos);
}
void Player::PrepareUsingShortCut(const Vector3& /*lookingPoint*/, int32_t playAnimHash) {
    CharacterHUDManager::DeleteHUD(this);
    _agent->SetEnabled(false);
    SetIsMoving(false);
    PlayAnim_CrossFade_FixedTime(playAnimHash, ANIM_LAYER_STATE, 0);
}
void Player::FinishUsingShortCut() {
    UsingShortCut = false;
    _flightProtection = {};
    ShowPlayerHud(CharacterHUDManager::Always);
    TerminateState(); // with a chest he carries on
    _agent->SetEnabled(true);
}

} // namespace Vantrel
