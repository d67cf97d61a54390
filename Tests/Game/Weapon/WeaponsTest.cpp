/*
 * Drives the weapon inventory through its static managers and checks what comes out of merging,
 * levelling, equipping, drawing and reward groups. The managers hold the state, so a test first
 * sets balances and unlocked slots, makes weapons with Get(), acts, and then reads the lists, the
 * currency and the event counters. ExpectOrder() compares the separate views of the inventory with
 * one another; the random walk runs it after each step and after each restart. The other tests
 * expect exact numbers and unique ids, which hold only if no weapons or counts are left from an
 * earlier test.
 */
#include "Engine/Math/Random.h"
#include "Game/Gacha/GachaManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Statics/BalancingData.h"
#include "Game/Statics/ConfigData.h"
#include "Game/Statics/GachaData.h"
#include "Game/Statics/LevelData.h"
#include "Game/Statics/RewardGroupData.h"
#include "Game/Statics/WeaponData.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Game/Weapon/WeaponManager.h"
#include "Game/Weapon/WeaponSlots.h"
#include "Tests/Game/Rules.h"
#include <algorithm>
#include <set>

using namespace Vantrel;
using enum E_StackableItemType;

class Weapons : public Rules {
protected:
    static void GetRich() {
        UserCurrencyManager::SetGold(1'000'000'000'000);
        UserCurrencyManager::SetStackableItem(Stackable_WeaponScroll_Normal, 1'000'000);
    }
    // Makes a weapon of the given kind and returns its unique id, which is what the manager calls
    // take, not the weaponId passed in. The level is set on the status directly, past the upgrade
    // calls and their price. That changes the DPS after the weapon was acquired, so the sorted
    // list has to be updated before anything relies on its order.
    static int32_t Get(int32_t weaponId, int32_t level = 1) {
        int32_t id = WeaponManager::AcquireWeapon(weaponId, false, false);
        WeaponManager::GetWeaponStatus(id)->SetLevel(level);
        WeaponManager::UpdateDPSSortList();
        return id;
    }
    // With parameter 0 this reads the general counter of an event type; another value reads the
    // counter kept for that parameter, such as a rarity for Weapon_Merge.
    static int64_t Count(E_GlobalEventType type, int32_t parameter = 0) {
        return GlobalEventManager::GetEventAccumulativeCount(type, parameter);
    }
    static void ExpectOrder(); // all that must hold at any time
};

// The ASSERT_TRUE in here leaves only this function, not the calling test. The random walk stops
// because its loop condition asks HasFailure().
void Weapons::ExpectOrder() {
    auto& own = WeaponManager::OwnList();
    std::set<int32_t> equipped;
    for (auto& [slot, id] : WeaponManager::EquipWeaponList()) {
        EXPECT_TRUE(slot >= 0 && slot < WeaponManager::UnlockedSlotCount()) << "slot " << slot;
        EXPECT_TRUE(own.Contains(id)) << "equipped and not owned: " << id;
        // insert() reports false in second when the id is already in the set, so a weapon held by
        // two slots fails at the second one.
        EXPECT_TRUE(equipped.insert(id).second) << "in two slots: " << id;
    }
    size_t grouped = 0;
    for (auto& [weaponId, group] : WeaponManager::OwnList_WeaponID()) {
        EXPECT_FALSE(group.empty());
        for (auto& weapon : group) EXPECT_TRUE(weapon->WeaponId == weaponId && own.Get(weapon->UniqueId) == weapon);
        grouped += group.size();
    }
    // Catches a weapon that is owned but was not entered in its group: with 10 owned and one left
    // out, the groups add up to 9.
    EXPECT_EQ(grouped, own.Count());
    auto& sorted = WeaponManager::OwnList_DPSSort();
    EXPECT_EQ(sorted.size(), own.Count());
    // Descending order in which equal DPS may stand side by side: 10, 10, 7 passes and 7, 10
    // fails.
    EXPECT_TRUE(std::ranges::is_sorted(sorted, std::greater(), [](auto& weapon) { return weapon->DPS(); }));
    for (auto& [id, weapon] : own) {
        auto* row = DataBase::Get<WeaponData>(weapon->WeaponId);
        ASSERT_TRUE(row);
        EXPECT_EQ(weapon->UniqueId, id);
        EXPECT_EQ(weapon->Rarity, row->Rarity_Enum);
        auto* balancing = BalancingData_Rarity::Get(weapon->Rarity);
        EXPECT_TRUE(weapon->Level >= 1 && weapon->Level <= balancing->MaxLevel);
        // The count for the rarity is an upper limit, so a weapon may have fewer options. The set
        // below makes sure that no kind of option occurs twice on one weapon.
        EXPECT_LE(int(weapon->BonusOptions.size()), balancing->BonusOptionCount);
        std::set<E_BonusOption> kinds;
        for (auto& option : weapon->BonusOptions) EXPECT_TRUE(kinds.insert(option.BonusOptionType).second);
    }
    for (auto [type, amount] : *UserCurrencyManager::GetAllStackableItemAmount()) EXPECT_GE(amount, 0) << ToText(type);
    EXPECT_GE(UserCurrencyManager::Gold(), 0);
}

