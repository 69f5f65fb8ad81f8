/*
 * Checks two small holders that turn touches into a clickEvent for others to listen to. One is
 * built from a template and tapped through the UI, the other stands alone without a view.
 */
#include "game/activities/small_event_holders.h"
#include "tests/ui/ui_test.h"

namespace {

TEST_F(UiTest, AHolderTurnsATapIntoItsEvent) {
    Object& view = Template::parse("Entrance", R"(
        <Touchable class="ActivityEntranceHelper Button" click="onClick">
          <Node name="timeNode"><Text name="timeLabel"/></Node>
        </Touchable>)")
                       ->instantiate(&ui().Layer(UILayer::Panel));
    auto& holder = *view.get<ActivityEntranceHelper>();
    // Both follow from the named nodes, as nothing in the template assigns them.
    EXPECT_TRUE(holder.timeLabel && holder.needShowTime);
    tapAt({0, 0, 0});  // nobody listens yet
    int taps = 0;
    holder.clickEvent.listen(view, [&] { ++taps; });
    tapAt({0, 0, 0});
    EXPECT_EQ(taps, 1);
}

TEST_F(UiTest, ARewardHolderTellsOfEveryNewPress) {
    auto& holder = Object::create("reward").add<ActivityRewardHelper>();
    int presses = 0;
    holder.clickEvent.listen(holder, [&] { ++presses; });
    touch({3, 5, 0}, true);
    // The event belongs to the press, so holding the finger down for a second adds nothing.
    play(1);
    touch({3, 5, 0}, false);
    EXPECT_EQ(presses, 1);
    tapAt({0, 0, 0});
    EXPECT_EQ(presses, 2);
}

}  // namespace
