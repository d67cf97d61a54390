#pragma once
#include "Engine/Canvas/Graphic.h"
#include "Engine/Rendering/ModelRenderer.h"
#include "Engine/Rendering/Sprites.h"
#include <functional>
#include <memory>
#include <optional>

namespace Quorvel {

ENUM(TimeType, Scale = 0, Unscale = 1, FixedScale = 2, FixedUnscale = 3, Real = 4)

// What a tween changes.
class ITweenJob {
public:
    virtual ~ITweenJob() = default;
    virtual bool IsInvalid() const = 0; // there is nothing left to change
    virtual void Set(float ratio) = 0;  // may leave 0 to 1
    virtual void SetStart() = 0;        // exactly
    virtual void SetEnd() = 0;
};

// Moves, turns, sizes or colours something over time, once (Tween...) or until it is stopped (Loop...):
//   TweenUtil::TweenPosition(card, slot, {false, 0.3});                                         to the slot, in 0.3 seconds
//   _shake = TweenUtil::LoopRotation(icon, {Vector3(0, 0, -2), Vector3(0, 0, 2)}, {true, 0.2});  there and back in 0.2 seconds
// Without a start it begins with what the target has now. Its first step, which sets the start, runs inside the call. The callback comes
// when the tween has ended by itself, also because its target is gone. A missing argument throws.
class TweenUtil {
    using SceneObject = Engine::SceneObject;
    using Vector3 = Engine::Vector3;
    using Quaternion = Engine::Quaternion;
    using Color = Engine::Color;

public:
    struct Token {
        int32_t Value = 0; // the job's key
        TimeType TypeTime = TimeType::Scale;
        double SecBegin = 0;

        bool IsValid() const; // it still runs
        bool Stop() const;    // right where it is, without its callback
    };

    // How the time runs: there and back or not, on which clock, from when, how long, along which curve.
    struct Params {
        bool isYoyo = false;
        TimeType timeType = TimeType::Scale;
        double secBegin = 0;
        double secDuration = 0;                        // of a loop: once round, back included
        std::function<float(float ratio)> timeModular; // none: evenly

        Params(bool isYoyo, double secDuration) : Params(TimeType::Scale) {
            this->isYoyo = isYoyo;
            this->secDuration = secDuration;
        }
        explicit Params(TimeType timeType) : Params(timeType, Now(timeType)) {}
        Params(TimeType timeType, double secBegin) : timeType(timeType), secBegin(secBegin) {}
        explicit Params(const Token& token, float secOffset = 0) : Params(token.TypeTime, Now(token.TypeTime) + secOffset) {}

        Params& SetBeginNow();
        Params& SetCurve(const Engine::Curve& curve); // from 0 to 1; the duration is set apart
    };
    static double Now(TimeType timeType);

    // An object, or a component's
    struct Target {
        Target(SceneObject* object) : object(object) {}
        Target(Engine::Component* component) : object(component ? component->GetObject() : nullptr) {}
        template<class T> Target(const Engine::Ref<T>& ref) : Target(ref.Get()) {}
        SceneObject* object;
    };

    // To a value, from one to another, or to where something is now
    struct Way {
        Way(const Vector3& end) : end(end) {}
        Way(const Vector3& start, const Vector3& end) : start(start), end(end) {}
        template<class T>
            requires std::is_convertible_v<T, Target>
        Way(const T& from) : end(PlaceOf(from)) {}
        std::optional<Vector3> start;
        Vector3 end;
    };
    // In degrees for each axis, which may turn more than once; or between two rotations
    struct Turn {
        Turn(const Vector3& end) : endAngles(end), end(Quaternion::Euler(end)) {}
        Turn(const Vector3& start, const Vector3& end) : Turn(end) { SetStart(start, Quaternion::Euler(start)); }
        Turn(const Quaternion& end) : endAngles(end.ToEuler()), end(end) {}
        Turn(const Quaternion& start, const Quaternion& end) : Turn(end) { SetStart(start.ToEuler(), start); }
        void SetStart(const Vector3& angles, const Quaternion& rotation) {
            startAngles = angles;
            start = rotation;
        }
        Vector3 startAngles, endAngles;
        std::optional<Quaternion> start;
        Quaternion end;
    };
    struct Tint {
        Tint(const Color& end) : end(end) {}
        Tint(const Color& start, const Color& end) : start(start), end(end) {}
        std::optional<Color> start;
        Color end;
    };
    using Done = std::function<void(int32_t key)>;
    using Job = std::shared_ptr<ITweenJob>;

