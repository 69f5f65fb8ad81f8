/*
 * Tries the bar on the slot machine that shows the progress of a collecting event. ShellHunt
 * stands in for such an event, with sections of equal length, and open() hands it to the
 * ActivityManager and announces it. spinAndGather adds symbols while the reels turn, and the bar
 * then counts them up, pays the full sections and holds the spin until it is done. The tests read
 * the bar's labels, the touch lock and the number of claimed sections.
 */
#include "game/activities/activity_manager.h"
#include "game/activities/collect/collect_activity.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/collect_item.h"
#include "game/slot/slot_activity_controller.h"
#include "tests/slot/slot_test.h"

namespace {

// Every section needs the same number of symbols.
struct ShellHunt : CollectActivity {
    explicit ShellHunt(int need) {
        onInit({{"activityId", 77}, {"activityType", 1}, {"activityName", "shells"}, {"endTime", -1}});
        activityData = std::make_shared<ActivityData>();
        activityData->isOpen = true;
        activityData->collectMax = need;
    }
    // Assigns from the right: changedValue becomes symbols, and the same number is added to the
    // total.
    void gather(int symbols) { activityData->collectCount += changedValue = symbols; }

    bool useActivityReel() const override { return true; }
    int getCollectMax(int) const override { return activityData->collectMax; }
    // What is left after the sections already passed: 23 symbols with two sections of 10 behind
    // leave 3.
    int getCollectLeftCount(int) const override {
        return activityData->collectCount - collectRewardIndex * activityData->collectMax;
    }
    // The reward grows with the section, so the label tells which one is shown: 10, 11, then 12
    // for the third.
    Shared<CollectItem> getCurrentSectionItem() const override {
        return CollectItem::Parse({{"item", Item(ItemType::Spins, 10 + collectRewardIndex).ToJson()}}, 0);
    }
    bool hasSectionReward() const override { return collectRewardIndex > claimed; }
    // Marks everything up to the present section as claimed, so hasSectionReward turns false, and
    // answers at once as if the popup had been closed.
    void showRewardPopup(std::function<void(bool)> callback) override {
        claimed = collectRewardIndex;
        callback(false);
    }

    int claimed = 0;
};

class CollectBarTest : public SlotTest {
protected:
    static ShellHunt& open(int need) {
        const auto event = std::make_shared<ShellHunt>(need);
        // The map keeps the event alive after this function, which is what makes the returned
        // reference valid. The key is the activityId given in ShellHunt.
        ActivityManager::Instance().getActivityMap()[77] = event;
        fire(EventKeys::CollectActivityRefresh);
        return *event;
    }
    void spinAndGather(ShellHunt& event, int symbols) {
        // The reply speaks of activity 78, not of the 77 that is open, so the progress comes from
        // gather() below.
        server.alter([](Json& reply) { reply["activityData"] = {{{"activityId", 78}}}; }, "spin");
        nextIs(Nothing);
        tapSpin();
        event.gather(symbols);
        ASSERT_TRUE(reelsStop());
    }
};

// 23 symbols at 10 a section fill two sections and leave 3/10 on the way to the third reward. The
// lock must last from the stop of the reels until both are paid, and the changed value must be
// used up, or it would count again.
TEST_F(CollectBarTest, CountsUpAndPaysEachFullSectionBeforeTheSpinEnds) {
    EXPECT_FALSE(slot().ActivityController()->object().isShown());
    ShellHunt& event = open(10);
    spinAndGather(event, 23);
    EXPECT_EQ(state()["touchLock"], true);
    ASSERT_TRUE(plays(isReady));
    play(0.5);
    EXPECT_EQ(text("activityProgressLabel"), "3/10");
    EXPECT_THAT(text("rewardLabel"), HasSubstr("12"));
    EXPECT_EQ(event.claimed, 2);
    EXPECT_EQ(event.getChangedValue(), 0);
    EXPECT_EQ(state()["touchLock"], false);
}

TEST_F(CollectBarTest, ASectionWithoutANeedOrAnEventThatEndsHoldsNothingUp) {
    // With a need of 0 the left count never falls, 3 - index * 0 = 3, so paying section after
    // section would find no end.
    spinAndGather(open(0), 3);
    ASSERT_TRUE(plays(isReady));

    ShellHunt& event = open(10);
    spinAndGather(event, 3);
    event.getActivityData()->isOpen = false;
    fire(EventKeys::CollectActivityRefresh);
    // Asked without a frame in between: the event that closes must release the spin at once, in
    // the middle of its counting.
    EXPECT_TRUE(isReady());
    EXPECT_EQ(state()["touchLock"], false);
}

TEST_F(CollectBarTest, AJoinInMidSpinLeavesTheResultAlone) {
    nextIs(ThreeBags);
    tapSpin();
    // The space matters: a reel that still runs shows names with _blur, so this waits until the
    // first one has stopped.
    ASSERT_TRUE(plays([] { return line().starts_with("100 "); }));
    open(10);
    layer().resetActivitySymbolObjPool();
    ASSERT_TRUE(plays(isReady));
    EXPECT_EQ(line(), "100 100 100");

    // At rest the same call does change over to the event's reels, number 2.
    layer().resetActivitySymbolObjPool();
    EXPECT_EQ(layer().object().get<SlotReels>()->ReelsId(), 2);
}

}  // namespace
