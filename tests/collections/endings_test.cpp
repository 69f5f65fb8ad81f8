/*
 * Lets events run out while something is still owed, and checks that the player gets it once and
 * the entrance goes. An event ends in one of two ways: the clocks of both sides jump during play,
 * or the server's clock jumps and the app restarts and logs in. Tests fill a record while the
 * event runs, note the spins they expect, end the event, collect, and compare both sides. The
 * jigsaw cases also cover a last picture, two full pictures in a row and the countdown's sentence.
 */
#include "game/activities/collect/collect_activity.h"
#include "game/activities/entrances/activity_entrance_base.h"
#include "game/activities/jigsaw/jigsaw_activity.h"
#include "game/activities/jigsaw/jigsaw_screens.h"
#include "game/activities/questslot/quest_activity.h"
#include "game/activities/target_shooting/target_shooting_activity.h"
#include "game/activities/treasure_hunt/treasure_holders.h"
#include "game/activities/treasure_hunt/treasure_hunt_activity.h"
#include "game/core/device_helper.h"
#include "game/core/server_clock.h"
#include "game/data/records/collect_item.h"
#include "game/flow/rewards/system_reward_controller.h"
#include "game/ui/guide/guide_util.h"
#include "tests/collections/collections_test.h"

using testing::StartsWith;

// What an event owes is paid also after its time.
class Endings : public Collections {
protected:
    static constexpr auto pastTheEnd = 2 * Realm::dayMs;

    static void putSpinsIntoTheBag(ActivityData& record) {
        // A new item is made on each call, so the client's and the server's bags do not share one
        // object.
        record.pendingRewards = {std::make_shared<Item>(ItemType::Spins, 25)};
    }
    void endWhilePlaying() {
        onServer([](Player&, Realm& realm) { realm.skip(pastTheEnd); });
        // The client's clock must jump by the same amount as the realm's, or the two sides would
        // disagree on whether the event is over; the pause then lets open screens notice.
        ServerClock::set(ServerClock::now() + pastTheEnd);
        pause(3);
    }
    [[nodiscard]] bool comesBackAfterTheEnd() {
        onServer([](Player&, Realm& realm) { realm.skip(pastTheEnd); });
        // The restart discards the running client, so whatever is paid afterwards has to come from
        // the server's answer to the new login.
        DeviceHelper::Instance().RestartApplication();
        return tapsGuest() && reachesGame();
    }
    // The expected total must be worked out before the event ends, since the entrance and its data
    // may be gone by now.
    void expectPaidAndGone(std::int64_t spins) {
        ASSERT_TRUE(comesToRest());
        pause(3);
        EXPECT_EQ(player().Spins(), spins);
        EXPECT_THAT(ui().object().allInChildren<ActivityEntranceBase>(false), IsEmpty());
        expectTheServersTotals();
    }
};

TEST_F(Endings, TheLoginPaysTheFullSections) {
    ASSERT_TRUE(startsWith("triple_collection"));
    // The first two sections take 10 and 20, so 35 fills both and leaves 5; the spins come from
    // the second, at index 1.
    setRecord(event<CollectActivity>(), [](ActivityData& record) { record.collectCount = 35; });
    const auto spins = player().Spins() + event<CollectActivity>().getCollectItems().at(1)->item->itemCount;
    ASSERT_TRUE(comesBackAfterTheEnd() && taps("btnCollect"));
    expectPaidAndGone(spins);
}

TEST_F(Endings, TheLoginPaysTheBagsOfHuntAndBooth) {
    ASSERT_TRUE(startsWith("treasure_hunt,target_shooting"));
    setRecord(event<TreasureHuntActivity>(), putSpinsIntoTheBag);
    setRecord(event<TargetShootingActivity>(), putSpinsIntoTheBag);
    const auto spins = player().Spins();
    ASSERT_TRUE(comesBackAfterTheEnd() && taps("btnCollect"));
    // Waiting for the spins to rise shows that the first bag was paid, so the next tap meets the
    // second one. Two bags of 25 make the 50 below.
    ASSERT_TRUE(comes([&] { return player().Spins() > spins; }) && taps("btnCollect", 3));
    expectPaidAndGone(spins + 50);
}

TEST_F(Endings, TheLoginPaysAFullPicture) {
    ASSERT_TRUE(startsWith("jigsaw"));
    setRecord(event<JigsawActivity>(),
              [](ActivityData& record) { record.pieces = {0, 1, 2, 3, 4, 5, 6, 7, 8}; });
    const auto spins = player().Spins() + event<JigsawActivity>().getRewardItems().at(0)->itemCount;
    // One popup is left standing by collectsAll(1), because the picture's screen is closed by its
    // own button.
    ASSERT_TRUE(comesBackAfterTheEnd() && taps("btnCollect") && collectsAll(1) && taps("btnClose"));
    expectPaidAndGone(spins);
}

