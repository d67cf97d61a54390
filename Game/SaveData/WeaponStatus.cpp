/*
 * Limits a weapon's level, copies its make and computes its damage from the balancing tables.
 */
#include "Game/SaveData/WeaponStatus.h"
#include "Engine/Math/Mathf.h"
#include "Game/Statics/BalancingData.h"
#include "Game/Statics/WeaponData.h"
#include <algorithm>

namespace Vantrel {

// Only the upper end is limited here; the caller must see to a level of at least 1. Without a row
// for the rarity, the level is taken as it is.
void WeaponStatus::SetLevel(int32_t level) {
    auto* balancing = BalancingData_Rarity::Get(Rarity);
    Level = balancing ? std::min(level, balancing->MaxLevel) : level;
}

void WeaponStatus::CopyData(const WeaponStatus* other) {
    if (!other) return;
    WeaponId = other->WeaponId;
    Level = other->Level;
    Rarity = other->Rarity;
    AddRate = other->AddRate;
    BonusOptions = other->BonusOptions;
}

int64_t WeaponStatus::CalculateDPS(int32_t level, E_Rarity rarity, float addRate, int64_t fixedDPSAdd) {
    // The outer max makes it 1 even if the table's highest level is 0.
    level = std::max(1, std::min(level, WeaponLevelDPSData::MaxLevel()));
    if (!WeaponLevelDPSData::Get(level)) return 0;
    auto* balancing = BalancingData_Rarity::Get(rarity);
    if (!balancing) return 0;
    // For 10, 5 and 2.5 per level, level 4 gives 22.5, cut to 22; an addRate of 0.1 makes it 24.2,
    // rounded to 24, and a fixed 6 makes it 30.
    float base = balancing->WeaponDPSMult + float(balancing->WeaponDPSAdd) + balancing->WeaponDPS_LevelUpAdd * float(level - 1);
    float dps = (1 + addRate) * float(TruncToLong(base));
    return std::max<int64_t>(1, AddSaturated(RoundToLong(dps), fixedDPSAdd));
}

} // namespace Vantrel
