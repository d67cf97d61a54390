#include "Framework/Core/Loader.h"
#include "Game/Common/AccountManager.h"
#include "Game/Common/Exrensions.h"
#include "Game/SaveData/SaveDataManager.h"

namespace Vantrel {

// Loads what the player has saved, and sends him into the world; the first time through the intro.
class SceneSelector : public Component {
public:
    void Start() override { StartRoutine(Co_Start()); }

private:
    Routine Co_Start() {
        co_await NextFrame();
        if (Loader::IsDone()) co_await NextFrame();
        SaveDataManager::Init();
        AccountManager::Init();
        Exrensions::LoadSceneAsync(AccountManager::HasSeenIntro() ? "DivadaVadad" : "Intro");
    }
};
COMPONENT(SceneSelector)

} // namespace Vantrel
