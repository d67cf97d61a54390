#pragma once
#include "Engine/Text/Json.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// What is saved of one place where enemies live.
struct EnemySpawnerStatus {
    std::string Id;                    // the same in every run
    int32_t DataId = -1;               // the spawn group's table row
    int32_t EnemyCount = 0;            // alive
    int64_t LastRespawnedTimeTick = 0; // a Moment
    Json Unknown{};
    FIELDS(EnemySpawnerStatus, void, Id, DataId, EnemyCount, LastRespawnedTimeTick, Unknown)
};

} // namespace Vantrel