// A random walk over the manager's calls. Most results are ignored, because random arguments may
// rightly be refused; what counts is that the rules of ExpectOrder() hold after each step, whether
// the call did something or not.
TEST_F(Weapons, KeepTheirOrderThroughThousandsOfChanges) {
    UserCurrencyManager::SetGold(3'000'000);
    WeaponManager::SetUnlockedSlotCount(3);
    // Gives the unique id of a random owned weapon, or 0, which no weapon has, when there are
    // none. The index relies on Random::Range leaving out its upper bound; otherwise it could read
    // one past the end.
    auto any = [] {
        auto& all = WeaponManager::OwnList_DPSSort();
        return all.empty() ? 0 : all[size_t(Random::Range(0, int(all.size())))]->UniqueId;
    };
    // Stops at the first failure, so that the step named by SCOPED_TRACE is the one that broke a
    // rule and not a later consequence of it.
    for (int step = 0; step < 4000 && !HasFailure(); ++step) {
        SCOPED_TRACE(step);
        ItemFormFillInfo card;
        WeaponManager::Refunds refunds;
        std::vector<const WeaponData*> rows;
        std::vector<int32_t> ids;
        int32_t id;
        // Draws take four of the twelve cases, about 1333 of 4000 steps. They supply the weapons
        // that selling and merging use up, and without enough of them three of a kind would seldom
        // come together.
        switch (Random::Range(0, 12)) {
        case 0:
        case 1:
        case 2:
        case 3: EXPECT_TRUE(GachaManager::TryWeaponGacha_Smithy(card)); break;
        case 4: WeaponManager::EquipWeapon(any(), Random::Range(0, WeaponManager::UnlockedSlotCount())); break;
        // Slots 0 to 5 are tried while three are unlocked, so about half of these calls name a
        // slot that is locked.
        case 5: WeaponManager::UnequipWeapon(Random::Range(0, 6)); break;
        case 6: WeaponManager::EquipBestWeapons(); break;
        case 7: WeaponManager::TryUpgradeWeapon(any()); break;
        case 8: WeaponManager::DowngradeWeapon(any(), refunds); break;
        // The two calls of any() are independent, so the list may name the same weapon twice.
        case 9: WeaponManager::SellRecycleWeapons({any(), any()}, refunds); break;
        case 10:
            // Merges the first group only: the inner break ends the loop over the groups before it
            // goes on past a merge that changed the inventory, and the outer one ends the case.
            // Indexing up to 2 needs at least three weapons in each group returned.
            for (auto& [weaponId, group] : WeaponManager::GetMergeTargetWeapons_DPSSorted()) {
                EXPECT_TRUE(WeaponManager::TryMergeWeapons(group[0]->UniqueId, group[1]->UniqueId, group[2]->UniqueId, id, refunds));
                break;
            }
            break;
        case 11:
            // The step test comes first, so a batch merge is tried in about one of sixty steps,
            // while the level swap below runs whenever this case is chosen.
            if (step % 5 == 0 && WeaponManager::TryBatchMerge(rows, ids, refunds)) EXPECT_FALSE(ids.empty());
            WeaponManager::SwapWeaponLevel(Random::Range(0, 3), any());
            break;
        }
        ExpectOrder();
        // True at steps 499, 999 and so on up to 3999, which makes eight restarts in a full run.
        if (step % 500 == 499) {
            // Copies plain values instead of weapon pointers, so that the state from before the
            // restart can be compared with what was loaded. Sorting takes the order of the
            // container out of the comparison.
            auto ofAll = [] {
                std::vector<std::tuple<int32_t, int32_t, int32_t, int64_t, size_t>> all;
                for (auto& [id, weapon] : WeaponManager::OwnList())
                    all.emplace_back(id, weapon->WeaponId, weapon->Level, weapon->DPS(), weapon->BonusOptions.size());
                std::ranges::sort(all);
                return all;
            };
            auto before = ofAll();
            auto equipped = WeaponManager::GetEquipWeaponIds();
            Restart();
            EXPECT_EQ(ofAll(), before);
            EXPECT_EQ(WeaponManager::GetEquipWeaponIds(), equipped);
            ExpectOrder();
        }
    }
    // Refused calls count here too: asking for a locked slot must be turned down without logging
    // an error.
    EXPECT_EQ(NewErrors(), 0);
}

