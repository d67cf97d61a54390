#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Core/Hold.h"
#include "Game/Common/GameTimer.h"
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
    static float CurTime() { return _curtime; }
    static float GameSpeed() { return _gameSpeed; }
    static void SetGameSpeed(float gameSpeed);

    static Hold Stop();                      // until it is let go
    static void StartStopMotion(float time); // by itself over after its time; replaces a running one; nothing for 0 and below
    static void EndStopMotion();
    static void StartSlowMotion(float time, float timeScaleMult);
    static void EndSlowMotion();

    // The callback gets the new time scale; it may be the old one.
    template<class T, class C> static void AddOnTimeScaleChangedEvent(T* who, void (C::*callback)(float)) {
        _onTimeScaleChanged.Add(who, callback);
    }
    template<class T, class C> static void RemoveOnTimeScaleChangedEvent(T* who, void (C::*callback)(float)) {
        _onTimeScaleChanged.Remove(who, callback);
    }

    static inline Event<> OnTick;                                 // once a second
    static int64_t LastSessionTime() { return _lastSessionTime; } // when the game last ran, in ticks of local time; now at the first start

private:
    friend class TimeManagerMono;
    static void Advance(float deltaTime);
    static void InvokeTickEvents() { OnTick(); }
    static void SaveLastSessionTime();
    static void InvokeTimeScaleChanged() { _onTimeScaleChanged(TimeScale()); }

    static inline Holders _stopped{&InvokeTimeScaleChanged};
    static inline GameTimer _stopMotionTimer, _slowMotionTimer, _tickTimer_Seconds, _lastSessionTimer;
    static inline float _curtime = 0;
    static inline float _timeScale = 1; // of the slow motion
    static inline float _gameSpeed = 1;
    static inline int64_t _lastSessionTime = 0;
    static inline Event<float> _onTimeScaleChanged;
};

} // namespace Vantrel
