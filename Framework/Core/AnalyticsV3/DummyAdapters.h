/*
 * Adapters that write each report to the log and send nothing to an outside service. They derive
 * from the same bases as the real ones, so they fit the same adapter lists and a sender treats
 * them alike. Ad revenue and purchases are logged in full, the other kinds in short form.
 */
#pragma once
#include "Framework/Core/AnalyticsV3/Adapters.h"

namespace Quorvel {

// For a developer who wants to see the reports in the log and nowhere else.
class AdEventAdapter_Dummy : public AdEventAdapter {
public:
    AdEventAdapter_Dummy() : AdEventAdapter("Dummy") {}
    void ReachedDisplayPlacement(EAdType, const std::string& placement) override { Printer("ReachedDisplayPlacement").Log(placement); }
    void CallAd(EAdType, const std::string& placement) override { Printer("CallAd").Log(placement); }
    void RevenuePaid(const AdRevenuePaidInfo& info) override { Printer("RevenuePaid").Log(info.ToText()); }
};
class PaymentEventAdapter_Dummy : public PaymentEventAdapter {
public:
    PaymentEventAdapter_Dummy() : PaymentEventAdapter("Dummy") {}
    void Purchase(const PaymentPurchaseInfo& info) override { Printer("Purchase").Log(info.ToText()); }
};
class FunnelEventAdapter_Dummy : public FunnelEventAdapter {
public:
    FunnelEventAdapter_Dummy() : FunnelEventAdapter("Dummy") {}
    // Joins the parts in the same order as the marker in FunnelEventSender, so the line can be
    // matched with the stored key.
    void Send(const std::string& category, const std::string& action, const std::string& eventLog) override {
        Printer("Send").Log(category + ":" + action + ":" + eventLog);
    }
};
// One template serves meaningful and verbose events, since both bases take the same Send. The
// parameter lists are ignored and just the event name is logged.
template<class Base> class NamedEventAdapter_Dummy : public Base {
public:
    NamedEventAdapter_Dummy() : Base("Dummy") {}
    void Send(const std::string& eventName, const AnalyticsStringParamList*, const AnalyticsLongParamList*,
              const AnalyticsDoubleParamList*) override {
        // The this-> is required: Base depends on the template argument, so a plain Printer would
        // not be looked up in it.
        this->Printer("Send").Log(eventName);
    }
};
using MeaningfulEventAdapter_Dummy = NamedEventAdapter_Dummy<MeaningfulEventAdapter>;
using VerboseEventAdapter_Dummy = NamedEventAdapter_Dummy<VerboseEventAdapter>;
class StageEventAdapter_Dummy : public StageEventAdapter {
public:
    StageEventAdapter_Dummy() : StageEventAdapter("Dummy") {}
    void Start(int32_t stage) override { Printer("Start").Log(std::to_string(stage)); }
    // Success and score are left out, so a failed and a completed stage look the same in the log.
    void End(int32_t stage, bool, int32_t) override { Printer("End").Log(std::to_string(stage)); }
};

} // namespace Quorvel
