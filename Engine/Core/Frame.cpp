#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Core/Routine.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"

namespace Engine {

FrameSteps& Steps() {
    static FrameSteps steps;
    return steps;
}

static bool isHeld = false;
void HoldGame(bool isHeldNow) { isHeld = isHeldNow; }

// Something lies over the game: only that can be touched, and only that is drawn anew.
static void RunHeldFrame() {
    Time::HoldFrame();
    Log::Deliver();
    Steps().devices();
    Steps().touches();
    Steps().layout();
    if (Steps().draw) Steps().draw();
    Steps().writing();
}

void RunFrame() {
    if (isHeld) return RunHeldFrame();
    Time::BeginFrame();
    Log::Deliver();
    Scene::ChangeIfDue();
    Steps().devices();
    Steps().touches();
    Steps().contacts();
    Routines::Step(Routine::When::Fixed);
    Scene::StartAndUpdate();
    Routines::Step(Routine::When::Frame);
    Steps().animation();
    Scene::LateUpdate();
    Steps().scrolling();
    Steps().layout();
    if (Steps().draw) Steps().draw();
    Routines::Step(Routine::When::Drawn);
    Scene::DestroyDoomed();
    Steps().writing();
}

static std::vector<void (*)()>& Emptying() {
    static std::vector<void (*)()> all;
    return all;
}
void AtShutdown(void (*empty)()) { Emptying().push_back(empty); }
void Shutdown() {
    Time::SetTimeScale(1);
    Scene::Clear();
    EndRun();
    auto& all = Emptying();
    for (size_t i = all.size(); i-- > 0;) all[i]();
    Scene::DestroyDoomed(); // what the caches let go of
    EndRun();               // what was asked meanwhile began anew
}

} // namespace Engine
