#pragma once
#include "Engine/Core/Enum.h"

namespace Quorvel::Telmar {

// What the phone's store sells; the shop's tables name products by these.
ENUM(EProductCategory, Unknown = 0, Consumable = 1, Nonconsumable = 2, Subscription = 3)
ENUM(EProductName, Unknown = 0, lgpack1 = 1, lgpack2 = 2, noads2 = 3, starterpack = 4, gem1 = 5, gem2 = 6, gem3 = 7, gem4 = 8, gem5 = 9,
     lgpack12 = 10, lgpack13 = 11, lgpack22 = 12, lgpack23 = 13)
ENUM(ECurrencyCode, unknown = 0, usd = 1, idr = 2)

} // namespace Quorvel::Telmar
