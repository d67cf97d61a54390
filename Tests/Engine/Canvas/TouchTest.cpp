/*
 * Plays fingers, keys and typed text into the input layer and checks which widgets answer. Tap
 * spends one frame on the press and another on the lifting. Buttons and toggles report to the
 * Hearer at the root of the sheet, and a Holder writes down its own presses; both use one static
 * text that Take hands out and empties. Positions given to Input count from the bottom left, those
 * given to Tap from the top left, and on this screen one pixel is one canvas unit.
 */
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Time.h"
#include "Engine/Input/Input.h"
#include "Engine/Input/Thumb.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Resources/Template.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

// Writes down what reaches it.
class Hearer : public Component, public IClickEventable {
public:
    void OnButtonEvent(Button* button) override { heard += button->Name() + " "; }
    void OnToggleEvent(Toggle* toggle) override { heard += toggle->Name() + (toggle->IsOn() ? "=on " : "=off "); }
    static inline std::string heard;
};
COMPONENT(Hearer)

class Holder : public Component, public IPressable {
public:
    void OnPointerDown(const Pointer&) override { Hearer::heard += "down "; }
    void OnPointerUp(const Pointer&) override { Hearer::heard += "up "; }
    void OnPointerClick(const Pointer&) override { Hearer::heard += "click "; }
};
COMPONENT(Holder)

} // namespace

class CanvasTouches : public testing::Test {
protected:
    void SetUp() override { Time::UseFixedFrames(1 / 60.f); }

    // The root is a Hearer, so whichever button inside is pressed, the report reaches the same
    // place.
    static SceneObject* Make(const std::string& text) {
        SceneObject* sheet = Template::Parse("<Hearer rect='stretch'><Canvas/>" + text + "</Hearer>", "Sheet.xml", "Sheet");
        SceneObject* copy = Copy(sheet);
        Destroy(sheet);
        RunFrame();
        return copy;
    }
    static std::string Take() { return std::exchange(Hearer::heard, {}); }
    static std::string Tap(float x, float y) { // from the upper left
        Input::Down(1, {x, 1280 - y});
        RunFrame();
        Input::Up(1);
        RunFrame();
        return Take();
    }
};

TEST_F(CanvasTouches, ReachTheTopmostThingAndNothingBelow) {
    SceneObject* sheet = Make(R"(
        <Button name="Dim" rect="stretch"><Image/></Button>
        <Image name="Window" rect="C 400x400"/>
        <Button name="Low" rect="TL 0 0 100x100"><Image/><Text name="Label" rect="stretch" text="Low"/></Button>
        <Button name="High" rect="TL 50 0 100x100"><Image/></Button>
        <Object name="Group" rect="TL 0,-200 100x100"><CanvasGroup blocksTouches="false"/><Button name="Open" rect="stretch"><Image/></Button></Object>
        <Object name="Still" rect="TL 0,-400 100x100"><CanvasGroup isInteractable="false"/><Button name="Stiff" rect="stretch"><Image/></Button></Object>
        <Toggle name="Switch" rect="TL 0,-600 100x100"><Image/></Toggle>
        <Object name="Faint" rect="TL 200,-800 100x100"><CanvasGroup alpha="0.2"/><Button name="Unseen" rect="stretch"><Image/></Button></Object>
        <Object name="Hole" rect="TL 0,-800 50x100"><Mask/><Button name="Cut" rect="TL 0 0 100x100"><Image/></Button></Object>)");
    // Later siblings lie on top, so Dim, the first one, hears what nothing else takes. The plain
    // Window takes a touch without a word, and so does Stiff, whose group is not interactable.
    // Group and the faint Unseen let touches through, and Cut is missed at x 75, outside its mask
    // of 50.
    const struct {
        float x, y;
        const char* heard;
    } cases[] = {
        {25, 50, "Low "}, {75, 50, "High "},       {600, 50, "Dim "},        {360, 640, ""},    {50, 250, "Dim "}, // through the group
        {50, 450, ""},    {50, 650, "Switch=on "}, {50, 650, "Switch=off "}, {25, 850, "Cut "}, {75, 850, "Dim "}, {250, 850, "Dim "}};
    for (auto& c : cases) EXPECT_EQ(Tap(c.x, c.y), c.heard) << c.x << "," << c.y;

    sheet->Find("High")->GetComponent<Button>()->SetInteractable(false);
    EXPECT_EQ(Tap(75, 50), ""); // it still is in the way
    // A canvas without an order of its own follows the tree, so as first sibling High falls below
    // Low. Order 5 then puts it back on top, where it stops the touch though it can't be pressed.
    sheet->Find("High")->AddComponent<Canvas>();
    sheet->Find("High")->SetAsFirstSibling();
    EXPECT_EQ(Tap(75, 50), "Low ");
    sheet->Find("High")->GetComponent<Canvas>()->SetOwnOrder(true);
    sheet->Find("High")->GetComponent<Canvas>()->SetSortingOrder(5);
    EXPECT_EQ(Tap(75, 50), ""); // its own order counts, not its place in the tree
}

