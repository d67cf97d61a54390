#pragma once
#include "Engine/Animation/Animator.h"
#include "Framework/Util/BehaviourBase.h"
#include "Framework/Util/OrderedMap.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/SaveData/WeaponStatus.h"
#include "Game/Skill/MonoSkillContainer.h"

namespace Quorvel::Statics {
struct WeaponData;
}
namespace Vantrel {

class Player;

ENUM(E_WeaponState, None = 0, Idle = 1, GoingAttack = 2, Attacking = 3, Returning = 4)

// A weapon that flies beside the hero: it waits in its place behind him, goes for whoever is near, strikes with its own skills, and comes
// back. What it fires counts as the hero's.
class Weapon : public BehaviourBase, public ISkillActor, public IClipListener {
public:
    static constexpr float C_WEAPON_SIZE = 1.1f, WEAPON_HEIGHT = 1.2f, C_ForceQuitTime = 4;

    static Weapon* CreateWeapon(const std::string& model);
    bool Init(const std::shared_ptr<WeaponStatus>& status, Player* hostPlayer); // once
    void Release();

    const WeaponData* Data() const { return _data; }
    E_WeaponState CurrentStateKey() const { return _state; }
    bool IsIdle() const { return _state == E_WeaponState::Idle; }
    void SetAnchor(const Vector3& place, const Quaternion& turn) { _anchorPos = place, _anchorQuaternion = turn; }
    const Vector3& AnchorPos() const { return _anchorPos; }
    void MoveAndRotationAnchorImmediately();
    void MoveWithHostMoveSpeed(const Vector3& destination, float speedMult);
    void SyncIdleAnimRate(bool isForced = false); // out of step with the others; only while it waits, unless forced
    void RefreshSpecialUpgradeFx();               // the aura of the hero's grade

    // ---- As who casts its skills
    bool IsAlive() const override;
    UnitStat* OriginStat() const override;
    Vector3 LookVector_Smooth() const override { return GetObject()->Forward(); }
    Vector3 LookVector() const override { return GetObject()->Forward(); }
    float ColRadius() const override { return 0; }
    std::string ActorName() const override { return Name(); }
    SceneObject* Transform() const override { return GetObject(); }
    IBattleTarget* BattleTarget() const override { return _targetEnemy.Get(); }
    std::string BA_StartFX() const override;
    std::string BA_FireFX() const override;
    std::string BA_FireBullet() const override;
    std::string BA_FireSFX() const override;
    bool RecalculateNextAttackIsCritical() override;
    bool RecalculateNextAttackIsDoubleAttack() override { return false; }
    bool RecalculateNextAttackIsTripleAttack() override { return false; }
    Bullet* CreateBullet(const Shot& shot) override;
    Effect* CreateEffect(const std::string& key, const std::optional<Vector3>& startPosOverride = {},
                         const std::optional<Vector3>& lookVectorOverride = {}) override;
    void OnEnterSkill(int32_t animHash, IBattleTarget* target) override;
    void Look_LookVector_Immediately() override {}
    SceneObject* GetFxAttachTransform() const override { return GetObject(); }

    void Update() override;
    void OnClipEvent(const ClipEvent& event) override;

private:
    bool CheckAttackAble(const BattleSkillBase* skill);
    bool CheckSkillAttackAble();
    void ChangeState(E_WeaponState state);
    void GoAttack();
    void Attack();
    void AttackFinished();
    bool Fly(const Vector3& goal); // true when it is there
    void TurnTo(const Quaternion& turn);
    Quaternion TowardsTarget() const;
    void SendTimingActionEvent(int timing) { _skillContainer->DoTimingEvent(timing); }

    const WeaponData* _data = nullptr;
    std::shared_ptr<WeaponStatus> _status;
    Ref<Player> _hostPlayer;
    Ref<CharacterBase> _targetEnemy;
    Ref<Animator> _animator;
    Ref<MonoSkillContainer> _skillContainer;
    Ref<SceneObject> _specialUpgradeFx;
    mutable PlayerUnitStat _stat; // as of now: the hero's, with the strength of its slot
    E_WeaponState _state = E_WeaponState::None;
    Vector3 _anchorPos, _attackPos, _startPos;
    Quaternion _anchorQuaternion;
    float _stateTimer = 0;
    bool _isReleased = false;
};

// The weapons that fly beside the hero, one for each slot but the first: on an arc around him, bobbing out of step.
class SubWeaponBackSlotManager {
public:
    static constexpr float C_IDLEANIM_DURATION = 0.75f, C_IDLEANIM_INTERVAL = 0.1f;

    void Init(Player* hostPlayer);
    void Release();
    void LateUpdate(); // after the hero has moved
    void ResetWeaponPosImmediately();
    float GetSubweaponIdleAnimRate(const Weapon* weapon) const;

private:
    void EquipWeapon(int32_t slot, const std::shared_ptr<WeaponStatus>& weapon);
    void UnequipWeapon(int32_t slot, const std::shared_ptr<WeaponStatus>&);
    void UpdateWeaponsAnchorPos();
    void SyncIdleAnimRate_AllWeapons();

    Ref<Player> _hostPlayer;
    OrderedMap<int32_t, Ref<Weapon>> _equipModelList; // by slot
    float _idleAnimRate = 0;
};

} // namespace Vantrel
