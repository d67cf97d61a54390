/*
 * Lets the hero's extra weapons fight on their own and keeps them in formation around him. The
 * slot manager creates, places and destroys them as slots change, and renews their anchors in
 * LateUpdate. A weapon's Update walks through idle, going, attacking and returning, with a timer
 * and a start position that are reset at each change of state. Blows and skills run through the
 * skill container, for which the weapon supplies stats, bullets and effects. Init has to succeed
 * before a weapon acts, and Release has to come before it is destroyed.
 */
#include "Game/Battle/Weapon.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Rendering/ModelRenderer.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Resources/Template.h"
#include "Engine/Text/Format.h"
#include "Game/Ability/SpecialUpgradeManager.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/Player.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Common/ShadowManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Skill/BattleSkillManager.h"
#include "Game/Statics/WeaponData.h"
#include "Game/Types/SkillKeyType.h"
#include "Game/Weapon/Arsenal.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

COMPONENT(Weapon)

Weapon* Weapon::CreateWeapon(const std::string& model) {
    auto* origin = Resources::Load<Weapon>("Weapon/FlyingWeapon");
    if (!origin) return nullptr;
    Weapon* weapon = Copy(origin);
    Scene::Keep(weapon->GetObject());
    weapon->GetObject()->SetName(model);
    weapon->GetObject()->SetLocalScale(C_WEAPON_SIZE);
    weapon->GetComponent<ModelRenderer>()->SetModel(model);
    return weapon;
}

bool Weapon::Init(const std::shared_ptr<WeaponStatus>& status, Player* hostPlayer) {
    // The data row doubles as the mark of being initialised: a second call is refused here, and
    // while it is null Update does nothing.
    if (_data) return false;
    _data = WeaponData::Get(status->WeaponId);
    if (!_data) return false;
    _status = status;
    _hostPlayer = hostPlayer;
    _animator = GetComponent<Animator>();
    GetObject()->GetComponentInChildren<ShadowManager>()->Init(GetObject());
    _skillContainer = GetObject()->AddComponent<MonoSkillContainer>();
    _skillContainer->Init(this);
    _skillContainer->AddSkillBase(E_SkillKeyType(_data->SkillID_BA));
    // The passive skill is also registered globally, so Release has to take out the same one,
    // found again by the same key.
    BattleSkillManager::RegistPlayerPassiveSkill(_skillContainer->AddSkillBase(E_SkillKeyType(_data->SkillID_PSV)));
    SpecialUpgradeManager::OnChangeGrade.Add(this, &Weapon::RefreshSpecialUpgradeFx);
    RefreshSpecialUpgradeFx();
    ChangeState(E_WeaponState::Idle);
    return true;
}
void Weapon::Release() {
    SpecialUpgradeManager::OnChangeGrade.Remove(this, &Weapon::RefreshSpecialUpgradeFx);
    if (_data) BattleSkillManager::UnRegistPlayerPassiveSkill(_skillContainer->GetSkillBase(E_SkillKeyType(_data->SkillID_PSV)));
    // From here on IsAlive is false, so attack checks fail and CreateBullet and CreateEffect
    // return null, even if the object lives a little longer.
    _isReleased = true;
}

void Weapon::RefreshSpecialUpgradeFx() {
    if (_specialUpgradeFx) Destroy(_specialUpgradeFx.Get());
    _specialUpgradeFx = SpecialUpgradeManager::CreateSubWeaponFx(GetObject());
}

// ---- As who casts

bool Weapon::IsAlive() const { return _hostPlayer && _hostPlayer->IsAlive() && !_isReleased; }
// Builds the stat anew from the hero's at each call, then puts in the damage of the weapon's slot
// and its own attack speed and splash count. The result points to one shared member that the next
// call overwrites, so whoever needs it for longer has to copy it.
UnitStat* Weapon::OriginStat() const {
    if (!_hostPlayer) {
        Log::Error("[Weapon.OriginStat] hostPlayer 가 Null 입니다.");
        return &_stat;
    }
    _stat = PlayerUnitStat(*_hostPlayer->OriginStat());
    _stat.SetDPS(_hostPlayer->GetFinalWeaponDps(WeaponSlots::GetEquipSlotIndex(_status->UniqueId)));
    _stat.SetOriginAtkSpd(_data->AtkSpeed);
    _stat.SetSplashAtkCount(_data->SplashAtkCount);
    return &_stat;
}
std::string Weapon::BA_StartFX() const { return _data->StartFX; }
std::string Weapon::BA_FireFX() const { return _data->FireFX; }
std::string Weapon::BA_FireBullet() const { return _data->FireBullet; }
std::string Weapon::BA_FireSFX() const { return _data->FireSFX; }
bool Weapon::RecalculateNextAttackIsCritical() { return _hostPlayer && _hostPlayer->RecalculateNextAttackIsCritical(); }