TEST_F(Endings, TheLoginPaysAMissionThatWasFullInTime) {
    ASSERT_TRUE(startsWith("skerrin_quest"));
    // The count is set while the event still runs, so the mission is full before the clock jumps.
    setRecord(event<ZezizoQuestActivity>(), [](ActivityData& record) { record.questParam = 1'000'000; });
    const auto spins = player().Spins();
    ASSERT_TRUE(comesBackAfterTheEnd());
    ASSERT_TRUE(comes([] { return ui().ExistsUI<SystemRewardController>(); }));
    pause(1);
    picture("earned");
    EXPECT_THAT(texts(), Contains("These rewards are yours!"));
    ASSERT_TRUE(taps("btnCollect"));
    expectPaidAndGone(spins + 10);
}

TEST_F(Endings, TheLastPictureEndsTheJigsaw) {
    ASSERT_TRUE(startsWith("jigsaw"));
    auto& jigsaw = event<JigsawActivity>();
    setRecord(jigsaw, [](ActivityData& record) {
        // Pictures are counted from 0 and there are three, so index 2 with all nine pieces leaves
        // nothing to follow.
        record.jigsawIndex = 2, record.pieces = {0, 1, 2, 3, 4, 5, 6, 7, 8};
    });
    jigsaw.onEntranceClicked();
    ASSERT_TRUE(taps("btnCollect") && collectsAll(1));
    picture("jigsaw_last");
    EXPECT_THAT(texts(), Not(Contains(StartsWith("Ends in"))));
    ASSERT_TRUE(taps("btnClose") && comesToRest());
    EXPECT_FALSE(jigsaw.isOpen());
    expectTheServersTotals();
}

TEST_F(Endings, TwoPicturesThatAreFullAtTheEndArePaidInARow) {
    ASSERT_TRUE(startsWith("jigsaw"));
    setRecord(event<JigsawActivity>(),
              [](ActivityData& record) { record.pieces = {0, 1, 2, 3, 4, 5, 6, 7, 8}; });
    onServer([](Player& booked, Realm& realm) {
        // Nine spare tokens are enough for a second picture once the first is paid, which takes
        // the index from 0 to 2.
        joinedEvents(booked, realm).front()->run().state["spareTokens"] = 9;
    });
    endWhilePlaying();
    // Without waiting for the first reward popup to go, the second tap could land on the same
    // button again.
    ASSERT_TRUE(taps("btnCollect", 3) && comes([] { return !ui().ExistsUI<PieceRewardPopController>(); }));
    ASSERT_TRUE(taps("btnCollect", 3) && collectsAll(1) && taps("btnClose") && comesToRest());
    EXPECT_EQ(event<JigsawActivity>().getJigsawIndex(), 2);
    expectTheServersTotals();
}

TEST_F(Endings, ACountdownThatRunsOutDropsItsSentence) {
    ASSERT_TRUE(startsWith("jigsaw"));
    event<JigsawActivity>().onEntranceClicked();
    pause(1);
    // Holding on to this screen lets both checks read its own texts, before and after the end.
    const Object& screen = ui().FindUI<PieceIntroduceController>()->object();
    EXPECT_THAT(texts(screen), Contains(StartsWith("Ends in")));
    endWhilePlaying();
    EXPECT_THAT(texts(screen), Contains("Finished"));
}

TEST_F(Endings, AHuntThatEndsUnderThePlayersHammerLetsThemLeaveWithTheBag) {
    ASSERT_TRUE(startsWith("treasure_hunt"));
    // With its guide unfinished, the hunt would open with steps that take the taps meant for the
    // jar.
    GuideUtil::SetGuideFinished(GuideStep::TreasureHuntStart);
    setRecord(event<TreasureHuntActivity>(), putSpinsIntoTheBag);
    const auto spins = player().Spins();
    event<TreasureHuntActivity>().onEntranceClicked();
    pause(3);
    endWhilePlaying();
    // The jar is tapped after the end, so a notice answers it; the way out must still lead past
    // the bag.
    tapPlaceOf(Object::findFirst<TreasureJarHelper>()->jarButton->object());
    ASSERT_TRUE(confirmsNotice() && taps("backNode") && taps("btnCollect"));
    expectPaidAndGone(spins + 25);
}

TEST_F(Endings, ABoothThatClosesLetsThePlayerLeaveWithTheBag) {
    ASSERT_TRUE(startsWith("target_shooting"));
    setRecord(event<TargetShootingActivity>(), putSpinsIntoTheBag);
    const auto spins = player().Spins();
    event<TargetShootingActivity>().onEntranceClicked();
    endWhilePlaying();
    ASSERT_TRUE(taps("btnClose") && taps("btnCollect"));
    expectPaidAndGone(spins + 25);
}
