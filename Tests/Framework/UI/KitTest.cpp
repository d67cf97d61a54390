/*
 * Drives the interface parts with simulated touches and a fixed frame time, and checks what they
 * show at chosen moments. Widgets are built from small templates through Make, fed through Input
 * or their own methods, and moved on by Wait. Because every frame lasts 1/60 of a second, values
 * in the middle of an animation can be checked with a tolerance of about one frame. The last part
 * adds a small currency counter to follow a gain from its event to the number on the screen.
 */
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Input/Input.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Resources/Template.h"
#include "Framework/UI/Currency/CurrencyHUD.h"
#include "Framework/UI/Util/SafeAreaFitter.h"
#include "Framework/UI/v1/FastButton.h"
#include "Framework/UI/v1/SnapScrollView.h"
#include "Framework/Util/SimpleLoading/SimpleLoading.h"
#include "Framework/Util/SimpleTM/SimpleToastMessage.h"
#include "Game/ProgressView/ProgressView.h"
#include "Game/UI/FadeOutView.h"
#include <gtest/gtest.h>

using namespace Engine;
using namespace Quorvel;

namespace {

// The fixture sets the fixed frame time and supplies the helpers. Tests share one scene and one
// clock, so times are measured from the moment a test begins to wait.
class Kit : public testing::Test {
protected:
    void SetUp() override {
        Time::UseFixedFrames(1 / 60.f);
        RunFrame();
    }
    static void Wait(double seconds) {
        // Runs whole frames until the time has passed. The small allowance keeps a rounding error
        // from adding one more frame.
        for (double end = Time::Now() + seconds - 1e-6; Time::Now() < end;) RunFrame();
    }
    static SceneObject* Make(const std::string& text) {
        // The template is only a pattern: the test works on a copy, and the pattern is destroyed
        // at once.
        SceneObject* sheet = Template::Parse("<Object rect='stretch'><Canvas/>" + text + "</Object>", "Sheet.xml", "Sheet");
        SceneObject* copy = Copy(sheet);
        Destroy(sheet);
        return copy;
    }
    static void Tap(Vector2 point) {
        // Points are given from the top of a screen 1280 high, while Input counts from the bottom,
        // so (50, 50) is pressed at y 1230. A frame between press and release lets the widgets see
        // both.
        Input::Down(1, {point.x, 1280 - point.y});
        RunFrame();
        Input::Up(1);
        RunFrame();
    }
};
constexpr float Frame = 1.01f / 60; // what a value over time may be off by, as a share of a second

} // namespace

TEST_F(Kit, ToastSlidesInStaysAndGoes) {
    int done = 0;
    // An empty message shows nothing and its callback never comes, which is why done is still 0
    // near the end.
    SimpleToastMessage::Show("", [&] { ++done; });
    // Adds 10 rather than 1, so a call from the replaced toast could not be mistaken for the last
    // one's.
    SimpleToastMessage::Show("Not Enough Gems", [&] { done += 10; });
    auto* item = Scene::FindComponent<SimpleToastMessageItemView>();
    ASSERT_TRUE(item);
    auto* rect = RectTransform::Of(item->GetObject());
    auto* group = item->GetComponent<CanvasGroup>();
    // Half visible after 0.125 seconds means a fade of 0.25. The tolerance is four times Frame,
    // since the alpha then changes by 4 in a second.
    Wait(0.125);
    EXPECT_NEAR(group->Alpha(), 0.5f, Frame * 4);
    Wait(0.125 + 1);
    EXPECT_EQ(rect->AnchoredPosition(), (Vector2{0, 50}));
    EXPECT_EQ(group->Alpha(), 1);
    SimpleToastMessage::Show("Product Restored", [&] { ++done; }); // takes the place of the first, whose callback never comes
    // The same item is used again and goes back to its start at once, before another frame runs.
    EXPECT_EQ(rect->AnchoredPosition(), Vector2());
    // The two checks enclose the end: nothing has been called after 2.45 seconds, and by 2.55 the
    // toast is gone and has called back.
    Wait(2.45);
    EXPECT_EQ(done, 0);
    Wait(0.1);
    EXPECT_EQ(done, 1);
    EXPECT_EQ(group->Alpha(), 0);
}

