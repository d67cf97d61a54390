/*
 * Converts colours between hex text, packed bytes and four floats. Parse widens the shorter
 * notations to eight digits and then splits them in one place. ToHex and ToBytes share Byte, so
 * both hold channels within 0 to 1 and round alike.
 */
#include "Engine/Math/Color.h"
#include "Engine/Math/Mathf.h"
#include <charconv>

namespace Engine {

const Color Color::White{}, Color::Black{0, 0, 0, 1}, Color::Clear{0, 0, 0, 0};

bool Color::Parse(std::string_view text, Color& color) {
    if (text.starts_with('#')) text.remove_prefix(1);
    uint32_t digits = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), digits, 16);
    // The number must use up the whole text, so a stray letter fails, as do empty text and
    // overflow; color is then left as it was.
    if (error != std::errc() || end != text.data() + text.size()) return false;
    // Each digit is doubled and opacity is full: F80 becomes FF8800FF.
    if (text.size() == 3)
        digits = ((digits & 0xF00) * 0x1100 + (digits & 0xF0) * 0x110 + (digits & 0xF) * 0x11) << 8 | 0xFF;
    else if (text.size() == 6)
        digits = digits << 8 | 0xFF;
    else if (text.size() != 8)
        return false;
    color = {float(digits >> 24) / 255.f, float(digits >> 16 & 255) / 255.f, float(digits >> 8 & 255) / 255.f, float(digits & 255) / 255.f};
    return true;
}

static uint32_t Byte(float channel) { return uint32_t(RoundToInt(Clamp01(channel) * 255.f)); }
uint32_t Color::ToBytes() const { return Byte(r) | Byte(g) << 8 | Byte(b) << 16 | Byte(a) << 24; }

std::string Color::ToHex() const {
    static const char digits[] = "0123456789ABCDEF";
    std::string text;
    for (float channel : {r, g, b, a}) text += {digits[Byte(channel) >> 4], digits[Byte(channel) & 15]};
    return text;
}

Color Lerp(const Color& a, const Color& b, float t) { return a + (b - a) * Clamp01(t); }

} // namespace Engine
