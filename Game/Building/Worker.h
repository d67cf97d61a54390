/*
 * Splits harvesting between a controller, which knows what a whole crew shares, and workers, who
 * each run their own state machine. Workers ask the controller where to go, whether an object is
 * taken and whether the warehouse is full, and hand it their pieces one at a time. The controller
 * creates and destroys them, and they point back to it without owning it.
 */
#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Navigation/NavAgent.h"
#include "Framework/Util/SimpleFSM/SimpleStateMachine.h"
#include "Game/DivadaVadad/HarvestableObject.h"
#include "Game/DivadaVadad/StackPlace.h"
#include <set>

namespace Vantrel {

class Worker;

// The values are keys into the state table built by Worker::Init, listed in the order of an
// undisturbed trip.
ENUM(WorkerStateType, Idle = 0, MoveTaskArea = 1, FindObject = 2, MoveToObject = 3, Task = 4, MoveHome = 5, StoreToWarehouse = 6)

// The crew of a storehouse.
class WorkerController {
public:
    static constexpr int32_t MAX_WORKERS = 50; // whatever a table says

    void Init(Worker* originWorker, SceneObject* workerParent, int64_t workerCargo, int32_t workerCount, StackPlace_Base* storePlace,
              std::vector<Ref<SceneObject>> workPlaces, std::function<void()> onStackItem);
    void Release();
    void SpawnWorkers(int32_t totalWorkerCount); // more, never fewer
    int32_t WorkerCount() const { return int32_t(_workers.size()); }

    Vector3 GetTaskPosition() const; // one of the places where there is work
    // The parent the workers spawn under is also where they unload, so it must be set by Init
    // before this is asked.
    Vector3 GetHomePosition() const { return _workerSpawnParent->Position(); }
    void SetTaskTarget(uint32_t harvestableObjectId, bool isUsed); // nobody else works there
    bool IsTaskingTarget(uint32_t harvestableObjectId) const { return _taskedTargets.contains(harvestableObjectId); }
    // Read only by the idle state, so a worker already out finishes his trip after the flag goes
    // up.
    bool IsMaxWarehouse() const { return _isMaxWarehouse; } // no need to go out
    void SetIsMaxWareHouse(bool isMax) { _isMaxWarehouse = isMax; }
    void CarryToWarehouse(const Worker* worker); // one piece flies from him onto the pile

private:
    // The pattern for copies. It isn't in _workers, so Release doesn't destroy it.
    Ref<Worker> _originWorker;
    Ref<SceneObject> _workerSpawnParent;
    int64_t _workerCargo = 0;
    std::vector<Ref<Worker>> _workers;
    Ref<StackPlace_Base> _storePlace;
    std::vector<Ref<SceneObject>> _workPlaces;
    std::function<void()> _onStackItem;
    bool _isMaxWarehouse = false;
    // Instance ids of claimed objects. The claims count within this crew, as another controller
    // has its own set.
    std::set<uint32_t> _taskedTargets;
};

// A small helper who fells trees or breaks stones by himself and carries home what he got.
class Worker : public BehaviourBase {
public:
    static constexpr int ANIM_LAYER_MOVE = 0, ANIM_LAYER_IDLE = 1, ANIM_LAYER_TASK = 2;

    void Init(WorkerController* owner, int64_t workerCargo);
    void Release();
    E_StackableItemType StackableItemType() const { return _stackableItemType; }
    WorkerStateType CurrentStateKey() const { return _stateMachine.CurrentStateKey(); }

    // Valid between Init and Release, since the pointer is null outside that span.
    WorkerController& Owner() const { return *_owner; }
    int64_t CurCargo() const { return _curCargo; }
    bool IsFullCargo() const { return _curCargo >= _maxCargo; }
    void AddCargoItem(int64_t value);
    float GetTaskCoolTime() const { return _taskAnimCoolTime; }
    int GetTaskOnceCount() const { return _taskOnceCount; }

    void Move(const Vector3& targetPos);
    void StopMove();
    bool IsMoveFinish();
    void CrossFade(const char* state, float time, int layer) { _animator->CrossFade(state, time, layer); }
    void PlayAnim(const char* state, int layer) { _animator->Play(state, layer); }

    HarvestableObject* GetCurrentTaskTarget() const { return _curTaskTarget.Get(); }
    bool TryFindNearestHarvest(); // and claims it
    bool IsRangeHarvestableObject() const;
    void LookTarget(); // a little more with each frame
    void FinishTask();
    void CarryToWarehouse();
    // Both halves matter: after the last piece the cargo is 0 while the routine still runs until
    // the next frame, and a stopped routine can leave cargo behind.
    bool IsFinishCarry() const { return !_coCarry.IsRunning() && _curCargo <= 0; }

    void Update() override { _stateMachine.Update(); }

private:
    Routine Co_Carry();

    Ref<NavAgent> _agent;
    Ref<Animator> _animator;
    float _taskAnimCoolTime = 1; // seconds from blow to blow
    int32_t _taskOnceCount = 3;  // blows for one piece
    float _carryCoolTime = 0.1f;
    E_InteractionType _interactionType = E_InteractionType::None;
    E_StackableItemType _stackableItemType = E_StackableItemType::Unknown;
    float _detectionRange = 8, _taskEnableRange = 1.5f;
    FIELDS(Worker, void, _agent, _animator, _taskAnimCoolTime, _taskOnceCount, _carryCoolTime, _interactionType, _stackableItemType,
           _detectionRange, _taskEnableRange)

private:
    // AddCargoItem keeps _curCargo between 0 and _maxCargo, and a limit of 0 makes IsFullCargo
    // true from the start.
    int64_t _maxCargo = 0, _curCargo = 0;
    Ref<HarvestableObject> _curTaskTarget;
    WorkerController* _owner = nullptr;
    SimpleStateMachine<WorkerStateType> _stateMachine;
    RoutineHandle _coCarry;
};

} // namespace Vantrel
