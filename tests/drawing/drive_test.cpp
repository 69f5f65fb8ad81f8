#include "engine/drive.h"

#include "engine/clock.h"
#include "engine/timer.h"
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
    EXPECT_TRUE(command("tap 420 270").value("ok", false));
    EXPECT_TRUE(command("tap 420 370").value("ok", false));
    EXPECT_EQ(clicks, 2);
    EXPECT_TRUE(command("drag 420 270 100 100 0.3").value("ok", false));
    EXPECT_EQ(clicks, 2);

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

TEST_F(Drives, AnswerWithStateAndPictures) {
    Drive::onState.listen(canvas, [](Json& state) { state["coins"] = 5; });
    EXPECT_EQ(command("state")["coins"], 5);
    std::string file = App::options().data + "/seen.png";
    EXPECT_TRUE(command("screenshot " + file).contains("ok"));
    EXPECT_EQ(Texture::decode(*Files::read(file))->width(), 640);
}

TEST_F(Drives, RefuseWhatTheyDoNotKnow) {
    for (const char* line :
         {"", "dance", "wait", "wait long", "tap", "key", "key front", "drag 1 2 3", "until x"})
        EXPECT_TRUE(command(line).contains("error")) << line;
}

}  // namespace
