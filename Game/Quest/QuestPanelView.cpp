/*
 * Draws one panel per quest group, with a gauge and a reward to claim. A panel goes from
 * InProgress to Achieved to Completed, and starts over with the group's next quest. Quest events
 * and taps change targets and flags, then ask CheckProgressProceed whether the panel may move on.
 * While an effect runs it answers nothing, and EndEffect asks again, so whatever happened
 * meanwhile is picked up then. The list adds and removes panels as QuestManager reports groups
 * received or cleared.
 */
#include "Game/Quest/QuestPanelView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Common/CacheResourceManager.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/DivadaVadad/StackableItemHelper.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Quest/QuestDisplay.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Quest/QuestViewManager.h"
#include "Game/Statics/QuestData.h"
#include "Game/Types/GameScene.h"
#include "Game/UI/ItemForm.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Game/UserCurrency/ExpHUD.h"
#include "Game/UserCurrency/PlayerLevel.h"
#include "Game/UserCurrency/StackableItemHud.h"

namespace Vantrel {

COMPONENT(QuestPanelView)
COMPONENT(QuestPanelViewList)

using enum E_GlobalEventType;

// ---- The quest it shows

void QuestPanelView::Init(int32_t questGroupID) {
    // A second Init is ignored, so the handlers below are added once until Release clears the
    // flag.
    if (std::exchange(_isInit, true)) return;
    _questGroupId = questGroupID;
    ExpHUD::SetSpreadPoint(RewardSpreadPos());
    TMP_CheatQuestId->GetObject()->SetActive(BuildSetting::IS_DEV());
    QuestManager::OnQuestProgressChanged.Add(this, &QuestPanelView::OnProgressChanged);
    QuestManager::OnQuestReceived.Add(this, &QuestPanelView::UpdateQuestData);
    PlayerLevel::OnChangeExp_Acc.Add(this, &QuestPanelView::OnExpChanged);
    // Last, since UpdateQuestData returns early unless _isInit and _questGroupId are set.
    UpdateQuestData(questGroupID);
}
void QuestPanelView::Release() {
    // Cleared first: an effect that still ends after this finds UpdateQuestData and SetCompleted
    // closed.
    _isInit = false;
    QuestManager::OnQuestProgressChanged.Remove(this, &QuestPanelView::OnProgressChanged);
    QuestManager::OnQuestReceived.Remove(this, &QuestPanelView::UpdateQuestData);
    PlayerLevel::OnChangeExp_Acc.Remove(this, &QuestPanelView::OnExpChanged);
    ObjectUtil::SafeDestroy(this);
}

void QuestPanelView::UpdateQuestData(int32_t questGroupID) {
    // OnQuestReceived reports other groups too, and each panel hears all of them.
    if (!_isInit || questGroupID != _questGroupId) return;
    _questId = QuestManager::GetCurrentQuestId(questGroupID);
    _questData = QuestData::Get(_questId);
    if (!_questData) return;
    RefreshUI();
    // Must be set before RefreshProgression, which leaves at once in any other step.
    _progressionStep = E_ProgressionStep::InProgress;
    // A tap meant for the previous quest must not claim this one.
    _isPressedGetReward = false;
    GO_Frame_Achieved->SetActive(false);
    _AMT_Appear->Play("Appear");
    // The gauge jumps to the new quest's rate instead of running there from the old one. If the
    // panel is still leaving, the step is checked when that effect ends.
    RefreshProgression(true);
}

void QuestPanelView::RefreshUI() {
    E_GlobalEventType type = _questData->Condition_Type_Enum;
    bool isUpgrade = type == Upgrade || type == Upgrade_Reached;
    for (auto& text : {TMP_Desc, TMP_DescCompleted}) text->SetText(QuestDisplay::GetDescText_FilledWithConditions(_questId));
    TMP_CheatQuestId->SetText(std::to_string(_questId));
    IMG_QuestIcon_AddOn_Upgrade->GetObject()->SetActive(isUpgrade);
    Sprite* icon = QuestDisplay::GetQuestIcon(_questId);
    IMG_QuestIcon->SetSprite(icon);
    IMG_QuestIconCompleted->SetSprite(icon);
}

// ---- How far it is. Each effect leads on when it ends.

void QuestPanelView::OnExpChanged(int64_t) {
    // Experience moves the gauge of a Level_Reached quest only; other types wait for
    // OnQuestProgressChanged.
    if (_questData && _questData->Condition_Type_Enum == Level_Reached) RefreshProgression(false);
}
void QuestPanelView::RefreshProgression(bool skipFX) {
    if (_progressionStep != E_ProgressionStep::InProgress) return;
    float rate;
    int64_t progress, condition;
    QuestDisplay::GetQuestProgression(_questGroupId, rate, progress, condition);
    // A rate of 1.2 becomes 1, the fill at which CheckProgressProceed calls the quest achieved.
    _targetProgressRate = Clamp01(rate);
    TMP_Gauge->SetText(Format("{0}/{1}", progress, condition));
    if (progress >= condition && _questData->Condition_Type_Enum != Level_Reached &&
        _questData->Reward_Type_Enum == E_ItemType::StackableItem)
        StackableItemHelper::SetSpreadPoint_FromUI(E_StackableItemType(_questData->Reward_Param), RewardSpreadPos());
    // Without skipFX the fill stays behind the target, and that difference is what starts
    // Co_FillGauge.
    if (skipFX) _curGauge->SetFillAmount(_targetProgressRate);
    CheckProgressProceed();
}
void QuestPanelView::CheckProgressProceed() {
    // Keeps effects from overlapping: fill, achieve and complete are all started from here,
    // directly or through SetAchieved and SetCompleted.
    if (_isEffectRunning) return;
    switch (_progressionStep) {
    case E_ProgressionStep::InProgress:
        // Asks the gauge, not the progress, so the player sees it run full first. At 10/10 with
        // the fill at 0.7, Co_FillGauge comes first, and its EndEffect leads here again with 1.
        if (_curGauge->FillAmount() >= 1)
            SetAchieved();
        else if (_curGauge->FillAmount() != _targetProgressRate)
            StartEffect(Co_FillGauge());
        return;
    case E_ProgressionStep::Achieved:
        if (_isPressedGetReward) SetCompleted();
        return;
    // Reached if no new quest arrived during the effect; otherwise UpdateQuestData has already set
    // the step back to InProgress.
    case E_ProgressionStep::Completed: return UpdateQuestData(_questGroupId);
    default: return;
    }
}
void QuestPanelView::StartEffect(Routine effect) {
    // Set before the routine starts, so one that reached EndEffect within StartRoutine would not
    // leave the flag standing.
    _isEffectRunning = true;
    StartRoutine(std::move(effect));
}
void QuestPanelView::EndEffect() {
    // Has to be cleared before the check, which would otherwise return and leave the panel stuck
    // in its step.
    _isEffectRunning = false;
    CheckProgressProceed();
}

Routine QuestPanelView::Co_FillGauge() {
    // The target is read anew on every frame, so progress made meanwhile extends the same run. At
    // 3 per second, an empty gauge is full after a third of a second, and 0.4 to 0.7 takes a
    // tenth.
    while (_curGauge->FillAmount() < _targetProgressRate) {
        _curGauge->SetFillAmount(std::min(_curGauge->FillAmount() + Time::DeltaTime() * 3, _targetProgressRate));
        co_await NextFrame();
    }
    // A target below the fill skips the loop and is taken over at once. Ending exactly on the
    // target also keeps the check from starting this effect again.
    _curGauge->SetFillAmount(_targetProgressRate);
    EndEffect();
}

void QuestPanelView::SetAchieved() {
    _progressionStep = E_ProgressionStep::Achieved;
    GO_Frame_Achieved->SetActive(true);
    // A quest that completes by itself counts as already tapped, so the check after Co_Achieve
    // claims it. Co_Achieve reads the flag too, hence it is set before the effect starts.
    _isPressedGetReward = _questData->ImmediatelyComplete;
    StartEffect(Co_Achieve());
}
Routine QuestPanelView::Co_Achieve() {
    AMT_Achieved->Play("Achieving");
    // Runs beside the effect, not as part of it: its wait has no limit and must not hold back a
    // claim.
    if (!_isPressedGetReward && GameScene::IsReady()) StartRoutine(Co_Announce(_questId));
    co_await Seconds(C_AchievingTime);
    EndEffect();
}
// It rings when it can be seen: neither over the fall of a giant nor over a chest that opens.
Routine QuestPanelView::Co_Announce(int32_t quest) {
    co_await Until([] { return !CameraManager::IsShowing() && !ViewManager::IsWorldCovered(); });
    // During the wait the quest may have been claimed or replaced; the id passed by value tells
    // which one was meant.
    if (_questId != quest || _progressionStep != E_ProgressionStep::Achieved) co_return;
    AMT_Achieved->Play("Achieving");
    SoundManager::PlaySfx("UI_Achieved");
}

void QuestPanelView::SetCompleted() {
    if (!_isInit) return;
    // Step and effect come before TryCompleteQuest, because the next quest can arrive inside that
    // call and set the step to InProgress. Setting Completed afterwards would undo that.
    _progressionStep = E_ProgressionStep::Completed;
    StartEffect(Co_Complete());
    // Kept because _questData may already point to the next quest when the call returns, while the
    // card must show the reward of this one.
    const QuestData* quest = _questData;
    int32_t next; // it is usually received within the call, and shown here while the effect still runs
    // The group has moved on, for instance by a claim in the popup, so nothing is claimed here.
    // When the effect ends, the panel loads the group's current quest.
    if (QuestManager::GetCurrentQuestId(_questGroupId) != _questId) return;
    if (QuestManager::TryCompleteQuest(_questGroupId, next, RewardSpreadPos())) ShowUncounted(*quest);
}
// What flies into no counter is shown as a card.
void QuestPanelView::ShowUncounted(const QuestData& quest) {
    // Has a meaning for stackable items only; the condition below checks the reward type before
    // kind is used.
    auto kind = E_StackableItemType(quest.Reward_Param);
    auto* menu = ViewManager::GetView<LobbySideMenuButtons>();
    if (quest.Reward_Type_Enum == E_ItemType::StackableItem && menu && !StackableItemHudPool::GetItemHud(kind))
        menu->PutIn(ItemFormFillInfo::CreateFillInfo_StackableItem(kind, quest.Reward_Value), true);
}
Routine QuestPanelView::Co_Complete() {
    SoundManager::PlaySfx("UI_Done");
    SoundManager::PlaySfx("UI_Page");
    _AMT_Appear->Play("Disappear");
    co_await Seconds(C_RefreshTickInterval);
    EndEffect();
}

// ---- Taps

void QuestPanelView::OnButtonEvent(Button* button) {
    if (!_isInit || TimeManager::TimeScale() == 0) return;
    if (BTN_Achieved == button && _progressionStep == E_ProgressionStep::Achieved) {
        // A tap during the achieve effect is not lost: the check returns now, and EndEffect
        // repeats it with the flag set.
        _isPressedGetReward = true;
        CheckProgressProceed();
    } else if (BTN_Progress == button) {
        SoundManager::PlaySfx("UI_Click_Switch");
        FocusQuestTarget();
    }
}
void QuestPanelView::FocusQuestTarget() {
    E_GlobalEventType type = _questData->Condition_Type_Enum;
    // An enemy quest moves the camera only if a spawn group of that enemy is found. Otherwise it
    // opens the popup, like the types without a place of their own.
    if (type == Build_SpecificBuilding || type == Build_SpecificBuilding_LevelUp ||
        (type == Kill_SpecificEnemy && WorldManager::Instance().FindEnemySpawnGroup(_questData->Condition_Param)))
        return QuestDisplay::FocusCameraToQuest(_questData);
    if (type != EmptyCargo) return QuestViewManager::ShowQuestPopup(_questId);
    CameraManager::ReserveFocusCamera({.KeyName = CameraManager::GetQuestKey(_questId),
                                       .TargetTF = WorldManager::Instance().TF_Home(),
                                       .IsToGoal = true,
                                       .StartCallBack = [] { TimeManager::StartStopMotion(5); }});
}

// ---- All panels

void QuestPanelViewList::Init() {
    // Groups already active get their panels here; later ones come through the event.
    if (auto* quests = QuestManager::ActiveQuestInfos())
        for (auto& [groupId, info] : *quests) AddQuestPanel(groupId);
    QuestManager::OnQuestReceived.Add(this, &QuestPanelViewList::AddQuestPanel);
    QuestManager::OnQuestAllCleared.Add(this, &QuestPanelViewList::RemoveQuestPanel);
}
void QuestPanelViewList::Release() {
    QuestManager::OnQuestReceived.Remove(this, &QuestPanelViewList::AddQuestPanel);
    QuestManager::OnQuestAllCleared.Remove(this, &QuestPanelViewList::RemoveQuestPanel);
}
void QuestPanelViewList::AddQuestPanel(int32_t groupId) {
    auto* info = QuestManager::GetQuestInfo(groupId);
    // The event also comes for a group's following quests. Its panel is there by then and updates
    // itself through its own handler.
    if (_panels.Contains(groupId) || !info || info->IsClearedAll) return;
    auto* quest = QuestData::Get(info->QuestId);
    if (!quest) return;
    if (quest->Quest_Type_Enum == E_QuestType::MagicStone) return Log::Info("영혼석 타입의 퀘스트는 패널에 표시하지 않습니다.");
    auto* panel = ObjectUtil::Instantiate(_originQuestPanel.Get(), _questPanelViewContainer->GetObject());
    if (!panel) return Log::Error("[QuestPanelViewList] QuestPanelView 생성 실패!");
    // Entered before Init, so a call for this group during Init finds the panel and makes no
    // second one.
    _panels[groupId] = panel;
    panel->Init(groupId);
}
void QuestPanelViewList::RemoveQuestPanel(int32_t groupId) {
    auto* panel = _panels.Find(groupId);
    // Groups without a panel, such as those of MagicStone quests, end here. The entry is erased
    // only after Release, which is reached through a pointer into the map.
    if (!panel) return;
    (*panel)->Release();
    _panels.Remove(groupId);
}

} // namespace Vantrel