TEST_F(Weapons, ThreeBecomeOneOfTheNextTier) {
    WeaponManager::SetUnlockedSlotCount(3);
    // The base has the highest level, and the weapon that will be equipped is one of the other
    // two. So the checks below can tell that the level comes from the base while the slot comes
    // from whichever weapon was equipped.
    int32_t base = Get(1001, 7), first = Get(1001, 3), second = Get(1001, 3);
    WeaponManager::EquipWeapon(second, 1);
    int64_t gold = UserCurrencyManager::Gold();
    int32_t merged;
    WeaponManager::Refunds refunds;
    ASSERT_TRUE(WeaponManager::TryMergeWeapons(base, first, second, merged, refunds));
    auto weapon = WeaponManager::GetWeaponStatus(merged);
    EXPECT_EQ(weapon->WeaponId, 1002);
    EXPECT_EQ(weapon->Level, 7);
    EXPECT_EQ(weapon->AddRate, 0);
    EXPECT_EQ(WeaponManager::GetEquipSlotIndex(merged), 1);
    // The row of a level holds the price of the step to the next one, so a weapon of level 3 has
    // cost rows 1 and 2. Both used-up weapons had level 3, which gives twice that sum; the base is
    // not refunded, because its level 7 lives on in the result.
    int64_t steps = WeaponLevelUpGoldCostData::Get(1)->RequireAmount + WeaponLevelUpGoldCostData::Get(2)->RequireAmount;
    EXPECT_EQ(refunds.Get(Stackable_Gold), 2 * steps);
    EXPECT_EQ(UserCurrencyManager::Gold() - gold, 2 * steps);
    EXPECT_EQ(Count(E_GlobalEventType::Weapon_Merge), 1);
    // The rarity counted is that of the result, as 1001 itself is Normal. The two downgrades below
    // stand for the two weapons that gave their levels back.
    EXPECT_EQ(Count(E_GlobalEventType::Weapon_Merge, int32_t(E_Rarity::Fine)), 1);
    EXPECT_EQ(Count(E_GlobalEventType::Weapon_DownGrade), 2);

    // What does not merge stays as it is.
    Log::SetShown(LogLevel::None);
    // Three equal weapons are not enough here, since 1008 does not merge any further. The same id
    // given twice and an id that is not owned are refused as well, and the count shows that no
    // weapon was used up on the way.
    int32_t last[] = {Get(1008), Get(1008), Get(1008)};
    size_t count = WeaponManager::OwnList().Count();
    EXPECT_FALSE(WeaponManager::TryMergeWeapons(last[0], last[1], last[2], merged, refunds));
    EXPECT_FALSE(WeaponManager::TryMergeWeapons(last[0], last[1], last[1], merged, refunds));
    EXPECT_FALSE(WeaponManager::TryMergeWeapons(last[0], last[1], 999, merged, refunds));
    EXPECT_EQ(WeaponManager::OwnList().Count(), count);
}

