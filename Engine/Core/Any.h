#pragma once
#include "Engine/Core/Ref.h"
#include <any>
#include <string>
#include <vector>

namespace Engine {

// A value of any type, handed on unread: arguments of views, start parameters of states, event parameters.
class Any {
public:
    Any() = default;
    Any(std::nullptr_t) {}
    Any(const char* text) : _value(std::string(text)) {}
    template<class T>
        requires(!std::is_same_v<std::decay_t<T>, Any> && !std::is_pointer_v<std::decay_t<T>>)
    Any(T&& value) : _value(std::forward<T>(value)) {}
    template<class T> Any(T* object) : _value(Ref<T>(object)) {}
    template<class T> Any(const T* record) : _value(record) {} // a table's row and the like, which stay: As<const T*>()

    bool IsNone() const { return !_value.has_value(); }
    template<class T> bool Is() const { return std::any_cast<T>(&_value) != nullptr; }
    // The value if it is exactly a T, or a number when a number is asked for; else the fallback.
    template<class T> T As(T fallback = {}) const {
        if (auto* value = std::any_cast<T>(&_value)) return *value;
        if constexpr (std::is_arithmetic_v<T>) {
            if (auto* i = std::any_cast<int32_t>(&_value)) return T(*i);
            if (auto* l = std::any_cast<int64_t>(&_value)) return T(*l);
            if (auto* f = std::any_cast<float>(&_value)) return T(*f);
            if (auto* d = std::any_cast<double>(&_value)) return T(*d);
        }
        return fallback;
    }
    template<class T> T* AsObject() const { return As<Ref<T>>().Get(); } // stored as exactly this class

private:
    std::any _value;
};
using Args = std::vector<Any>;

} // namespace Engine
