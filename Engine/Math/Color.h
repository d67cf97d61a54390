#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace Engine {

// Red, green, blue and opacity, 0 to 1 each; sums may leave that range.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    static const Color White, Black, Clear;
    static bool Parse(std::string_view text, Color& color); // "#RGB", "#RRGGBB", "#RRGGBBAA", with or without "#"
    std::string ToHex() const;                              // "RRGGBBAA"
    uint32_t ToBytes() const;                               // as r, g, b, a in memory

    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    Color operator+(const Color& o) const { return {r + o.r, g + o.g, b + o.b, a + o.a}; }
    Color operator-(const Color& o) const { return {r - o.r, g - o.g, b - o.b, a - o.a}; }
    Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    Color operator*(float f) const { return {r * f, g * f, b * f, a * f}; }
    bool operator==(const Color&) const = default;
};

Color Lerp(const Color& a, const Color& b, float t); // t is held within 0 to 1

} // namespace Engine
