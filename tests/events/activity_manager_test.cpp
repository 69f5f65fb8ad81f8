/*
 * Plays the game's event features against a test server and checks what the player would see, hear
 * and be paid. A made-up event type, registered here, stands for any collecting event with a
 * section to claim. Tests put it in place by hand or through altered server replies, then let time
 * pass and compare requests, announcements, totals and outcomes. The reward tests share a fixture
 * that opens the popup first and then taps its button. Dropped replies, repeated taps and a new
 * login are where most of the rules show.
 */
#include "game/activities/activity_checks.h"
#include "game/activities/entrances/activity_entrance_controller.h"
#include "game/activities/popups/activity_section_reward_controller.h"
#include "game/activities/popups/activity_tips.h"
#include "game/activities/voyage/vot_item_helper.h"
#include "game/core/server_clock.h"
#include "game/data/records/collect_item.h"
#include "tests/events/event_test.h"

namespace {

// An event of no feature, which collects and has a section to claim.
struct TestEvent : ActivityBase {
    struct Entrance : ActivityEntranceController {
        // Without this call the entrance would not hear of changed values, which the test of their
        // display needs.
        void created() override { listenToChangedValue(); }
    };

    // Sets the value directly, where a real event would take it from what the player collected.
    void collect(int count) { changedValue = count; }
    Shared<CollectItem> getCurrentSectionItem() const override {
        // These 25 spins and the 7000 coins below are the amounts that the reward tests expect to
        // be paid.
        return CollectItem::Parse({{"item", Item(ItemType::Spins, 25).ToJson()}}, 0);
    }
    Shared<Item> getRewardsBoomItem() const override { return std::make_shared<Item>(ItemType::Coin, 7000); }
    Ref<ActivityEntranceBase> createEntrance(bool fromLogin) override {
        return ActivityEntranceController::create<Entrance>(*this, fromLogin);
    }
};
constexpr int testType = 901;
// The tests use the types 901 and 903, and both must create a TestEvent.
const ActivityClass<TestEvent> testEventClass{testType, testType + 2};

Json testEntry(int id, int type, std::string name = "coin_boom") {
    return {{"activityId", id}, {"activityType", type}, {"activityName", name}, {"endTime", -1}};
}
Json openRecord(int id, int type) {
    return {{"activityId", id}, {"activityType", type}, {"activityStatus", 1}};
}

TestEvent& addTestEvent(int id, int type = testType, std::string name = "coin_boom") {
    ActivityManager& events = ActivityManager::Instance();
    // The player's record goes in first and the configuration after it; then the manager can hand
    // out the event.
    events.updateOneActivity(ActivityData::Parse(openRecord(id, type)));
    events.updateActivityConfig({{"any", testEntry(id, type, name)}});
    // The cast holds only for types that are registered for TestEvent above.
    return static_cast<TestEvent&>(*events.getActivity(id));
}

TEST(ActivityMapTest, ANewEventTakesThePlaceThatWasFreedLast) {
    ActivityMap map;
    const auto ids = [&] {
        std::vector<int> ids;
        for (const auto& [id, activity] : map) ids.push_back(id);
        return ids;
    };
    // 4 takes the place that 2 left, and asking for 1 again moves nothing: 1, 4, 3.
    map[1], map[2], map[3], map.erase(2), map[4], map[1];
    EXPECT_THAT(ids(), ElementsAre(1, 4, 3));
    // 4 was freed last, so 5 goes there; 6 gets the place of 1, and 7 finds none free and goes to
    // the end: 6, 5, 3, 7.
    map.erase(1), map.erase(4), map[5], map[6], map[7];
    EXPECT_THAT(ids(), ElementsAre(6, 5, 3, 7));
}

TEST_F(EventTest, TheLastIslandCountsOnlyOnceJoinedAndALaterEntryKeepsTheConditions) {
    ASSERT_TRUE(startsWith("none"));
    ActivityBase event;
    event.onInit(parseJson(R"({"activityName": "../up", "openCondition": {"conditions": [
        {"conditionType": "islandRange", "conditionParam": [1, 2]}, {"conditionType": "appVersion", "conditionParam": 78}]}})"));
    // A name that would lead out of the resource folder gives no path at all.
    EXPECT_EQ(event.getIntroducePath() + event.getResPath(), "");
    // This later entry has no conditions, so the failing checks below prove that those of the
    // first are still in force.
    event.onInit(Json::object());
    EXPECT_TRUE(event.reachIsland());
    // Having a record makes the event count as joined, and from here on the upper end of the
    // island range applies.
    event.setActivityData(std::make_shared<ActivityData>());
    EXPECT_FALSE(event.reachIsland());
    EXPECT_FALSE(event.checkAppVersion());
    EXPECT_TRUE(shows("UnknownActivityIntroduceController"));
    pass(1);
}

