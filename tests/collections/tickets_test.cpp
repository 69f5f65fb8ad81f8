/*
 * Plays the running game against a test server through wins that hold a ticket to a voyage. Each
 * test starts one event and plants the ticket, either in a claim's reply or in a record's pending
 * rewards, then collects it on the screen that pays. From there sail() waits for the cups, picks
 * one, leaves and collects, and expectBackAtRest() checks that the game has come to rest with the
 * server's totals. Server and client keep separate records, so a test that needs them to agree on
 * a value sets it on both sides.
 */
#include "game/activities/collect/collect_activity.h"
#include "game/activities/target_shooting/target_shooting_activity.h"
#include "game/activities/treasure_hunt/treasure_hunt_activity.h"
#include "game/activities/voyage/deck/voyage_ui_controller.h"
#include "game/activities/voyage/voyage_holders.h"
#include "game/ui/guide/guide_util.h"
#include "tests/collections/collections_test.h"

// A voyage among the winnings is sailed at once, while the screens that have paid it wait out of the way.
class Tickets : public Collections {
protected:
    static Shared<Item> ticket() { return std::make_shared<Item>(ItemType::ItemToActivity, 1, 1801); }

    // Both guide steps are marked as finished once the game has started, so that no guidance comes
    // between the taps that follow.
    [[nodiscard]] bool startsUnguidedWith(const std::string& events) {
        if (!startsWith(events)) return false;
        for (const GuideStep step : {GuideStep::VoyageStart, GuideStep::TreasureHuntStart})
            GuideUtil::SetGuideFinished(step);
        return true;
    }
    [[nodiscard]] bool winsOneInASection() {
        if (!startsUnguidedWith("triple_collection")) return false;
        Json given;
        // The ticket is really given on the server first, and its JSON then added to the claim's
        // reply. The client thus receives an item that the server knows too, which the later
        // comparison of totals relies on.
        onServer([&](Player& booked, Realm& realm) { given = realm.give(booked, *ticket())->ToJson(); });
        server.alter([given](Json& reply) { reply["items"].push_back(given); }, "claimCollectActivityReward");
        setRecord(event<CollectActivity>(), [](ActivityData& record) { record.collectCount = 9; });
        spinThreeBolts();
        return taps("btnCollect");
    }
    [[nodiscard]] bool sailsTheFirstOfTwo() {
        if (!startsUnguidedWith("treasure_hunt")) return false;
        setRecord(event<TreasureHuntActivity>(), [](ActivityData& record) {
            record.pendingRewards = {ticket(), ticket()};
        });
        event<TreasureHuntActivity>().onEntranceClicked();
        return taps("backNode", 3) && taps("btnCollect");
    }
    // True once the deck is there, may be left and nothing holds up the screen: the state before a
    // pick and again after its outcome.
    [[nodiscard]] static bool cupsWait() {
        return comes([] {
            const auto deck = ui().FindUI<VoyageUIController>();
            return deck && deck->canLeaveScene() && isFree();
        });
    }
    // Succeeds only when the deck can no longer be left, that is, when the pick is under way.
    // Without this wait a following cupsWait() could be satisfied by the state before the tap.
    [[nodiscard]] static bool picks() {
        const auto cups = ui().object().allInChildren<VoyageDiceItemHelper>();
        return tapPlaceOf(*cups.at(3)->object().findBelow("btnCup")) &&
               comes([] { return !ui().FindUI<VoyageUIController>()->canLeaveScene(); });
    }
    // One cup, and home with what it held and what is aboard.
    void sail(const Items& aboard = {}) {
        ASSERT_TRUE(cupsWait()) << state();
        onServer([&](Player& booked, Realm& realm) {
            for (const auto& joined : openEvents(booked, realm)) {
                // Only the voyage that an item has opened is changed; the event that paid the
                // ticket stays as it is.
                if (!joined->run().byItem) continue;
                Items& loot = joined->record().rewardItems;
                loot.insert(loot.begin(), aboard.begin(), aboard.end());
                // All four entries are the same 5 spins, so the draw can't change the outcome.
                joined->record().items.assign(4, std::make_shared<Item>(ItemType::Spins, 5));
            }
        });
        ASSERT_TRUE(picks()) << state();
        ASSERT_TRUE(cupsWait() && taps("quitButton", 0) && taps("btnGiveUp")) << state();
        ASSERT_TRUE(comes([] { return state()["mode"] == "Player"; }) && taps("btnCollect", 2)) << state();
    }
    void expectBackAtRest() {
        ASSERT_TRUE(comesToRest()) << state();
        expectTheServersTotals();
    }
};

