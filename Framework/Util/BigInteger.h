#pragma once
#include <gmpxx.h>

namespace Quorvel {

// A whole number of any size.
using BigInteger = mpz_class;

} // namespace Quorvel
