/*
 * Checks that a burst of messages shares a fixed number of bars, with the rest waiting until
 * earlier ones have gone.
 */
#include "game/ui/message_notifer.h"
#include "tests/ui/ui_test.h"

namespace {

TEST_F(UiTest, SevenMessagesShareFiveBars) {
    Object& node = Template::parse("Messages", R"(
        <Node class="MessageNotifer" messageBarPrefab="common/MessageBar">
          <Use template="MessageBar" name="messagePopup"/>
          <Node name="messageNode"/>
        </Node>)")
                       ->instantiate();
    auto& messages = *node.get<MessageNotifer>();
    Object& column = *node.find("messageNode");
    auto shown = [&] {
        int count = 0;
        for (Object* bar : column.children()) count += bar->isActive();
        return count;
    };
    for (int i = 0; i < 7; ++i) messages.ShowMessageBar(std::to_string(i));
    play(1.9);
    EXPECT_EQ(shown(), 5);
    // The newest stands first: of messages 0 to 4 it is 4, while 5 and 6 still wait.
    EXPECT_EQ(column.children().front()->inChildren<Text>()->text.get(), "4");
    play(0.3);
    // By 2.2 seconds the first five have left, and the two that waited have their bars.
    EXPECT_EQ(shown(), 2);
    play(2.1);
    EXPECT_EQ(shown(), 0);
    messages.ShowMessageBar("again");
    // Idle bars are used again, so no sixth is made.
    EXPECT_EQ(column.children().size(), 5u);
}

}  // namespace