TEST_F(Weapons, ABatchFeedsTheWeakToTheStrong) {
    for (int32_t level = 1; level <= 8; ++level) Get(1003, level);
    for (int i = 0; i < 3; ++i) Get(2004);
    std::vector<const WeaponData*> rows;
    std::vector<int32_t> ids;
    WeaponManager::Refunds refunds;
    ASSERT_TRUE(WeaponManager::TryBatchMerge(rows, ids, refunds));
    // Eight weapons of 1003 give two merges and leave two over; the three of 2004 give one more,
    // so three results in all.
    ASSERT_EQ(ids.size(), 3u);
    EXPECT_EQ(WeaponManager::GetWeaponStatus(ids[0])->WeaponId, 2005); // the better rarity first
    // The two strongest must each be the base of a merge of their own. If 7 were fed to 8, the sum
    // would be smaller than 15. Adding the levels leaves open which of the two results comes
    // first.
    EXPECT_EQ(WeaponManager::GetWeaponStatus(ids[1])->Level + WeaponManager::GetWeaponStatus(ids[2])->Level, 8 + 7);
    EXPECT_EQ(WeaponManager::OwnList_WeaponID().Get(1003).size(), 2u);
    EXPECT_FALSE(WeaponManager::TryBatchMerge(rows, ids, refunds));
    // The counter goes up once per batch, not once per merge, and the refused second call adds
    // nothing.
    EXPECT_EQ(Count(E_GlobalEventType::Weapon_BatchMerge), 1);
}

TEST_F(Weapons, LevelsCostWhatTheTablesSay) {
    int32_t id = Get(1001);
    auto weapon = WeaponManager::GetWeaponStatus(id);
    EXPECT_FALSE(WeaponManager::TryUpgradeMaxWeapon(id)); // nothing to pay with: no level, no event
    EXPECT_EQ(Count(E_GlobalEventType::Weapon_LevelUp), 0);

    // Covers the steps 1 to 2 and 2 to 3. The weapon is given exactly this price, so level 3 with
    // no gold left shows that the upgrade charges what the range announces.
    WeaponManager::Refunds price = WeaponManager::GetRequireLevelCostRange(1, 3);
    for (auto& [type, amount] : price) UserCurrencyManager::AddStackableItem(type, amount, false);
    EXPECT_TRUE(WeaponManager::TryUpgradeMaxWeapon(id));
    EXPECT_EQ(weapon->Level, 3);
    EXPECT_EQ(UserCurrencyManager::Gold(), 0);
    EXPECT_EQ(Count(E_GlobalEventType::Weapon_LevelUp), 2);
    // This counter stands at the level reached, 3, while Weapon_LevelUp counts the two steps
    // taken.
    EXPECT_EQ(Count(E_GlobalEventType::Weapon_Level_Reached), 3);

    GetRich();
    EXPECT_TRUE(WeaponManager::TryUpgradeMaxWeapon(id));
    // With plenty to pay with, the limit is the rarity's MaxLevel, and a further upgrade is
    // refused.
    EXPECT_EQ(weapon->Level, BalancingData_Rarity::Get(E_Rarity::Normal)->MaxLevel);
    EXPECT_FALSE(WeaponManager::TryUpgradeWeapon(id));
    EXPECT_TRUE(WeaponManager::GetRequireLevelCostRange(1, 1).IsEmpty());

    // Written to the field past any check, far above MaxLevel. The downgrade must still come to an
    // end and leave level 1.
    weapon->Level = 2'000'000'000; // as a damaged file may say
    WeaponManager::Refunds refunds;
    EXPECT_TRUE(WeaponManager::DowngradeWeapon(id, refunds));
    EXPECT_EQ(weapon->Level, 1);
}

TEST_F(Weapons, AQuestForOneMoreSlotCountsTheFirst) {
    // No slot is unlocked in this test, yet the counter is at 1. A quest that asks for two slots
    // is thus done after one more is unlocked.
    EXPECT_EQ(GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::UnlockWeaponSlot, 0), 1);
}