TEST_F(Kit, WaitingCoverCallsBackOnce) {
    // Each callback adds its own letter, so the string shows which ones came and in what order.
    std::string calls;
    auto call = [&](char name) { return [&calls, name] { calls += name; }; };
    // With no cover on the screen the callback comes at once; a caller waiting for the end of the
    // fade would otherwise hang.
    SimpleLoading::HideFullOfScreen(call('a')); // nothing to hide
    EXPECT_EQ(calls, "a");
    SimpleLoading::ShowPartsOfScreen();
    EXPECT_TRUE(SimpleLoading::IsVisiblePartsOfScreen());
    SimpleLoading::ShowFullOfScreen(call('b'));
    EXPECT_FALSE(SimpleLoading::IsVisiblePartsOfScreen());
    SimpleLoading::ShowPartsOfScreen(); // not under the cover
    EXPECT_FALSE(SimpleLoading::IsVisiblePartsOfScreen());
    auto* cover = Scene::Find("SimpleLoadingView/Cover");
    Wait(0.1);
    EXPECT_NEAR(cover->GetComponent<CanvasGroup>()->Alpha(), 0.4f, Frame * 4);
    // Hiding begins while the cover is still fading in, at an alpha of 0.4.
    SimpleLoading::HideFullOfScreen(call('c'));
    EXPECT_EQ(calls, "ab"); // the interrupted one hears of it at once
    Wait(0.125);
    // The way out starts from the current alpha and always takes 0.25 seconds: half of that brings
    // 0.4 to 0.2. At the speed of the way in it would already be gone.
    EXPECT_NEAR(cover->GetComponent<CanvasGroup>()->Alpha(), 0.2f, Frame * 4);
    Wait(0.15);
    EXPECT_EQ(calls, "abc");
    EXPECT_FALSE(cover->IsActive());
}

TEST_F(Kit, FadeClearsThePictureAndLetsTouchesThrough) {
    SceneObject* sheet = Make("<FadeOutView name='Fade' template='UI/Views/FadeOutView'/>");
    auto* fade = sheet->Find("Fade")->GetComponent<Vantrel::FadeOutView>();
    fade->Init();
    EXPECT_FALSE(fade->GetObject()->IsActive());
    bool isDone = false;
    // The picture starts fully black, catches touches while it clears, and lets them through once
    // it is done.
    fade->StartFadeIn(1, [&] { isDone = true; }, true);
    EXPECT_EQ(fade->IMG_BgBlack->Alpha(), 1);
    EXPECT_TRUE(Touches::Hit({300, 300}));
    Wait(0.5);
    EXPECT_NEAR(fade->IMG_BgBlack->Alpha(), 0.5f, Frame);
    // One frame runs at a scale of zero before the value is noted, and twenty more must not change
    // it.
    Time::SetTimeScale(0);
    RunFrame();
    float held = fade->IMG_BgBlack->Alpha();
    for (int i = 0; i < 20; ++i) RunFrame();
    EXPECT_EQ(fade->IMG_BgBlack->Alpha(), held); // the world's clock stands, and so does the fade
    Time::SetTimeScale(1);
    Wait(0.55);
    EXPECT_TRUE(isDone);
    EXPECT_FALSE(Touches::Hit({300, 300}));
    fade->StartFadeOut(0.2f, nullptr, false);
    Wait(0.3);
    EXPECT_EQ(fade->IMG_BgBlack->Alpha(), 1); // stays black
    EXPECT_FALSE(Touches::Hit({300, 300}));
}

