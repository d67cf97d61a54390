#pragma once
#include "Framework/Util/BigInteger.h"
#include <string>
#include <string_view>

namespace Quorvel {

// Numbers of any size in three digits and a unit: 999, 1.23A, 45.6B, 789AA. A unit is a thousand times the one before.
class BigIntegerUtil {
public:
    static std::string ToUnitString(const BigInteger& value);     // cut off, not rounded; of 0 and more
    static BigInteger ParseFromUnitString(std::string_view text); // 0, with a warning, for what it can't read

private:
    static constexpr char ALPHABET_START_CHAR = 'A';
    static constexpr int ALPHABET_COUNT = 26;
};

} // namespace Quorvel
