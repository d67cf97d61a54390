// What the game calls and nobody has built yet. Each body answers as if its thing were not there, and does nothing else.
// Whoever builds the real one deletes it here.
#include "Game/DivadaVadad/WorldManager.h"

namespace Vantrel {

// --- World
void WorldManager::ChangeChestBuildingModel(const std::string&) {}

} // namespace Vantrel
