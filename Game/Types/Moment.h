#pragma once
#include <cstdint>

namespace Vantrel {

// Moments that outlast a run. The saves keep them as ticks of a clock of the player's own, which summer time and journeys leave alone.
// A phone's clock may still be set, and a file may say anything, so nobody compares moments himself: these put right what can't be.
class Moment {
public:
    static int64_t Now();
    static int64_t Since(int64_t& start);                // ticks; a start that is still to come becomes now
    static int64_t Until(int64_t& end, int64_t longest); // ticks, 0 when it is over; an end further away than its full wait comes nearer
    static int64_t Ticks(double seconds);
};

} // namespace Vantrel
