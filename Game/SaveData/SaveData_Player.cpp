/*
 * Counts deaths by day and adds up gained currencies, reserving a save after each change. The sums
 * from videos are separate: AccumulateCurrency_RV leaves the general sum alone, so a gain that
 * belongs in both needs both calls.
 */
#include "Game/SaveData/SaveData_Player.h"
#include "Engine/Math/Mathf.h"
#include "Game/SaveData/SaveNode.h"

namespace Vantrel {

static constexpr char KEY_DEAD_COUNT[] = "deadcount", KEY_GAIN_ACC[] = "g_acc", KEY_GAIN_ACC_RV[] = "g_acc_rv";

void SaveData_Player::Members(SaveNode& node) {
    node.Collection(KEY_DEAD_COUNT, _deadCountInfos);
    node.Collection(KEY_GAIN_ACC, _gainCurrency);
    node.Collection(KEY_GAIN_ACC_RV, _gainCurrencyRV);
}

// The day is the key, so a new day opens its own count and the earlier ones remain for
// GetDeadCount_Total.
static std::string Today() { return DateTime::UtcNow().ToText("yyyy-MM-dd"); }

void SaveData_Player::IncreaseDeadCount() {
    ++_deadCountInfos[Today()];
    ReserveSave();
}
int32_t SaveData_Player::GetDeadCount_Today() const { return _deadCountInfos.Get(Today()); }
int32_t SaveData_Player::GetDeadCount_Total() const {
    int32_t total = 0;
    for (auto& [day, count] : _deadCountInfos) total += count;
    return total;
}

void SaveData_Player::AccumulateCurrency(E_StackableItemType type, int64_t amount) {
    // Saturated, so a huge sum stays at the limit instead of wrapping round.
    _gainCurrency[type] = AddSaturated(_gainCurrency[type], amount);
    ReserveSave();
}
void SaveData_Player::AccumulateCurrency_RV(E_StackableItemType type, int64_t amount) {
    _gainCurrencyRV[type] = AddSaturated(_gainCurrencyRV[type], amount);
    ReserveSave();
}

} // namespace Vantrel
