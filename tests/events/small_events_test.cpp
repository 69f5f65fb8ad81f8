/*
 * Plays limited-time events against a test server, from the arrival of an icon to its end. A test
 * opens a schedule with startsWith, moves time on with pass or minimise, and compares icons,
 * popups and profile. The server's record and the client's are separate, so a test that needs a
 * prize or an island on both sides has to set up both.
 */
#include "game/activities/boosts/coin_boom_activity.h"
#include "game/activities/entrances/activity_storage_controller.h"
#include "game/activities/island_prizes/island_rush_activity.h"
#include "game/activities/lucky_bubble/lucky_bubble_controller.h"
#include "game/activities/popups/activity_prompts.h"
#include "game/activities/popups/activity_tips.h"
#include "game/data/local_storage.h"
#include "game/flow/check_manager.h"
#include "server/routes/events/event.h"
#include "tests/events/event_test.h"

namespace {

TEST_F(EventTest, AnEventComesIsIntroducedOutlastsAReloginAndLeaves) {
    // The first event opens after 300 seconds and ends at 330, so 295 seconds in the background
    // stop just short of its opening.
    ASSERT_TRUE(startsWith("bet_blast:300:330,coin_boom"));
    const auto usualBets = KProfileManager::Instance().BetList();
    ASSERT_EQ(icons().size(), 1);
    const Object& coinBoom = icons()[0]->object();
    const float topPlace = coinBoom.position().y;
    ASSERT_TRUE(command("minimise 295"));
    listenTo({EventKeys::BetBlastEnd, EventKeys::ActivityEnd});
    for (int most = 20; icons().size() < 2 && most > 0; --most) pass(1);
    pass(1);
    ASSERT_EQ(icons().size(), 2);
    EXPECT_LT(coinBoom.position().y, topPlace);
    EXPECT_GT(KProfileManager::Instance().BetList().back(), usualBets.back());

    // The index comes from the type of the first icon, so their order does not matter. The
    // reference has to outlast the relogin.
    ActivityEntranceBase& blast = *icons()[icons()[0]->getActivityType() == ActivityType::BET_BLAST ? 0 : 1];
    EXPECT_TRUE(blast.getRedDotFlag());
    ASSERT_TRUE(tap(blast.object().name()));
    relogin();
    EXPECT_TRUE(shows("BetBlastIntroduceController"));
    EXPECT_FALSE(blast.getRedDotFlag());
    EXPECT_EQ(icons().size(), 2);

    pass(30);
    EXPECT_THAT(heard, ElementsAre("BetBlastEnd", "ActivityEnd"));
    EXPECT_EQ(icons().size(), 1);
    EXPECT_EQ(coinBoom.position().y, topPlace);
    EXPECT_EQ(KProfileManager::Instance().BetList(), usualBets);
}

TEST_F(EventTest, SevenIconsFoldIntoTheDrawerAndEachPosterOpens) {
    ASSERT_TRUE(
        startsWith("cards_boom,bet_blast,island_master,card_set_boost,lucky_bubble,island_mania,coin_boom,"
                   "island_rush,cross_promotion,next_version_event"));
    // Ten events are open, yet only five icons show until the drawer is opened, which brings all
    // ten.
    EXPECT_EQ(icons().size(), 5);
    ASSERT_TRUE(tap("btnStorage"));
    pass(0.5);
    EXPECT_EQ(icons().size(), 10);
    listenTo({EventKeys::UpdateActivityIconPos});

    for (const auto& [id, event] : events().getActivityMap()) {
        event->onEntranceClicked();
        pass(1);
        EXPECT_EQ(ui().PopupCount(), 1) << event->getActivityName();
        ASSERT_TRUE(tap("btnClose"));
        pass(0.5);
    }
    ActivityLoadingIntroduceController::createAndPopup();
    pass(1);
    ASSERT_TRUE(tap("btnGo"));
    pass(0.5);
    EXPECT_EQ(ui().PopupCount(), 0);
    EXPECT_THAT(heard, IsEmpty());  // no icon has come or gone
}

TEST_F(EventTest, AWonBoomHidesTheScheduledOneUntilItEnds) {
    ASSERT_TRUE(startsWith("coin_boom,island_rush"));
    const auto shownBoom = [] {
        std::vector<int> ids;
        for (const auto* icon : icons())
            if (icon->getActivityType() == ActivityType::COIN_BOOM) ids.push_back(icon->getActivityId());
        return ids;
    };
    const std::vector<int> scheduled = shownBoom();
    ItemToActivityTipController::createAndPopup(2001, Vec3(0), 0.5f);
    EXPECT_EQ(textOf("coinBoomDiscountLabel"), "150%");
    pass(1);

    Shared<Item> item;
    // The item goes to the server's record and to the client's profile alike, as the join is asked
    // for by the client and granted by the server.
    onServer([&](Player& player, Realm& realm) {
        item = realm.give(player, Item(ItemType::ItemToActivity, 1, 2001));
    });
    KProfileManager::Instance().addItemToActivity(item);
    events().itemJoinActivity(false);
    pass(2);
    EXPECT_THAT(shownBoom(), ElementsAre(2001));
    // Moves the end to 200'000 ms from now on the server. The relogin brings it to the client, and
    // 200 seconds in the background then reach it.
    onServer([](Player& player, Realm& realm) {
        for (const auto& event : openEvents(player, realm))
            if (event->id() == 2001) event->record().endTime = realm.now() + 200'000;
    });
    relogin();
    EXPECT_EQ(CoinBoomActivity::getOpenCoinBoomActivity()->getActivityId(), 2001);

    ASSERT_TRUE(command("minimise 200"));
    pass(6);
    EXPECT_EQ(shownBoom(), scheduled);
}

TEST_F(EventTest, AWonEventWhoseJoinMeetsADroppedConnectionRunsAllTheSame) {
    ASSERT_TRUE(startsWith("none"));
    // In the first case the server gets the join but its answer is lost; in the second the
    // connection is gone before the join is asked for. Both must use up the item on both sides.
    for (const auto& [id, arrives] : {std::pair{2001, true}, {1901, false}}) {
        Shared<Item> item;
        onServer([&](Player& player, Realm& realm) {
            item = realm.give(player, Item(ItemType::ItemToActivity, 1, id));
        });
        KProfileManager::Instance().addItemToActivity(item);
        const std::size_t before = logins().size();
        if (arrives) {
            server.misbehave({GameServer::Fault::Drop}, "joinActivity");
            events().itemJoinActivity(false);
            pass(0.5);
        }
        server.dropConnections();
        if (!arrives) events().itemJoinActivity(false);
        ASSERT_TRUE(hearsLogins(before + 1));
        pass(20);
        const ActivityBase* event = events().getActivity(id);
        ASSERT_TRUE(event && event->isOpen()) << id;
        EXPECT_TRUE(std::ranges::any_of(icons(), [&](auto* icon) {
            return icon->getActivityType() == event->getActivityType() && !icon->isLoadingPlaceholder();
        }));
        EXPECT_THAT(profile().activityItems, IsEmpty());
        onServer([](Player& player, Realm&) { EXPECT_THAT(player.activityItems, IsEmpty()); });
    }
}

TEST_F(EventTest, BubblesWaitWhileThePlayerIsAwayAndPayOnce) {
    ASSERT_TRUE(startsWith("lucky_bubble"));
    const int id = events().getActivityByType(ActivityType::LUCKY_BUBBLE)->getActivityId();
    const Item prize(ItemType::Spins, 12);
    onServer([&](Player& player, Realm& realm) {
        // Puts the same prize into the server's state, so that it has something to pay when the
        // bubble is claimed.
        openEvents(player, realm)[0]->state()["unclaimed"] = Json::array({prize.ToJson()});
    });
    auto record = std::make_shared<ActivityData>(*events().getActivityData(id));
    // The null entry is passed over, so three entries make two bubbles.
    record->bubbles = {std::make_shared<Item>(prize), nullptr, std::make_shared<Item>(ItemType::Coin, 5000)};
    events().updateOneActivity(record);
    pass(0.3);
    EXPECT_FALSE(Object::findShown("bubbleBtn")) << "they still wait below the screen";
    pass(8);
    EXPECT_TRUE(Object::findShown("bubbleBtn"));

    const auto bubbles = [] { return ui().object().allInChildren<LuckyBubbleItem>(); };
    ASSERT_EQ(bubbles().size(), 2);
    const Object& first = bubbles()[0]->object();
    const float height = first.position().y;
    // Twenty seconds away from the scene must not move the bubble, or it could drift off before
    // the player is back.
    fire(EventKeys::ExitPlayerScene);
    pass(20);
    fire(EventKeys::ReturnToPlayerScene);
    EXPECT_EQ(first.position().y, height);

    const int spins = profile().spins;
    // Both clicks come before another frame, so the second one meets a claim that is still under
    // way.
    callAction(first, "onClick"), callAction(first, "onClick");
    pass(12);
    EXPECT_EQ(server.requests("claimBubbles").size(), 1);
    EXPECT_EQ(profile().spins - spins, 12);
    EXPECT_THAT(bubbles(), IsEmpty());

    // The copy takes the bubble list along, so the closed flag alone has to prevent another
    // launch.
    record = std::make_shared<ActivityData>(*record);
    record->isOpen = false;
    events().updateOneActivity(record);
    EXPECT_THAT(bubbles(), IsEmpty()) << "the end of the event launches none again";
}

class IslandRush : public EventTest {
protected:
    void SetUp() override { ASSERT_TRUE(startsWith("island_rush")); }
    // Both sides must agree on the island, or the claim is refused, as a later test shows.
    void reach(int island) {
        onServer([&](Player& player, Realm&) { player.island->id = island; });
        KProfileManager::Instance().SetIslandId(island);
    }
    void collect() {
        pass(5.5);
        ASSERT_TRUE(tap("btnCollect"));
        pass(8);
    }
    static float rope() { return Object::findShown("progressImage")->get<Image>()->fill; }
};

TEST_F(IslandRush, OnlyTheHighestIslandReachedWaitsToBeClaimed) {
    IslandRushActivity& rush = *IslandRushActivity::getIslandRushActivity();
    // The keys come unsorted. The one that is no number is dropped, and so is 20, which leaves
    // four islands in rising order.
    rush.updateActivityConfig(
        parseJson(R"({"islandRushReward": {"15": [], "3": [], "x": [], "10": [], "6": [], "20": []}})"));
    EXPECT_THAT(rush.getIslandIdList(), ElementsAre(3, 6, 10, 15));
    // Mark, island, slot: with 3 as the mark, island 5 has not reached 6, island 7 has passed it
    // and gets index 1, and 25 goes straight to the highest, index 3. Island 2 is below the first
    // prize.
    const std::tuple<int, int, std::optional<std::size_t>> cases[] = {
        {3, 3, {}}, {3, 5, {}}, {3, 7, 1}, {3, 25, 3}, {1, 2, {}}};
    for (const auto& [mark, island, slot] : cases) {
        rush.getActivityData()->rewardIslandId = mark;
        KProfileManager::Instance().SetIslandId(island);
        EXPECT_EQ(rush.indexToClaim(), slot) << mark << " on " << island;
    }
}

TEST_F(IslandRush, TheFlagClimbsThePrizeIsPaidAndItsItemStartsAnEvent) {
    reach(5);
    const Routine step = runStep(LoginCheck::ActivityReward);
    pass(0.5);
    EXPECT_EQ(rope(), 0);
    // Neither of these may close the popup while the prize waits: collect still finds its button
    // afterwards.
    ASSERT_TRUE(tap("btnClose") && command("key back"));
    // The claim arrives but its answer is lost. Confirming the notice has to bring the prize after
    // all, with totals equal to the server's.
    server.misbehave({GameServer::Fault::Drop}, "claimIslandRushReward");
    collect();
    ASSERT_TRUE(confirmsNotice());
    pass(12);

    EXPECT_FLOAT_EQ(rope(), 0.35f);
    expectTotalsOfServer();
    EXPECT_TRUE(events().getActivityByType(ActivityType::ISLAND_MANIA));
    EXPECT_TRUE(step.isRunning());
    ASSERT_TRUE(tap("btnClose"));
    pass(1);
    EXPECT_FALSE(step.isRunning());
}

TEST_F(IslandRush, ARefusedClaimIsNotOfferedAgain) {
    KProfileManager::Instance().SetIslandId(4);  // of which the server knows nothing
    const Routine step = runStep(LoginCheck::ActivityReward);
    collect();
    ASSERT_TRUE(confirmsNotice());
    pass(2);
    // Unlike a lost answer, a refusal ends the step together with its popup.
    EXPECT_FALSE(step.isRunning());
    EXPECT_EQ(ui().PopupCount(), 0);
}

TEST_F(EventTest, TheMastersPrizeArrivesEvenWithoutItsPopup) {
    ASSERT_TRUE(startsWith("island_master"));
    const auto finishIsland = [] {
        CheckManager::Instance().setNewIslandReward(
            Reward::Parse(parseJson(R"({"items": [{"itemType": 2, "itemCount": 60}]})")));
        runStep(NewIslandCheck::IslandMasterReward);
    };
    // Taken once, so the totals add up: 60 with the popup, 120 after an event that has none, 180
    // with no event at all.
    const int spins = profile().spins;
    finishIsland();
    pass(1);
    ASSERT_TRUE(tap("btnGo"));
    pass(4);
    EXPECT_EQ(profile().spins - spins, 60);
    EXPECT_EQ(ui().PopupCount(), 0);

    events()
        .getActivityByType(ActivityType::ISLAND_MASTER)
        ->onInit({{"activityType", 14}, {"activityName", "gone"}});
    finishIsland();
    pass(4);
    EXPECT_EQ(profile().spins - spins, 120);

    setEvents("none");
    relogin();
    finishIsland();
    pass(4);
    EXPECT_EQ(profile().spins - spins, 180);
}

TEST_F(EventTest, ThePromotionShowsByItselfAsOftenADayAsItMay) {
    ASSERT_TRUE(startsWith("cross_promotion"));
    const auto showsAtLogin = [] {
        runStep(LoginCheck::CrossPromotion);
        pass(1);
        const bool shown = shows("CrossPromotionIntroduceController") && tap("btnGo") && tap("firstButton");
        pass(1);
        return shown;
    };
    // A stored count that cannot be read must not keep the promotion from showing.
    LocalStorage::SetString("com.example.reefracers_promotionShow", "what:ever");
    EXPECT_TRUE(showsAtLogin());
    EXPECT_TRUE(showsAtLogin());
    EXPECT_THAT(LocalStorage::GetString("CROSS_PROMOTION_APP"), HasSubstr("com.example.reefracers|"));
    // Two showings are the limit here. The third login shows nothing and also clears the
    // remembered app.
    EXPECT_FALSE(showsAtLogin());
    EXPECT_FALSE(LocalStorage::HasKey("CROSS_PROMOTION_APP"));
}

TEST_F(EventTest, APromotedAppThatIsInstalledIsReportedAndNotOfferedAgain) {
    Options::set("phone.apps", Json::array({"com.example.reefracers"}));
    ASSERT_TRUE(startsWith("cross_promotion"));
    EXPECT_FALSE(events().getActivityByType(ActivityType::CROSS_PROMOTION));

    // Left as if the promotion had been followed earlier, so that the login step finds the app
    // installed and reports it.
    LocalStorage::SetString("CROSS_PROMOTION_APP", "com.example.reefracers|7");
    runStep(LoginCheck::CrossPromotion);
    pass(1);
    EXPECT_FALSE(shows("CrossPromotionIntroduceController"));
    EXPECT_THAT(Files::read(App::options().data + "/services/analytics.jsonl").value_or(""),
                HasSubstr("cp_install"));
    // Options outlive the test, so the installed app has to go again.
    Options::set("phone.apps", nullptr);
}

}  // namespace
