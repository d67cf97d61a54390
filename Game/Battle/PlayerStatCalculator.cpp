/*
 * Keeps a row of parts for each stat, one part per kind of source, and works the value out
 * whenever it is asked for. Registering adds to a part, resetting sets it to zero, and reading
 * combines the row, so no finished result is stored that could grow stale.
 * Player::RecalculateOriginStat shows the order needed: clear, recalculate, then read.
 */
#include "Game/Battle/PlayerStatCalculator.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"

namespace Vantrel {

// Built on first use, so it is ready whenever a method first logs.
static const LogClassPrinter& Printer() {
    static const LogClassPrinter printer("PlayerStatCalculator", "000000");
    return printer;
}

using enum EStatContentType;

// Most stats are a sum. These five have a base, which weapons, costume and special upgrades raise by their thousandths.
static bool IsScaled(EStat stat) {
    return stat == EStat::Dps || stat == EStat::Hp || stat == EStat::HpRegen || stat == EStat::MoveSpeed || stat == EStat::Cargo;
}

// Names the parts that are summed. For a scaled stat the rest enter through the factor in
// Calculate. For the others, a part not listed here is stored but has no effect, such as a
// PlayerLevel part of CriticalRate.
static std::vector<EStatContentType> SourcesOf(EStat stat) {
    switch (stat) {
    case EStat::Dps: return {PlayerLevel, Ability, Weapon};
    case EStat::Hp: return {PlayerLevel, Ability};
    case EStat::HpRegen:
    case EStat::MoveSpeed:
    case EStat::Cargo: return {Ability};
    case EStat::AttackSpeedRate:
    case EStat::CriticalRate: return {Ability, WeaponOption, WeaponLevelBonus, Costume};
    case EStat::CriticalDamageRate:
    case EStat::DoubleAttackRate:
    case EStat::TripleAttackRate: return {Ability, WeaponOption, WeaponLevelBonus, Costume, SpecialUpgrade};
    default: return {WeaponOption, WeaponLevelBonus, Costume, SpecialUpgrade};
    }
}

int64_t PlayerStatCalculator::Calculate(EStat stat, const Content& content) {
    // Skill damage is a multiplier, so it starts from 1000, which is 1.0. An added 250 makes 1250,
    // or 1.25.
    int64_t sum = stat == EStat::SkillDamageRate ? 1000 : 0;
    for (EStatContentType source : SourcesOf(stat)) sum = AddSaturated(sum, content[size_t(source)]);
    if (!IsScaled(stat)) return sum;
    // The bonuses are added to each other before they multiply. Dps from level 100, ability 100
    // and weapon 200 sums to 400; a weapon option of 100 and a level bonus of 50 make the factor
    // 1150, so the result is 460.
    float factor = float(content[size_t(WeaponOption)]) + 1000.f;
    for (EStatContentType source : {WeaponLevelBonus, Costume, SpecialUpgrade}) factor += float(content[size_t(source)]);
    return RoundToLong(factor / 1000.f * float(sum));
}

void PlayerStatCalculator::Recalculate() {
    // All sources are asked before the first part is added, so a source that reads a stat does not
    // see a half-filled sum.
    std::vector<StatModification> all;
    for (const Source& source : _sources)
        for (const StatModification& modification : source()) all.push_back(modification);
    for (const StatModification& modification : all)
        if (modification.StatType != EStat::None) RegistStatModification(modification);
}

static bool HasProperty(EStat stat) { return stat != EStat::None && IsDefined(stat); }

void PlayerStatCalculator::RegistStatModification(const StatModification& modification) {
    if (!HasProperty(modification.StatType)) {
        Printer().Error("RegistStatModification", Format("생성되지 않은 StatProperty를 적용하려고 합니다!({0})", modification.StatType));
        return;
    }
    int64_t& value = _contents[size_t(modification.StatType)][size_t(modification.ContentType)];
    value = AddSaturated(value, modification.Value);
}

// An unknown stat reads as 0 without a log entry, while the two writers report it. The check also
// guards the index.
int64_t PlayerStatCalculator::GetStatValue(EStat stat) const { return HasProperty(stat) ? Calculate(stat, _contents[size_t(stat)]) : 0; }

// Clears one part and leaves the others, which lets CalculateFinalWeaponDamages swap weapons under
// the same level and ability.
void PlayerStatCalculator::ResetStatValue(EStat stat, EStatContentType source) {
    if (HasProperty(stat))
        _contents[size_t(stat)][size_t(source)] = 0;
    else
        Printer().Error("ResetStatValue", Format("생성되지 않은 StatProperty를 적용하려고 합니다!({0})", stat));
}

void PlayerStatCalculator::PrintStats() const {
    for (EStat stat : {EStat::Hp, EStat::Dps, EStat::AttackSpeedRate, EStat::MoveSpeed, EStat::CriticalRate, EStat::CriticalDamageRate,
                       EStat::HpRegen, EStat::DoubleAttackRate, EStat::TripleAttackRate, EStat::VampRate, EStat::SkillCoolDownRate,
                       EStat::SkillDamageRate, EStat::Cargo})
        Printer().Log("PrintStats", Format("{0}: {1}", stat, GetStatValue(stat)));
}

} // namespace Vantrel
