/*
 * Plays the game and checks the windows and toasts that many parts of it share: the yes-no popup,
 * info, skill and location toasts, the low health warning, the options and the gift chest. Views
 * are fetched from ViewManager, shown with a close callback and a list of arguments, and then
 * tapped or left alone for some seconds. What counts is whether they are visible, what they say,
 * which callbacks ran and what reached the purse. Time matters in most tests, as some taps are
 * ignored when they come too early.
 */
#include "Engine/Canvas/Widgets.h"
#include "Engine/Services/Script.h"
#include "Game/Battle/Player.h"
#include "Game/Common/AccountManager.h"
#include "Game/Common/HapticUtil.h"
#include "Game/Common/ViewManager.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Statics/ChestData.h"
#include "Game/Statics/StageData.h"
#include "Game/UI/GiftChestView.h"
#include "Game/UI/InfoToastView.h"
#include "Game/UI/LocationNameToastView.h"
#include "Game/UI/LocationOpenFXView.h"
#include "Game/UI/OptionView.h"
#include "Game/UI/PlayerLowHPWarningView.h"
#include "Game/UI/SkillInfoToastView.h"
#include "Game/UI/YesNoPopupView.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Tests/Expect.h"
#include "Tests/Play.h"
#include <gtest/gtest.h>
#include <set>

using namespace Vantrel;

template<class T> static bool IsShown() { return ViewManager::GetView<T>()->GetObject()->IsActiveInHierarchy(); }

TEST(SharedViews, AskOnceAndCallBackInOrder) {
    Play play;
    play.UntilGameScene();
    auto* popup = ViewManager::GetView<YesNoPopupView>();
    std::string heard;
    auto ask = [&] {
        popup->SetTitle("QUIT?");
        // The events are set before every showing, and all callbacks write into one string, so a
        // missing, doubled or misplaced call shows up in the comparison at the end.
        popup->SetConfirmCancelEvent([&] { heard += "yes "; }, [&] { heard += "no "; });
        ViewManager::ShowView<YesNoPopupView>([&] { heard += "closed "; });
    };
    for (const char* widget : {"BTN_Confirm", "BTN_Cancel"}) {
        ask();
        play.Tap(std::string("YesNoPopupView/Window/") + widget);
        EXPECT_FALSE(IsShown<YesNoPopupView>());
    }
    ask();
    play.Tap({360, 1200}); // beside the window, but it was the thumb that tapped on
    EXPECT_TRUE(IsShown<YesNoPopupView>());
    // Half a second later the same tap beside the window counts and works as a no.
    play.Seconds(0.5);
    play.Tap({360, 1200});
    ask();
    ViewManager::HideView<YesNoPopupView>();
    // Confirm gives yes, Cancel and the tap outside give no, and each is followed by closed.
    // HideView answers nothing, so the last showing adds closed alone.
    EXPECT_EQ(heard, "yes closed no closed no closed closed ");
    // The title set for the last question is gone after closing, so the next caller does not
    // inherit it.
    EXPECT_EQ(popup->TMP_Title->GetText(), "Confirm");
}

