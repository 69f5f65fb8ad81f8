/*
 * Checks the server's rules for the events by calling its routes and hooks directly, without a
 * client or its screens. A test joins its events, feeds them through attacks, raids, gifts or
 * direct changes to the record, moves the realm's clock where time matters, and then claims. The
 * helpers share the id of the first event joined, so join must come before the rest. Amounts are
 * small enough to be worked out by hand.
 */
#include "game/data/records/activity_data.h"
#include "game/data/records/collect_payout.h"
#include "server/routes/events/event.h"
#include "tests/server/realm_test.h"

namespace {

class CollectionRules : public RealmTest {
protected:
    CollectionRules() : RealmTest(3) {}

    // Joins these events; the first is the one that the test asks.
    void join(const std::string& names) {
        realm.settings["events"] = names;
        const Json entries = logIn()["activityConfig"];
        for (const Json& entry : entries) {
            // Each event is joined by its own request. The id kept is that of the event whose name
            // begins the list, even if times follow the name, as in "symbol_collection:0:60".
            ask("logic.activityHandler.joinActivity", {{"activityIds", {entry["activityId"]}}});
            if (names.starts_with(entry["activityName"].get<std::string>())) id = entry["activityId"];
        }
    }
    // Returns the server's own record, so that writing to it changes the event. It throws if the
    // event has gone.
    ActivityData& record() {
        for (const auto& event : joinedEvents(player, realm))
            if (event->id() == id) return event->record();
        throw std::logic_error("not joined");
    }
    Json asks(const std::string& route, Json body = Json::object()) {
        body["activityId"] = id;
        return ask("logic.activityHandler." + route, body);
    }
    void attack(int bet) {
        Request request{player, nothing, realm};
        Json reply = Json::object();
        // An attack brings three symbols for each unit of the bet, so a bet of 4 adds 12.
        eventsAtAttack(request, {bet, true, 0}, reply);
    }

