#pragma once
#include "Game/Battle/CharacterBase.h"
#include "Game/Battle/IPlayableCharacter.h"
#include "Game/Battle/PlayerStatCalculator.h"
#include "Game/Battle/Steps.h"
#include "Game/Common/RangeObjectFinder.h"
#include "Game/DivadaVadad/CargoPile.h"
#include "Game/DivadaVadad/IShortCutUsable.h"
#include <array>

namespace Vantrel {

template<class Key, class Host> class CharacterStateMachine;
class AutoHunt;
class ChestInArms;
class Enemy;
class FieldChest;
class HeroGear;
class HeroHud;
class InteractionPlace;
class Weapon;
struct EdibleItemParam;
struct WeaponStatus;
enum class E_AbilityType : int;
enum class E_EdibleItemType : int;
enum class E_StackableItemType : int;

// Where the flying weapons wait.
struct WeaponRing {
    float _orderProp_Spread = 1; // the share of a circle over which they stand
    float _orderProp_Radius = 1;
    float _orderProp_OffsetZ = 0; // of all of them, along his facing; below 0 behind him
    FIELDS(WeaponRing, void, _orderProp_Spread, _orderProp_Radius, _orderProp_OffsetZ)
};

// The hero: the one character that the player steers. There is one in the whole run of the game. What he carries, holds, hunts and shows
// over his head are parts of him, each with a matter and members of its own.
class Player : public CharacterBase, public IPlayableCharacter, public ISkillAimAble, public IShortCutUsable, public IFinder {
public:
    static constexpr const char* PATH_INSTANCE = "DivadaVadad/Character/Playable/Player";
    static constexpr const char* PATH_COSTUME_SKIN = "Costume/Skins";
    static constexpr float INIT_ATTACK_SPEED = 1.8f, MELEE_RANGE = 1.5f, REBIRTH_TIME = 2, AUTOMODE_ENTER_WAITTIME = 2;
    static constexpr float INTERVAL_RANGE_FIND_TIME = 0.1f;
    static constexpr double EDIBLE_ITEM_INTERVAL_SEC = 0.02;
    static constexpr int32_t DAGGER_DEFAULT_WEAPON_ID = 1001;
    static constexpr int MAX_ENEMY_COLLIDER_COUNT = 100, MAX_PLACE_COLLIDER_COUNT = 20;

    Player();
    ~Player() override;
    static Player* Instance();                       // the first access makes him
    static bool IsInit() { return bool(_instance); } // he is made; for those who must not make him
    static Player* LoadAndInstantiate() { return CreateStaticInstance(); }
    void Init(E_Camp camp); // once, when the world is there

    // ---- Stats, rebuilt whenever something that feeds them changes
    UnitStat* OriginStat() const override { return _originStat.get(); }
    void RecalculateOriginStat();
    int64_t GetFinalWeaponDps(int slotIndex) const; // the hero's damage per second as if that slot's weapon were his only one
    int64_t GetMaxCargo() const { return _playerStat.GetStatValue(EStat::Cargo); }
    static std::vector<StatModification> GetStatModifications();
    // What an ability gives at a level, for its screen; each ability belongs to one of the three.
    static int64_t GetPlayerStat_Long(int32_t playerLevel, E_AbilityType ability, int32_t abilityLevel);
    static float GetPlayerStat_Float(E_AbilityType ability, int32_t abilityLevel);
    static void GetPlayerStat_AtkSpd(int32_t abilityLevel, float& originAtkSpd, float& multiplier, float& finalAtkSpd);
    float GetAgentSpeed() const { return MoveSpeed() * BASE_MOVESPEED_RATE; }
    void UpdateAgentSpeedFromOriginStat_MoveSpeed();

    // ---- What he does
    E_UnitState CurrentStateKey() const;
    std::string CurrentStateKeyName() const override { return ToText(CurrentStateKey()); }
    bool IsIdleState() const { return CurrentStateKey() == E_UnitState::Idle; }
    bool IsAttackState() const { return CurrentStateKey() == E_UnitState::Attack; }
    bool IsAutoModeState() const {
        return CurrentStateKey() == E_UnitState::AutoMode_Idle || CurrentStateKey() == E_UnitState::AutoMode_Attack;
    }
    bool InInteraction() const { return !_interactionPlaceFinder.RangeObjects().empty(); } // he stands in a zone
    void ChangeState(E_UnitState key);
    void TerminateState() override;
    void DoTimingEvent(int timing) override;