    static Token TweenPosition(Target to, const Way& way, const Params& params, Done doneCallback = {});
    static Token LoopPosition(Target to, const Way& way, const Params& params);
    static Token TweenLocalPosition(Target to, const Way& way, const Params& params, Done doneCallback = {});
    static Token LoopLocalPosition(Target to, const Way& way, const Params& params);
    static Token TweenLookAt(Target to, const Way& point, const Params& params, Done doneCallback = {});
    static Token LoopLookAt(Target to, const Way& point, const Params& params);
    static Token TweenLocalLookAt(Target to, const Vector3& point, const Params& params, Done doneCallback = {}); // in the parent's space
    static Token LoopLocalLookAt(Target to, const Vector3& point, const Params& params);
    static Token TweenRotation(Target to, const Turn& turn, const Params& params, Done doneCallback = {});
    static Token LoopRotation(Target to, const Turn& turn, const Params& params);
    static Token TweenLocalRotation(Target to, const Turn& turn, const Params& params, Done doneCallback = {});
    static Token LoopLocalRotation(Target to, const Turn& turn, const Params& params);
    static Token TweenScale(Target to, const Way& way, const Params& params, Done doneCallback = {});
    static Token LoopScale(Target to, const Way& way, const Params& params);
    static Token TweenColor(Engine::Material* to, const Tint& tint, const Params& params, Done doneCallback = {});
    static Token LoopColor(Engine::Material* to, const Tint& tint, const Params& params);
    static Token TweenColor(Engine::SpriteRenderer* to, const Tint& tint, const Params& params, Done doneCallback = {});
    static Token LoopColor(Engine::SpriteRenderer* to, const Tint& tint, const Params& params);
    static Token TweenColor(Engine::Graphic* to, const Tint& tint, const Params& params, Done doneCallback = {});
    static Token LoopColor(Engine::Graphic* to, const Tint& tint, const Params& params);

    // Anything else, by a job or by a function that gets the ratio
    static Token TweenManual(Job job, const Params& params, Done doneCallback = {}) { return Start(false, job, params, doneCallback); }
    static Token LoopManual(Job job, const Params& params, Done doneCallback = {}) { return Start(true, job, params, doneCallback); }
    template<class T> static Token TweenManual(const T& to, const Params& params, std::function<void(const T& to, float ratio)> interpolate,
                                               Done doneCallback = {}) {
        return Start(false, Manual(to, std::move(interpolate)), params, doneCallback);
    }
    template<class T> static Token LoopManual(const T& to, const Params& params, std::function<void(const T& to, float ratio)> interpolate,
                                              Done doneCallback = {}) {
        return Start(true, Manual(to, std::move(interpolate)), params, doneCallback);
    }

private:
    static Token Start(bool isLoop, Job job, const Params& params, Done doneCallback);
    static Engine::Routine TweenJob(bool isLoop, Job job, Params params);
    static Vector3 PlaceOf(Target from);
    [[noreturn]] static void ThrowNull(const char* what);

    template<class T> class ManualJob : public ITweenJob {
    public:
        ManualJob(const T& to, std::function<void(const T&, float)> interpolate) : _to(to), _interpolate(std::move(interpolate)) {}
        bool IsInvalid() const override { return IsNull(_to); }
        void Set(float ratio) override { _interpolate(_to, ratio); }
        void SetStart() override { Set(0); }
        void SetEnd() override { Set(1); }
        static bool IsNull(const T& to) {
            if constexpr (requires { to.IsNone(); })
                return to.IsNone();
            else if constexpr (std::is_constructible_v<bool, T> && !std::is_arithmetic_v<T>)
                return !to;
            else
                return false;
        }

    private:
        T _to;
        std::function<void(const T&, float)> _interpolate;
    };
    template<class T> static Job Manual(const T& to, std::function<void(const T&, float)> interpolate) {
        if (ManualJob<T>::IsNull(to)) ThrowNull("to");
        if (!interpolate) ThrowNull("interpolate");
        return std::make_shared<ManualJob<T>>(to, std::move(interpolate));
    }
};

} // namespace Quorvel
