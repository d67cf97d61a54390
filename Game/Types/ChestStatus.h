#pragma once
#include "Engine/Text/Json.h"
#include "Game/Types/ChestTypes.h"

namespace Vantrel {

// One owned chest in its slot. Its times are Moments.
struct ChestStatus {
    int32_t ID_Chest = -1;
    int32_t SlotIndex = -1;
    E_ChestOpenState State = E_ChestOpenState::Revealing;
    int64_t RevealStartTimeTick = -1;
    int64_t RevealFinishTimeTick = -1;
    Json Unknown{};
    FIELDS(ChestStatus, void, ID_Chest, SlotIndex, State, RevealStartTimeTick, RevealFinishTimeTick, Unknown)
};

// A place in the world where chests appear, one after another.
struct ChestSpawnerStatus {
    int32_t id = -1; // stays so: the spawner's id is the key under which this is stored
    int32_t SpawnedChestID = -1;
    int64_t RespawnFinishTimeTick = 0;
    int32_t NextChestIndex = 0;
    Json Unknown{};
    FIELDS(ChestSpawnerStatus, void, id, SpawnedChestID, RespawnFinishTimeTick, NextChestIndex, Unknown)

    bool IsChestSpawned() const { return SpawnedChestID != -1; }
    template<class Write> void WriteComputed(Write write) const { write("IsChestSpawned", IsChestSpawned()); }
};

} // namespace Vantrel
