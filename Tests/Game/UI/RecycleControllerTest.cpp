/*
 * Checks a scrolling list that keeps views only for the lines in sight and hands them new data as
 * it moves. The fixture builds the list from a small template, with square items of 100 in a
 * window of 500x250, and each test fills data, passes it to the list and scrolls by moving the
 * content. After a move one frame has to run before the list is asked again.
 */
#include "Game/UI/RecycleController.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Resources/Template.h"
#include <gtest/gtest.h>

using namespace Vantrel;

namespace {

class NumberItem : public BehaviourBase, public IRecycleItemView<int> {
public:
    using Needs = RectTransform;
    RectTransform* RectTfm() override { return RectTransform::Of(GetObject()); }
    float Width() const override { return 100; }
    float Height() const override { return 100; }
    void SetData(const int& data) override { number = data; }
    int number = -1;
};
COMPONENT(NumberItem)
class NumberList : public RecycleController<NumberItem, int> {};
COMPONENT(NumberList)

class RecyclingList : public testing::Test {
protected:
    NumberList& Make(const std::string& direction) {
        Time::UseFixedFrames(1 / 60.f);
        SceneObject* sheet =
            Template::Parse("<Canvas rect='stretch'><NumberList name='List' rect='C 500x250' scrollRect='.' itemOrigin='Item' "
                            "maxVisibleLineCount='4' scrollDirection='" +
                                direction + R"('><ScrollRect content="Content"/><Object name="Content" rect="TL 500x250"/>
            <NumberItem name="Item" rect="C 100x100" active="false"/></NumberList></Canvas>)",
                            "Sheet.xml", "Sheet");
        SceneObject* copy = Copy(sheet);
        // The parsed sheet only serves as the pattern, so it goes as soon as the copy exists and
        // just one list is left.
        Destroy(sheet);
        return *copy->GetComponentInChildren<NumberList>();
    }
    std::vector<int> data;
    std::string InView(NumberList& list) {
        std::string text;
        // Asks for every data index; those without a view give null and are skipped, so the text
        // lists only what is held at the moment.
        for (int i = 0; i < int(data.size()); ++i)
            if (auto* item = list.GetViewItem(i)) text += std::to_string(item->number) + " ";
        return text;
    }
};

} // namespace

TEST_F(RecyclingList, HasItemsForTheLinesInViewOnly) {
    NumberList& list = Make("Vertical");
    for (int i = 0; i < 10; ++i) data.push_back(i);
    list.Init(data);
    // Four items fit a line and the gap is 10, so ten items make three lines: 3 * 100 + 2 * 10 =
    // 320. Item 8 starts the third line, at -2 * 110 = -220.
    EXPECT_EQ(list.Content()->Size(), (Vector2{500, 320}));
    EXPECT_EQ(list.GetViewItem(8)->RectTfm()->AnchoredPosition(), (Vector2{-165, -220}));
    EXPECT_EQ(list.GetViewItem(9)->RectTfm()->AnchoredPosition(), (Vector2{-55, -220}));

    data.resize(100);
    for (int i = 0; i < 100; ++i) data[size_t(i)] = i * 10;
    list.SetDataList(data);
    EXPECT_EQ(InView(list), "0 10 20 30 40 50 60 70 80 90 100 110 120 130 140 150 ");
    list.Content()->SetAnchoredPosition({0, 225});
    RunFrame();
    // A line takes 110, so 225 has passed two whole lines, and 2 * 4 makes item 8 the first. Four
    // lines of four keep 16 views in use.
    EXPECT_EQ(list.FirstVisibleIndex(), 8);
    EXPECT_EQ(InView(list), "80 90 100 110 120 130 140 150 160 170 180 190 200 210 220 230 ");
    EXPECT_EQ(list.GetItemPosition(0), Vector3());
    EXPECT_EQ(list.GetObject()->GetComponentsInChildren<NumberItem>(false).size(), 16u); // the same ones all the time

    data.clear();
    list.SetDataList(data);
    EXPECT_EQ(list.Content()->Height(), 0);
    EXPECT_EQ(InView(list), "");
}

TEST_F(RecyclingList, ScrollsSidewaysInColumns) {
    NumberList& list = Make("Horizontal");
    for (int i = 0; i < 40; ++i) data.push_back(i);
    list.Init(data);
    // Forty items in columns of four make ten columns: 10 * 100 + 9 * 10 = 1090. Moving by 330
    // passes three of them, which makes item 12 the first.
    EXPECT_EQ(list.Content()->Width(), 1090);
    EXPECT_EQ(list.GetViewItem(5)->RectTfm()->AnchoredPosition(), (Vector2{110, 55}));
    list.Content()->SetAnchoredPosition({-330, 0});
    RunFrame();
    EXPECT_EQ(list.FirstVisibleIndex(), 12);
}
