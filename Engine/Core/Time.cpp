/*
 * Derives the frame clocks from RealNow(), which is the machine's clock plus skips, or a counter
 * that fixed frames advance. BeginFrame() takes off the time held back and sets the values that
 * the getters repeat until the next frame. What the frame clocks must not see goes into `held`;
 * the wall clock doesn't subtract it and so runs on.
 */
#include "Engine/Core/Time.h"
#include <algorithm>
#include <chrono>
#include <ctime>

namespace Engine {

static constexpr float LongestFrame = 0.25f;                  // after a hitch the game goes on where it was
static constexpr int64_t UnixStart = 621'355'968'000'000'000; // 1970 in ticks

static double Clock() {
    auto now = [] {
        timespec time{};
#ifdef CLOCK_BOOTTIME
        clock_gettime(CLOCK_BOOTTIME, &time); // goes on while a phone sleeps
#else
        clock_gettime(CLOCK_MONOTONIC, &time);
#endif
        return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
    };
    static const double start = now();
    return now() - start;
}
static int64_t MachineUtc() {
    return UnixStart +
           std::chrono::duration_cast<std::chrono::nanoseconds>(std::chrono::system_clock::now().time_since_epoch()).count() / 100;
}

static struct {
    float fixed = 0, scale = 1, delta = 0, unscaledDelta = 0;
    double now = 0, unscaledNow = 0, real = 0, skipped = 0, held = 0, overlaid = 0;
    int32_t frame = 0;
    int64_t utcStart = MachineUtc(), utcSet = 0; // utcSet: what the wall clock is ahead of the source
    bool isFixed = false, hasOffset = false;
    int64_t localOffset = 0;
} t;

float Time::DeltaTime() { return t.delta; }
float Time::UnscaledDeltaTime() { return t.unscaledDelta; }
double Time::Now() { return t.now; }
double Time::UnscaledNow() { return t.unscaledNow; }
double Time::InterfaceNow() { return t.unscaledNow + t.overlaid; }
int32_t Time::FrameCount() { return t.frame; }
float Time::TimeScale() { return t.scale; }
void Time::SetTimeScale(float scale) { t.scale = scale < 0 ? 0 : scale; }
double Time::RealNow() { return t.isFixed ? t.real : Clock() + t.skipped; }

void Time::UseFixedFrames(float seconds) {
    // Read before isFixed is set: from then on RealNow() would only return t.real itself.
    t.real = t.frame ? RealNow() : 0; // a run of fixed frames begins at 0, however long it took to come so far
    t.fixed = seconds;
    t.isFixed = true;
}
bool Time::HasFixedFrames() { return t.isFixed; }
void Time::Skip(double seconds) { (t.isFixed ? t.real : t.skipped) += seconds; }
void Time::Hold(double seconds) { t.held += seconds; }

void Time::BeginFrame() {
    ++t.frame;
    t.real += t.fixed;
    double real = RealNow() - t.held;
    // At 10 s, a frame that comes 3 s later has lost 2.75 s: they go to held, real becomes 10.25
    // and the step 0.25. Longer fixed frames pass whole.
    if (double lost = real - t.unscaledNow - std::max(LongestFrame, t.fixed); lost > 0 && t.frame > 1) {
        t.held += lost;
        real -= lost;
    }
    // The first frame has no earlier one to measure from; what passed before it is no step.
    t.unscaledDelta = t.frame == 1 ? t.fixed : float(real - t.unscaledNow);
    t.unscaledNow = real;
    t.delta = t.unscaledDelta * t.scale;
    t.now += t.delta;
}
void Time::HoldFrame() {
    t.real += t.fixed;
    double real = RealNow();
    t.overlaid += real - t.held - t.unscaledNow;
    // With the whole gap in held, the next BeginFrame() measures from here and Now() doesn't jump.
    t.held = real - t.unscaledNow;
    t.delta = t.unscaledDelta = 0;
}

int64_t Time::UtcTicks() {
    return (t.isFixed ? t.utcStart + int64_t(t.real * TicksPerSecond) : MachineUtc() + int64_t(t.skipped * TicksPerSecond)) + t.utcSet;
}
// Adds the difference, as UtcTicks() already contains the earlier setting.
void Time::SetUtcTicks(int64_t ticks) { t.utcSet += ticks - UtcTicks(); }
void Time::SetLocalOffset(int64_t ticks) {
    t.hasOffset = true;
    t.localOffset = ticks;
}
int64_t Time::LocalTicks() {
    int64_t utc = UtcTicks();
    if (t.hasOffset) return utc + t.localOffset;
    time_t seconds = time_t((utc - UnixStart) / TicksPerSecond);
    tm local{};
    // Gives the offset in force at that moment, so summer time follows a clock that was set.
    localtime_r(&seconds, &local);
    return utc + int64_t(local.tm_gmtoff) * TicksPerSecond;
}

} // namespace Engine
