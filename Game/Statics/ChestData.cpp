/*
 * Parses the number lists of the chest tables and serves lookups on them. GetNextChestID walks a
 * spawner's parsed order as a ring, with the position kept by the caller. Gift chest spawn rows
 * turn into parallel id and weight arrays plus a total.
 */
#include "Game/Statics/ChestData.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"

namespace Quorvel::Statics {

void ChestSpawnerData::ParseJson() {
    ChestRespawnOrderList.clear();
    for (const std::string& entry : Split(ChestRespawnOrder, ',')) {
        int chest = -1;
        // -1 is refused as an entry because GetNextChestID returns it for no chest.
        if (TryParse(entry, chest) && chest != -1)
            ChestRespawnOrderList.push_back(chest);
        else
            Log::Error(Format("[ChestSpawnerData.ParseJson] ChestRespawnOrder 에 int로 파싱할 수 없는 값이 있습니다 : id={0}, 문제값={1}",
                              id, entry));
    }
}

int ChestSpawnerData::GetNextChestID(int id, int nextChestIndex, int& nextChestIndex_AfterSpawn) {
    // Set first, so a failed lookup leaves the caller's position unchanged.
    nextChestIndex_AfterSpawn = nextChestIndex;
    auto* row = DataBase::Get<ChestSpawnerData>(id);
    if (!row || row->ChestRespawnOrderList.empty()) {
        Log::Error(Format("[ChestSpawnerData.GetNextChestID] id에 해당하는 데이터가 없습니다! id={0}", id));
        return -1;
    }
    auto& order = row->ChestRespawnOrderList;
    int count = int(order.size());
    nextChestIndex = std::max(nextChestIndex, 0);
    // With three chests, index 2 gives the last one and 0 as the next place; -4 is raised to 0 and
    // leads on to 1.
    nextChestIndex_AfterSpawn = nextChestIndex < count - 1 ? nextChestIndex + 1 : 0;
    return order[nextChestIndex < count ? size_t(nextChestIndex) : 0];
}

std::vector<const GiftChestData*> GiftChestData::GetDataByLevel(int level) {
    auto rows = DataBase::GetValues<GiftChestData>();
    std::erase_if(rows, [level](auto* row) { return row->level != level; });
    return rows;
}

void GiftChestSpawnData::ParseJson() {
    auto convert = [this](const std::string& list, std::vector<int>& numbers) {
        numbers.clear();
        for (const std::string& entry : Split(list, ','))
            if (!TryParse(entry, numbers.emplace_back())) {
                // One bad number empties the whole list, since dropping it alone would shift ids
                // against weights.
                Log::Info("GiftChestSpawnData id({0})에서 string to int[] 변환 실패! ({1})", id, list);
                numbers.clear();
                return;
            }
    };
    convert(SpawnerIds, _spawnerIdsArr);
    convert(SpawnWeights, _spawnWeightArr);
    if (_spawnerIdsArr.size() != _spawnWeightArr.size())
        Log::Info("GiftChestSpawnData id({0})에서 SpawnerIds, SpawnWeights 개수 불일치({1}/{2})", id, _spawnerIdsArr.size(),
                  _spawnWeightArr.size());
    // Summed in 64 bits, so large weights cannot overflow before the narrowing below.
    int64_t total = 0;
    for (int weight : _spawnWeightArr) total += weight;
    _totalSpawnWeight = TruncToInt(double(total));
}

} // namespace Quorvel::Statics
