#pragma once
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/Names.h"
#include <map>

namespace Quorvel::Statics {
struct GiftChestSpawnData;
}
namespace Vantrel {

class GiftChestController;

// Lays gift chests out, one at a time: after a while, by chance, at one of several places.
class GiftChestSpawnerController : public BehaviourBase {
public:
    static constexpr int32_t GUIDE_GIFT_SPAWNER_ID = 1001;
    // For the developer's console
    static inline bool ForceSpawn = false;
    static inline int32_t ForceRespawnTime = 0, ForceLifeTime = 0; // seconds; 0: the table's

    void AddSpawner(int32_t id, SceneObject* place, float range);
    void Init();
    void Release();
    void RestartSpanwerSequence();

private:
    struct GiftChestSpawner {
        Ref<SceneObject> place;
        float range;
    };
    int32_t PlayerLevel() const;
    const GiftChestSpawnData* FindSpawnData(int32_t level) const;
    int32_t GetRandSpawner(const GiftChestSpawnData& data) const;
    GiftChestController* SpwanGiftChest(int32_t spawnerId);
    Routine SpawnChestSequence();
    void OnReceiveQuest(int32_t questGroupId);
    void OnClearQuest(int32_t questGroupId);

    std::map<int32_t, GiftChestSpawner> _spawners;
    std::vector<const GiftChestSpawnData*> _bands; // by level
    int32_t _minimumLevel = 0, _maximumLevel = 0;
    Ref<GiftChestController> _chest;
    RoutineHandle _loop;
};

} // namespace Vantrel
