/*
 * Defines how the hero behaves in each state, with templates for states that differ only in clip
 * or bullet. Entering a state runs Begin; _Update then turns or moves him, events from the clip
 * reach _TimingEvent, and _Finish gives back what the state took, such as control, protection or
 * the right to attack. The two idle states look for a chance to strike, and the two attack states
 * carry it out. What is ready, who the target is and how far he reaches is asked of _host.
 */
#include "Game/Battle/PlayerStates.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Battle/CharacterHUD.h"
#include "Game/Battle/CharacterSkin.h"
#include "Game/Battle/CharacterStateMachine.h"
#include "Game/Battle/Enemy.h"
#include "Game/Battle/Player.h"
#include "Game/Common/SoundManager.h"
#include "Game/Skill/MonoSkillContainer.h"
#include "Game/Weapon/Arsenal.h"

namespace Vantrel {

namespace {

using enum E_UnitState;
constexpr Vector3 ToCamera{0, 0, -1};

// Ties a state to its key at compile time. _Start is final and drops the previous state and the
// argument, so a state here starts the same way wherever he comes from.
template<E_UnitState Key> class PlayerState : public CharacterSimpleState<E_UnitState, Player> {
public:
    E_UnitState StateKey() const override { return Key; }

protected:
    virtual void Begin() = 0;
    void LookAtTarget() {
        if (_host->IsRotateHeadToTarget()) _host->LookLookingTarget();
    }
    void Play(const char* animation) { _host->PlayAnim(animation, CharacterBase::ANIM_LAYER_STATE); }

    void _Start(E_UnitState, const Any&) final { Begin(); }
};

class PlayerState_Idle : public PlayerState<Idle> {
    void Begin() override { _host->PlayAnim_CrossFade_FixedTime("Idle", CharacterBase::ANIM_LAYER_STATE, 0.08f); }
    void _Update() override {
        // Until the Die state takes over, a dead hero may still be here and must not start
        // anything.
        if (!_host->IsAlive()) return;
        LookAtTarget();
        // A ready blow goes before auto mode, which is entered only when there is nothing to
        // strike with.
        if (_host->CheckBasicAttackAble() || _host->CheckSkillAttackAble())
            _host->StartAttack();
        else if (_host->InAutoMode())
            _host->EnterAutoMode();
    }
};

// A blow, with the skill or the weapon that is ready. Its animation ends it.
template<E_UnitState Key> class PlayerState_Blow : public PlayerState<Key> {
protected:
    // A ready skill goes before the basic attack. False means no blow was started, so no clip will
    // come to end the state and the caller must leave it at once.
    bool Strike() {
        Player& host = *this->_host;
        if (host.CheckSkillAttackAble())
            host.ActivatePassiveSkill();
        else if (host.CheckBasicAttackAble())
            host.ActivateBasicAttack();
        else {
            Log::Error("[Player.AttackState]] 공격 시점에 장전된 스킬이 없습니다!");
            return false;
        }
        return true;
    }
    void _TimingEvent(int timing) override {
        Player& host = *this->_host;
        host.SkillContainer()->DoTimingEvent(timing);
        // The skill container has had the event by now. This adds a bash only when the held weapon
        // names no bullet although he owns at least one weapon; if he owns none, nothing is added.
        bool hasPutItAway = host.BA_FireBullet().empty() && !Arsenal::OwnList().IsEmpty();
        if (hasPutItAway) host.CreateBullet({.key = "Morningstar_Bash_Vert"}); // with his fists
    }
    void _Finish(E_UnitState) override {
        // Head rotation is switched back on and the skill closed here rather than in the clip's
        // event, so it also happens when another state cuts the blow short.
        this->_host->SetEnableHeadRotation(true);
        this->_host->SkillContainer()->FinishSkill();
    }
};
class PlayerState_Attack : public PlayerState_Blow<Attack> {
    void Begin() override {
        if (!Strike()) _host->TerminateState();
    }
    void _Update() override { LookAtTarget(); }
};

// ---- Hunting by himself, from one to the next

class PlayerState_AutoMode_Idle : public PlayerState<AutoMode_Idle> {
    void Begin() override { Rest(); }
    // Used on entry and again when the target is lost, so both ways lead to the same stop: no
    // movement, no battle, idle clip.
    void Rest() {
        _host->StopMove_Agent();
        _host->ExitBattle();
        _host->PlayAnim_CrossFade_FixedTime("Idle", CharacterBase::ANIM_LAYER_STATE, 0.08f);
    }
    void _Update() override {
        if (!_host->IsAlive()) return;
        if (!_host->InAutoMode()) {
            _host->ChangeState(Idle);
            return _host->ExitBattle();
        }
        Enemy* target = _host->GetBattleTargetInAutoMode();
        if (!target) {
            // Only when there is something to stop. Resting on each update would start the fade
            // into the idle clip over and over.
            if (_host->InBattle() || _host->IsMoving()) Rest();
            return;
        }
        Vector3 way = target->GetObject()->Position() - _host->CurPosition();
        // Measured between the edges of the two bodies, not their centres. With centres 5 apart
        // and radii 0.5 and 1 the gap is 3.5. A battle range of 2 does not cover that, so he walks
        // 3.5 towards the target, to where the bodies would touch; a range of 4 lets him fight
        // from where he stands.
        float gap = way.Length() - (_host->ColRadius() + target->ColRadius());
        _host->SetLookingTarget(target->GetObject());
        if (_host->GetBattleRange() <= gap) return _host->ExecuteMove(_host->CurPosition() + way.Normalized() * gap);
        // Runs on each update within range. Leaving first makes the battle begin anew with the
        // enemy found just now, not go on with an earlier one.
        _host->ExitBattle();
        _host->EnterBattle(target);
        // Only a ready basic attack leads on from here. Strike then still prefers a skill if one
        // is ready too.
        if (_host->CheckBasicAttackAble()) _host->ChangeState(AutoMode_Attack);
    }
    void _Finish(E_UnitState next) override { // with a chest in his arms or in the portal he would run on the spot
        // Between the two auto states the movement goes on, so the flag stays. Under the joystick
        // it is left alone as well, since the player is steering.
        if (next != AutoMode_Attack && !_host->InJoyStickControl()) _host->SetIsMoving(false);
    }
};
class PlayerState_AutoMode_Attack : public PlayerState_Blow<AutoMode_Attack> {
    void Begin() override {
        _host->UpdateWeaponAnchor_BackOrHand();
        // Back to the auto idle state, which looks for a target again on its next update.
        if (!Strike()) _host->ChangeState(AutoMode_Idle);
    }
    void _Update() override {
        if (!_host->InAutoMode()) {
            _host->ChangeState(Idle);
            return _host->ExitBattle();
        }
        if (IBattleTarget* target = _host->BattleTarget()) {
            Vector3 place = target->Transform()->Position();
            // Here the radii are added to the range and compared with the distance between
            // centres: 0.5 + 1 + 2 gives 3.5. At 4 he follows the target while the blow goes on,
            // at 3.5 he stops, where AutoMode_Idle would still walk.
            float reach = _host->ColRadius() + target->ColRadius() + _host->GetBattleRange();
            Distance(place, _host->CurPosition()) > reach ? _host->ExecuteMove(place) : _host->StopMove_Agent();
        }
        LookAtTarget();
    }
    void _Finish(E_UnitState next) override {
        // This override replaces the one in PlayerState_Blow, so it must call it, or head rotation
        // and the skill would not be reset.
        PlayerState_Blow::_Finish(next);
        if (next != AutoMode_Idle && !_host->InJoyStickControl()) _host->SetIsMoving(false);
    }
};

class PlayerState_Die : public PlayerState<Die> {
    // No fade, so the fall starts at once. The state has no _Update and never asks to end, so
    // leaving it is up to the code outside.
    void Begin() override { _host->PlayAnim_CrossFade_FixedTime("Die", CharacterBase::ANIM_LAYER_STATE, 0); }
};

// An action during which the thumb rests.
template<E_UnitState Key> class PlayerState_Action : public PlayerState<Key> {
protected:
    void Begin() override {
        // Standing up keeps the way he faces; the other two turn him to the camera.
        if (Key != StandUp) this->_host->SetLookVector_Smooth(ToCamera);
        this->Play(Key == StandUp ? "StandUp" : Key == ItemGet ? "ItemGet" : "Landing");
        // The thumb rests as long as this Hold is kept. The state object outlives the action, so
        // _Finish has to empty it by hand.
        _rest = this->_host->RestThumb();
    }
    void _TimingEvent(int) override {
        if (Key == Landing) this->_host->CreateEffect("FX_HeroLanding");
    }
    void _Finish(E_UnitState) override { _rest = {}; }

private:
    Hold _rest;
};
using PlayerState_Landing = PlayerState_Action<Landing>;
using PlayerState_StandUp = PlayerState_Action<StandUp>;
using PlayerState_ItemGet = PlayerState_Action<ItemGet>;

// With a chest in his arms
class PlayerState_Carry : public PlayerState<Carry> {
    void Begin() override {
        _host->SetNotAttack(true);
        _host->SetVisible_Weapon(false);
        // The battle has to be ended here: while he carries a chest, RefreshBattleTarget clears
        // the target and returns before it reaches ExitBattle.
        _host->OnExitBattle();
        Play("Carry");
    }
    void _Finish(E_UnitState) override {
        _host->SetNotAttack(false);
        _host->SetVisible_Weapon(true);
    }
};

// Work at a place, until he leaves it.
template<E_UnitState Key> class PlayerState_Work : public PlayerState<Key> {
    // Takes nothing from the host but the clip, and so needs no _Finish.
    void Begin() override { this->Play(Key == HandCrafting ? "HandCrafting" : "Negotiating"); }
    void _Update() override { this->LookAtTarget(); }
};
using PlayerState_HandCrafting = PlayerState_Work<HandCrafting>;
using PlayerState_Negotiating = PlayerState_Work<Negotiating>;

// With a tool, whose blows the trees and rocks feel.
template<E_UnitState Key> class PlayerState_Harvest : public PlayerState<Key> {
    void Begin() override {
        // Hides the weapon on the skin while the tool is in use. _Finish shows it again by the
        // same path.
        this->_host->Skin()->SetWeaponVisible(false);
        this->Play(Key == AxeChopping ? "AxeChopping" : Key == PickPicking ? "PickPicking" : "Mowing");
    }
    void _Update() override { this->LookAtTarget(); }
    void _TimingEvent(int) override {
        Player& host = *this->_host;
        // The blow lands on the clip's event, not at its start. It begins 0.8 in front of him:
        // standing at (2, 0, 0) and looking along (0, 0, 1), he strikes from (2, 0, 0.8).
        host.CreateBullet({.key = Key == AxeChopping   ? "Harvest_Chop"
                                  : Key == PickPicking ? "Harvest_Pick"
                                                       : "Harvest_Mow",
                           .from = host.CurPosition() + static_cast<CharacterBase&>(host).LookVector_Smooth() * 0.8f});
    }
    void _Finish(E_UnitState) override { this->_host->Skin()->SetWeaponVisible(true); }
};

// The first call sets only the direction to turn to. The second applies it at once, so he does not
// swing round during the portal clip.
void LookToCamera(Player& hero) {
    hero.SetLookVector_Smooth(ToCamera);
    hero.Look_LookVector_Immediately();
}

class PlayerState_EnterHomePortal : public PlayerState<EnterHomePortal> {
    void Begin() override {
        // Must be reset, as the same object serves each entry.
        _portalExited = false;
        _host->ExitBattle();
        _rest = _host->RestThumb();
        _host->SetNotAttack(true);
        _protection = _host->Protect();
        LookToCamera(*_host);
        _host->CreateEffect("FX_ReturnPortal_Start");
        // The HUD stays away through the jump. PlayerState_ExitPortal shows it again when it
        // finishes.
        CharacterHUDManager::DeleteHUD(_host);
        Play("EnterPortal");
        SoundManager::PlaySfx(SoundData::PortalOpen);
    }
    void _TimingEvent(int) override {
        // Lets only the first event of an entry through, so a clip with several events does not
        // send him out of the portal twice.
        if (_portalExited) return;
        _portalExited = true;
        _host->ExitHomePortal();
    }
    void _Finish(E_UnitState) override {
        _rest = {};
        _host->SetNotAttack(false);
        _protection = {};
    }
    bool _portalExited = false;
    Hold _rest, _protection;
};

class PlayerState_ExitPortal : public PlayerState<ExitPortal> {
    void Begin() override {
        _protection = _host->Protect();
        LookToCamera(*_host);
        _host->CreateEffect("FX_ReturnPortal_End");
        Play("ExitPortal");
        _rest = _host->RestThumb();
        _host->SetNotAttack(true);
        _lookVectorFixTimes = 0;
    }
    void _Update() override { // the first steps after a jump through the world may still turn him
        // The counter is compared before it is raised, so 0, 1 and 2 pass: the first three updates
        // turn him back to the camera, and later ones leave him alone.
        if (_lookVectorFixTimes++ <= 2) LookToCamera(*_host);
    }
    void _Finish(E_UnitState) override {
        _host->SetNotAttack(false);
        _rest = {};
        _protection = {};
        _host->ShowPlayerHud(CharacterHUDManager::Always);
    }
    int _lookVectorFixTimes = 0;
    Hold _rest, _protection;
};

} // namespace

// One object per key is made here and used for each entry. Whatever a state keeps in its fields
// must therefore be set in Begin or emptied in _Finish, or it carries over into the next entry.
void RegisterPlayerStates(CharacterStateMachine<E_UnitState, Player>& machine) {
    machine.RegisterState(Idle, std::make_shared<PlayerState_Idle>());
    machine.RegisterState(Attack, std::make_shared<PlayerState_Attack>());
    machine.RegisterState(Die, std::make_shared<PlayerState_Die>());
    machine.RegisterState(Carry, std::make_shared<PlayerState_Carry>());
    machine.RegisterState(StandUp, std::make_shared<PlayerState_StandUp>());
    machine.RegisterState(ItemGet, std::make_shared<PlayerState_ItemGet>());
    machine.RegisterState(Landing, std::make_shared<PlayerState_Landing>());
    machine.RegisterState(EnterHomePortal, std::make_shared<PlayerState_EnterHomePortal>());
    machine.RegisterState(ExitPortal, std::make_shared<PlayerState_ExitPortal>());
    machine.RegisterState(HandCrafting, std::make_shared<PlayerState_HandCrafting>());
    machine.RegisterState(Negotiating, std::make_shared<PlayerState_Negotiating>());
    machine.RegisterState(AxeChopping, std::make_shared<PlayerState_Harvest<AxeChopping>>());
    machine.RegisterState(PickPicking, std::make_shared<PlayerState_Harvest<PickPicking>>());
    machine.RegisterState(Mowing, std::make_shared<PlayerState_Harvest<Mowing>>());
    machine.RegisterState(AutoMode_Idle, std::make_shared<PlayerState_AutoMode_Idle>());
    machine.RegisterState(AutoMode_Attack, std::make_shared<PlayerState_AutoMode_Attack>());
}

} // namespace Vantrel
