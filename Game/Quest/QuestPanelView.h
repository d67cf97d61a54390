/*
 * Declares the panel of a single quest group and the list that owns one such panel per shown
 * group. The panel's private methods form a small state machine around _progressionStep and
 * _isEffectRunning, driven by quest events, taps and the ends of its own routines.
 */
#pragma once
#include "Framework/Util/OrderedMap.h"
#include "Game/Common/IViewBase.h"
#include "QuestPanelViewList_Base.h"
#include "QuestPanelView_Base.h"

namespace Quorvel::Statics {
struct QuestData;
}
namespace Vantrel {

// The steps follow each other in this order, and a new quest leads from Completed back to
// InProgress. None holds only until the first quest is loaded.
ENUM(E_ProgressionStep, None = -1, InProgress = 1, Achieved = 2, Completed = 3)

// The quest of one group, always in view: how far it is, and the reward to claim. A tap shows where it is done.
class QuestPanelView : public QuestPanelView_Base {
public:
    // Both in seconds: the first is how long Co_Complete lets the panel disappear, the second how
    // long Co_Achieve holds back a claim.
    static constexpr float C_RefreshTickInterval = 0.3f, C_AchievingTime = 0.5f;

    void Init(int32_t questGroupID);
    void Release();
    Vector3 RewardSpreadPos() const { return RTF_RewardSpreadPoint->GetObject()->Position(); }
    int32_t QuestID() const { return _questId; }
    void OnButtonEvent(Button* button) override;

private:
    void UpdateQuestData(int32_t questGroupID);
    void RefreshUI();
    void RefreshProgression(bool skipFX);
    // Does not look at the argument: the panel reads its own group's progress again, whatever was
    // reported.
    void OnProgressChanged(int32_t) { RefreshProgression(false); }
    void OnExpChanged(int64_t);
    void CheckProgressProceed();
    void SetAchieved();
    void SetCompleted();
    void ShowUncounted(const QuestData& quest);
    void FocusQuestTarget();
    Routine Co_FillGauge();
    Routine Co_Achieve();
    Routine Co_Announce(int32_t quest);
    Routine Co_Complete();
    void StartEffect(Routine effect);
    void EndEffect();

    Ref<Animator> _AMT_Appear;
    Ref<Image> _curGauge;
    FIELDS(QuestPanelView, QuestPanelView_Base, _AMT_Appear, _curGauge)
    bool _isInit = false, _isPressedGetReward = false, _isEffectRunning = false;
    E_ProgressionStep _progressionStep = E_ProgressionStep::None;
    // The group stays the same from Init on, while the quest id changes with each quest received.
    int32_t _questGroupId = -1, _questId = -1;
    const QuestData* _questData = nullptr;
    // Where the gauge is heading, from 0 to 1; the fill shown may lag behind it while Co_FillGauge
    // runs.
    float _targetProgressRate = 0;
};

// A panel for each group that has a quest.
class QuestPanelViewList : public QuestPanelViewList_Base, public IViewBase {
public:
    void Init() override;
    void Release() override;
    void AddQuestPanel(int32_t groupId);
    void RemoveQuestPanel(int32_t groupId);

private:
    Ref<RectTransform> _questPanelViewContainer;
    // The pattern that AddQuestPanel copies into the container for each group.
    Ref<QuestPanelView> _originQuestPanel;
    FIELDS(QuestPanelViewList, QuestPanelViewList_Base, _questPanelViewContainer, _originQuestPanel)
    OrderedMap<int32_t, Ref<QuestPanelView>> _panels;
};

} // namespace Vantrel
