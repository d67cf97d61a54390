#pragma once
#include "Engine/Core/PerRun.h"
#include <limits>

namespace Quorvel {

// Measures the frame rate and writes it to the screen log. Its event tells when the average has moved by a whole frame a second.
class FrameHelper {
public:
    static void Init(bool useAvg, int avgCount);
    static void Clear();
    template<class T, class C> static void AddOnChangeFrameListener(T* who, void (C::*listener)(float)) { OnChangeFrame.Add(who, listener); }
    template<class T, class C> static void RemoveOnChangeFrameListener(T* who, void (C::*listener)(float)) {
        OnChangeFrame.Remove(who, listener);
    }
    static void RemoveallOnChangeFrameListeners() { OnChangeFrame.Clear(); }

    static inline bool Visible = true;
    static inline float FPS = 0, MinFPS = std::numeric_limits<float>::max(), MaxFPS = 0, AvgFPS = 0;
    static inline float OldAvgFPS = 0;      // the average told last
    static inline bool ValidAvgFPS = false; // enough frames were measured

private:
    static inline Engine::RunEvent<float> OnChangeFrame;
    friend class FrameMeter;
};

} // namespace Quorvel