TEST_F(Kit, TappedMenuButtonSwellsAndRests) {
    SceneObject* sheet = Make("<Button name='Menu' rect='TL 0 0 100x100' scale='2'><Image/><SimpleClickAnimation/></Button>");
    SceneObject* menu = sheet->Find("Menu");
    // The button's own scale is 2, and the swelling multiplies it: 2.4 is 1.2 times its rest size.
    Tap({50, 50});
    Wait(0.066);
    EXPECT_NEAR(menu->LocalScale().x, 2.4f, 0.01f);
    // Taps during the animation must not take the swollen size for the rest size, or the button
    // would grow with each one.
    for (int i = 0; i < 10; ++i) Tap({50, 50});
    Wait(0.26);
    EXPECT_EQ(menu->LocalScale().x, 2);
    Tap({50, 50});
    // Switching the object off in the middle of the animation must bring back the rest size, since
    // nothing would finish it afterwards.
    menu->SetActive(false);
    menu->SetActive(true);
    EXPECT_EQ(menu->LocalScale().x, 2);
}

TEST_F(Kit, FastButtonFiresOnPressTwiceASecond) {
    // Lets more than the half second between two clicks pass, so that the first press is free to
    // count.
    Wait(0.6);
    SceneObject* sheet = Make("<FastButton name='Home' rect='TL 0 0 100x100'><Image/></FastButton>");
    static int clicks;
    clicks = 0;
    auto* home = sheet->Find("Home")->GetComponent<FastButton>();
    home->OnClick.Add(+[](Button*) { ++clicks; });
    // There is no release yet when the click is checked: this button fires as the finger goes
    // down.
    Input::Down(1, {50, 1230});
    RunFrame();
    EXPECT_EQ(clicks, 1);
    Input::Up(1);
    // A second press after about 0.3 seconds is too early and is swallowed.
    Wait(0.3);
    Tap({50, 50});
    EXPECT_EQ(clicks, 1);
    Wait(0.3);
    // A press on the disabled button neither counts nor starts a new half second, as the tap right
    // after enabling it counts.
    home->SetInteractable(false);
    Tap({50, 50});
    EXPECT_EQ(clicks, 1);
    home->SetInteractable(true);
    Tap({50, 50});
    EXPECT_EQ(clicks, 2);
}

TEST_F(Kit, SafeAreaKeepsClearOfNotches) {
    Screen::SetSize(1080, 2220);
    // The two corners leave 100 pixels free at the bottom and 100 at the top of 2220. Inner lies
    // between them, the outer Top fills just the strip from 2120 to 2220, and Sides leaves the
    // height alone.
    Screen::SetSafeArea({0, 100}, {1080, 2120});
    SceneObject* sheet = Make(R"(<Object name="Inner" rect="stretch"><SafeAreaFitter/></Object>
        <Object name="Top" rect="stretch"><SafeAreaFitter type="Top" isOuter="true"/></Object>
        <Object name="Sides" rect="stretch"><SafeAreaFitter type="Horizontal"/></Object>)");
    auto anchors = [&](const char* name) {
        auto* rect = RectTransform::Of(sheet->Find(name));
        return std::pair(rect->AnchorMin().y, rect->AnchorMax().y);
    };
    EXPECT_EQ(anchors("Inner"), std::pair(100 / 2220.f, 2120 / 2220.f));
    EXPECT_EQ(anchors("Top"), std::pair(2120 / 2220.f, 1.f));
    EXPECT_EQ(anchors("Sides"), std::pair(0.f, 1.f));
    Screen::SetSize(720, 1280); // no notch; in the same frame
    RunFrame();
    EXPECT_EQ(anchors("Inner"), std::pair(0.f, 1.f));
}

