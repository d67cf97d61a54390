#pragma once
#include "Engine/Canvas/ScrollRect.h"
#include "Game/Common/IViewBase.h"
#include "Game/Statics/LevelData.h"
#include "LevelEmblemView_Path_Base.h"
#include "PlayerLevelPathView_Base.h"
#include "RewardForm_Path_Base.h"

namespace Vantrel {

class RewardForm_Path : public RewardForm_Path_Base {
public:
    void SetForm(E_StackableItemType stackableItemType, int32_t amount, bool isChecked);
};

// A level on the path. The first one pays nothing: it is where the path begins.
class LevelEmblemView_Path : public LevelEmblemView_Path_Base {
public:
    Event<LevelEmblemView_Path*> OnSelected;

    void SetForm(int32_t level);
    int32_t Level() const { return _level; }
    const LevelUpRewardData::Datas& RewardDatas() const { return _datas; } // none for the first level
    bool IsBigReward() const { return !_datas.empty() && _datas.front()->isBigReward; }
    bool IsClaimedReward() const; // counts as such once he has reached it
    void RefreshEmblemEnable(bool isSelected);
    void RefreshEmblemEnable() { RefreshEmblemEnable(_isSelected); }
    void Select();
    void Deselect() { RefreshEmblemEnable(false); }
    void OnButtonEvent(Button* button) override;

private:
    int32_t _level = 1;
    LevelUpRewardData::Datas _datas;
    bool _isSelected = false;
};

// All levels with rewards in a row. It opens on the last one that the player has reached.
class PlayerLevelPathView : public PlayerLevelPathView_Base, public IViewBase {
public:
    static constexpr const char* EMBLEM_ORIGIN_PATH = "UI/Views/LevelEmblemView_Path";

    void Init() override;
    void Show(std::function<void()> onClose, const Args& datas) override;
    void Hide() override;
    void OnButtonEvent(Button* button) override;

private:
    void AddEmblem(int32_t level);
    void SelectLatestClaimedEmblem();
    void FocusEmblem(LevelEmblemView_Path* emblem);
    void OnSelectItem(LevelEmblemView_Path* emblem);
    void SetRewardView(const LevelEmblemView_Path& emblem);

    std::vector<Ref<RewardForm_Path>> _rewardFormList;
    Ref<ScrollRect> _scrollRect;
    FIELDS(PlayerLevelPathView, PlayerLevelPathView_Base, _rewardFormList, _scrollRect)
    std::vector<Ref<LevelEmblemView_Path>> _levelEmblemList;
};

} // namespace Vantrel