TEST(SharedViews, ToastsStayOnTheScreenAndLeaveByThemselves) {
    Play play;
    play.UntilGameScene();
    auto* toast = ViewManager::GetView<InfoToastView>();
    auto isSeen = [&] { return toast->GetObject()->GetComponent<CanvasGroup>()->Alpha() > 0; };
    // A number stands where the text belongs and a text where the place belongs; the toast has to
    // stay invisible instead of showing either.
    ViewManager::ShowView<InfoToastView>(nullptr, {1, "no place"}); // not what it asks for
    EXPECT_FALSE(isSeen());
    ViewManager::ShowView<InfoToastView>(nullptr, {"Need More Materials!", Vector3(3.5f, 0, 0)});
    Rect frame = toast->RTF_Frame->WorldRect(), screen = toast->GetRectTransform()->WorldRect();
    EXPECT_LT(frame.Max().x, screen.Max().x - 20 * Canvas::UnitSize);
    play.Seconds(0.5);
    // The second toast replaces the first and brings its own duration of 0.3. It is still seen
    // after 0.5 seconds and gone after 0.9.
    ViewManager::ShowView<InfoToastView>(nullptr, {"Once more", Vector3(), 0.3f});
    play.Seconds(0.5);
    EXPECT_TRUE(isSeen());
    play.Seconds(0.4);
    EXPECT_FALSE(isSeen());

    // At the edge the frame is pushed in, and its arrow still points at the place.
    auto* skill = ViewManager::GetView<SkillInfoToastView>();
    ViewManager::ShowView<SkillInfoToastView>(nullptr, {Vector3(-3.2f, 0, 0), SkillData::Get(SkillData::SK_IcyRoad)});
    EXPECT_NE(skill->TMP_SkillDesc->GetText().find("220.0%"), std::string::npos);
    EXPECT_GT(skill->RTF_Frame->WorldRect().Min().x, screen.Min().x + 19 * Canvas::UnitSize);
    EXPECT_NEAR(skill->IMG_BgArrow->GetObject()->Position().x, -3.2f, 1e-4f);
    play.Tap({360, 1200});
    EXPECT_FALSE(IsShown<SkillInfoToastView>());
    ExpectError("두번째 인자가 SkillData 가 아닙니다");
    ViewManager::ShowView<SkillInfoToastView>(nullptr, {Vector3(), "a text"});

    WorldManager::EnterStage(3);
    EXPECT_EQ(ViewManager::GetView<LocationNameToastView>()->TMP_LocationName->GetText(), "Block Ruins");
    auto* open = ViewManager::GetView<LocationOpenFXView>();
    auto* entered = ViewManager::GetView<LocationNameToastView>();
    // Starting with nullptr in the set makes a missing emblem fail like a repeated one, since
    // insert reports false for both.
    std::set<Sprite*> emblems{nullptr};
    for (int stage = 1; stage <= StageData::MaxStage(); ++stage) { // the way home has one, too
        open->Show(stage);
        entered->Show(stage);
        EXPECT_TRUE(emblems.insert(open->IMG_BossEmblem->GetSprite()).second) << stage;
        EXPECT_EQ(entered->IMG_BossEmblem->GetSprite(), open->IMG_BossEmblem->GetSprite()) << stage;
    }
    open->Show(2);
    EXPECT_EQ(open->TMP_StageName->GetText() + " " + open->TMP_LocationName->GetText(), "STAGE 2 Lantern Marsh");
    // The view is still there after 3.7 seconds and gone after 3.9, which pins its length to that
    // gap.
    play.Seconds(3.7);
    EXPECT_TRUE(IsShown<LocationOpenFXView>());
    play.Seconds(0.2);
    EXPECT_FALSE(IsShown<LocationOpenFXView>());
    ExpectError("StageData 가 존재하지 않아 연출을 재생하지 않습니다. stageIndex=99");
    ViewManager::GetView<LocationNameToastView>()->Show(99);
}

TEST(SharedViews, WarnWhileTheHeroIsNearlyDown) {
    Play play;
    play.UntilGameScene();
    // The limit of 40 out of 100 belongs to the warning, and 0 does not: whoever is down is not
    // warned any more.
    const std::pair<int64_t, bool> cases[]{{41, false}, {40, true}, {1, true}, {0, false}, {100, false}};
    for (auto [hp, isWarned] : cases) {
        Player::Instance()->OnChangedHp(hp, 100);
        EXPECT_EQ(IsShown<PlayerLowHPWarningView>(), isWarned) << hp;
    }
}

