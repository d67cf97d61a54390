/*
 * Plays the ability popup as a player would, with taps and held presses on a running game, and
 * compares the screen with what the managers hold. Open brings the game to the popup, Find reaches
 * into it by object name, and HoldPower and FollowArrow turn places on the canvas into touches.
 * Some tests play once in a temporary folder and start a second game from it, to see that
 * purchases were saved.
 */
#include "Engine/Audio/Audio.h"
#include "Engine/Canvas/Widgets.h"
#include "Game/Ability/AbilityManager.h"
#include "Game/Ability/AbilityPopupView.h"
#include "Game/Ability/SpecialListElement.h"
#include "Game/Ability/SpecialUpgradeManager.h"
#include "Game/Battle/TotalPowerManager.h"
#include "Game/Battle/TotalPowerToastView.h"
#include "Game/Common/ViewManager.h"
#include "Game/Costume/CostumeManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/OnBoarding/OnBoardingUIArrow.h"
#include "Game/Quest/QuestManager.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>
#include <set>

using namespace Vantrel;
using enum E_StackableItemType;

static void Open(Play& play, AbilityPopupView::AbilityTabType tab) {
    play.UntilGameScene();
    play.Seconds(3);
    // The special upgrades are opened by hand, so that their tab can be shown without playing up
    // to it.
    OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenBuildingSpecialUpgrade, true);
    ViewManager::ShowView<AbilityPopupView>(nullptr, {int32_t(tab)});
    play.Seconds(0.5);
}
template<class T> static T* Find(const std::string& name) {
    // The popup has to exist and contain the name, as neither step is checked before the next one
    // uses its result.
    return ViewManager::GetView<AbilityPopupView>()->GetObject()->FindAnywhere(name)->GetComponent<T>();
}
static void HoldPower(Play& play, double seconds) {
    Vector2 pixel = RectTransform::Of(Find<AbilityListElement>("Power")->BTN_LevelUp->GetObject())->ScreenCenter();
    // ScreenCenter counts its height from the bottom and touches count from the top of a screen
    // 1280 high. A button centred at 300 is pressed at 980.
    Vector2 point{pixel.x, 1280 - pixel.y};
    // Both points are the same, which makes the drag a press that stays in place.
    play.Drag({point, point}, seconds);
}

TEST(AbilityScreens, ATapBuysALevelAndAHeldButtonGoesOn) {
    TestFolder folder;
    Play::Before(folder.path, [](Play& play) {
        UserCurrencyManager::SetGold(0);
        Open(play, AbilityPopupView::Ability);
        // The gold comes while the popup is already open, so the button has to notice the change
        // without being shown again.
        UserCurrencyManager::SetGold(1000);
        play.Tap("Power/BTN_LevelUp");
        EXPECT_EQ(AbilityManager::GetAbilityLevel(E_AbilityType::Power), 2);
        EXPECT_EQ(UserCurrencyManager::Gold(), 990);
        HoldPower(play, 0.65); // after 0.4, 0.5 and 0.6 seconds, and not once more at its end
        EXPECT_EQ(AbilityManager::GetAbilityLevel(E_AbilityType::Power), 5);
        play.Seconds(1);
    });
    Play play("", folder.path);
    play.UntilGameScene();
    EXPECT_EQ(AbilityManager::GetAbilityLevel(E_AbilityType::Power), 5);
    // Levels 1 to 4 cost 10, 12, 14 and 17. The tap paid the first and the held press the other
    // three, which leaves 947.
    EXPECT_EQ(UserCurrencyManager::Gold(), 1000 - 10 - 12 - 14 - 17);
}

TEST(AbilityScreens, TheTutorialLetsOnlyItsAbilityBeBoughtAndEndsAHeldPress) {
    Play play;
    Open(play, AbilityPopupView::Ability);
    UserCurrencyManager::SetGold(1000);
    OnBoardingManager::SetTutoProgress(E_TutoProgress::UpgradePower);
    // With the popup already open, the step of opening it is passed over at once.
    EXPECT_EQ(OnBoardingManager::TutoProgress(), E_TutoProgress::UpgradePower_Button);
    EXPECT_FALSE(Find<AbilityListElement>("Cargo")->BTN_LevelUp->CanInteract());
    play.Frames(2);
    auto* arrow = Find<RectTransform>("Guide")->GetObject()->FindAnywhere("Turn")->FindAnywhere("Arrow");
    EXPECT_TRUE(arrow->IsActiveInHierarchy());
    EXPECT_NEAR(RectTransform::Of(arrow)->WorldRect().width, 0.96f, 0.01f);

    // The handler is a plain function pointer and cannot capture, so its counter has to be static.
    static int levels = 0; // the step is done with the second level
    AbilityManager::OnChangeAbilityLevel.Add(+[](E_AbilityType, int32_t) {
        if (++levels == 2) OnBoardingManager::SetTutoProgress(E_TutoProgress::UpgradeCargo);
    });
    // Two seconds would be enough for many more levels. The second one moves the tutorial on to
    // Cargo, and that has to end the press under the finger: from level 1 he gets to 3 and no
    // further.
    HoldPower(play, 2);
    EXPECT_EQ(AbilityManager::GetAbilityLevel(E_AbilityType::Power), 3);
    ViewManager::HideView<AbilityPopupView>();
    EXPECT_EQ(OnBoardingManager::TutoProgress(), E_TutoProgress::UpgradeCargo);
    EXPECT_FALSE(UserCurrencyManager::IsCargoApplyHold());
}

