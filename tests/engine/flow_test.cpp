/*
 * Runs coroutine flows, tweens and sequences in hand-stepped time and checks the log they leave. A
 * flow is run with an owner, or with nobody, and goes at once up to its first wait; a later step
 * or the answer to a Later moves it on. Guard writes a tilde when a flow's locals are destroyed,
 * so the log shows both how far a flow came and when it ended.
 */
#include <string>

#include "engine/motion/flow.h"
#include "engine/world/object.h"
#include "tests/app_test.h"

namespace {

class Flows : public AppTest {
public:
    // A local of a flow that says when it is destroyed.
    struct Guard {
        std::string& log;
        ~Guard() { log += "~"; }
    };
    Object& node = Object::create("node");
    std::string log;

    Flow<int> addLater(int a, int b) {
        Guard guard{log};
        co_await seconds(0.1);
        log += "+";
        co_return a + b;
    }
    Flow<> waitFor(Later<int> answer) {
        Guard guard{log};
        log += std::to_string(co_await answer);
    }
};

TEST_F(Flows, RunTopToBottomOverManyFrames) {
    // A coroutine lambda keeps its captures in the closure, not in its own frame, so the test is
    // handed in as a parameter, which the frame does store.
    auto flow = [](Flows& t) -> Flow<> {
        t.log += "a";
        co_await nextFrame();
        t.log += "b";
        co_await seconds(0.5);
        t.log += std::to_string(co_await t.addLater(1, 2));
        co_await moveXTo(t.node, 5, 0.2);
        t.log += t.node.position().x == 5 ? "moved" : "early";
        co_await Sequence(t.node).wait(0.1).append(moveXTo(t.node, 6, 0.1));
        t.log += t.node.position().x == 6 ? "!" : "?";
    };
    Routine routine = run(node, flow(*this));
    EXPECT_EQ(log, "a");
    App::step(0.01);
    EXPECT_EQ(log, "ab");
    // The half second ends here but addLater starts its own 0.1, so nothing new shows yet. The
    // next step gives the + of addLater, the tilde of its Guard as it returns, then the awaited 3.
    App::step(0.5);
    EXPECT_EQ(log, "ab");
    App::step(0.1);
    EXPECT_EQ(log, "ab+~3");
    App::step(0.2);
    EXPECT_EQ(log, "ab+~3moved");
    App::step(0.2);
    EXPECT_EQ(log, "ab+~3moved!");
    EXPECT_FALSE(routine.isRunning());
}

TEST_F(Flows, GoOnWithTheFirstAnswer) {
    Later<int> answer;
    run(node, waitFor(answer));
    run(node, waitFor(answer));
    answer.set(1);
    answer.set(2);
    // No step lies between, so set() itself resumes both waiters. The 2 comes too late and is
    // dropped, and a waiter that starts after the answer goes on at once with 1.
    EXPECT_EQ(log, "1~1~");
    run(node, waitFor(answer));
    EXPECT_EQ(log, "1~1~1~");
}

TEST_F(Flows, EndWithTheirOwnerWhereverTheyWait) {
    auto outer = [](Flows& t) -> Flow<> {
        Guard guard{t.log};
        co_await t.addLater(1, 2);
        t.log += "never";
    };
    Later<int> answer;
    run(node, outer(*this));
    run(node, waitFor(answer));
    node.destroy();
    App::step(0);
    EXPECT_EQ(log, "~~~");
    answer.set(1);
    App::step(1);
    EXPECT_EQ(log, "~~~");
}

TEST_F(Flows, MayStopThemselvesOrDestroyTheirOwner) {
    Routine self;
    auto stops = [](Flows& t, Routine& self) -> Flow<> {
        Guard guard{t.log};
        // This wait has to come before stop(): run() starts the flow at once, and self is assigned
        // only when run() returns. A stopped flow still runs on to its next wait, hence the a
        // before the tilde.
        co_await nextFrame();
        self.stop();
        t.log += "a";
        co_await nextFrame();
        t.log += "never";
    };
    auto destroys = [](Flows& t) -> Flow<> {
        Guard guard{t.log};
        co_await nextFrame();
        t.node.destroyNow();
        t.log += "b";
        co_await nextFrame();
        t.log += "never";
    };
    self = run(nobody, stops(*this, self));
    run(node, destroys(*this));
    App::step(0.1);
    EXPECT_EQ(log, "a~b~");
    EXPECT_FALSE(self.isRunning());
    App::step(0.1);
    EXPECT_EQ(log, "a~b~");
}

TEST_F(Flows, WaitForTheEndOfTheFrame) {
    auto flow = [](Flows& t) -> Flow<> {
        for (int i = 0; i < 3; ++i) {
            co_await endOfFrame();
            t.log += "e";
        }
    };
    run(node, flow(*this));
    struct Late : Component {
        std::string* log;
        void lateUpdate(float) override { *log += "l"; }
    };
    node.add<Late>().log = &log;
    App::step(0.1);
    App::step(0.1);
    EXPECT_EQ(log, "lele");
}

struct Counter : Component {
    int count = 7;
    Flow<int> countUp(Flows& test, Later<int> more) {
        Flows::Guard guard{test.log};
        count += co_await test.addLater(1, 2);
        count += co_await more;
        co_return count;
    }
};

TEST_F(Flows, ThatAreMethodsEndWithTheirObjectAndWhoAwaitsThemGoesOn) {
    auto watch = [](Flows& t, Flow<int> counting) -> Flow<> {
        const int result = co_await counting;
        t.log += std::to_string(result);
        co_await seconds(10);  // nothing that the other one waited for may end this
        t.log += "woken";
    };
    // The count goes from 7 to 7 + 3 + 5 = 15 if the object lives long enough. Destroyed before
    // the run, it yields 0 without a tilde, since the body never began. After 0.05 seconds both
    // guards go at once; after 0.3 addLater has already finished and just countUp is cut off.
    const std::pair<double, const char*> cases[] = {{-1, "0"}, {0.05, "~~0"}, {0.3, "+~~0"}, {1, "+~~15"}};
    for (auto [destroyedAfter, expected] : cases) {
        log.clear();
        Later<int> more;
        auto& counter = Object::create("popup").add<Counter>();
        Flow<int> counting = counter.countUp(*this, more);
        if (destroyedAfter < 0) counter.object().destroy();
        else counter.object().destroyAfter(destroyedAfter);
        Routine routine = run(node, watch(*this, std::move(counting)));
        play(0.5);
        more.set(5);
        play(1);
        EXPECT_EQ(log, expected) << destroyedAfter;
        routine.stop();
    }
}

TEST_F(Flows, ATweenFinishedFromItsOwnCallbackEndsOnce) {
    Tween tween;
    float value = 0;
    // The value is stored before finish() is called, so a nested callback with 8 isn't overwritten
    // by the outer one.
    tween = valueTo(node, 0, 8, 1, [&](float now) { value = now, tween.finish(); });
    tween.onDone([&] { log += "done "; });
    Sequence steps(node);
    // Finishing the sequence skips the wait of 5 but still makes the call behind it.
    steps.wait(0.1).call([&] { log += "call ", steps.asTween().finish(); }).wait(5).call([&] {
        log += "last";
    });
    play(0.3);
    EXPECT_EQ(value, 8);
    EXPECT_EQ(log, "done call last");
}

}  // namespace
