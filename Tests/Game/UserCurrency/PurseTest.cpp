/*
 * Checks the rules for money, experience, cargo, costumes and tutorial steps by calling the
 * managers directly, without a tap. The fixture hooks three functions to the purse's events, and
 * they append to one shared string, so a test can compare both the values and the order of what
 * was told. Where time matters a test runs a number of frames itself. Where saving matters it
 * calls Restart and reads the same values again.
 */
#include "Engine/Core/Frame.h"
#include "Engine/Core/Time.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Statics/CostumeData.h"
#include "Game/Statics/LevelData.h"
#include "Game/UserCurrency/CurrencyHelper.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Tests/Expect.h"
#include "Tests/Game/Rules.h"

using namespace Vantrel;
using enum E_StackableItemType;

// Shared by the whole file and filled by plain functions, so a test that compares it has to clear
// it right before the step it looks at.
static std::string heard; // events in their order
static void HearGold(int64_t gold) { heard += "gold " + std::to_string(gold) + ", "; }
static void HearItem(E_StackableItemType type, int64_t amount) {
    heard += std::to_string(int(type)) + ": " + std::to_string(amount) + ", ";
}
static void HearChange() { heard += "change"; }

class PurseRules : public Rules {
protected:
    using Purse = UserCurrencyManager; // with levels and cargo

    void SetUp() override {
        Rules::SetUp();
        Purse::OnChangeGold.Add(&HearGold);
        Purse::OnChangeStackableItem.Add(&HearItem);
        Purse::OnChangeCurrency.Add(&HearChange);
    }
    static void Frames(int count) {
        for (int i = 0; i < count; ++i) RunFrame();
    }
};

TEST_F(PurseRules, PaysAllOrNothingAndTellsInOrder) {
    constexpr int64_t Most = INT64_MAX;
    // In the first row 3 of 10 are paid: the gold event tells the 7 that are left, the item event
    // repeats it under type 0, and the general change comes last. Other goods skip the gold event.
    // Paying zero succeeds, but like a refusal it tells nobody.
    struct {
        E_StackableItemType type;
        int64_t owned, pay;
        bool isPaid;
        std::string events;
    } cases[] = {
        {Stackable_Gold, 10, 3, true, "gold 7, 0: 7, change"},
        {Stackable_Gold, 10, 11, false, ""},
        {Stackable_Gold, 10, 0, true, ""},
        {Stackable_Gold_T2, 10, 0, true, ""}, // the higher kinds are never owned, and gold stays
        {Stackable_Gold_T2, 10, 1, false, ""},
        {Stackable_Wood, 5, 5, true, "10: 0, change"},
        {Stackable_Gem, 0, 1, false, ""},
        {Stackable_Crystal, Most, Most, true, "3: 0, change"},
    };
    for (auto& [type, owned, pay, isPaid, events] : cases) {
        Purse::SetStackableItem(type, owned);
        // Setting the balance can raise the same events, so the log is emptied between it and the
        // payment.
        heard.clear();
        EXPECT_EQ(Purse::TryPayStackableItem(type, pay), isPaid) << ToText(type);
        EXPECT_EQ(heard, events) << ToText(type);
    }
    ExpectError("음수 값을");
    EXPECT_FALSE(Purse::TryPayStackableItem(Stackable_Gold, -1));
    // One error comes from paying and one from adding. Paying zero is refused here, although it
    // succeeds for the known kinds.
    ExpectError("Unknown", 2);
    EXPECT_FALSE(Purse::TryPayStackableItem(Unknown, 0));
    Purse::AddStackableItem(Unknown, 5, true);
}

