/*
 * Plays the server's card rules on a realm without any screens: cards are given to a player,
 * requests are made, and the replies are compared with the player's state. The tests start with no
 * events, and join() swaps in others along the way. Refusals are told apart by their errorCode.
 * Several tests repeat a request, because a player whose answer got lost asks again and must get
 * the first answer without paying twice. Days and waits pass through realm.skip(), in
 * milliseconds.
 */
#include <set>

#include "server/routes/cards/albums.h"
#include "server/routes/cards/card_gifts.h"
#include "server/routes/events/player_events.h"
#include "server/routes/rewards/waiting_rewards.h"
#include "tests/server/realm_test.h"

namespace {

struct CardRoutes : RealmTest {
    CardRoutes() : RealmTest(4, {{"events", "none"}}) {}

    // Replaces the running events and joins the player to each showing of this very moment, which
    // is why between() gets the same time twice.
    void join(const std::string& events) {
        realm.settings["events"] = events;
        Json ids = Json::array();
        for (const Showing& showing : Calendar::between(realm, realm.now(), realm.now()))
            ids.push_back(showing.id);
        ask("logic.activityHandler.joinActivity", {{"activityIds", ids}});
    }
    void hold(int cardId, int copies = 1) { realm.give(player, Item(ItemType::Card, copies, cardId)); }
    int held(int cardId) { return copiesHeld(player, realm, cardId); }
    Json exchange(const Shared<Item>& wildCard, int cardId) {
        return ask("logic.logicHandler.exchangeWildCard",
                   {{"guid", wildCard->guid}, {"normalCardId", cardId}});
    }
    Shared<Item> wildCard() { return realm.give(player, Item(ItemType::WildCard, 1, 1)); }
    Json trade(Json cards, int boxId = 1) {
        return ask("logic.logicHandler.recycleCards", {{"boxId", boxId}, {"cardMap", cards}});
    }
    Json skip() { return ask("logic.logicHandler.skipCDForChest", {{"boxId", 1}}); }
    // Goes straight to takeGiftCards instead of through a route. An id listed twice asks for two
    // copies, as each entry becomes a card of count 1.
    Json send(std::vector<int> cardIds) {
        Items cards;
        for (int id : cardIds) cards.push_back(std::make_shared<Item>(ItemType::Card, 1, id));
        return takeGiftCards(player, realm, cards);
    }
    static int code(const Json& reply) { return as<int>(member(reply, "errorCode")); }
};

TEST_F(CardRoutes, ChestsHoldDifferentUnlockedCardsWhoseStarsCountOnce) {
    const int starsBefore = player.stars;
    // Keyed by card id, so a card drawn from several of the 20 chests enters the sum once, just as
    // it may raise player.stars once.
    std::map<int, int> starsOfDrawn;
    for (const auto& [events, size] : {std::pair{"none", 8u}, {"cards_boom", 12u}}) {
        join(events);
        for (int round = 0; round < 10; ++round) {
            std::set<int> ids;
            const auto chest = realm.give(player, Item(ItemType::MagicalChest, 1));
            for (const auto& item : chest->items) {
                const auto card = findCard(player, realm, item->itemId);
                EXPECT_LE(card->unlockIslandId, 4);
                ids.insert(card->id);
                starsOfDrawn[card->id] = card->starLevel;
            }
            // A set drops duplicates, so the full size means that no card came twice in one chest.
            EXPECT_EQ(ids.size(), size);
        }
    }
    int stars = starsBefore;
    for (const auto& [id, level] : starsOfDrawn) stars += level;
    EXPECT_EQ(player.stars, stars);
}

TEST_F(CardRoutes, SomeRaidsFindAChestWhoseStarsTheAnswerLeavesOut) {
    int chests = 0;
    for (int raids = 0; raids < 30; ++raids) {
        const int stars = player.stars;
        player.raidBet = 1;
        const Json reply = ask("logic.islandHandler.raid");
        for (const auto& found : as<Items>(reply["raidRewards"])) chests += found->items.size() == 2;
        // The reply must carry the count from before the raid, even when a chest with new cards
        // was found.
        EXPECT_EQ(reply["stars"], stars);
    }
    EXPECT_GT(chests, 0);
}

TEST_F(CardRoutes, ASeasonPackKeepsItsPromiseWithAndWithoutASeason) {
    for (const bool inSeason : {false, true}) {
        join(inSeason ? "season_voyage" : "none");
        const auto pack = realm.give(player, Item(ItemType::SeasonalCardPack, 1, 5));
        ASSERT_EQ(pack->items.size(), 8u);
        // The pack's id is the star level it promises, and the last card is the one that keeps the
        // promise.
        EXPECT_EQ(findCard(player, realm, pack->items.back()->itemId)->starLevel, 5);
        for (const auto& card : pack->items) EXPECT_EQ(TableCard::isOfSeason(card->itemId), inSeason);
    }
}

TEST_F(CardRoutes, TheLastCardOfASeasonFilesTheBoostedSetAndTheGrandPrizeOnce) {
    join("season_harvest,card_set_boost");
    // Holds 9 + 9 + 8 = 26 of the season's 27 cards, so that 8309 alone completes both its set and
    // the album.
    for (int set : {81, 82, 83})
        for (int place = 1; place <= (set == 83 ? 8 : 9); ++place) hold(set * 100 + place);
    logIn();
    const int spins = player.spins;
    const auto wild = wildCard();
    const Json reply = exchange(wild, 8309);
    const auto rewards = as<Rewards>(reply["cardPackRewards"]);
    ASSERT_EQ(rewards.size(), 2u);
    EXPECT_EQ(rewards[0]->data["cardPackId"], 83);
    EXPECT_EQ(rewards[0]->items[0]->itemCount, 260);
    EXPECT_EQ(rewards[1]->reason, Reward::RewardReason::SeasonalAlbumCompleted);
    // The prizes are filed as waiting rewards, not paid out, so the spins stay as they were.
    EXPECT_EQ(player.spins, spins);

    // The wild card's guid marks the repeat: even with another card asked for, the first answer
    // returns and nothing new is exchanged.
    EXPECT_EQ(exchange(wild, 101), reply) << "a lost answer comes again";
    hold(8309);
    // Three sets and the album make four; the second copy of 8309 files nothing more.
    EXPECT_EQ(player.state<WaitingRewards>().rewards.size(), 4u);
    EXPECT_EQ(logIn()["currentSeasonalCardData"]["cards"]["8309"], 2);

    join("season_voyage");
    const Json past = ask("logic.activityHandler.getExpiredSeasonalAlbums");
    ASSERT_EQ(past["seasonalAlbums"].size(), 1u);
    EXPECT_EQ(past["seasonalCardDataMap"]["season_harvest"]["cards"].size(), 27u);
}

TEST_F(CardRoutes, ASeasonThatComesAgainBeginsEmptyAndPaysAgain) {
    for (const char* run : {"season_harvest:0:1000", "season_harvest:1000:2000"}) {
        join(run);
        EXPECT_EQ(held(8101), 0);
        for (int place = 1; place <= 9; ++place) hold(8100 + place);
        // 1'000'000 ms are the 1000 s of the first run, so the next pass begins where the second
        // run does.
        realm.skip(1'000'000);
    }
    EXPECT_EQ(player.state<WaitingRewards>().rewards.size(), 2u);
    const Json past = ask("logic.activityHandler.getExpiredSeasonalAlbums");
    // Both runs are over by now, yet the season is listed once.
    EXPECT_EQ(past["seasonalAlbums"].size(), 1u);
}

TEST_F(CardRoutes, TheCalendarAlwaysHasOneSeasonAndTheyTakeTurns) {
    realm.settings["events"] = "";
    std::vector<Str> turns;
    for (int day = 0; day < 56; ++day, realm.skip(Realm::dayMs)) {
        std::vector<Str> running;
        for (const Showing& showing : Calendar::between(realm, realm.now(), realm.now()))
            if (showing.row->type == ActivityType::SEASON_CARD) running.push_back(showing.row->name);
        ASSERT_EQ(running.size(), 1u) << day;
        // Notes a season only when it differs from the day before, so two entries mean at least
        // one change.
        if (turns.empty() || turns.back() != running[0]) turns.push_back(running[0]);
    }
    EXPECT_GE(turns.size(), 2u);
}

TEST_F(CardRoutes, AWildCardBuysOnlyAnUnlockedCardAndOnlyInTime) {
    const auto wild = wildCard();
    for (int cardId : {501, 7101, 1, 0}) EXPECT_EQ(code(exchange(wild, cardId)), 50) << cardId;
    // The refused exchanges have left the wild card in the bag with its expiry time.
    EXPECT_EQ(logIn()["profile"]["bagItem"][0]["expiredTime"], wild->expiredTime);
    realm.skip(3 * Realm::dayMs);
    EXPECT_EQ(code(exchange(wild, 101)), 50);
}

TEST_F(CardRoutes, ATradeTakesOnlySpareCopiesAndItsWaitCanBeSkippedThreeTimes) {
    hold(109, 100);
    const Json tenGolden{{"109", 10}};
    EXPECT_EQ(code(trade({{"109", 9}})), 800);
    // One copy must stay with the player, so 99 of the 100 are spare.
    EXPECT_EQ(code(trade({{"109", 100}})), 801);
    EXPECT_EQ(code(trade({{"109", 20}, {"101", -1}})), 801);
    EXPECT_EQ(code(trade({{"109", 50}}, 3)), 802);
    const Json first = trade(tenGolden);
    EXPECT_EQ(trade(tenGolden), first) << "a lost answer comes again";
    // 11 cards instead of 10 make this a new request; ten again would just bring back the first
    // answer.
    EXPECT_EQ(code(trade({{"109", 11}})), 802);
    EXPECT_EQ(held(109), 90);

    player.coins = 0;
    EXPECT_EQ(code(skip()), 30);
    for (int used = 0; used < 3; ++used) {
        player.coins = player.cardsForChestInfoDic[1]->skipCost;
        // The skip's answer still shows the count from before it, and the next trade shows it
        // raised. The second skip in a row succeeds without a charge, though no coins are left.
        EXPECT_EQ(skip()["cardsForChestsInfo"]["skipCount"], used);
        EXPECT_EQ(code(skip()), 0);
        EXPECT_EQ(player.coins, 0);
        EXPECT_EQ(trade(tenGolden)["cardsForChestsInfo"]["skipCount"], used + 1);
    }
    EXPECT_EQ(code(skip()), 803);
    realm.skip(6 * Realm::hourMs - Realm::minuteMs);
    EXPECT_EQ(code(trade({{"109", 11}})), 802);
    realm.skip(Realm::minuteMs);
    EXPECT_EQ(trade(tenGolden)["cardsForChestsInfo"]["skipCount"], 0);
    // Five trades of ten went through: the first, one after each of the three skips, and one after
    // the full six hours. 100 - 50 = 50.
    EXPECT_EQ(held(109), 50);
}

TEST_F(CardRoutes, FiveSpareCardsADayMayBeSentAndGoldenOnesOnlyWhileListed) {
    hold(101, 10), hold(102, 2), hold(109, 2), hold(309, 2);
    EXPECT_EQ(code(send({101, 109})), 40);
    EXPECT_EQ(code(send({102, 102})), 41);
    // The golden 109 had the whole gift refused, so the 101 beside it was not taken either.
    EXPECT_EQ(held(101), 10);
    join("golden_trade");
    EXPECT_EQ(code(send({309})), 40);
    EXPECT_EQ(send({101, 101, 102, 109})["cardSendInfo"]["cards"],
              Json({{"101", 8}, {"102", 1}, {"109", 1}}));
    // Four cards went out above, so two more would make six.
    EXPECT_EQ(code(send({101, 101})), 42);
    realm.skip(Realm::dayMs);
    EXPECT_EQ(send({101, 101})["cardSendInfo"]["countSent"], 2);
}

}  // namespace
