#pragma once

namespace Quorvel {

// Counts the time of play, over all runs.
class SessionTimeTracker {
public:
    static bool IsInitialized();
    static double GetElapsedTimeSeconds(); // of this session; an error before it is initialized
};

} // namespace Quorvel
