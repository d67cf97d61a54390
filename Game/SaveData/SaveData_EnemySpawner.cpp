/*
 * Hands out spawner ids and keeps a status for each; the statuses are saved, the id counters are
 * not.
 */
#include "Game/SaveData/SaveData_EnemySpawner.h"
#include "Game/SaveData/SaveNode.h"
#include "Game/Statics/EnemySpawnGroupData.h"
#include "Game/Types/Moment.h"
#include <algorithm>

namespace Vantrel {

static constexpr char KEY_ENEMY_SPAWNER_STATUS_LIST[] = "e_list";

void SaveData_EnemySpawner::Members(SaveNode& node) { node.Collection(KEY_ENEMY_SPAWNER_STATUS_LIST, _enemySpawnerStatusList); }

std::string SaveData_EnemySpawner::GenerateUniqueId(int32_t spawnGroupId) {
    // Counts up before use: the first two spawners of group 7 get "7_1" and "7_2".
    return std::to_string(spawnGroupId) + "_" + std::to_string(++_spawnerKeyCountDict[spawnGroupId]);
}

bool SaveData_EnemySpawner::TryGenerateSpawnerStatus(const std::string& uniqueId, const std::string& spawnGroupKey, int32_t maxSpawnCount) {
    auto* group = DataBase::Get<EnemySpawnGroupData>(spawnGroupKey);
    // Checked before the map is touched, so an unknown group leaves no empty entry.
    if (!group) return false;
    auto& status = _enemySpawnerStatusList[uniqueId];
    if (status && status->DataId == group->id) return true;
    // A new spawner starts full; one that changes its group keeps its count up to the new limit: 5
    // with a limit of 3 becomes 3.
    int32_t count = status ? std::min(status->EnemyCount, maxSpawnCount) : maxSpawnCount;
    status = std::make_shared<EnemySpawnerStatus>(uniqueId, group->id, count, Moment::Now());
    return true;
}

} // namespace Vantrel
