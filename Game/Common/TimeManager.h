#pragma once
#include "Engine/Core/Hold.h"
#include "Engine/Core/PerRun.h"
#include "Game/Types/Names.h"
#include <cstdint>

namespace Vantrel {

// The game's own clock, on which everything in the world lives. It can stand still while the camera shows something, run slowly, or fast.
// Views and countdowns use the engine's clock instead. Stops and slow motion last their time in seconds of play, however fast the game
// runs.
class TimeManager {
public:
    static void Init();

    static float TimeScale(); // 0 during a stop
    static float DeltaTime(); // of this frame
    static float CurTime();
    static float GameSpeed();
    static void SetGameSpeed(float gameSpeed);

    static Hold Stop();                      // until it is let go
    static void StartStopMotion(float time); // by itself over after its time; replaces a running one; nothing for 0 and below
    static void EndStopMotion();
    static constexpr float UNTIL_ENDED = 9999;
    static void StartSlowMotion(float time, float timeScaleMult);
    static void EndSlowMotion();

    // The callback gets the new time scale; it may be the old one.
    template<class T, class C> static void AddOnTimeScaleChangedEvent(T* who, void (C::*callback)(float)) {
        _onTimeScaleChanged.Add(who, callback);
    }
    template<class T, class C> static void RemoveOnTimeScaleChangedEvent(T* who, void (C::*callback)(float)) {
        _onTimeScaleChanged.Remove(who, callback);
    }

    static inline RunEvent<> OnTick;  // once a second
    static int64_t LastSessionTime(); // when the game last ran, a Moment; now at the first start

private:
    friend struct ClockRun;
    static void InvokeTimeScaleChanged() { _onTimeScaleChanged(TimeScale()); }
    static inline RunEvent<float> _onTimeScaleChanged;
};

} // namespace Vantrel
