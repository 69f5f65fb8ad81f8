/*
 * Plays the voyages and the road race against the server's routes alone, with no client. join()
 * logs in, finds the event's id and keeps its configuration in entry; call() then adds that id to
 * each request, and record() gives the server's own state to read or to rig. The cases check which
 * error a wrong request gets, that a repeated request is answered alike and booked once, and that
 * the pay adds up.
 */
#include "server/routes/events/event.h"
#include "tests/server/realm_test.h"

namespace {

// The server's side of the voyages and the road race.
class JourneyRules : public RealmTest {
protected:
    JourneyRules() : RealmTest(3) {}

    void join(const std::string& name) {
        realm.settings["events"] = name;
        // The list is copied into a Json that lives as long as the loop. If the event is not
        // listed, id keeps its old value.
        for (const Json& listed : Json(logIn()["activityConfig"]))
            if (listed["activityName"] == name) id = listed["activityId"];
        entry = call("joinActivity", {{"activityIds", {id}}})["activityConfig"][std::to_string(id)];
    }
    Json call(const std::string& route, Json body = Json::object()) {
        body["activityId"] = id;
        return ask("logic.activityHandler." + route, body);
    }
    // The reference leads into the server's state, so a test can change it in place. It is looked
    // up anew at each call, and throws once the event is no longer joined.
    ActivityData& record() {
        for (const auto& event : joinedEvents(player, realm))
            if (event->id() == id) return event->record();
        throw std::logic_error("not joined");
    }
    static int error(const Json& reply) { return reply.value("errorCode", 0); }

    // With the same item under all four cups it does not matter which one the server draws. The
    // four share one object, so a single cup is changed by replacing its pointer.
    void hideUnderAllCups(const Item& item) { record().items.assign(4, std::make_shared<Item>(item)); }
    // Dead on the stage that it stands on, with three prizes left.
    void meetClown(const std::string& route, const std::string& stageKey) {
        // Nothing but clowns, so the draw must be one, told as item type -1. Then seven spins go
        // under all cups and the opened one is emptied, which leaves three prizes for a revival.
        hideUnderAllCups({ItemType::None, 0});
        ASSERT_EQ(call(route, {{stageKey, record().stage}})["item"]["itemType"], -1);
        hideUnderAllCups({ItemType::Spins, 7});
        record().items[record().lastItemIndex] = Item::ITEM_NONE;
    }

