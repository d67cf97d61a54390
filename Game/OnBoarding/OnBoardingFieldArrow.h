#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Core/Event.h"
#include "Engine/Math/Rect.h"
#include "Engine/Navigation/NavWay.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/OnBoarding/OnBoardingManager.h"

namespace Vantrel {

// What a designer sets instead of what is worked out: coordinates of a place, or angles in degrees.
struct FixedElement {
    float Value = 0;
    bool IsFixed = false;
    FIELDS(FixedElement, void, Value, IsFixed)
    void ApplyTo(float& value) const { value = IsFixed ? Value : value; }
};
struct FixedData {
    FixedElement x, y, z;
    FIELDS(FixedData, void, x, y, z)
    Vector3 Apply(Vector3 value) const { return x.ApplyTo(value.x), y.ApplyTo(value.y), z.ApplyTo(value.z), value; }
};

// An arrow that runs before somebody and shows him the way that he can walk, over bridges, pads and ladders. Near enough it hovers over
// the place.
class OnboardingArrow : public BehaviourBase {
public:
    static constexpr float DISTANCE = 2.7f; // from the hero: nearer his hat or his weapons would hide it

    void Show();
    void Hide();
    bool Leads() const { return IsShown() && !_isNear; }
    bool IsShown() const { return _model->IsActiveInHierarchy(); }
    void ChangeTrackFrom(SceneObject* from, float fromDistance); // it runs so far ahead of him
    void ChangeLookTo(SceneObject* to, float toDistance = 0, float induceHeight = 0);
    static OnboardingArrow* Current(); // one that the player sees, or none
    static Rect AreaOnScreen();        // of that one, in pixels
    Event<bool> OnChangeNear;

    void SetActiveFixedTrackX(bool isFixed) { _fixedTrack.x.IsFixed = isFixed; }
    void SetActiveFixedTrackY(bool isFixed) { _fixedTrack.y.IsFixed = isFixed; }
    void SetActiveFixedTrackZ(bool isFixed) { _fixedTrack.z.IsFixed = isFixed; }
    void SetFixedTrackX(float value, bool isFixed) { _fixedTrack.x = {value, isFixed}; }
    void SetFixedTrackY(float value, bool isFixed) { _fixedTrack.y = {value, isFixed}; }
    void SetFixedTrackZ(float value, bool isFixed) { _fixedTrack.z = {value, isFixed}; }
    void ResetFixedTrack() { _fixedTrack = {}; }
    void SetActiveFixedLookX(bool isFixed) { _fixedLook.x.IsFixed = isFixed; }
    void SetActiveFixedLookY(bool isFixed) { _fixedLook.y.IsFixed = isFixed; }
    void SetActiveFixedLookZ(bool isFixed) { _fixedLook.z.IsFixed = isFixed; }
    void SetFixedLookX(float value, bool isFixed) { _fixedLook.x = {value, isFixed}; }
    void SetFixedLookY(float value, bool isFixed) { _fixedLook.y = {value, isFixed}; }
    void SetFixedLookZ(float value, bool isFixed) { _fixedLook.z = {value, isFixed}; }
    void ResetFixedLook() { _fixedLook = {}; }

    void OnCreate() override { Hide(); }
    void LateUpdate() override;

private:
    static constexpr float TERRACE = 1.5f;
    void ShowBeforeGates();

    Ref<SceneObject> _model;
    float _trackingDuration = 0.1f, _lookingDuration = 0.1f;
    FixedData _fixedTrack, _fixedLook; // the second only while it leads
    FIELDS(OnboardingArrow, void, _model, _trackingDuration, _lookingDuration, _fixedTrack, _fixedLook)
    Ref<SceneObject> _trackFrom, _lookTo;
    float _fromDistance = 0, _toDistance = 0, _induceHeight = 0;
    Vector3 _ahead; // of him: portals and a new goal, which take objects far away, leave it there
    bool _isNear = false;
    NavRoute _route;
};

ENUM(E_ArrowTrackingType, Fixed = 0, FollowPlayer = 1, Both = 2)

// Marks a place of the world while the tutorial is at its step: a mark over it, an arrow that runs before the hero, or both.
class OnBoardingFieldArrow : public BehaviourBase {
public:
    void SetUp(E_TutoProgress targetProgress, E_ArrowTrackingType arrowTrackingType) {
        _targetProgress = targetProgress;
        _arrowTrackingType = arrowTrackingType;
    }
    void OnCreate() override;
    void Start() override { StartRoutine(Co_Wait()); }
    void OnDestroy() override;

private:
    Routine Co_Wait();
    void UpdateTutoProgress(E_TutoProgress step);
    void Show(bool isShown);
    void ShowNear(bool isNear);
    void UpdateTargetTransform(int32_t, int32_t);

    Ref<SceneObject> _fixedArrow;
    Ref<OnboardingArrow> _trackingArrow;
    bool _focusCamWhenTargeted = false; // the camera shows the place first
    FIELDS(OnBoardingFieldArrow, void, _fixedArrow, _trackingArrow, _focusCamWhenTargeted)
    E_TutoProgress _targetProgress{};
    E_ArrowTrackingType _arrowTrackingType = E_ArrowTrackingType::Both;
    bool _isShown = false;
};

// Bars the way until the tutorial reaches its step.
class OnBoardingLockArea : public BehaviourBase {
public:
    void SetUp(E_TutoProgress targetProgress) { _targetProgress = targetProgress; }
    bool IsOpened() const { return _isOpened; }
    void Start() override { StartRoutine(Co_Wait()); }
    void OnDestroy() override;

private:
    Routine Co_Wait();
    void UpdateTutoProgress(E_TutoProgress step);
    void Open();
    Routine WaitAndDestroy();

    Ref<Animator> _animator;
    Ref<SceneObject> _closed;        // what agents keep away from
    bool _focusWhenTargeted = false; // the camera comes to see it open
    bool _destroyAfterOpen = false;  // or it stays, open
    FIELDS(OnBoardingLockArea, void, _animator, _closed, _focusWhenTargeted, _destroyAfterOpen)
    E_TutoProgress _targetProgress{};
    bool _isOpened = false;
};

} // namespace Vantrel
