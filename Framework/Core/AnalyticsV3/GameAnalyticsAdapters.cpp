/*
 * Turns the framework's ad, payment, funnel, free-form and stage events into design, business and
 * progression calls on Services::GameAnalytics(). The adapters declare no fields of their own and
 * pass an event on within the call that brought it. The AppendGameAnalytics overloads at the end
 * are the way in: a list of one adapter kind gets the matching adapter, which is then reached
 * through its base class.
 */
#include "Framework/BuildTools/BuildSetting.h"
#include "Framework/Core/AnalyticsV3/Adapters.h"

// To the game analytics: designs, businesses, progressions.
namespace Quorvel {

class AdEventAdapter_GameAnalytics : public AdEventAdapter {
public:
    AdEventAdapter_GameAnalytics() : AdEventAdapter("GameAnalytics") {}
    void ReachedDisplayPlacement(EAdType, const std::string&) override { Printer("ReachedDisplayPlacement").Log("Do nothing."); }
    void CallAd(EAdType, const std::string&) override { Printer("CallAd").Log("Do nothing."); }
    void RevenuePaid(const AdRevenuePaidInfo& info) override {
        static const char* const types[] = {"banner", "interstitial", "reward_video"};
        // The table has three names, so a type past RewardedVideo must be turned away before it
        // serves as an index. No event is sent for it.
        if (info.AdType > EAdType::RewardedVideo)
            return Printer("RevenuePaid").Stop(Format("Unsupported ad type. adType: {0}", info.AdType));
        // The type's number picks the name: 1 gives AdsInvImp:interstitial, followed by the ad
        // unit and the network.
        Services::GameAnalytics().DesignEvent(Format("AdsInvImp:{0}:{1}:{2}", types[int(info.AdType)], info.AdUnitId, info.NetworkName),
                                              {});
    }
};

class PaymentEventAdapter_GameAnalytics : public PaymentEventAdapter {
public:
    PaymentEventAdapter_GameAnalytics() : PaymentEventAdapter("GameAnalytics") {}
    void Purchase(const PaymentPurchaseInfo& info) override {
        Services::GameAnalytics().BusinessEvent(info.CurrencyCode, info.PriceAmountIncrease100Times, info.ProductName, info.ProductId,
                                                info.ProductCategory);
    }
};

class FunnelEventAdapter_GameAnalytics : public FunnelEventAdapter {
public:
    FunnelEventAdapter_GameAnalytics() : FunnelEventAdapter("GameAnalytics") {}
    void Send(const std::string& category, const std::string& action, const std::string& eventLog) override {
        // The log part goes between the other two: category shop, action open and eventLog intro
        // become shop:intro:open.
        Services::GameAnalytics().DesignEvent(category + ":" + eventLog + ":" + action, {});
    }
};

class MeaningfulEventAdapter_GameAnalytics : public MeaningfulEventAdapter {
public:
    MeaningfulEventAdapter_GameAnalytics() : MeaningfulEventAdapter("GameAnalytics") {}
    void Send(const std::string& eventName, const AnalyticsStringParamList* strings, const AnalyticsLongParamList* longs,
              const AnalyticsDoubleParamList* doubles) override {
        Parameters fields;
        // All three lists end up in one set of fields. A null list is skipped, so a caller passes
        // just the kinds it has; with none at all the event still goes out.
        if (strings) strings->CopyTo(fields, true);
        if (longs) longs->CopyTo(fields, true);
        if (doubles) doubles->CopyTo(fields, true);
        if (BuildSetting::IS_DEV()) {
            Printer("Send").Log("params");
            for (auto& [key, value] : fields) Printer("Send").Log("  - key: " + key + ",  value: " + value);
        }
        Services::GameAnalytics().DesignEvent(eventName, fields);
    }
};

class StageEventAdapter_GameAnalytics : public StageEventAdapter {
public:
    StageEventAdapter_GameAnalytics() : StageEventAdapter("GameAnalytics") {}
    void Start(int32_t stage) override { Services::GameAnalytics().ProgressionEvent("start", std::to_string(stage)); }
    void End(int32_t stage, bool isSuccess, int32_t score) override {
        // Stage and score travel as text: a lost stage 12 with 300 points is sent as fail, 12,
        // 300.
        Services::GameAnalytics().ProgressionEvent(isSuccess ? "complete" : "fail", std::to_string(stage), std::to_string(score));
    }
};

// The overload is chosen by the list's element type, and the list becomes the owner of the new
// adapter.
void AppendGameAnalytics(AdapterList<AdEventAdapter>& list) { list.push_back(std::make_unique<AdEventAdapter_GameAnalytics>()); }
void AppendGameAnalytics(AdapterList<PaymentEventAdapter>& list) { list.push_back(std::make_unique<PaymentEventAdapter_GameAnalytics>()); }
void AppendGameAnalytics(AdapterList<FunnelEventAdapter>& list) { list.push_back(std::make_unique<FunnelEventAdapter_GameAnalytics>()); }
void AppendGameAnalytics(AdapterList<MeaningfulEventAdapter>& list) {
    list.push_back(std::make_unique<MeaningfulEventAdapter_GameAnalytics>());
}
void AppendGameAnalytics(AdapterList<StageEventAdapter>& list) { list.push_back(std::make_unique<StageEventAdapter_GameAnalytics>()); }

} // namespace Quorvel
