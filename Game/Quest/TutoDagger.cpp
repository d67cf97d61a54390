/*
 * Decides once, as soon as the scene is ready, whether the dagger's object is active.
 */
#include "Game/Quest/TutoDagger.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Statics/QuestData.h"
#include "Game/Types/GameScene.h"

namespace Vantrel {

COMPONENT(TutoDagger)

void TutoDagger::Start() { StartRoutine(Co_Show()); }
Routine TutoDagger::Co_Show() {
    co_await Until(&GameScene::IsReady);
    auto* quest = QuestManager::CurrentQuest();
    // The quest outweighs the record: while it asks for the dagger, one already taken is shown
    // again.
    bool isAskedFor = quest && quest->Condition_Type_Enum == E_GlobalEventType::Guide_AcquireTutoDagger;
    GetObject()->SetActive(isAskedFor || !OnBoardingManager::IsDaggerEat());
}

} // namespace Vantrel