TEST_F(Kit, GaugesShowTheirShare) {
    SceneObject* sheet = Make(R"(<ProgressView name="Gauge" template="UI/Parts/Gauge"/>
        <ProgressBar_Masked name="Masked" rect="C 200x40" pivot="0.5 0.5" RTF_Mask="Cut" RTF_Image="Picture" IMG_Image="Picture">
            <Object name="Cut" rect="C 10x10"><Mask/><Image name="Picture" rect="C 10x10"/></Object></ProgressBar_Masked>)");
    auto* gauge = sheet->Find("Gauge")->GetComponent<Halvet::ProgressView>();
    auto* fill = sheet->FindAnywhere("Bar")->GetComponent<Image>();
    gauge->SetProgress(0.25f);
    gauge->SetText("1/4");
    EXPECT_EQ(fill->FillAmount(), 0.25f);
    // More than a full share is held at 1.
    gauge->SetProgress(1.3f);
    EXPECT_EQ(fill->FillAmount(), 1);
    gauge->GetObject()->SetActive(false);
    gauge->SetProgress(0.5f);
    EXPECT_EQ(fill->FillAmount(), 1); // a hidden one is not redrawn
    // The hidden gauge has kept the value 0.5, and a forced refresh draws it.
    sheet->FindAnywhere("Bar")->GetComponent<Halvet::ProgressBarBase>()->ForceRefresh();
    EXPECT_EQ(fill->FillAmount(), 0.5f);

    auto* masked = sheet->Find("Masked")->GetComponent<Halvet::ProgressBar_Masked>();
    masked->SetPivot(Halvet::FillPivotType::Top);
    masked->SetProgress(0.4f);
    // With 0.4 from the top, the mask is 0.4 * 40 = 16 high, and the picture inside keeps its full
    // size. It is cut off, not squeezed.
    EXPECT_EQ(RectTransform::Of(sheet->FindAnywhere("Cut"))->Size(), (Vector2{200, 16}));
    EXPECT_EQ(RectTransform::Of(sheet->FindAnywhere("Picture"))->Size(), (Vector2{200, 40}));
}

TEST_F(Kit, SnappingListRestsOnWholeItems) {
    SceneObject* sheet = Make(R"(
        <SnapScrollView name="List" rect="TL 0 0 300x100" content="Row" isHorizontal="true" isVertical="false" HLG_Contents="Row" RTF_Item="Item">
            <Image/><Object name="Row" rect="L 0 0 fit 100"><RowLayout padding="100 0 100 0"/><Object name="Item" rect="C 100x100"/></Object>
        </SnapScrollView>)");
    auto* list = sheet->Find("List")->GetComponent<SnapScrollView>();
    list->Init();
    list->ResetItemNormals();
    // The padding of 100 on both sides and one item of 100 fill the view of 300 exactly, which
    // leaves no way to scroll. The count is one more than the number of items: 2 for one item, 6
    // for five.
    EXPECT_EQ(list->TotalItemCount(), 2); // one item that just fits: no division by nothing
    for (int i = 0; i < 4; ++i) Copy(sheet->FindAnywhere("Item"), sheet->FindAnywhere("Row"));
    list->ResetItemNormals();
    EXPECT_EQ(list->TotalItemCount(), 6);
    static std::string heard;
    heard.clear();
    list->OnChangeItemIndexEvent.Add(+[](int index) { heard += std::to_string(index) + " "; });
    list->OnEndedScrollEvent.Add(+[] { heard += "end "; });

    // The finger moves 140 to the left. Five items make a row of 700 in a view of 300, so the way
    // to scroll is 400 and one item is a quarter of it. The nearest whole item is index 1, at
    // 0.25.
    Input::Down(1, {200, 1230});
    RunFrame();
    Input::Move(1, {180, 1230});
    RunFrame();
    Input::Move(1, {60, 1230});
    RunFrame();
    for (int i = 0; i < 30; ++i) RunFrame(); // held still: let go without speed
    Input::Up(1);
    Wait(0.5);
    EXPECT_EQ(heard, "1 end ");
    EXPECT_NEAR(list->HorizontalPosition(), 0.25f, 1e-4f);
    // Glides to item 3 at 0.75. This raises the index event but not the end event, which here
    // follows only the drag.
    list->GoItemPos(3, false);
    Wait(0.5);
    EXPECT_NEAR(list->HorizontalPosition(), 0.75f, 1e-4f);
    list->GoItemPos(0, true);
    // Index 6 lies behind the last item and is ignored, so no further index is heard and the list
    // stays at 0.
    list->GoItemPos(6, true);
    Wait(0.5);
    EXPECT_EQ(heard, "1 end 3 0 ");
    EXPECT_EQ(list->HorizontalPosition(), 0);
}

// ---- Counters

