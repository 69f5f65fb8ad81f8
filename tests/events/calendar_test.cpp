/*
 * Drives the server's event rules directly, without a game client: what the calendar shows at a
 * given hour, and how joining, building, spinning and claiming pay. The setting "events" decides
 * what is on, and realm.skip moves the clock across starts and ends. The login lists the open
 * events, their ids go into a join request, and later claims act on the records that the join left
 * with the player. Since the tests hold the same player and realm as the routes, they can prepare
 * buildings or coins by hand and compare balances before and after a request.
 */
#include "server/routes/events/calendar.h"

#include <set>

#include "game/data/records/activity_type.h"
#include "tests/server/realm_test.h"

namespace {

class EventRules : public RealmTest {
protected:
    EventRules() : RealmTest(3) {}

    // Opens them by the setting, and joins them as a client does. Gives the join's reply.
    Json join(std::string events) {
        realm.settings["events"] = events;
        Json ids = Json::array();
        // The copy into a Json keeps the list alive for the loop; a reference into the login's
        // temporary reply would dangle.
        for (const Json& entry : Json(logIn()["activityConfig"])) ids.push_back(entry["activityId"]);
        return ask("logic.activityHandler.joinActivity", {{"activityIds", ids}});
    }
    Json buildHouse() {
        // The request names the level that the house has now, so it is read afresh for each call.
        const int level = player.island->buildings[0];
        return ask("logic.islandHandler.buildOrFix",
                   {{"islandId", player.island->id}, {"buildingType", 0}, {"buildingLevel", level}});
    }
    Json finishIsland() {
        const int top = realm.islandOf(player).maxBuildingLevel;
        // One building is a single step short of the top, so the one build below finishes the
        // island. The coins are set high to cover its price on whichever island the player is.
        player.island->buildings = {top - 1, top, top, top, top};
        player.coins = 1'000'000'000;
        return buildHouse();
    }
};

TEST_F(EventRules, AtAnyHourThreeToFiveAreOnAndNoneOnTheFirstIsland) {
    realm.settings["events"] = "";
    std::map<int32_t, std::pair<const CalendarRow*, int64_t>> byId;
    // Two weeks, hour by hour: 336 instants, so weekly patterns are met twice.
    for (int hour = 0; hour < 2 * 168; ++hour) {
        const int64_t time = realm.now() + hour * Realm::hourMs;
        int passing = 0;
        for (const Showing& showing : Calendar::between(realm, time, time)) {
            const int type = showing.row->type;
            const bool isOffer = type == ActivityType::MULTI_TIERS_PACK ||
                                 type == ActivityType::SPECIAL_OFFER || type == ActivityType::COUPON;
            // Offers, and showings of a week or longer, are left out of the three to five.
            passing += !isOffer && showing.endTime - showing.startTime < 7 * Realm::dayMs;
            EXPECT_FALSE(showing.row->isFor(1)) << showing.row->name;
            const std::pair run(showing.row, showing.startTime);
            // emplace keeps the first run stored under an id and returns it. A later hour of the
            // same showing compares equal; another row or another start under that id does not.
            EXPECT_EQ(byId.emplace(showing.id, run).first->second, run) << "two showings share an id";
        }
        // The message names the hour of the week. For Unix time, whose epoch was a Thursday,
        // adding 72 makes hour 0 Monday 00:00 UTC.
        EXPECT_TRUE(passing >= 3 && passing <= 5)
            << passing << " in hour " << (time / Realm::hourMs + 72) % 168;
    }
}

// An event's download brings the tickets' pictures of the level that it opens with; no later level fetches any.
TEST_F(EventRules, ABoardHasTheSameTicketsOnEachLevel) {
    for (const auto& row : Calendar::rows(realm)) {
        if (row->type != ActivityType::TOKEN_WHEEL && row->type != ActivityType::TARGET_SHOOTING) continue;
        // A set of sets collapses equal levels: three levels with tickets {a, b} leave one entry,
        // and a level with {a} alone would add a second. A row without levels leaves none and
        // fails too.
        std::set<std::set<int32_t>> ticketsOfLevels;
        for (const Json& level : row->config["levels"]) {
            std::set<int32_t> tickets;
            for (const auto& prize : as<Items>(level))
                if (prize->itemType == ItemType::ItemToActivity) tickets.insert(prize->itemId);
            ticketsOfLevels.insert(tickets);
        }
        EXPECT_EQ(ticketsOfLevels.size(), 1u) << row->name;
    }
}

TEST_F(EventRules, OneIsAnnouncedThenJoinedThenClosedAndForgotten) {
    // The times are seconds from the realm's start, so the boom opens after 10 minutes and ends
    // after 20. The unknown name must not disturb the entry beside it.
    realm.settings["events"] = "coin_boom:600:1200,no_such_event";
    EXPECT_TRUE(logIn()["activityConfig"].empty());
    const Json future = ask("logic.activityHandler.getFutureOpenActivity")["activityConfig"];
    ASSERT_EQ(future.size(), 1);
    const Json id = future.front()["activityId"];
    // Returns the value by copy, since the reply is a temporary. A path that the reply lacks reads
    // as null, which the last check relies on.
    const auto status = [&](const char* route, Json body, const char* pointer) {
        return ask(std::string("logic.activityHandler.") + route, body)[Json::json_pointer(pointer)];
    };
    // Joining ahead of the start is answered, but with status 0, not open.
    EXPECT_EQ(status("joinActivity", {{"activityIds", {id}}}, "/activityData/0/activityStatus"), 0);

    realm.skip(10 * Realm::minuteMs);
    EXPECT_EQ(status("joinActivity", {{"activityIds", {id}}}, "/activityData/0/activityStatus"), 1);
    EXPECT_EQ(logIn()["activityData"].size(), 1);

    realm.skip(10 * Realm::minuteMs);
    // The first query after the end still finds the record and reports it closed. The login that
    // follows drops it, so the second query finds nothing.
    EXPECT_EQ(status("queryActivityInfo", {{"activityId", id}}, "/activityInfo/activityStatus"), 0);
    EXPECT_TRUE(logIn()["activityData"].empty());
    EXPECT_TRUE(status("queryActivityInfo", {{"activityId", id}}, "/activityInfo").is_null());
}

TEST_F(EventRules, TwoCoinBoomsPayOnceForEachUnitOfTheBet) {
    join("coin_boom");
    // The second boom comes from a ticket, on top of the one in the setting.
    realm.give(player, Item(ItemType::ItemToActivity, 1, 2001));
    ask("logic.activityHandler.joinActivity", {{"activityIds", {2001}}});
    int booms = 0;
    for (int i = 0; i < 20; ++i) {
        const int64_t before = player.coins;
        Json reply = spin(2);
        const auto won = Item::Parse(reply["spinResult"]["item"]);
        const int64_t coins = won->itemType == ItemType::Coin ? won->itemCount : 0;
        // Item and bonus are counted for one unit of the bet, and the player gets both times the
        // bet. With 1000 coins the bonus is 500 and the balance rises by 2 * 1500 = 3000. The
        // division rounds down before the bet multiplies: 15 coins give 2 * (15 + 7) = 44. A prize
        // other than coins must leave the balance alone.
        EXPECT_EQ(player.coins - before, 2 * (coins + coins / 2));
        EXPECT_EQ(as<int64_t>(member(reply["boomReward"], "itemCount")), coins / 2);
        booms += coins > 0;
    }
    // Without one coin prize among the 20 spins, the checks above would have compared zeros.
    EXPECT_GT(booms, 0);
}

TEST_F(EventRules, AnItemIsUsedOnceAndASecondMakesItsEventLonger) {
    const Item mania(ItemType::ItemToActivity, 1, 1901);
    const int64_t first = realm.give(player, mania)->guid, second = realm.give(player, mania)->guid;
    // Joins with the given guids, keyed by the event's id as text, and returns the event's whole
    // length, not the time left.
    const auto minutesAfter = [&](Json guids) {
        Json record =
            ask("logic.activityHandler.joinActivity",
                {{"activityIds", {1901}}, {"activityItemGuidMap", {{"1901", guids}}}})["activityData"][0];
        return (record["endTime"].get<int64_t>() - record["startTime"].get<int64_t>()) / Realm::minuteMs;
    };
    EXPECT_EQ(minutesAfter(Json::array()), 30);  // the oldest
    // The join before has used up the first item, so naming it again adds nothing.
    EXPECT_EQ(minutesAfter({first}), 30);
    EXPECT_EQ(minutesAfter({second}), 60);
    EXPECT_TRUE(player.activityItems.empty());

    // The mania takes 30 percent off: a price of 1000 becomes 700.
    EXPECT_EQ(buildHouse()["costCoins"], realm.unitPrice(player) * 70 / 100);
    // An hour outlasts the 60 minutes that both items gave, so the next step costs the full price.
    realm.skip(Realm::hourMs);
    player.coins = 1'000'000;
    EXPECT_EQ(buildHouse()["costCoins"], realm.islandOf(player).buildings[0]->prices[1]);
}

TEST_F(EventRules, OnlyABubbleThatWasHandedOutPaysAndOnlyOnce) {
    const Json id = join("lucky_bubble")["activityData"][0]["activityId"];
    player.spins = 1000;
    Json reply;
    while (!reply.contains("activityData") && seq < 200) reply = spin();
    // The loop ends at the first spin that brings bubbles, or when seq reaches 200, so bad luck
    // cannot hang the test.
    const Json bubble = reply["activityData"][0]["bubbles"][0];
    // Bubbles are told in the spin's reply; a later query does not list them.
    EXPECT_TRUE(
        ask("logic.activityHandler.queryActivityInfo", {{"activityId", id}})["activityInfo"]["bubbles"]
            .empty());

    Json greedy = bubble;
    greedy["itemCount"] = 999'999'999;
    // Adds coins and spins together, so a bubble may pay in either.
    const auto pays = [&](const Json& wished) {
        const int64_t before = player.coins + player.spins;
        ask("logic.activityHandler.claimBubbles", {{"bubbles", {wished}}});
        return player.coins + player.spins - before;
    };
    // A bubble with a changed count pays nothing and does not use up the real one, which the loop
    // below still claims in full.
    EXPECT_EQ(pays(greedy), 0);
    for (const Json& handedOut : reply["activityData"][0]["bubbles"])
        EXPECT_EQ(pays(handedOut), handedOut["itemCount"]);
    EXPECT_EQ(pays(bubble), 0);
}

TEST_F(EventRules, TheRushPaysTheHighestIslandOnceAndClosesAfterTheFourth) {
    Json joined = join("island_rush");
    const Json claim{{"activityId", joined["activityData"][0]["activityId"]}};
    const Json prizes = joined["activityConfig"].front()["islandRushReward"];
    const auto asks = [&] { return ask("logic.activityHandler.claimIslandRushReward", claim); };
    // No island has been finished since the join, so there is nothing to claim, but the refusal
    // still carries the balance.
    EXPECT_EQ(asks()["errorCode"], 400);
    EXPECT_EQ(asks()["coins"], player.coins);

    // From island 3 to island 5. The prize is that of island 5 alone, not those of 4 and 5
    // together.
    finishIsland(), finishIsland();
    const int before = player.spins;
    const Json paid = asks();
    EXPECT_EQ(asks(), paid);  // as after a lost answer
    EXPECT_EQ(player.spins - before, prizes["5"][0]["itemCount"]);
    EXPECT_EQ(paid["activityInfo"]["rewardIslandId"], 5);

    // These finishes go on from 5 past 7. The fourth island after the start is 7, where the rush
    // stops and closes.
    finishIsland(), finishIsland(), finishIsland();
    const Json last = asks()["activityInfo"];
    EXPECT_EQ(last["rewardIslandId"], 7);
    EXPECT_EQ(last["activityStatus"], 0);
}

TEST_F(EventRules, TheMasterPaysWhatItsIntroductionShows) {
    const Json promised = join("island_master")["activityConfig"].front()["islandMasterReward"]["items"];
    // The first finish pays no prize that the test looks at; the master's is expected with the
    // second.
    finishIsland();
    Json reply = finishIsland();
    EXPECT_EQ(reply["islandMasterReward"]["items"], promised);
    // The balance in the reply must be the final one, with the price and the prize both settled.
    EXPECT_EQ(reply["coins"], player.coins);
}

}  // namespace
