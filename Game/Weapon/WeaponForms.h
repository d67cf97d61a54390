#pragma once
#include "Game/Weapon/WeaponForm.h"
#include "UIWeaponLevelBonusForm_Base.h"
#include "WeaponBonusOptionForm_Base.h"
#include "WeaponSkillForm_Base.h"

namespace Quorvel::Statics {
struct SkillData;
struct WeaponLevelUpBonusGroup;
} // namespace Quorvel::Statics
namespace Vantrel {

// The pieces in which the screens tell about a weapon.

// Its skill; a tap tells what that does.
class WeaponSkillForm : public WeaponSkillForm_Base {
public:
    const SkillData* Data() const { return _data; }
    void SetForm(int32_t skillId); // hidden without one
    void ClearForm() { GetObject()->SetActive(false); }
    void SetIcon(Sprite* sprite) { IMG_Icon->SetSprite(sprite); }
    void OnButtonEvent(Button* button) override;

private:
    const SkillData* _data = nullptr;
};

// One of its random bonuses: HP 5.00%
class WeaponBonusOptionForm : public WeaponBonusOptionForm_Base {
public:
    static constexpr int MAX_OPTION_COUNT = 3;
    static void SetForms(const std::vector<Ref<WeaponBonusOptionForm>>& lines, const std::vector<BonusOption>& options);

    void SetForm(const std::string& name, float value);
    void ClearForm();

private:
    void Show(bool isEmpty);
    Ref<Text> _infoLabel, _infoValue;
    Ref<SceneObject> _goEmpty;
    FIELDS(WeaponBonusOptionForm, WeaponBonusOptionForm_Base, _infoLabel, _infoValue, _goEmpty)
};

// What it gives from one of its levels on.
class UIWeaponLevelBonusForm : public UIWeaponLevelBonusForm_Base {
public:
    void SetData(const WeaponLevelUpBonusGroup* bonus, int level);
    void Refresh(int level); // lights up once, when the level is reached before the player's eyes

private:
    const WeaponLevelUpBonusGroup* _levelBonusData = nullptr;
    Ref<SceneObject> _UnlockFX;
    bool _isUnlockFXShowed = false;
    FIELDS(UIWeaponLevelBonusForm, UIWeaponLevelBonusForm_Base, _UnlockFX)
};

} // namespace Vantrel