TEST_F(PurseRules, AllKindsOfGoldAreOneAndNoSumTurnsOver) {
    Purse::AddStackableItem(Stackable_Gold_T3, 5, true);
    EXPECT_EQ(Purse::Gold(), 5);
    // The amount lands in the one gold balance, but it is counted under the kind that was picked
    // up.
    EXPECT_EQ(GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Collect_SpecificObject, int(Stackable_Gold_T3)), 5);
    for (auto type : {Stackable_Gold, Stackable_Gem, Stackable_Wood}) {
        // Gold already holds 5, so its first addition would pass the largest 64-bit number, and
        // for the others the second would. The balance has to stop at that number instead of
        // turning negative.
        Purse::AddStackableItem(type, INT64_MAX, true);
        Purse::AddStackableItem(type, INT64_MAX, true);
        EXPECT_EQ(Purse::GetStackableItemAmount(type), INT64_MAX);
    }
    Purse::SetStackableItem(Stackable_Wood, -4);
    EXPECT_EQ(Purse::GetStackableItemAmount(Stackable_Wood), 0);
}

TEST_F(PurseRules, ExperienceRaisesSeveralLevelsAtOnce) {
    static std::vector<int32_t> levels;
    // The plus turns the lambda into a plain function pointer. Such a lambda can't capture, which
    // is why the list is static.
    Purse::OnChangeLevel.Add(+[](int32_t level) { levels.push_back(level); });
    // One point past the total for level 4. The listener hears a single change to 4, while the
    // counters record three steps up and 4 as the level reached.
    Purse::AddExp(LevelUpData_Exp::GetTotalRequireExp_Acc(4) + 1);
    EXPECT_EQ(levels, std::vector<int32_t>{4});
    EXPECT_EQ(GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Level_Up, 0), 3);
    EXPECT_EQ(GlobalEventManager::GetEventAccumulativeCount(E_GlobalEventType::Level_Reached, 0), 4);
    // Added to experience that is already there, this would overflow a plain sum; level and
    // experience must stop at the ends of their table.
    Purse::AddExp(INT64_MAX);
    EXPECT_EQ(Purse::Level(), LevelUpData_Exp::MaxLevel());
    EXPECT_EQ(Purse::Exp_Acc(), LevelUpData_Exp::PlayerMaxExp_Acc());
}

TEST_F(PurseRules, TheCargoReachesThePurseOnceEvenWhenTheAppIsKilledOnTheWay) {
    Purse::AddStackableItem_Cargo(Stackable_Gold_T2, 4);
    Purse::AddStackableItem_Cargo(Stackable_Rock, 10);
    static int64_t sumWhenTold = 0;
    // Notes the total at the moment of the event: 4 + 10 - 3 = 11 shows that the goods were
    // already taken off when the listeners are told.
    Purse::OnChangeCargoFillRate.Add(+[](float) { sumWhenTold = Purse::CurCargo(); });
    EXPECT_TRUE(Purse::TryPayStackableItem_Cargo(Stackable_Rock, 3));
    EXPECT_EQ(sumWhenTold, 11);
    EXPECT_FALSE(Purse::TryPayStackableItem_Cargo(Stackable_Rock, 8));
    // With 11 on board, 4 more fit and 5 do not, so the hold takes 15 here.
    EXPECT_TRUE(Purse::CheckCargoEnough(4));
    EXPECT_FALSE(Purse::CheckCargoEnough(5));

    Purse::ClearCargoToInventory(1.1f);
    EXPECT_EQ(Purse::CurCargo(), 0);
    EXPECT_TRUE(Purse::CargoItemList()->IsEmpty());
    // These frames are too few for the 1.1 given above: the cargo has left, but the purse has
    // nothing yet. The restart cuts in at this point, where goods could be lost.
    Frames(60);
    EXPECT_EQ(Purse::Gold(), 0);

    Restart(); // what was on its way is carried again
    // Loaded as Stackable_Gold_T2, it is found again as plain gold.
    EXPECT_EQ(Purse::GetStackableItemAmount_Cargo(Stackable_Gold), 4);
    EXPECT_EQ(Purse::GetStackableItemAmount_Cargo(Stackable_Rock), 7);
    Frames(10);
    Purse::ClearCargoToInventory(0.5f);
    // This time the goods arrive before the restart, which must neither pay them again nor put
    // them back on board.
    Frames(120);
    Restart();
    EXPECT_EQ(Purse::Gold(), 4);
    EXPECT_EQ(Purse::GetStackableItemAmount(Stackable_Rock), 7);
    EXPECT_TRUE(Purse::CargoItemList()->IsEmpty());
}

