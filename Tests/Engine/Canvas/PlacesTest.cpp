/*
 * Checks where markup puts widgets and how big they get. Make builds a sheet on a canvas and hands
 * out its RectTransform, Find fetches a widget below it by name, and Places writes the edges and
 * sizes of the active children as text to compare with. Tests change the tree between two readings
 * and run no frame, so a layout has to be up to date by the next reading.
 */
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Frame.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Resources/Template.h"
#include <gtest/gtest.h>

using namespace Engine;

// Where widgets lie, read at once, without a frame in between.
class CanvasPlaces : public testing::Test {
protected:
    static RectTransform* Make(const std::string& text) { // on a canvas of 720 x 1280
        SceneObject* sheet = Template::Parse("<Object rect='stretch'><Canvas/>" + text + "</Object>", "Sheet.xml", "Sheet");
        SceneObject* copy = Copy(sheet);
        Destroy(sheet);
        return RectTransform::Of(copy);
    }
    static RectTransform* Find(RectTransform* from, const char* name) { return RectTransform::Of(from->GetObject()->FindAnywhere(name)); }
    static std::string Places(RectTransform* parent) { // left and top edge and size of each child, from the parent's upper left corner
        std::string text;
        for (SceneObject* child : parent->GetObject()->Children()) {
            RectTransform* rect = RectTransform::Of(child);
            if (!child->IsActive()) continue;
            // A rect is measured from its object's own pivot, and y grows upwards while the text
            // counts down from the top. With middle pivots, 560x360 on 720x1280 gives -280 + 360 =
            // 80 and 640 - 180 = 460. Rotation and scale are left out.
            Rect own = rect->GetRect(), room = parent->GetRect();
            Vector3 at = rect->GetLocalPosition();
            char line[80];
            snprintf(line, sizeof line, "%g,%g %gx%g; ", at.x + own.x - room.x, room.y + room.height - at.y - own.y - own.height, own.width,
                     own.height);
            text += line;
        }
        return text;
    }
};

TEST_F(CanvasPlaces, FollowTheirTemplates) {
    // Offsets point right and up: bottom 130 70 220 92 lies at 360 + 130 - 110 = 380 and 1280 - 70
    // - 92 = 1118. Stretched forms give margins instead, so S 12,70,12,14 leaves 696x1196.
    const struct {
        const char *rect, *place;
    } cases[] = {
        {"center 560 360", "80,460 560x360; "},
        {"C 0,-30 620x700", "50,320 620x700; "},
        {"top 0 -48 480 64", "120,48 480x64; "},
        {"TR -10,-30 88x88", "622,30 88x88; "},
        {"bottom 130 70 220 92", "380,1118 220x92; "},
        {"stretch", "0,0 720x1280; "},
        {"S 12,70,12,14", "12,70 696x1196; "},
        {"TS 12,12 y-76 h74", "12,76 696x74; "},
        {"BS 24,24 y22 h452", "24,806 672x452; "},
        {"MS 10,20 5 40", "345,10 40x1250; "},
        {"LS 10,20 5 40", "5,10 40x1250; "},
        {"BL 14 22 168 96' pivot='.5 .5", "14,1162 168x96; "}, // another pivot moves nothing
    };
    // The last case closes the rect attribute itself and opens pivot, which the quote added here
    // closes.
    for (auto& [rect, place] : cases) EXPECT_EQ(Places(Make("<Image name='A' rect='" + std::string(rect) + "'/>")), place) << rect;
}

TEST_F(CanvasPlaces, FitEveryScreen) {
    RectTransform* sheet = Make("<Image name='A' rect='B 0,0 720x100'/>");
    const struct {
        int width, height;
        Vector2 size;
    } screens[] = {{1080, 1920, {720, 1280}}, {1080, 2400, {720, 1600}}, {1536, 2048, {960, 1280}}, {360, 640, {720, 1280}}};
    // The larger of 720 / width and 1280 / height sets the units per pixel, so these canvases get
    // at least 720x1280. For 1536x2048 that is 0.625, which gives 960x1280.
    for (auto& screen : screens) {
        Screen::SetSize(screen.width, screen.height);
        EXPECT_EQ(sheet->Size(), screen.size) << screen.width;
        EXPECT_NEAR(Find(sheet, "A")->ScreenCenter().x, float(screen.width) / 2, 0.01f);
        EXPECT_NEAR(Find(sheet, "A")->ScreenCenter().y, 50 * float(screen.width) / screen.size.x, 0.01f);
    }
    // The screen size outlives the test, and the other tests here count on 720x1280.
    Screen::SetSize(720, 1280);
}

