#pragma once
#include "Engine/Math/Vector.h"
#include <cstdint>

namespace Quorvel {

// Arithmetic for whole numbers of both widths and for doubles. Never fails: what can't be divided stays.
class MathUtil {
public:
    static constexpr double PI_HALF = 1.5707963267948966, TAU = 6.283185307179586, PHI = 1.618033988749895, SQRT2 = 1.4142135623730951;

    template<class T> static constexpr bool IsOdd(T value) { return value & 1; }
    template<class T> static constexpr T Clamp(T value, T min, T max) { return value < min ? min : value > max ? max : value; }
    static constexpr double Clamp01(double value) { return Clamp(value, 0., 1.); }

    static int32_t Lerp(int32_t a, int32_t b, float t); // t within 0 to 1; cut off
    static int32_t Lerp(int32_t a, int32_t b, double t);
    static int64_t Lerp(int64_t a, int64_t b, float t);
    static int64_t Lerp(int64_t a, int64_t b, double t);
    static double Lerp(double a, double b, double t);

    static double Repeat(double t, double length);   // into 0 to length
    static double PingPong(double t, double length); // there and back
    static int32_t Repeat(int32_t point, int32_t length, bool isMirror = false);
    static int64_t Repeat(int64_t point, int64_t length, bool isMirror = false);

    static int32_t DivRem(int32_t a, int32_t b, int32_t& remainder); // towards 0; by 0 gives 0 and all of a remains
    static int64_t DivRem(int64_t a, int64_t b, int64_t& remainder);
    static uint32_t DivRem(uint32_t a, uint32_t b, uint32_t& remainder);
    static uint64_t DivRem(uint64_t a, uint64_t b, uint64_t& remainder);
    static float DivRem(float a, float b, float& remainder); // down
    static double DivRem(double a, double b, double& remainder);

    static float SqrDistance(const Engine::Vector3& a, const Engine::Vector3& b) { return (b - a).LengthSquared(); }
    static Engine::Vector3 Calc_Bezier(const Engine::Vector3& start, const Engine::Vector3& middle, const Engine::Vector3& end,
                                       float factor);

    static float Calc_Percent_Between_A_and_B(float a, float b, float factor); // where it lies, 0 to 1
    static float Lerp_Percent_Between_A_and_B(float a, float b, float factor, float aValue, float bValue);
    static int32_t PowInt(int32_t value, int32_t pow); // wraps on overflow
};

} // namespace Quorvel
