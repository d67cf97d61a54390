/*
 * Combines a hash table from key to position with a deque of optional entries, which gives quick
 * lookup and a stable walking order. Removing empties a position and notes it in _free, and
 * operator[] fills such positions before it appends. The three containers describe one state and
 * must change together: a key in _places points to a filled position, a number in _free to an
 * empty one.
 */
#pragma once
#include <cstddef>
#include <deque>
#include <initializer_list>
#include <iterator>
#include <optional>
#include <stdexcept>
#include <tuple>
#include <unordered_map>
#include <utility>
#include <vector>

namespace Quorvel {

// A hash map that is walked in the order of insertion; what is added after a removal takes the place of the most recently removed entry.
// References stay valid while others come and go, and a walk may add and remove.
template<class K, class V> class OrderedMap {
public:
    using Entry = std::pair<const K, V>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<Entry> entries) {
        // A repeated key keeps its first place and takes the last value.
        for (const Entry& entry : entries) (*this)[entry.first] = entry.second;
    }
    OrderedMap(const OrderedMap& other) : _places(other._places), _free(other._free) {
        // Empty positions are copied too, since the copied indexes count them.
        for (auto& entry : other._entries) _entries.push_back(entry);
    }
    OrderedMap(OrderedMap&&) noexcept = default;
    // Takes its argument by value and swaps, so assigning a map to itself is harmless.
    OrderedMap& operator=(OrderedMap other) noexcept {
        _entries.swap(other._entries);
        _places.swap(other._places);
        _free.swap(other._free);
        return *this;
    }

    V& operator[](const K& key) {
        // The 0 is a placeholder until the real position is known below.
        auto [it, isNew] = _places.try_emplace(key, 0);
        if (isNew) {
            if (_free.empty()) {
                it->second = _entries.size();
                _entries.emplace_back();
            } else {
                it->second = _free.back();
                _free.pop_back();
            }
            // Builds the value in place from nothing, so V needs a default constructor but no
            // copying here.
            _entries[it->second].emplace(std::piecewise_construct, std::forward_as_tuple(key), std::tuple<>());
        }
        return _entries[it->second]->second;
    }
    V* Find(const K& key) {
        auto it = _places.find(key);
        return it == _places.end() ? nullptr : &_entries[it->second]->second;
    }
    const V* Find(const K& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    const V& At(const K& key) const {
        if (const V* value = Find(key)) return *value;
        throw std::out_of_range("no such key");
    }
    V Get(const K& key, V fallback = {}) const {
        const V* value = Find(key);
        return value ? *value : std::move(fallback);
    }
    bool Contains(const K& key) const { return _places.contains(key); }
    bool Remove(const K& key) {
        auto it = _places.find(key);
        if (it == _places.end()) return false;
        // The position stays behind empty, so the other indexes hold. After removing B and then A
        // from A, B, C, adding D and E walks as D, E, C.
        _entries[it->second].reset();
        _free.push_back(it->second);
        _places.erase(it);
        return true;
    }
    void Clear() {
        _entries.clear();
        _places.clear();
        _free.clear();
    }
    size_t Count() const { return _places.size(); }
    bool IsEmpty() const { return _places.empty(); }

    // Keeps an index rather than a deque iterator, which an append would invalidate. An entry
    // added during a walk is met only if its position lies ahead.
    template<bool IsConst> class Walk {
        using Map = std::conditional_t<IsConst, const OrderedMap, OrderedMap>;

    public:
        using value_type = Entry;
        using difference_type = std::ptrdiff_t;
        Walk() = default;
        explicit Walk(Map* map) : _map(map) { Skip(); }
        auto& operator*() const { return *_map->_entries[_index]; }
        auto* operator->() const { return &**this; }
        Walk& operator++() {
            ++_index;
            Skip();
            return *this;
        }
        Walk operator++(int) {
            Walk old = *this;
            ++*this;
            return old;
        }
        // Compares with >= because a Clear during the walk can leave the index beyond the end.
        bool operator==(std::default_sentinel_t) const { return _index >= _map->_entries.size(); }

    private:
        void Skip() {
            while (_index < _map->_entries.size() && !_map->_entries[_index]) ++_index;
        }
        Map* _map = nullptr;
        size_t _index = 0;
    };
    Walk<false> begin() { return Walk<false>(this); }
    Walk<true> begin() const { return Walk<true>(this); }
    std::default_sentinel_t end() const { return {}; }

private:
    std::deque<std::optional<Entry>> _entries;
    std::unordered_map<K, size_t> _places;
    std::vector<size_t> _free;
};

} // namespace Quorvel
