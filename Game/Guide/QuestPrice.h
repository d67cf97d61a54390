#pragma once
#include "Game/Types/CurrencyInfo.h"
#include <vector>

namespace Quorvel::Statics {
struct QuestData;
}
namespace Vantrel {

using Price = std::vector<CurrencyInfo>;
Price PriceOf(const Quorvel::Statics::QuestData& quest); // what the hero needs for it next; none when he can go on without

} // namespace Vantrel
