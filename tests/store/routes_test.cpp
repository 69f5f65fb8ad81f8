/*
 * Asks the server's store routes directly, without the game, and checks their error codes and what
 * they do to the player. Receipts are built and signed here with the key given to the realm, so a
 * test can spoil one field at a time. The realm's clock is moved by hand to cross days and to let
 * coupons run out.
 */
#include "server/routes/rewards/waiting_rewards.h"
#include "server/routes/store/sales.h"
#include "services/receipt.h"
#include "tests/server/realm_test.h"

namespace {

class StoreRoutes : public RealmTest {
protected:
    StoreRoutes()
        : RealmTest(3, {{"events", "none"}, {"billing", {{"applicationId", "app"}, {"key", "k"}}}}) {}

    // The signature covers the exact text of the receipt, so the text is written once and used for
    // both. A change to the receipt alone makes the signature wrong.
    static Json purchase(const std::string& key, const std::string& transaction, int64_t time = 0) {
        const std::string receipt = writeJson(
            {{"productId", "app." + key}, {"purchaseToken", transaction}, {"purchaseTime", time}});
        return {{"productId", "app." + key},
                {"receiptId", transaction},
                {"receipt", receipt},
                {"signature", signReceipt(receipt, "k")}};
    }
    int codeOf(const std::string& route, Json body) {
        return as<int32_t>(member(ask("logic.logicHandler." + route, std::move(body)), "errorCode"));
    }
};

// Each row changes one thing in an otherwise good request, and their order matters. The first
// unchanged row pays; the same request then gets 13, and so does one under another receiptId,
// because the token inside the receipt is still the same.
TEST_F(StoreRoutes, OnlyATrueReceiptPaysAndOnlyOnce) {
    const int spins = player.spins;
    const std::pair<Json, int> changes[] = {{{{"productId", "app.nothing"}}, 10},
                                            {{{"productId", "app.chest1"}}, 10},
                                            {{{"signature", ""}}, 11},
                                            {{{"receipt", "test"}}, 11},
                                            {{{"productId", "app.spins6"}}, 12},
                                            {{{"receipt", ""}}, 16},
                                            {Json::object(), 0},
                                            {Json::object(), 13},
                                            {{{"receiptId", "other"}}, 13}};
    for (const auto& [change, code] : changes) {
        Json body = purchase("spins1", "t1");
        body.update(change);
        const Json reply = ask("logic.logicHandler.verifyPurchase", body);
        EXPECT_EQ(as<int32_t>(member(reply, "errorCode")), code) << change;
        // Refusals name the receipt too, which lets the game tell which purchase was meant.
        EXPECT_EQ(reply["receiptId"], body["receiptId"]);
    }
    EXPECT_EQ(player.spins, spins + 30);
    EXPECT_EQ(player.iapTotal, 199);

    const Json body = purchase("spins1", "t1");
    // A receipt that has paid one player is worth nothing to another.
    Request ofAnother{realm.login({{"udid", "second phone"}}), body, realm};
    EXPECT_EQ(Route::answer("logic.logicHandler.verifyPurchase", ofAnother)["errorCode"], 13);
}

// The time in the receipt decides, not the time at which it is verified.
TEST_F(StoreRoutes, ACouponRaisesWhatWasBoughtInItsTimeHoweverLateThatIsVerified) {
    realm.settings["events"] = "coupon";
    player.island->id = 4;
    const int id = std::stoi(logIn()["activityConfig"].items().begin().key());
    ask("logic.activityHandler.joinActivity", {{"activityIds", {id}}});
    const int64_t inTime = realm.now();
    // By now the coupon is long over and its event switched off, so the raise can only come from
    // what the server has kept.
    realm.skip(30 * Realm::dayMs);
    realm.settings["events"] = "none";
    logIn();

    const auto buys = [&](const std::string& transaction, int64_t time) {
        const int before = player.spins;
        EXPECT_EQ(codeOf("verifyPurchase", purchase("spins1", transaction, time)), 0);
        return player.spins - before;
    };
    EXPECT_EQ(buys("late", realm.now()), 30);
    // 30 spins and 30% more make 39. The coupon is then used up, so the next purchase from the
    // same time brings the plain 30.
    EXPECT_EQ(buys("in time", inTime), 39);
    EXPECT_EQ(buys("one too many", inTime), 30);
}

// A reconnect leaves the golden spin where it is, since the player may still be about to spin it.
// A full login turns it into a waiting reward, and the second login must not add another.
TEST_F(StoreRoutes, AGoldenSpinThatWasNeverSpunWaitsAsAReward) {
    const std::size_t waiting = player.state<WaitingRewards>().rewards.size();
    EXPECT_EQ(codeOf("verifyPurchase", purchase("goldenwheel", "t1")), 0);
    logIn({{"reconnect", 1}});
    EXPECT_EQ(player.state<Purchases>().goldenSpins, 1);
    logIn();
    logIn();
    EXPECT_EQ(player.state<WaitingRewards>().rewards.size(), waiting + 1);
}

TEST_F(StoreRoutes, ChestsAndVideosHaveTheirPricesAndLimits) {
    // With nothing to spend, the chest for coins answers 30 and the chest for gems 31.
    player.coins = player.gems = 0;
    EXPECT_EQ(codeOf("buyChest", {{"chestProductId", "app.chest1"}}), 30);
    EXPECT_EQ(codeOf("buyChest", {{"chestProductId", "app.equipchest1"}, {"buyByAd", 1}}), 10);
    EXPECT_EQ(codeOf("buyEquipChest", {{"productId", "app.equipchest1"}}), 31);

    // Starts at a fresh midnight, so that the six views fall on one day: five are paid and the
    // sixth gets 17. After another day the same sixth number is accepted.
    realm.skip(realm.untilTomorrow());
    for (int view = 1; view <= 6; ++view)
        EXPECT_EQ(codeOf("runSpinWheel", {{"adId", 1}, {"seq", view}}), view <= 5 ? 0 : 17);
    realm.skip(Realm::dayMs);
    EXPECT_EQ(codeOf("runSpinWheel", {{"adId", 1}, {"seq", 6}}), 0);
    EXPECT_NE(codeOf("claimAdReward", {{"adId", 7}, {"count", 1}}), 0);
    // The number of units follows the count that the game sends: 4 pays three units and 1 pays
    // two.
    for (const auto& [count, units] : {std::pair{4, 3}, {1, 2}}) {  // as the game has counted, and shown
        const auto paid =
            ask("logic.logicHandler.claimAdReward", {{"adId", 2}, {"islandId", 3}, {"count", count}});
        EXPECT_EQ(paid["items"][0]["itemCount"], units * realm.unitPrice(player)) << count;
    }
}

}  // namespace
