/*
 * Moves, turns, scales and tints targets over time. Each public call builds a job that holds the
 * target, start, end and setter, and passes it to Start, which registers the TweenJob routine with
 * UpdateService and returns a token to check or stop it. Tween calls run once and take a callback;
 * Loop calls repeat until the target is gone or the token stops them. A start that is not given is
 * read from the target during the call, and a null target throws there.
 */
#include "Framework/Util/Animation/TweenUtil.h"
#include "Framework/Util/UpdateService.h"
#include <cmath>
#include <stdexcept>

namespace Quorvel {

using namespace Engine;

// ---- What is changed

// A value on the straight line between two, set by the target's own operation.
template<class T, class V> class ValueJob : public ITweenJob {
public:
    using Set_ = void (*)(T* to, const V& value);
    // The gap is worked out once, so each step is start + gap * ratio: from 2 to 10, a ratio of
    // 0.25 gives 2 + 8 * 0.25 = 4.
    ValueJob(T* to, const V& start, const V& end, Set_ set) : _to(to), _start(start), _end(end), _gap(end - start), _set(set) {}
    bool IsInvalid() const override { return !_to; }
    void Set(float ratio) override { _set(_to.Get(), _start + _gap * ratio); }
    void SetStart() override { _set(_to.Get(), _start); }
    void SetEnd() override { _set(_to.Get(), _end); }

private:
    Ref<T> _to;
    V _start, _end, _gap;
    Set_ _set;
};

// Steps through Euler angles, not along the shortest arc, so a gap of 720 degrees about one axis
// makes two full turns. The turn's start must be filled in beforehand, as the constructor
// dereferences it.
class RotationJob : public ITweenJob {
public:
    using Set_ = void (*)(SceneObject* to, const Quaternion& rotation);
    RotationJob(SceneObject* to, const TweenUtil::Turn& turn, Set_ set)
        : _to(to), _start(*turn.start), _end(turn.end), _gap(turn.endAngles - turn.startAngles), _set(set) {}
    bool IsInvalid() const override { return !_to; }
    void Set(float ratio) override { _set(_to.Get(), _start * Quaternion::Euler(_gap * ratio)); }
    void SetStart() override { _set(_to.Get(), _start); }
    // Sets the end rotation itself, not the start turned by the gap.
    void SetEnd() override { _set(_to.Get(), _end); }

private:
    Ref<SceneObject> _to;
    Quaternion _start, _end;
    Vector3 _gap; // in degrees
    Set_ _set;
};

void TweenUtil::ThrowNull(const char* what) { throw std::invalid_argument("TweenUtil : " + std::string(what) + " is null"); }
// Refuses a null as well as an object that no longer exists, since the callers go on to read its
// present value.
template<class T> static T* Require(T* to) {
    if (!to || !to->Exists()) throw std::invalid_argument("TweenUtil : to is null");
    return to;
}
Vector3 TweenUtil::PlaceOf(Target from) {
    if (!from.object || !from.object->Exists()) ThrowNull("form");
    return from.object->Position();
}

using Job = TweenUtil::Job;

// Callers name T and V themselves, because they cannot be deduced from a lambda passed as the
// setter. The present value counts only when the span has no start.
template<class T, class V, class Span> static Job MakeJob(T* to, const Span& span, const V& now, void (*set)(T*, const V&)) {
    return std::make_shared<ValueJob<T, V>>(to, span.start.value_or(now), span.end, set);
}
static Job Position(TweenUtil::Target to, const TweenUtil::Way& way) {
    SceneObject* object = Require(to.object);
    return MakeJob<SceneObject, Vector3>(object, way, object->Position(), [](SceneObject* o, const Vector3& v) { o->SetPosition(v); });
}
static Job LocalPosition(TweenUtil::Target to, const TweenUtil::Way& way) {
    SceneObject* object = Require(to.object);
    return MakeJob<SceneObject, Vector3>(object, way, object->LocalPosition(),
                                         [](SceneObject* o, const Vector3& v) { o->SetLocalPosition(v); });
}
static Job Size(TweenUtil::Target to, const TweenUtil::Way& way) {
    SceneObject* object = Require(to.object);
    return MakeJob<SceneObject, Vector3>(object, way, object->LocalScale(), [](SceneObject* o, const Vector3& v) { o->SetLocalScale(v); });
}
// The turn is a copy, so a missing start can be filled in without changing the caller's. Angles
// and rotation are set together: the job takes its gap from the one and its base from the other.
static Job Rotation(TweenUtil::Target to, TweenUtil::Turn turn) {
    SceneObject* object = Require(to.object);
    if (!turn.start) turn.SetStart(object->EulerAngles(), object->Rotation());
    return std::make_shared<RotationJob>(object, turn, [](SceneObject* o, const Quaternion& r) { o->SetRotation(r); });
}
static Job LocalRotation(TweenUtil::Target to, TweenUtil::Turn turn) {
    SceneObject* object = Require(to.object);
    if (!turn.start) turn.SetStart(object->LocalEulerAngles(), object->LocalRotation());
    return std::make_shared<RotationJob>(object, turn, [](SceneObject* o, const Quaternion& r) { o->SetLocalRotation(r); });
}
// Only the end of the way is used, and the direction is worked out once, so the target does not
// keep facing the point if it moves later.
static Job LookAt(TweenUtil::Target to, const TweenUtil::Way& point) {
    return Rotation(to, Quaternion::LookRotation(point.end - Require(to.object)->Position()));
}
// The point is compared with the local position, so it must be given in the parent's space.
static Job LocalLookAt(TweenUtil::Target to, const Vector3& point) {
    return LocalRotation(to, Quaternion::LookRotation(point - Require(to.object)->LocalPosition()));
}
static Job Colour(Material* to, const TweenUtil::Tint& tint) {
    return MakeJob<Material, Color>(Require(to), tint, to->Tint, [](Material* m, const Color& c) { m->Tint = c; });
}
static Job Colour(SpriteRenderer* to, const TweenUtil::Tint& tint) {
    return MakeJob<SpriteRenderer, Color>(Require(to), tint, to->Tint, [](SpriteRenderer* s, const Color& c) { s->Tint = c; });
}
static Job Colour(Graphic* to, const TweenUtil::Tint& tint) {
    return MakeJob<Graphic, Color>(Require(to), tint, to->GetColor(), [](Graphic* g, const Color& c) { g->SetColor(c); });
}

TweenUtil::Token TweenUtil::TweenPosition(Target to, const Way& way, const Params& params, Done done) {
    return Start(false, Position(to, way), params, done);
}
// A loop does not finish by its time, so there is no callback to pass on.
TweenUtil::Token TweenUtil::LoopPosition(Target to, const Way& way, const Params& params) {
    return Start(true, Position(to, way), params, {});
}
TweenUtil::Token TweenUtil::TweenLocalPosition(Target to, const Way& way, const Params& params, Done done) {
    return Start(false, LocalPosition(to, way), params, done);
}
TweenUtil::Token TweenUtil::LoopLocalPosition(Target to, const Way& way, const Params& params) {
    return Start(true, LocalPosition(to, way), params, {});
}
TweenUtil::Token TweenUtil::TweenLookAt(Target to, const Way& point, const Params& params, Done done) {
    return Start(false, LookAt(to, point), params, done);
}
TweenUtil::Token TweenUtil::LoopLookAt(Target to, const Way& point, const Params& params) {
    return Start(true, LookAt(to, point), params, {});
}
TweenUtil::Token TweenUtil::TweenLocalLookAt(Target to, const Vector3& point, const Params& params, Done done) {
    return Start(false, LocalLookAt(to, point), params, done);
}
TweenUtil::Token TweenUtil::LoopLocalLookAt(Target to, const Vector3& point, const Params& params) {
    return Start(true, LocalLookAt(to, point), params, {});
}
TweenUtil::Token TweenUtil::TweenRotation(Target to, const Turn& turn, const Params& params, Done done) {
    return Start(false, Rotation(to, turn), params, done);
}
TweenUtil::Token TweenUtil::LoopRotation(Target to, const Turn& turn, const Params& params) {
    return Start(true, Rotation(to, turn), params, {});
}
TweenUtil::Token TweenUtil::TweenLocalRotation(Target to, const Turn& turn, const Params& params, Done done) {
    return Start(false, LocalRotation(to, turn), params, done);
}
TweenUtil::Token TweenUtil::LoopLocalRotation(Target to, const Turn& turn, const Params& params) {
    return Start(true, LocalRotation(to, turn), params, {});
}
TweenUtil::Token TweenUtil::TweenScale(Target to, const Way& way, const Params& params, Done done) {
    return Start(false, Size(to, way), params, done);
}
TweenUtil::Token TweenUtil::LoopScale(Target to, const Way& way, const Params& params) { return Start(true, Size(to, way), params, {}); }
TweenUtil::Token TweenUtil::TweenColor(Material* to, const Tint& tint, const Params& params, Done done) {
    return Start(false, Colour(to, tint), params, done);
}
TweenUtil::Token TweenUtil::LoopColor(Material* to, const Tint& tint, const Params& params) {
    return Start(true, Colour(to, tint), params, {});
}
TweenUtil::Token TweenUtil::TweenColor(SpriteRenderer* to, const Tint& tint, const Params& params, Done done) {
    return Start(false, Colour(to, tint), params, done);
}
TweenUtil::Token TweenUtil::LoopColor(SpriteRenderer* to, const Tint& tint, const Params& params) {
    return Start(true, Colour(to, tint), params, {});
}
TweenUtil::Token TweenUtil::TweenColor(Graphic* to, const Tint& tint, const Params& params, Done done) {
    return Start(false, Colour(to, tint), params, done);
}
TweenUtil::Token TweenUtil::LoopColor(Graphic* to, const Tint& tint, const Params& params) {
    return Start(true, Colour(to, tint), params, {});
}

// ---- How the time runs

double TweenUtil::Now(TimeType timeType) {
    switch (timeType) {
    case TimeType::Scale:
    case TimeType::FixedScale: return Time::Now(); // one fixed step a frame, as long as the frame
    case TimeType::Unscale:
    case TimeType::FixedUnscale: return Time::UnscaledNow();
    case TimeType::Real: break;
    }
    return Time::RealNow();
}

bool TweenUtil::Token::IsValid() const { return UpdateService::ContainsJob(Value); }
bool TweenUtil::Token::Stop() const { return UpdateService::RemoveJob(Value); }

// Reads the clock that timeType names at this moment, so timeType must be set first; changing it
// later would subtract one clock's time from another's.
TweenUtil::Params& TweenUtil::Params::SetBeginNow() {
    secBegin = Now(timeType);
    return *this;
}
// The function keeps its own copy of the curve, so the caller's need not outlive the tween.
TweenUtil::Params& TweenUtil::Params::SetCurve(const Curve& curve) {
    timeModular = [curve](float ratio) { return curve.Evaluate(ratio); };
    return *this;
}

TweenUtil::Token TweenUtil::Start(bool isLoop, Job job, const Params& params, Done doneCallback) {
    if (!job) ThrowNull("job");
    return {UpdateService::AddJob(TweenJob(isLoop, std::move(job), params), std::move(doneCallback)), params.timeType, params.secBegin};
}

// The job and the params are taken by value because the routine goes on after Start has returned;
// references could dangle after the first wait.
Routine TweenUtil::TweenJob(bool isLoop, Job job, Params params) {
    double duration = params.secDuration, elapsed = 0; // the first step shows the start, however long ago that was
    while (!job->IsInvalid() && (isLoop || elapsed < duration)) {
        // A duration of 0 must not be divided by: a tween then skips the loop and goes straight to
        // its final value, while a loop stays at ratio 0. Otherwise a loop of 2 seconds at 5
        // elapsed gives 1 / 2 = 0.5.
        double ratio = duration == 0 ? 0 : isLoop ? std::fmod(elapsed, duration) / duration : elapsed / duration;
        // Folds there and back into one run: 0.25 becomes 0.5, 0.5 becomes 1, and 0.75 becomes 0.5
        // again. This comes before the curve, so the way back mirrors the way there.
        if (params.isYoyo) ratio = 1 - std::abs(2 * ratio - 1);
        job->Set(params.timeModular ? params.timeModular(float(ratio)) : float(ratio));
        co_await NextFrame();
        // Measured from secBegin, not summed frame by frame, so tweens with the same clock and
        // begin time stay in step.
        elapsed = Now(params.timeType) - params.secBegin;
    }
    // The target may have gone during the last wait, and then there is nothing left to set.
    if (job->IsInvalid()) co_return;
    // Lands on an exact value, whatever the last ratio or the curve gave; a yoyo finishes where it
    // began.
    if (params.isYoyo)
        job->SetStart();
    else
        job->SetEnd();
}

} // namespace Quorvel
