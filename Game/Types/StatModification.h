#pragma once
#include "Game/Types/StatTypes.h"
#include "Game/Types/WeaponTypes.h"
#include <cstdint>

namespace Vantrel {

// What one source adds to one stat of the hero: whole points, or thousandths for rates.
struct StatModification {
    EStat StatType{};
    EStatContentType ContentType{};
    int64_t Value = 0;
};

// The stat that a bonus option of weapons, costumes and special upgrades feeds; None for the three that feed nothing.
EStat GetBonusStatType(E_BonusOption bonusOptionType);

} // namespace Vantrel
