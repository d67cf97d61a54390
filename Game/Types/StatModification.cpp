/*
 * Translates a bonus option into the one stat it feeds, without touching any value.
 */
#include "Game/Types/StatModification.h"

namespace Vantrel {

// Only the stat comes back: CritDamageMult and CritRateAdd differ in how they are meant to count,
// and whoever calls must still tell that from the option.
EStat GetBonusStatType(E_BonusOption bonusOptionType) {
    switch (bonusOptionType) {
    case E_BonusOption::DpsMult: return EStat::Dps;
    case E_BonusOption::CritDamageMult: return EStat::CriticalDamageRate;
    case E_BonusOption::LifeStealAdd: return EStat::VampRate;
    case E_BonusOption::SkillCooldownAdd: return EStat::SkillCoolDownRate;
    case E_BonusOption::HpMult: return EStat::Hp;
    case E_BonusOption::HPRegenMult: return EStat::HpRegen;
    case E_BonusOption::MoveSpeedMult: return EStat::MoveSpeed;
    case E_BonusOption::CritRateAdd: return EStat::CriticalRate;
    case E_BonusOption::AtkSpdMult: return EStat::AttackSpeedRate;
    case E_BonusOption::CargoMult: return EStat::Cargo;
    case E_BonusOption::SkillDamageMult: return EStat::SkillDamageRate;
    // DodgeAdd, DoubleAttackRate, TrippleAttackRate and Unknown end here, as does a number without
    // a member.
    default: return EStat::None;
    }
}

} // namespace Vantrel