TEST_F(Weapons, SlotsTellWhoLeavesAndWhoComes) {
    // Static because the member functions of a local struct cannot use the automatic variables of
    // the function around it.
    static std::string heard;
    struct Hearer {
        // Slot 0 is the main weapon and is written without a slot; the others add "@" and their
        // slot. A move between the two therefore shows in the text.
        void EquipMain(const OwnedWeapon& weapon) { heard += " +" + std::to_string(weapon->UniqueId); }
        void UnequipMain(const OwnedWeapon& weapon) { heard += " -" + std::to_string(weapon->UniqueId); }
        void EquipSub(int32_t slot, const OwnedWeapon& weapon) {
            heard += " +" + std::to_string(weapon->UniqueId) + "@" + std::to_string(slot);
        }
        void UnequipSub(int32_t slot, const OwnedWeapon& weapon) {
            heard += " -" + std::to_string(weapon->UniqueId) + "@" + std::to_string(slot);
        }
        void Change() { heard += " change"; }
        void Delete(const OwnedWeapon& weapon) { heard += " deleted" + std::to_string(weapon->UniqueId); }
    } hearer;
    WeaponManager::OnEquipMainWeapon.Add(&hearer, &Hearer::EquipMain);
    WeaponManager::OnUnequipMainWeapon.Add(&hearer, &Hearer::UnequipMain);
    WeaponManager::OnEquipSubWeapon.Add(&hearer, &Hearer::EquipSub);
    WeaponManager::OnUnequipSubWeapon.Add(&hearer, &Hearer::UnequipSub);
    WeaponManager::OnChangeEquipWeapon.Add(&hearer, &Hearer::Change);
    WeaponManager::OnDeleteWeapon.Add(&hearer, &Hearer::Delete);
    WeaponManager::SetUnlockedSlotCount(3);
    // The ids are not kept: the calls below name them as 1, 2 and 3, which needs numbering to
    // start at 1 in an empty inventory.
    for (int i = 0; i < 3; ++i) Get(1001);
    // The call under test runs while the arguments are evaluated, so its events are already in
    // heard. exchange() empties the string again, and each line sees only its own events.
    auto expect = [&](bool done, bool isDone, const char* events) {
        EXPECT_EQ(done, isDone);
        EXPECT_EQ(std::exchange(heard, ""), events);
    };
    Log::SetShown(LogLevel::None);
    expect(WeaponManager::EquipWeapon(0, 0), false, "");
    expect(WeaponManager::EquipWeapon(1, 0), true, " +1 change");
    expect(WeaponManager::EquipWeapon(1, 0), false, "");
    expect(WeaponManager::EquipWeapon(2, 1), true, " +2@1 change");
    // A weapon moved to another slot leaves the old one before it enters the new one, and the
    // change is told once, at the end.
    expect(WeaponManager::EquipWeapon(2, 2), true, " -2@1 +2@2 change");
    expect(WeaponManager::EquipWeapon(3, 2), true, " -2@2 +3@2 change");
    expect(WeaponManager::EquipWeapon(1, 1), true, " -1 +1@1 change"); // out of the hand, not only out of the list
    expect(WeaponManager::EquipWeapon(1, 0), true, " -1@1 +1 change");
    // Three slots are numbered 0 to 2, so 3 is the first locked one. A refused call must not send
    // any event.
    expect(WeaponManager::EquipWeapon(2, 3), false, "");
    // Deleting an equipped weapon first takes it out of its slot and tells of the change; the
    // deletion itself comes last.
    expect(WeaponManager::TryDeleteWeapon(1), true, " -1 change deleted1");
}

TEST_F(Weapons, SwappedLevelsAreThereWhenListenersAsk) {
    static int64_t heard;
    struct Hearer {
        void Change() { heard = WeaponManager::GetEquipingMainWeaponStatus()->Level; }
    } hearer;
    int32_t old = Get(1001, 8), better = Get(1002, 2);
    WeaponManager::EquipWeapon(old, 0);
    // Added after the first equip, so that the level heard comes from the swap.
    WeaponManager::OnChangeEquipWeapon.Add(&hearer, &Hearer::Change);
    WeaponManager::SwapWeaponLevel(0, better);
    // Both levels must be exchanged before the change is announced. As old ends at level 2, the 8
    // heard belongs to better, which now is the main weapon; announcing too early would give 2 or
    // the old weapon.
    EXPECT_EQ(heard, 8);
    EXPECT_EQ(WeaponManager::GetWeaponStatus(old)->Level, 2);
}

