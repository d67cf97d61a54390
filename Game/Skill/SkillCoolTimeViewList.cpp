/*
 * Shows the cool times of the player's passive skills in a fixed set of views. Init fills the set,
 * listens for changes of the skill list and binds the present list itself; from then on each bound
 * view reads its skill in Update. Release ends the listening that Init began.
 */
#include "Game/Skill/SkillCoolTimeViewList.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/Statics/SkillData.h"

namespace Vantrel {

COMPONENT(SkillCoolTimeView)
COMPONENT(SkillCoolTimeViewList)

void SkillCoolTimeView::Show(BattleSkillBase* skill) {
    if (!skill || !skill->Data()) return Log::Error("[BattleSkillBase.SetSkillBase] skillBase 가 null 입니다!");
    GetObject()->SetActive(true);
    _hostSkillBase = skill;
    SetForm(*skill->Data());
}
void SkillCoolTimeView::Hide() {
    // Without a skill, Update leaves the fill alone and Data returns null.
    _hostSkillBase = nullptr;
    GetObject()->SetActive(false);
}
void SkillCoolTimeView::SetForm(const SkillData& row) {
    auto* config = SO_ConfigData::Instance();
    Sprite* icon = CacheResourceManager::Instance().GetSkillIcon(row.IconSprite);
    IMG_Icon->SetSprite(icon);
    IMG_Frame->SetColor(config->GetColorByRarity(row.Rarity_Enum, true));
    IMG_Frame_Inner->SetColor(config->GetColorByRarity(row.Rarity_Enum));
    // A missing icon is reported but stops nothing: the frame has its colours by now.
    if (!icon)
        Log::Error(Format("[SkillCoolTimeView.SetForm] 스킬의 faceSprite 가 없습니다 : id={0}, path={1}", row.id,
                          "Skill/Textures/" + row.IconSprite));
}
void SkillCoolTimeView::Update() {
    // The fill is the part still to wait: a quarter elapsed gives 0.75, and a skill that is ready
    // gives 0.
    if (_hostSkillBase) IMG_Fill->SetFillAmount(_hostSkillBase->TimeOver() ? 0 : 1 - _hostSkillBase->ElapsedRate());
}

void SkillCoolTimeViewList::Init() {
    // Counts up from what is there, so a second Init makes no further views.
    while (_skillCoolTimeViewList.size() < VIEW_COUNT)
        _skillCoolTimeViewList.push_back(
            ObjectUtil::LoadAndInstantiate<SkillCoolTimeView>("Skill/Views/SkillCoolTimeView", _skillCoolTimeViewContainer.Get()));
    BattleSkillManager::OnChange_PlayerPassiveSkill.Add(this, &SkillCoolTimeViewList::RebindSkillViews);
    RebindSkillViews(BattleSkillManager::PlayerPassiveSkillBaseList());
}
void SkillCoolTimeViewList::Release() {
    BattleSkillManager::OnChange_PlayerPassiveSkill.Remove(this, &SkillCoolTimeViewList::RebindSkillViews);
}
void SkillCoolTimeViewList::RebindSkillViews(const BattleSkillManager::Skills& skills) {
    // With two skills, views 0 and 1 show them and the other four are hidden.
    for (size_t i = 0; i < _skillCoolTimeViewList.size(); ++i)
        if (i < skills.size())
            _skillCoolTimeViewList[i]->Show(skills[i].Get());
        else
            _skillCoolTimeViewList[i]->Hide();
    BTN_TogglePosition->GetObject()->SetActive(!skills.empty());
}

// Unknown (-1) is raised to Right (0), so the first step leads to Top (1). With six containers,
// Invisible (5) goes on to (5 + 1) % 6 = 0, Right again. The list of containers must not be empty,
// since its size is the divisor.
void SkillCoolTimeViewList::ToggleSkillUIPosition() {
    // It stands at the right at first, so the first step leads on from there.
    _skillUIPositionType = E_SkillUIPositionType((std::max(_skillUIPositionType, Right) + 1) % int(_skillContainerList.size()));
    _skillCoolTimeViewContainer = _skillContainerList[size_t(_skillUIPositionType)];
    // The views move as they are and keep their skills, so nothing has to be bound again.
    for (auto& view : _skillCoolTimeViewList) view->GetObject()->SetParent(_skillCoolTimeViewContainer.Get());
}
void SkillCoolTimeViewList::OnButtonEvent(Button* button) {
    if (BTN_TogglePosition == button) ToggleSkillUIPosition();
}

} // namespace Vantrel
