/*
 * Declares the static entry points for reporting ads, purchases, stages and free-form events, so a
 * caller needs no instance. A private Send takes the caller's name, an event name and a parameter
 * set; the only state declared here is one flag shared by all callers.
 */
#pragma once
#include "Engine/Core/PerRun.h"
#include "Framework/Core/AnalyticsCommon/AnalyticsParams.h"
#include "Framework/Core/AnalyticsV3/AnalyticsInfo.h"

namespace Quorvel {

// Events for the app analytics, handed over one by one so that bursts are spread over time.
class FirebaseEventHelper {
public:
    static void InitUserProperties();
    static void SendAdEvent(EAdType adType, const std::string& placement, const std::string& action);
    static void AdRevenuePaid(const AdRevenuePaidInfo& info);
    static void Purchase(const PaymentPurchaseInfo& info);
    static void MeaningfulEvent(const std::string& eventName, const AnalyticsStringParamList* strings, const AnalyticsLongParamList* longs,
                                const AnalyticsDoubleParamList* doubles);
    static void StartStage(int32_t stage);
    static void EndStage(int32_t stage, bool isSuccess, int32_t score);

private:
    // Takes the set by value, so changes made to it inside do not reach a copy the caller kept.
    static void Send(const char* caller, const std::string& eventName, AnalyticsParamSet set);
    static inline Engine::RunValue<bool> isInitedUserProperties = false;
};

} // namespace Quorvel
