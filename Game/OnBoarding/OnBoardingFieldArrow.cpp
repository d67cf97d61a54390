/*
 * Guides the player through the places of the tutorial and opens its barriers.
 * OnBoardingFieldArrow and OnBoardingLockArea follow OnChangeTutoProgress and compare each step
 * with their own _targetProgress. The field arrow sends an OnboardingArrow from the hero towards
 * its place, and hears through OnChangeNear when that arrow gets there or leaves again. Both can
 * reserve a camera visit under a key made from the step.
 */
#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Types/GameScene.h"
#include "Game/Types/Hero.h"

namespace Vantrel {

COMPONENT(OnboardingArrow)
COMPONENT(OnBoardingFieldArrow)
COMPONENT(OnBoardingLockArea)

using enum E_ArrowTrackingType;

// ---- The arrow that runs ahead

void OnboardingArrow::Show() { _model->SetActive(true); }
void OnboardingArrow::Hide() { _model->SetActive(false); }
void OnboardingArrow::ChangeTrackFrom(SceneObject* from, float fromDistance) {
    if (!from) return Log::Error("[OnboardingArrow.ChangeTrackFrom] from is null");
    _trackFrom = from;
    _fromDistance = fromDistance;
    // The lead over the former object means nothing for the new one, so the arrow sets out from
    // its position.
    _ahead = {};
    GetObject()->SetPosition(from->Position());
}
void OnboardingArrow::ChangeLookTo(SceneObject* to, float toDistance, float induceHeight) {
    if (!to) return Log::Error("[OnboardingArrow.ChangeLookTo] to is null.");
    _lookTo = to;
    _toDistance = toDistance;
    _induceHeight = induceHeight;
    // The route found so far leads to the former target.
    _route.Forget();
}

OnboardingArrow* OnboardingArrow::Current() {
    for (OnboardingArrow* arrow : Living<OnboardingArrow>())
        if (arrow->IsShown()) return arrow;
    return nullptr;
}
Rect OnboardingArrow::AreaOnScreen() {
    OnboardingArrow* arrow = Current();
    Camera* camera = Camera::Main();
    if (!arrow || !camera) return {};
    Vector3 middle = camera->WorldToScreenPoint(arrow->GetObject()->Position());
    // A square a seventh of the screen's width, around the arrow: 200 pixels on 1400. Behind the
    // camera the area is empty.
    float size = float(Screen::Width()) / 7;
    return middle.z > 0 ? Rect{middle.x - size / 2, middle.y - size / 2, size, size} : Rect{};
}

void OnboardingArrow::LateUpdate() {
    if (!_trackFrom || !_lookTo) return;
    Vector3 from = _trackFrom->Position(), to = _lookTo->Position(), ground = from;
    NavMesh::FindNearest(from, 2, ground);
    _route.Follow(from, to);
    Vector3 way = NavWay::FindStep(from, _route.Next(), NavWay::SIGHT) - from;
    // Goes _fromDistance along the way, measured on the level, but not past the next step: with 3,
    // a way of 6 is halved and a way of 2 is taken whole. The 0.001 prevents a division by zero
    // when the way has no level part.
    Vector3 goal = from + way * std::min(1.f, _fromDistance / std::max(way.Flat().Length(), 0.001f));
    Vector3 rest = to - goal;
    // Being close is not enough: the route must be on its last leg and the height differ by less
    // than TERRACE, or a place behind a corner or on another level would count. A _toDistance of 0
    // turns this off.
    bool isNear = _toDistance > 0 && _route.IsLastLeg() && rest.Flat().Length() <= _toDistance && std::abs(rest.y) < TERRACE;
    // Listeners hear of the change only, not of every frame.
    if (std::exchange(_isNear, isNear) != isNear) OnChangeNear(isNear);
    goal.y += from.y - ground.y; // as high over the ground as where it starts
    // What is smoothed is the lead over the hero, not the place in the world, so his own running
    // doesn't leave the arrow behind.
    Vector3 position = _fixedTrack.Apply(from + Lerp(_ahead, goal - from, Clamp01(Time::DeltaTime() / _trackingDuration)));
    if (isNear) position = to + Vector3::Up * _induceHeight;
    // Kept after the jump to the target, so that when it leads again it glides away from there.
    _ahead = position - from;
    GetObject()->SetPosition(position);
    ShowBeforeGates();
    Vector3 look = isNear ? to - position : way.Flat(); // it lies level while it leads
    // Without a direction there is no rotation to find, so it keeps the last one.
    if (look.Length() <= 0.001f) return;
    GetObject()->SetRotation(Slerp(GetObject()->Rotation(), Quaternion::LookRotation(look), Clamp01(Time::DeltaTime() / _lookingDuration)));
    // Near the target it must be free to point down at it, so the fixed angles hold only while it
    // leads.
    if (!isNear) GetObject()->SetEulerAngles(_fixedLook.Apply(GetObject()->EulerAngles()));
}
// As large and in the same place of the picture, but nearer to the eye than what would hide it.
void OnboardingArrow::ShowBeforeGates() {
    constexpr float nearer = 4;
    Camera* camera = Camera::Main();
    Vector3 place = GetObject()->Position(), toEye = camera ? camera->GetObject()->Position() - place : Vector3();
    // With the eye 20 away the share is 0.2: the model moves 4 nearer and shrinks to 0.8, which
    // looks the same from 16. Within 8 it stays in place, so it can't come too close to the eye.
    float share = toEye.Length() > 2 * nearer ? nearer / toEye.Length() : 0;
    _model->SetPosition(place + toEye * share);
    _model->SetLocalScale(Vector3::One * (1 - share));
}

// ---- A place of the tutorial

void OnBoardingFieldArrow::OnCreate() {
    _trackingArrow->GetObject()->SetActive(false);
    _trackingArrow->OnChangeNear.Add(this, &OnBoardingFieldArrow::ShowNear);
}
Routine OnBoardingFieldArrow::Co_Wait() {
    co_await Until(&GameScene::IsReady);
    OnBoardingManager::OnChangeTutoProgress.Add(this, &OnBoardingFieldArrow::UpdateTutoProgress);
    // The event tells of changes only, so the step already reached is handled by hand.
    UpdateTutoProgress(OnBoardingManager::TutoProgress());
}
void OnBoardingFieldArrow::OnDestroy() {
    CostumeManager::OnChangeCostume.Remove(this, &OnBoardingFieldArrow::UpdateTargetTransform);
    OnBoardingManager::OnChangeTutoProgress.Remove(this, &OnBoardingFieldArrow::UpdateTutoProgress);
}
void OnBoardingFieldArrow::UpdateTutoProgress(E_TutoProgress step) {
    const bool isItsStep = step == _targetProgress;
    // Steps that change nothing for this place end here, so showing and camera visits happen once
    // per change.
    if (std::exchange(_isShown, isItsStep) == isItsStep) return;
    Show(isItsStep);
    const std::string visit = CameraManager::GetTutoProgressKey(ToText(_targetProgress));
    if (!isItsStep) return CameraManager::FinishFocusing(visit);
    if (_focusCamWhenTargeted)
        CameraManager::ReserveFocusCamera(
            {.KeyName = visit, .TargetTF = GetObject(), .StartCallBack = [] { TimeManager::StartStopMotion(5); }});
}
void OnBoardingFieldArrow::Show(bool isShown) {
    // Fixed uses only the arrow at the place, FollowPlayer only the running one, and Both has the
    // two.
    _fixedArrow->SetActive(isShown && _arrowTrackingType != FollowPlayer);
    bool isTracking = isShown && _arrowTrackingType != Fixed;
    _trackingArrow->GetObject()->SetActive(isTracking);
    // After the hero, who changes first
    CostumeManager::OnChangeCostume.Listen(isTracking, this, &OnBoardingFieldArrow::UpdateTargetTransform);
    if (!isTracking) return;
    _trackingArrow->Show();
    _trackingArrow->ChangeTrackFrom(Hero::Center(), OnboardingArrow::DISTANCE);
    // Within 1.5 the arrow counts as near and hovers 1.5 above the height of the fixed one: at 2
    // that makes 3.5.
    _trackingArrow->ChangeLookTo(GetObject(), 1.5f, _fixedArrow->LocalPosition().y + 1.5f);
}
void OnBoardingFieldArrow::ShowNear(bool isNear) { // the other one hovers there then
    if (_isShown && _arrowTrackingType == Both) _fixedArrow->SetActive(!isNear);
}
void OnBoardingFieldArrow::UpdateTargetTransform(int32_t, int32_t) { // he has a new body
    _trackingArrow->ChangeTrackFrom(Hero::Center(), OnboardingArrow::DISTANCE);
}

// ---- A barrier

Routine OnBoardingLockArea::Co_Wait() {
    co_await Until(&GameScene::IsReady);
    // A barrier whose step has already come is opened without listening or a camera visit.
    if (OnBoardingManager::TutoProgress() < _targetProgress) {
        _closed->SetActive(true);
        OnBoardingManager::OnChangeTutoProgress.Add(this, &OnBoardingLockArea::UpdateTutoProgress);
        co_return;
    }
    _isOpened = true;
    if (_destroyAfterOpen)
        Destroy(GetObject());
    else
        _animator->Play("Opened");
}
void OnBoardingLockArea::OnDestroy() { OnBoardingManager::OnChangeTutoProgress.Remove(this, &OnBoardingLockArea::UpdateTutoProgress); }
void OnBoardingLockArea::UpdateTutoProgress(E_TutoProgress step) {
    // The exchange is reached only for the matching step, so others don't mark the barrier as
    // open. If that step is told again, a barrier due to be destroyed stops here and doesn't start
    // a second countdown.
    if (step != _targetProgress || (std::exchange(_isOpened, true) && _destroyAfterOpen)) return;
    _closed->SetActive(false);
    CameraFocusInfo visit{.KeyName = CameraManager::GetTutoProgressKey(ToText(step)), .TargetTF = GetObject()};
    // The camera may arrive later, when the barrier is already gone, so the callback holds a Ref
    // and tests it.
    visit.StartCallBack = [self = Ref<OnBoardingLockArea>(this)] {
        TimeManager::StartStopMotion(5);
        if (self) self->Open();
    };
    if (!_focusWhenTargeted || !CameraManager::ReserveFocusCamera(visit)) Open(); // also when nobody will come to see it
}
void OnBoardingLockArea::Open() {
    _animator->Play("Opening");
    if (_destroyAfterOpen) StartRoutine(WaitAndDestroy());
}
Routine OnBoardingLockArea::WaitAndDestroy() {
    // Leaves time for the opening animation to be seen before the object goes.
    co_await Seconds(5);
    Destroy(GetObject());
}

} // namespace Vantrel
