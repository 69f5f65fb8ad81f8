/*
 * Follows objects and their components from creation to destruction and checks that callbacks may
 * change the tree while it is being worked on. Recorder and Leaving write to the shared list
 * calls, which the Life fixture clears for each test and take() empties, so a comparison sees just
 * what came since the last one. destroy() marks an object and leaves the rest to the next
 * App::step, while destroyNow() ends it within the call.
 */
#include <functional>
#include <string>
#include <vector>

#include "engine/motion/flow.h"
#include "engine/world/object.h"
#include "engine/world/timer.h"
#include "tests/app_test.h"

namespace {

std::vector<std::string> calls;

struct Recorder : Component {
    void log(const char* call) { calls.push_back(object().name() + "." + call); }
    void created() override { log("created"); }
    void shown() override { log("shown"); }
    void started() override { log("started"); }
    void fixedUpdate() override { log("fixed"); }
    void update(float) override { log("update"); }
    void lateUpdate(float) override { log("late"); }
    void hidden() override { log("hidden"); }
    void destroyed() override { log("destroyed"); }
};

struct OnUpdate : Component {
    std::function<void()> call;
    int count = 0;
    void update(float) override {
        ++count;
        if (call) call();
    }
};

class Life : public AppTest {
protected:
    Life() { calls.clear(); }
    std::vector<std::string> take() { return std::exchange(calls, {}); }
};

using Calls = std::vector<std::string>;

TEST_F(Life, GoesThroughItsCallsInOrder) {
    Object& node = Object::create("a");
    node.add<Recorder>();
    // created and shown come from add() itself, while started waits for the first step and isn't
    // repeated when the object is shown again.
    EXPECT_EQ(take(), (Calls{"a.created", "a.shown"}));
    App::step(0.02);
    EXPECT_EQ(take(), (Calls{"a.started", "a.fixed", "a.update", "a.late"}));
    node.setActive(false);
    App::step(0.02);
    EXPECT_EQ(take(), (Calls{"a.hidden"}));
    node.setActive(true);
    // Too short for a fixed update, so none is expected here.
    App::step(0.01);
    EXPECT_EQ(take(), (Calls{"a.shown", "a.update", "a.late"}));
    node.destroy();
    App::step(0.02);
    EXPECT_EQ(take(), (Calls{"a.hidden", "a.destroyed"}));
}

TEST_F(Life, WaitsForItsParentsToBeShown) {
    Object& parent = Object::create("parent");
    parent.setActive(false);
    Object& child = Object::create("child", &parent);
    child.add<Recorder>();
    App::step(0.02);
    EXPECT_EQ(take(), (Calls{"child.created"}));
    EXPECT_TRUE(child.isActive());
    EXPECT_FALSE(child.isShown());
    parent.setActive(true);
    App::step(0.01);
    EXPECT_EQ(take(), (Calls{"child.shown", "child.started", "child.update", "child.late"}));
}

TEST_F(Life, RefsReadEmptyAtOnceWhileTheTreeKeepsTheObjectForTheFrame) {
    Object& parent = Object::create("parent");
    Object& child = Object::create("child", &parent);
    Object& below = Object::create("below", &child);
    Ref<Recorder> component = below.add<Recorder>();
    child.destroy();
    EXPECT_FALSE(component);
    EXPECT_EQ(parent.children().size(), 1u);
    EXPECT_EQ(parent.find("child"), nullptr);
    App::step(0);
    EXPECT_TRUE(parent.children().empty());
}

TEST_F(Life, AComponentMayEndItsOwnObjectWhileItIsCreated) {
    struct Suicidal : Component {
        void created() override { object().destroyNow(); }
    };
    Ref<Object> node = Object::create("node");
    Ref<Suicidal> component = node->add<Suicidal>();
    EXPECT_FALSE(component);
    EXPECT_FALSE(node);
}

TEST_F(Life, UpdatesSurviveWhatTheyDoToTheTree) {
    std::vector<OnUpdate*> all;
    for (int i = 0; i < 5; ++i) all.push_back(&Object::create(std::to_string(i)).add<OnUpdate>());
    Ref<OnUpdate> added;
    all[1]->call = [&] {
        // The running lambda is stored in the component that ends here, so that component has to
        // keep its memory until update() returns; the lines below still use the captures.
        all[1]->object().destroyNow();  // itself
        all[0]->object().destroy();     // one that was called
        all[2]->object().setActive(false);
        all[3]->object().destroy();  // ones that were not
        added = Object::create("added").add<OnUpdate>();
    };
    App::step(0.02);
    EXPECT_EQ(all[4]->count, 1);
    // An object created during the updates waits for the next frame. Of the pointers in all, only
    // 2 and 4 may still be used, since the objects of the others have ended.
    EXPECT_EQ(added->count, 0);
    all[2]->object().setActive(true);
    App::step(0.02);
    EXPECT_EQ(all[2]->count, 1);
    EXPECT_EQ(all[4]->count, 2);
    EXPECT_EQ(added->count, 1);
}

TEST_F(Life, DestroyedObjectsMayDestroyEachOther) {
    struct Partner : Component {
        Ref<Object> other;
        bool now = true;
        void destroyed() override {
            // The Ref reads empty once its object has ended, which keeps partners from ending each
            // other for ever. In the test a ends b, and b ends the parent that holds both while a
            // is still going.
            if (other) now ? other->destroyNow() : other->destroy();
        }
    };
    Object& parent = Object::create("parent");
    Object &a = Object::create("a", &parent), &b = Object::create("b", &parent);
    a.add<Partner>().other = b;
    b.add<Partner>().other = parent;
    a.destroy();
    App::step(0);
    EXPECT_TRUE(Object::roots().empty());

    Object& ended = Object::create("ended");
    // Children can still be added below an object already marked. They have to go with it in the
    // same step, even later, which late marks only while it is being destroyed itself.
    ended.destroy();
    Object &late = Object::create("late", &ended), &later = Object::create("later", &ended);
    auto& partner = late.add<Partner>();
    partner.other = later;
    partner.now = false;
    App::step(0);
    EXPECT_TRUE(Object::roots().empty());
}

// Ends others with its last call and with its flow, which uses it to the end.
struct Leaving : Component {
    struct Farewell {
        Leaving& self;
        ~Farewell() {
            calls.push_back("farewell of " + self.object().name());
            if (self.last) self.last->destroy();
        }
    };
    Ref<Object> next, last;
    // The flow starts inside add(), before next and last are set; that works because both are read
    // only at the end.
    void created() override { run(*this, stay()); }
    void destroyed() override {
        if (next) next->destroy();
    }
    Flow<> stay() {
        Farewell farewell{*this};
        co_await seconds(9);
    }
};

TEST_F(Life, FlowsEndBeforeTheirOwnersAreFreed) {
    Object &a = Object::create("a"), &b = Object::create("b"), &ended = Object::create("ended");
    ended.destroy();
    // One step ends the whole chain: late goes with its parent and destroys a, whose flow in turn
    // destroys b as it is torn down.
    Object::create("late", &ended).add<Leaving>().next = a;
    a.add<Leaving>().last = b;
    b.add<Leaving>();
    App::step(0);
    EXPECT_EQ(take(), (Calls{"farewell of late", "farewell of a", "farewell of b"}));
    EXPECT_TRUE(Object::roots().empty());
}

}  // namespace
