/*
 * Gives the game one place to reach all analytics senders, each behind a small interface so that
 * callers don't depend on the adapters or on the services. Init creates the senders, after which a
 * caller fetches one from the manager and reports through it. The manager owns them and hands out
 * plain pointers. It also keeps the A/B test state and the providers of user properties by name.
 */
#pragma once
#include "Framework/Core/AnalyticsCommon/AnalyticsParams.h"
#include "Framework/Core/AnalyticsV3/AnalyticsInfo.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include <functional>
#include <map>
#include <memory>

namespace Quorvel {

// One kind of report each. A sender hands every report to its adapters, one for each outside service.
class IAdEventSender {
public:
    // Virtual because the manager holds its senders through these interfaces and destroys them
    // that way.
    virtual ~IAdEventSender() = default;
    virtual void ReachedDisplayPlacement(EAdType adType, const std::string& placement) = 0;
    virtual void CallAd(EAdType adType, const std::string& placement) = 0;
    virtual void RevenuePaid(const AdRevenuePaidInfo& info) = 0;
};
class IPaymentEventSender {
public:
    virtual ~IPaymentEventSender() = default;
    virtual void Purchase(const PaymentPurchaseInfo& info) = 0;
};
class IFunnelEventSender { // each step once for an installation
public:
    virtual ~IFunnelEventSender() = default;
    virtual void Send(const std::string& category, const std::string& action, const std::string& eventLog) = 0;
};
class INamedEventSender { // lists may be missing
public:
    virtual ~INamedEventSender() = default;
    // The defaults sit on the interface, so calls made through it may leave out trailing lists. To
    // pass only doubles, give nullptr for the first two.
    virtual void Send(const std::string& eventName, const AnalyticsStringParamList* strings = nullptr,
                      const AnalyticsLongParamList* longs = nullptr, const AnalyticsDoubleParamList* doubles = nullptr) = 0;
};
using IMeaningfulEventSender = INamedEventSender;
using IVerboseEventSender = INamedEventSender;
class IStageEventSender {
public:
    virtual ~IStageEventSender() = default;
    virtual void Start(int32_t stage) = 0;
    // The score is passed for failed stages as well as for completed ones.
    virtual void End(int32_t stage, bool isSuccess, int32_t score) = 0;
};
class IAdjustEventSender {
public:
    virtual ~IAdjustEventSender() = default;
    virtual void TrackEvent(const std::string& eventToken) = 0;
};

// The one front for all analytics.
class AnalyticsManager {
public:
    static constexpr const char* ADS_SDK_NAME = "applovin";

    // Hands back the same manager throughout a run, without calling Init on it.
    static AnalyticsManager& Instance();
    void Init(); // once; there are no senders before it
    bool IsInited() const { return _isInited; }

    // This and the getters below return null until the sender exists, so a caller that may run
    // before Init has to check. The manager keeps ownership, and the pointer must not be deleted.
    IAdEventSender* AdEvent() const { return _adEvent.get(); }
    IPaymentEventSender* PaymentEvent() const { return _paymentEvent.get(); }
    IMeaningfulEventSender* MeaningfulEvent() const { return _meaningfulEvent.get(); }
    IFunnelEventSender* FunnelEvent() const { return _funnelEvent.get(); }
    IStageEventSender* StageEvent() const { return _stageEvent.get(); }
    IVerboseEventSender* VerboseEvent() const { return _verboseEvent.get(); }
    IAdjustEventSender* AdjustEvent() const { return _adjustEvent.get(); }
    // Takes ownership and destroys the sender held before, so pointers fetched earlier from
    // AdjustEvent() become invalid.
    void SetAdjustEvent(std::unique_ptr<IAdjustEventSender> sender) { _adjustEvent = std::move(sender); }

    bool IsOnABTest() const { return _isOnABTest; }
    const std::string& ABTestConfig() const { return _abTestConfig; }
    // Joins the two with an underscore: key "shop" and value "B" give "shop_B". A second call
    // replaces the first, so one test is held at a time.
    void SetABStatus(const std::string& abTestKey, const std::string& abTestValue);

    void SetFirebaseUserPropertyFunc(const std::string& name, std::function<std::string()> provider); // none: removes it
    void InitFirebaseUserProperties();

private:
    bool _isInited = false, _isOnABTest = false;
    std::string _abTestConfig;
    std::unique_ptr<IAdEventSender> _adEvent;
    std::unique_ptr<IPaymentEventSender> _paymentEvent;
    std::unique_ptr<IMeaningfulEventSender> _meaningfulEvent;
    std::unique_ptr<IFunnelEventSender> _funnelEvent;
    std::unique_ptr<IStageEventSender> _stageEvent;
    std::unique_ptr<IVerboseEventSender> _verboseEvent;
    std::unique_ptr<IAdjustEventSender> _adjustEvent;
    // At most one provider for each name, and none that is empty, since setting an empty one
    // erases the entry.
    std::map<std::string, std::function<std::string()>> _userProperties;
};

} // namespace Quorvel
