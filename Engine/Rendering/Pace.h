#pragma once

namespace Engine {

// Keeps the game smooth on weak machines: when frames take too long for a second, the picture leaves something out (Renderer::Quality).
// The next start begins where this one ended, with one thing more, in case the machine was only busy.
class Pace {
public:
    static void Begin();                             // until then the picture is whole
    static void Tell(double seconds, double wanted); // what a frame took, and what it may take

private:
    static void Use(int step);
};

} // namespace Engine
