#pragma once
#include "Engine/Core/SceneObject.h"
#include "Engine/Math/Curve.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/Names.h"
#include <functional>

namespace Vantrel {

// Carries the cameras on a sphere around its target: follows it at a limited speed, and glides when the target changes.
class Tracker : public BehaviourBase {
public:
    static constexpr int UpdateOrder = -100; // before all that shows something over the world, where the camera sees it

    SceneObject* Target() const { return _target.Get(); }
    const Curve& FocusCurve() const { return _changeCurve; }

    float Azimuth() const { return _azimuth; }
    void SetAzimuth(float value) { _azimuth = value; }
    float Elevation() const { return _elevation; } // degrees from the vertical, 0 to 90
    void SetElevation(float value);
    float Radius() const { return _radius; }
    void SetRadius(float value);
    const Vector3& BeginOffset() const { return _beginOffset; } // from the target to the point looked at
    void SetBeginOffset(const Vector3& value) { _beginOffset = value; }
    const Vector3& FinishOffset() const { return _finishOffset; } // added to the camera's place
    void SetFinishOffset(const Vector3& value) { _finishOffset = value; }
    float MoveSpeed() const { return _moveSpeed; }
    void SetMoveSpeed(float value) { _moveSpeed = value; }

    void ChangeTarget(SceneObject* target, float duration, std::function<void()> doneCallback = nullptr);
    void TrackingImmediately();
    void Tracking();
    void FinishChangeLerp();

    struct TrackingInfo {
        Vector3 lookPoint, cameraPoint;
    };
    TrackingInfo CalculateTrackingInfo() const;

    void LateUpdate() override { Tracking(); }

private:
    Routine Co_ChangeLerp(float duration, std::function<void()> doneCallback);
    void Turn();

    Ref<SceneObject> _target, _childRoot;
    float _azimuth = 0, _elevation = 60, _radius = 15, _moveSpeed = 3.5f;
    Vector3 _beginOffset, _finishOffset;
    bool _useChangeLerp = true;
    Curve _changeCurve;
    RoutineHandle _changeLerp;
    std::function<void()> _changeLerpDoneCallback;

    FIELDS(Tracker, void, _target, Needed(_childRoot), _azimuth, _elevation, _radius, _moveSpeed, _beginOffset, _finishOffset,
           _useChangeLerp, _changeCurve)
};

} // namespace Vantrel