TEST_F(Weapons, OfferThemselvesWhenTheyAreBetter) {
    int32_t weak = Get(1001), strong = Get(1003);
    WeaponManager::EquipWeapon(weak, 0);
    EXPECT_TRUE(WeaponManager::IsRecommend_EquipOptimized());
    WeaponManager::UpdateDPSSortList();
    EXPECT_TRUE(WeaponManager::GetWeaponStatus(strong)->IsRecommend);
    EXPECT_FALSE(WeaponManager::GetWeaponStatus(weak)->IsRecommend);
    WeaponManager::EquipBestWeapons();
    EXPECT_TRUE(WeaponManager::IsMainWeapon(strong));
    EXPECT_FALSE(WeaponManager::IsRecommend_EquipOptimized());
    EXPECT_FALSE(WeaponManager::CheckWeaponIsBetterThanEquipping(weak));
    WeaponManager::SetUnlockedSlotCount(3);
    // The same two weapons are worth a recommendation again, because weak can now fill a slot that
    // was locked before.
    EXPECT_TRUE(WeaponManager::IsRecommend_EquipOptimized());
    WeaponManager::EquipBestWeapons();
    EXPECT_EQ(WeaponManager::EquippedWeaponCount(), 2);
    EXPECT_FALSE(WeaponManager::IsRecommend_EquipOptimized()) << "he has none for the third place";
}

TEST_F(Weapons, GiveTheHeroTheirBonuses) {
    int32_t id = Get(1001, 10);
    auto weapon = WeaponManager::GetWeaponStatus(id);
    weapon->BonusOptions = {{E_BonusOption::HpMult, 0.0125f}, {E_BonusOption::DodgeAdd, 0.03f}, {E_BonusOption::CargoMult, 0.0135f}};
    WeaponManager::EquipWeapon(id, 0);
    auto modifications = WeaponManager::GetStatModifications();
    ASSERT_EQ(modifications.size(), 3u); // two options, and one for the last level of a normal weapon
    // Values are in thousandths, rounded to the nearest with halves going to the even number: 12.5
    // becomes 12 and 13.5 becomes 14. Cutting off would give 13 for the second, rounding halves up
    // 13 for the first. DodgeAdd adds no entry to this list.
    EXPECT_TRUE(modifications[0].StatType == EStat::Hp && modifications[0].Value == 12);
    EXPECT_TRUE(modifications[1].StatType == EStat::Cargo && modifications[1].Value == 14);
    EXPECT_EQ(modifications[2].ContentType, EStatContentType::WeaponLevelBonus);
}

// ---- Draws

TEST_F(Weapons, TheFirstDrawsAreGiven) {
    auto given = ConfigData::GetList(ConfigData::WeaponGacha_ForceResult);
    for (size_t i = 0; i < given.size(); ++i) {
        ItemFormFillInfo card;
        ASSERT_TRUE(GachaManager::TryWeaponGacha_Smithy(card));
        EXPECT_EQ(card.ItemId, std::stoi(given[i]));
        if (int(i) < ConfigData::GetInt(ConfigData::WeaponGacha_ForceCount_LockRandomDPS))
            EXPECT_EQ(WeaponManager::GetWeaponStatus(card.UniqueId)->AddRate, 0);
        // Must turn true with the last given draw and not before: with three given results it
        // reads false, false, true.
        EXPECT_EQ(GachaManager::IsOnBoardingRandomWeaponFinished_Smithy(), i + 1 == given.size());
    }
    EXPECT_EQ(UserCurrencyManager::SmithyExpAcc(), int(given.size()));
}

TEST_F(Weapons, ALevelOfTheSmithyKeepsItsPromise) {
    // Counts the onboarding draws as done, so that their fixed results do not come into play here.
    OnBoardingManager::SetOnboardingForceGachaCount_Smithy(99);
    UserCurrencyManager::SetSmithyCurLevel(2);
    auto* level = LevelUpData_Smithy::Get(2);
    int32_t next = LevelUpData_Smithy::Get(3)->RequireExp_Acc;
    UserCurrencyManager::SetSmithyExpAcc(level->RequireExp_Acc);
    EXPECT_FALSE(GachaManager::CheckGachaCeilSystem());
    // One point short of the next level is the last moment at which the current level can still
    // keep its promise, so the whole Insure_Count is due now.
    UserCurrencyManager::SetSmithyExpAcc(next - 1);
    for (int i = 0; i < level->Insure_Count; ++i) {
        auto due = GachaManager::CheckGachaCeilSystem();
        ASSERT_TRUE(due) << i;
        EXPECT_EQ(due->Rarity, level->Insure_Rarity_Enum);
        // Taking the weapon is what lowers the number still due; after Insure_Count of them the
        // check must find nothing more.
        WeaponManager::AcquireWeapon(due->ItemId);
    }
    EXPECT_FALSE(GachaManager::CheckGachaCeilSystem());
}

