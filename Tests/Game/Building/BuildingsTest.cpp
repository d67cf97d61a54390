#include "Engine/Core/Scene.h"
#include "Game/Battle/Player.h"
#include "Game/Building/BuildingController.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;
using enum E_StackableItemType;

namespace {

BuildingController& Get(const char* key) { return *WorldManager::Instance().GetBuildingController(DataBase::Get<BuildingData>(key)->id); }
void Stand(Play& play, const SceneObject* place) {
    Player::Instance()->ForceMove(place->Position());
    play.Frames(3);
}

} // namespace

TEST(Buildings, Look) {
    Play play;
    play.UntilGameScene();
    play.Seconds(4);
    OnBoardingManager::SetTutoProgress(E_TutoProgress::PurchaseBonFire);
    UserCurrencyManager::SetStackableItem_Cargo(Stackable_Gold, 12);
    UserCurrencyManager::SetGold(200);
    Player::Instance()->ForceMove(Vector3(0, 0, -8));
    play.Seconds(1);
    play.Shot("/tmp/buildings/a1.png");
    Player::Instance()->ForceMove(Vector3(0, 0, -3));
    play.Seconds(0.6);
    play.Shot("/tmp/buildings/a2.png");
    play.Until([] { return Get(BuildingData::Bonfire).CurLevel() == 1; }, 5);
    play.Seconds(0.3);
    play.Shot("/tmp/buildings/a3.png");
    play.Seconds(3);
    play.Shot("/tmp/buildings/a4.png");
}