TEST(AbilityScreens, WhatCannotBeBoughtKnocks) {
    Play play;
    Open(play, AbilityPopupView::Ability);
    UserCurrencyManager::SetGold(0);
    // Starts are counted from the beginning of the game, so only the difference from here on
    // matters.
    int knocks = Audio::CountStarts("Hit_Punch1");
    // One button lacks the gold and the other belongs to an unmet condition; each tap is answered
    // by one more knock.
    for (auto* button : {"Power/BTN_LevelUp", "HPRegen/BTN_ReqCond"}) {
        play.Tap(button);
        play.Seconds(0.5);
        EXPECT_EQ(Audio::CountStarts("Hit_Punch1"), ++knocks) << button;
    }
    HoldPower(play, 2);
    // A held press repeats purchases but not refusals: in two seconds there is one knock, not one
    // for each repeat.
    EXPECT_EQ(Audio::CountStarts("Hit_Punch1"), knocks + 1);
}

TEST(AbilityScreens, TheArrowLeadsToWhatUnlocksTheAskedAbility) {
    Play play;
    Open(play, AbilityPopupView::Ability);
    OnBoardingManager::SetTutoProgress(E_TutoProgress::UpgradeMoveSpeed); // Quick Feet need Big Pockets
    play.Frames(2);
    auto height = [](const SceneObject* object) { return object->Position().y; };
    SceneObject* arrow = Find<RectTransform>("Guide")->GetObject()->FindAnywhere("Arrow");
    EXPECT_TRUE(arrow->IsActiveInHierarchy());
    // The asked ability is still locked, so the arrow has to stand level with the button of the
    // one that opens it.
    EXPECT_NEAR(height(arrow), height(Find<AbilityListElement>("Cargo")->BTN_LevelUp->GetObject()), 0.01f);
    AbilityManager::SetAbilityLevel(E_AbilityType::Cargo, 8);
    // The popup is shown again so that the guide is worked out anew with Cargo at level 8.
    ViewManager::ShowView<AbilityPopupView>(nullptr, {0});
    play.Frames(2);
    EXPECT_FALSE(arrow->IsActiveInHierarchy()); // now one has to scroll
}

// As a thumb follows it: it taps 50 units further on.
static void FollowArrow(Play& play) {
    Vector2 middle;
    Vector3 tip;
    for (OnBoardingUIArrow* arrow : Living<OnBoardingUIArrow>())
        if (arrow->GetObject()->IsActiveInHierarchy()) {
            auto* picture = RectTransform::Of(arrow->GetObject()->FindAnywhere("Arrow"));
            middle = picture->ScreenCenter();
            // The picture points down when it is not turned, so its rotation applied to (0, -50,
            // 0) gives the direction of the tip.
            tip = picture->GetObject()->Rotation() * Vector3(0, -50, 0);
        }
    EXPECT_LT(middle.y, 1280 - 48) << "it hangs out of the screen";
    // The height is turned over as in HoldPower, and the tip with it. For a middle at 600 and an
    // arrow pointing down, the tap lands at 1280 - 600 + 50 = 730.
    play.Tap(Vector2{middle.x + tip.x, 1280 - middle.y - tip.y});
}

