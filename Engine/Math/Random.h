#pragma once
#include "Engine/Math/Quaternion.h"
#include <cstdint>

namespace Engine {

// The game's one source of chance. The same seed gives the same run.
class Random {
public:
    static void SetSeed(uint64_t seed);
    static uint32_t Next();
    static int Range(int low, int high);       // without the upper end; low when there is nothing between
    static float Range(float low, float high); // both ends included
    static float Value() { return Range(0.f, 1.f); }
    static Vector2 InsideUnitCircle();
    static Quaternion Rotation();
};

} // namespace Engine
