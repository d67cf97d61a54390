#include "Game/Start.h"
#include "Engine/Core/Scene.h"

namespace Vantrel {

void StartGame(const std::string& scene) { Engine::Scene::Load(scene.empty() ? "Loading" : scene); }

} // namespace Vantrel