TEST(AbilityScreens, ArrowsLeadToTheAskedAbility) {
    using enum E_AbilityType;
    Play play;
    Open(play, AbilityPopupView::Ability);
    Time::UseFixedFrames(1 / 30.f); // a slow phone's list jumps over rows
    for (auto [ability, step] :
         {std::pair(Crit_Rate, E_TutoProgress::UpgradeCriticalChance), {AttackSpeed, E_TutoProgress::UpgradeAttackSpeed}}) {
        // The popup is closed while levels and step change, so each round goes through a fresh
        // opening and scrolls from there.
        ViewManager::HideAll();
        for (auto first : {Power, Cargo}) AbilityManager::SetAbilityLevel(first, 20); // unlock them
        UserCurrencyManager::SetGold(10'000);
        OnBoardingManager::SetTutoProgress(step);
        ViewManager::ShowView<AbilityPopupView>(nullptr, {0});
        // The list needs time to scroll to its row, and the arrow is followed only after that.
        play.Seconds(2);
        FollowArrow(play);
        EXPECT_EQ(AbilityManager::GetAbilityLevel(ability), 1) << ToText(ability);
    }
}

TEST(AbilityScreens, TellWhatALevelHasBrought) {
    Play play;
    Open(play, AbilityPopupView::Ability);
    UserCurrencyManager::SetGold(1000);
    for (const char* button : {"Power/BTN_LevelUp", "Hp/BTN_LevelUp"}) {
        // The wait keeps the toast of the previous purchase apart from the one that is checked
        // next.
        play.Seconds(3);
        int64_t before = TotalPowerManager::TotalPower();
        play.Tap(button);
        // The old total was taken before the tap, so the difference is what this level alone has
        // added.
        int64_t gain = TotalPowerManager::RecalculatePlayerTotalPower() - before;
        EXPECT_GT(gain, 0);
        EXPECT_EQ(ViewManager::GetView<TotalPowerToastView>()->TMP_Delta->GetText(), std::to_string(gain));
    }
    play.Seconds(3);
    auto* toast = ViewManager::GetView<TotalPowerToastView>()->TMP_Delta.Get();
    // Any new toast would overwrite this text, so finding it unchanged proves that none was
    // written.
    toast->SetText("nothing");
    CostumeManager::AcquireCostume(2); // it carries more, and hits as before
    CostumeManager::EquipCostume(2);
    play.Frames(2);
    EXPECT_EQ(toast->GetText(), "nothing");
}

TEST(AbilityScreens, ALockTellsTheGradeThatOpensIt) {
    Play play;
    Open(play, AbilityPopupView::Special);
    std::set<int32_t> grades;
    for (SpecialListElement* element : Living<SpecialListElement>()) {
        SceneObject* lock = element->AMT_LockFx->GetObject();
        if (!lock->IsActive()) continue;
        int32_t stars = 0;
        for (int i = 1; i <= SpecialUpgradeManager::MAX_SPECIAL_LEVEL; ++i)
            stars += lock->FindAnywhere("Star" + std::to_string(i))->IsActive();
        EXPECT_EQ(stars, SpecialUpgradeManager::GetUnlockGrade(element->BonusOption())) << ToText(element->BonusOption());
        grades.insert(stars);
    }
    // Without this the test would also pass if no lock were shown, or if all of them named the
    // same grade.
    EXPECT_GT(grades.size(), 1u);
}

TEST(AbilityScreens, SpecialUpgradesFillTheGaugeForTheNextGrade) {
    TestFolder folder;
    Play::Before(folder.path, [](Play& play) {
        play.UntilGameScene();
        UserCurrencyManager::SetGold(500'000);
        UserCurrencyManager::SetStackableItem(Stackable_SoulStone, 11);
        for (auto option : SpecialUpgradeManager::GetEnableUpgradeTypes())
            SpecialUpgradeManager::SetStatLevel(option, 1, SpecialUpgradeManager::GetUpgradeMaxLevel(option, 1));
        // Everything in grade 1 is full except this option, which lacks one level of its four.
        // That is why the gauge reads 11 of 12.
        SpecialUpgradeManager::SetStatLevel(E_BonusOption::DpsMult, 1, 3);
        Open(play, AbilityPopupView::Special);
        EXPECT_EQ(Find<Text>("TMP_ExpCounter")->GetText(), "11/12");
        play.Tap("SpecialUpgradePanel/BTN_Upgrade"); // not yet
        EXPECT_EQ(SpecialUpgradeManager::CurGradeLevel(), 1);
        play.Tap("SpecialListElement/BTN_LevelUp"); // the first one
        // The level costs 25,900 gold and one of the 11 stones.
        EXPECT_EQ(UserCurrencyManager::Gold(), 500'000 - 25'900);
        EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount(Stackable_SoulStone), 10);
        play.Seconds(1);
        EXPECT_EQ(Find<Text>("TMP_ExpCounter")->GetText(), "12/12");
        play.Tap("SpecialUpgradePanel/BTN_Upgrade");
        EXPECT_EQ(SpecialUpgradeManager::CurGradeLevel(), 2);
        play.Seconds(3);
        // The gauge counts levels within the present grade, so it starts at 0 again with a new
        // maximum.
        EXPECT_EQ(Find<Text>("TMP_ExpCounter")->GetText(), "0/32");
    });
    Play play("", folder.path);
    play.UntilGameScene();
    EXPECT_EQ(SpecialUpgradeManager::CurGradeLevel(), 2);
    EXPECT_EQ(SpecialUpgradeManager::GetStatLevel(E_BonusOption::DpsMult), 4);
    // After the level 474,100 gold and 10 stones were left. The grade took 200,000 and all the
    // stones.
    EXPECT_EQ(UserCurrencyManager::Gold(), 274'100);
    EXPECT_EQ(UserCurrencyManager::GetStackableItemAmount(Stackable_SoulStone), 0);
}
