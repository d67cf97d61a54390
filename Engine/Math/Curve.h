#pragma once
#include <vector>

namespace Engine {

// A designer's curve: keys with tangents, cubic between them, the end values beyond them. Results may leave 0 to 1.
struct Curve {
    struct Key {
        float time = 0, value = 0, in = 0, out = 0;
        bool operator==(const Key&) const = default;
    };
    std::vector<Key> keys; // ascending in time

    static Curve Linear(float startTime, float startValue, float endTime, float endValue);
    static Curve EaseInOut(float startTime, float startValue, float endTime, float endValue);

    bool IsNone() const { return keys.empty(); }
    float Evaluate(float time) const; // 0 without keys
    float Duration() const { return keys.empty() ? 0 : keys.back().time; }
    bool operator==(const Curve&) const = default;
};

} // namespace Engine