    int id = 0;
    const Json nothing;
};

TEST(CollectPayout, CountsTheEventsSymbolOrAnyThree) {
    const CollectPayout pays(Json{{"slot1Symbol", 1}, {"slot2Symbol", 3}, {"slot3Symbol", 9}});
    // Two of the event's symbol pay 3, wherever they stand in the line. With anySymbol it takes
    // three alike, whichever they are, and two alike pay nothing.
    EXPECT_EQ(pays.ofLine({200, 1, 200}, 200), 3);
    EXPECT_EQ(pays.ofLine({4, 4, 4}, 200), 0);
    EXPECT_EQ(pays.ofLine({4, 4, 4}, CollectPayout::anySymbol), 9);
    EXPECT_EQ(pays.ofLine({4, 4, 1}, CollectPayout::anySymbol), 0);
}

TEST_F(CollectionRules, AClaimPaysEveryFullSectionAndOnlyTheBonusesOfTheBoom) {
    join("symbol_collection");
    EXPECT_EQ(asks("claimCollectActivityReward")["errorCode"], 400);
    attack(4);  // 12 of 10
    // The first section was filled during the boom and the second is filled after it, so a bonus
    // is due for section 0 alone. With the two sections' rewards that makes three items, and 33 -
    // 30 leaves 3 symbols.
    realm.skip(4 * Realm::hourMs);
    attack(7);  // 33 of 10 and 20
    EXPECT_THAT(record().boomSchedule->itemDic, testing::ElementsAre(testing::Key(0)));

    const Json paid = asks("claimCollectActivityReward");
    EXPECT_EQ(paid["items"].size(), 3u);
    EXPECT_EQ(paid["activityInfo"]["activityRewardIndex"], 2);
    EXPECT_EQ(paid["activityInfo"]["collectCount"], 3);
    const auto spins = player.spins;
    EXPECT_EQ(asks("claimCollectActivityReward"), paid);  // its answer was lost
    EXPECT_EQ(player.spins, spins);
}

TEST_F(CollectionRules, AnEndedCollectionStaysUntilItHasPaid) {
    join("symbol_collection:0:60");
    attack(4);
    realm.skip(Realm::hourMs);
    // The section filled by 12 symbols is still owed, so the login lists the event although it is
    // over. The claim closes it, and the next login no longer has it.
    ASSERT_EQ(logIn()["activityData"].size(), 1u);
    EXPECT_FALSE(ActivityData::Parse(asks("claimCollectActivityReward")["activityInfo"])->isOpen);
    EXPECT_TRUE(logIn()["activityData"].empty());
}

TEST_F(CollectionRules, OnlySymbolsRaiseTheHuntsSumOfHammersAndTheLastPrizeEndsIt) {
    join("treasure_hunt");
    EXPECT_EQ(record().tokenCount, 3);
    attack(11);  // 33 symbols at a rate of 30
    EXPECT_EQ(record().tokenCount, 4);
    attack(9);  // the three that were left make 30
    EXPECT_EQ(record().tokenCount, 5);
    realm.give(player, Item(ItemType::Treasure_Token, 100));
    int levels = 0;
    Json last;
    // The hunt goes on until an answer brings the grand reward. Each request takes a new seq, so
    // that it counts as a new blow and not as a repeated one.
    while (record().isOpen && !(last = asks("huntTreasure", {{"seq", ++seq}})).contains("grandReward")) {
        ASSERT_EQ(as<int>(member(last, "errorCode")), 0);
        ASSERT_EQ(record().tokenCount + record().totalCount, 2);
        levels += last["levelUp"].get<int>();
    }
    EXPECT_EQ(levels, 5);
    EXPECT_FALSE(record().isOpen);
    const auto spins = player.spins;
    asks("claimTreasure");
    EXPECT_GT(player.spins, spins + 275);
    EXPECT_TRUE(record().pendingRewards.empty());
}

TEST_F(CollectionRules, EggsTakeThePlaceOfAHolesCoins) {
    join("egg_raids");
    int eggs = 0;
    for (int raid = 0; raid < 20; ++raid) {
        auto coins = player.coins;
        player.raidBet = 3;
        const Json reply = ask("logic.islandHandler.raid", {{"seq", ++seq}});
        for (const char* list : {"raidRewards", "raidRewardsExtra"})
            for (const auto& item : as<Items>(member(reply, list))) {
                // The items carry amounts for a bet of 1, so both coins and eggs are multiplied by
                // 3. Coins are expected from coin items alone, which shows that a hole with eggs
                // pays none.
                if (item->itemType == ItemType::Coin) coins += item->itemCount * 3;
                if (item->itemType == ItemType::EasterEgg) eggs += static_cast<int>(item->itemCount) * 3;
            }
        ASSERT_EQ(player.coins, coins);
    }
    EXPECT_GT(eggs, 0);
    // Taking away what the record holds must leave 0: each egg found was booked once.
    for (const auto& [kind, count] : record().eggDic) eggs -= count;
    EXPECT_EQ(eggs, 0);
}

TEST_F(CollectionRules, ARaidWithEggsIsNotPerfectAndBoomsOnlyItsCoins) {
    join("symbol_collection,coin_boom,egg_raids");
    Request request{player, nothing, realm};
    const Json coins = Item(ItemType::Coin, 100).ToJson();
    std::map<bool, std::pair<int, int>> symbolsAndBoom;  // with eggs, and without
    for (int raid = 0; raid < 20; ++raid) {
        Json reply{{"raidRewards", {coins, coins, coins}}};
        // The count is cleared for each raid, so that what is read afterwards belongs to this raid
        // alone.
        record().collectCount = 0;
        eventsAtRaid(request, {1, true, 300}, reply);
        const bool hasEggs = std::count(reply["raidRewards"].begin(), reply["raidRewards"].end(), coins) < 3;
        symbolsAndBoom[hasEggs] = {record().collectCount, reply["boomReward"]["itemCount"]};
    }
    EXPECT_LT(symbolsAndBoom.at(true).first, symbolsAndBoom.at(false).first);
    // An egg replaces one of three coin holes, so the boom is reckoned on two thirds of the coins.
    // The products compare this without a division, and at() throws if twenty raids did not bring
    // both kinds.
    EXPECT_EQ(symbolsAndBoom.at(true).second * 3, symbolsAndBoom.at(false).second * 2);
}

TEST_F(CollectionRules, ATradeNeedsItsEggsAndStopsAtItsLimit) {
    join("egg_raids");
    const auto trade = [&](int group) {
        return as<int>(member(asks("exchangeEasterEgg", {{"eggExchangeId", group}}), "errorCode"));
    };
    record().eggDic = {{3, 24}, {4, 20}, {5, 5}};
    EXPECT_EQ(trade(5), 400);
    EXPECT_EQ(trade(6), 400);
    // The trade takes 12, 10 and 6 eggs. After it 12, 10 and 6 are left, enough for another, so
    // the second refusal comes from the limit and not from a lack of eggs.
    record().eggDic[5] = 12;
    EXPECT_EQ(trade(5), 0);
    EXPECT_EQ(trade(5), 400);
    EXPECT_EQ(record().eggDic[3], 12);
}

TEST_F(CollectionRules, EggsThatAreLeftAtTheEndAreTradedByThemselves) {
    join("egg_raids");
    record().eggDic = {{1, 19}, {2, 5}};  // one dear trade, two cheap ones
    // The dear trade pays 10 and each cheap one 8, which makes 26 in a single reward that waits
    // for the player after the login.
    realm.skip(60 * Realm::dayMs);
    logIn();
    const Json waiting = ask("logic.logicHandler.getRewards")["rewards"];
    ASSERT_EQ(waiting.size(), 1u);
    EXPECT_EQ(waiting[0]["items"][0]["itemCount"], 10 + 2 * 8);
}

TEST_F(CollectionRules, PiecesBeyondAFullPictureWaitForTheNext) {
    join("jigsaw");
    EXPECT_EQ(asks("claimJigsawActivityReward")["errorCode"], 400);
    realm.give(player, Item(ItemType::JIGSAW_TOKEN, 29, 1));
    // Of 29 pieces each claim takes 9. After the first, 20 are left and fill the next picture;
    // after the second, 11 do the same; the third closes the event, and the last two pieces are
    // not laid.
    for (const std::size_t piecesAfter : {9, 9, 0})
        EXPECT_EQ(asks("claimJigsawActivityReward")["activityInfo"]["pieces"].size(), piecesAfter);
    EXPECT_FALSE(record().isOpen);
}

}  // namespace
