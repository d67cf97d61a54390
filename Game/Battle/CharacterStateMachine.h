#pragma once
#include "Engine/Text/Format.h"
#include "Framework/Util/SimpleFSM/SimpleStateMachine.h"
#include "Game/Battle/CharacterBase.h"

namespace Vantrel {

// A state of a character: it also hears when his animation has come to a moment that matters.
template<class Key> class CharacterSimpleState : public SimpleState<Key> {
public:
    void TimingEvent(int timing) { _TimingEvent(timing); }

protected:
    virtual void _TimingEvent(int /*timing*/) {}
};

// What a character does: his states are registered after Init, and get him as their parameter.
template<class Key> class CharacterStateMachine : public SimpleStateMachine<Key> {
    using Base = SimpleStateMachine<Key>;

public:
    using Base::Init;
    void Init(CharacterBase* hostUnit) {
        _hostUnit = hostUnit;
        Base::Init(std::make_shared<typename Base::StateSet>(), hostUnit, Host());
    }

    void RegisterState(Key key, std::shared_ptr<SimpleState<Key>> state) {
        auto& place = (*this->GetStateSet())[key];
        if (place)
            Log::Error(Format("등록된 State가 변경되었습니다. state({0}), change ({1}) > ({2})", ToText(key), ToText(place->StateKey()),
                              ToText(state->StateKey())));
        place = state;
        this->InitState(*state, Host());
    }

    void ChangeState(Key key, const Any& param = {}) override {
        const auto& states = this->GetStateSet();
        if (!states || !states->Find(key))
            return Log::Error(
                Format(states ? "(임시에러) [SimpleFSM.SimpleStateMachine.ChangeState] 변경할 상태를 찾을 수 없습니다. 변경할 "
                                "상태: {0}, HostUnit:{1}"
                              : "[SimpleFSM.SimpleStateMachine.ChangeState] _stateSet이 Null 입니다! 변경할 상태: {0}, HostUnit:{1}",
                       ToText(key), _hostUnit ? _hostUnit->Name() : ""));
        Base::ChangeState(key, param.IsNone() ? Host() : param);
    }

    virtual void DoTimingEvent(int timing) {
        if (auto* state = dynamic_cast<CharacterSimpleState<Key>*>(this->CurrentState())) return state->TimingEvent(timing);
        Log::Error(
            "[SimpleFSM.CharacterStateMachine.InteractionTimingAction] 현재 State 가 CharacterSimpleState가 아닙니다. (상속받지 않은 "
            "SimpleState를 사용하고 있는지 확인 필요)");
    }

private:
    Any Host() const { return _hostUnit.Get(); }
    Ref<CharacterBase> _hostUnit;
};

} // namespace Vantrel
