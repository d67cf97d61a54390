/*
 * Turns values into a flat run of bytes and back through one set of call operators, so a type's
 * own Describe serves both directions. Strings and lists are stored as a 32-bit count followed by
 * their content. Count and Raw do the moving, and Raw takes what it reads off the front of
 * `_source`, so fields must be read in the order they were written.
 */
#pragma once
#include <cstring>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace Engine {

// Writes or reads what the build makes for the game, by one and the same description: `bytes(name); bytes(points);`
// A file that ends too early reads as zeros and is not `IsWhole`.
class Bytes {
public:
    Bytes() = default;                                                  // writes
    explicit Bytes(std::string_view source) : _source(source), _isReading(true) {} // reads

    bool IsWhole() const { return _isWhole; }
    const std::string& Written() const { return _written; }

    template<class T>
        requires std::is_trivially_copyable_v<T>
    void operator()(T& value) {
        Raw(&value, sizeof value);
    }
    void operator()(std::string& text) {
        text.resize(Count(text.size(), 1));
        Raw(text.data(), text.size());
    }
    template<class T> void operator()(std::vector<T>& list) {
        list.resize(Count(list.size(), 1));
        if constexpr (std::is_trivially_copyable_v<T>)
            Raw(list.data(), list.size() * sizeof(T));
        else
            for (T& entry : list) Describe(*this, entry);
    }

private:
    template<class T> static void Describe(Bytes& bytes, T& value) {
        if constexpr (requires { bytes(value); })
            bytes(value);
        else
            value.Describe(bytes);
    }
    size_t Count(size_t count, size_t least) {
        uint32_t number = uint32_t(count);
        Raw(&number, sizeof number);
        // A count above the number of bytes left is refused before the caller resizes to it: 1000
        // entries with 10 bytes left give an empty list, not a large allocation.
        if (_isReading && number * least > _source.size()) {
            _isWhole = false;
            return 0;
        }
        return number;
    }
    void Raw(void* place, size_t size) {
        if (!size) return;
        if (!_isReading) {
            _written.append(static_cast<const char*>(place), size);
        } else if (size <= _source.size()) {
            std::memcpy(place, _source.data(), size);
            _source.remove_prefix(size);
        } else {
            std::memset(place, 0, size);
            _source = {};
            _isWhole = false;
        }
    }

    std::string _written;
    // Only a view: the caller's bytes must outlive the reading.
    std::string_view _source;
    bool _isReading = false, _isWhole = true;
};

} // namespace Engine
