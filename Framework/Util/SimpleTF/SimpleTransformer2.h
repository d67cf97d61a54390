#pragma once
#include "Engine/Core/SceneObject.h"
#include "Framework/Util/BehaviourBase.h"
#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

namespace Quorvel {

// A marker for SimpleTransformer2: its object's place, rotation and size under a name.
class SimpleTransformInfo : public BehaviourBase {
public:
    std::string Key;
    FIELDS(SimpleTransformInfo, void, Key)
};

// Moves, turns and sizes things to markers along curves, both laid out in its template. Each request is a routine of its own; one that
// can't be fulfilled is an error line, and its callback comes at once. Several may drive one thing at once.
class SimpleTransformer2 : public BehaviourBase {
    using SceneObject = Engine::SceneObject;
    using Vector3 = Engine::Vector3;
    using Curve = Engine::Curve;
    using RoutineHandle = Engine::RoutineHandle;

public:
    enum EOption { Position = 1, Rotation = 2, Scale = 4 }; // to be combined
    enum class EUpdateOption { Frame = 0, FixedStep = 1 };
    using Callback = std::function<void()>;

    struct CurveInfo {
        std::string Key;
        Engine::Curve Curve;
        FIELDS(CurveInfo, void, Key, Curve)
    };

    void InitSet(); // the markers and curves by their names; done at the first need
    SceneObject* GetTransform(const std::string& key);
    Vector3 GetPosition(const std::string& key); // 0 for an unknown key, as for the two below
    Vector3 GetRotation(const std::string& key); // in degrees
    Vector3 GetScale(const std::string& key);
    const Curve* GetCurve(const std::string& key);

    void ChangeImmediate(SceneObject* target, int option, const std::string& endKey);
    // To a marker, which may move meanwhile; from where the target is, or from another marker.
    RoutineHandle Change(SceneObject* target, int option, float duration, const std::string& endKey, const std::string& curveKey,
                         Callback doneCallback = {}, bool isClamped = false);
    RoutineHandle Change(SceneObject* target, int option, float duration, const std::string& beginKey, const std::string& endKey,
                         const std::string& curveKey, Callback doneCallback = {}, bool isClamped = false);
    // Past one marker to another, where both are now; anywhere within the ranges around them.
    RoutineHandle ChangePositionBezier(SceneObject* target, EUpdateOption updateOption, float duration, const std::string& middleKey,
                                       const std::string& endKey, const std::string& curveKey, Callback doneCallback = {});
    RoutineHandle ChangeRangePositionBezier(SceneObject* target, EUpdateOption updateOption, float duration, const std::string& middleKey,
                                            Vector3 middleRange, const std::string& endKey, Vector3 endRange, const std::string& curveKey,
                                            Callback doneCallback = {});
    // To and fro on the ground, less and less (toSmall) or more and more, and back to where it was.
    void Shake(SceneObject* target, float duration, int shakingCount, float maxRange, float rangeRatio, bool toSmall);

    static float CalcShakeToLargeRange(float range, float ratio, int count);
    static Vector3 LerpBezier(const Vector3& start, const Vector3& middle, const Vector3& end, float t);

    void Start() override { InitSet(); }

private:
    using ObjectRef = Engine::Ref<SceneObject>;
    Engine::Routine Co_Change(ObjectRef target, int option, float duration, ObjectRef begin, ObjectRef end, Curve curve,
                              Callback doneCallback, bool isClamped);
    Engine::Routine Co_ChangePositionBezier(ObjectRef target, EUpdateOption updateOption, float duration, Vector3 middle, Vector3 end,
                                            Curve curve, Callback doneCallback);
    Engine::Routine Co_Shake(ObjectRef target, float duration, int shakingCount, float maxRange, float rangeRatio, bool toSmall);
    // Why a request can't be fulfilled: the first key that is missing or unknown; "" when it can. Markers by what messages call them.
    std::string FindFault(SceneObject* target, const std::vector<std::pair<const char*, std::string>>& markers,
                          const std::string& curveKey);
    RoutineHandle StartChange(std::string fault, SceneObject* target, int option, float duration, SceneObject* begin,
                              const std::string& endKey, const std::string& curveKey, Callback doneCallback, bool isClamped);
    static RoutineHandle Fail(const std::string& message, const Callback& doneCallback);

    std::vector<Engine::Ref<SimpleTransformInfo>> _infos;
    std::vector<CurveInfo> _curves;
    bool _initedSet = false;
    std::unordered_map<std::string, Engine::Ref<SimpleTransformInfo>> _infoSet;
    std::unordered_map<std::string, const Curve*> _curveSet;
    FIELDS(SimpleTransformer2, void, _infos, _curves)
};

} // namespace Quorvel
