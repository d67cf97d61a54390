// What the game calls and nobody has built yet. Each body answers as if its thing were not there, and does nothing else.
// Whoever builds the real one deletes it here.
#include "Game/Chest/ChestManager.h"
#include "Game/Weapon/WeaponManager.h"

namespace Vantrel {

// --- Chests
void ChestManager::ShowRewards(int32_t, const std::vector<ItemFormFillInfo>&) {}

// --- Weapons
void WeaponManager::ShowDetailView(int32_t, std::function<void()>) {}

} // namespace Vantrel
