/*
 * Records the rating prompt in analytics, or nothing when there is no verbose sender.
 */
#include "Framework/Core/InappReview.h"
#include "Framework/Core/AnalyticsV3/AnalyticsManager.h"

namespace Quorvel {

void InappReview::Show() {
    if (auto* events = AnalyticsManager::Instance().VerboseEvent()) events->Send("prompt_ratings");
}

} // namespace Quorvel
