/*
 * Collects the parameters of an analytics event in typed lists and turns them into the text pairs
 * that a service takes. A list keeps its entries in a vector, for their order, and the added keys
 * in a set, for the test on duplicates.
 */
#pragma once
#include "Engine/Services/Services.h"
#include "Engine/Text/Format.h"
#include <algorithm>
#include <string>
#include <unordered_set>
#include <vector>

namespace Quorvel {

using namespace Engine;

template<class T> struct AnalyticsParam {
    std::string Key;
    T Value{};
};
using AnalyticsLongParam = AnalyticsParam<int64_t>;
using AnalyticsStringParam = AnalyticsParam<std::string>;
using AnalyticsDoubleParam = AnalyticsParam<double>;

// An event's parameters of one kind, in the order of adding. The first value of a key stays.
template<class T> class AnalyticsParamList {
public:
    AnalyticsParamList() = default;
    AnalyticsParamList(std::initializer_list<AnalyticsParam<T>> params) {
        // Goes through Add, so a key repeated in the braces keeps its first value.
        for (auto& param : params) Add(param.Key, param.Value);
    }
    size_t Count() const { return _list.size(); }
    const AnalyticsParam<T>& operator[](size_t index) const { return _list[index]; }
    auto begin() const { return _list.begin(); }
    auto end() const { return _list.end(); }

    bool ContainsKey(const std::string& key) const { return _keys.contains(key); }
    void Add(const std::string& key, T value) {
        // Adding level with 1 and then with 2 leaves 1; the second value is dropped without a
        // word.
        if (_keys.insert(key).second) _list.push_back({key, std::move(value)});
    }
    void AddRange(const AnalyticsParamList* other) { // as they are: their keys can be added once more
        // The keys are not put into _keys, so ContainsKey does not find them either.
        if (other) _list.insert(_list.end(), other->_list.begin(), other->_list.end());
    }
    bool IsValidValue(const T& value) const {
        if constexpr (std::is_same_v<T, std::string>)
            return !value.empty();
        else
            return true;
    }
    // Into texts for a service. A key that is there already keeps its value.
    void CopyTo(Parameters& dictionary, bool withInvalid = false) const {
        // The search also sees pairs written by this loop, so of a key doubled by AddRange the
        // first value that passes goes out. An empty text is passed over unless withInvalid is
        // set, while a 0 is a value.
        for (auto& param : _list)
            if ((withInvalid || IsValidValue(param.Value)) &&
                std::ranges::none_of(dictionary, [&](auto& entry) { return entry.first == param.Key; }))
                dictionary.emplace_back(param.Key, FormatValue(param.Value).ToText());
    }

private:
    std::vector<AnalyticsParam<T>> _list;
    std::unordered_set<std::string> _keys;
};
using AnalyticsLongParamList = AnalyticsParamList<int64_t>;
using AnalyticsStringParamList = AnalyticsParamList<std::string>;
using AnalyticsDoubleParamList = AnalyticsParamList<double>;

// The lists do not know each other's keys. If a key stands in two of them, the list that is copied
// first into a dictionary wins.
struct AnalyticsParamSet {
    AnalyticsStringParamList StringParamList;
    AnalyticsLongParamList LongParamList;
    AnalyticsDoubleParamList DoubleParamList;
};

} // namespace Quorvel
