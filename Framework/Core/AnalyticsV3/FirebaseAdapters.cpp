/*
 * Passes ad, payment, meaningful and stage reports on to FirebaseEventHelper, which builds the
 * parameters and queues the event. The adapters hold no state and make no checks of their own:
 * unsupported ad types and empty names are dealt with in the helper. Funnel and verbose events
 * have no adapter here, and their senders don't ask for one.
 */
#include "Framework/Core/AnalyticsV3/Adapters.h"
#include "Framework/Core/AnalyticsV3/FirebaseEventHelper.h"

// To the app analytics.
namespace Quorvel {

class AdEventAdapter_Firebase : public AdEventAdapter {
public:
    AdEventAdapter_Firebase() : AdEventAdapter("Firebase") {}
    // Both steps before revenue share one event for each ad type and are told apart by the action,
    // "show" here and "call" below.
    void ReachedDisplayPlacement(EAdType adType, const std::string& placement) override {
        FirebaseEventHelper::SendAdEvent(adType, placement, "show");
    }
    void CallAd(EAdType adType, const std::string& placement) override { FirebaseEventHelper::SendAdEvent(adType, placement, "call"); }
    void RevenuePaid(const AdRevenuePaidInfo& info) override { FirebaseEventHelper::AdRevenuePaid(info); }
};

class PaymentEventAdapter_Firebase : public PaymentEventAdapter {
public:
    PaymentEventAdapter_Firebase() : PaymentEventAdapter("Firebase") {}
    void Purchase(const PaymentPurchaseInfo& info) override { FirebaseEventHelper::Purchase(info); }
};

class MeaningfulEventAdapter_Firebase : public MeaningfulEventAdapter {
public:
    MeaningfulEventAdapter_Firebase() : MeaningfulEventAdapter("Firebase") {}
    // The list pointers go on unchanged, null ones included.
    void Send(const std::string& eventName, const AnalyticsStringParamList* strings, const AnalyticsLongParamList* longs,
              const AnalyticsDoubleParamList* doubles) override {
        FirebaseEventHelper::MeaningfulEvent(eventName, strings, longs, doubles);
    }
};

class StageEventAdapter_Firebase : public StageEventAdapter {
public:
    StageEventAdapter_Firebase() : StageEventAdapter("Firebase") {}
    void Start(int32_t stage) override { FirebaseEventHelper::StartStage(stage); }
    void End(int32_t stage, bool isSuccess, int32_t score) override { FirebaseEventHelper::EndStage(stage, isSuccess, score); }
};

// One overload for each kind of list. A sender of another kind that calls AppendFirebase needs its
// own overload here first.
void AppendFirebase(AdapterList<AdEventAdapter>& list) { list.push_back(std::make_unique<AdEventAdapter_Firebase>()); }
void AppendFirebase(AdapterList<PaymentEventAdapter>& list) { list.push_back(std::make_unique<PaymentEventAdapter_Firebase>()); }
void AppendFirebase(AdapterList<MeaningfulEventAdapter>& list) { list.push_back(std::make_unique<MeaningfulEventAdapter_Firebase>()); }
void AppendFirebase(AdapterList<StageEventAdapter>& list) { list.push_back(std::make_unique<StageEventAdapter_Firebase>()); }

} // namespace Quorvel
