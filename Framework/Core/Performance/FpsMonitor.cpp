/*
 * Runs a coroutine that takes frame rates until 100 unpaused seconds are full, then hands over the
 * lowest, the highest and the average. Pauses are summed and taken off the clock.
 * PerformanceManager answers a full window by starting the next.
 */
#include "Framework/Core/Performance/FpsMonitor.h"
#include "Engine/Core/PerRun.h"
#include "Framework/Core/App.h"
#include <algorithm>

namespace QvPerformance {

using namespace Engine;

void FpsMonitor::StartMeasurement(Complete onComplete, LowFps onLowFps) {
    StopMeasurement();
    OnMeasurementComplete = std::move(onComplete);
    OnLowFpsEvent = std::move(onLowFps);
    startTime = Time::UnscaledNow();
    currentCoroutine = Quorvel::App::Coroutine(Co_Measure(this));
}
void FpsMonitor::StopMeasurement() {
    currentCoroutine.Stop();
    ResetMeasurement();
}
// The extremes start at the far ends, so that the first measured frame replaces both.
void FpsMonitor::ResetMeasurement() {
    currentCoroutine = {};
    totalFrameCount = 0;
    totalTime = totalPauseDuration = 0;
    minFps = std::numeric_limits<float>::max();
    maxFps = std::numeric_limits<float>::lowest();
}
void FpsMonitor::Pause() {
    if (isPaused) return;
    isPaused = true;
    pauseStartTime = Time::UnscaledNow();
}
void FpsMonitor::Resume() {
    if (!isPaused) return;
    isPaused = false;
    totalPauseDuration += Time::UnscaledNow() - pauseStartTime;
}

// The callback is copied because StartMeasurement, when called from within it, assigns the member
// anew.
Routine FpsMonitor::Co_Measure(FpsMonitor* self) {
    while (self->isPaused || self->MeasureFrame()) co_await NextFrame();
    // The answer may start the next measurement, so nothing of this one is touched after it.
    if (auto complete = self->OnMeasurementComplete)
        complete(measurementDuration, float(self->minFps), float(self->maxFps), float(self->totalFrameCount / self->totalTime));
}

// Started at 10 and paused from 30 to 50, a window is full at 130: 130 - 10 - 20 = 100. A frame of
// 0.0625 seconds has the rate 16, below 20, and is told; slow frames right after it are not, until
// one of 20 or more ends the dip.
bool FpsMonitor::MeasureFrame() {
    double delta = Time::UnscaledDeltaTime();
    if (delta <= 0) return true; // a frame without length has no rate
    double rate = 1 / delta;
    minFps = std::min(minFps, rate);
    maxFps = std::max(maxFps, rate);
    ++totalFrameCount;
    totalTime = Time::UnscaledNow() - startTime - totalPauseDuration;
    bool isLow = rate < targetFps;
    if (isLow && !isLowFpsTriggered && OnLowFpsEvent) OnLowFpsEvent(float(rate));
    isLowFpsTriggered = isLow;
    return totalTime < measurementDuration;
}

static PerRun<PerformanceManager> _instance;
PerformanceManager& PerformanceManager::Instance() { return *_instance; }
void PerformanceManager::StartMeasurement() {
    _monitor.StartMeasurement([](float, float, float, float) { Instance().StartMeasurement(); }, nullptr);
}
void PerformanceManager::Cleanup() { _instance.Reset(); }

} // namespace QvPerformance
