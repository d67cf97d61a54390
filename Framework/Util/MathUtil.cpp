/*
 * Works out blends, cyclic positions, divisions with remainder, curve points and whole powers. The
 * overloads for each number width are thin wrappers: whole-number blends go through LerpWhole,
 * whole divisions through DivideWhole and fractional ones through DivideDown. Whole-number Repeat
 * borrows the double versions and cuts the result off.
 */
#include "Framework/Util/MathUtil.h"
#include "Engine/Math/Mathf.h"
#include <cmath>
#include <limits>
#include <type_traits>

namespace Quorvel {

using Engine::TruncToInt, Engine::TruncToLong;

// The difference wraps in the numbers' own width.
template<class T> static T Difference(T a, T b) { return T(std::make_unsigned_t<T>(b) - std::make_unsigned_t<T>(a)); }
// Calculates in the type of t, so with a float t whole numbers beyond 16777216 are rounded, even
// at t = 0. Ends further apart than the type's largest value give a wrapped difference of the
// opposite sign.
template<class T, class F> static double LerpWhole(T a, T b, F t) { return F(a) + F(Difference(a, b)) * Engine::Clamp(t, F(0), F(1)); }

int32_t MathUtil::Lerp(int32_t a, int32_t b, float t) { return TruncToInt(LerpWhole(a, b, t)); }
int32_t MathUtil::Lerp(int32_t a, int32_t b, double t) { return TruncToInt(LerpWhole(a, b, t)); }
int64_t MathUtil::Lerp(int64_t a, int64_t b, float t) { return TruncToLong(LerpWhole(a, b, t)); }
int64_t MathUtil::Lerp(int64_t a, int64_t b, double t) { return TruncToLong(LerpWhole(a, b, t)); }
double MathUtil::Lerp(double a, double b, double t) { return (b - a) * Clamp01(t) + a; }

// Rounding down makes negative positions wrap upwards: Repeat(-1, 5) is -1 + 5 = 4. The clamp
// keeps rounding errors within the range, and a tiny negative t can come out as length itself.
double MathUtil::Repeat(double t, double length) { return Clamp(t - std::floor(t / length) * length, 0., length); }
// Folds a cycle of twice the length: for 7 and 5, 5 - |7 - 5| = 3.
double MathUtil::PingPong(double t, double length) { return length - std::abs(Repeat(t, length * 2) - length); }
int32_t MathUtil::Repeat(int32_t point, int32_t length, bool isMirror) {
    // The casts pick the double overload; without them this function would call itself.
    return TruncToInt(isMirror ? PingPong(point, length) : Repeat(double(point), double(length)));
}
int64_t MathUtil::Repeat(int64_t point, int64_t length, bool isMirror) {
    return TruncToLong(isMirror ? PingPong(double(point), double(length)) : Repeat(double(point), double(length)));
}

template<class T> static T DivideWhole(T a, T b, T& remainder) {
    remainder = a;
    // Division by zero is caught before the operators, which have no defined result for it; the
    // remainder is already a.
    if (b == 0) return 0;
    if constexpr (std::is_signed_v<T>)
        if (b == -1) { // the smallest number has no positive twin: it wraps
            remainder = 0;
            return Difference(a, T(0));
        }
    remainder = a % b;
    return a / b;
}
int32_t MathUtil::DivRem(int32_t a, int32_t b, int32_t& remainder) { return DivideWhole(a, b, remainder); }
int64_t MathUtil::DivRem(int64_t a, int64_t b, int64_t& remainder) { return DivideWhole(a, b, remainder); }
uint32_t MathUtil::DivRem(uint32_t a, uint32_t b, uint32_t& remainder) { return DivideWhole(a, b, remainder); }
uint64_t MathUtil::DivRem(uint64_t a, uint64_t b, uint64_t& remainder) { return DivideWhole(a, b, remainder); }

template<class T> static T DivideDown(T a, T b, T& remainder) {
    // Rounds down where DivideWhole rounds towards 0: -7 by 2 gives -4 with remainder 1, not -3
    // with -1.
    T quotient = std::floor(a / b);
    remainder = a - quotient * b;
    return quotient;
}
float MathUtil::DivRem(float a, float b, float& remainder) { return DivideDown(a, b, remainder); }
double MathUtil::DivRem(double a, double b, double& remainder) { return DivideDown(a, b, remainder); }

Engine::Vector3 MathUtil::Calc_Bezier(const Engine::Vector3& start, const Engine::Vector3& middle, const Engine::Vector3& end,
                                      float factor) {
    // The three weights add up to 1; at 0.5 they are 0.25, 0.5 and 0.25. The factor is not
    // clamped, so values outside 0 to 1 run on past the ends.
    float u = 1 - factor;
    return start * (u * u) + middle * (2 * u * factor) + end * (factor * factor);
}

float MathUtil::Calc_Percent_Between_A_and_B(float a, float b, float factor) {
    // The tolerance grows with the numbers, about 0.001 near 1000. Its tiny lower bound still
    // catches a = b = 0, which would otherwise divide by zero.
    float tolerance = std::max(0.000001f * std::max(std::abs(a), std::abs(b)), std::numeric_limits<float>::denorm_min() * 8);
    if (std::abs(b - a) < tolerance) return factor < a ? 0 : 1;
    return Engine::Clamp01((factor - a) / (b - a));
}
float MathUtil::Lerp_Percent_Between_A_and_B(float a, float b, float factor, float aValue, float bValue) {
    return aValue + (bValue - aValue) * Calc_Percent_Between_A_and_B(a, b, factor);
}

// Squares the base once per bit of the exponent: for 3 to the 5th, bits 1 and 4 give 3 * 81 = 243.
// Unsigned arithmetic makes overflow wrap in a defined way. An exponent of 0 or less gives 1.
int32_t MathUtil::PowInt(int32_t value, int32_t pow) {
    uint32_t result = 1;
    for (uint32_t square = uint32_t(value); pow > 0; pow >>= 1, square *= square)
        if (pow & 1) result *= square;
    return int32_t(result);
}

} // namespace Quorvel
