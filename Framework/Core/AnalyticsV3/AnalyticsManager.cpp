/*
 * Takes each analytics report from the game, checks or counts it where its kind calls for that,
 * and passes it to the adapters for the outside services. AnalyticsManager::Init builds the
 * senders, and those based on BaseEventSender fill their adapter lists before they are stored. Ad
 * revenue and purchases also update the saved totals in User, and funnel steps leave a marker in
 * Preferences. The Adjust token sender has no adapter list and calls AdjustEventHelper directly.
 */
#include "Framework/Core/AnalyticsV3/AnalyticsManager.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Framework/Core/AnalyticsV3/Adapters.h"
#include "Framework/Core/AnalyticsV3/AdjustEventHelper.h"
#include "Framework/Core/AnalyticsV3/FirebaseEventHelper.h"
#include "Framework/Core/User.h"

namespace Quorvel {

// Owns the adapters of one kind and hands each report on to all of them, in order.
template<class Adapter> class BaseEventSender {
public:
    explicit BaseEventSender(const std::string& kind) : _logPrinter("AnalyticsV3." + kind + ".Sender", AnalyticsColor) {}
    virtual ~BaseEventSender() = default;
    // Kept apart from the constructor because TryAppendAdapters is pure virtual here, and a base
    // constructor cannot reach the derived version. The check for an empty list keeps a second
    // call from adding every adapter twice.
    void Init() {
        if (_adapters.empty()) TryAppendAdapters();
    }
    // Each adapter gets its own Release before the list destroys it. The list is empty afterwards,
    // so Init can fill it again.
    void Release() {
        for (auto& adapter : _adapters) adapter->Release();
        _adapters.clear();
    }

protected:
    // The order of the appends is the order in which the adapters receive each report.
    virtual void TryAppendAdapters() = 0;
    // Logs the operation with its arguments, runs the call on each adapter in turn, then closes
    // the log entry. The calls run before this returns, which is why callers can pass lambdas that
    // capture their arguments by reference.
    template<class Call> void ForAll(const char* operation, const std::string& arguments, Call call) {
        auto& print = _logPrinter.GetFuncPrinter(operation);
        print.Begin(arguments);
        for (auto& adapter : _adapters) call(*adapter);
        print.End();
    }
    LogClassPrinter _logPrinter;
    AdapterList<Adapter> _adapters;
};

class AdEventSender : public BaseEventSender<AdEventAdapter>, public IAdEventSender {
public:
    AdEventSender() : BaseEventSender("AdEvent") {}
    void TryAppendAdapters() override {
        AppendAdjust(_adapters);
        AppendByteBrew(_adapters);
        AppendGameAnalytics(_adapters);
        AppendFirebase(_adapters);
    }
    void ReachedDisplayPlacement(EAdType adType, const std::string& placement) override {
        ForAll("ReachedDisplayPlacement", Format("adType: {0},  placement: {1}", adType, placement),
               [&](AdEventAdapter& adapter) { adapter.ReachedDisplayPlacement(adType, placement); });
    }
    void CallAd(EAdType adType, const std::string& placement) override {
        ForAll("CallAd", Format("adType: {0},  placement: {1}", adType, placement),
               [&](AdEventAdapter& adapter) { adapter.CallAd(adType, placement); });
    }
    // A report must pass both checks before anything is counted or sent. The saved counters are
    // updated before the adapters run, so an adapter that reads User finds this impression already
    // included.
    void RevenuePaid(const AdRevenuePaidInfo& info) override {
        auto& print = _logPrinter.GetFuncPrinter("RevenuePaid");
        // A revenue of exactly 0 is refused as well, so such an impression does not raise the
        // counters either.
        if (info.Placement.empty() || info.Revenue <= 0) return print.Stop("Has invalid info");
        // Pointers avoid copying the three ids. A report for a unit that is none of them is
        // dropped.
        const std::string* own[] = {&BuildSetting::INTERSTITIAL_AD_ID(), &BuildSetting::REWARDED_AD_ID(), &BuildSetting::BANNER_AD_ID()};
        if (std::ranges::none_of(own, [&](auto* id) { return *id == info.AdUnitId; })) return print.Stop("Invalid adUnitId");
        print.Proc("Is valid");

        // The totals in User are added up as float, while the adapters still get the full double
        // in info.
        float revenue = float(info.Revenue);
        // A rewarded video paying 0.02 adds 1 to its own count and 0.02 to its own total, and
        // becomes the last rewarded revenue. Further down the same 0.02 also enters the total over
        // all ad types.
        if (info.AdType == EAdType::RewardedVideo) {
            User::SetRvImpressionCount(User::RvImpressionCount() + 1);
            User::SetTotalAdRvRev(User::TotalAdRvRev() + revenue);
            User::SetLastRvRev(revenue);
        }
        if (info.AdType == EAdType::Interstitial) User::SetIsImpressionCount(User::IsImpressionCount() + 1);
        // Reached for every ad type, so a banner, which has no counter of its own here, still
        // counts in these two.
        User::SetTotalIaaRev(User::TotalIaaRev() + revenue);
        User::SetAdImpressionCount(User::AdImpressionCount() + 1);
        User::Save();
        ForAll("RevenuePaid", info.ToText(), [&](AdEventAdapter& adapter) { adapter.RevenuePaid(info); });
    }
};

class PaymentEventSender : public BaseEventSender<PaymentEventAdapter>, public IPaymentEventSender {
public:
    PaymentEventSender() : BaseEventSender("PaymentEvent") {}
    void TryAppendAdapters() override {
        AppendAdjust(_adapters);
        AppendByteBrew(_adapters);
        AppendGameAnalytics(_adapters);
        AppendFirebase(_adapters);
    }
    // Counts and saves the purchase before the adapters hear of it, so User already includes it
    // when they run. The log line shows the values after the update.
    void Purchase(const PaymentPurchaseInfo& info) override {
        User::SetPurchaseCount(User::PurchaseCount() + 1);
        // Hundredths back to whole units: 499 adds 4.99 to the total.
        User::SetTotalIapRev(User::TotalIapRev() + float(info.PriceAmountIncrease100Times) * 0.01f);
        User::Save();
        _logPrinter.GetFuncPrinter("Purchase").Proc(Format("count: {0},  total: {1}", User::PurchaseCount(), User::TotalIapRev()));
        ForAll("Purchase", info.ToText(), [&](PaymentEventAdapter& adapter) { adapter.Purchase(info); });
    }
};

class FunnelEventSender : public BaseEventSender<FunnelEventAdapter>, public IFunnelEventSender {
public:
    FunnelEventSender() : BaseEventSender("FunnelEvent") {}
    void TryAppendAdapters() override {
        AppendByteBrew(_adapters);
        AppendGameAnalytics(_adapters);
    }
    // Sends a step unless its marker is already in Preferences. The three parts together make the
    // marker, so the same action with another eventLog counts as a new step.
    void Send(const std::string& category, const std::string& action, const std::string& eventLog) override {
        std::string marker = category + ":" + action + ":" + eventLog;
        if (Preferences::Has(marker)) return _logPrinter.GetFuncPrinter("Send").Stop("Already sent event.");
        ForAll("Send", marker, [&](FunnelEventAdapter& adapter) { adapter.Send(category, action, eventLog); });
        // Set after the adapters have run: if one of them throws, the step stays unmarked and can
        // be sent again.
        Preferences::SetInt(marker, 1);
    }
};

class MeaningfulEventSender : public BaseEventSender<MeaningfulEventAdapter>, public INamedEventSender {
public:
    MeaningfulEventSender() : BaseEventSender("MeaningfulEvent") {}
    void TryAppendAdapters() override {
        AppendByteBrew(_adapters);
        AppendGameAnalytics(_adapters);
        AppendFirebase(_adapters);
    }
    // Goes through the adapters without ForAll, so this sender writes no log entry of its own. The
    // list pointers are passed on as they came and may be null.
    void Send(const std::string& eventName, const AnalyticsStringParamList* strings, const AnalyticsLongParamList* longs,
              const AnalyticsDoubleParamList* doubles) override {
        if (eventName.empty()) return;
        for (auto& adapter : _adapters) adapter->Send(eventName, strings, longs, doubles);
    }
};

class VerboseEventSender : public BaseEventSender<VerboseEventAdapter>, public INamedEventSender {
public:
    VerboseEventSender() : BaseEventSender("VerboseEvent") {}
    void TryAppendAdapters() override { AppendByteBrew(_adapters); }
    // Unlike the meaningful sender, this one logs each event name and lets an empty name through.
    void Send(const std::string& eventName, const AnalyticsStringParamList* strings, const AnalyticsLongParamList* longs,
              const AnalyticsDoubleParamList* doubles) override {
        ForAll("Send", eventName, [&](VerboseEventAdapter& adapter) { adapter.Send(eventName, strings, longs, doubles); });
    }
};

class StageEventSender : public BaseEventSender<StageEventAdapter>, public IStageEventSender {
public:
    StageEventSender() : BaseEventSender("StageEvent") {}
    void TryAppendAdapters() override {
        AppendAdjust(_adapters);
        AppendByteBrew(_adapters);
        AppendGameAnalytics(_adapters);
        AppendFirebase(_adapters);
    }
    void Start(int32_t stage) override {
        ForAll("Start", Format("stage: {0}", stage), [&](StageEventAdapter& adapter) { adapter.Start(stage); });
    }
    void End(int32_t stage, bool isSuccess, int32_t score) override {
        ForAll("End", Format("stage: {0},  isSuccess: {1},  score: {2}", stage, isSuccess, score),
               [&](StageEventAdapter& adapter) { adapter.End(stage, isSuccess, score); });
    }
};

class AdjustEventSender : public IAdjustEventSender {
    void TrackEvent(const std::string& eventToken) override {
        _logPrinter.GetFuncPrinter("TrackEvent").Begin();
        AdjustEventHelper::TrackEvent(eventToken);
    }
    LogClassPrinter _logPrinter{"AnalyticsV3.AdjustEvent.Sender", AnalyticsColor};
};

AnalyticsManager& AnalyticsManager::Instance() {
    static PerRun<AnalyticsManager> instance;
    return *instance;
}

// Runs Init while the concrete type is still known, because the interface has no such method. The
// sender is stored once its adapters are in place, and replaces whatever the place held before.
template<class Interface, class Sender> static void Start(std::unique_ptr<Interface>& place) {
    auto sender = std::make_unique<Sender>();
    sender->Init();
    place = std::move(sender);
}

// Later calls return at once. The flag is set at the end, so code that runs during Init still sees
// IsInited() as false.
void AnalyticsManager::Init() {
    if (_isInited) return;
    Start<IAdEventSender, AdEventSender>(_adEvent);
    Start<IPaymentEventSender, PaymentEventSender>(_paymentEvent);
    Start<IMeaningfulEventSender, MeaningfulEventSender>(_meaningfulEvent);
    Start<IFunnelEventSender, FunnelEventSender>(_funnelEvent);
    Start<IStageEventSender, StageEventSender>(_stageEvent);
    Start<IVerboseEventSender, VerboseEventSender>(_verboseEvent);
    // Replaces a sender given to SetAdjustEvent earlier, so one that is meant to stay has to be
    // set after Init.
    _adjustEvent = std::make_unique<AdjustEventSender>();

    Services::GameAnalytics().Start();
    Services::GameAnalytics().ForwardAdImpressions();
    AdjustEventHelper::AppFirstOpen();

    std::string version(Device::AppVersion);
    // The stored version is the first one seen here, and a missing entry falls back to the current
    // version. First run on 1.0: nothing stored, so NEW, and 1.0 is saved. After an update to 1.1
    // the stored 1.0 differs, so OLD, and the entry stays 1.0.
    bool isNew = Preferences::GetText("C_V", version) == version;
    Services::GameAnalytics().SetCustomDimension01(isNew ? "NEW" : "OLD");
    if (isNew) Preferences::SetText("C_V", version);
    _isInited = true;
}

void AnalyticsManager::SetABStatus(const std::string& abTestKey, const std::string& abTestValue) {
    _isOnABTest = true;
    _abTestConfig = abTestKey + "_" + abTestValue;
}
// Keeps one provider for each name, a later one replacing the earlier. An empty name is ignored.
void AnalyticsManager::SetFirebaseUserPropertyFunc(const std::string& name, std::function<std::string()> provider) {
    if (name.empty()) return;
    if (provider)
        _userProperties[name] = std::move(provider);
    else
        _userProperties.erase(name);
}
void AnalyticsManager::InitFirebaseUserProperties() { FirebaseEventHelper::InitUserProperties(); }

} // namespace Quorvel
