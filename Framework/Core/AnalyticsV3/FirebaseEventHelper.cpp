/*
 * Builds the parameters of each event and puts it in a queue, from which a coroutine logs one
 * event at a time through Services::AppAnalytics(). The public methods fill an AnalyticsParamSet
 * and end in Send, which adds the version keys, flattens the set and starts the coroutine when it
 * isn't running. Events therefore leave in the order they were sent, but after the call has
 * returned. Preferences remember which ad types have been reported before.
 */
#include "Framework/Core/AnalyticsV3/FirebaseEventHelper.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Platform/Files.h"
#include "Framework/BuildTools/BuildSetting.h"
#include "Framework/Core/AnalyticsV3/Adapters.h"
#include "Framework/Core/App.h"
#include <deque>

namespace Quorvel {

// An event waiting in the queue. It owns its name and parameters, because the caller's are gone by
// the time it is logged.
struct ReservedData {
    std::string EventName;
    std::vector<std::pair<std::string, IAppAnalytics::Value>> ParamList;
};
static PerRun<std::deque<ReservedData>> queue;
static RoutineHandle pump;

static LogClassPrinter& Printer() {
    static LogClassPrinter printer("AnalyticsV3", AnalyticsColor);
    return printer;
}

// Logs at most one event every 0.2 seconds and goes on waiting when the queue is empty. Of ten
// events queued together, the last leaves about 1.8 seconds after the first.
static Routine Co_Pump() {
    while (true) {
        if (!queue->empty()) {
            // Moved out before the pop, which destroys the front element.
            ReservedData data = std::move(queue->front());
            queue->pop_front();
            Services::AppAnalytics().LogEvent(data.EventName, data.ParamList);
        }
        co_await Seconds(0.2);
    }
}

// Takes the set by value so that it can add keys without touching the caller's copy. The caller
// argument names the log entry and is not part of the event.
void FirebaseEventHelper::Send(const char* caller, const std::string& eventName, AnalyticsParamSet set) {
    auto has = [&set](const char* key) {
        return std::ranges::any_of(set.StringParamList, [key](auto& param) { return param.Key == key; });
    };
    // Both version keys are added only where the string list lacks them, so a caller's own value
    // wins.
    if (!has("analytics_ver")) set.StringParamList.Add("analytics_ver", "v3");
    if (!has("api_v")) set.StringParamList.Add("api_v", "241210");

    ReservedData data{eventName, {}};
    auto& print = Printer().GetFuncPrinter(caller);
    bool isDev = BuildSetting::IS_DEV();
    for (auto& param : set.StringParamList) {
        if (isDev) print.Log("  - " + param.Key + " : \"" + param.Value + "\"");
        data.ParamList.emplace_back(param.Key, param.Value);
    }
    // Generic, because the long and double lists have different types but need the same steps.
    // Numbers stay numbers in the event.
    auto addNumbers = [&](auto& list) {
        for (auto& param : list) {
            if (isDev) print.Log(Format("  - {0} : {1}", param.Key, param.Value));
            data.ParamList.emplace_back(param.Key, param.Value);
        }
    };
    addNumbers(set.LongParamList);
    addNumbers(set.DoubleParamList);

    queue->push_back(std::move(data));
    // Started after the push, so the coroutine finds the event on its first pass.
    if (!pump.IsRunning()) pump = App::Coroutine(Co_Pump());
}

void FirebaseEventHelper::InitUserProperties() {
    // The exchange sets the flag and returns its earlier value, so the first call gets through and
    // later ones return. MeaningfulEvent can therefore call this every time.
    if (std::exchange(*isInitedUserProperties, true)) return;
    Printer().GetFuncPrinter("InitUserProperties").Log("Unused Firebase360");
}

void FirebaseEventHelper::SendAdEvent(EAdType adType, const std::string& placement, const std::string& action) {
    const char* name = adType == EAdType::AppOpen         ? "ad_openad"
                       : adType == EAdType::RewardedVideo ? "ad_rewarded"
                       : adType == EAdType::Interstitial  ? "ad_interstitial"
                                                          : nullptr;
    // Stops before the marker is touched, so a banner or native ad leaves no trace in Preferences.
    if (!name) return Printer().GetFuncPrinter("SendAdEvent").Stop(Format("Unsupported ad type. adType: {0}", adType));
    // One marker for each ad type, whatever the action or placement. The first event of a type
    // goes out with is_first 1 and later ones with 0, also after a restart.
    std::string marker = "av3_am_feh_" + Engine::ToText(adType) + "_if";
    AnalyticsParamSet set;
    set.StringParamList = {{"action", action}, {"placement", placement}};
    set.LongParamList = {{"is_first", !Preferences::Has(marker)}};
    Send("SendAdEvent", name, std::move(set));
    // Set after the value was read above. The other way round, is_first would be 0 every time.
    Preferences::SetInt(marker, 1);
}

void FirebaseEventHelper::AdRevenuePaid(const AdRevenuePaidInfo& info) {
    // The report is dropped here, not queued for later.
    if (!App::IsInitedFirebase) return Printer().GetFuncPrinter("AdRevenuePaid").Stop("Firebase is not initialized");
    AnalyticsParamSet set;
    set.StringParamList = {{"ad_platform", "applovin"},
                           {"ad_source", info.NetworkName},
                           {"ad_unit_name", info.AdUnitId},
                           {"ad_format", info.NetworkPlacement},
                           {"currency", "USD"}};
    // The same amount goes out under both keys, in the US dollars named by currency above.
    set.DoubleParamList = {{"value", info.Revenue}, {"revenue", info.Revenue}};
    Send("AdRevenuePaid", "ad_impression", std::move(set));
}

void FirebaseEventHelper::Purchase(const PaymentPurchaseInfo& info) {
    AnalyticsParamSet set;
    set.StringParamList = {{"currency", info.CurrencyCode},
                           {"amount", info.PriceAmount},
                           {"product_category", info.ProductCategory},
                           {"product_name", info.ProductName},
                           {"product_id", info.ProductId}};
    Send("Purchase", "iap_purchase", std::move(set));
}

void FirebaseEventHelper::MeaningfulEvent(const std::string& eventName, const AnalyticsStringParamList* strings,
                                          const AnalyticsLongParamList* longs, const AnalyticsDoubleParamList* doubles) {
    if (eventName.empty()) return Printer().GetFuncPrinter("MeaningfulEvent").Stop("EventName is null or empty");
    AnalyticsParamSet set;
    // Copies the entries into a set of its own, because the lists are const and Send adds to the
    // set it gets.
    set.StringParamList.AddRange(strings);
    set.LongParamList.AddRange(longs);
    set.DoubleParamList.AddRange(doubles);
    InitUserProperties();
    Send("MeaningfulEvent", eventName, std::move(set));
}

void FirebaseEventHelper::StartStage(int32_t stage) {
    AnalyticsParamSet set;
    set.LongParamList = {{"stage", stage}};
    Send("StartStage", "level_start", std::move(set));
}
void FirebaseEventHelper::EndStage(int32_t stage, bool isSuccess, int32_t score) {
    AnalyticsParamSet set;
    // Success is sent as a number, 1 for a completed stage and 0 for a failed one.
    set.LongParamList = {{"stage", stage}, {"is_success", isSuccess}, {"score", score}};
    Send("EndStage", "level_end", std::move(set));
}

} // namespace Quorvel