// Start and direction fall back to the weapon's own when the shot leaves them open. The hero is
// passed as the owner, and the bullet gets its own copy of the stat, so later changes to the
// shared one don't reach a shot in flight. Null once the hero is dead or the weapon released.
Bullet* Weapon::CreateBullet(const Shot& shot) {
    if (!IsAlive()) return nullptr;
    Shot own = shot;
    own.from = shot.from.value_or(GetObject()->Position());
    own.look = shot.look.value_or(LookVector());
    Bullet* bullet = BattleManager::CreateBullet(own, _hostPlayer.Get(), std::make_shared<PlayerUnitStat>(*OriginStat()));
    if (bullet) bullet->HitFx_Override = _data->HitFX;
    return bullet;
}
Effect* Weapon::CreateEffect(const std::string& key, const std::optional<Vector3>& startPosOverride,
                             const std::optional<Vector3>& lookVectorOverride) {
    if (!IsAlive()) return nullptr;
    return BattleManager::CreateEffect(key, startPosOverride.value_or(GetObject()->Position()), lookVectorOverride.value_or(LookVector()));
}
void Weapon::OnEnterSkill(int32_t, IBattleTarget*) {
    bool isSkill = _skillContainer->CurPreparedPassiveSkill();
    if (isSkill) _skillContainer->ActivateBasicAttack(_targetEnemy.Get()); // the skill takes the place of a blow
    // The hero's attack speed quickens a plain blow; a skill plays at its normal pace.
    _animator->SetFloat("AttackSpeed", isSkill ? 1 : _hostPlayer->OriginStat()->AtkSpdMult());
    _animator->Play(isSkill ? "Skill" : "Attack");
}

// ---- Out and back

bool Weapon::CheckAttackAble(const BattleSkillBase* skill) {
    // Also picks the target: once the early tests pass, _targetEnemy is replaced, even by null
    // when nobody is in range. The range is measured from the hero, not from the weapon, so a
    // weapon away from him doesn't reach further.
    if (!IsAlive() || !skill || !skill->TimeOver()) return false;
    _targetEnemy = BattleManager::GetNearestEnemy_NotPickSameEnemy(_hostPlayer->CurPosition(), _hostPlayer.Get(), _data->AtkRange);
    return bool(_targetEnemy);
}
bool Weapon::CheckSkillAttackAble() {
    // The global cooldown is asked first; while it runs, the present target is left as it is.
    return BattleSkillManager::GlobalCoolTimeReady() && CheckAttackAble(_skillContainer->CurPreparedPassiveSkill());
}

// Fly reads both the timer and the start position, so they have to be reset together. Setting the
// state directly would make the next flight begin from an old place or part of the way through.
void Weapon::ChangeState(E_WeaponState state) {
    _state = state;
    _stateTimer = 0;
    _startPos = GetObject()->Position();
}
void Weapon::Update() {
    if (!_data) return;
    // Weapons of other move types stay near the hero: for them going and returning end at the next
    // Update, and while attacking they keep moving to their anchor.
    bool flies = _data->MoveType_Enum == E_WeaponMoveType::MoveAndAttack;
    _stateTimer += TimeManager::DeltaTime();
    switch (_state) {
    case E_WeaponState::Idle:
        TurnTo(_anchorQuaternion);
        if (CheckAttackAble(_skillContainer->CurPreparedBasicAttackSkill())) GoAttack();
        break;
    case E_WeaponState::GoingAttack:
        if (!flies || Fly(_attackPos)) Attack();
        break;
    case E_WeaponState::Attacking:
        if (_targetEnemy) TurnTo(TowardsTarget());
        if (!flies) MoveWithHostMoveSpeed(_anchorPos, 1);
        // Normally the attack clip ends the state through OnClipEvent. Should that event not come,
        // this limit of 4 brings the weapon back.
        if (_stateTimer > C_ForceQuitTime) AttackFinished();
        break;
    case E_WeaponState::Returning:
        if (!flies || Fly(_anchorPos)) ChangeState(E_WeaponState::Idle);
        break;
    default: break;
    }
}
void Weapon::GoAttack() {
    ChangeState(E_WeaponState::GoingAttack);
    // The goal is fixed at the start, so an enemy who walks on is not followed. From (0, 0, 0) to
    // an enemy at (0, 0, 10) the way is (0, 0, 1) and the goal (0, 0.36, 9.5). ChangeState has to
    // come first, as it sets _startPos.
    Vector3 target = _targetEnemy->GetObject()->Position(), way = (target - _startPos).Normalized();
    _attackPos = target + Vector3(-0.5f * way.x, 0.36f, -0.5f * way.z); // a little short of it
    GetObject()->SetRotation(TowardsTarget());
    _animator->Play("Ready");
}
void Weapon::Attack() {
    ChangeState(E_WeaponState::Attacking);
    // The check may choose a new target, so the target is read again for the call that follows.
    if (CheckSkillAttackAble())
        _skillContainer->ActivatePassiveSkill(_targetEnemy.Get());
    else
        _skillContainer->ActivateBasicAttack(_targetEnemy.Get());
}
void Weapon::AttackFinished() {
    // Both the clip event and the time limit lead here; whichever comes second finds another state
    // and changes nothing.
    if (_state != E_WeaponState::Attacking) return;
    _skillContainer->FinishSkill();
    ChangeState(E_WeaponState::Returning);
    // Forced because the state is Returning by now, and an unforced call would skip a weapon that
    // isn't idle.
    SyncIdleAnimRate(true);
    GetObject()->SetRotation(_anchorQuaternion);
    _targetEnemy = nullptr;
}
void Weapon::OnClipEvent(const ClipEvent& event) {
    // The second name is tried only if the first call gives false.
    event.Call("SendTimingActionEvent", this, &Weapon::SendTimingActionEvent) ||
        event.Call("AttackFinished", this, &Weapon::AttackFinished);
}

