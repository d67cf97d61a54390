#pragma once
#include <cstdint>

namespace Engine {

// The engine's clocks, in seconds. All hang on one source: the real clock in a window, frames of one length in tests and headless runs.
class Time {
public:
    // Constant within a frame, which lasts a quarter of a second at most: a hitch is no giant step
    static float DeltaTime(); // follows the time scale
    static float UnscaledDeltaTime();
    static double Now(); // scaled, since the start
    static double UnscaledNow();
    static double InterfaceNow(); // unscaled too, but runs on while something of the outside world lies over the game
    static int32_t FrameCount();
    static float FixedDeltaTime() { return DeltaTime(); } // one step a frame, as long as the frame

    static double RealNow(); // moves on within a frame (not when frames have a fixed length)

    static float TimeScale();
    static void SetTimeScale(float scale); // from the next frame on

    // The wall clock, in ticks of 100 ns since the start of year 1. It can be set, and then runs on from there.
    static constexpr int64_t TicksPerSecond = 10'000'000;
    static int64_t UtcTicks();
    static int64_t LocalTicks();
    static void SetUtcTicks(int64_t ticks);
    static void SetLocalOffset(int64_t ticks); // local time less UTC; the machine's own unless set

    static void UseFixedFrames(float seconds); // every frame has this length, as fast as the machine can
    static bool HasFixedFrames();
    static void Skip(double seconds); // as if nothing had run for so long
    static void Hold(double seconds); // the frames' clocks stood still for so long, while the real one ran on
    static void BeginFrame();         // called by the frame only
    static void HoldFrame();          // one that does not count
};

} // namespace Engine