TEST(SharedViews, OptionsHoldTheSettings) {
    Play play;
    play.UntilGameScene();
    auto* view = ViewManager::GetView<OptionView>();
    int closed = 0;
    ViewManager::ShowView<OptionView>([&] { ++closed; });
    // Showing a window that is already open must not lose the first callback; a single close has
    // to run both.
    ViewManager::ShowView<OptionView>([&] { ++closed; });
    play.Tap("OptionView/Window/GO_Sound/SWT_Sound");
    EXPECT_FALSE(AccountManager::IsSoundOn());
    EXPECT_EQ(view->TMP_SoundOn->GetText(), "SOUND OFF");
    AccountManager::ToggleHaptic(); // from elsewhere
    EXPECT_EQ(view->TMP_HapticOn->GetText(), "HAPTIC OFF");
    EXPECT_TRUE(HapticUtil::IsMute());
    play.Tap("OptionView/Window/BTN_Close");
    EXPECT_EQ(closed, 2);
    EXPECT_FALSE(IsShown<OptionView>());
}

// Twice as much for a video; without one he still has the plain gift.
TEST(SharedViews, AVideoTakesNothingFromAGift) {
    struct Case {
        const char* what;
        void (*outside)(ServiceScript&);
        int64_t times; // the plain gift, in the end
        bool isOpen;   // and can be taken
    } cases[] = {{"watched", [](ServiceScript&) {}, 2, false},
                 {"left early", [](ServiceScript& s) { s.IsAdSkipped = true; }, 1, true},
                 {"refused", [](ServiceScript& s) { s.AdShow.Error = "no"; }, 1, true},
                 {"none there", [](ServiceScript& s) { s.AdLoad.IsNever = true; }, 1, true},
                 {"watched after all", [](ServiceScript& s) { s.AdShow.Delay = 14; }, 2, true}};
    int64_t plain = 0;
    for (auto& c : cases)
        Play::Before({}, [&](Play& play) {
            // The script has to be changed before the game starts up, because the ad may be loaded
            // long before the button is tapped.
            c.outside(Script());
            play.UntilGameScene();
            play.Seconds(3);
            plain = GiftChestData::GetDataByLevel(10)[0]->amount;
            int64_t before = UserCurrencyManager::Gold();
            ViewManager::ShowView<GiftChestView>(nullptr, {10});
            play.Seconds(1);
            play.Tap("GiftChestView/BTN_RV_GET");
            play.Seconds(12);
            EXPECT_EQ(IsShown<GiftChestView>(), c.isOpen) << c.what;
            if (c.isOpen) play.Tap("GiftChestView/BTN_Clame");
            play.Seconds(10);
            EXPECT_EQ(UserCurrencyManager::Gold() - before, plain * c.times) << c.what;
        });
}

TEST(SharedViews, GiftChestsGiveWhatTheyShow) {
    Play play;
    play.UntilGameScene();
    auto* view = ViewManager::GetView<GiftChestView>();
    auto rows = GiftChestData::GetDataByLevel(12);
    ASSERT_EQ(rows.size(), 2u);
    int64_t gold = UserCurrencyManager::Gold();
    bool isClosed = false;
    ViewManager::ShowView<GiftChestView>([&] { isClosed = true; }, {12});
    EXPECT_FALSE(view->GO_CanvasGrp_00->IsActiveInHierarchy()); // two gifts fill the last two places
    EXPECT_EQ(view->GO_CanvasGrp_02->GetComponentInChildren<Text>()->GetText(), "x2");
    // Calls the button directly, without a tap on the screen, while the view has only just been
    // shown. The click must be ignored until the chest has opened.
    view->BTN_Clame->GetObject()->GetComponent<Button>()->OnPointerClick({});
    EXPECT_FALSE(isClosed) << "taken before it had opened";
    play.Seconds(0.6);
    EXPECT_LT(view->GO_CanvasGrp_01->Position().x + 1, view->GO_CanvasGrp_02->Position().x) << "each on its own card";
    play.Tap("GiftChestView/Popup/RTF_Content/BTN_Clame");
    EXPECT_TRUE(isClosed);
    EXPECT_EQ(UserCurrencyManager::Gold(), gold + rows[0]->amount);

    isClosed = false;
    ViewManager::ShowView<GiftChestView>([&] { isClosed = true; }, {-5}); // a level without gifts
    // Without gifts there is nothing to show, so the view stays away and the close callback is not
    // called either.
    EXPECT_FALSE(IsShown<GiftChestView>());
    EXPECT_FALSE(isClosed);
}