// A window opens and closes below a thumb that taps on. What costs something hears only who began with it, or has looked again.
TEST_F(CanvasTouches, ThatGoOnInOnePlaceMeanWhatTheFirstOneHit) {
    SceneObject* sheet = Make(R"(
        <Button name="Buy" rect="TL 0 0 100x100"><Priced/><Image/></Button>
        <Button name="Beside" rect="TL 100 0 100x100"><Image/></Button>
        <Button name="Done" rect="TL 0 0 90x90" active="false"><Image/></Button>
        <Holder name="Land" rect="TL 0,-200 720x400"><Image/></Holder>
        <Button name="Window" rect="TL 0 0 720x100" active="false"><Image/></Button>
        <Button name="Rest" rect="TL 0 0 720x100" active="false" isInteractable="false" isStill="true"><Image/></Button>
        <Button name="Yes" rect="TL 0,-700 100x100" active="false"><Answer/><Image/></Button>)");
    static int refusals;
    Button::OnRefuse().Add(+[](Button*) { ++refusals; });
    auto wait = [](double seconds) {
        for (double end = Time::InterfaceNow() + seconds; Time::InterfaceNow() < end;) RunFrame();
    };
    const struct {
        double pause;
        const char *over, *heard;
    } taps[] = {
        {1, "", "Buy "}, {0.1, "", "Buy "}, {0.1, "Rest", ""},        {0.1, "", "Buy "}, {0.1, "Window", "Window "}, {0.1, "", ""},
        {0.6, "", ""},   {1, "", "Buy "},   {1, "Window", "Window "}, {0.2, "", ""},     {0.2, "Window", "Window "}, {1, "", "Buy "}};
    // Buy is heard 0.1 s after Buy, and Rest in between does not break the run. Once Window has
    // been hit, Buy stays deaf after pauses of 0.1 and 0.6 s and hears again after 1 s. Window,
    // which has no price, is heard after pauses of 0.1, 0.2 and 1 s alike.
    for (auto& tap : taps) {
        // The cover changes before the pause, so the pause is also how long the new picture has
        // been there to see.
        for (const char* cover : {"Window", "Rest"}) sheet->Find(cover)->SetActive(tap.over == std::string(cover));
        wait(tap.pause);
        EXPECT_EQ(Tap(50, 50), tap.heard) << &tap - taps;
    }
    wait(1);
    // Done shows for 0.2 s without being tapped and is gone for 0.8 s when the tap comes, and
    // still Buy does not hear it: what lay there counts, not only what was hit.
    for (bool isThere : {true, false}) { // closed by itself under his thumb
        sheet->Find("Done")->SetActive(isThere);
        wait(isThere ? 0.2 : 0.8);
    }
    EXPECT_EQ(Tap(50, 50), "");
    // These are the sixth, seventh and tenth tap of the table and the one where Done had been. The
    // tap on Rest is not among them, as that button is marked isStill.
    EXPECT_EQ(refusals, 4); // whom it does not hear it tells

    EXPECT_EQ(Tap(102, 50), "Beside "); // a thumb that has missed it
    // The two taps lie 4 units apart across the edge at 100. Having hit Beside first does not make
    // Buy deaf.
    EXPECT_EQ(Tap(98, 50), "Buy ");
    for (bool isSteering : {true, false}) { // the window closes while he holds the joystick, or taps there
        wait(1);
        sheet->Find("Buy")->SetActive(false);
        sheet->Find("Land")->SetAsLastSibling();
        RectTransform::Of(sheet->Find("Land"))->SetAnchoredPosition({0, 0});
        Input::Down(1, {50, 1230});
        RunFrame();
        // The finger goes 130 units away and comes back, so both rounds end where they began and
        // differ only in the way between.
        if (isSteering) Input::Move(1, {50, 1100});
        RunFrame();
        Input::Move(1, {50, 1230});
        RunFrame();
        Input::Up(1);
        RunFrame();
        Take();
        RectTransform::Of(sheet->Find("Land"))->SetAnchoredPosition({0, -200});
        sheet->Find("Buy")->SetActive(true);
        // A tap on Land starts a run that Buy must not take over; steering is no tap and leaves
        // Buy free.
        EXPECT_EQ(Tap(50, 50), isSteering ? "Buy " : "");
    }

    sheet->Find("Yes")->SetActive(true);
    EXPECT_EQ(Tap(50, 750), ""); // nobody has read yet what it answers
    wait(0.5);
    EXPECT_EQ(Tap(50, 750), "Yes ");
    sheet->Find("Yes")->GetComponent<Button>()->SetInteractable(false);
    EXPECT_LT(sheet->Find("Yes")->GetComponent<Button>()->GetPose().light, 0.8f); // and who can't be pressed looks so
    // Cleared because the loop above went on refusing. Unlike Rest, this disabled button is not
    // marked isStill, so the tap on it does count.
    refusals = 0;
    EXPECT_EQ(Tap(50, 750), "");
    EXPECT_EQ(refusals, 1);
}

