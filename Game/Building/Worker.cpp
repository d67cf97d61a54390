/*
 * Runs harvesting workers as small state machines and manages the crew they belong to. A trip
 * leads from idling to a work place, on to a claimed object, through blows that fill the cargo,
 * then home to unload piece by piece. The states decide when to move on, while Worker does the
 * walking, searching, turning and unloading they ask for. Crew mates share the controller's set of
 * claimed ids, so they don't pick the same object. Worker::Init has to run before the first
 * Update, since it builds the states and sets the owner they use.
 */
#include "Game/Building/Worker.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Math/Random.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Resources/Template.h"
#include "Game/Common/TimeManager.h"
#include "Game/DivadaVadad/StackableItemHelper.h"

namespace Vantrel {

COMPONENT(Worker)

using enum WorkerStateType;

// ---- What he does

namespace {

// State objects are built once in Worker::Init and reused, so _nextTime carries over from one
// visit to the next unless _Start calls WaitFor.
class State : public SimpleState<WorkerStateType> {
public:
    explicit State(Worker* worker) : _worker(worker) {}

protected:
    void Show(const char* move, const char* idle, float fade = 0.1f) {
        _worker->CrossFade(idle, fade, Worker::ANIM_LAYER_IDLE);
        _worker->CrossFade(move, fade, Worker::ANIM_LAYER_MOVE);
    }
    bool IsTime(float interval) { // once each interval
        // Counted from now, so a long frame gives one pass and no catching up: passing at 10.3
        // with an interval of 1 blocks until the clock is beyond 11.3.
        if (TimeManager::CurTime() <= _nextTime) return false;
        _nextTime = TimeManager::CurTime() + interval;
        return true;
    }
    void WaitFor(float interval) { _nextTime = TimeManager::CurTime() + interval; }

