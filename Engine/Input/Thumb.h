#pragma once
#include "Engine/Math/Vector.h"
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// A thumb that plays by itself, for tests and for ./play --touch. One gesture a line, each with its second of unscaled time:
//   3.2 tap 360,900                      points count from the upper left, on a screen of 720 x 1280
//   4 drag 360,1000 500,900 for 2        holds on at the end until the time is over; more points share it
//   7 tap OptionView/BTN_Close           a widget by its path; the thumb waits until it can be tapped
class Thumb {
public:
    static bool Load(const std::string& file, std::string& error); // a sentence that names the line
    static bool Read(std::string_view line, std::string& error);
    static void Tap(Vector2 point, double at);
    static void Tap(std::string_view widget, double at);
    static void TapNow(std::string_view widget);                              // gives up in silence when it has gone meanwhile
    static void Drag(std::vector<Vector2> points, double seconds, double at); // as long at each point, the first one left at once
    static bool CanTap(std::string_view widget);                              // it is to be seen, and nothing covers it
    static bool IsIdle();                                                     // all gestures are done
    static void Play();                                                       // moves it on; called when a frame begins

    static Vector2 ToPixels(Vector2 point);
    // Tells where a widget lies in pixels; false when it is not to be seen or cannot be tapped. Set by the canvas.
    static void SetFinder(bool (*find)(std::string_view widget, Vector2& pixel));
};

} // namespace Engine
