#include "Game/Battle/PlayerStates.h"
#include "Game/Battle/Player.h"
#include "Game/Common/SoundManager.h"

namespace Vantrel {

namespace {

using enum E_UnitState;
using State = CharacterSimpleState<E_UnitState>;
constexpr Vector3 ToCamera{0, 0, -1};

// Every state gets the hero when it begins.
template<E_UnitState Key> class PlayerState : public State {
public:
    E_UnitState StateKey() const override { return Key; }

protected:
    virtual void Begin() = 0;
    void Play(const char* animation) { _host->PlayAnim(animation, CharacterBase::ANIM_LAYER_STATE); }

    void _Start(E_UnitState, const Any& param) final {
        auto* unit = param.AsObject<CharacterBase>();
        _host = dynamic_cast<Player*>(unit);
        if (_host) return Begin();
        Log::Error(unit ? "StateChange 시 넘어온 인자가 CharacterBase type이 아닙니다!!!"
                        : "StateChange 시 대상 CharacterBase Param 이 넘어오지 않았습니다!!");
    }
    Ref<Player> _host;
};

class PlayerState_Idle : public PlayerState<Idle> {
    void Begin() override { _host->PlayAnim_CrossFade_FixedTime("Idle", CharacterBase::ANIM_LAYER_STATE, 0.08f); }
    void _Update() override {
        if (_host && _host->IsAlive() && _host->IsRotateHeadToTarget()) _host->LookLookingTarget();
    }
};

class PlayerState_Die : public PlayerState<Die> {
    void Begin() override { _host->PlayAnim_CrossFade_FixedTime("Die", CharacterBase::ANIM_LAYER_STATE, 0); }
};

// An action during which the thumb rests.
template<E_UnitState Key> class PlayerState_Action : public PlayerState<Key> {
protected:
    void Begin() override {
        if (Key != StandUp) this->_host->SetLookVector_Smooth(ToCamera);
        this->Play(Key == StandUp ? "StandUp" : Key == ItemGet ? "ItemGet" : "Landing");
        this->_host->SetEnableJoyStickControl(false);
    }
    void _Finish(E_UnitState) override {
        if (this->_host) this->_host->SetEnableJoyStickControl(true);
    }
};
using PlayerState_Landing = PlayerState_Action<Landing>;
using PlayerState_StandUp = PlayerState_Action<StandUp>;
using PlayerState_ItemGet = PlayerState_Action<ItemGet>;

// Work at a place, until he leaves it.
template<E_UnitState Key> class PlayerState_Work : public PlayerState<Key> {
    void Begin() override { this->Play(Key == HandCrafting ? "HandCrafting" : "Negotiating"); }
    void _Update() override {
        if (this->_host && this->_host->IsRotateHeadToTarget()) this->_host->LookLookingTarget();
    }
};
using PlayerState_HandCrafting = PlayerState_Work<HandCrafting>;
using PlayerState_Negotiating = PlayerState_Work<Negotiating>;

void LookToCamera(Player& hero) {
    hero.SetLookVector_Smooth(ToCamera);
    hero.Look_LookVector_Immediately();
}

class PlayerState_EnterHomePortal : public PlayerState<EnterHomePortal> {
    void Begin() override {
        _portalExited = false;
        _host->ExitBattle();
        _host->SetEnableJoyStickControl(false);
        _host->SetNotAttack(true);
        _host->SetInvincible(true);
        LookToCamera(*_host);
        Play("EnterPortal");
        SoundManager::PlaySfx(SoundData::PortalOpen);
    }
    void _TimingEvent(int) override {
        if (_portalExited) return;
        _portalExited = true;
        _host->ExitHomePortal();
    }
    void _Finish(E_UnitState nextKey) override {
        _host->SetEnableJoyStickControl(true);
        _host->SetNotAttack(false);
        if (nextKey != ExitPortal) _host->SetInvincible(false); // whatever got in between
    }
    bool _portalExited = false;
};

class PlayerState_ExitPortal : public PlayerState<ExitPortal> {
    void Begin() override {
        LookToCamera(*_host);
        Play("ExitPortal");
        _host->SetEnableJoyStickControl(false);
        _host->SetNotAttack(true);
        _lookVectorFixTimes = 0;
    }
    void _Update() override { // the first steps after a jump through the world may still turn him
        if (_lookVectorFixTimes++ <= 2) LookToCamera(*_host);
    }
    void _Finish(E_UnitState) override {
        _host->SetNotAttack(false);
        _host->SetEnableJoyStickControl(true);
        _host->SetInvincible(false);
    }
    int _lookVectorFixTimes = 0;
};

} // namespace

void RegisterPlayerStates(CharacterStateMachine<E_UnitState>& machine) {
    machine.RegisterState(Idle, std::make_shared<PlayerState_Idle>());
    machine.RegisterState(Die, std::make_shared<PlayerState_Die>());
    machine.RegisterState(StandUp, std::make_shared<PlayerState_StandUp>());
    machine.RegisterState(ItemGet, std::make_shared<PlayerState_ItemGet>());
    machine.RegisterState(Landing, std::make_shared<PlayerState_Landing>());
    machine.RegisterState(EnterHomePortal, std::make_shared<PlayerState_EnterHomePortal>());
    machine.RegisterState(ExitPortal, std::make_shared<PlayerState_ExitPortal>());
    machine.RegisterState(HandCrafting, std::make_shared<PlayerState_HandCrafting>());
    machine.RegisterState(Negotiating, std::make_shared<PlayerState_Negotiating>());
}

} // namespace Vantrel