    Worker* const _worker;

private:
    float _nextTime = 0;
};

class State_Idle : public State {
    using State::State;
    WorkerStateType StateKey() const override { return Idle; }
    void _Start(WorkerStateType, const Any&) override {
        WaitFor(1);
        Show("Idle", "Idle", 0.3f);
    }
    void _Update() override {
        if (IsTime(1) && !_worker->Owner().IsMaxWarehouse()) ChangeState(MoveTaskArea);
    }
};

class State_MoveTaskArea : public State {
    using State::State;
    WorkerStateType StateKey() const override { return MoveTaskArea; }
    void _Start(WorkerStateType, const Any&) override {
        Show("Move", "Idle");
        _worker->Move(_worker->Owner().GetTaskPosition());
    }
    void _Update() override {
        if (_worker->IsMoveFinish()) ChangeState(FindObject);
    }
};

class State_FindObject : public State {
    using State::State;
    WorkerStateType StateKey() const override { return FindObject; }
    void _Start(WorkerStateType, const Any&) override { Show("Idle", "Idle"); }
    void _Update() override {
        // The timer is asked first to spare the physics query between tries. A failed search
        // leaves him standing here until the next one.
        if (IsTime(1) && _worker->TryFindNearestHarvest()) ChangeState(MoveToObject);
    }
};

class State_MoveToObject : public State {
    using State::State;
    WorkerStateType StateKey() const override { return MoveToObject; }
    void _Start(WorkerStateType, const Any&) override {
        HarvestableObject* target = _worker->GetCurrentTaskTarget();
        if (!target) return ChangeState(FindObject);
        Show("Move", "Idle");
        _worker->Move(target->GetObject()->Position());
    }
    void _Update() override {
        if (!_worker->GetCurrentTaskTarget()) return ChangeState(FindObject);
        if (!_worker->IsRangeHarvestableObject() && !_worker->IsMoveFinish()) return;
        // He may come within reach while still walking, and LookTarget turns him only once the
        // agent is stopped.
        _worker->StopMove();
        ChangeState(Task);
    }
};

class State_Task : public State {
    using State::State;
    WorkerStateType StateKey() const override { return Task; }
    void _Start(WorkerStateType, const Any&) override {
        WaitFor(_worker->GetTaskCoolTime());
        // The state object is reused, so blows left over from an interrupted target would
        // otherwise count here.
        _blows = 0;
        Show("Idle", "Idle_Battle");
    }
    // The other states fade just the move and idle layers, so the attack has to be cleared from
    // the task layer here.
    void _Finish(WorkerStateType) override { _worker->PlayAnim("Idle", Worker::ANIM_LAYER_TASK); }
    void _Update() override {
        _worker->LookTarget();
        if (!IsTime(_worker->GetTaskCoolTime())) return;
        HarvestableObject* target = _worker->GetCurrentTaskTarget();
        if (!target) return ChangeState(FindObject);
        // Tested before striking, so the blow that used the object up is noticed one cool time
        // later. Cargo is weighed here and not at each piece: a worker who fills up midway works
        // on, and AddCargoItem cuts off the surplus.
        if (target->IsHarvestComplete()) {
            _worker->FinishTask();
            return ChangeState(_worker->IsFullCargo() ? MoveHome : FindObject);
        }
        if (!_worker->IsRangeHarvestableObject()) return ChangeState(MoveToObject);
        target->PlayHarvestAnim();
        _worker->PlayAnim("Attack", Worker::ANIM_LAYER_TASK);
        // With a count of 3, blows one and two merely play the animations, and the third takes hp
        // and earns a piece.
        if (++_blows < _worker->GetTaskOnceCount()) return;
        _blows = 0;
        target->DecreaseHp();
        _worker->AddCargoItem(1);
    }
    int _blows = 0;
};

class State_MoveHome : public State {
    using State::State;
    WorkerStateType StateKey() const override { return MoveHome; }
    void _Start(WorkerStateType, const Any&) override {
        Show("Move", "Idle");
        _worker->Move(_worker->Owner().GetHomePosition());
    }
    void _Update() override {
        if (_worker->IsMoveFinish()) ChangeState(StoreToWarehouse);
    }
};

class State_StoreToWarehouse : public State {
    using State::State;
    WorkerStateType StateKey() const override { return StoreToWarehouse; }
    void _Start(WorkerStateType, const Any&) override {
        _worker->CarryToWarehouse();
        Show("Idle", "Idle");
    }
    void _Update() override {
        if (_worker->IsFinishCarry()) ChangeState(Idle);
    }
};

} // namespace

// ---- The worker

void Worker::Init(WorkerController* owner, int64_t workerCargo) {
    _owner = owner;
    _maxCargo = workerCargo;
    auto states = std::make_shared<SimpleStateMachine<WorkerStateType>::StateSet>();
    (*states)[Idle] = std::make_shared<State_Idle>(this);
    (*states)[MoveTaskArea] = std::make_shared<State_MoveTaskArea>(this);
    (*states)[FindObject] = std::make_shared<State_FindObject>(this);
    (*states)[MoveToObject] = std::make_shared<State_MoveToObject>(this);
    (*states)[Task] = std::make_shared<State_Task>(this);
    (*states)[MoveHome] = std::make_shared<State_MoveHome>(this);
    (*states)[StoreToWarehouse] = std::make_shared<State_StoreToWarehouse>(this);
    _stateMachine.Init(states, this);
    _stateMachine.ChangeState(Idle);
}
void Worker::Release() {
    // The states and the carry routine both reach the owner, so they are shut down before the
    // pointer is cleared.
    _stateMachine.Release();
    _coCarry.Stop();
    _owner = nullptr;
}
void Worker::AddCargoItem(int64_t value) { _curCargo = std::clamp<int64_t>(_curCargo + value, 0, _maxCargo); }

void Worker::Move(const Vector3& targetPos) {
    _agent->SetStopped(false);
    _agent->SetDestination(targetPos);
}
void Worker::StopMove() {
    _agent->SetStopped(true);
    _agent->ResetPath();
}
// Asking also acts: the stop flag is set to the answer, so arrival stops the agent and an
// unfinished walk goes on.
bool Worker::IsMoveFinish() {
    bool hasArrived = _agent->HasArrived();
    _agent->SetStopped(hasArrived);
    return hasArrived;
}

// Takes the first fitting object in the order the physics query lists them, without comparing
// distances. When nothing fits, the previous target stays.
bool Worker::TryFindNearestHarvest() {
    static const uint32_t harvest = Layers::Mask("Harvest");
    for (Collider* collider : Physics::OverlapSphere(GetObject()->Position(), _detectionRange, harvest)) {
        HarvestableObject* found = HarvestableObject::Identify(collider);
        if (!found || found->InteractionType() != _interactionType || found->IsHarvestComplete()) continue;
        if (_owner->IsTaskingTarget(found->GetInstanceID())) continue;
        _curTaskTarget = found;
        _owner->SetTaskTarget(found->GetInstanceID(), true);
        return true;
    }
    return false;
}
bool Worker::IsRangeHarvestableObject() const {
    // Strictly closer than reach plus agent radius: with 1.5 and a radius of 0.5, a distance of
    // 1.9 is in range and 2.0 is not.
    return _curTaskTarget &&
           Distance(GetObject()->Position(), _curTaskTarget->GetObject()->Position()) < _taskEnableRange + _agent->Radius();
}
void Worker::LookTarget() {
    if (!_curTaskTarget || !_agent->IsStopped()) return;
    Vector3 way = (_curTaskTarget->GetObject()->Position() - GetObject()->Position()).Flat();
    // A way of almost no length has no direction to face. The step is a share of the remaining
    // turn, a tenth for a frame of 0.02 seconds, and the clamp keeps frames over 0.2 seconds from
    // overshooting.
    if (way.Length() > 1e-5f)
        GetObject()->SetRotation(Slerp(GetObject()->Rotation(), Quaternion::LookRotation(way), Clamp01(Time::DeltaTime() * 5)));
}
void Worker::FinishTask() {
    if (_curTaskTarget) _owner->SetTaskTarget(_curTaskTarget->GetInstanceID(), false);
}

void Worker::CarryToWarehouse() {
    _coCarry.Stop();
    _coCarry = StartRoutine(Co_Carry());
}
Routine Worker::Co_Carry() {
    float next = TimeManager::CurTime();
    while (true) {
        // Yielding at the top keeps the continue below from spinning inside one frame. The empty
        // cargo is therefore noticed a frame after the last piece left.
        co_await NextFrame();
        if (_curCargo <= 0) co_return;
        if (TimeManager::CurTime() < next) continue;
        next = TimeManager::CurTime() + _carryCoolTime;
        AddCargoItem(-1);
        _owner->CarryToWarehouse(this);
    }
}

// ---- The crew

void WorkerController::Init(Worker* originWorker, SceneObject* workerParent, int64_t workerCargo, int32_t workerCount,
                            StackPlace_Base* storePlace, std::vector<Ref<SceneObject>> workPlaces, std::function<void()> onStackItem) {
    if (workPlaces.empty()) Log::Error("Worker가 이동할 위치 Transform이 없습니다.");
    _originWorker = originWorker;
    _workerSpawnParent = workerParent;
    _workerCargo = workerCargo;
    _storePlace = storePlace;
    _workPlaces = std::move(workPlaces);
    _onStackItem = std::move(onStackItem);
    SpawnWorkers(workerCount);
}
void WorkerController::Release() {
    // The list is emptied before the loop, so whatever releasing a worker sets off can't change
    // the list being walked.
    for (const Ref<Worker>& worker : std::exchange(_workers, {})) {
        if (!worker) continue;
        worker->Release();
        Destroy(worker->GetObject());
    }
    _storePlace = nullptr;
    _workPlaces.clear();
    _onStackItem = nullptr;
}
void WorkerController::SpawnWorkers(int32_t totalWorkerCount) {
    // Counts those already there: with 3 workers a total of 5 adds two, a total of 2 adds none,
    // and 80 stops at 50.
    while (WorkerCount() < std::min(totalWorkerCount, MAX_WORKERS)) {
        Worker* worker = Copy(_originWorker.Get(), _workerSpawnParent.Get());
        // The count is read before the worker joins the list, so the first stands at 0 degrees,
        // the second at 72, and the sixth is back at the first spot.
        worker->GetObject()->SetLocalPosition(Quaternion::Euler(0, 72 * float(WorkerCount()), 0) * Vector3::Forward * 0.8f); // side by side
        worker->GetObject()->SetActive(true);
        worker->Init(this, _workerCargo);
        _workers.emplace_back(worker);
    }
}

Vector3 WorkerController::GetTaskPosition() const {
    return _workPlaces.empty() ? GetHomePosition() : _workPlaces[size_t(Random::Range(0, int(_workPlaces.size())))]->Position();
}
void WorkerController::SetTaskTarget(uint32_t harvestableObjectId, bool isUsed) {
    if (isUsed)
        _taskedTargets.insert(harvestableObjectId);
    else
        _taskedTargets.erase(harvestableObjectId);
}
void WorkerController::CarryToWarehouse(const Worker* worker) {
    if (!_storePlace) return;
    // The callback is copied into the lambda instead of capturing this, so a piece under way keeps
    // its own copy when Release clears _onStackItem.
    StackableItemHelper::InsertIntoPurchasePlace(worker->StackableItemType(), 1, worker->GetObject(), _storePlace->GetObject(),
                                                 [land = _onStackItem](int64_t) {
                                                     if (land) land();
                                                 });
}

} // namespace Vantrel