TEST_F(CanvasTouches, AreAlwaysLiftedAgain) {
    SceneObject* sheet = Make("<Holder name='A' rect='TL 0 0 100x100'><Image/></Holder>");
    EXPECT_EQ(Tap(50, 50), "down up click ");
    Input::Down(1, {50, 1230});
    RunFrame();
    Input::Move(1, {500, 500});
    RunFrame();
    Input::Up(1);
    RunFrame();
    EXPECT_EQ(Take(), "down up "); // let go elsewhere
    Input::Down(1, {50, 1230});
    // Press and move fall into one frame. The touch still shows the place of the press for that
    // frame, so the holder there gets its down.
    Input::Move(1, {500, 500});
    RunFrame(); // a slow one
    EXPECT_EQ(Touches::Find(1)->position, (Vector2{50, 1230}));
    Input::Up(1);
    RunFrame();
    EXPECT_EQ(Take(), "down up ");
    Input::Down(1, {50, 1230});
    RunFrame();
    Input::CancelAll();
    RunFrame();
    EXPECT_EQ(Take(), "down up ");
    Input::Down(1, {50, 1230});
    RunFrame();
    // The up is sent when the holder goes inactive, so the real lifting afterwards has nobody left
    // to tell.
    sheet->Find("A")->SetActive(false);
    RunFrame();
    EXPECT_EQ(Take(), "down up ");
    Input::Up(1);
    RunFrame();
    EXPECT_EQ(Take(), "");
}

