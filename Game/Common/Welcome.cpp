/*
 * Holds an arriving window back while another screen is open; one that hides the world first gives
 * a walking hero up to 0.8 seconds to pass.
 */
#include "Game/Common/Welcome.h"
#include "Engine/Core/Time.h"
#include "Game/Common/ViewManager.h"
#include "Game/Types/Hero.h"

namespace Vantrel {

bool Welcome::IsNow() { return !ViewManager::IsScreenOpen(); }
Routine Welcome::Wait(bool hidesWorld) {
    constexpr float RunThrough = 0.8f; // the ring before a house
    double passedAt = Time::Now() + RunThrough;
    // This wait comes before the check for screens, since one may open meanwhile.
    if (hidesWorld) co_await Until([passedAt] { return !Hero::IsWalking() || Time::Now() > passedAt; });
    if (!IsNow()) co_await Until([] { return IsNow() && !Hero::IsWalking(); });
}

} // namespace Vantrel