TEST_F(EventTest, ChangedValuesComeInTheirOrderAndNeverHoldTheGameUp) {
    ASSERT_TRUE(startsWith("coin_boom"));
    // Collected in the order 7, 5, 9, with 7 of the higher type, so the expected order can't be
    // just the order of the changes.
    addTestEvent(7, testType + 2).collect(3), addTestEvent(5, testType, "no_bundle").collect(1);
    addTestEvent(9).collect(14);
    fire(EventKeys::CreateNewActivity);
    std::vector<int> order;
    for (const ActivityBase* event : events().getValueChangedActivityList())
        order.push_back(event->getActivityId());
    EXPECT_THAT(order, ElementsAre(9, 5, 7));

    const Routine showing = run(nobody, showChangedValues());
    pass(0.3);
    std::string labels;
    for (Object* root : Object::roots())
        for (const Text* text : root->allInChildren<Text>(false))
            if (text->object().name() == "numLabel") labels += text->text.get();
    // Only the first of the three is on show at this moment.
    EXPECT_EQ(labels, "+14");
    EXPECT_EQ(state()["touchLock"], true);
    // The event whose bundle doesn't exist must not keep the routine or the touch lock from ending
    // within this time.
    pass(4);
    EXPECT_FALSE(showing.isRunning());
    EXPECT_THAT(events().getValueChangedActivityList(), IsEmpty());
    EXPECT_EQ(state()["touchLock"], false);
}

TEST_F(EventTest, ARelogInKeepsTheChangedValueInANewObject) {
    ASSERT_TRUE(startsWith("none"));
    TestEvent& old = addTestEvent(101);
    old.collect(5);
    // The plain reference empties with the old object, while the other one leads to the event that
    // took its place.
    const Ref<ActivityBase> address = old;
    const ActivityRef<TestEvent> event = old;
    server.alter(
        [](Json& reply) {
            // The server doesn't know the event by itself, so the login reply has to bring it. The
            // second entry is no object and must not spoil the rest.
            reply["activityConfig"] = {{"101", testEntry(101, testType)}, {"odd", 7}};
        },
        "login");
    relogin();
    EXPECT_FALSE(address);
    ASSERT_TRUE(event);
    EXPECT_EQ(event->getChangedValue(), 5);
}

TEST_F(EventTest, AJoinIsRepeatedAfterATimeOutAndAnnouncedInOrder) {
    server.misbehave({GameServer::Fault::Drop}, "joinActivity");
    server.alter(
        [](Json& reply) {
            reply["activityData"].push_back(openRecord(1, ActivityType::COMMON_SYMBOL_COLLECT));
        },
        "joinActivity", 2);
    ASSERT_TRUE(startsWith("coin_boom,island_mania"));
    ASSERT_EQ(icons().size(), 2);
    EXPECT_TRUE(icons()[0]->isLoadingPlaceholder());
    EXPECT_EQ(icons()[0]->object().findBelow("progressLabel")->get<Text>()->text.get(), "99%");
    listenTo({EventKeys::JoinActivity, EventKeys::CollectActivityRefresh, EventKeys::ActivityStart});
    // The first join is still waiting, so this must send nothing. The two requests counted below
    // are the first and its repeat.
    events().joinActivity();  // the same one: held back
    pass(16);
    EXPECT_EQ(server.requests("joinActivity").size(), 2);
    // The join is announced first, then the refresh, and last one start for each of the two
    // events.
    EXPECT_THAT(heard,
                ElementsAre("JoinActivity", "CollectActivityRefresh", "ActivityStart", "ActivityStart"));
    ASSERT_EQ(icons().size(), 2);
    EXPECT_FALSE(icons()[0]->isLoadingPlaceholder() || icons()[1]->isLoadingPlaceholder());
}

// The server knows no such event: these tests put in their own answer.
class SectionReward : public EventTest {
protected:
    void SetUp() override {
        // A fatal failure here keeps the test body from running without its popup.
        ASSERT_TRUE(startsWith("none"));
        ActivitySectionRewardController::createAndPopup(
            "UI/ActivityCommon/ActivitySectionRewardPopup", addTestEvent(1),
            [this](bool isError) { outcomes.push_back(isError); });
        ASSERT_TRUE(command("key back"));
        pass(2);
    }
    // Replaces the whole reply and only sets its type, so a test decides exactly which parts are
    // there.
    void claimAndHear(const char* reply) {
        server.alter(
            [=](Json& answer) { answer = parseJson(reply), answer["type"] = "S2CClaimActivityReward"; },
            "claimActivityReward");
        // The second tap comes while the claim is under way and must not send another, hence the
        // count of one request.
        ASSERT_TRUE(tap("320 900") && tap("320 900"));
        pass(6);
        EXPECT_EQ(server.requests("claimActivityReward").size(), 1);
    }
    std::vector<bool> outcomes;
};

