/*
 * Gives Drive the text commands by which the game is steered from outside, and checks both the
 * JSON answer and the effect on the game. A command is a coroutine that may need many frames, so
 * command() starts it and steps the app until an answer is there. The answer has "ok" or "error",
 * and for "state" the values that listeners have added.
 */
#include "engine/platform/drive.h"

#include "engine/base/clock.h"
#include "engine/world/timer.h"
#include "tests/drawing/drawing_test.h"

namespace {

class Drives : public DrawingTest {
protected:
    static Json command(std::string line) {
        Json answer;
        auto ask = [](std::string line, Json& answer) -> Flow<> {
            answer = co_await Drive::execute(std::move(line));
        };
        run(nobody, ask(std::move(line), answer));
        // Gives up after 1000 steps of 0.02, which are 20 seconds. The answer is then null and has
        // neither "ok" nor "error", so the check fails and the test doesn't hang.
        for (int i = 0; i < 1000 && answer.is_null(); i++) App::step(0.02);
        return answer;
    }
};

TEST_F(Drives, TapAndDragAsAFingerDoes) {
    auto& button = box({100, 50}, {60, 40}).add<Button>();
    button.object().setName("btnOk");
    int clicks = 0;
    button.onClick.listen(button, [&] { clicks++; });
    EXPECT_TRUE(command("tap btnOk").value("ok", false));
    // Commands count pixels from the top left: 320 + 100 and 320 - 50 are the middle of the
    // button. The next tap is 100 lower and hits nothing, which is still "ok" but no click.
    EXPECT_TRUE(command("tap 420 270").value("ok", false));
    EXPECT_TRUE(command("tap 420 370").value("ok", false));
    EXPECT_EQ(clicks, 2);
    EXPECT_TRUE(command("drag 420 270 100 100 0.3").value("ok", false));
    EXPECT_EQ(clicks, 2);

    // Made after the button, so it lies over it. A tap by name is then refused and tells what is
    // in the way.
    rectangle({0, 0}, {640, 640}, red).touch = true;
    EXPECT_EQ(command("tap btnOk").value("error", ""), "'btnOk' lies below 'box'");
}

TEST_F(Drives, WaitForWhatComes) {
    after(canvas, 0.5, [&] { box({0, 0}, {10, 10}).setName("Popup"); });
    EXPECT_TRUE(command("until Popup 1").contains("ok"));
    EXPECT_TRUE(command("until Nothing 0.2").contains("error"));
    double before = Clock::realTime();
    Clock::setScale(0);  // the player waits all the same
    EXPECT_TRUE(command("wait 0.5").contains("ok"));
    EXPECT_NEAR(Clock::realTime() - before, 0.5, 0.05);
}

TEST_F(Drives, FindAScreenByItsClassAndOfManyButtonsTheOneInReach) {
    std::vector<int> clicked;
    for (int i : {0, 1}) {
        Object& screen = box({0, 0}, {640, 640});
        screen.setName("screen" + std::to_string(i));
        auto& button = box({i * 100, 0}, {60, 40}, &box({0, 0}, {640, 640}, &screen)).add<Button>();
        button.object().setName("btnClose");
        // The number is captured by value, since the loop variable is gone when the click comes.
        button.onClick.listen(button, [&, i] { clicked.push_back(i); });
    }
    for (const char* line : {"until Button 0", "tap btnClose", "tap screen0/btnClose"})
        EXPECT_TRUE(command(line).contains("ok")) << line;
    // The bare name took the button of the later screen; the path with the name of the screen
    // reached the other one.
    EXPECT_EQ(clicked, (std::vector{1, 0}));
    EXPECT_TRUE(command("until Toggle 0").contains("error"));
}

TEST_F(Drives, TypeIntoAField) {
    auto& input = box({0, 0}, {200, 40}).add<TextInput>();
    std::string entered;
    input.onEnd.listen(input, [&](std::string text) { entered = text; });
    // Delete takes away the "!" and must leave the "é" before it whole, though that has two bytes
    // in UTF-8. Enter ends the input, which raises onEnd.
    for (const char* line : {"tap TextInput", "type Jo é!", "key delete", "key enter"})
        EXPECT_TRUE(command(line).contains("ok")) << line;
    EXPECT_EQ(entered, "Jo é");
}

TEST_F(Drives, AnswerWhileTheGameIsMinimised) {
    command("minimise");
    std::int64_t frame = Clock::frame();
    // No frame passes while the game is minimised, so the wait can't count on frames. A tap is
    // refused, as it would reach nothing.
    EXPECT_TRUE(command("wait 1").contains("ok"));
    EXPECT_EQ(command("state")["minimised"], true);
    EXPECT_TRUE(command("tap 1 1").contains("error"));
    EXPECT_EQ(Clock::frame(), frame);
    command("restore");
    EXPECT_GT(Clock::frame(), frame);
}

TEST_F(Drives, MoveTheClocks) {
    std::vector<double> pauses;
    App::onPause.listen(canvas, [&](bool) { pauses.push_back(Clock::realTime()); });
    double time = Clock::time();
    std::int64_t utc = Clock::utcMs();
    command("minimise 3600");
    ASSERT_EQ(pauses.size(), 2u);
    // onPause is heard on leaving and on coming back, with the hour between them. Real time and
    // UTC jump ahead, while the time of the game stands still.
    EXPECT_NEAR(pauses[1] - pauses[0], 3600, 1);
    EXPECT_NEAR(Clock::time(), time, 1);
    EXPECT_NEAR(Clock::utcMs() - utc, 3'600'000, 1000);

    // Moves UTC alone: an hour ahead and an hour back is 0, and real time stays where it was.
    command("clock -3600");
    EXPECT_NEAR(Clock::utcMs() - utc, 0, 1000);
    EXPECT_NEAR(Clock::realTime(), pauses[1], 1);
}

TEST_F(Drives, AnswerWithStateAndPictures) {
    // Listeners get the state by reference and add their own values before it is sent.
    Drive::onState.listen(canvas, [](Json& state) { state["coins"] = 5; });
    EXPECT_EQ(command("state")["coins"], 5);
    std::string file = App::options().data + "/seen.png";
    EXPECT_TRUE(command("screenshot " + file).contains("ok"));
    EXPECT_EQ(Texture::decode(*Files::read(file))->width(), 640);
}

TEST_F(Drives, RefuseWhatTheyDoNotKnow) {
    // Commands that are unknown, lack an argument or have one of the wrong kind must still answer,
    // and with an error.
    for (const char* line : {"", "dance", "wait", "wait long", "tap", "key", "key front", "drag 1 2 3",
                             "until x", "minimise -1", "clock"})
        EXPECT_TRUE(command(line).contains("error")) << line;
}

}  // namespace
