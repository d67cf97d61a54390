#pragma once
#include "Engine/Text/Format.h"
#include "Framework/Util/SimpleFSM/SimpleStateMachine.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// A state of a character: it knows him, and hears when his animation has come to a moment that matters.
template<class Key, class Host> class CharacterSimpleState : public SimpleState<Key> {
public:
    void SetHost(Host* host) { _host = host; }
    void TimingEvent(int timing) { _TimingEvent(timing); }

protected:
    virtual void _TimingEvent(int /*timing*/) {}

    Host* _host = nullptr; // from the registration on; he outlives his states
};

// What a character does: his states are registered after Init. Who asks for one without a parameter hands on the character.
template<class Key, class Host> class CharacterStateMachine : public SimpleStateMachine<Key> {
    using Base = SimpleStateMachine<Key>;
    using typename Base::Any;
    using State = CharacterSimpleState<Key, Host>;
    using Base::Init;

public:
    void Init(Host* host) {
        _host = host;
        Base::Init(std::make_shared<typename Base::StateSet>(), host);
    }

    void RegisterState(Key key, std::shared_ptr<State> state) {
        auto& place = (*this->GetStateSet())[key];
        if (place)
            Log::Error(Format("등록된 State가 변경되었습니다. state({0}), change ({1}) > ({2})", ToText(key), ToText(place->StateKey()),
                              ToText(state->StateKey())));
        place = state;
        state->SetHost(_host);
        this->InitState(*state, _host);
    }

    void ChangeState(Key key, const Any& param = {}) override {
        const auto& states = this->GetStateSet();
        if (!states || !states->Find(key))
            return Log::Error(
                Format(states ? "(임시에러) [SimpleFSM.SimpleStateMachine.ChangeState] 변경할 상태를 찾을 수 없습니다. 변경할 "
                                "상태: {0}, HostUnit:{1}"
                              : "[SimpleFSM.SimpleStateMachine.ChangeState] _stateSet이 Null 입니다! 변경할 상태: {0}, HostUnit:{1}",
                       ToText(key), _host ? _host->Name() : ""));
        Base::ChangeState(key, param.IsNone() ? Any(_host) : param);
    }

    virtual void DoTimingEvent(int timing) {
        if (auto* state = static_cast<State*>(this->CurrentState())) return state->TimingEvent(timing); // no others are registered
        Log::Error(
            "[SimpleFSM.CharacterStateMachine.InteractionTimingAction] 현재 State 가 CharacterSimpleState가 아닙니다. (상속받지 않은 "
            "SimpleState를 사용하고 있는지 확인 필요)");
    }

private:
    Host* _host = nullptr;
};

} // namespace Vantrel
