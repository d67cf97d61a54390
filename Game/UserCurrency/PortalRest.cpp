/*
 * Keeps the tick of the last portal use in the save record and derives from it when the portal is
 * ready again.
 */
#include "Game/UserCurrency/PortalRest.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Game/SaveData/SaveData_UserCurrency.h"
#include "Game/Statics/ConfigData.h"
#include "Game/Types/Moment.h"

namespace Vantrel {

int64_t PortalRest::LastEnterPortalTimeTick() { return Record() ? Record()->LastEnterPortalTimeTick : 0; }
void PortalRest::SetLastEnterPortalTimeTick(int64_t tick) {
    if (!Record() || tick == Record()->LastEnterPortalTimeTick) return;
    Record()->LastEnterPortalTimeTick = tick;
    ReserveSave();
    OnEnterPortal();
}
int64_t PortalRest::PortalCooltimeTick() { return ConfigData::GetInt(ConfigData::HomePortalCoolTimeSec) * Time::TicksPerSecond; }
int64_t PortalRest::NextPortalTimeTick() { return AddSaturated(LastEnterPortalTimeTick(), PortalCooltimeTick()); }
// Without a record the portal counts as ready. The rest must be exceeded: if it is 60 seconds,
// exactly 60 are not enough.
bool PortalRest::IsPortalCooltimeReady() { return !Record() || Moment::Since(Record()->LastEnterPortalTimeTick) > PortalCooltimeTick(); }

} // namespace Vantrel
