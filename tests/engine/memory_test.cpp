/*
 * Opens and closes one screen many times and compares the memory in use. Busy starts two timers, a
 * looped tween, a flow and a listener, all owned by the screen and none ended by hand, so whatever
 * outlives it adds up.
 */
#include "tests/memory.h"
#include "engine/assets/assets.h"
#include "engine/motion/flow.h"
#include "engine/motion/tween.h"
#include "engine/world/fields.h"
#include "engine/world/object.h"
#include "engine/world/timer.h"
#include "tests/app_test.h"

namespace {

// Leaves everything running that a screen may start.
struct Busy : Component {
    Field<Object> icon{this, "icon"};
    Flow<> wait() { co_await seconds(1000); }
    void shown() override {
        after(*this, 1000, [this] { icon->destroy(); });
        every(*this, 1, [this] { icon->setScale(1); });
        Sequence(*this).append(scaleTo(*icon, 2, 1000)).asTween().loop();
        run(*this, wait());
        App::onPause.listen(*this, [this](bool) { icon->destroy(); });
    }
    void update(float) override {}
};
REGISTER_COMPONENT(Busy);

using Memory = AppTest;

TEST_F(Memory, StaysFlatWhenAScreenOpensAndClosesTenThousandTimes) {
    auto view = Template::parse("Busy", R"(<Node class="Busy"><Node name="icon"/><Node/><Node/></Node>)");
    std::size_t before = 0;
    for (int i = 0; i < 10'000; ++i) {
        // Measuring starts halfway, so memory kept from the first rounds doesn't count. The limit
        // of 100,000 bytes over the other 5,000 rounds leaves 20 bytes for each.
        if (i == 5'000) before = allocatedBytes();
        Object& screen = view->instantiate();
        App::step(1.0 / 60);
        screen.destroy();
    }
    EXPECT_LT(allocatedBytes(), before + 100'000);
}

}  // namespace
