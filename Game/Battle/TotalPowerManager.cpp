#include "Game/Battle/TotalPowerManager.h"
#include "Engine/Core/Frame.h"
#include "Framework/Core/App.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Ability/SpecialUpgradeManager.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Battle/TotalPowerToastView.h"
#include "Game/Common/ViewManager.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/Statics/SkillData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/Types/Hero.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"

namespace Vantrel {

void TotalPowerManager::Init() {
    if (_isInit) return;
    RecalculatePlayerTotalPower();
    Subscribe(true);
    _isInit = true;
    AtShutdown([] { _isInit = false, _totalPower = _dpsMain = _dpsMainSkill = _dpsSub = _dpsSubSkill = 0; });
}
void TotalPowerManager::Release() {
    if (!_isInit) return;
    Subscribe(false);
    OnChangeTotalPower.Clear();
    _isInit = false;
}
void TotalPowerManager::FollowHero() {
    if (!_isInit) return;
    Subscribe(false), Subscribe(true);
    Hold hush = Hush(); // what was worked out before he had his strength is no news to tell
    RecalculatePlayerTotalPower();
}
void TotalPowerManager::Subscribe(bool isOn) {
    UserCurrencyManager::OnChangeLevel.Listen(isOn, &TotalPowerManager::OnChangeLevel);
    AbilityManager::OnChangeAbilityLevel.Listen(isOn, &TotalPowerManager::OnChangeAbility);
    WeaponManager::OnChangeEquipWeapon.Listen(isOn, &TotalPowerManager::OnChanged);
    WeaponManager::OnChangeEquipWeaponLevel.Listen(isOn, &TotalPowerManager::OnChanged);
    CostumeManager::OnChangeCostume.Listen(isOn, &TotalPowerManager::OnChangeCostume);
    SpecialUpgradeManager::OnChangeGrade.Listen(isOn, &TotalPowerManager::OnChanged);
    SpecialUpgradeManager::OnChangeStatLevel.Listen(isOn, &TotalPowerManager::OnChanged);
}
void TotalPowerManager::OnChangeAbility(E_AbilityType type, int32_t) {
    if (type != E_AbilityType::Cargo && type != E_AbilityType::MoveSpeed) RecalculatePlayerTotalPower();
}
void TotalPowerManager::OnChangeLevel(int32_t) { App::Coroutine(Co_RecalculateLater()); }
Routine TotalPowerManager::Co_RecalculateLater() { // after the show of the new level
    co_await Seconds(1.5f);
    RecalculatePlayerTotalPower();
}

static float CriticalFactor(const UnitStat& stat) { return (stat.CritDamage() - 1) * stat.CritRate() + 1; }
static float DamageFactor(const UnitStat& stat) {
    return CriticalFactor(stat) + (stat.AtkSpdMult() - 1) + stat.DoubleAttackRate() + stat.TripleAttackRate();
}

int64_t TotalPowerManager::CalcTotalPower(const UnitStat& stat) {
    return std::max<int64_t>(1, TruncToLong(float(stat.MaxHp()) * 0.1f)) + stat.HPRegen() +
           TruncToLong(DamageFactor(stat) * float(stat.DPS()));
}
float TotalPowerManager::CalculateDPSFactor() { return Hero::IsThere() ? DamageFactor(*Hero::Get()->OriginStat()) : 1; }

int64_t TotalPowerManager::TotalPower() { return _totalPower ? _totalPower : RecalculatePlayerTotalPower(); }
int64_t TotalPowerManager::RecalculatePlayerTotalPower() {
    if (!Hero::IsThere()) return 0;
    PlayerUnitStat stat(*Hero::Get()->OriginStat());
    if (WeaponManager::EquippedWeaponCount() > 0) {
        int64_t own = stat.DPS(), sum = 0;
        for (int slot = 0; slot < WeaponManager::MaxWeaponSlotCount(); ++slot)
            if (OwnedWeapon weapon = WeaponManager::GetWeaponStatusAtSlotIndex(slot)) sum += own + weapon->DPS();
        stat.SetDPS(sum);
        PreCalculateMainAndSubWeaponDPS();
    }
    int64_t before = std::exchange(_totalPower, CalcTotalPower(stat));
    auto* toast = IsShowToastPopup && !_hush && before ? ViewManager::GetView<TotalPowerToastView>() : nullptr;
    if (toast) toast->Show(before, _totalPower);
    OnChangeTotalPower(_totalPower);
    return _totalPower;
}

void TotalPowerManager::PreCalculateMainAndSubWeaponDPS() {
    const UnitStat& stat = *Hero::Get()->OriginStat();
    float factor = DamageFactor(stat), critical = CriticalFactor(stat);
    auto skillDps = [&](const OwnedWeapon& weapon) {
        const WeaponData* row = WeaponData::Get(weapon->WeaponId);
        const SkillData* skill = row ? DataBase::Get<SkillData>(row->SkillID_PSV) : nullptr;
        return skill ? TruncToLong(critical * float(stat.DPS() + weapon->DPS()) * skill->TotalDPSMult) : 0;
    };
    OwnedWeapon main = WeaponManager::GetEquipingMainWeaponStatus();
    _dpsMain = TruncToLong(factor * float(stat.DPS() + (main ? main->DPS() : 0)));
    _dpsMainSkill = main ? skillDps(main) : 0;
    _dpsSub = _dpsSubSkill = 0;
    for (const OwnedWeapon& weapon : WeaponManager::GetEquipingSubWeaponStatuses()) {
        _dpsSub += TruncToLong(factor * float(stat.DPS() + weapon->DPS()));
        _dpsSubSkill += skillDps(weapon);
    }
}

} // namespace Vantrel
