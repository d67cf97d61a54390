/*
 * Paints small sheets of widgets and judges the picture by the area its quads cover, where they
 * lie and the colour of the last one; the final test looks at the textures instead. Make turns
 * markup into a live copy on a canvas, and building a Painted runs the painter once over what is
 * there at that moment. Tests about fading run frames between two such measurements.
 */
#include "Engine/Canvas/CanvasPainter.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Time.h"
#include "Engine/Resources/Template.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

// The parsed sheet serves only as the pattern and is destroyed before the copy is returned; tests
// work on the copy.
SceneObject* Make(const std::string& text) {
    SceneObject* sheet = Template::Parse("<Object rect='stretch'><Canvas/>" + text + "</Object>", "Sheet.xml", "Sheet");
    SceneObject* copy = Copy(sheet);
    Destroy(sheet);
    return copy;
}

// What the painter covers, in square canvas units, and within which corners.
struct Painted {
    // Overlapping quads count each time, which shows whether something covered was painted as
    // well.
    float area = 0;
    Vector2 min{1e9f, 1e9f}, max{-1e9f, -1e9f};
    uint32_t color = 0; // of the last quad

    Painted() {
        static CanvasPainter painter;
        for (const auto& heap : painter.Paint())
            for (size_t i = 0; i < heap.vertices.size(); i += 4) {
                Vector2 p[4];
                for (size_t k = 0; k < 4; ++k) {
                    const Vector4& v = heap.vertices[i + k].position;
                    // Positions run from -1 to 1 across the screen; 360 and 640 are half of 720 x
                    // 1280, so the origin is the middle.
                    p[k] = {v.x * 360, v.y * 640};
                    min = {std::min(min.x, p[k].x), std::min(min.y, p[k].y)};
                    max = {std::max(max.x, p[k].x), std::max(max.y, p[k].y)};
                }
                // Half the sum of the cross products along the edges. Corners running clockwise
                // give a negative sum, which the -2 turns positive: (0,0), (0,1), (1,1), (1,0) sum
                // to -2 and make 1.
                for (size_t k = 0; k < 4; ++k) area += (p[k].x * p[(k + 1) % 4].y - p[(k + 1) % 4].x * p[k].y) / -2;
                color = heap.vertices[i].color;
            }
    }
};

} // namespace

TEST(CanvasPainting, FilledImagesShowTheirShare) {
    SceneObject* sheet = Make("<Image name='Bar' rect='C 80x40' type='Filled'/>");
    auto* bar = sheet->Find("Bar")->GetComponent<Image>();
    for (auto& [name, way] : InfoOfEnum<FillWay>().members)
        for (float share : {0.f, 0.25f, 0.5f, 0.75f, 1.f}) {
            bar->SetFillWay(FillWay(way));
            bar->SetFillAmount(share);
            EXPECT_NEAR(Painted().area, 80 * 40 * share, 0.5f) << name << " " << share;
        }
    bar->SetFillWay(FillWay::Right);
    bar->SetFillAmount(0.25f);
    // The bar spans -40 to 40; a quarter of its 80 units, kept at the right end, begins at 20.
    EXPECT_NEAR(Painted().min.x, 20, 0.01f);
    bar->SetFillWay(FillWay::Clockwise);
    EXPECT_NEAR(Painted().min.x, 0, 0.01f); // the upper right quarter
    EXPECT_NEAR(Painted().min.y, 0, 0.01f);
}

TEST(CanvasPainting, MasksGroupsAndActivityDecideWhatIsSeen) {
    SceneObject* sheet = Make(R"(<Object name="Hole" rect="C 100x100"><Mask padding="10 0 0 0"/><CanvasGroup alpha="0.5"/>
        <Image name="Big" rect="C 300x300" color="#FF8040"/></Object>)");
    EXPECT_NEAR(Painted().area, 90 * 100, 0.5f);
    // Alpha is the top byte and red the lowest, so FF8040 at half alpha reads 80 40 80 FF.
    EXPECT_EQ(Painted().color, 0x804080FFu);
    sheet->Find("Hole")->SetLocalEulerAngles({0, 0, 45});
    EXPECT_NEAR(Painted().area, 90 * 100, 0.5f); // a mask turns with its object
    // Big is 300 wide, so moved by 250 it begins at 100, beyond the hole's edge at 50.
    RectTransform::Of(sheet->FindAnywhere("Big"))->SetAnchoredPosition({250, 0});
    EXPECT_EQ(Painted().area, 0);
    RectTransform::Of(sheet->FindAnywhere("Big"))->SetAnchoredPosition({0, 0});
    sheet->Find("Hole")->GetComponent<CanvasGroup>()->SetAlpha(0);
    EXPECT_EQ(Painted().area, 0);
}

