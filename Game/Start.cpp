#include "Game/Start.h"
#include "Engine/Core/Scene.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Services/Script.h"
#include "Framework/Core/App.h"
#include "Framework/Core/Loader.h"
#include "Game/Common/AccountManager.h"
#include "Game/SaveData/SaveDataManager.h"

namespace Vantrel {

// The way to a scene in the middle of the game: the same start-up, but nothing is shown and nobody is waited for.
class QuickStart : public Component {
public:
    std::string scene;
    void Start() override { StartRoutine(Co_Start()); }

private:
    Routine Co_Start() {
        while (!App::IsInitialized()) co_await NextFrame();
        SaveDataManager::Init();
        AccountManager::Init();
        Loader::Skip();
        Scene::Load(scene);
    }
};

static bool NeedsTheApp(const std::string& scene) { // the developers' own scenes stand alone
    return (scene == "SceneSelector" || scene == "Intro" || scene == "DivadaVadad") && Scene::Has(scene);
}

void StartGame(const std::string& scene) {
    if (!NeedsTheApp(scene)) {
        Scene::Load(scene.empty() ? "Loading" : scene);
        return;
    }
    Script().AnswerAtOnce();
    Scene::Load("EmptyScene")->onCompleted = [scene] {
        SceneObject* app = SceneObject::Create("App");
        app->AddComponent<App>();
        app->AddComponent<QuickStart>()->scene = scene;
    };
}

} // namespace Vantrel
