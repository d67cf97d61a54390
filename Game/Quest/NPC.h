#pragma once
#include "Engine/Canvas/Text.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/DivadaVadad/InteractionPlace.h"

namespace Vantrel {

ENUM(E_QuestProgressState, Unknown = 0, NotStarted = 1, Accepted = 2, Completed = 3)

// A character of the world that gives the quests of one group. The mark over its head says how things stand; whoever walks up to it gets
// the quest and its window.
class NPC : public BehaviourBase {
public:
    void SetNpcId(int32_t npcId) { _npcId = npcId; }
    void Init();
    void Release();
    void OnQuestCompleted(); // one of its group
    void OnCompletedLastQuest();

    void OnEnable() override;

private:
    Routine Co_Register();
    void OnPlayerEnter();
    void OnPlayerExit();
    void RefreshTalk(int32_t questGroupId);
    void UpdateQuestMarkVisible(E_QuestProgressState progressState);

    int32_t _npcId = 0;
    Ref<InteractionPlace> _interactionPlace;
    Ref<Text> _talkLine; // of the speech bubble
    Ref<Image> _wish;    // on the mark of a quest that is under way
    Ref<SceneObject> _mark_BeforeReceived, _mark_ReceivedButNotComplete, _mark_Completed;
    FIELDS(NPC, void, _npcId, _interactionPlace, _talkLine, _wish, _mark_BeforeReceived, _mark_ReceivedButNotComplete, _mark_Completed)
    int32_t _groupId = -1;
    E_QuestProgressState _state = E_QuestProgressState::Unknown;
    bool _isInit = false;
};

} // namespace Vantrel
