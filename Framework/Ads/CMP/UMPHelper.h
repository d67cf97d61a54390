#pragma once
#include "Engine/Core/Enum.h"
#include "Engine/Core/PerRun.h"
#include <functional>
#include <string>

namespace Quorvel {

// Steps of the consent flow, for a funnel.
ENUM(EFunnelType, ump_0100_call_init, ump_0110_call_update, ump_0111_callback_update, ump_0112_update_haserror, ump_0113_done_update,
     ump_0200_callback_init, ump_0210_failed_init, ump_0220_canrequestads, ump_0221_notrequired, ump_0221_obtained, ump_0221_required,
     ump_0221_unknown, ump_0300_call_showpopup, ump_0310_callback_shopopup, ump_0320_haserror, ump_0330_isok, ump_0331_notrequired,
     ump_0331_obtained, ump_0331_required, ump_0331_unknown)

// Asks for the player's consent before adverts, where it is needed. Whatever happens, it calls back once.
class UMPHelper {
public:
    static constexpr const char* SAVE_FILE_NAME = "sa_umph"; // there from the second run on

    static void RunUMPProc(std::function<void()> doneCallback);
    static void Init(std::function<void(bool)> doneCallback);
    static void LoadAndShowConsentFormIfRequired(std::function<void(const std::string& error)> onDismissed);
    static bool CanRequestAds();
    static bool IsNotRequiredStatus();
    static bool AllowsTracking(); // not before he has answered, where he must be asked
    static void MarkedAsNotFirst();
    static void SendFunnelEvent(EFunnelType) {}
    static inline Engine::RunValue<bool> IsInited = false;

private:
    static inline Engine::RunValue<bool> _isFirst = false;
};

} // namespace Quorvel