    const AttackInfo* SelfAttackInfo() const override { return &_attackInfo; }
    E_CharacterHUDType HUDType() const override { return E_CharacterHUDType::Player; }
    void ResetAndAlive(const Vector3& lookVector) override;
    using CharacterBase::Damaged;
    int64_t Damaged(const Hit& hit) override;
    void Die(const AttackInfo* attacker) override;
    void FirstGameStartSetting();           // the very first steps in this world
    void EnterHome(SceneObject* homeChest); // puts down the cargo and is healed
    void ExitHome() { _isInBonfire = false; }
    bool IsAtHome() const { return _isInBonfire; }
    void EnterHomePortal();
    void ExitHomePortal();
    void ReturnHome(); // at once, with his cargo
    void ReturnToPortal();

    // ---- What he carries home
    bool TryAbsorbingStackableItem(E_StackableItemType type, int64_t amount); // false: there is no room
    int64_t GetNextEatDataTime(); // when the next thing may fly to him, in ticks since the start

    void EatItem(E_EdibleItemType type, const EdibleItemParam& param);
    bool IsCarryingChest() const; // in both arms: he does not fight meanwhile
    void PickUpChest(int32_t chestId, FieldChest* chest);
    void AcquireChest_HomePlace(); // the chest house takes it
    void LayOutChests();           // again: what he had not brought home when the game ended
    static void DropChest();

    // ---- What he wears and holds
    void ChangeSkin(int32_t costumeId, int32_t lastCostumeId);
    void EquipMainWeaponTask(const std::shared_ptr<WeaponStatus>& weapon);
    void UnEquipMainWeaponTask(const std::shared_ptr<WeaponStatus>& weapon);
    void SetVisible_Weapon(bool isVisible);
    float GetSubweaponIdleAnimRate(const Weapon* weapon) const;
    const WeaponRing& GetWeaponRing() const { return _weaponRing; }
    void UpdateWeaponAnchor_BackOrHand(); // on his back while he walks in peace
    void SetReach(float range);
    void UpdatePose();

    // ---- What floats over his head; buildings hide it while he stands before them.
    void ShowPlayerHud(float turnOffTime);
    bool Visible_HPBar() const;
    void SetVisible_HPBar(bool isVisible);
    bool Visible_LVText() const;
    void SetVisible_LVText(bool isVisible);
    void SetVisible_HUD(bool isVisible); // both

    // ---- In a fight he strikes by himself, whoever is nearest.
    void StartAttack() override { ChangeState(E_UnitState::Attack); }
    std::string BA_StartFX() const override;
    std::string BA_FireFX() const override;
    std::string BA_FireBullet() const override;
    std::string BA_FireSFX() const override;
    Bullet* CreateBullet(const Shot& shot) override;
    void ChangeState_ReservedInteraction(); // he works where he stands, if there is work and peace

    // ---- Steering
    bool EnableJoyStickControl() const { return !_thumbRest || InAirborne(); }
    Hold RestThumb() { return _thumbRest.Take(); } // it steers nobody for as long as this is held
    bool InJoyStickControl() const { return _inJoyStickControl; }
    void BeginControl() override;
    void UpdateMoveFactor(float radian, float factor) override;
    void FinishMoveFactor() override;
    void FinishControl() override;

    bool IsMoving() const override { return _isMoving; }
    void SetIsMoving(bool isMoving) override;
    void Move_Agent(const Vector3& destination) override;
    void ExecuteMove(const Vector3& finalDestination);
    void StopMove_Agent() override;

    // ---- Hunting by himself, some time after the thumb let go
    bool InAutoMode() const;
    bool IsAvailableAutoMode() const { return IsIdleState() || IsAttackState(); }
    Enemy* GetBattleTargetInAutoMode() const;
    void EnterAutoMode();
    void ExitAutoMode();
    Event<bool> _onChangeAutoMode;

