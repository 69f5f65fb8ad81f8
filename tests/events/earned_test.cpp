/*
 * Checks that winnings and tokens keep their worth once an event is over or has no more use for
 * them. A test joins events, writes progress straight into their records, and moves the clock past
 * the end. A later login or join turns unclaimed winnings into waiting rewards, which claimRewards
 * then pays by id. The other tests cover a late claim, leftover tokens that are given as spins,
 * and a golden card whose number is foretold.
 */
#include <fmt/format.h>

#include "game/data/tables/card_tables.h"
#include "server/routes/events/event.h"
#include "server/routes/rewards/waiting_rewards.h"
#include "tests/server/realm_test.h"

namespace {

// What the player has earned in an event, or paid for it, is theirs when the event is over.
class Earned : public RealmTest {
protected:
    Earned() : RealmTest(3) {}

    // All at once, for an hour.
    void join(const std::vector<std::string>& names) {
        // The setting counts seconds from the realm's start, so the present is turned into such an
        // offset first. Two hours in, a name becomes "voyage:7200:10800,".
        const auto now = (realm.now() - realm.startTime()) / 1000;
        std::string setting;
        for (const std::string& name : names) setting += fmt::format("{}:{}:{},", name, now, now + 3600);
        realm.settings["events"] = setting;
        for (const Json& entry : Json(logIn()["activityConfig"]))
            ask("logic.activityHandler.joinActivity", {{"activityIds", {entry["activityId"]}}});
    }
    // Looks among the joined events only, and throws rather than return null, so a failed join
    // shows up under the event's name.
    Shared<ServerEvent> event(const std::string& name) {
        for (const auto& event : joinedEvents(player, realm))
            if (std::string_view(event->row().name) == name) return event;
        throw std::logic_error(name + " is not joined");
    }
    Rewards& waiting() { return player.state<WaitingRewards>().rewards; }
};

TEST_F(Earned, WhatNobodyHasClaimedInTimeWaitsAtTheNextStart) {
    // Two separate items, 7 and 5 spins, which must come out as the 12 in the table below.
    const auto atSea = [](ActivityData& record) {
        record.rewardItems = {std::make_shared<Item>(ItemType::Spins, 7),
                              std::make_shared<Item>(ItemType::Spins, 5)};
        record.stage = 2;
    };
    // Each row fills a record as if the player had played, and gives the spins that must be
    // waiting afterwards.
    const struct {
        const char* event;
        std::function<void(ActivityData&)> earn;
        int64_t spins;  // among what waits
    } cases[] = {
        {"skerrin_quest", [](ActivityData& record) { record.questParam = 1'000'000'000; }, 10},
        {"voyage", atSea, 12},
        {"tournament", [](ActivityData& record) { record.collectCount = 45; }, 15},
        {"west_rush", [](ActivityData& record) { record.trailCount = 460; }, 40},
        {"battle_pass", [](ActivityData& record) { record.collectCount = 25; }, 10},
    };
    for (const auto& [name, earn, spins] : cases) {
        join({name});
        earn(event(name)->record());
        // The event lasts one hour, so two hours put its end well in the past.
        realm.skip(2 * Realm::hourMs);
        // A reconnect is not a start: it must not move the winnings while the game may still claim
        // them itself.
        logIn({{"reconnect", 1}});
        EXPECT_TRUE(waiting().empty()) << name << ": a claim may be under way";
        // The second start must not add the same winnings again.
        for (int starts = 0; starts < 2; ++starts) logIn();
        ASSERT_EQ(waiting().size(), 1u) << name;
        EXPECT_EQ(waiting()[0]->getItemCount(ItemType::Spins), spins) << name;

        const int before = player.spins;
        // The claim also has to empty the list, as the next round begins by expecting nothing in
        // it.
        ask("logic.logicHandler.claimRewards", {{"rewardIds", {waiting()[0]->id}}});
        EXPECT_EQ(player.spins, before + spins) << name;
    }
}

// The first round leaves loot behind without a login. In the second round the new ticket's join
// must start a fresh record at stage 0 and put the old loot among the waiting rewards. The second
// round's own loot has not been moved by the end, hence one reward and not two.
TEST_F(Earned, TheLootOfATicketsVoyageOutlivesTheNextTicket) {
    for (int tickets = 0; tickets < 2; ++tickets) {
        EXPECT_TRUE(waiting().empty());
        realm.give(player, Item(ItemType::ItemToActivity, 1, 1801));
        ask("logic.activityHandler.joinActivity", {{"activityIds", {1801}}});
        EXPECT_EQ(event("voyage")->record().stage, 0);
        event("voyage")->record().rewardItems = {std::make_shared<Item>(ItemType::Spins, 7)};
        event("voyage")->record().stage = 1;
        realm.skip(2 * Realm::dayMs);
    }
    ASSERT_EQ(waiting().size(), 1u);
    EXPECT_EQ(waiting()[0]->getItemCount(ItemType::Spins), 7);
}

TEST_F(Earned, AFullMissionPaysAfterTheQuest) {
    join({"skerrin_quest"});
    event("skerrin_quest")->record().questParam = 1'000'000'000;
    realm.skip(2 * Realm::hourMs);
    const int spins = player.spins;
    // The quest ended an hour ago, yet the direct claim still pays the same 10 spins as in the
    // table above. The login after it must not set them aside a second time.
    const Json paid = ask("logic.activityHandler.claimQuestReward", {{"questIndex", 0}});
    EXPECT_EQ(player.spins, spins + 10) << paid;
    logIn();
    EXPECT_TRUE(waiting().empty());
}

// The road's event stays open past its last step; the hunt closes with its last prize.
TEST_F(Earned, TokensThatNoEventNeedsAnyMoreComeAsSpinsAndTheirOfferEnds) {
    join({"treasure_hunt", "west_rush"});
    EXPECT_TRUE(event("treasure_hunt_pack")->isOpen() && event("trail_pack")->isOpen());
    realm.give(player, Item(ItemType::Treasure_Token, 200));
    realm.give(player, Item(ItemType::TrailWheelToken, 5000));
    // Plays on until the server answers with an error, which is the sign that the event takes no
    // more. The id is read before the loop, since the event may close during it. Each request
    // needs a new seq.
    const auto play = [&](const char* event, const char* route, int bet) {
        const int id = this->event(event)->id();
        Json reply;
        do reply = ask(route, {{"activityId", id}, {"bet", bet}, {"seq", ++seq}});
        while (!reply.contains("errorCode"));
    };
    play("treasure_hunt", "logic.activityHandler.huntTreasure", 0);
    play("west_rush", "logic.activityHandler.runTrailWheel2", 10);
    EXPECT_FALSE(event("treasure_hunt_pack")->isOpen() || event("trail_pack")->isOpen());

    // The hunt and the road are played out, and no event for the third token was set. Each token
    // must come as spins, at least one for one, and the returned item must agree with the balance.
    for (const ItemType token :
         {ItemType::Treasure_Token, ItemType::TrailWheelToken, ItemType::JIGSAW_TOKEN}) {
        const int spins = player.spins;
        const auto given = realm.give(player, Item(token, 30, 1));
        EXPECT_EQ(given->itemType, ItemType::Spins);
        EXPECT_GE(given->itemCount, 30);
        EXPECT_EQ(player.spins, spins + given->itemCount);
    }
}

TEST_F(Earned, TheGoldenCardThatAPrizeShowsIsTheOneThatItPays) {
    player.island->id = 12;
    const auto cards = realm.tableAs<Rows<TableCard>>("cards_en");
    const auto sets = realm.tableAs<Rows<TableCardPack>>("cardpacks_en");
    for (int prize = 0; prize < 5; ++prize) {
        // Foretold from the cards held before the gift. The gift may change them, so each round
        // computes the number anew; a player without card data counts as having none.
        const int shown = goldenPrize(cards, sets, player.cardData ? *player.cardData : CardData(), 12);
        const auto paid = realm.give(player, Item(ItemType::DynamicCard, 1));
        // The gift returns a wrapper whose single inner item is the card itself.
        ASSERT_EQ(paid->items.size(), 1u);
        EXPECT_EQ(paid->items[0]->itemId, shown);
    }
}

}  // namespace
