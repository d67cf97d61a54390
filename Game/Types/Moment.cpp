/*
 * Reads the player's clock and measures from or to a saved tick, writing the corrected tick back
 * into the caller's variable.
 */
#include "Game/Types/Moment.h"
#include "Framework/Core/User.h"
#include "Game/Types/Names.h"
#include <algorithm>

namespace Vantrel {

int64_t Moment::Now() { return User::LocalNow().ticks; } // as far from UTC as at his first start
int64_t Moment::Since(int64_t& start) {
    int64_t now = Now();
    start = std::clamp<int64_t>(start, 0, now);
    return now - start;
}
int64_t Moment::Until(int64_t& end, int64_t longest) {
    int64_t now = Now();
    // With now at 1000 and longest 300, an end of 5000 becomes 1300 and gives 300; an end of 400
    // stays and gives 0.
    end = std::clamp<int64_t>(end, 0, now + longest);
    return std::max<int64_t>(end - now, 0);
}
int64_t Moment::Ticks(double seconds) { return int64_t(seconds * DateTime::TicksPerSecond); }

} // namespace Vantrel
