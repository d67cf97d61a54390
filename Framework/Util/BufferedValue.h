#pragma once
#include "Engine/Text/Format.h"

namespace Quorvel {

// A value that knows whether it has changed since its owner last looked. A new one has.
template<class T> class BufferedValue {
public:
    explicit BufferedValue(T value) : _value(std::move(value)) {}

    const T& Value() const { return _value; }
    void SetValue(T value) {
        if (value == _value) return;
        _value = std::move(value);
        _isChanged = true;
    }
    bool IsChanged() const { return _isChanged; }
    const T& Confirm() {
        _isChanged = false;
        return _value;
    }
    std::string ToString() const { return Engine::Format("{0}, {1}", _value, _isChanged); }

private:
    T _value;
    bool _isChanged = true;
};

} // namespace Quorvel
