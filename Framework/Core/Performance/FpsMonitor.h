#pragma once
#include "Engine/Core/Routine.h"
#include <functional>
#include <limits>

namespace QvPerformance {

// Measures the frame rate over windows of unpaused time, and tells of each dip below the target once.
class FpsMonitor {
public:
    using LowFps = std::function<void(float framesPerSecond)>;
    using Complete = std::function<void(float duration, float lowest, float highest, float average)>;

    ~FpsMonitor() { Dispose(); }
    void StartMeasurement(Complete onComplete, LowFps onLowFps);
    void StopMeasurement();
    void ResetMeasurement();
    void Pause();
    void Resume();
    void Dispose() { StopMeasurement(); }

private:
    static Engine::Routine Co_Measure(FpsMonitor* self); // its owner stops it before it goes
    bool MeasureFrame();                                 // false when the window is full

    static constexpr float measurementDuration = 100;
    static constexpr int32_t targetFps = 20;

    double minFps = 0, maxFps = 0, startTime = 0, totalTime = 0, pauseStartTime = 0, totalPauseDuration = 0;
    int32_t totalFrameCount = 0;
    bool isPaused = false, isLowFpsTriggered = false;
    Engine::RoutineHandle currentCoroutine;
    LowFps OnLowFpsEvent;
    Complete OnMeasurementComplete;
};

// Keeps one measurement after another going.
class PerformanceManager {
public:
    static PerformanceManager& Instance();
    void StartMeasurement();
    void Pause() { _monitor.Pause(); }
    void Resume() { _monitor.Resume(); }
    static void Cleanup();

private:
    FpsMonitor _monitor;
};

} // namespace QvPerformance
