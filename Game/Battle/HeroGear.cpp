/*
 * Keeps the weapon objects, their effects, the hero's skills and his reach in step when the main
 * weapon changes. TakeUp puts new objects in his hands and adds the weapon's skills; PutDown takes
 * both away and gives back the costume's basic attack. Each of them ends by updating the pose and
 * terminating the current state. Whether a weapon is held is read from _mainWeapon, so the order
 * in which it is cleared matters.
 */
#include "Game/Battle/HeroGear.h"
#include "Game/Ability/SpecialUpgradeManager.h"
#include "Game/Battle/CharacterSkin.h"
#include "Game/Battle/Player.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/Skill/BattleSkillManager.h"
#include "Game/Statics/CostumeData.h"
#include "Game/Statics/SkillData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

static void TakeAway(Ref<SceneObject>& weapon) {
    if (weapon) Destroy(weapon.Get());
    weapon = nullptr;
}

void HeroGear::TakeUp(const std::shared_ptr<WeaponStatus>& weapon) {
    // The argument only has to be non-null: the row comes from the equipped slot, which must
    // therefore hold the new weapon before this call.
    const WeaponData* row = weapon ? WeaponSlots::GetEquipingMainWeaponData() : nullptr;
    CharacterSkin* skin = _hero.Skin();
    if (!row || !skin) return;
    UpdateReach(row);
    // The old objects go first, since overwriting the references would leave them standing in the
    // scene.
    TakeAway(_mainWeapon);
    TakeAway(_otherHand);
    _mainWeapon = CharacterSkin::PutInHand(row->Prefab, skin->GetMainWeaponParent(_hero.InBattle()));
    _otherHand = CharacterSkin::PutInHand(row->Prefab_AltHand, skin->GetMainWeaponAltParent(_hero.InBattle()));
    RefreshFx();
    AddSkills(row->SkillID_BA, row->SkillID_PSV);
    _hero.UpdatePose();
    _hero.TerminateState();
}
void HeroGear::PutDown(const std::shared_ptr<WeaponStatus>& weapon) {
    // Null makes the reach fall back to that of the costume.
    UpdateReach(nullptr);
    // Has to run before TakeAway clears _mainWeapon. With bare hands there are no weapon skills to
    // remove.
    if (_mainWeapon) {
        if (const WeaponData* row = weapon ? DataBase::Get<WeaponData>(weapon->WeaponId) : nullptr)
            RemoveSkills(row->SkillID_BA, row->SkillID_PSV);
        if (const CostumeData* costume = CostumeData::Get(CostumeManager::EquipingCostumeID())) AddSkills(costume->SkillID_BA, 0);
    }
    TakeAway(_mainWeapon);
    TakeAway(_otherHand);
    _hero.UpdatePose();
    _hero.TerminateState();
}
const WeaponData* HeroGear::Held() const { return _mainWeapon ? WeaponSlots::GetEquipingMainWeaponData() : nullptr; }

void HeroGear::RefreshFx() {
    // Clearing both first lets this be called again and again without effects piling up.
    for (Ref<SceneObject>& fx : _fx) TakeAway(fx);
    if (_mainWeapon) _fx[0] = SpecialUpgradeManager::CreateMainWeaponFx(_mainWeapon.Get());
    if (_otherHand) _fx[1] = SpecialUpgradeManager::CreateMainWeaponFx(_otherHand.Get());
}

void HeroGear::AddSkills(int32_t basicAttack, int32_t passive) {
    MonoSkillContainer* skills = _hero.SkillContainer();
    skills->AddSkillBase(E_SkillKeyType(basicAttack));
    if (BattleSkillBase* skill = skills->AddSkillBase(E_SkillKeyType(passive))) BattleSkillManager::RegistPlayerPassiveSkill(skill);
}
void HeroGear::RemoveSkills(int32_t basicAttack, int32_t passive) {
    MonoSkillContainer* skills = _hero.SkillContainer();
    // Unregistering comes first because it fetches the skill from the container, where the lines
    // below remove it.
    BattleSkillManager::UnRegistPlayerPassiveSkill(skills->GetSkillBase(E_SkillKeyType(passive)));
    skills->RemoveSkillBase(E_SkillKeyType(basicAttack));
    skills->RemoveSkillBase(E_SkillKeyType(passive));
}

void HeroGear::UpdateReach(const WeaponData* weapon) {
    // Melee range remains when there is neither a weapon nor a costume with a known basic attack
    // skill.
    float range = Player::MELEE_RANGE;
    if (weapon)
        range = weapon->AtkRange;
    else if (const CostumeData* costume = CostumeData::Get(CostumeManager::EquipingCostumeID()))
        if (const SkillData* skill = DataBase::Get<SkillData>(costume->SkillID_BA)) range = skill->SkillRange;
    _hero.SetReach(range);
}

void HeroGear::SetVisible(bool isVisible) {
    for (SceneObject* weapon : {_mainWeapon.Get(), _otherHand.Get()})
        if (weapon) weapon->SetActive(isVisible);
}
void HeroGear::PutOnBackOrInHand() {
    CharacterSkin* skin = _hero.Skin();
    if (!skin || !skin->IsHaveBackBone()) return;
    bool isInPeace = _hero.CurrentStateKey() == E_UnitState::AutoMode_Idle || (!_hero.InBattle() && _hero.IsIdleState());
    // A carried chest sends the weapon to his back even in battle; otherwise he must be moving and
    // in peace.
    bool isOnBack = _hero.IsCarryingChest() || (_hero.IsMoving() && isInPeace);
    auto move = [](SceneObject* weapon, SceneObject* place) {
        // A weapon already in place is left alone, so its local pose isn't reset at each call.
        if (!weapon || !place || weapon->Parent() == place) return;
        weapon->SetParent(place);
        weapon->ResetLocal();
    };
    // Stays null while the weapon is in hand, which switches off both special cases for the back.
    const WeaponData* row = isOnBack ? Held() : nullptr;
    const bool isBow = row && row->Category_Enum == E_WeaponCategory::CrossBow;
    move(_mainWeapon.Get(), isBow ? skin->TF_WeaponAnchor_Back_Bow() : skin->GetMainWeaponParent(!isOnBack));
    move(_otherHand.Get(), skin->GetMainWeaponAltParent(!isOnBack));
    // Comes after the move, whose ResetLocal would undo the rotation. A non-null row means Held()
    // found _mainWeapon, so it can be used here.
    if (isBow || (row && row->Category_Enum == E_WeaponCategory::Gun)) _mainWeapon->SetLocalRotation(Quaternion::Euler(-90, 0, 90));
}

} // namespace Vantrel
