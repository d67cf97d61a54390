#pragma once
#include "Game/Common/Names.h"
#include <cstdint>
#include <string>

namespace Vantrel {

// What the game reports about itself.
class AnalyticsHelper {
public:
    static void SendAppStartEvent(int32_t playerLevel, int32_t stageMaxLevel);
    static void SendFunnel_Start(const std::string& eventLog);
    static void SendFunnel_End(const std::string& eventLog);
    static void SendMainQuestClearEvent(int32_t mainQuestId, int32_t playerLevel);
    static void SendChangeInAppCurreny(int32_t change_amount, int32_t amount_own, int32_t totalgain, int32_t totalspend,
                                       int32_t playerlevel, const std::string& placement_gain, const std::string& placement_spend,
                                       const std::string& ispaid);
};

} // namespace Vantrel