TEST_F(Tickets, OneInASectionLeadsThereAndBack) {
    ASSERT_TRUE(winsOneInASection());
    ASSERT_NO_FATAL_FAILURE(sail());
    expectBackAtRest();
}

TEST_F(Tickets, ARefusedCupBehindTheOpenRulesLeadsBackToo) {
    ASSERT_TRUE(winsOneInASection() && cupsWait());
    // The first refused pick just returns to the waiting cups; the notice comes with the second.
    server.refuse(3, "openDiceCup", 2);
    ASSERT_TRUE(picks() && cupsWait());
    // The delay leaves time to open the rules before the answer arrives behind them.
    server.misbehave({GameServer::Fault::Delay, 1.5}, "openDiceCup");
    ASSERT_TRUE(picks() && command("tap BtnInfo") && confirmsNotice() && taps("btnGotIt"));
    ASSERT_TRUE(comes([] { return state()["mode"] == "Player"; }));
    expectBackAtRest();
}

TEST_F(Tickets, CoinsForTheClownCanBeBoughtThoughTheSpinIsNotOver) {
    Options::set("billing.answer", "pay");
    server.with([](Realm& realm) { realm.settings["offers"] = "all"; });
    ASSERT_TRUE(winsOneInASection() && cupsWait());
    onServer([](Player& booked, Realm& realm) {
        booked.coins = 1;
        for (const auto& joined : openEvents(booked, realm))
            if (joined->run().byItem)
                joined->record().items.assign(4, std::make_shared<Item>(ItemType::None, 0));
    });
    // The client's coins are lowered like the server's, so that playing on can't be paid and leads
    // to the purchase.
    player().SetCoins(1);
    ASSERT_TRUE(picks() && cupsWait() && picks() && taps("btnPlayOn") && taps("buyButton")) << state();
    ASSERT_TRUE(taps("collectButton") && comes([] { return player().Coins() > 1; })) << state();
    expectTheServersTotals();
}

TEST_F(Tickets, OneThatWaitsDoesNotSailTheVoyageBeforeAgain) {
    ASSERT_TRUE(sailsTheFirstOfTwo() && cupsWait());
    server.refuse(3, "openDiceCup", 99);  // it is over for the server
    ASSERT_TRUE(picks() && cupsWait() && picks() && confirmsNotice()) << state();
    expectBackAtRest();
}

TEST_F(Tickets, TwoInTheHuntsBagAreSailedInTurnAlsoWhenTheFirstWinsAnotherEvent) {
    ASSERT_TRUE(sailsTheFirstOfTwo());
    ASSERT_NO_FATAL_FAILURE(sail({std::make_shared<Item>(ItemType::ItemToActivity, 1, 2001)}));
    // Nothing is tapped to start this one: sail() finds its cups only if the second ticket has set
    // off by itself, after the event won on the first voyage.
    ASSERT_NO_FATAL_FAILURE(sail());
    expectBackAtRest();
}

TEST_F(Tickets, OneInTheBoothsBagLeadsThereAndBack) {
    ASSERT_TRUE(startsUnguidedWith("target_shooting"));
    setRecord(event<TargetShootingActivity>(),
              [](ActivityData& record) { record.pendingRewards = {ticket()}; });
    event<TargetShootingActivity>().onEntranceClicked();
    ASSERT_TRUE(taps("btnClose") && taps("btnCollect"));
    ASSERT_NO_FATAL_FAILURE(sail());
    expectBackAtRest();
}
