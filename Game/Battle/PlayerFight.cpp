#include "Engine/Core/Time.h"
#include "Engine/Rendering/ModelRenderer.h"
#include "Engine/Text/Format.h"
#include "Framework/Core/App.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Ability/SpecialUpgradeManager.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/CharacterBasicCompos.h"
#include "Game/Battle/CharacterHUD.h"
#include "Game/Battle/CharacterSkin.h"
#include "Game/Battle/DmgFontManager.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Battle/Player.h"
#include "Game/Battle/Weapon.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/SoundManager.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/DivadaVadad/ChestSpawner.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Skill/BattleSkillManager.h"
#include "Game/Skill/MonoSkillContainer.h"
#include "Game/Statics/CostumeData.h"
#include "Game/Statics/LevelData.h"
#include "Game/Statics/SkillData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"

namespace Vantrel {

// ---- His weapon

static void TakeAway(Ref<SceneObject>& weapon) {
    if (weapon) Destroy(weapon.Get());
    weapon = nullptr;
}

void Player::EquipMainWeaponTask(const OwnedWeapon& weapon) {
    const WeaponData* row = weapon ? WeaponManager::GetEquipingMainWeaponData() : nullptr;
    if (!row || !_skin) return;
    UpdateAtkRange(row);
    TakeAway(_mainWeapon);
    TakeAway(_mainWeapon_AltHand);
    _mainWeapon = CharacterSkin::PutInHand(row->Prefab, _skin->GetMainWeaponParent(_inBattle));
    _mainWeapon_AltHand = CharacterSkin::PutInHand(row->Prefab_AltHand, _skin->GetMainWeaponAltParent(_inBattle));
    RefreshWeaponFx();
    AddSkills(row->SkillID_BA, row->SkillID_PSV);
    UpdatePose();
    TerminateState();
}
void Player::UnEquipMainWeaponTask(const OwnedWeapon& weapon) {
    UpdateAtkRange(nullptr);
    if (_mainWeapon) {
        if (const WeaponData* row = weapon ? DataBase::Get<WeaponData>(weapon->WeaponId) : nullptr)
            RemoveSkills(row->SkillID_BA, row->SkillID_PSV);
        if (const CostumeData* costume = CostumeData::Get(CostumeManager::EquipingCostumeID())) AddSkills(costume->SkillID_BA, 0);
    }
    TakeAway(_mainWeapon);
    TakeAway(_mainWeapon_AltHand);
    UpdatePose();
    TerminateState();
}

void Player::RefreshWeaponFx() { // of his grade
    for (Ref<SceneObject>& fx : _weaponFx) TakeAway(fx);
    if (_mainWeapon) _weaponFx[0] = SpecialUpgradeManager::CreateMainWeaponFx(_mainWeapon.Get());
    if (_mainWeapon_AltHand) _weaponFx[1] = SpecialUpgradeManager::CreateMainWeaponFx(_mainWeapon_AltHand.Get());
}

void Player::AddSkills(int32_t basicAttack, int32_t passive) {
    SkillContainer()->AddSkillBase(E_SkillKeyType(basicAttack));
    if (BattleSkillBase* skill = SkillContainer()->AddSkillBase(E_SkillKeyType(passive)))
        BattleSkillManager::RegistPlayerPassiveSkill(skill);
}
void Player::RemoveSkills(int32_t basicAttack, int32_t passive) {
    BattleSkillManager::UnRegistPlayerPassiveSkill(SkillContainer()->GetSkillBase(E_SkillKeyType(passive)));
    SkillContainer()->RemoveSkillBase(E_SkillKeyType(basicAttack));
    SkillContainer()->RemoveSkillBase(E_SkillKeyType(passive));
}

void Player::UpdateAtkRange(const WeaponData* weapon) {
    float range = MELEE_RANGE;
    if (weapon)
        range = weapon->AtkRange;
    else if (const CostumeData* costume = CostumeData::Get(CostumeManager::EquipingCostumeID()))
        if (const SkillData* skill = DataBase::Get<SkillData>(costume->SkillID_BA)) range = skill->SkillRange;
    _basicCompos->SetAtkRange(range);
    _enemyFinder.Range = range;
}

float Player::GetSubweaponIdleAnimRate(const Weapon* weapon) const { return _weaponSlotManager->GetSubweaponIdleAnimRate(weapon); }
void Player::SetVisible_Weapon(bool isVisible) {
    for (SceneObject* weapon : {_mainWeapon.Get(), _mainWeapon_AltHand.Get()})
        if (weapon) weapon->SetActive(isVisible);
}
void Player::UpdateWeaponAnchor_BackOrHand() {
    if (!_skin || !_skin->IsHaveBackBone()) return;
    bool isOnBack = IsCarryingChest() || (_isMoving && (CurrentStateKey() == E_UnitState::AutoMode_Idle || (!_inBattle && IsIdleState())));
    auto move = [](SceneObject* weapon, SceneObject* place) {
        if (!weapon || !place || weapon->Parent() == place) return;
        weapon->SetParent(place);
        weapon->ResetLocal();
    };
    move(_mainWeapon.Get(), _skin->GetMainWeaponParent(!isOnBack));
    move(_mainWeapon_AltHand.Get(), _skin->GetMainWeaponAltParent(!isOnBack));
    const WeaponData* row = WeaponManager::GetEquipingMainWeaponData();
    if (isOnBack && _mainWeapon && row && (row->Category_Enum == E_WeaponCategory::CrossBow || row->Category_Enum == E_WeaponCategory::Gun))
        _mainWeapon->SetLocalRotation(Quaternion::Euler(-90, 0, 90));
}

// ---- His looks

void Player::ChangeSkin(int32_t costumeId, int32_t lastCostumeId) {
    const CostumeData* costume = CostumeData::Get(costumeId);
    if (!costume) return;
    std::string path = Format("{0}/{1}", PATH_COSTUME_SKIN, costume->Prefab);
    SceneObject* origin = Resources::LoadTemplate(path);
    if (!origin) return Log::Error("[Player.ChangeSkin] 찾으려는 스킨이 없습니다! : Path=" + path);
    OwnedWeapon weapon = WeaponManager::GetEquipingMainWeaponStatus();
    UnEquipMainWeaponTask(weapon);
    if (const CostumeData* last = lastCostumeId == -1 ? nullptr : CostumeData::Get(lastCostumeId))
        RemoveSkills(last->SkillID_BA, last->SkillID_PSV);
    auto* skin = ObjectUtil::Instantiate<CharacterSkin>(origin, GetObject());
    if (_skin) _skin->UnRegisterSpecialUpgrade();
    if (_carryingChest_EdibleItem) _carryingChest_EdibleItem->HoldIn(skin->TF_Carry()); // before his old arms are gone
    ObjectUtil::SafeDestroy(_skin.Get());
    _skin = skin;
    skin->Init(this);
    skin->RegisterSpecialUpgrade();
    if (_basicCompos) _basicCompos->SetShadowHostTransform(skin->TF_Center());
    AddSkills(costume->SkillID_BA, costume->SkillID_PSV);
    EquipMainWeaponTask(weapon);
    ShowBattlePose(_inBattle);
    if (CurrentStateKey() == E_UnitState::EnterHomePortal) ExitHomePortal(); // the old skin's clip would have ended it
}

void Player::ChangeLevel(int32_t level) {
    _coLevelUp.Stop();
    _levelUpRest = CameraManager::Wait();
    _coLevelUp = StartRoutine(Co_LevelUp(level));
    RecalculateOriginStat();
    HealFullHp();
    SendLevelUpReports();
}
Routine Player::Co_LevelUp(int32_t level) {
    if (!_levelUpFx) _levelUpFx = ParticleSystem::AddTo(GetObject(), "Fx_Level_Up");
    _levelUpFx->Play();
    CharacterHUDManager::ShowLVText(this, level, -1);
    CharacterHUDManager::ShowPlayerLevelUpFX(this);
    SoundManager::PlaySfx("LevelUp", 0.35f);
    co_await Until([this] { return !_levelUpFx->IsPlaying() || CharacterHUDManager::FinishPlayerLevelUp(this); });
    const LevelUpRewardData::Datas* rewards = nullptr;
    if (LevelUpRewardData::TryGetDatas(level, rewards)) // its window comes next
        co_await Until([level] { return UserCurrencyManager::IsClaimedReward(level); });
    _levelUpRest = {};
}

void Player::ShowBattlePose(bool inBattle) {
    if (Anim()) Anim()->SetBool("InBattle", inBattle);
    UpdatePose();
}
void Player::UpdatePose() {
    UpdateWeaponAnchor_BackOrHand();
    if (Anim()) PlayAnim(WeaponManager::GetIdleAnimHash_ByEquipingWeapon(), ANIM_LAYER_IDLEPOSE);
}
void Player::ShowAtkRange() { _basicCompos->SetAtkRangeEnable(true); }
void Player::HideAtkRange() { _basicCompos->SetAtkRangeEnable(false); }

void Player::ShowPlayerHud(float turnOffTime) {
    if (_visible_HPBar) CharacterHUDManager::RefreshHpBar(this, float(_hp) / float(MaxHp()), turnOffTime);
    if (_visible_LVText) CharacterHUDManager::ShowLVText(this, UserCurrencyManager::Level(), -1);
}
void Player::UpdateHPBar() {
    float turnOffTime = _hp == MaxHp() ? 2.5f : CharacterHUDManager::Always;
    if (_visible_HPBar) CharacterHUDManager::RefreshHpBar(this, float(_hp) / float(MaxHp()), turnOffTime);
}
void Player::SetVisible_HPBar(bool isVisible) {
    _visible_HPBar = isVisible;
    if (isVisible)
        CharacterHUDManager::RefreshHpBar(this, float(_hp) / float(MaxHp()), CharacterHUDManager::Always);
    else
        CharacterHUDManager::HideHPBar(this);
}
void Player::SetVisible_LVText(bool isVisible) {
    _visible_LVText = isVisible;
    if (isVisible)
        CharacterHUDManager::ShowLVText(this, UserCurrencyManager::Level(), -1);
    else
        CharacterHUDManager::HideLVText(this);
}
void Player::SetVisible_HUD(bool isVisible) {
    SetVisible_HPBar(isVisible);
    SetVisible_LVText(isVisible);
}
void Player::_OnHealed(int64_t amount, bool isShowNumber) {
    UpdateHPBar();
    if (isShowNumber) DmgFontManager::CreateHealFont(this, amount);
}

// ---- Whom he fights

void Player::RefreshBattleTarget() {
    _rangeTargetEnemy = nullptr;
    if (!_isAlive || IsCarryingChest()) return SetBattleTarget(nullptr);
    float nearest = 0;
    for (const Ref<Enemy>& enemy : _enemyFinder.RangeObjects()) {
        if (!enemy || !enemy->IsAlive()) continue;
        float distance = enemy->GetDistanceSqrByTransform(CurPosition());
        if (_rangeTargetEnemy && distance >= nearest) continue;
        _rangeTargetEnemy = enemy;
        nearest = distance;
    }
    if (!_rangeTargetEnemy) return ExitBattle();
    if (BattleTarget() != _rangeTargetEnemy.Get()) SetBattleTarget(_rangeTargetEnemy.Get());
    EnterBattle(_rangeTargetEnemy.Get());
}
Enemy* Player::GetBattleTargetInAutoMode() const {
    Enemy* best = nullptr;
    for (Enemy* enemy : _enemySpawnerDetector->GetEnemies())
        if (!enemy->IsBig() && (!best || enemy->GetDistanceSqrByTransform(CurPosition()) < best->GetDistanceSqrByTransform(CurPosition())))
            best = enemy;
    return best;
}

static const WeaponData* HeldWeapon(const Ref<SceneObject>& model) { return model ? WeaponManager::GetEquipingMainWeaponData() : nullptr; }
std::string Player::BA_StartFX() const { return HeldWeapon(_mainWeapon) ? HeldWeapon(_mainWeapon)->StartFX : ""; }
std::string Player::BA_FireFX() const { return HeldWeapon(_mainWeapon) ? HeldWeapon(_mainWeapon)->FireFX : ""; }
std::string Player::BA_FireBullet() const { return HeldWeapon(_mainWeapon) ? HeldWeapon(_mainWeapon)->FireBullet : ""; }
std::string Player::BA_FireSFX() const { return HeldWeapon(_mainWeapon) ? HeldWeapon(_mainWeapon)->FireSFX : ""; }

Bullet* Player::CreateBullet(const std::string& key, bool isCrit, bool isDoubleAttack, bool isTripleAttack, float damageMult,
                             const Vector3& startPosOverride, const Vector3& lookVectorOverride) {
    auto stat = std::make_shared<PlayerUnitStat>(*_originStat);
    stat->SetDPS(GetFinalWeaponDps(0));
    Bullet* bullet = BattleManager::CreateBullet(key, this, stat, isCrit, isDoubleAttack, isTripleAttack, damageMult, startPosOverride,
                                                 lookVectorOverride);
    if (const WeaponData* weapon = HeldWeapon(_mainWeapon); bullet && weapon && !weapon->HitFX.empty())
        bullet->HitFx_Override = weapon->HitFX;
    return bullet;
}

} // namespace Vantrel
