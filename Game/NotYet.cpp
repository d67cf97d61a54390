// What the game calls and nobody has built yet. Each body answers as if its thing were not there, and does nothing else.
// Whoever builds the real one deletes it here.
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Weapon/WeaponManager.h"

namespace Vantrel {

// --- Weapons
void WeaponManager::ShowDetailView(int32_t, std::function<void()>) {}

// --- World
void WorldManager::ChangeChestBuildingModel(const std::string&) {}

} // namespace Vantrel
