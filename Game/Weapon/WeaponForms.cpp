/*
 * Draws three small pieces of the weapon screens: the skill icon, the lines of random bonuses and
 * the bonuses tied to a level. The first two are drawn as soon as they are set. The level bonus
 * takes two steps: SetData stores the row and whether its level is already reached, and Refresh,
 * which needs that row, draws it for a given level.
 */
#include "Game/Weapon/WeaponForms.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Text/Format.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Statics/BalancingData.h"
#include "Game/Statics/SkillData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UI/SkillInfoToastView.h"

namespace Vantrel {

COMPONENT(WeaponSkillForm)
COMPONENT(WeaponBonusOptionForm)
COMPONENT(UIWeaponLevelBonusForm)

// ---- Its skill

void WeaponSkillForm::SetForm(int32_t skillId) {
    _data = skillId == int(E_SkillKeyType::SK_None) ? nullptr : SkillData::Get(skillId);
    if (_data) SetIcon(CacheResourceManager::Instance().GetSkillIcon(_data->IconSprite));
    GetObject()->SetActive(_data);
}
void WeaponSkillForm::OnButtonEvent(Button* button) {
    WeaponSkillForm_Base::OnButtonEvent(button);
    // The toast gets the icon's place and the skill row, so a tap without a skill does nothing.
    if (BTN_SkillInfo == button && _data) ViewManager::ShowView<SkillInfoToastView>(nullptr, {GetObject()->Position(), _data});
}

// ---- Its bonuses

void WeaponBonusOptionForm::SetForms(const std::vector<Ref<WeaponBonusOptionForm>>& lines, const std::vector<BonusOption>& options) {
    for (size_t i = 0; i < lines.size(); ++i) {
        // Lines without an option are drawn empty, and options beyond the last line are not shown.
        if (i >= options.size()) {
            lines[i]->ClearForm();
            continue;
        }
        auto* row = WeaponBonusOptionData::Get(options[i].BonusOptionType);
        lines[i]->SetForm(row ? row->PropertyName : ToText(options[i].BonusOptionType), options[i].Value);
    }
}
void WeaponBonusOptionForm::SetForm(const std::string& name, float value) {
    Show(false);
    _infoLabel->SetText(name);
    // The value is a fraction: 0.05 reads 5.00%.
    _infoValue->SetText(Format("{0:0.00%}", value));
}
void WeaponBonusOptionForm::ClearForm() { Show(true); }
void WeaponBonusOptionForm::Show(bool isEmpty) {
    // An empty line stays active too, for otherwise its placeholder could not be seen.
    GetObject()->SetActive(true);
    _goEmpty->SetActive(isEmpty);
    _infoLabel->GetObject()->SetActive(!isEmpty);
    _infoValue->GetObject()->SetActive(!isEmpty);
}

// ---- Its levels

static int LevelOf(const WeaponLevelUpBonusGroup& bonus) {
    auto* balancing = BalancingData_Rarity::Get(bonus.Rarity_Enum);
    // Without a row the level needed is 0, so the bonus counts as reached from level 0 on.
    return balancing ? balancing->MaxLevel : 0;
}
void UIWeaponLevelBonusForm::SetData(const WeaponLevelUpBonusGroup* bonus, int level) {
    _levelBonusData = bonus;
    _UnlockFX->SetActive(false);
    // A bonus that is already reached counts as shown, so opening the screen does not light it up.
    _isUnlockFXShowed = level >= LevelOf(*bonus);
}
void UIWeaponLevelBonusForm::Refresh(int level) {
    int needed = LevelOf(*_levelBonusData);
    bool isReached = level >= needed;
    GO_Complete->SetActive(isReached);
    GO_Lock->SetActive(!isReached);
    TMP_Level->SetText(Format(isReached ? "<#FFFFFF>Lv{0}</color>" : "<#9A9A9A>Lv{0}</color>", needed));
    const Ref<Text>& line = isReached ? TMP_LevelBonusComplete : TMP_LevelBonusLock;
    line->SetText(Format(isReached ? "{0} <#00FF08>+{1}%</color>" : "<#6C66B7>{0} +{1}%</color>", _levelBonusData->PropertyName,
                         _levelBonusData->Amount * 100));
    TMP_LevelBonusComplete->GetObject()->SetActive(isReached);
    TMP_LevelBonusLock->GetObject()->SetActive(!isReached);
    // The exchange lets the effect start once. If level 20 is needed and SetData came at 19,
    // Refresh(20) starts it and Refresh(21) finds the flag set.
    if (isReached && !std::exchange(_isUnlockFXShowed, true)) _UnlockFX->SetActive(true);
}

} // namespace Vantrel