TEST_F(Weapons, ComeByTheOddsThatTheTablesName) {
    OnBoardingManager::SetOnboardingForceGachaCount_Smithy(99);
    constexpr int draws = 100'000, group = 4; // odds of the smithy's fourth level
    std::map<E_Rarity, int> drawn;
    for (int i = 0; i < draws; ++i) {
        ItemFormFillInfo card = WeaponManager::AcquireRandomWeapon_Smithy(group);
        ++drawn[card.Rarity];
        // Keeps the inventory from growing to 100,000 weapons during the loop.
        WeaponManager::TryDeleteWeapon(card.UniqueId);
    }
    for (auto& [rarity, row] : *GachaRateData::GetGroupRateDatas(group)) {
        double expected = draws * row->RatePercent() / 100;
        // The spread of such a count is at most the square root of the expected one, so this
        // allows five times that: about 224 around an expected 2000. A rarity that was not drawn
        // reads as 0 from the map, and one with a rate of 0 must not turn up at all.
        EXPECT_NEAR(drawn[rarity], expected, 5 * std::sqrt(expected)) << ToText(rarity);
    }
}

TEST_F(Weapons, ARewardGroupPaysOneRewardABundle) {
    // Bundle 2 chooses between gold and a weapon at 30 to 70, and bundle 1 has a single reward.
    // Bundle 3 names a weapon that does not exist and bundle 4 has rate 0, so neither yields a
    // card and two remain.
    DataBase::Parse<RewardGroupData>(R"([{"id": 1},
        {"id": 9001, "Group": 900, "BundleGroup": 2, "Rate": 30, "RewardType": 1, "RewardParam": 0, "RewardCount_Min": 5, "RewardCount_Max": 6},
        {"id": 9002, "Group": 900, "BundleGroup": 1, "Rate": 1, "RewardType": 3, "RewardCount_Min": 7, "RewardCount_Max": 7},
        {"id": 9003, "Group": 900, "BundleGroup": 2, "Rate": 70, "RewardType": 2, "RewardParam": 1001, "RewardCount_Min": 1, "RewardCount_Max": 2},
        {"id": 9004, "Group": 900, "BundleGroup": 3, "Rate": 1, "RewardType": 2, "RewardParam": 99, "RewardCount_Min": 1, "RewardCount_Max": 2},
        {"id": 9005, "Group": 900, "BundleGroup": 4, "Rate": 0, "RewardType": 3, "RewardCount_Min": 1, "RewardCount_Max": 2}])");
    RewardGroupData::PrepareDatas();
    Log::SetShown(LogLevel::None);
    int gold = 0;
    for (int i = 0; i < 1000; ++i) {
        auto cards = RewardGroupData::CalculateRewards(900);
        ASSERT_EQ(cards.size(), 2u);
        bool isGold = cards[0].Type == E_ItemType::StackableItem;
        gold += isGold;
        // The upper count is left out, so 5 to 6 gives 5, while equal bounds, as in 7 to 7, give
        // that number. Bundle 2 comes first in the result although its number is higher.
        EXPECT_TRUE(isGold ? cards[0].Amount == 5 : WeaponManager::GetWeaponStatus(cards[0].UniqueId) != nullptr);
        EXPECT_TRUE(cards[1].Type == E_ItemType::Exp && cards[1].Amount == 7);
    }
    // The spread of 1000 draws at 30 percent is about 14.5, so 60 allows a little over four times
    // that.
    EXPECT_NEAR(gold, 300, 60);
    // Errors are counted even while the log shows none.
    EXPECT_EQ(NewErrors(), 2 * 1000); // for the weapon that does not exist
    EXPECT_TRUE(RewardGroupData::CalculateRewards(901).empty());
}
