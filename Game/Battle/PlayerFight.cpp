/*
 * Arms, dresses and aims the hero. Much of it hands a call on to _gear, _hud or _basicCompos, so
 * that callers need to know only Player. ChangeSkin swaps the whole model in a strict order,
 * putting the weapon down before and taking it up after. RefreshBattleTarget picks the nearest
 * living enemy and moves him into or out of battle. CreateBullet builds its shot from _originStat
 * and the weapon damages, so both must have been recalculated by then.
 */
#include "Engine/Text/Format.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Battle/BattleManager.h"
#include "Game/Battle/CharacterBasicCompos.h"
#include "Game/Battle/CharacterSkin.h"
#include "Game/Battle/ChestInArms.h"
#include "Game/Battle/DmgFontManager.h"
#include "Game/Battle/Enemy.h"
#include "Game/Battle/HeroGear.h"
#include "Game/Battle/HeroHud.h"
#include "Game/Battle/Player.h"
#include "Game/Statics/CostumeData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

// ---- His weapon

void Player::EquipMainWeaponTask(const OwnedWeapon& weapon) { _gear->TakeUp(weapon); }
void Player::UnEquipMainWeaponTask(const OwnedWeapon& weapon) { _gear->PutDown(weapon); }
void Player::RefreshWeaponFx() { _gear->RefreshFx(); }
void Player::SetVisible_Weapon(bool isVisible) { _gear->SetVisible(isVisible); }
void Player::UpdateWeaponAnchor_BackOrHand() { _gear->PutOnBackOrInHand(); }
float Player::GetSubweaponIdleAnimRate(const Weapon* weapon) const { return _gear->Flying().GetSubweaponIdleAnimRate(weapon); }
// The range held by _basicCompos and the one the enemy finder searches must change together, else
// he would pick targets at another distance than the one set as his attack range.
void Player::SetReach(float range) {
    _basicCompos->SetAtkRange(range);
    _enemyFinder.Range = range;
}

// ---- His looks

void Player::ChangeSkin(int32_t costumeId, int32_t lastCostumeId) {
    const CostumeData* costume = CostumeData::Get(costumeId);
    // Whatever can be missing is looked up before anything is touched: an unknown costume or
    // template returns with the old skin, skills and weapon still in place.
    if (!costume) return;
    std::string path = Format("{0}/{1}", PATH_COSTUME_SKIN, costume->Prefab);
    SceneObject* origin = Resources::LoadTemplate(path);
    if (!origin) return Log::Error("[Player.ChangeSkin] 찾으려는 스킨이 없습니다! : Path=" + path);
    // Read once and used for both calls, so the weapon put down from the old skin is the same one
    // the new skin takes up.
    OwnedWeapon weapon = WeaponSlots::GetEquipingMainWeaponStatus();
    UnEquipMainWeaponTask(weapon);
    // A last costume of -1 means there was none, so there are no skills to take away. An id
    // without a row is passed over in the same way.
    if (const CostumeData* last = lastCostumeId == -1 ? nullptr : CostumeData::Get(lastCostumeId))
        _gear->RemoveSkills(last->SkillID_BA, last->SkillID_PSV);
    auto* skin = ObjectUtil::Instantiate<CharacterSkin>(origin, GetObject());
    // The old skin must give up its special upgrade while it still exists. The new one registers
    // its own further down, after Init.
    _skin->UnRegisterSpecialUpgrade();
    _chest->GoTo(skin->TF_Carry()); // before his old arms are gone
    ObjectUtil::SafeDestroy(_skin.Get());
    _skin = skin;
    skin->Init(this);
    skin->RegisterSpecialUpgrade();
    _basicCompos->SetShadowHostTransform(skin->TF_Center());
    _gear->AddSkills(costume->SkillID_BA, costume->SkillID_PSV);
    EquipMainWeaponTask(weapon);
    ShowBattlePose(_inBattle);
    if (CurrentStateKey() == E_UnitState::EnterHomePortal) ExitHomePortal(); // the old skin's clip would have ended it
}