TEST_F(CanvasTouches, PressButtonsThatStandInTheWorld) {
    SceneObject* eye = SceneObject::Create("Eye");
    eye->AddComponent<Camera>();
    eye->SetPosition({10, 20, -20});
    eye->LookAt({10, 0, 0});
    ASSERT_TRUE(Camera::Main());
    SceneObject* house = SceneObject::Create("House");
    house->SetPosition({12, 2, 3});
    // At scale 0.01 the sign is 2 by 1 in the world, and the button's middle lies 60 units, or
    // 0.6, to the right of the sign's centre.
    SceneObject* sign = Template::Parse(R"(<Hearer rect="C 200x100" scale="0.01"><Canvas space="World"/>
        <Button name="BTN_Upgrade" rect="R 0,0 80x80"><Image/></Button></Hearer>)",
                                        "Sign.xml", "Sign");
    SceneObject* copy = Copy(sign, house);
    Destroy(sign);
    copy->SetRotation(eye->Rotation());
    Vector2 pixel = RectTransform::Of(copy->Find("BTN_Upgrade"))->ScreenCenter();
    EXPECT_GT(pixel.x, 360);
    EXPECT_EQ(Tap(pixel.x, 1280 - pixel.y), "BTN_Upgrade ");
    EXPECT_EQ(Tap(pixel.x + 40, 1280 - pixel.y), "");
}

TEST_F(CanvasTouches, ScrollListsWithInertia) {
    SceneObject* sheet = Make(R"(
        <ScrollRect name="List" rect="TL 0 0 300x400" content="Content"><Image/><Mask/>
            <Object name="Content" rect="TS 0 0 0 fit"><ColumnLayout spacing="0 10"/>
                <Button name="Row" rect="TL 0 0 300x90"><Image/></Button></Object></ScrollRect>)");
    SceneObject* content = sheet->FindAnywhere("Content");
    for (int i = 0; i < 19; ++i) Copy(content->Find("Row"), content);
    auto* list = sheet->Find("List")->GetComponent<ScrollRect>();
    static int changes;
    changes = 0;
    list->OnValueChanged.Add(+[](Vector2) { ++changes; });
    EXPECT_EQ(list->VerticalPosition(), 1);
    list->SetVerticalPosition(0.5f);
    list->SetVerticalPosition(1);
    list->SetVerticalPosition(0.5f);
    // Twenty rows of 90 and 19 gaps of 10 make 1990. Less the view of 400 that leaves 1590 to
    // scroll, half of which is 795. Position 1 is the top.
    EXPECT_NEAR(RectTransform::Of(content)->AnchoredPosition().y, (1990 - 400) / 2, 0.01f);
    RunFrame();
    EXPECT_EQ(changes, 1); // once a frame, never from inside the call

    Input::Down(1, {100, 1000});
    RunFrame();
    for (int i = 1; i <= 6; ++i) {
        Input::Move(1, {100, 1000 + 30 * float(i)});
        RunFrame();
    }
    EXPECT_NEAR(RectTransform::Of(content)->AnchoredPosition().y, 795 + 180, 1); // as far as the finger
    Input::Up(1);
    RunFrame();
    EXPECT_EQ(Take(), ""); // a row below the finger was not tapped
    EXPECT_GT(list->Velocity().y, 300);
    for (int i = 0; i < 600; ++i) RunFrame();
    EXPECT_EQ(list->Velocity(), Vector2());
    float rest = RectTransform::Of(content)->AnchoredPosition().y;
    // It was let go at about 975, so it has glided on for more than 75 units.
    EXPECT_GT(rest, 1050);

    list->SetVerticalPosition(0.5f); // a finger so quick that one frame sees all of its way
    Input::Down(1, {100, 1000});
    RunFrame();
    Input::Move(1, {100, 1100});
    RunFrame();
    EXPECT_NEAR(RectTransform::Of(content)->AnchoredPosition().y, 795 + 100, 1);
    Input::Up(1);
    RunFrame();

    RectTransform::Of(content)->SetAnchoredPosition({0, -120}); // pulled beyond its top it comes back
    for (int i = 0; i < 60; ++i) RunFrame();
    EXPECT_NEAR(RectTransform::Of(content)->AnchoredPosition().y, 0, 0.1f);
}