TEST_F(CanvasPlaces, LayoutsAreRightInTheSameCall) {
    RectTransform* sheet = Make(R"(
        <Object name="Column" rect="TL 0 0 300 fit"><ColumnLayout padding="10 20 10 20" spacing="0 5"/>
            <Image name="A" rect="C 100 40"/>
            <Object name="Row" rect="C fit fit"><RowLayout spacing="4 0" align="Center"/>
                <Image name="B" rect="C 50 30"/><Image name="C" rect="C 20 10"/></Object>
            <Image name="Wide" rect="TS 0 0 0 8"/>
        </Object>
        <Object name="Grid" rect="TL 0 0 250 fit"><GridLayout cellSize="70 50" spacing="10 5"/>
            <Image name="G" rect="C 70 50"/></Object>)");
    RectTransform *column = Find(sheet, "Column"), *row = Find(sheet, "Row"), *grid = Find(sheet, "Grid");
    // Row is 50 + 4 + 20 wide and starts at 20 + 40 + 5 = 65. Wide stretches over the full 300
    // despite the padding, and its lower edge at 108 plus 20 of padding makes the height of 128.
    EXPECT_EQ(Places(column), "10,20 100x40; 10,65 74x30; 0,100 300x8; ");
    EXPECT_EQ(Places(row), "0,0 50x30; 54,10 20x10; ");
    EXPECT_EQ(column->Height(), 128);

    Find(sheet, "B")->GetObject()->SetActive(false); // who is hidden takes no room
    EXPECT_EQ(Places(column), "10,20 100x40; 10,65 20x10; 0,80 300x8; ");
    column->GetObject()->SetActive(false); // a hidden view lies where it will be shown
    Destroy(Find(sheet, "A")->GetObject());
    EXPECT_EQ(Places(column), "10,20 20x10; 0,35 300x8; ");
    Find(sheet, "C")->GetObject()->AddComponent<LayoutElement>()->SetPreferredWidth(60);
    // The preferred 60 wins over C's own 20, and the row grows with it even while its column is
    // hidden.
    EXPECT_EQ(row->Width(), 60);

    for (int i = 0; i < 4; ++i) Copy(Find(sheet, "G"), grid->GetObject());
    // Three cells of 70 with gaps of 10 take 230 of the 250; a fourth would need 310. Two lines of
    // 50 and a gap of 5 make the height of 105.
    EXPECT_EQ(Places(grid), "0,0 70x50; 80,0 70x50; 160,0 70x50; 0,55 70x50; 80,55 70x50; ");
    EXPECT_EQ(grid->Height(), 105);
    RectTransform* first = Find(sheet, "G");
    first->GetObject()->SetAsLastSibling();
    // The local position is that of the pivot in the middle of the cell, hence half of 70 on top.
    EXPECT_EQ(first->GetLocalPosition().x, 80 + 35); // at the end of the second line now
}

TEST_F(CanvasPlaces, TextsTakeTheRoomTheyNeed) {
    RectTransform* sheet = Make(R"(
        <Text name="Line" rect="TL 0 0 fit fit" style="t20" text="Freezes the path"/>
        <Text name="Narrow" rect="TL 0 0 100 fit" style="t20" text="Freezes the path for &lt;size=40&gt;5&lt;/size&gt;"/>
        <Text name="Word" rect="TL 0 0 30 fit" style="t20" text="Incomprehensible"/>
        <Text name="Tags" rect="TL 0 0 fit fit" style="t20" text="&lt;color=#FF0000&gt;Freezes&lt;/color&gt; the path"/>
        <Text name="Korean" rect="TL 0 0 fit fit" style="d20" text="한글"/>)");
    auto size = [&](const char* name) { return Find(sheet, name)->Size(); };
    EXPECT_EQ(size("Line").y, 26);
    EXPECT_GT(size("Line").x, 100);
    // A line is as high as its largest letters ask for: 26 at size 20 and 52 at size 40.
    EXPECT_EQ(size("Narrow"), (Vector2{100, 104})); // two small lines and a large one
    EXPECT_GT(size("Word").y, 100);                 // broken where it must be
    EXPECT_EQ(size("Tags"), size("Line"));          // colours take no room
    Text* line = Find(sheet, "Line")->GetObject()->GetComponent<Text>();
    float before = size("Line").x;
    line->SetText("Freezes the path\nfor ever");
    EXPECT_EQ(size("Line"), (Vector2{before, 52}));
    EXPECT_GT(size("Korean").x, 20);
}
