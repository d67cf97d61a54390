#pragma once
#include "Framework/Util/OrderedMap.h"
#include "Framework/Util/SimpleFSM/SimpleState.h"
#include <memory>

namespace Quorvel {

// States by the members of an enumeration, one of them current. Its owner calls Update every frame.
template<class Key> class SimpleStateMachine {
public:
    using Any = Engine::Any;
    using State = SimpleState<Key>;
    using StateSet = OrderedMap<Key, std::shared_ptr<State>>;

    virtual ~SimpleStateMachine() = default;
    bool IsInited() const { return _isInited; }
    virtual State* CurrentState() const { return _currentState.get(); }
    virtual Key CurrentStateKey() const { return _currentState ? _currentState->StateKey() : Key{}; } // 0 without a state

    // Works with this very map, and empties it in Release. No state is begun yet.
    virtual void Init(std::shared_ptr<StateSet> stateSet, Engine::Component* coroutineOwner, const Any& initParam = {}) {
        Release();
        if (!stateSet) {
            Engine::Log::Error("[SimpleFSM.SimpleStateMachine.Init] 사용할 상태가 하나도 없습니다.");
            return;
        }
        if (!coroutineOwner || !coroutineOwner->Exists()) {
            Engine::Log::Error("[SimpleFSM.SimpleStateMachine.Init] coroutineOwner 가 없습니다. 상태 내부에서 코루틴을 사용하지 못할 수 "
                               "있습니다.");
            return;
        }
        _stateSet = std::move(stateSet);
        _coroutineOwner = coroutineOwner;
        _isInited = true;
        for (auto& [key, state] : *_stateSet)
            if (state) InitState(*state, initParam);
    }

    virtual void Update() {
        if (auto state = _currentState) state->Update();
    }

    virtual void Release() { // without an end of the current state
        _isInited = false;
        _currentState = nullptr;
        _coroutineOwner = nullptr;
        auto states = std::exchange(_stateSet, nullptr);
        if (!states) return;
        for (auto& [key, state] : *states)
            if (state) state->Release();
        states->Clear();
    }

    virtual void ChangeState(Key key, const Any& param = {}) { // to the current one too: it ends and begins anew
        if (!_stateSet) {
            Engine::Log::Error("[SimpleFSM.SimpleStateMachine.ChangeState] 사용할 상태가 하나도 없습니다.");
            return;
        }
        auto* found = _stateSet->Find(key);
        if (!found || !*found) {
            Engine::Log::Error(std::string("[SimpleFSM.SimpleStateMachine.ChangeState] ") +
                               (found ? "변경할 상태가 정상이 아닙니다." : "변경할 상태를 찾을 수 없습니다.") +
                               " 변경할 상태: " + Engine::ToText(key));
            return;
        }
        std::shared_ptr<State> next = *found; // stays, also when it releases the machine
        Key prevKey = CurrentStateKey();
        if (auto current = _currentState) current->Finish(next->StateKey());
        _currentState = next;
        next->Start(prevKey, param);
    }

protected:
    void InitState(State& state, const Any& initParam) { // also for those that are added later
        state.Init(_coroutineOwner.Get(), [this](Key key, const Any& param) { ChangeState(key, param); }, initParam);
    }
    const std::shared_ptr<StateSet>& GetStateSet() const { return _stateSet; }

    Engine::Ref<Engine::Component> _coroutineOwner;

private:
    bool _isInited = false;
    std::shared_ptr<StateSet> _stateSet;
    std::shared_ptr<State> _currentState;
};

} // namespace Quorvel