namespace {
Event<int64_t> OnChangePurse;
int64_t purse = 0;

// A counter with the least a real one needs. It takes its amount from purse, hears of changes
// through OnChangePurse, and notes in shown what the base class wants displayed. The base class
// decides when that happens.
class PurseHUD : public CurrencyHUDBase_Long {
public:
    void _OnDestroy() override {}
    void _Start() override {}
    void _OnAbsorbParticle() override { ++arrived; }
    void PlayHaptic() override {}
    void RegistEvent(Callback callback) override { OnChangePurse.Add(this, callback); }
    void UnregistEvent(Callback callback) override { OnChangePurse.Remove(this, callback); }
    void _ApplyValue_ForUI(int64_t shown) override { this->shown = shown; }
    int64_t GetCurrencyValue_FromUserData() override { return purse; }
    int64_t shown = 0;
    // Shared by all counters, so the test sets it back to 0 before it begins.
    static inline int arrived;
};
COMPONENT(PurseHUD)

void SetPurse(int64_t amount) { OnChangePurse(purse = amount); }
} // namespace

TEST_F(Kit, GainsFlyIntoTheFocusedCounter) {
    purse = 100;
    PurseHUD::arrived = 0;
    SceneObject* icon = Template::Parse(
        R"(<CurrencyParticle rect="C 40x40" rectTransform="Icon" icon="Icon" group="Icon"><Image/><CanvasGroup/></CurrencyParticle>)",
        "Icon.xml", "Icon");
    // Only Shop has an effector, and it is the counter in focus; Lobby just follows the amount.
    SceneObject* sheet = Make(R"(
        <PurseHUD name="Lobby" rect="TL 0 0 100x40"/>
        <PurseHUD name="Shop" rect="TR 0 0 100x40" fx="Fx" icon="Coin" valueTMP="Value"><Image name="Coin" rect="L 0 0 40x40"/><Text name="Value"/>
            <CurrencyEffector name="Fx" rect="C 0 0" spread_CenterPoint="From" absorb_CenterPoint="Coin" particleOrigin="Particle"/>
            <CurrencyParticle name="Particle" rect="C 40x40" rectTransform="Particle" icon="Particle" group="Particle"><Image/><CanvasGroup/></CurrencyParticle>
        </PurseHUD><Object name="From" rect="C 0 0"/>)");
    Destroy(icon);
    auto* lobby = sheet->Find("Lobby")->GetComponent<PurseHUD>();
    auto* shop = sheet->Find("Shop")->GetComponent<PurseHUD>();
    Text* value = sheet->FindAnywhere("Value")->GetComponent<Text>();
    EXPECT_EQ(value->GetText(), "100");

    SetPurse(200);
    EXPECT_EQ(lobby->shown, 200); // not in focus
    EXPECT_EQ(shop->shown, 100);
    // The new amount waits for the particles: nothing moves while they spread, and after 1.25
    // seconds all 30 have arrived and the number is complete.
    Wait(0.45);
    EXPECT_EQ(shop->shown, 100); // still, while they spread
    Wait(0.8);
    EXPECT_EQ(value->GetText(), "200");
    EXPECT_EQ(PurseHUD::arrived, 30);

    SetPurse(250);
    Wait(0.9);
    int64_t before = shop->shown;
    // A loss is taken off the number on show at once, while the gain still under way goes on
    // counting. So the number drops by 20 now and ends at 230.
    SetPurse(230); // spent while it counts up
    EXPECT_NEAR(double(shop->shown), double(before - 20), 1);
    Wait(1);
    EXPECT_EQ(shop->shown, 230);

    // The second gain must not replace the first: 10 and 20 together have to bring 230 to 260.
    SetPurse(240);
    SetPurse(260); // two changes in one frame
    Wait(1.3);
    EXPECT_EQ(lobby->shown, 260);
    EXPECT_EQ(shop->shown, 260);

    // The amount changes without an event, so only switching the counter off and on can make it
    // read the purse again. A float would round this number to 1000000000, so the last digit shows
    // that it stays an integer.
    purse = 999999999;
    shop->GetObject()->SetActive(false);
    shop->GetObject()->SetActive(true);
    EXPECT_EQ(value->GetText(), "999999999"); // to the last digit, at once
}
