#include "Game/OnBoarding/TutoDagger.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Start/GameStarter.h"

namespace Vantrel {

COMPONENT(TutoDagger)

void TutoDagger::Start() { StartRoutine(Co_Show()); }
Routine TutoDagger::Co_Show() {
    co_await Until(&GameStarter::LoadFinished);
    GetObject()->SetActive(!OnBoardingManager::IsDaggerEat());
}

} // namespace Vantrel
