#pragma once
#include "Engine/Core/SceneObject.h"
#include "Framework/Util/BehaviourBase.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/Types/Names.h"

namespace Vantrel {

ENUM(FXType, None = -1, Built_Building = 1000)

// An effect that stands ready in the scene. It plays for its length on the engine's clock and then is free again.
class FXBase : public BehaviourBase {
public:
    virtual void Init();
    virtual void SetPositionChildRoot(const Vector3& localPosition);
    virtual void SetRotationChildRoot(const Quaternion& localRotation);
    virtual void Play();
    virtual void Stop();
    void Update() override;

    void SetPosition(const Vector3& position) { GetObject()->SetPosition(position); }
    void SetLocalScale(const Vector3& scale) { GetObject()->SetLocalScale(scale); }
    bool IsPlaying() const { return _isPlaying; }

private:
    bool _isInfinite = false;
    float _timeLength = 3;
    Ref<SceneObject> _owner, _childRoot;
    bool _isPlaying = false;
    double _lastUsedAt = 0;
    FIELDS(FXBase, void, _isInfinite, _timeLength, _childRoot)
};

// Copies of one effect, handed out in turn. Its object is named after the kind.
class FXList : public BehaviourBase {
public:
    void Init();
    FXBase* Get(); // none while all are playing

private:
    Ref<FXBase> _origin;
    int32_t _poolingCount = 12, _lastIndex = -1;
    std::vector<Ref<FXBase>> _list;
    FIELDS(FXList, void, _origin, _poolingCount)
};

// The scene's effects by kind.
class FXPool : public BehaviourBase {
public:
    static FXBase* Get(FXType key); // placed and played by the caller; none when none is free

    void OnCreate() override;
    void OnDestroy() override;

private:
    void Init();

    static inline Ref<FXPool> _instance;
    bool _autoInitOnAwake = true;
    std::vector<Ref<FXList>> _allList;
    OrderedMap<FXType, Ref<FXList>> _dict;
    FIELDS(FXPool, void, _autoInitOnAwake, _allList)
};

} // namespace Vantrel
