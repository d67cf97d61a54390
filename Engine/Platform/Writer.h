#pragma once

namespace Engine {

// The thread behind Files::Later.
class Writer {
public:
    static void Wait(); // until it has nothing left to do; it never waits for itself
};

} // namespace Engine
