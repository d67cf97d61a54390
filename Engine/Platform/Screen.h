#pragma once
#include "Engine/Core/Event.h"
#include "Engine/Math/Vector.h"
#include <string>

namespace Engine {

// What the player looks at: a window, a phone's glass, or in a headless run only its measures. Pixels count from the lower left.
class Screen {
public:
    static int Width();
    static int Height();
    static Vector2 Size() { return {float(Width()), float(Height())}; }
    static Vector2 SafeMin(); // the corners of what no notch and no rounded edge hides
    static Vector2 SafeMax();
    static void SetSafeArea(Vector2 min, Vector2 max);
    static bool IsLandscape() { return Width() > Height(); }
    static void SetSize(int width, int height);
    static Event<>& OnResize();
    static void SetFrameRate(int framesPerSecond); // at most, and half as many while nobody touches it; 0: as many as there can be
    static void PutAside();                        // as the player does who looks at something else

    // Whether this frame is drawn. Only then is there a drawing context, and only in the step `drawing` may it be used: a headless run
    // makes none before it needs one, so whoever has things in the graphics memory brings them there when they are first drawn.
    static bool IsDrawn();
    static bool SavePng(const std::string& path); // of this frame, after drawing: at EndOfFrame. False when there is nothing to save
};

} // namespace Engine
