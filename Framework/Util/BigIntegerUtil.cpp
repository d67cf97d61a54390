/*
 * Turns numbers into short text with a letter unit and back, working on the decimal digits instead
 * of dividing. Units run from A to Z and go on with AA, so no letter stands for zero.
 */
#include "Framework/Util/BigIntegerUtil.h"
#include "Engine/Core/Log.h"

namespace Quorvel {

std::string BigIntegerUtil::ToUnitString(const BigInteger& value) {
    std::string digits = value.get_str();
    if (digits.size() < 4) return digits;
    std::string unit;
    // Three digits are one step of the unit. Taking 1 off n before each letter makes up for the
    // missing zero: 26 gives Z, 27 gives AA.
    for (size_t n = (digits.size() - 1) / 3; n > 0; n = (n - 1) / ALPHABET_COUNT)
        unit.insert(unit.begin(), char(ALPHABET_START_CHAR + (n - 1) % ALPHABET_COUNT));
    // 1234567 has 7 digits, so leading is 1 and the result is 1.23B.
    size_t leading = (digits.size() - 1) % 3 + 1;
    return digits.substr(0, leading) + (leading < 3 ? "." + digits.substr(leading, 3 - leading) : "") + unit;
}

BigInteger BigIntegerUtil::ParseFromUnitString(std::string_view text) {
    auto refuse = [text](const char* reason) {
        Engine::Log::Warning("[ParseFromDigitString] " + std::string(reason) + "\n\nValue: " + std::string(text));
        return BigInteger(0);
    };
    constexpr size_t LongestUnit = 4; // half a million thousands are enough for a game, and for its memory

    std::string digits;
    size_t decimals = 0, i = 0;
    bool isPastPoint = false;
    for (; i < text.size() && !(text[i] >= 'A' && text[i] <= 'Z'); ++i) {
        if (text[i] == '.') {
            isPastPoint = true;
            continue;
        }
        if (text[i] < '0' || text[i] > '9' || digits.size() == 3) return refuse("Is Not Unit String!");
        digits += text[i];
        decimals += isPastPoint;
    }
    if (text.empty()) return 0;
    std::string_view unit = text.substr(i);
    if (i == 0 || unit.size() > LongestUnit) return refuse("Is Not Unit String!");
    int64_t exponent = 0;
    for (char letter : unit) exponent = exponent * ALPHABET_COUNT + (letter - ALPHABET_START_CHAR + 1);
    // The decimals already fill part of the first thousand: 1.23A has 2, so one zero is added and
    // 1230 comes out.
    if (exponent > 0) digits.append(3 - decimals + size_t(exponent - 1) * 3, '0');

    BigInteger value;
    return digits.empty() || value.set_str(digits, 10) != 0 ? refuse("Failed to Parse!") : value;
}

} // namespace Quorvel
