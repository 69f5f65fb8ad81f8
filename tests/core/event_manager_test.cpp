/*
 * Checks the order and lifetime of calls that the event manager makes to its listeners. Listeners
 * append words to one shared list, so a test reads the exact sequence of calls from it. Some of
 * them change the registrations or trigger another event while they are being called. The manager
 * is released after each test, which keeps registrations from reaching the next one.
 */
#include "game/core/event_manager.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "game/core/event_params.h"

namespace {

std::vector<std::string> heard;

struct Listener : Entity {
    std::string name;
    Listener* next = nullptr;

    explicit Listener(std::string n) : name(std::move(n)) {}
    void say() { heard.push_back(name); }
    void sayAndRemoveNext() {
        say();
        EventManager::Instance().RemoveListener("A", {next, &Listener::say});
    }
    void sayAndAddNext() {
        say();
        EventManager::Instance().AddListener("A", {next, &Listener::say});
    }
    // Speaks after the inner trigger, so the order of the words shows that B's listeners were
    // through before this one went on.
    void sayAndTriggerB() {
        EventManager::Instance().TriggerEvent("B");
        say();
    }
    void onPurchase(const PurchaseEventParam& purchase) { heard.push_back(purchase.productId); }
    void onAnim(const animParam* param) { heard.push_back(param ? "anim" : "none"); }
    void onAny(const IEventParam* param) { heard.push_back(param ? "something" : "nothing"); }
};

using Heard = std::vector<std::string>;

class Events : public testing::Test {
protected:
    EventManager& events = EventManager::Instance();
    Listener one{"one"}, two{"two"};

    // Clears the list first, so the result holds just this trigger's calls. Tests that gather
    // several triggers call TriggerEvent themselves.
    Heard trigger(std::string_view name) {
        heard.clear();
        events.TriggerEvent(name);
        return heard;
    }
    void TearDown() override { EventManager::Release(); }
};

TEST_F(Events, ListenersAreCalledInOrderAndAsOftenAsTheyWereAdded) {
    events.AddListener("A", {&two, &Listener::say});
    events.AddListener("A", {&one, &Listener::say});
    events.AddListener("A", {&one, &Listener::say});
    EXPECT_EQ(trigger("A"), (Heard{"two", "one", "one"}));
    EXPECT_EQ(trigger("a"), Heard{});

    // One removal takes out both registrations of the same object and method. The next two match
    // nothing, because the method or the event differs, and change nothing.
    events.RemoveListener("A", {&one, &Listener::say});
    events.RemoveListener("A", {&two, &Listener::sayAndAddNext});
    events.RemoveListener("B", {&two, &Listener::say});
    EXPECT_EQ(trigger("A"), Heard{"two"});
}

TEST_F(Events, ATriggerWorksOnTheListAsItStood) {
    one.next = &two;
    events.AddListener("A", {&one, &Listener::sayAndRemoveNext});
    events.AddListener("A", {&two, &Listener::say});
    // Two is removed during this trigger but still heard in it; the removal shows from the next
    // one on. An addition is likewise heard only from the next trigger.
    EXPECT_EQ(trigger("A"), (Heard{"one", "two"}));
    EXPECT_EQ(trigger("A"), Heard{"one"});

    events.RemoveListener("A", {&one, &Listener::sayAndRemoveNext});
    events.AddListener("A", {&one, &Listener::sayAndAddNext});
    EXPECT_EQ(trigger("A"), Heard{"one"});
    EXPECT_EQ(trigger("A"), (Heard{"one", "two"}));
}

TEST_F(Events, ATriggerInsideAListenerRunsCompletelyFirst) {
    events.AddListener("A", {&one, &Listener::sayAndTriggerB});
    events.AddListener("B", {&two, &Listener::say});
    EXPECT_EQ(trigger("A"), (Heard{"two", "one"}));
}

TEST_F(Events, TheListenerSaysWhichRecordsItWants) {
    events.AddListener("A", {&one, &Listener::onPurchase});
    events.AddListener("A", {&one, &Listener::onAnim});
    events.AddListener("A", {&one, &Listener::onAny});
    // Without a record, a listener that takes a reference is skipped, while those that take a
    // pointer are called with null.
    EXPECT_EQ(trigger("A"), (Heard{"none", "nothing"}));

    heard.clear();
    PurchaseEventParam purchase;
    purchase.productId = "coins1";
    events.TriggerEvent("A", purchase);
    events.TriggerEvent("A", animParam());
    // The purchase gives the first three words: onAnim gets null for a record of another type, and
    // onAny takes any record. The animation record gives the last two, as onPurchase is skipped.
    EXPECT_EQ(heard, (Heard{"coins1", "none", "something", "anim", "something"}));
}

TEST_F(Events, NobodyIsCalledAfterItsEndOrAfterTheRelease) {
    {
        // Ends with the block without being removed by hand; the trigger below must pass it over.
        Listener gone("gone");
        events.AddListener("A", {&gone, &Listener::say});
    }
    events.AddListener("A", {&one, &Listener::say});
    EXPECT_EQ(trigger("A"), Heard{"one"});

    EventManager::Release();
    heard.clear();
    // The fixture's reference belongs to the released manager, so the new one is fetched here.
    EventManager::Instance().TriggerEvent("A");
    EXPECT_EQ(heard, Heard{});
}

}  // namespace
