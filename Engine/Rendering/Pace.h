#pragma once

namespace Engine {

// Keeps the game smooth on weak machines: when frames take too long for a second, the picture leaves something out (Renderer::Quality),
// as long as that helps. After some calm time it tries a better one. The next start begins where this one ended.
class Pace {
public:
    static void Begin();                             // until then the picture is whole
    static void Tell(double seconds, double wanted); // what a frame of the world took, and what it may take

private:
    static void Use(int step);
};

} // namespace Engine
