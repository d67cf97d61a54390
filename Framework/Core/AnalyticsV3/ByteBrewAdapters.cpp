/*
 * Turns each kind of report into calls on Services::ProductAnalytics(). Ad and payment reports use
 * the service's own event calls, stages use its progression event, and the rest become custom
 * events with text parameters. Ad types are first translated into the service's names, and a type
 * without a name is logged and dropped. The AppendByteBrew overloads at the end are how the
 * senders get these adapters, one overload for each kind of list.
 */
#include "Framework/BuildTools/BuildSetting.h"
#include "Framework/Core/AnalyticsV3/Adapters.h"

// To the product analytics, which also bring the remote configuration.
namespace Quorvel {

// The name for custom events, or null for types that have none: banner, app open and native.
static const char* EventName(EAdType adType) {
    return adType == EAdType::Interstitial ? "ad_is" : adType == EAdType::RewardedVideo ? "ad_rv" : nullptr;
}
// The name for the service's ad event. The range check must come before the lookup: AppOpen is 3
// and would read past the three entries, so it gives null, as does Native.
static const char* ServiceAdType(EAdType adType) {
    static const char* const types[] = {"banner", "interstitial", "reward"};
    return adType <= EAdType::RewardedVideo ? types[int(adType)] : nullptr;
}

class AdEventAdapter_ByteBrew : public AdEventAdapter {
public:
    AdEventAdapter_ByteBrew() : AdEventAdapter("ByteBrew") {}
    void ReachedDisplayPlacement(EAdType adType, const std::string& placement) override {
        SendAction("ReachedDisplayPlacement", adType, placement, "show");
    }
    void CallAd(EAdType adType, const std::string& placement) override { SendAction("CallAd", adType, placement, "call"); }
    // Sends up to two events. A rewarded video gives an ad event of type "reward" and a custom
    // "ad_rv" event. A banner gives the ad event alone, because EventName has no name for it. App
    // open and native stop at the first check.
    void RevenuePaid(const AdRevenuePaidInfo& info) override {
        const char* type = ServiceAdType(info.AdType);
        if (!type) return Printer("RevenuePaid").Stop(Format("Unsupported ad type. adType: {0}", info.AdType));
        Services::ProductAnalytics().AdEvent(type,
                                             {info.AdUnitId, info.NetworkName, info.NetworkPlacement, info.Placement, info.Revenue, {}});
        // The revenue is written out as text because the parameters of a custom event are text,
        // while the ad event above takes the number itself.
        if (const char* name = EventName(info.AdType))
            Services::ProductAnalytics().CustomEvent(name, {{"action", "revenue"},
                                                            {"unit_id", info.AdUnitId},
                                                            {"placement", info.Placement},
                                                            {"network_name", info.NetworkName},
                                                            {"network_placement", info.NetworkPlacement},
                                                            {"revenue", Engine::ToText(info.Revenue)}});
    }

private:
    // Shared by the two steps before revenue, which differ in the action they send: "call" when an
    // ad is requested, "show" when its placement is reached. A banner is stopped here, although
    // its revenue is still reported.
    void SendAction(const char* operation, EAdType adType, const std::string& placement, const char* action) {
        const char* name = EventName(adType);
        if (!name) return Printer(operation).Stop(Format("Unsupported ad type. adType: {0}", adType));
        Services::ProductAnalytics().CustomEvent(name, {{"action", action}, {"placement", placement}});
    }
};

class PaymentEventAdapter_ByteBrew : public PaymentEventAdapter {
public:
    PaymentEventAdapter_ByteBrew() : PaymentEventAdapter("ByteBrew") {}
    // The price goes out in whole units, so 499 hundredths become 4.99. This is the same
    // conversion PaymentEventSender uses for the running total.
    void Purchase(const PaymentPurchaseInfo& info) override {
        Services::ProductAnalytics().PurchaseEvent("Android", info.CurrencyCode, float(info.PriceAmountIncrease100Times) * 0.01f,
                                                   info.ProductId, info.ProductCategory);
    }
};

class FunnelEventAdapter_ByteBrew : public FunnelEventAdapter {
public:
    FunnelEventAdapter_ByteBrew() : FunnelEventAdapter("ByteBrew") {}
    // All three parts go into the event name, so the parameters stay empty. The check for repeated
    // steps has been made by FunnelEventSender before this is called.
    void Send(const std::string& category, const std::string& action, const std::string& eventLog) override {
        Services::ProductAnalytics().CustomEvent(category + ":" + eventLog + ":" + action, {});
    }
};

// Copies the lists into one set, strings first, then longs, then doubles. A null list is skipped,
// so three nulls give an empty set and the event goes out with its name alone.
static Parameters Collect(const AnalyticsStringParamList* strings, const AnalyticsLongParamList* longs,
                          const AnalyticsDoubleParamList* doubles) {
    Parameters parameters;
    if (strings) strings->CopyTo(parameters);
    if (longs) longs->CopyTo(parameters);
    if (doubles) doubles->CopyTo(parameters);
    return parameters;
}

class MeaningfulEventAdapter_ByteBrew : public MeaningfulEventAdapter {
public:
    MeaningfulEventAdapter_ByteBrew() : MeaningfulEventAdapter("ByteBrew") {}
    void Send(const std::string& eventName, const AnalyticsStringParamList* strings, const AnalyticsLongParamList* longs,
              const AnalyticsDoubleParamList* doubles) override {
        Parameters parameters = Collect(strings, longs, doubles);
        // The parameters are listed in the log for development builds only, because
        // MeaningfulEventSender itself logs nothing.
        if (BuildSetting::IS_DEV()) {
            Printer("Send").Log("params");
            for (auto& [key, value] : parameters) Printer("Send").Log("  - key: " + key + ",  value: " + value);
        }
        Services::ProductAnalytics().CustomEvent(eventName, parameters);
    }
};

class VerboseEventAdapter_ByteBrew : public VerboseEventAdapter {
public:
    VerboseEventAdapter_ByteBrew() : VerboseEventAdapter("ByteBrew") {}
    void Send(const std::string& eventName, const AnalyticsStringParamList* strings, const AnalyticsLongParamList* longs,
              const AnalyticsDoubleParamList* doubles) override {
        Services::ProductAnalytics().CustomEvent(eventName, Collect(strings, longs, doubles));
    }
};

class StageEventAdapter_ByteBrew : public StageEventAdapter {
public:
    StageEventAdapter_ByteBrew() : StageEventAdapter("ByteBrew") {}
    // A start carries just the stage, while End adds the score as a further argument. The stage is
    // sent as text in both, so stage 12 is "12" each time.
    void Start(int32_t stage) override { Services::ProductAnalytics().ProgressionEvent("started", std::to_string(stage)); }
    void End(int32_t stage, bool isSuccess, int32_t score) override {
        Services::ProductAnalytics().ProgressionEvent(isSuccess ? "completed" : "failed", std::to_string(stage), std::to_string(score));
    }
};

// The type of the list picks the overload, so a sender calls AppendByteBrew(_adapters) without
// naming the adapter class. The list owns the new adapter.
void AppendByteBrew(AdapterList<AdEventAdapter>& list) { list.push_back(std::make_unique<AdEventAdapter_ByteBrew>()); }
void AppendByteBrew(AdapterList<PaymentEventAdapter>& list) { list.push_back(std::make_unique<PaymentEventAdapter_ByteBrew>()); }
void AppendByteBrew(AdapterList<FunnelEventAdapter>& list) { list.push_back(std::make_unique<FunnelEventAdapter_ByteBrew>()); }
void AppendByteBrew(AdapterList<MeaningfulEventAdapter>& list) { list.push_back(std::make_unique<MeaningfulEventAdapter_ByteBrew>()); }
void AppendByteBrew(AdapterList<StageEventAdapter>& list) { list.push_back(std::make_unique<StageEventAdapter_ByteBrew>()); }
void AppendByteBrew(AdapterList<VerboseEventAdapter>& list) { list.push_back(std::make_unique<VerboseEventAdapter_ByteBrew>()); }

} // namespace Quorvel