// Arrival is judged by time, not by distance. The curve may go beyond 0 and 1, which the unclamped
// lerp lets through as a swing back or past the goal. On the way home the goal is the current
// anchor, so the path bends after a moving hero.
bool Weapon::Fly(const Vector3& goal) {
    const SO_ConfigData* config = SO_ConfigData::Instance();
    float way = config->Weapon_AttackMoveCurve.Evaluate(_stateTimer / config->Weapon_AttackMoveDuration);
    GetObject()->SetPosition(LerpUnclamped(_startPos, goal, way));
    return _stateTimer >= config->Weapon_AttackMoveDuration;
}
Quaternion Weapon::TowardsTarget() const {
    Vector3 way = _targetEnemy ? (_targetEnemy->GetObject()->Position() - GetObject()->Position()).Flat() : Vector3();
    // With no target, or one straight above or below, there is no direction to look in, and the
    // present rotation is kept.
    return way.IsZero() ? GetObject()->Rotation() : Quaternion::LookRotation(way);
}
void Weapon::TurnTo(const Quaternion& turn) {
    // Turns by a share of what is left: a frame of 0.02 covers a fifth of it. The clamp keeps a
    // frame longer than 0.1 from turning too far.
    GetObject()->SetRotation(Slerp(GetObject()->Rotation(), turn, Clamp01(10 * TimeManager::DeltaTime())));
}
void Weapon::MoveWithHostMoveSpeed(const Vector3& destination, float speedMult) {
    // A hero speed of 5 with a factor of 0.3 and a frame of 0.02 gives a step of 0.03; MoveTowards
    // stops at the destination instead of passing it.
    GetObject()->SetPosition(
        MoveTowards(GetObject()->Position(), destination, _hostPlayer->MoveSpeed() * speedMult * TimeManager::DeltaTime()));
}
void Weapon::MoveAndRotationAnchorImmediately() {
    GetObject()->SetPosition(_anchorPos);
    GetObject()->SetRotation(_anchorQuaternion);
}
void Weapon::SyncIdleAnimRate(bool isForced) {
    if (isForced || IsIdle()) _animator->Play("Idle", Animator::AllLayers, _hostPlayer->GetSubweaponIdleAnimRate(this));
}

// ---- Their places

void SubWeaponBackSlotManager::Init(Player* hostPlayer) {
    _hostPlayer = hostPlayer;
    // What is already equipped gets its models here; the events cover later changes.
    for (auto& [slot, uniqueId] : WeaponSlots::EquipWeaponList()) EquipWeapon(slot, Arsenal::GetWeaponStatus(uniqueId));
    WeaponSlots::OnEquipSubWeapon.Add(this, &SubWeaponBackSlotManager::EquipWeapon);
    WeaponSlots::OnUnequipSubWeapon.Add(this, &SubWeaponBackSlotManager::UnequipWeapon);
}
void SubWeaponBackSlotManager::Release() {
    WeaponSlots::OnEquipSubWeapon.Remove(this, &SubWeaponBackSlotManager::EquipWeapon);
    WeaponSlots::OnUnequipSubWeapon.Remove(this, &SubWeaponBackSlotManager::UnequipWeapon);
}

