/*
 * Checks two searches over what is on the screen: one lists the things a tap would reach and where
 * to tap them, the other finds flaws such as missing pictures and texts that overflow. The views
 * are built from short markup on the panel layer, and each spot found is tried against the real
 * hit test.
 */
#include "game/app/inspection.h"
#include "engine/drawing/screen.h"

#include <gmock/gmock.h>

#include "game/ui/notice_controller.h"
#include "tests/ui/ui_test.h"

namespace {

class InspectionTest : public UiTest {
protected:
    static Object& place(const std::string& nodes) {
        return Template::parse("View", "<Node anchor='stretch'>" + nodes + "</Node>")
            ->instantiate(&ui().Layer(UILayer::Panel));
    }
    static std::vector<std::string> reached() {
        std::vector<std::string> names;
        for (const TouchSpot& spot : findTouchSpots()) {
            names.push_back(nameWithScreen(*spot.object));
            // The two count y from opposite edges, so it is turned over: on a screen 1136 high,
            // 100 becomes 1036.
            const auto hits = Input::hits({spot.at.x, Screen::size().y - spot.at.y});
            EXPECT_TRUE(!hits.empty() && hits.front() == spot.object) << names.back();
        }
        return names;
    }
};

TEST_F(InspectionTest, ListsWhatATapWouldReachAndWhere) {
    place(R"(<Button name="covered"/><Button name="halfCovered" at="45 0"/><Touchable/>
             <Button name="off" interactable="false" at="0 200"/><Button name="away" at="900 0"/>)");
    // The bare Touchable lies over the middle and is not listed itself, off takes no clicks, and
    // away stands beyond the edge.
    EXPECT_THAT(reached(), testing::ElementsAre("halfCovered"));

    NoticeController::Show("", "text");
    play(1);
    EXPECT_THAT(reached(), testing::ElementsAre("NoticeController/btnYes"));
}

TEST_F(InspectionTest, FindsBlemishesAndLeavesAloneWhatIsMeant) {
    // Neighbouring cases mark where a flaw begins. The half width is 320, so a button at 340
    // sticks out over the edge, while one at 600 is wholly outside and taken as meant.
    const std::pair<const char*, bool> cases[] = {
        {R"(<Image sprite="never_drawn"/>)", true},
        {R"(<Image sprite="never_drawn" alpha="0"/>)", false},
        {R"(<Image sprite="common_inset"/>)", false},
        {R"(<Text text="gift_title is not found" fit="true"/>)", true},
        {R"(<Text text="Win {0} coins" fit="true"/>)", true},
        {R"(<Text text="Far too many words" size="120 40"/>)", true},
        {R"(<Text text="Far too many words" size="120 40" wrap="true"/>)", true},
        {R"(<Text text="Far too many words" size="120 40" fit="true"/>)", false},
        {R"(<Text text="A label without any box"/>)", false},
        {R"(<Button at="340 0"/>)", true},
        {R"(<Mask><Button at="340 0"/></Mask>)", false},
        {R"(<Button name="ofAClosedDrawer" at="600 0"/>)", false},
    };
    for (auto [nodes, isBlemish] : cases) {
        Object& view = place(nodes);
        EXPECT_EQ(findBlemishes().size(), isBlemish ? 1u : 0u) << nodes;
        // The search looks at the whole screen, so this view would be counted again in the next
        // case.
        view.destroy();
    }
}

}  // namespace
