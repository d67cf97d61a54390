/*
 * Decides once, after loading, whether its object shows: it does while the current main quest asks
 * for the dagger, or as long as the dagger has not been taken.
 */
#include "Game/OnBoarding/TutoDagger.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Start/GameStarter.h"
#include "Game/Statics/QuestData.h"

namespace Vantrel {

COMPONENT(TutoDagger)

void TutoDagger::Start() { StartRoutine(Co_Show()); }
Routine TutoDagger::Co_Show() {
    // Quest and tutorial progress are read only once loading has finished.
    co_await Until(&GameStarter::LoadFinished);
    auto* quest = QuestData::Get(QuestManager::GetCurrentQuestId(QuestManager::MAIN_QUEST_GROUP_ID));
    bool isAskedFor = quest && quest->Condition_Type_Enum == E_GlobalEventType::Guide_AcquireTutoDagger;
    GetObject()->SetActive(isAskedFor || !OnBoardingManager::IsDaggerEat());
}

} // namespace Vantrel
