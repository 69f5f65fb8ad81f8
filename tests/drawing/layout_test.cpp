/*
 * Checks how layout groups place and size their children, and how scroll views follow a finger.
 * The layout tests fill a group with boxes, call rebuild() or let a frame pass, and compare
 * positions counted from the middle of the group. The list tests send pointer samples through
 * Input, one per frame, and read how far the content has moved. The expected numbers follow from
 * sizes, spacing and padding, so changing one of these shifts the results after it.
 */
#include "engine/platform/input.h"
#include "tests/drawing/drawing_test.h"

namespace {

class Layouts : public DrawingTest {
protected:
    Object& group(std::string flow, Vec2 size) {
        Object& object = box({0, 0}, size);
        object.add<LayoutGroup>().flow = std::move(flow);
        return object;
    }
    static std::vector<Vec2> places(const Object& group) {
        std::vector<Vec2> all;
        for (Object* child : group.children()) all.emplace_back(child->position());
        return all;
    }
};

TEST_F(Layouts, PlaceWhatIsShownInARow) {
    Object& row = group("row", {400, 100});
    row.get<LayoutGroup>()->spacing = Vec2(10, 0);
    for (float width : {40, 60, 80}) box({0, 0}, {width, 20}, &row);
    row.children()[1]->setActive(false);
    row.children()[2]->setScale(3);  // keeps its cell
    box({0, 0}, {500, 20}, &row).destroy();
    row.get<LayoutGroup>()->rebuild();
    // The hidden and the destroyed child take no room, and the scaled one counts with its plain
    // width. The line is 40 + 10 + 80 = 130 long and starts at -65, so the centres are -65 + 20 =
    // -45 and 65 - 40 = 25.
    EXPECT_EQ(row.children()[0]->position().x, -45);
    EXPECT_EQ(row.children()[2]->position().x, 25);

    row.children()[1]->setActive(true);
    App::step(0.02);  // by itself at the end of a frame
    // With the middle child back the line is 40 + 60 + 80 + 2 * 10 = 200 long, so the first centre
    // is -100 + 20.
    EXPECT_EQ(row.children()[0]->position().x, -80);
}

TEST_F(Layouts, FillAGridFromTheCornerOfItsAlignment) {
    Object& grid = group("grid", {250, 200});
    auto& layout = *grid.get<LayoutGroup>();
    layout.cell = Vec2(100, 50);
    layout.spacing = Vec2(10, 10);
    layout.align = "top left";
    layout.padding = Vec2(5, 5);
    for (int i = 0; i < 3; i++) box({0, 0}, {10, 10}, &grid);
    layout.rebuild();
    // Padding leaves 240 in width, enough for two cells (210) but not for three (320). The first
    // centre is -125 + 5 + 50 = -70 and 100 - 5 - 25 = 70; the third child starts a new row 60
    // lower.
    EXPECT_EQ(places(grid), (std::vector<Vec2>{{-70, 70}, {40, 70}, {-70, 10}}));
    layout.columns = 3;
    layout.rebuild();
    // A fixed number of columns wins over the width: the third cell stays in the first row, though
    // its centre at 150 is beyond the group's edge at 125.
    EXPECT_EQ(places(grid)[2], Vec2(150, 70));
}

TEST_F(Layouts, HugWhatTheyHoldFromTheInsideOut) {
    Object& outer = group("column", {10, 10});
    outer.get<LayoutGroup>()->hug = true;
    Object& inner = Object::create("inner", &outer);
    auto& row = inner.add<LayoutGroup>();
    row.hug = true;
    row.padding = Vec2(5, 0);
    auto& text = Object::create("text", &inner).add<Text>();
    text.setText("12,345");
    box({0, 0}, {30, 50}, &inner);
    App::step(0.02);
    // The box's 30 and a padding of 5 on both sides make the 40. The outer group can match this
    // size within the same frame if the inner one is measured first.
    EXPECT_NEAR(inner.size().x, text.preferredSize().x + 40, 0.01);
    EXPECT_EQ(outer.size(), Vec2(inner.size().x, 50));
}

class Lists : public DrawingTest {
protected:
    Lists() : view(box({0, 0}, {200, 200}).add<ScrollView>()) {
        Object& content = Object::create("content", &view.object());
        // Hung by its top edge, the content starts at offset 0, and the offset grows as it moves
        // up, to 500 - 200 = 300 at the end.
        content.setLayout(
            {.anchorMin = {0.5f, 1}, .anchorMax = {0.5f, 1}, .pivot = {0.5f, 1}, .size = {200, 500}});
        view.content = content;
    }
    float y() const { return view.content->layout().offset.y; }
    void finger(float at, bool down) {
        Input::injectPointer({320, 320 + at}, down);
        App::step(1.0 / 60);
    }
    ScrollView& view;
};

TEST_F(Lists, FollowTheFingerAndRollOn) {
    int scrolled = 0;
    view.onScroll.listen(view, [&] { scrolled++; });
    finger(-50, true);
    for (float at = -40; at <= 50; at += 10) finger(at, true);
    EXPECT_NEAR(y(), 90, 0.1);  // it began to move with the second step
    finger(50, false);
    play(0.2);
    float rolled = y();
    EXPECT_GT(rolled, 130);
    view.stop();
    play(1);
    EXPECT_EQ(y(), rolled);
    EXPECT_GT(scrolled, 10);
}

TEST_F(Lists, GiveWayBeyondTheirEndsAndComeBack) {
    finger(50, true);
    for (float at = 40; at >= -90; at -= 10) finger(at, true);
    EXPECT_LT(y(), -40);
    EXPECT_GT(y(), -140);
    finger(-90, false);
    play(2);
    EXPECT_EQ(y(), 0);

    view.scrollTo({0, 1000});
    EXPECT_EQ(y(), 300);
    EXPECT_EQ(view.offset(), Vec2(0, 300));
    view.content->setSize({200, 100});  // all of it fits
    view.scrollTo({0, 50});
    EXPECT_EQ(y(), 0);
    EXPECT_EQ(view.maxOffset(), Vec2(0));
}

TEST_F(Lists, LeaveTheOtherDirectionToTheOneAround) {
    Object& inner = Object::create("inner", view.content.get());
    inner.setSize({200, 100});
    inner.setPosition({0, -100, 0});
    auto& row = inner.add<ScrollView>();
    row.horizontal = true;
    row.vertical = false;
    Object& wide = Object::create("wide", &inner);
    wide.setLayout({.size = {600, 100}});
    row.content = wide;
    finger(0, true);
    for (float at = 0; at <= 50; at += 10) finger(at, true);
    finger(50, false);
    EXPECT_GT(y(), 40);
    // The wide content has 600 - 200 = 400 units to move sideways, so an x of 0 means that the row
    // left the upward drag to the list around it.
    EXPECT_EQ(wide.position().x, 0);
}

TEST_F(Layouts, ShareTheRoomThatThePaddingLeaves) {
    Object& row = group("row", {400, 100});
    auto& layout = *row.get<LayoutGroup>();
    layout.expand = true;
    layout.paddingLeft = 100;
    layout.paddingTop = 20;
    for (float width : {40, 60}) box({0, 0}, {width, 20}, &row);
    layout.rebuild();
    // The room is 300 wide, and the 200 that the children leave are shared equally. The cells are
    // 140 and 160 wide from -100 on, with centres at -30 and 120. The 20 on top lower the middle
    // by 10.
    EXPECT_EQ(places(row), (std::vector<Vec2>{{-30, -10}, {120, -10}}));
}

}  // namespace
