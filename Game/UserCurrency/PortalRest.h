#pragma once
#include "Engine/Core/PerRun.h"
#include "Game/SaveData/WithRecord.h"
#include <cstdint>

namespace Vantrel {

class SaveData_UserCurrency;

// The portal home rests after it was used. All times are ticks of local time.
class PortalRest : public WithRecord<SaveData_UserCurrency> {
public:
    static int64_t LastEnterPortalTimeTick();
    static void SetLastEnterPortalTimeTick(int64_t tick);
    static int64_t PortalCooltimeTick();
    static int64_t NextPortalTimeTick();
    static bool IsPortalCooltimeReady();

    static inline RunEvent<> OnEnterPortal;
};

} // namespace Vantrel