TEST_F(PurseRules, SoundsClimbWhileTheyFollowEachOther) {
    std::string pitches;
    // The wait comes before the reading and the new sound after it. The pitch climbs from 0 to 4
    // and starts over at 0 with the sixth sound. After 61 frames of silence it is 0 again, where
    // 30 frames would have given 1.
    for (int frames : {0, 30, 30, 30, 30, 30, 61, 30}) {
        Frames(frames);
        pitches += std::to_string(Purse::Combo_Pitch());
        Purse::AddSFXCombo();
    }
    EXPECT_EQ(pitches, "01234001");
}

TEST_F(PurseRules, LargeAmountsShrinkToSixDigits) {
    // Digits are cut off and not rounded: 1'234'567 loses its 7 and becomes 123456 * 10^1, and
    // 12'345'678 loses two digits. Up to six digits a number stays whole.
    std::pair<int64_t, std::string> cases[] = {{0, "0 * 10^0"},
                                               {999'999, "999999 * 10^0"},
                                               {1'000'000, "100000 * 10^1"},
                                               {-5, "-5 * 10^0"},
                                               {1'234'567, "123456 * 10^1"},
                                               {10'000'000, "100000 * 10^2"},
                                               {12'345'678, "123456 * 10^2"}};
    for (auto& [value, text] : cases) EXPECT_EQ(CurrencyHelper::GetCompressedCurrencyData(value).ToText(), text);
}

TEST_F(PurseRules, ABoughtCostumeIsPaidWornAndAddsItsBonus) {
    EXPECT_EQ(CostumeManager::EquipingCostumeID(), 1);
    CostumeManager::EquipCostume(2); // whoever dresses him knows what he may wear
    EXPECT_EQ(CostumeManager::EquipingCostumeID(), 2);
    for (auto* costume : CostumeData::GetAllData()) {
        if (costume->id == 1) continue;
        EXPECT_FALSE(CostumeManager::PurchaseCostume(costume->id));
        // One more than the price, so exactly 1 must be left. It is set to 0 afterwards, so that
        // the next costume with the same currency is refused at first as well.
        Purse::SetStackableItem(costume->Cost_Type_Enum, costume->Cost_Amount + 1);
        EXPECT_TRUE(CostumeManager::PurchaseCostume(costume->id));
        EXPECT_EQ(Purse::GetStackableItemAmount(costume->Cost_Type_Enum), 1);
        Purse::SetStackableItem(costume->Cost_Type_Enum, 0);
        auto bonus = CostumeManager::GetStatModifications();
        // By now he owns several costumes, yet there is at most one bonus: that of the costume
        // just bought, which is therefore worn. It is counted in thousandths, so an option of 0.05
        // gives 50.
        ASSERT_EQ(bonus.size(), costume->OptionType ? 1u : 0u);
        if (!bonus.empty()) EXPECT_NEAR(double(bonus[0].Value), costume->OptionValue * 1000., 1);
    }
    int32_t worn = CostumeManager::EquipingCostumeID();
    Restart();
    EXPECT_EQ(CostumeManager::EquipingCostumeID(), worn);
}

TEST_F(PurseRules, TheTutorialGoesOnWhereItCan) {
    static std::string opened;
    OnBoardingManager::AddOpenAction(E_OpenContentsType::OpenWeaponMerge, +[](bool isOpen) { opened += isOpen ? "open " : "closed "; });
    OnBoardingManager::SetTutoProgress(E_TutoProgress::MergeWeapon);
    OnBoardingManager::SetTutoProgress(E_TutoProgress::MergeWeapon);
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenWeaponMerge, false);
    // The same step set twice opens the contents a single time.
    EXPECT_EQ(opened, "open closed ");

    OnBoardingManager::SetTutoProgress(E_TutoProgress::UpgradeCargo_Button); // only while its screen is open
    OnBoardingManager::SetIsDaggerEat(true);
    Restart();
    EXPECT_EQ(OnBoardingManager::TutoProgress(), E_TutoProgress::UpgradeCargo);
    EXPECT_TRUE(OnBoardingManager::IsDaggerEat());
}
