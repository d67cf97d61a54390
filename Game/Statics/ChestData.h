#pragma once
#include "Framework/Statics/DataBase.h"

namespace Quorvel::Statics {

// A kind of chest.
struct ChestData : Data {
    std::string Name;
    std::string PrefabName; // in the field, and its icon
    int RevealTimeSec = 0;
    int RewardGroupId = 0, RateGroupId = 0;

    static std::vector<const ChestData*> GetAllData() { return DataBase::GetValues<ChestData>(); }
    static const ChestData* Get(int id) { return DataBase::Require<ChestData>(id); }
    FIELDS(ChestData, Data, Name, PrefabName, RevealTimeSec, RewardGroupId, RateGroupId)
};

// What one more chest slot costs; the id is the number of slots after it.
struct ChestSlotUnlockCostData : Data {
    int CostType = 0;
    int64_t CostAmount = 0;
    std::string BuildingName; // the chest house with that many slots
    FIELDS(ChestSlotUnlockCostData, Data, CostType, CostAmount, BuildingName)
};

// A place in the world where chests appear, one after another.
struct ChestSpawnerData : Data {
    KEY(Chest_Stage1)
    KEY(Chest_Stage2)
    KEY(Chest_Stage3)
    KEY(Chest_Stage4)
    KEY(Chest_Stage5)
    KEY(Chest_Stage6)

    int RespawnCoolTimeSec = 0;
    std::string ChestRespawnOrder; // chests, separated by ","; it starts again at its end

    // The chest at that place of the order, or -1, and the place of the one after it.
    static int GetNextChestID(int id, int nextChestIndex, int& nextChestIndex_AfterSpawn);

    void ParseJson() override;
    FIELDS(ChestSpawnerData, Data, RespawnCoolTimeSec, ChestRespawnOrder)

private:
    std::vector<int> ChestRespawnOrderList;
};

// What a gift chest holds for players of a level.
struct GiftChestData : Data {
    int level = 0, currency_type = 0;
    int amount = 0, rv_amount = 0; // plain, and for a video

    static std::vector<const GiftChestData*> GetDataByLevel(int level);
    int MultipleNumber() const { return amount > 0 ? rv_amount / amount : 0; }
    FIELDS(GiftChestData, Data, level, currency_type, amount, rv_amount)
};

// When and where gift chests appear for players of some levels.
struct GiftChestSpawnData : Data {
    int MinLevel = 0, MaxLevel = 0;
    int SpawnRate = 0; // of 1000
    int RespawnTime = 0, LifeTime = 0;
    std::string SpawnerIds, SpawnWeights;

    const std::vector<int>& SpawnerIdsArr() const { return _spawnerIdsArr; }
    const std::vector<int>& SpawnWeightArr() const { return _spawnWeightArr; }
    int TotalSpawnWeight() const { return _totalSpawnWeight; }

    void ParseJson() override;
    FIELDS(GiftChestSpawnData, Data, MinLevel, MaxLevel, SpawnRate, RespawnTime, LifeTime, SpawnerIds, SpawnWeights)

private:
    std::vector<int> _spawnerIdsArr, _spawnWeightArr;
    int _totalSpawnWeight = 0;
};

} // namespace Quorvel::Statics
