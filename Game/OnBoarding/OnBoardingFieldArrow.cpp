#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/RoomOnScreen.h"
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
    _ahead = {};
}
void OnboardingArrow::ChangeLookTo(SceneObject* to, float toDistance, float induceHeight) {
    if (!to) return Log::Error("[OnboardingArrow.ChangeLookTo] to is null.");
    _lookTo = to;
    _toDistance = toDistance;
    _induceHeight = induceHeight;
    _route.Forget();
}

OnboardingArrow* OnboardingArrow::Current() {
    for (OnboardingArrow* arrow : Living<OnboardingArrow>())
        if (arrow->IsShown()) return arrow;
    return nullptr;
}
SceneObject* OnboardingArrow::CurrentTarget() {
    OnboardingArrow* arrow = Current();
    return arrow ? arrow->_lookTo.Get() : nullptr;
}
Rect OnboardingArrow::AreaOnScreen() {
    OnboardingArrow* arrow = Current();
    Camera* camera = Camera::Main();
    if (!arrow || !camera) return {};
    Vector3 middle = camera->WorldToScreenPoint(arrow->GetObject()->Position());
    float size = float(Screen::Width()) / 7;
    return middle.z > 0 ? Rect{middle.x - size / 2, middle.y - size / 2, size, size} : Rect{};
}

bool OnboardingArrow::IsBelowNote() {
    RoomOnScreen notes;
    notes.TakeToast();
    Rect area = AreaOnScreen();
    Vector2 middle = area.Center(), reach{0, area.height / 3};
    return notes.IsTaken(middle) || notes.IsTaken(middle + reach) || notes.IsTaken(middle - reach);
}
void OnboardingArrow::LateUpdate() {
    if (!_trackFrom || !_lookTo) return;
    Vector3 from = _trackFrom->Position(), to = _lookTo->Position(), ground = from;
    NavMesh::FindNearest(from, 2, ground);
    _route.Follow(from, to);
    const Vector3& next = _route.Next();
    float away = std::abs((next - from).Flat().Normalized().z); // behind him his plate would hang before it, before him AUTO's sign
    float ahead = _fromDistance * (1 + 0.5f * away);
    Vector3 way = NavWay::FindStep(from, next, NavWay::SIGHT) - from;
    Vector3 goal = from + way * std::min(ahead / std::max(way.Flat().Length(), ahead), ASIDE / std::max(std::abs(way.x), ASIDE));
    Vector3 rest = to - goal;
    bool isNear = _toDistance > 0 && _route.IsLastLeg() && rest.Flat().Length() <= _toDistance && std::abs(rest.y) < TERRACE;
    if (std::exchange(_isNear, isNear) != isNear) OnChangeNear(isNear);
    goal.y += from.y - ground.y; // as high over the ground as where it starts
    Vector3 position = _fixedTrack.Apply(from + Lerp(_ahead, goal - from, Clamp01(Time::DeltaTime() / _trackingDuration)));
    if (isNear) position = to + Vector3::Up * _induceHeight;
    _ahead = position - from;
    GetObject()->SetPosition(position);
    Vector3 look = isNear ? to - position : way.Flat(); // it lies level while it leads
    if (look.Length() <= 0.001f) return;
    GetObject()->SetRotation(Slerp(GetObject()->Rotation(), Quaternion::LookRotation(look), Clamp01(Time::DeltaTime() / _lookingDuration)));
    if (!isNear) GetObject()->SetEulerAngles(_fixedLook.Apply(GetObject()->EulerAngles()));
    constexpr float Shrinks = 6;
    bool isHidden = Current() != this || IsBelowNote() || Hero::IsJumping() || CameraManager::IsShowing() || Hero::IsInDuel();
    _size = MoveTowards(_size, isHidden ? 0 : 1, Shrinks * Time::DeltaTime());
    ShowBeforeGates(_size * Clamp01(Distance(position.Flat(), from.Flat()) - 0.7f)); // what he touches needs none, and it would hide him
}
// As large and in the same place of the picture, but nearer to the eye than what would hide it.
void OnboardingArrow::ShowBeforeGates(float size) {
    constexpr float nearer = 4;
    Camera* camera = Camera::Main();
    Vector3 place = GetObject()->Position(), toEye = camera ? camera->GetObject()->Position() - place : Vector3();
    float share = toEye.Length() > 2 * nearer ? nearer / toEye.Length() : 0;
    _model->SetPosition(place + toEye * share);
    _model->SetLocalScale(Vector3::One * size * (1 - share));
}

