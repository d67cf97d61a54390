#include "Game/Common/TimeManager.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/SaveData/SaveData_World.h"
#include <algorithm>

namespace Vantrel {

// Moves the clock before anybody else reads it, so a stop ends for all in the same frame.
class TimeManagerMono : public Component {
public:
    static constexpr int UpdateOrder = -1000;
    void Update() override { TimeManager::Advance(Time::DeltaTime()); }
};

static void Bind(GameTimer& timer, void (*listener)()) {
    timer.RemoveAlarmListener(listener);
    timer.AddAlarmListener(listener);
}
static void StartEverySecond(GameTimer& timer, void (*listener)()) {
    Bind(timer, listener);
    timer.SetRepeat(true);
    timer.StartTimer(1);
}

void TimeManager::Init() {
    static Ref<TimeManagerMono> _monoInstance;
    if (!_monoInstance) {
        SceneObject* object = SceneObject::Create("TimeManagerMono");
        Scene::Keep(object);
        _monoInstance = object->AddComponent<TimeManagerMono>();
    }
    Bind(_stopMotionTimer, &EndStopMotion);
    Bind(_slowMotionTimer, &EndSlowMotion);
    StartEverySecond(_tickTimer_Seconds, &InvokeTickEvents);
    auto world = SaveDataManager::GetData<SaveData_World>();
    _lastSessionTime = world && world->LastAppExitTick ? world->LastAppExitTick : Time::LocalTicks();
    StartEverySecond(_lastSessionTimer, &SaveLastSessionTime);
}

void TimeManager::Advance(float deltaTime) {
    _slowMotionTimer.ElapsedTime(deltaTime);
    _stopMotionTimer.ElapsedTime(deltaTime);
    _tickTimer_Seconds.ElapsedTime(deltaTime);
    _lastSessionTimer.ElapsedTime(deltaTime);
    _curtime += deltaTime * TimeScale();
}

float TimeManager::TimeScale() { return _stopMotionTimer.TimeOver() && !_stopped ? _timeScale * _gameSpeed : 0; }
float TimeManager::DeltaTime() { return std::max(Time::DeltaTime() * TimeScale(), 0.f); }

void TimeManager::SetGameSpeed(float gameSpeed) {
    _gameSpeed = gameSpeed;
    InvokeTimeScaleChanged();
}

Hold TimeManager::Stop() {
    Hold stop = _stopped.Take();
    InvokeTimeScaleChanged();
    return stop;
}
void TimeManager::StartStopMotion(float time) {
    if (!(time > 0)) return;
    _stopMotionTimer.StartTimer(time);
    InvokeTimeScaleChanged();
}
void TimeManager::EndStopMotion() {
    _stopMotionTimer.ResetAndStop();
    InvokeTimeScaleChanged();
}
void TimeManager::StartSlowMotion(float time, float timeScaleMult) {
    if (!(time > 0)) return;
    _slowMotionTimer.StartTimer(time);
    _timeScale = timeScaleMult;
    InvokeTimeScaleChanged();
}
void TimeManager::EndSlowMotion() {
    _slowMotionTimer.ResetAndStop();
    _timeScale = 1;
    InvokeTimeScaleChanged();
}

void TimeManager::SaveLastSessionTime() {
    auto world = SaveDataManager::GetData<SaveData_World>();
    if (!world) return;
    world->LastAppExitTick = Time::LocalTicks();
    world->ReserveSave();
}

} // namespace Vantrel