void SubWeaponBackSlotManager::EquipWeapon(int32_t slot, const std::shared_ptr<WeaponStatus>& status) {
    // Slot 0 gets no flying model.
    if (slot == 0 || !status) return;
    UnequipWeapon(slot, status);
    const WeaponData* row = WeaponData::Get(status->WeaponId);
    Weapon* weapon = row ? Weapon::CreateWeapon(row->Prefab) : nullptr;
    if (!weapon || !weapon->Init(status, _hostPlayer.Get())) return;
    _equipModelList[slot] = weapon;
    // Another weapon changes the spacing of all, so the anchors are computed first. The new one is
    // then put straight onto its anchor, and the idle animations restart because their offsets
    // depend on the count.
    UpdateWeaponsAnchorPos();
    weapon->MoveAndRotationAnchorImmediately();
    SyncIdleAnimRate_AllWeapons();
}
void SubWeaponBackSlotManager::UnequipWeapon(int32_t slot, const std::shared_ptr<WeaponStatus>&) {
    Weapon* weapon = _equipModelList.Get(slot).Get();
    if (!weapon) return;
    // Release comes first because it takes the weapon off the upgrade event and unregisters its
    // passive skill, for which it still needs its skill container.
    weapon->Release();
    Destroy(weapon->GetObject());
    _equipModelList.Remove(slot);
}

void SubWeaponBackSlotManager::UpdateWeaponsAnchorPos() {
    const WeaponRing& ring = _hostPlayer->GetWeaponRing();
    // The weapons are spread evenly about the point behind the hero, at 180 degrees. Three weapons
    // with a spread of 0.5 give a step of 60 and a first angle of 120, so they stand at 120, 180
    // and 240.
    float count = float(_equipModelList.Count()), step = ring._orderProp_Spread * 360 / count, angle = 180 - (count - 1) / 2 * step;
    Vector3 forward = _hostPlayer->GetObject()->Forward();
    Vector3 center = _hostPlayer->CurPosition() + Vector3::Up * Weapon::WEAPON_HEIGHT + forward * ring._orderProp_OffsetZ;
    for (auto& [slot, weapon] : _equipModelList) {
        weapon->SetAnchor(center + Quaternion::Euler(0, angle, 0) * forward * ring._orderProp_Radius, Quaternion::LookRotation(forward));
        angle += step;
    }
}
void SubWeaponBackSlotManager::LateUpdate() {
    // A shared phase from 0 to 1 that wraps round after 0.75, so a weapon that joins later can
    // fall in with the others.
    _idleAnimRate = std::fmod(_idleAnimRate + TimeManager::DeltaTime() / C_IDLEANIM_DURATION, 1.f);
    UpdateWeaponsAnchorPos();
    for (auto& [slot, weapon] : _equipModelList)
        if (weapon->IsIdle()) weapon->MoveWithHostMoveSpeed(weapon->AnchorPos(), 0.3f);
}
void SubWeaponBackSlotManager::ResetWeaponPosImmediately() {
    UpdateWeaponsAnchorPos();
    for (auto& [slot, weapon] : _equipModelList) weapon->MoveAndRotationAnchorImmediately();
}

void SubWeaponBackSlotManager::SyncIdleAnimRate_AllWeapons() {
    for (auto& [slot, weapon] : _equipModelList) weapon->SyncIdleAnimRate();
}
float SubWeaponBackSlotManager::GetSubweaponIdleAnimRate(const Weapon* weapon) const {
    // The slot shifts the shared phase: with three weapons, slot 1 adds 0.2, and a phase of 0.9
    // becomes 1.1, wrapped to 0.1. The absolute value is needed as a slot number can exceed the
    // count.
    for (auto& [slot, each] : _equipModelList)
        if (each == weapon)
            return std::fmod(std::abs(float(_equipModelList.Count()) - float(slot)) * C_IDLEANIM_INTERVAL + _idleAnimRate, 1.f);
    const std::string line = "[SubWeaponBackSlotManager.GetCurIdleAnimRate] 장착되지 않은 서브무기의 CurAnimRate를 찾으려 합니다. ";
    Log::Error(line +
               (_equipModelList.Count() == 0 ? "(서브무기가 하나도 장착되지 않은 상태임)" : Format(": weaponID={0}", weapon->Data()->id)));
    return 0;
}

} // namespace Vantrel