TEST_F(CanvasTouches, DragTheListThatLiesInTheirWay) {
    SceneObject* sheet = Make(R"(
        <ScrollRect name="Page" rect="TL 0 0 300x400" content="Long"><Image/>
            <Object name="Long" rect="TS 0 0 0 900">
                <ScrollRect name="Row" rect="TL 0 0 300x100" isHorizontal="true" isVertical="false" content="Wide"><Image/>
                    <Object name="Wide" rect="TL 0 0 900x100"/></ScrollRect></Object></ScrollRect>)");
    auto drag = [](Vector2 to) {
        Vector2 from{150, 1230};
        Input::Down(1, from);
        RunFrame();
        Input::Move(1, Lerp(from, to, 0.3f)); // the list follows from here on
        RunFrame();
        Input::Move(1, to);
        RunFrame();
        Input::CancelAll();
        RunFrame();
    };
    auto *page = sheet->Find("Page")->GetComponent<ScrollRect>(), *row = sheet->FindAnywhere("Row")->GetComponent<ScrollRect>();
    // Nearly level, so the inner row takes it. Content of 900 in a view of 300 leaves 600 to
    // scroll, and 0.1 of that is 60 of the 100 units drawn.
    drag({50, 1235});
    EXPECT_GT(row->HorizontalPosition(), 0.1f);
    EXPECT_EQ(page->VerticalPosition(), 1);
    // Waits out the row's inertia, or it could still be moving when it is compared.
    for (int i = 0; i < 300; ++i) RunFrame();
    float before = row->HorizontalPosition();
    // Mostly upwards, so the page takes it although the finger starts on the row. The page has 500
    // to scroll, so 0.95 asks for 25 units; the end at 1279 is still on the screen.
    drag({155, 1279});
    EXPECT_EQ(row->HorizontalPosition(), before);
    EXPECT_LT(page->VerticalPosition(), 0.95f);
}

TEST_F(CanvasTouches, WorkTheControls) {
    SceneObject* sheet = Make(R"(
        <Slider name="Line" rect="TL 100 0 200x40" max="50" isWhole="true"><Image/></Slider>
        <InputField name="Field" rect="TL 0,-100 200x40" limit="4" label="Label" placeholder="Hint"><Image/>
            <Text name="Label" rect="stretch"/><Text name="Hint" rect="stretch" text="Name"/></InputField>)");
    auto* line = sheet->Find("Line")->GetComponent<Slider>();
    static float told;
    line->OnValueChanged.Add(+[](float value) { told = value; });
    // The slider spans x 100 to 300, so 200 is half of its 50. Drawn on to 900, far beyond its
    // end, it stops at 50.
    Tap(200, 20);
    EXPECT_EQ(line->Value(), 25);
    EXPECT_EQ(told, 25);
    Input::Down(1, {200, 1260});
    RunFrame();
    Input::Move(1, {900, 1260});
    RunFrame();
    EXPECT_EQ(told, 50);
    Input::Up(1);
    RunFrame();

    auto* field = sheet->Find("Field")->GetComponent<InputField>();
    Input::Type("x");
    RunFrame();
    EXPECT_EQ(field->GetText(), ""); // it does not listen yet
    Tap(50, 120);
    Input::Type("가나다라마");
    RunFrame();
    // The limit of 4 counts characters, not bytes, as each syllable takes three bytes in UTF-8.
    // Backspace below removes a whole one too.
    EXPECT_EQ(field->GetText(), "가나다라");
    Input::SetKey(Key::Backspace, true);
    RunFrame();
    EXPECT_EQ(field->GetText(), "가나다");
    Tap(600, 900);
    EXPECT_FALSE(field->IsFocused());
    EXPECT_EQ(sheet->FindAnywhere("Label")->GetComponent<Text>()->GetText(), "가나다");
    EXPECT_FALSE(sheet->FindAnywhere("Hint")->IsActive());
}
