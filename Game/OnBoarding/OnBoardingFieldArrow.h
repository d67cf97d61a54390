#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Core/Event.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/OnBoarding/OnBoardingManager.h"

namespace Vantrel {

// An arrow that runs before somebody and points where he should go. Near enough it hovers over the place.
class OnboardingArrow : public BehaviourBase {
public:
    void Show();
    void Hide();
    void ChangeTrackFrom(SceneObject* from, float fromDistance); // it runs so far ahead of him
    void ChangeLookTo(SceneObject* to, float toDistance = 0, float induceHeight = 0);
    Event<bool> OnChangeNear;

    void OnCreate() override { Hide(); }
    void LateUpdate() override;

private:
    Ref<SceneObject> _model;
    float _trackingDuration = 0.1f, _lookingDuration = 0.1f;
    FIELDS(OnboardingArrow, void, _model, _trackingDuration, _lookingDuration)
    Ref<SceneObject> _trackFrom, _lookTo;
    float _fromDistance = 0, _toDistance = 0, _induceHeight = 0;
    bool _isNear = false;
};

ENUM(E_ArrowTrackingType, Fixed = 0, FollowPlayer = 1, Both = 2)

// Where the hero is sent: a mark over the place, an arrow that runs before him, or both.
class FieldArrow : public BehaviourBase {
public:
    void Show(bool isShown);
    bool IsShown() const { return _isShown; }
    void OnCreate() override;
    void OnDestroy() override;

protected:
    E_ArrowTrackingType _arrowTrackingType = E_ArrowTrackingType::Both;

private:
    void ShowNear(bool isNear);
    void UpdateTargetTransform(int32_t, int32_t);

    Ref<SceneObject> _fixedArrow;
    Ref<OnboardingArrow> _trackingArrow;
    FIELDS(FieldArrow, void, _fixedArrow, _trackingArrow)
    bool _isShown = false;
};

// Marks a place of the world while the tutorial is at its step.
class OnBoardingFieldArrow : public FieldArrow {
public:
    void SetUp(E_TutoProgress targetProgress, E_ArrowTrackingType arrowTrackingType) {
        _targetProgress = targetProgress;
        _arrowTrackingType = arrowTrackingType;
    }
    void Start() override { StartRoutine(Co_Wait()); }
    void OnDestroy() override;

private:
    Routine Co_Wait();
    void Refresh(bool) { UpdateTutoProgress(OnBoardingManager::TutoProgress()); }
    void UpdateTutoProgress(E_TutoProgress step);

    E_TutoProgress _targetProgress{};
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
    Routine WaitAndDestroy();

    Ref<Animator> _animator;
    Ref<SceneObject> _closed; // what agents keep away from
    FIELDS(OnBoardingLockArea, void, _animator, _closed)
    E_TutoProgress _targetProgress{};
    bool _isOpened = false;
};

} // namespace Vantrel
