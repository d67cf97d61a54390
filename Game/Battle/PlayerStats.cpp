/*
 * Turns level, abilities and weapons into the numbers the hero fights with. RecalculateOriginStat
 * is the centre: it refills _playerStat, copies the results into _originStat, then passes them on
 * to movement, health, the chance calculators, the cargo hold and the damage of each weapon slot.
 * The GetPlayerStat functions stand apart from it, answering for a given ability level without
 * touching the hero's state.
 */
#include "Engine/Text/Format.h"
#include "Framework/Util/LogPrinter/LogClassPrinter.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Battle/CharacterStateMachine.h"
#include "Game/Battle/Player.h"
#include "Game/Statics/AbilityData.h"
#include "Game/Statics/ConfigData.h"
#include "Game/Statics/LevelData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/PlayerLevel.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

void Player::HPRegenHeal_Tick() { Heal(OriginStat()->HPRegen(), true); }

// Has the form of a PlayerStatCalculator::Source. The level gives a share to Dps and Hp alone, and
// a level without a row gives nothing.
std::vector<StatModification> Player::GetStatModifications() {
    const PlayerLevelData* row = PlayerLevelData::Get(PlayerLevel::Level());
    if (!row) return {};
    return {{EStat::Dps, EStatContentType::PlayerLevel, row->Attack}, {EStat::Hp, EStatContentType::PlayerLevel, row->Hp}};
}

// Each ability is either a whole number or a rate.
static bool IsAskedRight(const char* function, E_AbilityType ability, bool asRate) {
    using enum E_AbilityType;
    const bool isNumber = ability == Power || ability == Hp || ability == Cargo || ability == MoveSpeed || ability == HPRegen;
    const bool isRate = ability == Crit_Rate || ability == Crit_Damage || ability == AttackSpeed || ability == DoubleAttack_Rate ||
                        ability == TripleAttack_Rate;
    if (asRate ? isRate : isNumber) return true;
    // Reached only on a wrong call. The message follows from what the ability is: a whole number,
    // a rate, or in neither list.
    const char* text = isNumber ? "[BattleManager.GetPlayerStat_Int] {0} 항목은 GetPlayerStat_Int() 함수를 활용하세요"
                       : isRate ? "[BattleManager.GetPlayerStat_Int] {0} 항목은 GetPlayerStat_Float() 함수를 활용하세요"
                                : "[BattleManager.GetPlayerStat_Int] 처리되지 않은 AbilityType 입니다! : {0}";
    LogClassPrinter("Player", "3388ff").Error(function, Format(text, ability));
    return false;
}
// Adds the level's share for Power and Hp only. Weapons, costume and the scaling of
// PlayerStatCalculator are not in it, so it can differ from the hero's real stat.
int64_t Player::GetPlayerStat_Long(int32_t playerLevel, E_AbilityType ability, int32_t abilityLevel) {
    if (!IsAskedRight("GetPlayerStat_Long", ability, false)) return 0;
    int64_t amount = AbilityLevelUpCostInfo::GetEffectAmount(ability, abilityLevel);
    auto* row = PlayerLevelData::Get(playerLevel);
    if (row && ability == E_AbilityType::Power) amount += row->Attack;
    if (row && ability == E_AbilityType::Hp) amount += row->Hp;
    return amount;
}
float Player::GetPlayerStat_Float(E_AbilityType ability, int32_t abilityLevel) {
    if (!IsAskedRight("GetPlayerStat_Float", ability, true)) return 0;
    if (ability != E_AbilityType::AttackSpeed) return float(AbilityLevelUpCostInfo::GetEffectAmount(ability, abilityLevel)) * 0.001f;
    float origin, multiplier, final;
    GetPlayerStat_AtkSpd(abilityLevel, origin, multiplier, final);
    return final * 0.001f;
}
void Player::GetPlayerStat_AtkSpd(int32_t abilityLevel, float& originAtkSpd, float& multiplier, float& finalAtkSpd) {
    auto* weapon = WeaponSlots::GetEquipingMainWeaponData();
    // Without a main weapon the configured starting speed is used, so there is a base to multiply.
    originAtkSpd = weapon ? weapon->AtkSpeed : ConfigData::GetFloat(ConfigData::Player_Init_AtkSpd);
    // From thousandths to a factor: an effect of 1200 gives 1.2, which makes a weapon speed of 1.5
    // into 1.8.
    multiplier = float(AbilityLevelUpCostInfo::GetEffectAmount(E_AbilityType::AttackSpeed, abilityLevel)) * 0.001f;
    finalAtkSpd = multiplier * originAtkSpd;
}

