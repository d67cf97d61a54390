/*
 * Brings up the game scene in one pass: first the program's parts, then the stage, then what
 * depends on the world, such as the menu and the tutorial step. At the end the fade is started or
 * left to the loader, and the scene is reported as ready.
 */
#include "Game/Start/GameStarter.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Launch.h"
#include "Framework/Core/Loader.h"
#include "Game/Battle/Player.h"
#include "Game/Common/AnalyticsHelper.h"
#include "Game/Common/ViewManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/IngameRV/IngameRVManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Types/GameScene.h"
#include "Game/UI/FadeOutView.h"
#include "Game/UI/LobbySideMenuButtons.h"
#include "Game/UserCurrency/PlayerLevel.h"

namespace Vantrel {

COMPONENT(GameStarter)

static PerRun<bool> hasLoaded;
// Start sets this after the steps above it have succeeded; if one of them throws, it stays unset.
bool GameStarter::LoadFinished() { return *hasLoaded; }
bool GameScene::IsReady() { return GameStarter::LoadFinished(); }

// A free function, so that Start can call it directly or hang it on the loader's event.
static void FadeIn() {
    if (auto* fade = ViewManager::GetView<FadeOutView>()) fade->StartFadeIn(1, nullptr, true);
}

// Nobody waits for ever at a picture that loads.
void GameStarter::Start() try {
    _programLoader.Init();
    WorldManager::Instance().LoadStage(_firstWorld.Get());
    AnalyticsHelper::SendAppStartEvent(PlayerLevel::Level(), WorldManager::Instance().UnlockedStage());
    if (!Player::Instance()->IsCarryingChest()) { // it isn't in his arms again: he has to pick one up
        OnBoardingManager::ChangeStepIf(E_TutoProgress::ChestPickedUp, E_TutoProgress::PickUpChest);
        OnBoardingManager::ChangeStepIf(E_TutoProgress::ChestPickedUp2, E_TutoProgress::PickUpChest2);
    }
    if (auto* menu = ViewManager::GetView<LobbySideMenuButtons>()) menu->RefreshUI(); // now it knows the buildings
    IngameRVManager::ShowView();
    // If loading is already over there is no completion left to wait for, so the fade begins at
    // once.
    if (Quorvel::Loader::IsDone())
        FadeIn();
    else
        Quorvel::Loader::OnLoadComplete.Add(&FadeIn); // its picture still covers the world
    *hasLoaded = true;
    Launch::SetPlayable();
} catch (const std::exception& error) {
    // The try block spans the whole body of Start, so a standard exception from any step ends up
    // here and ends the program.
    Log::Exception(error, "GameStarter.Start");
    Log::Error("The game can't start: a part of it is missing or damaged. Install the game again.");
    Device::ExitCode = 1;
    Device::Quit();
}

} // namespace Vantrel
