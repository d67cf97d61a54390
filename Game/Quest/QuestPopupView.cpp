/*
 * Fills the popup of a single quest and decides which window a quest opens in. Show reads
 * everything once from the quest's data and its group's progress, and the confirm button acts on
 * that reading. QuestViewManager sends MagicStone quests to MainQuestView and the rest to this
 * popup; its calls do nothing but log until Init has been called.
 */
#include "Game/Quest/QuestPopupView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Text/Format.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/Quest/MainQuestView.h"
#include "Game/Quest/QuestDisplay.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Quest/QuestViewManager.h"
#include "Game/Statics/QuestData.h"

namespace Vantrel {

COMPONENT(QuestPopupView)

void QuestPopupView::Show(std::function<void()>, const Args& datas) {
    // The quest id has to be the first argument, and exactly an int32_t. Both error paths leave
    // before the window is activated.
    if (datas.empty() || !datas[0].Is<int32_t>()) return Log::Error("[QuestPopupView]RefreshData 파라미터 에러");
    auto id = datas[0].As<int32_t>();
    auto* quest = QuestData::Get(id);
    if (!quest) return Log::Error(Format("[QuestPopupView]questData가 없습니다. questId({0})", id));

    GetObject()->SetActive(true);
    _groupId = quest->GroupId;
    // Holds for as long as the popup is open: a quest achieved meanwhile keeps its "OK" and is not
    // claimed by it.
    _achieved = QuestManager::IsAchievedQuest(_groupId);
    float rate;
    int64_t progress, condition;
    QuestDisplay::GetQuestProgression(_groupId, rate, progress, condition);
    IMG_QuestIcon_Cond->SetSprite(QuestDisplay::GetQuestIcon(id));
    TMP_CondCount->SetText("X" + Exrensions::To1000KFormat(quest->Condition_Value));
    TMP_Content_Title->SetText(quest->Title);
    TMP_Content_Desc->SetText(QuestDisplay::GetDescText_FilledWithConditions(id));
    _progressView->SetText(Exrensions::To1000KFormat(progress) + "/" + Exrensions::To1000KFormat(condition));
    _progressView->SetProgress(rate);
    Sprite* reward = QuestDisplay::GetRewardIcon(id);
    // A quest without a reward icon hides the arrow and the reward; the pointer serves as the
    // condition.
    _GO_Arrow->SetActive(reward);
    _GO_Reward->SetActive(reward);
    if (reward) IMG_QuestIcon_Reward->SetSprite(reward);
    TMP_RewardCount->SetText("X" + Exrensions::To1000KFormat(quest->Reward_Value));
    TMP_Confirm->SetText(_achieved ? "Complete" : "OK");
    SoundManager::PlaySfx("UI_Page");
}
void QuestPopupView::Hide() {
    // HideQuestPopup also calls this when the other window is the open one, and then no closing
    // sound may play.
    if (!GetObject()->IsActive()) return;
    SoundManager::PlaySfx("UI_Close");
    GetObject()->SetActive(false);
}
void QuestPopupView::OnButtonEvent(Button* button) {
    // The claim comes before Hide, while the reward icon, whose position is passed along, is still
    // on show.
    if (int32_t next; BTN_Confirm == button && _achieved)
        QuestManager::TryCompleteQuest(_groupId, next, IMG_QuestIcon_Reward->GetObject()->Position());
    if (BTN_Confirm == button || BTN_Close == button || BTN_BgBlack == button) Hide();
}

// ---- Which window

static PerRun<bool> canShow;
void QuestViewManager::Init() { *canShow = true; }
void QuestViewManager::Release() { canShow.Reset(); }

static bool CheckInitialized() {
    if (!*canShow) Log::Error("[QuestViewManager.CheckInitialized] 매니저가 초기화 되지 않은 상태에서 호출했습니다!");
    return *canShow;
}
void QuestViewManager::ShowQuestPopup(int32_t questId) {
    auto* quest = CheckInitialized() ? QuestData::Get(questId) : nullptr;
    if (!quest) return;
    if (quest->Quest_Type_Enum == E_QuestType::MagicStone)
        ViewManager::ShowView<MainQuestView>();
    else
        ViewManager::ShowView<QuestPopupView>(nullptr, {questId});
}
void QuestViewManager::HideQuestPopup() {
    if (!CheckInitialized()) return;
    ViewManager::HideView<MainQuestView>();
    ViewManager::HideView<QuestPopupView>();
}
void QuestViewManager::ShowMainQuestClearPopup(int32_t stoneIndex) {
    if (!CheckInitialized()) return;
    // Without a MainQuestView there is no effect to show, and the call passes silently.
    if (auto* view = ViewManager::GetView<MainQuestView>()) view->ShowWithMainQuestClearFX(stoneIndex);
}

} // namespace Vantrel
