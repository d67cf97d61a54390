/*
 * Places the tracker on a sphere around its target and turns it to look inward. Tracking runs in
 * LateUpdate and approaches the orbit point at a limited speed, while TrackingImmediately jumps
 * there and ends a running glide. When ChangeTarget glides, the tracker itself jumps and a routine
 * brings _childRoot back to local zero, so two transforms share the motion.
 */
#include "Game/Common/Tracker.h"
#include "Engine/Math/Mathf.h"
#include <utility>

namespace Vantrel {

COMPONENT(Tracker)

void Tracker::SetElevation(float value) { _elevation = Clamp(value - 90.f * std::floor(value / 90.f), 0.f, 90.f); }
void Tracker::SetRadius(float value) { _radius = std::max(value, 0.f); }

// Gives the place without _finishOffset, which callers add, and needs a target. With azimuth 0,
// elevation 60 and radius 15, the camera point lies 7.5 above the look point and about 13 behind
// it along negative z.
Tracker::TrackingInfo Tracker::CalculateTrackingInfo() const {
    float theta = (90.f - _elevation) * Deg2Rad, phi = (_azimuth - 90.f) * Deg2Rad;
    Vector3 look = _target->Position() + _beginOffset;
    Vector3 direction{std::cos(theta) * std::cos(phi), std::sin(theta), std::cos(theta) * std::sin(phi)};
    return {look, look + direction * _radius};
}
void Tracker::Turn() { GetObject()->SetLocalEulerAngles({90.f - _elevation, -_azimuth, 0}); }

void Tracker::Tracking() {
    if (!_target) return;
    Turn();
    Vector3 place = GetObject()->Position() - _finishOffset;
    place = MoveTowards(place, CalculateTrackingInfo().cameraPoint, Time::DeltaTime() * _moveSpeed);
    GetObject()->SetPosition(place + _finishOffset);
}

void Tracker::TrackingImmediately() {
    if (!_target) return;
    Turn();
    FinishChangeLerp();
    GetObject()->SetPosition(CalculateTrackingInfo().cameraPoint + _finishOffset);
}

void Tracker::ChangeTarget(SceneObject* target, float duration, std::function<void()> doneCallback) {
    if (_target != target) {
        _target = target;
        if (_useChangeLerp) {
            _changeLerp.Stop();
            _changeLerp = StartRoutine(Co_ChangeLerp(duration, std::move(doneCallback)));
            return;
        }
    }
    if (doneCallback) doneCallback();
}

// The tracker itself jumps to its new orbit; the cameras below it start from where they were and glide there.
Routine Tracker::Co_ChangeLerp(float duration, std::function<void()> doneCallback) {
    _changeLerpDoneCallback = std::move(doneCallback);
    // The world place is kept across the jump and put back, so the local position read next is
    // exactly the distance left to glide.
    Vector3 place = _childRoot->Position();
    TrackingImmediately();
    _childRoot->SetPosition(place);
    Vector3 start = _childRoot->LocalPosition();
    for (float elapsed = 0; elapsed < duration;) {
        co_await NextFrame();
        elapsed += Time::DeltaTime();
        // Scales the starting distance down: from (4, 0, 0), a curve value of 0.25 leaves (3, 0,
        // 0). The clamp keeps a curve that leaves 0 to 1 from overshooting.
        _childRoot->SetLocalPosition(start * (1.f - Clamp01(_changeCurve.Evaluate(elapsed / duration))));
    }
    FinishChangeLerp();
}

void Tracker::FinishChangeLerp() {
    _changeLerp.Stop();
    _changeLerp = {};
    _childRoot->SetLocalPosition({});
    // The callback is taken out of its field before it runs, so a further call to FinishChangeLerp
    // does not run it again.
    if (auto done = std::exchange(_changeLerpDoneCallback, nullptr)) done();
}

} // namespace Vantrel
