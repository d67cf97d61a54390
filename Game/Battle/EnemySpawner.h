#pragma once
#include "Framework/Util/BehaviourBase.h"
#include "Game/Battle/Enemy.h"
#include <map>

namespace Engine {
class Text;
} // namespace Engine
namespace Quorvel::Statics {
struct EnemySpawnGroupData;
}
namespace Vantrel {

struct EnemySpawnerStatus;
class EnemyAutoTargetGroup;
class SaveData_EnemySpawner;

// A guard's round.
class PatrolPath {
public:
    explicit PatrolPath(std::vector<Vector3> wayPoints = {}) : _wayPoints(std::move(wayPoints)) {}
    int WayPointCount() const { return int(_wayPoints.size()); }
    Vector3 GetWayPoint(int index) const; // within the path

private:
    std::vector<Vector3> _wayPoints;
};

// What the world says of a place where enemies live.
struct EnemySpawnerPlan {
    std::string SpawnGroupKey, EnemyKey;
    float SpawnRange = 1;
    int32_t MaxSpawnCount = 1;
    bool IsQuestFocusTarget = true;
    PatrolPath Patrol;
    std::vector<Vector3> FlyingPath;
};

// Keeps up to so many enemies of one kind around itself. Once one is missing a time of the wall clock runs, and then they come back, three
// at most: also while the game is closed.
class EnemySpawner : public BehaviourBase {
public:
    static constexpr int ENEMY_SPAWN_BATCH_COUNT = 3;
    static constexpr float MAX_COOLTIME = 9999, FOCUS_ARROW_TIME = 5;

    void Plan(EnemySpawnerPlan plan) { _plan = std::move(plan); }
    void Init(SaveData_EnemySpawner& saveData);
    void Release();
    void UpdateLoop();

    const EnemyData* Data() const { return _enemyData; }
    bool IsQuestFocusTarget() const { return _plan.IsQuestFocusTarget; }
    bool IsEnemySpawned() const { return !_enemyList.empty(); }
    bool IsSpawnOnlyOne() const { return _enemyList.size() == 1; }
    bool IsFullEnemy() const { return int(_enemyList.size()) >= _plan.MaxSpawnCount; }
    const std::vector<Ref<Enemy>>& Enemies() const { return _enemyList; }
    EnemyAutoTargetGroup* AutoTargetGroup() const { return _autoTargetGroup.Get(); }
    void SetAutoTargetGroup(EnemyAutoTargetGroup* group) { _autoTargetGroup = group; }

    // For its enemies
    void OnEnemyDead(Enemy* enemy);
    bool IsOutRetreatRange(const Vector3& position) const;
    void ShowRetreatRange() { Show(_retreatRangeSprite.Get(), true); }
    void HideRetreatRange() { Show(_retreatRangeSprite.Get(), false); }
    bool IsPatrol() const { return _isPatrol; }
    const PatrolPath* GetPatrolPath() const;

    // For quests and the hunt
    SceneObject* GetCameraFocusTarget() const { return IsEnemySpawned() ? _enemyList.front()->GetObject() : GetObject(); }
    void ShowFocusFX(); // an arrow over a group, while the camera visits it
    void SetQuestMarkVisible(bool isVisible);
    void ShowRangeSprite() { Show(_GO_rangeGuideSprite.Get(), true); }
    void HideRangeSprite() { Show(_GO_rangeGuideSprite.Get(), false); }
    bool IsInvinsible() const { return _isInvinsible; }
    void SetIsInvinsible(bool isOn) { _isInvinsible = isOn; }

private:
    static void Show(SceneObject* marker, bool isShown) {
        if (marker) marker->SetActive(isShown);
    }
    float RespawnCoolTime() const;
    std::vector<Vector3> FreeRound() const;
    void CreateEnemy();
    void CreateEnemyMax();
    void UpdateSpawn();
    void UpdateRespawnRemainTime();
    void SetLastRespawnedTimeTick(int64_t tick);
    void StoreCount();
    void CheckQuestType_And_CreateAtLeastOneEnemy(int32_t questGroupId);
    Routine Co_ShowFocusArrow();

    Ref<SceneObject> _GO_rangeGuideSprite, _retreatRangeSprite, _GO_focusArrow;
    FIELDS(EnemySpawner, void, Needed(_GO_rangeGuideSprite), Needed(_retreatRangeSprite), _GO_focusArrow)

private:
    EnemySpawnerPlan _plan;
    const EnemySpawnGroupData* _spawnerdata = nullptr;
    const EnemyData* _enemyData = nullptr;
    SaveData_EnemySpawner* _saveData = nullptr;
    std::shared_ptr<EnemySpawnerStatus> _status;
    float _retreatRange = 0;
    bool _isPatrol = false, _isInvinsible = false, _isInit = false, _questMarkVisible = false;
    std::vector<Ref<Enemy>> _enemyList;
    Ref<EnemyAutoTargetGroup> _autoTargetGroup;
    RoutineHandle _coFocusArrow;
    Ref<Text> _TMP_respawnCoolTime; // bosses only
};

// Spawners between which the hero hunts by himself.
class EnemyAutoTargetGroup : public BehaviourBase {
public:
    void Add(EnemySpawner* spawner);
    std::vector<Enemy*> GetEnemies() const; // that live
    void ShowSpawnerRange();
    void ClearSpawners();

private:
    std::vector<Ref<EnemySpawner>> _spawners;
};

// All spawners of a world.
class EnemySpawnContainer : public BehaviourBase {
public:
    static constexpr float INTERVAL_UPDATE_TIME = 0.1f;

    void Add(EnemySpawner* spawner) { _enemySpawnGroups.emplace_back(spawner); } // saved games count on the order
    void Init();
    void Release();
    EnemySpawner* GetSpawnGroup(int32_t enemyId) const; // where a quest sends the hero; none when nobody has it
    void UpdateTargetQuestMarker(const std::vector<int32_t>& enemyIds);
    void CheatSetInvinsible(bool isOn);

private:
    Routine Co_Update();
    std::vector<Ref<EnemySpawner>> _enemySpawnGroups;
    std::map<int32_t, Ref<EnemySpawner>> _enemySpawnerGroups; // by enemy
    RoutineHandle _spawnerUpdaterCor;
};

// Finds where the hero stands when he begins to hunt by himself.
class EnemySpawnerDetector {
public:
    static constexpr int MAX_COLLIDER_COUNT = 20;

    bool TrySearchSpawners(const Vector3& center, float radius);
    void ShowSpawnerRange();
    void ClearSpawners();
    std::vector<Enemy*> GetEnemies() const;

private:
    Ref<EnemyAutoTargetGroup> _curAutoTargetGroup;
};

} // namespace Vantrel