// A button that is pressed while its window still pops in.
TEST(CanvasPainting, ClipsThatShootBeyondFullOpacityLeaveThingsFull) {
    SceneObject* sheet = Make("<Object name='Window' rect='stretch'><CanvasGroup alpha='0.5'/><Image name='Bar' rect='C 80x40'/></Object>");
    RectTransform::Of(sheet->Find("Window"))->SetPose({.opacity = 1.2f});
    // Opacity is held to 1 before the group's alpha comes in: 1.2 times 0.5 would give 0x99.
    EXPECT_EQ(Painted().color >> 24, 0x80u);
}

TEST(CanvasPainting, NoDaylightComesInBetweenTwoWindows) {
    Time::UseFixedFrames(1 / 60.f);
    SceneObject* sheet = Make(R"(<Image name="First" rect="stretch" color="#000000"><Dim/></Image>
        <Image name="Second" active="false" rect="stretch" color="#000000"><Dim/></Image>)");
    // Zero frames means painting at once, before any fade has moved on. With nothing painted the
    // colour stays 0, which the last check expects.
    auto darkness = [](int frames) {
        while (frames--) RunFrame();
        return Painted().color >> 24;
    };
    EXPECT_LT(darkness(3), 255u);
    EXPECT_EQ(darkness(12), 255u);
    sheet->Find("First")->SetActive(false);
    uint32_t parting = darkness(2);
    EXPECT_GT(parting, 100u);
    EXPECT_LT(parting, 255u);
    sheet->Find("Second")->SetActive(true);
    // The opening window has the full dark in the same call, although the first one's dim was
    // already fading.
    EXPECT_EQ(darkness(0), 255u);
    sheet->Find("First")->SetActive(true); // the next comes before the last one goes
    sheet->Find("Second")->SetActive(false);
    EXPECT_EQ(darkness(0), 255u);
    darkness(2);
    sheet->Find("First")->SetActive(false);
    darkness(2);
    sheet->Find("First")->SetActive(true); // the same one again
    EXPECT_EQ(darkness(2), 255u);
    sheet->Find("First")->SetActive(false);
    EXPECT_EQ(darkness(8), 0u);
}

TEST(CanvasPainting, AClosedWindowFadesAsItWasSeenLast) {
    Time::UseFixedFrames(1 / 60.f);
    SceneObject* window = Make("<Object name='Window' rect='stretch'><Dim/><Image name='Bar' rect='C 80x40' color='#FF8040'/></Object>");
    for (int i = 0; i < 12; ++i) RunFrame();
    EXPECT_EQ(Painted().color, 0xFF4080FFu);
    window->Find("Window")->SetActive(false);
    window->FindAnywhere("Bar")->GetComponent<Image>()->SetColor(Color::Black); // made ready for the next time
    RunFrame();
    Painted painted;
    // The mask drops alpha, which is on its way down; what remains must be the orange from before,
    // not the new black.
    EXPECT_EQ(painted.color & 0xFFFFFF, 0x4080FFu);
    EXPECT_TRUE(painted.color >> 24 > 100 && painted.color >> 24 < 255) << (painted.color >> 24);
    for (int i = 0; i < 8; ++i) RunFrame();
    EXPECT_EQ(Painted().area, 0);
    for (bool isOn : {true, false}) window->Find("Window")->SetActive(isOn);
    EXPECT_EQ(Painted().area, 0) << "it was never open";
}

TEST(CanvasPainting, OnlyAnOpaqueSheetHidesWhatLiesBelow) {
    constexpr float screen = 720 * 1280, bar = 80 * 40;
    SceneObject* sheet = Make(R"(<Image name="Ground" rect="stretch" color="#17122B"/><Image name="Bar" rect="C 80x40"/>
        <Image name="Veil" rect="stretch" color="#FFFFFF80"/>)");
    // Ground and veil cover 921600 each and the bar 3200. Once the veil is opaque, its own quad is
    // the only one left.
    EXPECT_NEAR(Painted().area, 2 * screen + bar, 1);
    sheet->Find("Veil")->GetComponent<Image>()->SetColor(Color::White);
    EXPECT_NEAR(Painted().area, screen, 1);
}

TEST(CanvasPainting, PicturesThatAreGoneAreNotPainted) {
    SceneObject* sheet = Make("<RawImage name='Photo' rect='C 80x40'/><Text name='Title' rect='C 200x40' text='Photo'/>");
    Texture* photo = Texture::Create(8, 8);
    sheet->Find("Photo")->GetComponent<RawImage>()->SetTexture(photo);
    CanvasPainter painter;
    // Returned by value, so a list stays valid when the painter paints again.
    auto textures = [&] { return painter.Paint().front().textures; };
    ASSERT_EQ(textures().size(), 2u);
    EXPECT_EQ(textures().front(), photo);
    Texture* letters = textures().back();

    Destroy(photo);
    Resources::UnloadUnused(); // as between two scenes
    RunFrame();
    RunFrame();
    EXPECT_EQ(textures(), std::vector{letters}); // what a text shows is in use
    EXPECT_EQ(letters->Name(), "ui_text");
}
