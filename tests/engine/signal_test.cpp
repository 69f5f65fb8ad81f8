/*
 * Calls a signal whose listeners change the list or destroy an owner in the middle of the call.
 * Each test gathers what the listeners heard in one string, so the order counts too.
 */
#include "engine/base/signal.h"

#include <string>

#include "engine/world/object.h"
#include "tests/app_test.h"

namespace {

class Signals : public AppTest {
protected:
    Object& owner = Object::create("owner");
    Signal<std::string> signal;
    std::string log;
};

TEST_F(Signals, CallTheListAsItStoodWhenTheCallBegan) {
    signal.listen(owner, [&](std::string text) {
        log += text;
        if (text == "a") {
            // The outer "a" misses this new listener, but the nested "b" reaches both: "a", then
            // "b", then "newb".
            signal.listen(owner, [&](std::string text) { log += "new" + text; });
            signal("b");
        }
    });
    signal("a");
    EXPECT_EQ(log, "abnewb");
    signal.unlisten(owner);
    signal("c");
    EXPECT_EQ(log, "abnewb");
    EXPECT_TRUE(signal.empty());
}

TEST_F(Signals, LeaveOutWhoWasDestroyed) {
    Object& first = Object::create("first");
    // The owner dies before its turn, so its listener is skipped and the third still hears "a".
    signal.listen(first, [&](std::string) { owner.destroy(); });
    signal.listen(owner, [&](std::string) { log += "never"; });
    signal.listen(nobody, [&](std::string text) { log += text; });
    signal("a");
    EXPECT_EQ(log, "a");
}

}  // namespace
