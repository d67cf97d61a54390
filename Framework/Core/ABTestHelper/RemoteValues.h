#pragma once
#include "Engine/Text/Text.h"
#include <string>
#include <string_view>
#include <vector>

namespace Quorvel {

// The game's remote configuration, as the framework sees it: texts by key. The game says where they are.
class RemoteValues {
public:
    struct Source {
        std::vector<std::string> (*keys)();
        const std::string* (*find)(std::string_view key);             // none when there is no such row
        bool (*change)(std::string_view key, std::string_view value); // for this run; false when it says so already
    };
    static bool SetSource(Source source) {
        _source = source;
        return true;
    }
    static std::vector<std::string> Keys() { return _source.keys ? _source.keys() : std::vector<std::string>(); }
    static const std::string* Find(std::string_view key) { return _source.find ? _source.find(key) : nullptr; }
    static std::string Get(std::string_view key); // "" and a warning when there is none
    static bool Change(std::string_view key, std::string_view value) { return _source.change && _source.change(key, value); }

private:
    static inline Source _source{};
};

// Typed reads of a remote value: a missing row is "", and what does not convert is 0.
class StringExtension {
public:
    static std::string RemoteConfigToString(std::string_view key) { return RemoteValues::Get(key); }
    static int32_t RemoteConfigToInt(std::string_view key) { return To<int32_t>(key); }
    static int64_t RemoteConfigToLong(std::string_view key) { return To<int64_t>(key); }
    static float RemoteConfigToFloat(std::string_view key) { return To<float>(key); }
    static double RemoteConfigToDouble(std::string_view key) { return To<double>(key); }

private:
    template<class T> static T To(std::string_view key) {
        T value = 0;
        Engine::TryParse(RemoteValues::Get(key), value);
        return value;
    }
};

} // namespace Quorvel
