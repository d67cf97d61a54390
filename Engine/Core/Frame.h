#pragma once
#include "Engine/Core/Event.h"

namespace Engine {

// What the ground's folders do within a frame, in this order. Each folder adds its own function; a headless run simply has no drawing.
struct FrameSteps {
    Event<> devices;   // what the glass and the keys did since the last frame
    Event<> touches;   // with the answers of the outside world
    Event<> contacts;  // one pass a frame, as long as the frame
    Event<> animation; // with its events
    Event<> scrolling; // after the late updates
    Event<> layout;
    Event<> drawing;          // raised through `draw`
    void (*draw)() = nullptr; // none when nobody sees this frame
    Event<> writing;          // of files that changed in this frame
};
FrameSteps& Steps();

void RunFrame();
void HoldGame(bool isHeld); // while something of the outside world lies over it: nothing moves, no clock but the real and the wall clock

// Ends all objects and empties all caches, as at the end of a run; tests begin anew after it. Caches add their own emptying.
void Shutdown();
void AtShutdown(void (*empty)());

} // namespace Engine