// ---- A place

void FieldArrow::OnCreate() {
    _trackingArrow->GetObject()->SetActive(false);
    _trackingArrow->OnChangeNear.Add(this, &FieldArrow::ShowNear);
}
void FieldArrow::OnDestroy() { CostumeManager::OnChangeCostume.Remove(this, &FieldArrow::UpdateTargetTransform); }
void FieldArrow::Show(bool isShown) {
    if (std::exchange(_isShown, isShown) == isShown) return;
    _fixedArrow->SetActive(isShown && _arrowTrackingType != FollowPlayer);
    bool isTracking = isShown && _arrowTrackingType != Fixed;
    _trackingArrow->GetObject()->SetActive(isTracking);
    CostumeManager::OnChangeCostume.Listen(isTracking, this, &FieldArrow::UpdateTargetTransform); // after the hero, who changes first
    if (!isTracking) return;
    _trackingArrow->Show();
    _trackingArrow->ChangeTrackFrom(Hero::Center(), OnboardingArrow::DISTANCE);
    _trackingArrow->ChangeLookTo(GetObject(), 1.5f, _fixedArrow->LocalPosition().y + 1.5f);
}
void FieldArrow::ShowNear(bool isNear) { // the other one hovers there then
    if (_isShown && _arrowTrackingType == Both) _fixedArrow->SetActive(!isNear);
}
void FieldArrow::UpdateTargetTransform(int32_t, int32_t) { // he has a new body
    _trackingArrow->ChangeTrackFrom(Hero::Center(), OnboardingArrow::DISTANCE);
}

// ---- A place of the tutorial

Routine OnBoardingFieldArrow::Co_Wait() {
    co_await Until(&GameScene::IsReady);
    OnBoardingManager::OnChangeTutoProgress.Add(this, &OnBoardingFieldArrow::UpdateTutoProgress);
    UpdateTutoProgress(OnBoardingManager::TutoProgress());
}
void OnBoardingFieldArrow::OnDestroy() {
    FieldArrow::OnDestroy();
    OnBoardingManager::OnChangeTutoProgress.Remove(this, &OnBoardingFieldArrow::UpdateTutoProgress);
}
std::string OnBoardingFieldArrow::VisitKey() const { return CameraManager::GetTutoProgressKey(ToText(_targetProgress)); }
void OnBoardingFieldArrow::UpdateTutoProgress(E_TutoProgress step) {
    bool isItsStep = step == _targetProgress;
    if (_focusCamWhenTargeted && std::exchange(_wasVisited, isItsStep) != isItsStep) {
        if (isItsStep)
            CameraManager::InPeace([self = Ref<OnBoardingFieldArrow>(this)] {
                if (!self || !self->_wasVisited) return;
                CameraManager::ReserveFocusCamera(
                    {.KeyName = self->VisitKey(), .TargetTF = self->GetObject(), .StartCallBack = [] { TimeManager::StartStopMotion(5); }});
            });
        else
            CameraManager::FinishFocusing(VisitKey());
    }
    Show(isItsStep);
}

// ---- A barrier

Routine OnBoardingLockArea::Co_Wait() {
    co_await Until(&GameScene::IsReady);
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
    if (step != _targetProgress || (std::exchange(_isOpened, true) && _destroyAfterOpen)) return;
    _closed->SetActive(false);
    CameraFocusInfo visit{.KeyName = CameraManager::GetTutoProgressKey(ToText(step)), .TargetTF = GetObject()};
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
    co_await Seconds(5);
    Destroy(GetObject());
}

} // namespace Vantrel