void Player::RecalculateOriginStat() {
    if (!_isInit && !_stateMachine->IsInited()) return; // the world may ask before he is in it; his Init does it anyway
    _playerStat.ClearAllStatValue();
    _playerStat.Recalculate();
    auto value = [&](EStat stat) { return _playerStat.GetStatValue(stat); };
    // Rates are kept as thousandths, and _originStat takes them as fractions: 250 becomes 0.25.
    // The stats read through value are passed on unscaled.
    auto rate = [&](EStat stat) { return float(_playerStat.GetStatValue(stat)) / 1000; };

    PlayerUnitStat& stat = *_originStat;
    stat.SetDPS(value(EStat::Dps));
    stat.SetMaxHp(value(EStat::Hp));
    stat.SetMoveSpeed(float(value(EStat::MoveSpeed)));
    stat.SetHPRegen(value(EStat::HpRegen));
    stat.MaxCargo = float(value(EStat::Cargo));
    stat.SetAtkSpdMult(rate(EStat::AttackSpeedRate));
    stat.SetCritRate(rate(EStat::CriticalRate));
    stat.SetCritDamage(rate(EStat::CriticalDamageRate));
    stat.SetDoubleAttackRate(rate(EStat::DoubleAttackRate));
    stat.SetTripleAttackRate(rate(EStat::TripleAttackRate));
    stat.SetVampRate(rate(EStat::VampRate));
    stat.SetSkillCoolDownRate(rate(EStat::SkillCoolDownRate));
    stat.SetSkillDamageMult(rate(EStat::SkillDamageRate));
    const WeaponData* weapon = WeaponSlots::GetEquipingMainWeaponData();
    stat.SetOriginAtkSpd(weapon ? weapon->AtkSpeed : INIT_ATTACK_SPEED);

    UpdateAgentSpeedFromOriginStat_MoveSpeed();
    SetHp(_hp); // within the new maximum
    // The three calculators are handed their rate here, so they follow a changed stat only through
    // this method.
    _critRateCalculater.SetRate(stat.CritRate());
    _doubleAttackRateCalculater.SetRate(stat.DoubleAttackRate());
    _tripleAttackRateCalculater.SetRate(stat.TripleAttackRate());
    CargoHold::ReCalculateMaxCargo();
    // Comes after the stats are copied, because it replaces the Weapon part of Dps slot by slot.
    CalculateFinalWeaponDamages();
    // By now that part belongs to the last slot, so the Dps printed here can differ from the one
    // in _originStat.
    _playerStat.PrintStats();
}

void Player::CalculateFinalWeaponDamages() {
    for (int32_t slot = 0; slot < int32_t(_weaponFinalDamages.size()); ++slot) {
        // Each slot is worked out as if its weapon were the only one. With 200 from level and
        // ability, no bonuses, and weapons of 200 and 300, the slots get 400 and 500; without the
        // reset the second would get 700. An empty slot gets 200.
        _playerStat.ResetStatValue(EStat::Dps, EStatContentType::Weapon);
        if (OwnedWeapon weapon = WeaponSlots::GetWeaponStatusAtSlotIndex(slot))
            _playerStat.RegistStatModification({EStat::Dps, EStatContentType::Weapon, weapon->DPS()});
        _weaponFinalDamages[size_t(slot)] = _playerStat.GetStatValue(EStat::Dps);
    }
}
int64_t Player::GetFinalWeaponDps(int slotIndex) const {
    // A slot outside the array counts as 0 damage.
    return slotIndex < 0 || slotIndex >= int(_weaponFinalDamages.size()) ? 0 : _weaponFinalDamages[size_t(slotIndex)];
}

void Player::ChangeAbilityLevelTask(E_AbilityType type, int32_t /*level*/) {
    // Read before the recalculation, which changes it. A higher Hp ability also gives the health
    // it adds: at 80 of 100, a new maximum of 120 makes it 100 of 120. Other abilities do not
    // heal.
    int64_t oldMaximum = MaxHp();
    RecalculateOriginStat();
    if (type == E_AbilityType::Hp) SetHp(_hp + MaxHp() - oldMaximum);
}

} // namespace Vantrel
