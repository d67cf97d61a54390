/*
 * Sets the common shape of the adapters through which analytics events reach outside services.
 * Each kind of event has its own abstract class over IBaseEventAdapter, which supplies the logging
 * and the service's name. A service derives from the kinds it supports and offers an AppendX
 * overload for each, which puts its adapter into the list given. The list owns its adapters and
 * calls them through the abstract class, so the code that sends events need not know the concrete
 * ones.
 */
#pragma once
#include "Framework/Core/AnalyticsV3/AnalyticsManager.h"

namespace Quorvel {

constexpr const char* AnalyticsColor = "#5588ff";

// One outside service behind a sender.
class IBaseEventAdapter {
public:
    // Virtual because the lists delete adapters through a pointer to their abstract class.
    virtual ~IBaseEventAdapter() = default;
    // Init and Release only write a log line unless a service overrides them.
    virtual void Init() { _logPrinter.Log(_service + ".Init", "CALLED"); }
    virtual void Release() { _logPrinter.Log(_service + ".Release", "CALLED"); }

protected:
    // The kind "AdEvent" gives the printer the name "AnalyticsV3.AdEvent.Adapter". The service is
    // not part of it, but stands before each operation instead.
    IBaseEventAdapter(const char* kind, std::string service)
        : _logPrinter("AnalyticsV3." + std::string(kind) + ".Adapter", AnalyticsColor), _service(std::move(service)) {}
    // For the service "Adjust" and the operation "CallAd" the printer is that of "Adjust.CallAd".
    FuncLogPrinter& Printer(const std::string& operation) { return _logPrinter.GetFuncPrinter(_service + "." + operation); }
    LogClassPrinter _logPrinter;
    std::string _service;
};

class AdEventAdapter : public IBaseEventAdapter {
public:
    explicit AdEventAdapter(std::string service) : IBaseEventAdapter("AdEvent", std::move(service)) {}
    // Pure virtual, so a service with no use for a step must still say so with a body of its own.
    virtual void ReachedDisplayPlacement(EAdType adType, const std::string& placement) = 0;
    virtual void CallAd(EAdType adType, const std::string& placement) = 0;
    virtual void RevenuePaid(const AdRevenuePaidInfo& info) = 0;
};
class PaymentEventAdapter : public IBaseEventAdapter {
public:
    explicit PaymentEventAdapter(std::string service) : IBaseEventAdapter("PaymentEvent", std::move(service)) {}
    virtual void Purchase(const PaymentPurchaseInfo& info) = 0;
};
class FunnelEventAdapter : public IBaseEventAdapter {
public:
    explicit FunnelEventAdapter(std::string service) : IBaseEventAdapter("FunnelEvent", std::move(service)) {}
    virtual void Send(const std::string& category, const std::string& action, const std::string& eventLog) = 0;
};
// Shared signature of the two kinds below. The inherited constructor stays protected, so only
// derived classes can use it.
class NamedEventAdapter : public IBaseEventAdapter {
public:
    using IBaseEventAdapter::IBaseEventAdapter;
    // The lists come as pointers and so can be null, unlike the references of the other kinds.
    virtual void Send(const std::string& eventName, const AnalyticsStringParamList* strings, const AnalyticsLongParamList* longs,
                      const AnalyticsDoubleParamList* doubles) = 0;
};
// Differs from VerboseEventAdapter only in its kind, but as a separate type it has its own list
// and its own overloads.
class MeaningfulEventAdapter : public NamedEventAdapter {
public:
    explicit MeaningfulEventAdapter(std::string service) : NamedEventAdapter("MeaningfulEvent", std::move(service)) {}
};
class VerboseEventAdapter : public NamedEventAdapter {
public:
    explicit VerboseEventAdapter(std::string service) : NamedEventAdapter("VerboseEvent", std::move(service)) {}
};
class StageEventAdapter : public IBaseEventAdapter {
public:
    explicit StageEventAdapter(std::string service) : IBaseEventAdapter("StageEvent", std::move(service)) {}
    virtual void Start(int32_t stage) = 0;
    virtual void End(int32_t stage, bool isSuccess, int32_t score) = 0;
};

// Each service fills the list of one kind of sender with its adapter; the order of calling them is the senders' own.
template<class Adapter> using AdapterList = std::vector<std::unique_ptr<Adapter>>;
// The list's type picks the overload. ByteBrew covers all six kinds, GameAnalytics all but the
// verbose one, Firebase neither funnel nor verbose, and Adjust just these three. A call for a kind
// without an overload does not compile.
void AppendAdjust(AdapterList<AdEventAdapter>&);
void AppendAdjust(AdapterList<PaymentEventAdapter>&);
void AppendAdjust(AdapterList<StageEventAdapter>&);
void AppendByteBrew(AdapterList<AdEventAdapter>&);
void AppendByteBrew(AdapterList<PaymentEventAdapter>&);
void AppendByteBrew(AdapterList<FunnelEventAdapter>&);
void AppendByteBrew(AdapterList<MeaningfulEventAdapter>&);
void AppendByteBrew(AdapterList<StageEventAdapter>&);
void AppendByteBrew(AdapterList<VerboseEventAdapter>&);
void AppendGameAnalytics(AdapterList<AdEventAdapter>&);
void AppendGameAnalytics(AdapterList<PaymentEventAdapter>&);
void AppendGameAnalytics(AdapterList<FunnelEventAdapter>&);
void AppendGameAnalytics(AdapterList<MeaningfulEventAdapter>&);
void AppendGameAnalytics(AdapterList<StageEventAdapter>&);
void AppendFirebase(AdapterList<AdEventAdapter>&);
void AppendFirebase(AdapterList<PaymentEventAdapter>&);
void AppendFirebase(AdapterList<MeaningfulEventAdapter>&);
void AppendFirebase(AdapterList<StageEventAdapter>&);

} // namespace Quorvel