    // ---- While a skill is aimed the world all but stands still, and he turns to where it will go.
    void BeginSkillAiming(const SkillAimingStatus& status) override;
    void UpdateSkillAiming(const SkillAimingStatus& status) override { LookVectorRadian(status.Radian); }
    void FinishSkillAiming(const SkillAimingStatus& status) override;
    void CancelSkillAiming() override;

    // ---- Jump pads, and who looks around from where he stands
    Vector3 CurPosition() const override { return GetObject()->Position(); }
    Component* CoroutineOwner() override { return this; }
    bool IsShortCutUsable() const override;
    Vector3 LookVector_Smooth() const override { return CharacterBase::LookVector_Smooth(); }
    void SetLookVector_Smooth(const Vector3& direction) override { CharacterBase::SetLookVector_Smooth(direction); }
    void ForceMove(const Vector3& position) override; // ends what a blow has begun
    Routine CO_ApproachingToShortCutStartPos(Vector3 startPos, float duration) override;
    void PrepareUsingShortCut(const Vector3& lookingPoint, int32_t playAnimHash) override;
    void FinishUsingShortCut() override;
    bool UsingShortCut = false;

    void Start() override;
    void Update() override;
    void LateUpdate() override;

protected:
    void OnRelease() override;
    void OnChangedTimeScale(float scale) override;
    void OnAlive() override;
    void OnDead() override;
    void _OnHealed(int64_t amount, bool isShowNumber) override;
    void _OnEnterBattle() override { ShowBattlePose(true); }
    void _OnExitBattle() override { ShowBattlePose(false); }
    void _OnStartMoving() override { UpdatePose(); }
    void _OnEndMoving() override { UpdatePose(); }

private:
    static Player* CreateStaticInstance();
    void OnInit();
    void Subscribe(bool isOn);
    void RecalculateForCostume(int32_t, int32_t) { RecalculateOriginStat(); }
    void ChangeAbilityLevelTask(E_AbilityType type, int32_t level);
    void CalculateFinalWeaponDamages();
    void ShowBattlePose(bool inBattle);
    void ChangeLevel(int32_t level);
    static void SendLevelUpReports();
    void RefreshWeaponFx();
    void RefreshBattleTarget();
    static Routine Co_CountFirstWeapon(int32_t weaponId);
    Routine Co_CloseEyes();
    Routine Co_PassPortal();
    void SpitOutAndClear_AllCargoItem();
    void ShowAtkRange();
    void HideAtkRange();
    void HPRegenHeal_Tick();
    void Rebirth();
    void ReturnTo(const Vector3& place);
    void OnStartFocus();
    void OnFinishFocus();
    bool IsControllable() const;
    void UpdateAutoHunt();

    static inline Ref<Player> _instance;
    Ref<CargoPile> _stackPlace; // on his back
    bool _isStacking = false;   // it is to be seen
    WeaponRing _weaponRing;
    float _detectionRadius = 0.01f; // how far off a camp may begin that he hunts by himself
    FIELDS(Player, CharacterBase, _stackPlace, _isStacking, _weaponRing, _detectionRadius)

    std::unique_ptr<PlayerUnitStat> _originStat;
    PlayerStatCalculator _playerStat;
    std::array<int64_t, 6> _weaponFinalDamages{};
    AttackInfo _attackInfo{"Player"};
    std::unique_ptr<CharacterStateMachine<E_UnitState, Player>> _stateMachine;
    const std::unique_ptr<AutoHunt> _hunt;
    const std::unique_ptr<ChestInArms> _chest;
    const std::unique_ptr<HeroGear> _gear;
    const std::unique_ptr<HeroHud> _hud;
    RangeObjectFinder<Enemy> _enemyFinder;
    RangeObjectFinder<InteractionPlace> _interactionPlaceFinder;
    Ref<Enemy> _rangeTargetEnemy; // the nearest within his reach
    int64_t _nextEdibleItemDateTime = 0;
    GameTimer _rebirthTimer, _hpRegenTimer;
    Steps _steps;
    Holders _thumbRest;
    Hold _focusRest, _focusProtection; // while the camera looks at something else
    Hold _flightProtection;            // in the air nobody dodges, and what he lost there would lie in the water
    bool _inJoyStickControl = false;
    bool _isInBonfire = false; // at home
};

} // namespace Vantrel
