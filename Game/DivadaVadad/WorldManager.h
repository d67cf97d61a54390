#pragma once
#include "Game/Common/ManagerBase.h"
#include "Game/DivadaVadad/StageController.h"
#include "Game/DivadaVadad/World.h"
#include <memory>

namespace Vantrel {

class BuildingBase;
class BuildingController;
class BuildingManager;
class EnemySpawner;
class SaveData_World;

// The open world as the others see it: its fixed places, which stages are open, and where the hero is.
class WorldManager : public ManagerBase<WorldManager> {
public:
    WorldManager();
    ~WorldManager() override;
    static WorldManager& Instance() { return _Instance(); }

    void LoadStage(World* world); // binds it and brings the hero into it
    bool IsInit() const { return _saveDataWorld != nullptr; }

    static void EnterStage(int32_t stage); // the hero came into it
    int32_t UnlockedStage() const;         // the highest open one
    void SetUnlockedStage(int32_t value);  // only ever rises
    int32_t CurrentStage() const;
    void SetCurrentStage(int32_t value);
    bool IsStageUnlockFinish() const { return _stageController.IsStageUnlockFinish(UnlockedStage()); } // no gate is opening
    void UnlockedStage_EnemyKill(int32_t enemyId, int32_t bossIndex);                                  // opens what the boss guarded

    int64_t LastAppExitTick() const; // -1 without a record
    void SetLastAppExitTick(int64_t value);
    int64_t CurTotalAcculateTime() const;
    Vector3 LoadedPlayerPosition() const;
    void ReserveSave();

    // Places; none before a world is loaded
    Vector3 StartingPosition() const { return _startingPosition; }
    Vector3 RebirthPosition() const; // at the bonfire, once it burns
    SceneObject* TF_Start() const { return Point(&World::TF_Start); }
    SceneObject* TF_Home() const { return Point(&World::TF_Home); }
    SceneObject* TF_Portal() const { return Point(&World::TF_Portal); }
    SceneObject* TF_WorldCenter() const { return Point(&World::TF_Center); }
    SceneObject* TF_MainNPC() const { return Point(&World::TF_MainNPC); }

    // Buildings, by their table rows
    BuildingController* GetBuildingController(int32_t id) const; // or none
    BuildingController* GetBuildingController(std::string_view key) const;
    bool TryGetBuildingObject(int32_t id, BuildingBase*& building) const;
    int32_t GetBuildingLevel(const std::string& key) const; // 0 until it is built
    void ChangeChestBuildingModel(const std::string& name);
    int32_t BonfireLevel() const;
    void SetBonfireLevel(int32_t level);
    void ReserveSaveBuilding();

    EnemySpawner* FindEnemySpawnGroup(int32_t enemyId) const; // none when nobody has it
    void UpdateTargetQuestMarker();
    void CheatToggleInvinsibleEnemySpawner(bool isOn);
    void CheatResetMainQuestObject();
    void CheatResetStageBlockers(int32_t stage) { _stageController.CheatLockStage(stage); }

    bool OnInit() override;
    void OnRelease() override;

private:
    SceneObject* Point(SceneObject* (World::*point)() const) const { return _world ? (_world.Get()->*point)() : nullptr; }
    void OnQuestChanged(int32_t) { UpdateTargetQuestMarker(); }

    std::shared_ptr<SaveData_World> _saveDataWorld;
    StageController _stageController;
    std::unique_ptr<BuildingManager> _buildingManager;
    Ref<World> _world;
    Vector3 _startingPosition;
};

} // namespace Vantrel
