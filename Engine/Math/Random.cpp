/*
 * Draws numbers, points and rotations from one generator. All callers share its state, without a
 * lock, so the same seed repeats results only when the calls come in the same order.
 */
#include "Engine/Math/Random.h"
#include "Engine/Math/Mathf.h"

namespace Engine {

static uint64_t state = 0x853c49e6748fea9bULL;

void Random::SetSeed(uint64_t seed) {
    // The two draws that follow mix the seed in before anyone sees a result.
    state = seed + 0x9e3779b97f4a7c15ULL;
    Next();
    Next();
}

uint32_t Random::Next() { // PCG: 64 bits of state, 32 well mixed ones out
    uint64_t old = state;
    state = old * 6364136223846793005ULL + 1442695040888963407ULL;
    uint32_t mixed = uint32_t(((old >> 18) ^ old) >> 27), turn = uint32_t(old >> 59);
    // Turns the bits right by the top five bits of the old state; the mask keeps the left shift
    // valid when turn is 0.
    return mixed >> turn | mixed << (-turn & 31);
}

int Random::Range(int low, int high) {
    if (high <= low) return low;
    // Scales by the upper half of a 64-bit product, so high is not reached: for 0 to 6, a draw of
    // 2^31 gives 3.
    return int(low + int64_t(uint64_t(Next()) * uint64_t(int64_t(high) - low) >> 32));
}
// A float holds 24 bits exactly; the largest draw gives 1, so high can occur.
float Random::Range(float low, float high) { return low + (high - low) * (float(Next() >> 8) / 16777215.f); }

Vector2 Random::InsideUnitCircle() {
    // The root spreads points evenly over the area; without it they would crowd at the centre.
    float angle = Range(0.f, 2.f * Pi), radius = std::sqrt(Value());
    return {std::cos(angle) * radius, std::sin(angle) * radius};
}

Quaternion Random::Rotation() {
    // The squares of s and c add up to 1, so the result has unit length without normalising.
    float u = Value(), a = Range(0.f, 2.f * Pi), b = Range(0.f, 2.f * Pi), s = std::sqrt(1.f - u), c = std::sqrt(u);
    return {s * std::sin(a), s * std::cos(a), c * std::sin(b), c * std::cos(b)};
}

} // namespace Engine