    int id = 0;
    Json entry;
};

TEST_F(JourneyRules, OnlyStagesThatAreNotSafeHideAClownAndTheEndPaysAll) {
    join("voyage_gem");
    player.gems = 100'000;
    EXPECT_EQ(entry["votGemsStore"]["products"].size(), 3u);
    EXPECT_EQ(error(call("quitVoyageGem", {{"reason", 2}})), 409);
    for (int stage = 0; stage < 10; ++stage) {
        EXPECT_EQ(record().items.size(), 4u);
        // The condition counts as 0 or 1: no clown on stages 0, 4 and 9, and exactly one on the
        // others.
        EXPECT_EQ(std::ranges::count(record().items, ItemType::None, &Item::itemType),
                  stage != 0 && stage % 5 != 4);
        if (call("openDiceCupGem", {{"stageIndex", stage}})["item"]["itemType"] == -1)
            EXPECT_NE(call("reviveVoyageGem", {{"stageIndex", stage}})["item"]["itemType"], -1);
    }
    EXPECT_EQ(error(call("openDiceCupGem", {{"stageIndex", 10}})), 408);
    const Json paid = call("quitVoyageGem", {{"reason", 2}});
    // One item for each of the ten stages, revived ones included, and the final reward on top.
    EXPECT_EQ(paid["items"].size(), 10 + entry["finalRewardItems"].size());
    EXPECT_FALSE(paid.contains("activityData"));
}

TEST_F(JourneyRules, AVoyagesRequestThatComesAgainGetsItsAnswerAndIsBookedOnce) {
    join("voyage");
    EXPECT_EQ(record().guid, id);
    hideUnderAllCups({ItemType::Spins, 5});
    const Json opened = call("openDiceCup", {{"stage", 0}});
    EXPECT_EQ(call("openDiceCup", {{"stage", 0}}), opened);
    EXPECT_EQ(error(call("openDiceCup", {{"stage", 5}})), 409);

    meetClown("openDiceCup", "stage");
    player.coins = record().reviveCoins - 1;
    EXPECT_EQ(error(call("reviveVoyage", {{"stage", 1}})), 407);
    // Coins for three revivals: after the request and its repetition two thirds are left, so it
    // was charged once.
    player.coins = 3 * record().reviveCoins;
    const Json revived = call("reviveVoyage", {{"stage", 1}});
    EXPECT_EQ(revived["item"]["itemCount"], 7);
    EXPECT_EQ(call("reviveVoyage", {{"stage", 1}}), revived);
    EXPECT_EQ(player.coins, 2 * record().reviveCoins);

    const int spins = player.spins;
    const Json left = call("quitVoyage", {{"reason", 1}});
    EXPECT_EQ(call("quitVoyage", {{"reason", 1}}), left);
    EXPECT_EQ(player.spins, spins + 5) << "the seven still lie under a cup";
}

TEST_F(JourneyRules, ATicketsVoyagePaysByItsReasonAndForgetsTheOneBefore) {
    // Reason 1 pays the five spins of stage 0, while 3 and 4 pay nothing. The last round repeats
    // the first with the same id: it would pay more than five if loot from an earlier ticket were
    // still there.
    for (const auto& [reason, spinsPaid] : {std::pair{1, 5}, {3, 0}, {4, 0}, {1, 5}}) {
        realm.give(player, Item(ItemType::ItemToActivity, 1, id = 2501));
        call("joinActivity", {{"activityIds", {id}}});
        hideUnderAllCups({ItemType::Spins, 5});
        call("openDiceCupGem", {{"stageIndex", 0}});
        meetClown("openDiceCupGem", "stageIndex");
        player.gems = 0;
        EXPECT_EQ(error(call("reviveVoyageGem", {{"stageIndex", 1}})), 410);
        if (reason == 3) {
            EXPECT_EQ(error(call("reviveVoyageGem", {{"stageIndex", 1}, {"reviveByAd", 1}})), 0);
            meetClown("openDiceCupGem", "stageIndex");
            // The first revival moved the voyage on to stage 2, and a second one by ad is refused.
            EXPECT_EQ(error(call("reviveVoyageGem", {{"stageIndex", 2}, {"reviveByAd", 1}})), 411);
        }
        const int spins = player.spins;
        call("quitVoyageGem", {{"reason", reason}});
        EXPECT_EQ(player.spins - spins, spinsPaid) << reason;
    }
}

TEST_F(JourneyRules, TheRoadIsRunToItsEndByItsMapAndEachBoxPaysOnce) {
    join("west_rush");
    const auto turn = [&](int bet) { return call("runTrailWheel2", {{"bet", bet}, {"seq", ++seq}}); };
    EXPECT_EQ(error(turn(1)), 32);
    realm.give(player, Item(ItemType::TrailWheelToken, 5000));
    EXPECT_EQ(error(turn(4)), 32);
    EXPECT_EQ(error(call("claimTrailActivityReward")), 400);

    std::map<int, int> marks;  // by step, as first told
    int dashes = 0, finds = 0;
    for (int from = 0; from < 3000; from = record().trailCount) {
        const Json reply = turn(2);
        // turn() raises seq again, so the same request goes out twice and must get the same reply.
        --seq;
        ASSERT_EQ(turn(2), reply);
        // A mark holds the place within its stage of 50 times ten, plus the kind: 132 under stage
        // 2 is step 113, kind 2. try_emplace keeps what was told first, so a tile that changes
        // later is caught.
        for (const auto& [stage, entries] : record().stageMap)
            for (int mark : entries)
                ASSERT_EQ(marks.try_emplace(stage * 50 + mark / 10, mark % 10).first->second, mark % 10);
        // The map reaches from the stage where the move began to four stages past its end: from
        // 140 to 160 it holds stages 2 to 7.
        ASSERT_EQ(record().stageMap.begin()->first, from / 50);
        ASSERT_EQ(record().stageMap.rbegin()->first, record().trailCount / 50 + 4);

        const auto markOf = [&](int step) { return marks.contains(step) ? marks[step] : -1; };
        const int steps = 2 * entry["grids"][reply["gridIndex"].get<int>()].get<int>();
        // Kind 2 doubles the move: ten steps from 100 onto such a tile end on 120. The dash
        // happens once, even if it ends on another such tile, and the road stops at 3000.
        const bool dash = markOf(from + steps) == 2;
        const int to = std::min(from + (dash ? 2 : 1) * steps, 3000);
        ASSERT_EQ(reply["hasDash"], int{dash});
        ASSERT_EQ(record().trailCount, to);
        ASSERT_EQ(reply.contains("trailItem"), markOf(to) == 0 || markOf(to) == 1);
        dashes += dash;
        finds += reply.contains("trailItem");
    }
    // The product is zero if either kind was never met, and then the checks above would have
    // proved too little.
    EXPECT_GT(dashes * finds, 0);
    EXPECT_EQ(error(turn(1)), 405);

    for (const Json& milestone : entry["collectReward"]["rewardsData"]) {
        const int step = milestone["collectCount"];
        // A box has no mark on its tile or on the next.
        EXPECT_FALSE(marks.contains(step) || marks.contains(step + 1));
        const Json paid = call("claimTrailActivityReward", {{"seq", step}});
        EXPECT_EQ(paid["items"][0]["itemCount"], milestone["item"]["itemCount"]);
        EXPECT_EQ(call("claimTrailActivityReward", {{"seq", step}}), paid) << "sent again";
    }
    const int spins = player.spins;
    call("claimTrailActivityReward");
    EXPECT_EQ(player.spins, spins);
}

}  // namespace
