/*
 * Turns the thumb's angle into steps, and lets aiming, camera focus and jump pads take him over
 * for a while. Input runs through UpdateMoveFactor, Move_Agent and ExecuteMove, which steps along
 * the mesh while _agent is enabled and sets the position directly while it is not. Thumb, hunt and
 * camera meet in BeginControl and FinishControl. A jump pad goes through approach,
 * PrepareUsingShortCut and FinishUsingShortCut in that order, since the last gives back what the
 * first two took.
 */
#include "Game/Battle/AutoHunt.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Battle/CharacterHUD.h"
#include "Game/Battle/CharacterStateMachine.h"
#include "Game/Battle/Player.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Statics/WeaponData.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

// ---- The thumb

bool Player::IsControllable() const { return EnableJoyStickControl() && TimeManager::DeltaTime() != 0 && _isAlive; }

void Player::BeginControl() {
    if (!IsControllable()) return;
    _inJoyStickControl = true;
    CameraManager* camera = CameraManager::Instance();
    if (!camera->IsCameraMoving()) {
        // Speeds below 57.5 leave the zoom at 0: speed 56 gives 1.2, which is dropped, while speed
        // 60 gives 2.
        float zoom = (MoveSpeed() - 50) * 0.2f; // the faster he is, the more one has to see
        camera->PlayZoomRadiusLerp(zoom < 1.5f ? 0 : zoom);
    }
    if (IsAutoModeState()) SetIsMoving(false); // until the thumb pulls
    ExitAutoMode();
    _hunt->DontWait();
}
// The factor is ignored, so a slight pull walks him as fast as a full one.
void Player::UpdateMoveFactor(float radian, float /*factor*/) {
    if (!IsControllable()) return;
    if (!_inJoyStickControl) BeginControl(); // the thumb was there before he could walk
    Camera* camera = CameraManager::Instance()->MainCamera();
    // Adding the camera's yaw makes the angle relative to the screen. Angle 0 leads along +z under
    // a yaw of 0, and along +x under a yaw of 90 degrees.
    float angle = radian + (camera ? camera->GetObject()->EulerAngles().y * Deg2Rad : 0);
    Move_Agent(CurPosition() + Vector3(std::sin(angle), 0, std::cos(angle)).Normalized());
}
void Player::FinishMoveFactor() {
    // BeginControl may refuse, which leaves the flag false, so the next call tries again.
    if (!_inJoyStickControl) BeginControl(); // also while it rests
}
void Player::FinishControl() {
    // Whatever holds him now, a thumb that is gone must not leave him running on the spot.
    _inJoyStickControl = false;
    SetIsMoving(false);
    if (!IsControllable()) return;
    CameraManager* camera = CameraManager::Instance();
    if (!camera->IsCameraMoving()) {
        _hunt->Wait();
        camera->PlayZoomRadiusLerp(0);
    }
    StopMove_Agent();
}

// ---- Walking

