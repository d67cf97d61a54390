#pragma once
#include "Game/Common/IViewBase.h"
#include "Game/Skill/BattleSkillManager.h"
#include "SkillCoolTimeViewList_Base.h"
#include "SkillCoolTimeView_Base.h"

namespace Vantrel {

// One passive skill of the hero, and how far it is from being ready.
class SkillCoolTimeView : public SkillCoolTimeView_Base {
public:
    const SkillData* Data() const { return _hostSkillBase ? _hostSkillBase->Data() : nullptr; }
    void Show(BattleSkillBase* skill);
    void Hide();
    void Update() override;

private:
    void SetForm(const SkillData& row);
    Ref<BattleSkillBase> _hostSkillBase;
};

// The passive skills that the hero carries now, in a strip that the player moves from place to place.
class SkillCoolTimeViewList : public SkillCoolTimeViewList_Base, public IViewBase {
public:
    enum E_SkillUIPositionType { Unknown = -1, Right = 0, Top = 1, Middle = 2, Bottom = 3, Bottom_Right = 4, Invisible = 5 };
    static constexpr size_t VIEW_COUNT = 6;

    void Init() override;
    void Release() override;
    void RebindSkillViews(const BattleSkillManager::Skills& skills); // of more than six, the first ones
    void ToggleSkillUIPosition();
    void OnButtonEvent(Button* button) override;

private:
    Ref<SceneObject> _skillCoolTimeViewContainer;
    std::vector<Ref<SceneObject>> _skillContainerList; // by position
    FIELDS(SkillCoolTimeViewList, SkillCoolTimeViewList_Base, _skillCoolTimeViewContainer, _skillContainerList)
    std::vector<Ref<SkillCoolTimeView>> _skillCoolTimeViewList;
    E_SkillUIPositionType _skillUIPositionType = Unknown;
};

} // namespace Vantrel