void Player::ChangeLevel(int32_t level) {
    _hud->CelebrateLevel(level);
    // Comes before the heal, so that full health means the maximum of the new level.
    RecalculateOriginStat();
    HealFullHp();
    SendLevelUpReports();
}
void Player::ShowBattlePose(bool inBattle) {
    Anim()->SetBool("InBattle", inBattle);
    UpdatePose();
}
void Player::UpdatePose() {
    UpdateWeaponAnchor_BackOrHand();
    // The idle clip depends on the equipped weapon. It plays on the idle pose layer, not on
    // ANIM_LAYER_STATE where the states play theirs.
    PlayAnim(WeaponSlots::GetIdleAnimHash_ByEquipingWeapon(), ANIM_LAYER_IDLEPOSE);
}
void Player::ShowAtkRange() { _basicCompos->SetAtkRangeEnable(true); }
void Player::HideAtkRange() { _basicCompos->SetAtkRangeEnable(false); }

void Player::ShowPlayerHud(float turnOffTime) { _hud->Show(turnOffTime); }
bool Player::Visible_HPBar() const { return _hud->ShowsHealth(); }
void Player::SetVisible_HPBar(bool isVisible) { _hud->SetShowsHealth(isVisible); }
bool Player::Visible_LVText() const { return _hud->ShowsLevel(); }
void Player::SetVisible_LVText(bool isVisible) { _hud->SetShowsLevel(isVisible); }
void Player::SetVisible_HUD(bool isVisible) {
    SetVisible_HPBar(isVisible);
    SetVisible_LVText(isVisible);
}
void Player::_OnHealed(int64_t amount, bool isShowNumber) {
    _hud->UpdateHealth();
    if (isShowNumber) DmgFontManager::CreateHealFont(this, amount);
}

// ---- Whom he fights

void Player::RefreshBattleTarget() {
    // Cleared first, so that the early return leaves no stale enemy and the loop can read null as
    // "none found yet".
    _rangeTargetEnemy = nullptr;
    if (!_isAlive || IsCarryingChest()) return SetBattleTarget(nullptr);
    float nearest = 0;
    for (const Ref<Enemy>& enemy : _enemyFinder.RangeObjects()) {
        if (!enemy || !enemy->IsAlive()) continue;
        float distance = enemy->GetDistanceSqrByTransform(CurPosition());
        // The first living enemy is taken whatever its distance, since nearest still means nothing
        // then. A tie keeps the earlier one: of 25, 9 and 9 the second stays.
        if (_rangeTargetEnemy && distance >= nearest) continue;
        _rangeTargetEnemy = enemy;
        nearest = distance;
    }
    Enemy* target = _rangeTargetEnemy.Get();
    if (!target || BattleTarget() != target) SetBattleTarget(target); // with nobody near he looks where he goes, not back to his work
    // Runs on each refresh, even when the target is the same as before, so EnterBattle and
    // ExitBattle get repeated calls.
    target ? EnterBattle(target) : ExitBattle();
}
std::string Player::BA_StartFX() const { return _gear->Held() ? _gear->Held()->StartFX : ""; }
std::string Player::BA_FireFX() const { return _gear->Held() ? _gear->Held()->FireFX : ""; }
std::string Player::BA_FireBullet() const { return _gear->Held() ? _gear->Held()->FireBullet : ""; }
std::string Player::BA_FireSFX() const { return _gear->Held() ? _gear->Held()->FireSFX : ""; }

Bullet* Player::CreateBullet(const Shot& shot) {
    // The bullet gets its own copy, so a later recalculation does not change a shot in flight. Its
    // damage is replaced by the final value for slot 0, which counts the weapon there.
    auto stat = std::make_shared<PlayerUnitStat>(*_originStat);
    stat->SetDPS(GetFinalWeaponDps(0));
    Bullet* bullet = BattleManager::CreateBullet(shot, this, stat);
    if (const WeaponData* weapon = _gear->Held(); bullet && weapon && !weapon->HitFX.empty()) bullet->HitFx_Override = weapon->HitFX;
    return bullet;
}

} // namespace Vantrel
