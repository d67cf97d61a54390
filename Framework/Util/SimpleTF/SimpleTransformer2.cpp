/*
 * Drives scene objects towards named markers: by a straight blend of position, rotation and scale,
 * along a bent path past a middle marker, or by shaking around a spot. A request for a marker is
 * checked first, with faults going to Fail, and then runs as a routine that waits between its
 * updates. Markers and curves are found through two maps that InitSet fills at the first need. The
 * routines take their arguments by value, since they run on after the call that started them has
 * returned.
 */
#include "Framework/Util/SimpleTF/SimpleTransformer2.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Math/Random.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/Extensions/Extensions.h"

namespace Quorvel {

using namespace Engine;

COMPONENT(SimpleTransformInfo)
COMPONENT(SimpleTransformer2)

void SimpleTransformer2::InitSet() {
    // Runs once, whether Start or a lookup comes first; a marker or curve put into the lists later
    // isn't found.
    if (std::exchange(_initedSet, true)) return;
    for (auto& info : _infos)
        if (info) _infoSet[info->Key] = info;
    // Holds pointers into _curves, so that vector must not grow or be reassigned afterwards. Of
    // two entries with the same key the later one wins, as with the markers above.
    for (const CurveInfo& info : _curves) _curveSet[info.Key] = &info.Curve;
}

SceneObject* SimpleTransformer2::GetTransform(const std::string& key) {
    InitSet();
    // An empty key finds nothing, even if a marker was left without a name.
    auto found = key.empty() ? _infoSet.end() : _infoSet.find(key);
    return found == _infoSet.end() || !found->second ? nullptr : found->second->GetObject();
}
Vector3 SimpleTransformer2::GetPosition(const std::string& key) {
    SceneObject* marker = GetTransform(key);
    return marker ? marker->Position() : Vector3();
}
Vector3 SimpleTransformer2::GetRotation(const std::string& key) {
    SceneObject* marker = GetTransform(key);
    return marker ? marker->EulerAngles() : Vector3();
}
Vector3 SimpleTransformer2::GetScale(const std::string& key) {
    SceneObject* marker = GetTransform(key);
    return marker ? marker->LocalScale() : Vector3();
}
const Curve* SimpleTransformer2::GetCurve(const std::string& key) {
    InitSet();
    auto found = _curveSet.find(key);
    return found == _curveSet.end() ? nullptr : found->second;
}

// Ends a refused request on the spot: the callback runs before the caller gets its empty handle
// back. The message brings the method's name and the bracket that closes the prefix.
RoutineHandle SimpleTransformer2::Fail(const std::string& message, const Callback& doneCallback) {
    Log::Error("[SimpleTransformer2." + message);
    if (doneCallback) doneCallback();
    return {};
}

// Tests in a fixed order, so the text names the first fault: the target, empty marker keys, an
// empty curve key, unknown markers and last an unknown curve. Callers need the empty result before
// they dereference GetCurve.
std::string SimpleTransformer2::FindFault(SceneObject* target, const std::vector<std::pair<const char*, std::string>>& markers,
                                          const std::string& curveKey) {
    if (!target || !target->Exists()) return "타겟을 찾을 수 없습니다.";
    for (auto& [name, key] : markers)
        if (key.empty()) return Format("{0} 정보의 키가 없습니다.", name);
    if (curveKey.empty()) return "커브 정보의 키가 없습니다.";
    for (auto& [name, key] : markers)
        if (!GetTransform(key)) return Format("{0} 정보를 찾을 수 없습니다. key: {1}", name, key);
    return GetCurve(curveKey) ? "" : "커브 정보를 찾을 수 없습니다. key: " + curveKey;
}

// ---- To a marker

void SimpleTransformer2::ChangeImmediate(SceneObject* target, int option, const std::string& endKey) {
    if (!target || !target->Exists())
        Fail("ChangeImmediate] 타겟을 찾을 수 없습니다.", {});
    else if (endKey.empty())
        Fail("ChangeImmediate] 변경할 정보의 키가 없습니다.", {});
    else if (SceneObject* end = GetTransform(endKey)) {
        // The options are bits, tested one by one: 5 is Position and Scale, so the rotation stays
        // as it is.
        if (option & Position) target->SetPosition(end->Position());
        if (option & Rotation) target->SetRotation(end->Rotation());
        if (option & Scale) target->SetLocalScale(end->LocalScale());
    } else
        Fail("ChangeImmediate] 해당 키의 정보를 찾을 수 없습니다. key: " + endKey, {});
}

RoutineHandle SimpleTransformer2::Change(SceneObject* target, int option, float duration, const std::string& endKey,
                                         const std::string& curveKey, Callback doneCallback, bool isClamped) {
    std::string fault = FindFault(target, {{"끝", endKey}}, curveKey);
    // The target is passed as its own beginning. Co_Change reads the starting pose just once, so
    // moving the target doesn't shift where it came from.
    return StartChange(fault, target, option, duration, target, endKey, curveKey, std::move(doneCallback), isClamped);
}
RoutineHandle SimpleTransformer2::Change(SceneObject* target, int option, float duration, const std::string& beginKey,
                                         const std::string& endKey, const std::string& curveKey, Callback doneCallback, bool isClamped) {
    std::string fault = FindFault(target, {{"시작", beginKey}, {"끝", endKey}}, curveKey);
    // An unknown beginKey gives null here, but then fault is set too, and StartChange returns
    // before using it.
    return StartChange(fault, target, option, duration, GetTransform(beginKey), endKey, curveKey, std::move(doneCallback), isClamped);
}

RoutineHandle SimpleTransformer2::StartChange(std::string fault, SceneObject* target, int option, float duration, SceneObject* begin,
                                              const std::string& endKey, const std::string& curveKey, Callback doneCallback,
                                              bool isClamped) {
    // An option with none of the three bits, such as 8, would run for the whole duration and move
    // nothing, so it counts as a fault.
    if (fault.empty() && !(option & (Position | Rotation | Scale))) fault = Format("해당 옵션을 실행할 수 없습니다. option: {0}", option);
    if (!fault.empty()) return Fail("Change] " + fault, doneCallback);
    return StartRoutine(
        Co_Change(target, option, duration, begin, GetTransform(endKey), *GetCurve(curveKey), std::move(doneCallback), isClamped));
}

Routine SimpleTransformer2::Co_Change(ObjectRef target, int option, float duration, ObjectRef begin, ObjectRef end, Curve curve,
                                      Callback doneCallback, bool isClamped) {
    const Vector3 position = begin->Position(), scale = begin->LocalScale();
    const Quaternion rotation = begin->Rotation();
    for (float timer = 0; target && end; timer += Time::DeltaTime()) {
        // With a duration of 0 this is true in the first round, so the division isn't reached. The
        // last round takes the marker's own pose, not the curve's value, so the target arrives
        // exactly even if the curve doesn't end at 1.
        bool isOver = timer >= duration;
        float p = isOver ? 1 : curve.Evaluate(timer / duration);
        // A curve may swing past 1: on the way from 0 to 10, a value of 1.2 gives 12, or 10 with
        // isClamped.
        if (isClamped) p = Clamp01(p);
        if (option & Position) target->SetPosition(isOver ? end->Position() : LerpUnclamped(position, end->Position(), p));
        if (option & Rotation) target->SetRotation(isOver ? end->Rotation() : LerpUnclamped(rotation, end->Rotation(), p));
        if (option & Scale) target->SetLocalScale(isOver ? end->LocalScale() : LerpUnclamped(scale, end->LocalScale(), p));
        if (isOver) break;
        co_await NextFrame();
    }
    // Also reached when the loop ends because the target or the end marker is gone.
    if (doneCallback) doneCallback();
}

// ---- Past a marker to another

Vector3 SimpleTransformer2::LerpBezier(const Vector3& start, const Vector3& middle, const Vector3& end, float t) {
    return CalcBezier(start, middle, end, t);
}

RoutineHandle SimpleTransformer2::ChangePositionBezier(SceneObject* target, EUpdateOption updateOption, float duration,
                                                       const std::string& middleKey, const std::string& endKey, const std::string& curveKey,
                                                       Callback doneCallback) {
    return ChangeRangePositionBezier(target, updateOption, duration, middleKey, {}, endKey, {}, curveKey, std::move(doneCallback));
}

RoutineHandle SimpleTransformer2::ChangeRangePositionBezier(SceneObject* target, EUpdateOption updateOption, float duration,
                                                            const std::string& middleKey, Vector3 middleRange, const std::string& endKey,
                                                            Vector3 endRange, const std::string& curveKey, Callback doneCallback) {
    if (std::string fault = FindFault(target, {{"중간", middleKey}, {"끝", endKey}}, curveKey); !fault.empty())
        return Fail("ChangeBezier] " + fault, doneCallback);
    // The range is the full width of a box around the marker: an x of 4 gives an offset between -2
    // and 2, and 0 gives none.
    auto anywhere = [](const Vector3& range) {
        return Vector3(Random::Range(-range.x / 2, range.x / 2), Random::Range(-range.y / 2, range.y / 2),
                       Random::Range(-range.z / 2, range.z / 2));
    };
    // Both points are settled here, once; unlike in Change, a marker that moves later doesn't
    // alter the path.
    return StartRoutine(Co_ChangePositionBezier(target, updateOption, duration, GetPosition(middleKey) + anywhere(middleRange),
                                                GetPosition(endKey) + anywhere(endRange), *GetCurve(curveKey), std::move(doneCallback)));
}

Routine SimpleTransformer2::Co_ChangePositionBezier(ObjectRef target, EUpdateOption updateOption, float duration, Vector3 middle,
                                                    Vector3 end, Curve curve, Callback doneCallback) {
    const Vector3 start = target->Position();
    // Time is added after each wait, from the clock that belongs to that kind of wait. A duration
    // of 0 skips the loop and goes straight to the end.
    for (float timer = 0; target && timer < duration;) {
        target->SetPosition(LerpBezier(start, middle, end, curve.Evaluate(timer / duration)));
        if (updateOption == EUpdateOption::FixedStep) {
            co_await NextFixedStep();
            timer += Time::FixedDeltaTime();
        } else {
            co_await NextFrame();
            timer += Time::DeltaTime();
        }
    }
    if (target) target->SetPosition(end);
    if (doneCallback) doneCallback();
}

// ---- Shaking

float SimpleTransformer2::CalcShakeToLargeRange(float range, float ratio, int count) {
    // 8 with a ratio of 0.5 and a count of 3 gives 1; a count of 0 leaves the range as it is.
    for (; count > 0; --count) range *= ratio;
    return range;
}

void SimpleTransformer2::Shake(SceneObject* target, float duration, int shakingCount, float maxRange, float rangeRatio, bool toSmall) {
    // A count of 0 is kept out here because Co_Shake divides by it.
    if (shakingCount && target && target->Exists()) StartRoutine(Co_Shake(target, duration, shakingCount, maxRange, rangeRatio, toSmall));
}

Routine SimpleTransformer2::Co_Shake(ObjectRef target, float duration, int shakingCount, float maxRange, float rangeRatio, bool toSmall) {
    if (shakingCount < 0) co_return;
    const float interval = duration / float(shakingCount);
    const Vector3 origin = target->Position();
    for (int i = 0; i <= shakingCount; ++i) { // the last one leads back
        // With a maxRange of 8, a ratio of 0.5 and 3 shakes, toSmall gives 8, 4, 2, and otherwise
        // it is 1, 2, 4. The fourth round doesn't use its range.
        float range = CalcShakeToLargeRange(maxRange, rangeRatio, toSmall ? i : shakingCount - i);
        const Vector3 begin = target->Position();
        Vector3 end = origin;
        // Turns an offset along x by a random angle around y, so the point keeps the height of
        // origin. It is measured from origin and not from the last point, or the shakes would
        // wander off.
        if (i < shakingCount) end += Quaternion::Euler(0, Random::Range(0.f, 360.f), 0) * Vector3(range, 0, 0);
        for (float timer = 0; timer < interval; timer += Time::DeltaTime()) {
            target->SetPosition(Lerp(begin, end, timer / interval));
            co_await NextFrame();
            // The target may have gone during the wait, so this comes before anything touches it
            // again.
            if (!target) co_return;
        }
        target->SetPosition(end);
    }
}

} // namespace Quorvel
