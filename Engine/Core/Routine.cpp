#include "Engine/Core/Routine.h"
#include "Engine/Core/Component.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/SceneObject.h"
#include <vector>

namespace Engine {

// Memory of routines, kept by size: a start allocates only when more run than ever before.
static constexpr size_t Grain = 64, Sizes = 64;
static void* freeBlocks[Sizes];
#if __has_feature(address_sanitizer)
static constexpr bool IsKept = false; // so that the sanitizer sees who comes too late
#else
static constexpr bool IsKept = true;
#endif

void* Routine::promise_type::operator new(size_t size) {
    size_t index = (size + Grain - 1) / Grain;
    if (!IsKept || index >= Sizes) return ::operator new(size);
    if (void* block = freeBlocks[index]) {
        freeBlocks[index] = *static_cast<void**>(block);
        return block;
    }
    return ::operator new(index * Grain);
}
void Routine::promise_type::operator delete(void* place, size_t size) {
    size_t index = (size + Grain - 1) / Grain;
    if (!IsKept || index >= Sizes) return ::operator delete(place);
    *static_cast<void**>(place) = freeBlocks[index];
    freeBlocks[index] = place;
}

bool Routine::IsDone() const { return !_place || !_place.promise().leaf; }
Routine::When Routine::WaitsFor() const { return _place.promise().wait ? _place.promise().wait->when : When::Frame; }

bool Routine::Step() {
    if (IsDone()) return false;
    promise_type& root = _place.promise();
    if (root.wait) {
        if (!root.wait->isOver(root.wait)) return true;
        root.wait = nullptr;
    }
    do root.leaf.resume(); // nested ones start and end in this loop: in the same frame, without depth of calls
    while (root.leaf && !root.wait);
    if (root.leaf) return true;
    if (root.error) std::rethrow_exception(std::exchange(root.error, nullptr));
    return false;
}

// One started routine. It hangs in its owner's list, and stays until scheduler and handles let go.
struct Run {
    Routine routine;
    Component* owner = nullptr; // none once it has ended or was stopped
    Run *next = nullptr, *previous = nullptr;
    int holders = 0;
    int32_t frame = 0; // of its latest step
    bool isStepping = false;

    void End(); // takes it out of its owner's list

    static void* operator new(size_t size) { return Routine::promise_type::operator new(size); }
    static void operator delete(void* place, size_t size) { Routine::promise_type::operator delete(place, size); }
};

static std::vector<Run*> running;

static void LetGo(Run* run) {
    if (run && --run->holders == 0) delete run;
}
void Run::End() {
    if (!owner) return;
    (previous ? previous->next : owner->_routines) = next;
    if (next) next->previous = previous;
    next = previous = nullptr;
    owner = nullptr;
}

RoutineHandle::RoutineHandle(Run* run) : _run(run) { ++run->holders; }
RoutineHandle::RoutineHandle(const RoutineHandle& other) : _run(other._run) {
    if (_run) ++_run->holders;
}
RoutineHandle::~RoutineHandle() { LetGo(_run); }
bool RoutineHandle::IsRunning() const { return _run && _run->owner; }
void RoutineHandle::Stop() const {
    if (_run) _run->End();
}

static void StepRun(Run* run) {
    ++run->holders;
    run->isStepping = true;
    run->frame = Time::FrameCount();
    bool goesOn = false;
    const ComponentType& owner = run->owner->GetType();
    try {
        goesOn = run->routine.Step();
    } catch (const std::exception& error) {
        Log::Exception(error, "routine of " + owner.name);
    }
    run->isStepping = false;
    if (!goesOn) run->End();
    LetGo(run);
}

RoutineHandle Routines::Start(Component* owner, Routine routine) {
    if (!owner->GetObject()->IsActiveInHierarchy() || !owner->Exists()) {
        Log::Error(std::string("a routine can't start on the inactive object ") + owner->GetObject()->Name());
        return {};
    }
    Run* run = new Run{std::move(routine), owner};
    if ((run->next = owner->_routines)) run->next->previous = run;
    owner->_routines = run;
    RoutineHandle handle(run);
    StepRun(run);
    if (run->owner) {
        ++run->holders;
        running.push_back(run);
    }
    return handle;
}

void Routines::StopAll(Component* owner) {
    while (owner->_routines) owner->_routines->End();
}

void Routines::Step(Routine::When when) {
    size_t kept = 0, count = running.size();
    for (size_t i = 0; i < count; ++i) {
        Run* run = running[i];
        // One step a frame, also for who started before this pass; only the drawn frame may follow another step.
        if (run->owner && run->routine.WaitsFor() == when && (run->frame != Time::FrameCount() || when == Routine::When::Drawn))
            StepRun(run);
        if (run->owner || run->isStepping) {
            running[kept++] = run;
            continue;
        }
        run->routine = {}; // what it held ends with it, even if somebody still has its handle
        LetGo(run);
    }
    running.erase(running.begin() + ptrdiff_t(kept), running.begin() + ptrdiff_t(count));
}

size_t Routines::Count() { return running.size(); }
void Routines::Clear() {
    for (Run* run : running) {
        run->End();
        LetGo(run);
    }
    running.clear();
    running.shrink_to_fit();
    for (void*& block : freeBlocks)
        while (void* first = block) {
            block = *static_cast<void**>(first);
            ::operator delete(first);
        }
}

} // namespace Engine