void Player::Move_Agent(const Vector3& destination) {
    if (GetDistanceSqrByTransform(destination) < MOVE_STOP_DISTANCE) return;
    Vector3 point = destination;
    // On the ground he glides along its edges by himself; the nearest point that one can reach may be the corner he stands in.
    if (_agent->IsEnabled() ? _agent->IsOnMesh() : FindMovablePoint(destination, point)) ExecuteMove(point);
}
// With the agent on, the destination gives only the heading; the length of the step comes from
// speed and frame time. With it off he lands on the point in one call, so the direction has to be
// taken before the position changes.
void Player::ExecuteMove(const Vector3& finalDestination) {
    Vector3 direction = (finalDestination - CurPosition()).Normalized();
    if (_agent->IsEnabled())
        direction = _steps.Take(*_agent, direction, GetAgentSpeed() * TimeManager::DeltaTime());
    else
        GetObject()->SetPosition(finalDestination);
    // He faces the way he walks unless his head is following a target.
    if (!LookingTarget() || !IsRotateHeadToTarget()) SetLookVector_Smooth(direction);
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
// The product is fixed at the moment of the call, so a new move speed or time scale needs another
// call.
void Player::UpdateAgentSpeedFromOriginStat_MoveSpeed() { _agent->SetSpeed(GetAgentSpeed() * TimeManager::TimeScale()); }
void Player::OnChangedTimeScale(float scale) {
    CharacterBase::OnChangedTimeScale(scale);
    Anim()->SetFloat("MoveSpeed", TimeManager::TimeScale());
}

void Player::SetIsMoving(bool isMoving) {
    // A dead hero is put into Idle on both layers, while _isMoving keeps its value and neither
    // hook runs.
    if (!_isAlive) {
        PlayAnim("Idle", ANIM_LAYER_MOVE);
        PlayAnim("Idle", ANIM_LAYER_MOVE_OVERRIDE);
        return;
    }
    // ExecuteMove comes here with every step; without this return the cross-fade would start
    // afresh each time.
    if (_isMoving == isMoving) return;
    _isMoving = isMoving;
    PlayAnim_CrossFade_FixedTime(isMoving ? "Move" : "Idle", ANIM_LAYER_MOVE, 0.02f);
    const WeaponData* weapon = WeaponSlots::GetEquipingMainWeaponData();
    StateName override = !isMoving ? StateName("Idle")
                         : weapon  ? StateName(WeaponSlots::GetMoveOverrideAnimHash_ByWeaponCategory(weapon->Category_Enum))
                                   : StateName("Move");
    PlayAnim_CrossFade_FixedTime(override, ANIM_LAYER_MOVE_OVERRIDE, 0.02f);
    // The hooks come last, so _isMoving already holds the new value when they call UpdatePose.
    isMoving ? _OnStartMoving() : _OnEndMoving();
}

// ---- Hunting by himself

void Player::UpdateAutoHunt() {
    // There may be no enemy within reach, hence the test before EnemyType().
    bool isBossNear = _rangeTargetEnemy && _rangeTargetEnemy->EnemyType() == E_EnemyType::Boss;
    _hunt->Update(isBossNear || InInteraction() || CameraManager::Instance()->IsCameraMoving());
}
bool Player::InAutoMode() const { return _hunt->IsOn(); }
void Player::EnterAutoMode() { _hunt->Begin(_detectionRadius); }
void Player::ExitAutoMode() { _hunt->End(); }
Enemy* Player::GetBattleTargetInAutoMode() const { return _hunt->Target(); }

// ---- Aiming

void Player::BeginSkillAiming(const SkillAimingStatus& status) {
    // It has no end of its own, so both FinishSkillAiming and CancelSkillAiming have to end it.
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
    // The thumb rests for as long as this member keeps the hold, though EnableJoyStickControl
    // still lets him steer in the air. OnFinishFocus releases it by assigning an empty one.
    _focusRest = RestThumb();
    _focusProtection = Protect(); // he can't dodge what nobody sees
    SetIsMoving(false);
    ExitAutoMode();
}
void Player::OnFinishFocus() {
    TimeManager::EndStopMotion();
    _focusRest = _focusProtection = {};
    ExitAutoMode();
}

// ---- Jump pads

bool Player::IsShortCutUsable() const { return IsAlive() && !UsingShortCut && CurrentStateKey() != E_UnitState::EnterHomePortal; }
void Player::ForceMove(const Vector3& position) {
    StopAirborne();
    CharacterBase::ForceMove(position);
}
// The start position is taken by value because the coroutine outlives the call. A duration of 0
// skips the loop and its division, and he goes straight to the spot.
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
    // The last frame seldom ends exactly on the duration: steps of 0.2 s against 0.5 s give a
    // ratio of 1.2. This puts him on the exact spot.
    ForceMove(startPos);
}
void Player::PrepareUsingShortCut(const Vector3& /*lookingPoint*/, int32_t playAnimHash) {
    CharacterHUDManager::DeleteHUD(this);
    // While it is off, StopMove_Agent leaves the agent alone and Move_Agent looks for a point with
    // FindMovablePoint.
    _agent->SetEnabled(false);
    SetIsMoving(false);
    PlayAnim_CrossFade_FixedTime(playAnimHash, ANIM_LAYER_STATE, 0);
}
// Until this runs he stays protected and IsShortCutUsable() refuses the next pad, so each approach
// has to end here.
void Player::FinishUsingShortCut() {
    UsingShortCut = false;
    _flightProtection = {};
    ShowPlayerHud(CharacterHUDManager::Always);
    TerminateState(); // with a chest he carries on
    _agent->SetEnabled(true);
}

} // namespace Vantrel
