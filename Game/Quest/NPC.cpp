/*
 * Leads a quest giver through NotStarted, Accepted and Completed, and keeps its marks, speech and
 * icon in step. Co_Register waits for the scene, finds the quest group in NpcData and registers
 * with QuestManager. Init needs that group, so it has to come later; it hooks up the quest events
 * and the interaction place. From then on the player's approach accepts a quest, and the end of
 * the group completes the giver.
 */
#include "Game/Quest/NPC.h"
#include "Game/Quest/QuestDisplay.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Quest/QuestViewManager.h"
#include "Game/Statics/QuestData.h"
#include "Game/Types/GameScene.h"

namespace Vantrel {

COMPONENT(NPC)

using enum E_QuestProgressState;

void NPC::OnEnable() { StartRoutine(Co_Register()); }
Routine NPC::Co_Register() {
    co_await Until(&GameScene::IsReady);
    auto* data = DataBase::Get<NpcData>(_npcId);
    if (!data) co_return;
    _groupId = data->QuestGroupId;
    RefreshTalk(_groupId);
    QuestManager::RegisterQuestVender(_groupId, this);
}

void NPC::RefreshTalk(int32_t questGroupId) {
    // The quest events come for other groups too; those leave data null and end here.
    auto* data = questGroupId == _groupId ? DataBase::Get<NpcData>(_npcId) : nullptr;
    if (!data || !_talkLine || !_wish) return;
    // Only an accepted group has a current quest to speak of. In the other states the general Talk
    // is used and the icon stays as it is.
    auto* quest = _state == Accepted ? QuestManager::CurrentQuest(_groupId) : nullptr;
    bool isAchieved = quest && QuestManager::IsAchievedQuest(_groupId) && !data->TalkAchieved.empty();
    // The first that applies wins: TalkAchieved once the quest is achieved, then the quest's own
    // Talk if it has one, then the giver's Talk.
    _talkLine->SetText(isAchieved ? data->TalkAchieved : quest && !quest->Talk.empty() ? quest->Talk : data->Talk);
    if (quest) _wish->SetSprite(isAchieved ? Resources::Load<Sprite>("UI/Icons/gift") : QuestDisplay::GetQuestIcon(quest->id));
}

void NPC::Init() {
    if (_isInit) return;
    // Tested before anything is hooked up, so an unknown group leaves no handlers behind and
    // _isInit stays false.
    if (!QuestManager::GetQuestGroupInfo(_groupId)) return SetEnabled(false);
    _isInit = true;
    QuestManager::OnQuestReceived.Add(this, &NPC::RefreshTalk);
    QuestManager::OnQuestAchieved.Add(this, &NPC::RefreshTalk);
    _interactionPlace->Init([this] { OnPlayerEnter(); }, [this] { OnPlayerExit(); });
    UpdateQuestMarkVisible(QuestManager::IsFinishQuestGroup(_groupId) ? Completed
                           : QuestManager::GetQuestInfo(_groupId)     ? Accepted
                                                                      : NotStarted);
}
void NPC::Release() {
    _interactionPlace->Release();
    // The handlers exist only after a completed Init, so they are removed only then, and just
    // once.
    if (!std::exchange(_isInit, false)) return;
    QuestManager::OnQuestReceived.Remove(this, &NPC::RefreshTalk);
    QuestManager::OnQuestAchieved.Remove(this, &NPC::RefreshTalk);
}

void NPC::UpdateQuestMarkVisible(E_QuestProgressState progressState) {
    // Set before RefreshTalk below, which reads it to choose text and icon.
    _state = progressState;
    auto show = [progressState](const Ref<SceneObject>& mark, E_QuestProgressState state) {
        if (mark) mark->SetActive(progressState == state);
    };
    show(_mark_BeforeReceived, NotStarted);
    show(_mark_ReceivedButNotComplete, Accepted);
    show(_mark_Completed, Completed);
    RefreshTalk(_groupId);
}

void NPC::OnPlayerEnter() {
    // A completed giver does nothing here, nor does one whose state is still Unknown.
    if (_state != NotStarted && _state != Accepted) return;
    // The group may already have a quest received elsewhere; it is not received a second time.
    if (_state == NotStarted && !QuestManager::GetQuestInfo(_groupId)) QuestManager::ReceiveQuest(_groupId);
    UpdateQuestMarkVisible(Accepted);
    QuestViewManager::ShowQuestPopup(QuestManager::GetCurrentQuestId(_groupId));
}
void NPC::OnPlayerExit() { QuestViewManager::HideQuestPopup(); }
void NPC::OnQuestCompleted() {
    if (QuestManager::IsFinishQuestGroup(_groupId)) OnCompletedLastQuest();
}
void NPC::OnCompletedLastQuest() { UpdateQuestMarkVisible(Completed); }

} // namespace Vantrel
