#pragma once
#include "Engine/Core/Component.h"
#include "Engine/Core/Enum.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Math/Random.h"
#include <algorithm>
#include <vector>

namespace Quorvel {

// False, and an empty value, beyond the list.
template<class T> bool TryGetValue(const std::vector<T>& list, int index, T& value) {
    bool isThere = index >= 0 && size_t(index) < list.size();
    value = isThere ? list[size_t(index)] : T{};
    return isThere;
}

// Stops what is in the slot, then starts the new one in it; no routine empties it.
inline void SwapCoroutine(Engine::Component* owner, Engine::RoutineHandle& slot, Engine::Routine routine) {
    slot.Stop();
    slot = {};
    if (routine) slot = owner->StartRoutine(std::move(routine));
}

// Headings on the ground, in degrees: 0 is forward, 90 to the right. Heights don't count.
float LookAngle_OnlyYAxis(const Engine::SceneObject* transform, const Engine::Vector3& target);
void LookAt_OnlyYAxis(Engine::SceneObject* transform, const Engine::Vector3& target);
inline float LookAngle_OnlyYAxis(const Engine::SceneObject* transform, const Engine::SceneObject* target) {
    return LookAngle_OnlyYAxis(transform, target->Position());
}
inline void LookAt_OnlyYAxis(Engine::SceneObject* transform, const Engine::SceneObject* target) {
    LookAt_OnlyYAxis(transform, target->Position());
}

inline float SqrDistance(const Engine::Vector3& a, const Engine::Vector3& b) { return (b - a).LengthSquared(); }
template<class Vector> Vector CalcBezier(const Vector& p0, const Vector& p1, const Vector& p2, float t) { // t may leave 0 to 1
    float u = 1 - t;
    return p0 * (u * u) + p1 * (2 * u * t) + p2 * (t * t);
}

// Members of an enumeration by chance. When twenty draws hit only what is to be ignored: an error line, and member 0.
template<Engine::Enumeration E> class EnumUtil {
public:
    static E GetRandomValue() {
        auto& members = Engine::InfoOfEnum<E>().members;
        return members.empty() ? None() : E(members[size_t(Engine::Random::Range(0, int(members.size())))].number);
    }
    static E GetRandomValueWithIgnoreValue(E ignoreValue) { return GetRandomValueWithIgnoreValues({ignoreValue}); }
    static E GetRandomValueWithIgnoreValues(const std::vector<E>& ignoreValues) {
        for (int i = 0; i < 20; ++i) {
            E value = GetRandomValue();
            if (std::ranges::find(ignoreValues, value) == ignoreValues.end()) return value;
        }
        return None();
    }

private:
    static E None() {
        Engine::Log::Error("[EnumUtil.GetRandomValue] 해당 enum 은 값이 하나도 없습니다. enum: " + Engine::InfoOfEnum<E>().name);
        return E(0);
    }
};

} // namespace Quorvel
