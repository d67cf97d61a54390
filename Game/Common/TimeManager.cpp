/*
 * Runs the game's clock on top of the engine's and notes once a second that the session is alive.
 * Init makes a component whose Update moves the timers on by engine time and run->time by scaled
 * time; so a stop motion comes to its end although the game's clock stands. What changes the scale
 * ends in InvokeTimeScaleChanged. All state lies in run.
 */
#include "Game/Common/TimeManager.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Game/Common/GameTimer.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_World.h"
#include "Game/Types/Moment.h"
#include <algorithm>
#include <utility>

namespace Vantrel {

struct ClockRun {
    Holders stops{&TimeManager::InvokeTimeScaleChanged};
    GameTimer stopMotion, slowMotion, tick, session;
    double time = 0;     // a phone may play for days
    float timeScale = 1; // of the slow motion
    float gameSpeed = 1;
    int64_t lastSession = 0;
    bool isToldOfSleep = false; // whoever works meanwhile was told
};
static PerRun<ClockRun> run;

static void SaveLastSessionTime() {
    auto world = SaveDataManager::GetData<SaveData_World>();
    if (!world) return;
    world->LastAppExitTick = Moment::Now();
    world->ReserveSave();
}

// What came in meanwhile is counted in this one, and must not be counted again.
static void SaveSessionTimeNextFrame() {
    run->isToldOfSleep = true;
    // Puts the timer at its alarm, so CountSession comes with the next Update and not up to a
    // second later.
    run->session.SetTime(run->session.AlarmTime());
}

// A computer that is shut in the middle of the game says nothing: it is told as if it had been put aside.
static void CountSession() {
    constexpr double nap = 60;
    auto world = SaveDataManager::GetData<SaveData_World>();
    // The exchange stands first, so the flag is cleared even when there is no world data.
    bool isKnown = std::exchange(run->isToldOfSleep, false) || !world;
    if (isKnown || Moment::Now() < world->LastAppExitTick + Moment::Ticks(nap)) return SaveLastSessionTime();
    int64_t lastSession = world->LastAppExitTick;
    Scene::Pause(true);
    // Pausing lets OnPause write the present moment here. The old one is put back before the game
    // resumes, so whoever then asks how long it was away gets the true span.
    world->LastAppExitTick = lastSession;
    Scene::Pause(false);
}

// Moves the clock before anybody else reads it, so a stop ends for all in the same frame.
class TimeManagerMono : public Component {
public:
    static constexpr int UpdateOrder = -1000;
    void Update() override {
        float deltaTime = Time::DeltaTime();
        for (GameTimer* timer : {&run->slowMotion, &run->stopMotion, &run->tick, &run->session}) timer->ElapsedTime(deltaTime);
        // Comes after the timers: when a stop motion ends in this frame, its alarm has already run
        // and the frame counts.
        run->time += deltaTime * TimeManager::TimeScale();
    }
    void OnPause(bool isPaused) override { isPaused ? SaveLastSessionTime() : SaveSessionTimeNextFrame(); }
};

static void Bind(GameTimer& timer, void (*listener)()) {
    // Removed first, so a second Init does not make the listener run twice for one alarm.
    timer.RemoveAlarmListener(listener);
    timer.AddAlarmListener(listener);
}
static void StartEverySecond(GameTimer& timer, void (*listener)()) {
    Bind(timer, listener);
    timer.SetRepeat(true);
    timer.StartTimer(1);
}

static void Tick() { TimeManager::OnTick(); }

void TimeManager::Init() {
    static Ref<TimeManagerMono> _monoInstance;
    if (!_monoInstance) {
        SceneObject* object = SceneObject::Create("TimeManagerMono");
        Scene::Keep(object);
        _monoInstance = object->AddComponent<TimeManagerMono>();
    }
    Bind(run->stopMotion, &EndStopMotion);
    Bind(run->slowMotion, &EndSlowMotion);
    StartEverySecond(run->tick, &Tick);
    auto world = SaveDataManager::GetData<SaveData_World>();
    // Read before the session timer starts, since CountSession overwrites LastAppExitTick. At 0
    // nothing was saved yet, and the present moment stands in.
    run->lastSession = world && world->LastAppExitTick ? world->LastAppExitTick : Moment::Now();
    StartEverySecond(run->session, &CountSession);
    // Marks the time since the last run as known, or CountSession would take it for a sleep and
    // pause the game.
    SaveSessionTimeNextFrame();
}

float TimeManager::CurTime() { return float(run->time); }
float TimeManager::GameSpeed() { return run->gameSpeed; }
int64_t TimeManager::LastSessionTime() { return run->lastSession; }
// A slow motion of 0.5 at game speed 2 gives 1; a running stop motion or a held stop gives 0
// whatever the factors are.
float TimeManager::TimeScale() { return run->stopMotion.TimeOver() && !run->stops ? run->timeScale * run->gameSpeed : 0; }
float TimeManager::DeltaTime() { return std::max(Time::DeltaTime() * TimeScale(), 0.f); }

void TimeManager::SetGameSpeed(float gameSpeed) {
    run->gameSpeed = gameSpeed;
    InvokeTimeScaleChanged();
}

Hold TimeManager::Stop() {
    Hold stop = run->stops.Take();
    InvokeTimeScaleChanged();
    return stop;
}
void TimeManager::StartStopMotion(float time) {
    if (!(time > 0)) return;
    run->stopMotion.StartTimer(time);
    InvokeTimeScaleChanged();
}
void TimeManager::EndStopMotion() {
    run->stopMotion.ResetAndStop();
    InvokeTimeScaleChanged();
}
void TimeManager::StartSlowMotion(float time, float timeScaleMult) {
    if (!(time > 0)) return;
    run->slowMotion.StartTimer(time);
    run->timeScale = timeScaleMult;
    InvokeTimeScaleChanged();
}
void TimeManager::EndSlowMotion() {
    run->slowMotion.ResetAndStop();
    run->timeScale = 1;
    InvokeTimeScaleChanged();
}

} // namespace Vantrel
