#pragma once
#include "Engine/Rendering/Land.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/Names.h"

namespace Vantrel {

class BuildingBase;
class ChestSpawner;
class GiftChestSpawnerController;
class MainQuestObject;
class StageBlocker;

// The world of a scene: a land, and all that stands on it by name: points, gates, zones, pads, places of work. What the land's text says,
// it puts there; each kind of thing has its template in DivadaVadad/World.
class World : public BehaviourBase {
public:
    using Needs = LandRenderer;
    static constexpr float MOOD_CHANGE_TIME = 1.5f;

    void OnCreate() override;
    void Init(); // once
    void Release();
    bool IsInitialized() const { return _isInitialized; }

    SceneObject* TF_Start() const { return _tf_Start.Get(); }
    SceneObject* TF_Home() const { return _tf_Home.Get(); }
    SceneObject* TF_Portal() const { return _tf_Portal.Get(); }
    SceneObject* TF_Center() const { return _tf_Center.Get(); }
    SceneObject* TF_MainNPC() const { return _tf_MainNPC.Get(); }
    const std::vector<Ref<StageBlocker>>& StageBlockers() const { return _stageBlockers; }
    const std::vector<Ref<BuildingBase>>& Buildings() const { return _buildings; }
    class EnemySpawnContainer* EnemySpawnContainer() const { return _enemySpawnContainer.Get(); }
    class MainQuestObject* MainQuestObject() const { return _mainQuestObject.Get(); } // the temple
    const Land* GetLand() const;
    const std::string& MoodOf(int32_t stage) const; // stages below the first look like it, the way back home like the last

private:
    void PutGates();
    void PutPads();
    void PutZones();
    void PutSpawners();
    std::vector<Vector3> RoundOf(const Land::Thing& spawner, std::string_view option, std::string_view word) const;
    void PutTemple();
    void PutScenery();
    void PutTutorial();
    void PutBuildings();
    BuildingBase* PutBuilding(const Land::Thing& thing, float face);
    SceneObject* Put(const Land::Thing& thing, std::string_view part, std::string name, const std::string& model = {});
    SceneObject* PutPoint(std::string_view name);
    Vector3 OnGround(Vector2 place) const;

    Ref<SceneObject> _tf_Start, _tf_Home, _tf_Portal, _tf_Center, _tf_MainNPC;
    std::vector<Ref<StageBlocker>> _stageBlockers;
    std::vector<Ref<BuildingBase>> _buildings;
    std::vector<Ref<ChestSpawner>> _chestSpawners;
    Ref<GiftChestSpawnerController> _giftChestSpawnerController;
    Ref<class EnemySpawnContainer> _enemySpawnContainer;
    Ref<class MainQuestObject> _mainQuestObject;
    bool _isInitialized = false;
};

// Tells which stage the hero has come into.
class LocationEnterTrigger : public BehaviourBase {
public:
    void SetTargetStageID(int32_t stage) { _targetStageID = stage; }
    void Start() override { CheckStage(); }
    void OnContactBegin(Collider* other) override;

private:
    bool CheckStage() const;
    int32_t _targetStageID = -1;
    FIELDS(LocationEnterTrigger, void, _targetStageID)
};

} // namespace Vantrel
