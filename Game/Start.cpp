/*
 * Leads the program into its first scene. StartGame checks the assets for a normal start and for
 * the scenes that need the app, and loads other scenes unchecked. A scene that needs the app is
 * reached through EmptyScene: there an App and a QuickStart are created, and QuickStart loads the
 * wanted scene once the app is initialized.
 */
#include "Game/Start.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Platform/Device.h"
#include "Engine/Rendering/Land.h"
#include "Engine/Resources/Template.h"
#include "Engine/Services/Script.h"
#include "Framework/Core/App.h"
#include "Framework/Core/Loader.h"
#include "Game/Battle/PanelJoypad.h"
#include "Game/Common/AccountManager.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/SO_ConfigData.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/UI/UIGroupManager.h"

namespace Vantrel {

// The way to a scene in the middle of the game: the same start-up, but nothing is shown and nobody is waited for.
class QuickStart : public Component {
public:
    std::string scene;
    void Start() override { StartRoutine(Co_Start()); }

private:
    Routine Co_Start() {
        while (!App::IsInitialized()) co_await NextFrame();
        // The scene is loaded last, so that its objects find the save data and the account already
        // set up.
        SaveDataManager::Init();
        AccountManager::Init();
        Loader::Skip();
        Scene::Load(scene);
    }
};

static bool NeedsTheApp(const std::string& scene) { // the developers' own scenes stand alone
    // A listed name whose scene doesn't exist counts as not needing the app, and goes straight to
    // Scene::Load.
    return (scene == "SceneSelector" || scene == "Intro" || scene == "DivadaVadad") && Scene::Has(scene);
}

// Without these there is no game, and a torn installation or a wrong line has to be named before anybody needs them.
static bool HasItsAssets() {
    constexpr std::string_view templates[] = {
        "Scenes/Loading",
        "Scenes/EmptyScene",
        "Scenes/SceneSelector",
        "Scenes/Intro",
        "Scenes/DivadaVadad",
        CameraManager::ORIGIN_PATH,
        UIGroupManager::ORIGIN_PATH,
        "Costume/Hero",
        "DivadaVadad/Character/Playable/Player",
        PlayerJoypad::PATH,
        "Building/Building",
        "UserCurrency/Views/CostForm",
        "Gacha/Views/GachaShopPopup",
        "Gacha/Views/RarityRateForm",
        "UI/Parts/MoreBelow",
        "UI/Views/MergeRewardListView",
        "UI/Views/TotalPowerToastView",
        "UI/Views/WeaponAcquireView",
        "UI/Views/WeaponManagementView",
        "UI/Views/WeaponMergeFXView",
    };
    // The config is tried first, then the land; the land isn't loaded if the config is missing.
    std::string_view missing = !SO_ConfigData::Instance()   ? SO_ConfigData::ORIGIN_PATH
                               : !Land::Load("DivadaVadad") ? "World/DivadaVadad"
                                                            : "";
    // After the first gap no more templates are loaded, so the message names the first missing
    // path in this order.
    for (std::string_view path : templates)
        if (missing.empty() && !Resources::LoadTemplate(path)) missing = path;
    if (missing.empty()) return true;
    Log::Error("The game can't start: " + std::string(missing) + " is missing or damaged. Install the game again.");
    // The code is set before Quit, so that whoever launched the program can see that it failed.
    Device::ExitCode = 1;
    Device::Quit();
    return false;
}

void StartGame(const std::string& scene) {
    // An empty name stands for the normal start with "Loading", which needs the assets too.
    if ((scene.empty() || NeedsTheApp(scene)) && !HasItsAssets()) return;
    if (!NeedsTheApp(scene)) {
        Scene::Load(scene.empty() ? "Loading" : scene);
        return;
    }
    Script().AnswerAtOnce();
    // The callback runs when StartGame may long have returned, so it holds its own copy of the
    // name and not the reference.
    Scene::Load("EmptyScene")->onCompleted = [scene] {
        SceneObject* app = SceneObject::Create("App");
        app->AddComponent<App>();
        app->AddComponent<QuickStart>()->scene = scene;
    };
}

} // namespace Vantrel
