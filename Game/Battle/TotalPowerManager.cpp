/*
 * Works out the hero's power and the damage of his weapons per second, and keeps the figures for
 * the run. Events of level, abilities, weapons, costume and upgrades lead to
 * RecalculatePlayerTotalPower(), at once or after a delay. That reads the hero's stats, adds the
 * weapons, stores the result, may show a toast and then tells the listeners. Init() starts the
 * listening, and FollowHero() renews it once the hero is there.
 */
#include "Game/Battle/TotalPowerManager.h"
#include "Engine/Core/PerRun.h"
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
#include "Game/UserCurrency/PlayerLevel.h"
#include "Game/Weapon/WeaponSlots.h"

namespace Vantrel {

struct TotalPowerRun {
    bool isInit = false;
    Holders hush;
    // A power of 0 stands for not worked out yet: TotalPower() then calculates, and no toast is
    // shown for the step up from it.
    int64_t power = 0, main = 0, mainSkill = 0, subs = 0, subSkills = 0; // what weapons do in a second
};
static PerRun<TotalPowerRun> run;

bool TotalPowerManager::IsInit() { return run->isInit; }
Hold TotalPowerManager::Hush() { return run->hush.Take(); }
// These four just read what the last calculation stored; unlike TotalPower() they start none.
int64_t TotalPowerManager::DPS_MainWeapon() { return run->main; }
int64_t TotalPowerManager::DPS_MainWeapon_Skill() { return run->mainSkill; }
int64_t TotalPowerManager::DPS_SubWeapons() { return run->subs; }
int64_t TotalPowerManager::DPS_SubWeapons_Skill() { return run->subSkills; }

void TotalPowerManager::Init() {
    if (run->isInit) return;
    RecalculatePlayerTotalPower();
    Subscribe(true);
    run->isInit = true;
}
void TotalPowerManager::Release() {
    if (!run->isInit) return;
    Subscribe(false);
    // Also clears isInit, so a later Init() starts afresh.
    run.Reset();
}
void TotalPowerManager::FollowHero() {
    if (!run->isInit) return;
    // Off and on again moves these listeners behind those the hero has added, so his stats are up
    // to date when the power is worked out.
    Subscribe(false), Subscribe(true);
    Hold hush = Hush(); // what was worked out before he had his strength is no news to tell
    RecalculatePlayerTotalPower();
}
void TotalPowerManager::Subscribe(bool isOn) {
    PlayerLevel::OnChangeLevel.Listen(isOn, &TotalPowerManager::OnChangeLevel);
    AbilityManager::OnChangeAbilityLevel.Listen(isOn, &TotalPowerManager::OnChangeAbility);
    WeaponSlots::OnChangeEquipWeapon.Listen(isOn, &TotalPowerManager::OnChanged);
    WeaponSlots::OnChangeEquipWeaponLevel.Listen(isOn, &TotalPowerManager::OnChanged);
    CostumeManager::OnChangeCostume.Listen(isOn, &TotalPowerManager::OnChangeCostume);
    SpecialUpgradeManager::OnChangeGrade.Listen(isOn, &TotalPowerManager::OnChanged);
    SpecialUpgradeManager::OnChangeStatLevel.Listen(isOn, &TotalPowerManager::OnChanged);
}
void TotalPowerManager::OnChangeAbility(E_AbilityType type, int32_t) {
    // Neither of the two enters CalcTotalPower().
    if (type != E_AbilityType::Cargo && type != E_AbilityType::MoveSpeed) RecalculatePlayerTotalPower();
}
void TotalPowerManager::OnChangeLevel(int32_t) { App::Coroutine(Co_RecalculateLater()); }
Routine TotalPowerManager::Co_RecalculateLater() { // after the show of the new level
    co_await Seconds(1.5f);
    // Read after the wait, so what other events changed in the meantime is not taken for the
    // level's doing.
    int64_t before = run->power;
    // An unchanged power brings no toast, and so no Hide() that would fire this event; it is fired
    // here instead.
    if (RecalculatePlayerTotalPower() == before) TotalPowerToastView::OnHideDone(PlayerLevel::Level()); // its reward waits for that
}

// The average over many hits: a rate of 0.2 at 1.5 times the damage gives 0.5 * 0.2 + 1 = 1.1.
static float CriticalFactor(const UnitStat& stat) { return (stat.CritDamage() - 1) * stat.CritRate() + 1; }
static float DamageFactor(const UnitStat& stat) {
    return CriticalFactor(stat) + (stat.AtkSpdMult() - 1) + stat.DoubleAttackRate() + stat.TripleAttackRate();
}

// 1000 health, 5 regeneration and 200 DPS at a factor of 1.5 make 100 + 5 + 300 = 405. The health
// part counts at least 1, even below 10 health.
int64_t TotalPowerManager::CalcTotalPower(const UnitStat& stat) {
    return std::max<int64_t>(1, TruncToLong(float(stat.MaxHp()) * 0.1f)) + stat.HPRegen() +
           TruncToLong(DamageFactor(stat) * float(stat.DPS()));
}
// Without a hero 1, which leaves a product unchanged.
float TotalPowerManager::CalculateDPSFactor() { return Hero::IsThere() ? DamageFactor(*Hero::Get()->OriginStat()) : 1; }

int64_t TotalPowerManager::TotalPower() { return run->power ? run->power : RecalculatePlayerTotalPower(); }
int64_t TotalPowerManager::RecalculatePlayerTotalPower() {
    if (!Hero::IsThere()) return 0;
    // A stat object of its own, so that SetDPS() below does not touch the hero's.
    PlayerUnitStat stat(*Hero::Get()->OriginStat());
    if (WeaponSlots::EquippedWeaponCount() > 0) {
        // The hero's own DPS counts once for each weapon: 100 of his with weapons of 50 and 30
        // give 150 + 130 = 280. Empty slots add nothing.
        int64_t own = stat.DPS(), sum = 0;
        for (int slot = 0; slot < WeaponSlots::MaxWeaponSlotCount(); ++slot)
            if (OwnedWeapon weapon = WeaponSlots::GetWeaponStatusAtSlotIndex(slot)) sum += own + weapon->DPS();
        stat.SetDPS(sum);
        PreCalculateMainAndSubWeaponDPS();
    }
    // Stored before the toast and the event, so a listener that asks TotalPower() gets the new
    // figure.
    int64_t before = std::exchange(run->power, CalcTotalPower(stat));
    auto* toast = IsShowToastPopup && !run->hush && before ? ViewManager::GetView<TotalPowerToastView>() : nullptr;
    if (toast) toast->Show(before, run->power);
    // Fires even when the power is the same as before.
    OnChangeTotalPower(run->power);
    return run->power;
}

void TotalPowerManager::PreCalculateMainAndSubWeaponDPS() {
    // The hero's plain stats, not the sum over the slots: each figure below adds the weapon's DPS
    // itself.
    const UnitStat& stat = *Hero::Get()->OriginStat();
    float factor = DamageFactor(stat), critical = CriticalFactor(stat);
    // Skills gain from criticals but not from attack speed or double attacks: 1.25 * (100 + 50) *
    // 2 = 375. A weapon without a row or a passive skill gives 0.
    auto skillDps = [&](const OwnedWeapon& weapon) {
        const WeaponData* row = WeaponData::Get(weapon->WeaponId);
        const SkillData* skill = row ? DataBase::Get<SkillData>(row->SkillID_PSV) : nullptr;
        return skill ? TruncToLong(critical * float(stat.DPS() + weapon->DPS()) * skill->TotalDPSMult) : 0;
    };
    OwnedWeapon main = WeaponSlots::GetEquipingMainWeaponStatus();
    // With no main weapon this is the hero's bare damage.
    run->main = TruncToLong(factor * float(stat.DPS() + (main ? main->DPS() : 0)));
    run->mainSkill = main ? skillDps(main) : 0;
    run->subs = run->subSkills = 0;
    for (const OwnedWeapon& weapon : WeaponSlots::GetEquipingSubWeaponStatuses()) {
        // Cut to a whole number per weapon before adding: two of 10.6 make 20, not 21.
        run->subs += TruncToLong(factor * float(stat.DPS() + weapon->DPS()));
        run->subSkills += skillDps(weapon);
    }
}

} // namespace Vantrel