TEST_F(SectionReward, PaysWhatThereIsOfSectionAndBoom) {
    const int64_t coins = profile().coins;
    // The reply has the boom's coins but no section item and no event record.
    claimAndHear(R"({"boomItems": [{"itemType": 0, "itemCount": 7000}]})");
    EXPECT_EQ(profile().coins - coins, 7000);
    EXPECT_THAT(outcomes, ElementsAre(false));
    EXPECT_EQ(server.requests("queryActivityInfo").size(), 1);  // for the record that the reply lacked
}

TEST_F(SectionReward, ARefusalSetsTheTotalsRightAndLetsTheSlotGoOn) {
    listenTo({EventKeys::SlotItemAnimEnd});
    const int64_t coins = profile().coins;
    // The totals in a refusal are absolute amounts, not something to add.
    claimAndHear(R"({"errorCode": 400, "coins": 1234, "spins": 56})");
    // The coins keep their old number until the notice is confirmed.
    EXPECT_EQ(profile().coins, coins) << "behind the notice";
    ASSERT_TRUE(confirmsNotice());
    pass(2);
    EXPECT_EQ(std::pair(profile().coins, profile().spins), std::pair(int64_t{1234}, 56));
    // Whoever waits for the reward's animation must hear of its end even though nothing was paid.
    EXPECT_THAT(heard, ElementsAre("SlotItemAnimEnd"));
    EXPECT_THAT(outcomes, ElementsAre(true));
}

TEST_F(SectionReward, OneThatIsPaidWithoutAnAnswerIsShownBeforeTheNext) {
    const auto before = std::pair(profile().coins, profile().spins);
    server.misbehave({GameServer::Fault::Drop}, "claimActivityReward");
    // The server pays just what the popup offers, 7000 coins and 25 spins, while the player's side
    // gets no answer.
    onServer([](Player& player, Realm&) {
        player.coins += 7000;
        player.spins += 25;
    });
    ASSERT_TRUE(tap("320 900"));
    // Long enough for the unanswered claim to be given up and the notice to appear.
    pass(21);
    ASSERT_TRUE(confirmsNotice());
    pass(1);
    server.alter(
        [](Json& reply) {
            // The fresh record tells that the event has moved on by a section, so the claim had
            // gone through.
            reply["activityInfo"] = {{"activityId", 1},     {"activityType", ActivityType::TOURNAMENT},
                                     {"collectCount", 9},   {"collectMax", 5},
                                     {"activityStatus", 1}, {"activityRewardIndex", 1}};
        },
        "queryActivityInfo");
    ASSERT_TRUE(tap("320 900"));
    pass(6);
    // The second tap shows the earlier payment and sends no new claim, so nothing is paid twice.
    EXPECT_EQ(server.requests("claimActivityReward").size(), 1);
    EXPECT_EQ(std::pair(profile().coins, profile().spins),
              std::pair(before.first + 7000, before.second + 25));
    EXPECT_THAT(outcomes, ElementsAre(false));
}

TEST_F(EventTest, TheBoomTipCountsDownAndClosesByItself) {
    ASSERT_TRUE(startsWith("none"));
    const auto spins = std::make_shared<Item>(ItemType::Spins, 20);
    // The tip's countdown ends after 1.5 seconds, but it stays open longer: after 2.5 seconds it
    // reads "Finished", and by 4 seconds it is gone. One of the items is null.
    RewardsBoomTipController::createAndPopup({spins, nullptr, spins, spins}, ServerClock::now() + 1500,
                                             Vec3(2, 1, 0), 3);
    const Object& tip = ui().FindUI<RewardsBoomTipController>()->object();
    EXPECT_EQ(tip.findBelow("rootNode")->size().x, 410);
    pass(2.5);
    EXPECT_EQ(tip.findBelow("timeLabel")->get<Text>()->text.get(), "Finished");
    pass(1.5);
    EXPECT_FALSE(ui().ExistsUI<RewardsBoomTipController>());
}

TEST_F(EventTest, AStageBelowTenIsOneDigitInTheMiddle) {
    const auto view = Template::parse("Stage", R"(
        <Node class="VotItemHelper"><Image name="num1" at="-20 0"/><Image name="num2" at="20 0"/></Node>)");
    for (const auto& [stage, x] : {std::pair{7, 0}, {12, 20}}) {
        // Each stage gets its own instance, so the digit moved for 7 can't affect the result for
        // 12.
        auto& digits = *view->instantiate().get<VotItemHelper>();
        digits.setStage(stage);
        EXPECT_EQ(digits.num1->object().isActive(), stage > 9);
        // A single digit is moved from 20 to the middle; with two digits it stays where the
        // template put it.
        EXPECT_EQ(digits.num2->object().position().x, x);
    }
}

}  // namespace
