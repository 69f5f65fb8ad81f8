/*
 * Checks a scrolling list that makes rows only for what is in view, however long the list is. A
 * callback fills a row when its index comes into view, and the tests read the first and last index
 * after moving the list by offset or by row.
 */
#include <climits>

#include "game/ui/simple_loop_scroll_view.h"
#include "tests/ui/ui_test.h"

namespace {

TEST_F(UiTest, ALongListMakesOnlyTheRowsInView) {
    auto row = Template::parse("Row", R"(<Node size="400 50"/>)");
    Object& node = Template::parse("List", R"(
        <Node class="SimpleLoopScrollView" size="400 200"><Node name="content" size="400 0" pivot="0.5 1"/></Node>)")
                       ->instantiate(&ui().Layer(UILayer::Panel));
    auto& list = *node.get<SimpleLoopScrollView>();
    std::vector<int> shown;
    list.Init(row.get(), 1000, [&](SimpleLoopScrollItem& item) { shown.push_back(item.Index); });
    EXPECT_EQ(list.GetCurrMinIndex(), 0);
    // Four rows of 50 fill the height of 200; row 4 begins right at the lower edge and is counted
    // too.
    EXPECT_EQ(list.GetCurrMaxIndex(), 4);

    shown.clear();
    list.scrollTo({0, 60});
    play(0.05);
    // The view now spans 60 to 260. Row 5 begins at 250 and is the only new one, so no other row
    // is filled again.
    EXPECT_EQ(shown, std::vector<int>{5});
    list.ScrollTo(500);
    EXPECT_EQ(list.GetCurrMinIndex(), 500);
    // A row beyond the end is allowed and leads to the last one.
    list.ScrollTo(5000);
    EXPECT_EQ(list.GetCurrMaxIndex(), 999);
    EXPECT_LE(node.find("content")->children().size(), 6u);

    list.SetItemCount(2);
    EXPECT_EQ(list.GetCurrMaxIndex(), 1);
    list.SetItemCount(0);
    // With no rows the smallest index lies above the largest, so a loop from one to the other does
    // nothing.
    EXPECT_EQ(list.GetCurrMinIndex(), INT_MAX);
    EXPECT_EQ(list.GetCurrMaxIndex(), -1);
}

TEST_F(UiTest, RowsOfTwoHeightsRunEitherWayAfterThePadding) {
    auto row = Template::parse("Row", R"(<Node size="200 200"/>)");
    for (const std::string way : {"", R"(horizontal="true" vertical="false")"}) {
        Object& node = Template::parse(
                           "List", R"(<Node class="SimpleLoopScrollView" size="200 200" paddingTop="30" )" +
                                       way + R"(><Node name="content" size="200 200" pivot="0.5 1"/></Node>)")
                           ->instantiate(&ui().Layer(UILayer::Panel));
        auto& list = *node.get<SimpleLoopScrollView>();
        list.heightOf = [](int index) { return index % 2 ? 100.0f : 40.0f; };
        list.Init(row.get(), 10, {});
        // After the padding the rows begin at 30, 70, 170 and 210, so a view of 200 ends within
        // row 2.
        EXPECT_EQ(list.GetCurrMaxIndex(), 2) << way;
        list.ScrollTo(4);
        // The index picks the axis: y when way is empty, otherwise x. Four rows take 2 * 140, so
        // row 4 begins at 310; the view then ends at 510, within row 7, which begins at 490.
        EXPECT_FLOAT_EQ(list.offset()[way.empty()], 30 + 2 * 140) << way;
        EXPECT_EQ(list.GetCurrMinIndex(), 4) << way;
        EXPECT_EQ(list.GetCurrMaxIndex(), 7) << way;
    }
}

}  // namespace
