#pragma once
#include "Game/Common/Names.h"
#include <cstdint>
#include <string>

namespace Vantrel {

// The open world: its stages, gates and places.
class WorldManager {
public:
    static void UnlockedStage_EnemyKill(int32_t enemyId, int32_t bossIndex); // opens what the boss guarded
    static void ChangeChestBuildingModel(const std::string& name);
};

} // namespace Vantrel
