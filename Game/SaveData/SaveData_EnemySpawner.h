#pragma once
#include "Framework/Util/OrderedMap.h"
#include "Game/SaveData/SaveDataBase.h"
#include "Game/Types/EnemySpawnerStatus.h"

namespace Vantrel {

// How many enemies live at each place, and since when.
class SaveData_EnemySpawner : public SaveDataBase {
public:
    std::string GenerateUniqueId(int32_t spawnGroupId); // the same for the same spawner, while they ask in the same order in every run
    // Makes the spawner's status, or fits it to another group. False when there is no such group.
    bool TryGenerateSpawnerStatus(const std::string& uniqueId, const std::string& spawnGroupKey, int32_t maxSpawnCount);
    std::shared_ptr<EnemySpawnerStatus> GetStatus(const std::string& uniqueId) const { return _enemySpawnerStatusList.Get(uniqueId); }

    std::string Filename() const override { return "save_enemy_spawner"; }

protected:
    void Members(SaveNode& node) override;

private:
    OrderedMap<std::string, std::shared_ptr<EnemySpawnerStatus>> _enemySpawnerStatusList;
    OrderedMap<int32_t, int32_t> _spawnerKeyCountDict; // ids given out in this run
};

} // namespace Vantrel
