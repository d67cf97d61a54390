/*
 * Remembers for each named trace whether the service accepted it, and passes calls on only for
 * those it did. StartTrace must come first: it makes the entry that the other calls look up
 * through Find, and a name without one gets a warning. StopTrace and CancelTrace remove the entry,
 * so the name can then be created afresh.
 */
#include "Framework/Core/Performance/FirebasePerformance.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/PerRun.h"
#include "Engine/Platform/Device.h"
#include "Engine/Services/Services.h"
#include "Engine/Text/Format.h"
#include <map>

using namespace Engine;

static RunValue<std::map<std::string, bool>> traceInstances; // whether the service knows it

// False on other systems and when the service refuses; the reason is logged here, since StartTrace
// keeps only the answer.
static bool Create(const std::string& name) {
    if (!Device::IsAndroid()) {
        Log::Warning("Firebase Performance Monitoring is only supported on Android.");
        return false;
    }
    std::string error;
    if (Services::AppAnalytics().CreateTrace(name, error)) return true;
    Log::Warning("Firebase Performance Monitoring is not available: " + error);
    return false;
}
// The pointer leads into the map and must not be used once the entry is erased. Null means that
// the trace was not started or is already over.
static bool* Find(const std::string& name) {
    auto it = traceInstances->find(name);
    if (it != traceInstances->end()) return &it->second;
    Log::Warning("Trace '" + name + "' does not exist.");
    return nullptr;
}

// A refusal is remembered like a success: later starts of that name only warn and don't ask the
// service again, until StopTrace or CancelTrace drops the entry.
void FirebasePerformance::StartTrace(const std::string& name) {
    if (!traceInstances->contains(name)) (*traceInstances)[name] = Create(name);
    if ((*traceInstances)[name]) return Services::AppAnalytics().CallTrace(name, "start");
    Log::Warning("Trace '" + name + "' could not be started. Firebase Performance Monitoring may not be initialized.");
}
void FirebasePerformance::StopTrace(const std::string& name) {
    bool* isInitialized = Find(name);
    if (!isInitialized) return;
    if (*isInitialized)
        Services::AppAnalytics().CallTrace(name, "stop");
    else
        Log::Warning("Trace '" + name + "' could not be stopped. Firebase Performance Monitoring may not be initialized.");
    // Comes last because isInitialized points into this entry. A refused trace is dropped as well.
    traceInstances->erase(name);
}
void FirebasePerformance::CancelTrace(const std::string& name) {
    if (Find(name)) traceInstances->erase(name);
}
void FirebasePerformance::PutAttribute(const std::string& name, const std::string& key, const std::string& value) {
    bool* isInitialized = Find(name);
    if (!isInitialized) return;
    if (*isInitialized) return Services::AppAnalytics().CallTrace(name, "putAttribute", key, value);
    Log::Warning("Attribute could not be added to trace '" + name + " - " + key + " : " + value +
                 "'. Firebase Performance Monitoring may not be initialized.");
}
void FirebasePerformance::IncrementMetric(const std::string& name, const std::string& metricName, int32_t value) {
    bool* isInitialized = Find(name);
    if (!isInitialized) return;
    if (*isInitialized) return Services::AppAnalytics().CallTrace(name, "incrementMetric", metricName, std::to_string(value));
    Log::Warning(
        Format("Attribute could not be increced to trace '{0} - {1} : {2}'. Firebase Performance Monitoring may not be initialized.", name,
               metricName, value));
}
