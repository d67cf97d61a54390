#pragma once
#include <cstdint>
#include <deque>
#include <string>

namespace Engine {

// A readable record of every call to the outside world, in memory only. Tests read it, and ./play --log info shows it.
class Journal {
public:
    struct Entry {
        int32_t frame;
        std::string service, operation, parameters;
        std::string ToText() const; // "5210 ads show rewarded unit=standin-rv placement=gold_shop"
    };
    static void Note(std::string service, std::string operation, std::string parameters = {});
    static const std::deque<Entry>& Entries(); // the latest ten thousand
    static int Count(std::string_view service, std::string_view operation = {}, std::string_view inParameters = {});
    static void Clear();
};

} // namespace Engine
