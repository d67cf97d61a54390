/*
 * Loads the token asset on first use and keeps it for later calls, registering a newly made one
 * when loading finds none.
 */
#include "Framework/Core/AnalyticsV3/AdjustEvents.h"

namespace Quorvel {

SETTINGS(AdjustEvents)

AdjustEvents& AdjustEvents::singleton() {
    static constexpr const char* path = "Quorvel/AdjustEvents";
    static Ref<AdjustEvents> instance;
    if (!instance) instance = Resources::Load<AdjustEvents>(path);
    if (!instance) Resources::Add("AdjustEvents", path, (instance = Make<AdjustEvents>()).Get());
    return *instance;
}

} // namespace Quorvel
