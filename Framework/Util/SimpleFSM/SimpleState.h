#pragma once
#include "Engine/Core/Any.h"
#include "Engine/Core/Component.h"
#include "Engine/Core/Log.h"
#include <functional>

namespace Quorvel {

// One state of a machine: what is done when it begins, in every frame, and when it ends. `_Release` runs before the first `_Init` too.
template<class Key> class SimpleState {
public:
    using Any = Engine::Any;
    using OnChangeState = std::function<void(Key key, const Any& param)>;

    virtual ~SimpleState() = default;
    virtual Key StateKey() const = 0;

    void Init(Engine::Component* coroutineOwner, OnChangeState onChangeState, const Any& initParam) {
        Release();
        _coroutineOwner = coroutineOwner;
        _onChangeState = std::move(onChangeState);
        _Init(initParam);
    }
    void Release() {
        _coroutineOwner = nullptr;
        _onChangeState = nullptr;
        _Release();
    }
    void Start(Key prevKey, const Any& param) { _Start(prevKey, param); }
    void Finish(Key nextKey) { _Finish(nextKey); }
    void Update() { _Update(); }

protected:
    SimpleState() = default;

    virtual void _Init(const Any& /*initParam*/) {}
    virtual void _Release() {}
    virtual void _Start(Key /*prevKey*/, const Any& /*param*/) {}
    virtual void _Finish(Key /*nextKey*/) {}
    virtual void _Update() {}

    void ChangeState(Key key, const Any& param = {}) {
        if (auto change = _onChangeState) change(key, param); // a copy: the change may release this state
    }

    // Routines run on the machine's owner.
    Engine::RoutineHandle StartCoroutine(Engine::Routine routine) {
        if (_coroutineOwner) return _coroutineOwner->StartRoutine(std::move(routine));
        Engine::Log::Error("[SimpleFSM.SimpleState.StartCoroutine] 코루틴을 사용할 수 있는 상태가 아닙니다.");
        return {};
    }
    void SwapCoroutine(Engine::RoutineHandle& slot, Engine::Routine routine) { // stops what is in it; no routine empties it
        if (!_coroutineOwner) {
            Engine::Log::Error("[SimpleFSM.SimpleState.SwapCoroutine] 코루틴을 사용할 수 있는 상태가 아닙니다.");
            return;
        }
        slot.Stop();
        slot = {};
        if (routine) slot = _coroutineOwner->StartRoutine(std::move(routine));
    }
    void StopCoroutine(const Engine::RoutineHandle& routine) { routine.Stop(); }
    void ReleaseCoroutine(Engine::RoutineHandle& slot) {
        slot.Stop();
        slot = {};
    }

    Engine::Ref<Engine::Component> _coroutineOwner;

private:
    OnChangeState _onChangeState;
};

} // namespace Quorvel
