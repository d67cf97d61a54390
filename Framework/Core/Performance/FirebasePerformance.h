#pragma once
#include <cstdint>
#include <string>

// Named spans of time, kept by the crash-reporting service on the phone. A problem is a warning, never the caller's.
class FirebasePerformance {
public:
    static void StartTrace(const std::string& name);
    static void StopTrace(const std::string& name);
    static void CancelTrace(const std::string& name); // forgets it without stopping it
    static void PutAttribute(const std::string& name, const std::string& key, const std::string& value);
    static void IncrementMetric(const std::string& name, const std::string& metricName, int32_t value);
};
