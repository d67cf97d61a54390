/*
 * Raises the player to level 3 with known weapons and gold, and expects four reports in the
 * journal, one entry for each.
 */
#include "Engine/Services/Journal.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>

using namespace Vantrel;

TEST(Reports, ANewLevelTellsWhatTheHeroHas) {
    Play play;
    play.UntilGameScene();
    WeaponManager::EquipWeapon(WeaponManager::AcquireWeapon(1001), 0);
    WeaponManager::AcquireWeapon(1001);
    UserCurrencyManager::AddStackableItem(E_StackableItemType::Stackable_Gold, 1'234'567, true);
    UserCurrencyManager::CheatSetLevel(3);
    // The gold of 1'234'567 is expected as 123456 with a factor of 1: one decimal place is cut
    // off. The weapon count is 2 because weapon 1001 was acquired twice.
    for (const char* report : {"lvup_spec_status playerlevel=3 weaponslot_1=1001 weaponslot_2=0",
                               "lvup_currency_status playerlevel=3 GoldGet=123456 GoldGet_factor=1 Orb1Get=0",
                               "lvup_currency_status_rv playerlevel=3 RVGoldGet=0", "lvup_weapon_status playerlevel=3 normal_count=2"})
        EXPECT_EQ(Journal::Count("analytics", "custom", report), 1) << report;
}
