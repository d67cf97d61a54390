#pragma once
#include <cmath>
#include <cstdint>

namespace Engine {

constexpr float Pi = 3.14159265358979f;
constexpr float Deg2Rad = Pi / 180.f;
constexpr float Rad2Deg = 180.f / Pi;

template<class T> constexpr T Clamp(T value, T low, T high) { return value < low ? low : value > high ? high : value; }
constexpr float Clamp01(float value) { return Clamp(value, 0.f, 1.f); }
constexpr float Lerp(float a, float b, float t) { return a + (b - a) * Clamp01(t); }
constexpr float LerpUnclamped(float a, float b, float t) { return a + (b - a) * t; }
float MoveTowards(float from, float to, float step); // never beyond the goal
float LerpAngle(float a, float b, float t);          // degrees, the short way round
float DeltaAngle(float from, float to);              // degrees, -180 to 180
float Repeat(float value, float length);             // into 0 to length, also from below

// The ways back to whole numbers. Beyond the range, and for what is no number, they end at the range's edge or at 0.
int32_t TruncToInt(double value);
int64_t TruncToLong(double value);
int32_t RoundToInt(double value); // nearest, halves to the even one
int64_t RoundToLong(double value);
int64_t AddSaturated(int64_t a, int64_t b);

} // namespace Engine
