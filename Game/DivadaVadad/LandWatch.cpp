/*
 * Follows the hero over the world's areas each frame and enters a new stage once he has stayed on
 * its land. Update times that stay, and LightVisits asks StageAt about the camera's target too, so
 * the mood can differ from the current stage's while the camera is away.
 */
#include "Game/DivadaVadad/LandWatch.h"
#include "Engine/Rendering/Mood.h"
#include "Framework/Core/Loader.h"
#include "Game/Battle/Player.h"
#include "Game/Common/CameraManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Types/GameScene.h"
#include "Game/UI/FadeOutView.h"

namespace Vantrel {

COMPONENT(LandWatch)

int32_t LandWatch::StageAt(const World& world, const Vector3& place) {
    const Land::Area* area = world.GetLand()->AreaAt({place.x, place.z});
    return area && !area->isWild ? area->stage : 0; // bridges lead over wild ones
}
void LandWatch::Update() {
    if (!GameScene::IsReady() || !Player::IsInit() || !Quorvel::Loader::IsDone()) return; // nobody would see the land's name
    Player* hero = Player::Instance();
    // While a jump pad carries him he counts as over nobody's land, so the lands he passes on the
    // way are not entered.
    int32_t stage = hero->UsingShortCut ? 0 : StageAt(*GetComponent<World>(), hero->CurPosition());
    bool isNew = stage != 0 && stage != WorldManager::Instance().CurrentStage();
    // Only an unbroken stay adds up: one frame on the old land or a bridge puts it back to 0.
    _newLandTime = isNew ? _newLandTime + TimeManager::DeltaTime() : 0;
    // Behind a dark screen there is no wait.
    if (_newLandTime > NEW_LAND_TIME || (isNew && FadeOutView::IsDark())) WorldManager::EnterStage(stage);
    LightVisits(*hero->GetObject());
}

// What the camera visits lies in the light of its own land.
void LandWatch::LightVisits(const SceneObject& hero) {
    auto& world = *GetComponent<World>();
    const SceneObject* seen = CameraManager::Instance()->Tracker()->Target();
    int32_t stage = seen && seen != &hero ? StageAt(world, seen->Position()) : 0;
    // The exchange stores the new stage and hands back the old one, so the mood is set only on a
    // change; a return to 0 brings back the current stage's.
    if (stage == std::exchange(_visitedStage, stage)) return;
    Mood::Set(world.MoodOf(stage ? stage : WorldManager::Instance().CurrentStage()), VISIT_LIGHT_TIME);
}

} // namespace Vantrel
