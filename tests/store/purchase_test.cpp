/*
 * Follows purchases from the phone's billing dialog through the server's verification to the goods
 * being collected, and breaks that path at many points. A purchase is kept in a pending file until
 * it is confirmed, so a restart or a lost answer may delay the goods but must neither lose nor
 * double them. Tests inject server faults before buying, let game time pass, then compare the
 * client's profile with the server's. The goods are counted for the player at the tap on Collect,
 * not when the answer arrives.
 */
#include "game/net/net_error_code.h"
#include "game/net/net_manager.h"
#include "game/store/prices.h"
#include "game/store/shelves/small_stores.h"
#include "game/store/shelves/top_ups.h"
#include "services/alert.h"
#include "tests/store/store_test.h"

namespace {

using Fault = GameServer::Fault;

// The old price is worked out from the cents, and the text gives the currency and the decimal
// sign: 129'900 cents plus 25% is 162'375, shown as 1623.75 or 1623,75 without grouping. Whole
// amounts drop their decimals, as in $8. 25% more for the same money is a saving of 25 in 125, or
// 20%.
TEST(Prices, AreStruckOutInWholeCents) {
    EXPECT_EQ(originPriceText("$9.99", 999, 100), "$19.98");
    EXPECT_EQ(originPriceText("US$1,299.00", 129'900, 25), "US$1623.75");
    EXPECT_EQ(originPriceText("1.299,00 kr.", 129'900, 25), "1623,75 kr.");
    EXPECT_EQ(originPriceText("$1.00", 100, 700), "$8");
    EXPECT_EQ(originPriceText("Rp 15.000", 1'500'000, 100), "Rp 30000");
    EXPECT_EQ(originPriceText("120 kr.", 12'000, 100), "");
    EXPECT_EQ(savingPercent(25), 20);
    EXPECT_EQ(withPercentMore(90, 30), 117);
}

// The whole path with nothing going wrong: dialog, verification, Collect, then the log entry.
TEST_F(StoreTest, APurchaseGoesFromThePhonesDialogToTheCounter) {
    Options::set("billing.answer", "ask");
    ASSERT_TRUE(startsOn(3));
    const int spins = profile().spins;
    opensStore();
    EXPECT_EQ(Object::findShown("buyButton")->inChildren<Text>()->text.get(), "US$1.99");
    listenTo({EventKeys::OnPurchaseSuccess, EventKeys::OnPurchaseAnimOver});
    store().buyProduct(product("spins2"));
    pass(40);  // the player may take their time
    Alert::press("Pay");
    pass(1);
    // The answer has arrived by now, but the spins wait for the tap on Collect.
    EXPECT_EQ(profile().spins, spins) << "not before Collect";
    ASSERT_TRUE(tap("collectButton"));
    // The test fires this event itself, before it waits for the popups to go and the goods to be
    // counted.
    fire(EventKeys::PurchaseEndSwitchToSlot);
    pass(6);

    EXPECT_EQ(profile().spins, spins + 90);
    EXPECT_THAT(heard, ElementsAre("OnPurchaseSuccess", "OnPurchaseAnimOver"));
    EXPECT_EQ(ui().PopupCount(), 0);
    expectAllOfServer();
    ASSERT_EQ(logged("order_pay").size(), 1u);
    const Json paid = logged("order_pay")[0];
    EXPECT_EQ(paid["order_amount"], 4.99);
    EXPECT_EQ(paid["order_scene"], "shop");
    EXPECT_THAT(paid["order_id"].get<std::string>(), testing::StartsWith("LOCAL."));
    // The purchase token belongs to the receipt and must not end up in the log.
    EXPECT_THAT(log, Not(Contains(HasSubstr("purchaseToken"))));
}

// The point at which the purchase is interrupted. The first four end in a restart of the game, and
// so does LineDown; the rest are carried on in the running game.
enum class Break {
    BeforeRequest,
    BeforeAnswer,
    BeforeConfirming,
    BeforeCollect,
    LineDown,
    LostAnswer,
    LateAnswer,
    PushedAnswer
};
struct BrokenPurchase : StoreTest, testing::WithParamInterface<Break> {};

// Whatever the break, the player ends with 40 more gems, nothing unconfirmed and the same totals
// as the server. The break decides whether the goods come with a new login or in the reward
// window.
TEST_P(BrokenPurchase, BringsItsGoodsOnce) {
    ASSERT_TRUE(startsOn(3));
    const int gems = profile().gems;
    const auto buy = [] { store().buyProduct(product("gems1")); };
    switch (GetParam()) {
        case Break::BeforeRequest:
            buy();
            // No time has passed since buy(), so the manager goes before the purchase can get any
            // further.
            StoreManager::Release();
            ASSERT_TRUE(restarts());
            break;
        case Break::BeforeAnswer:
            server.misbehave({Fault::Drop}, "verifyPurchase");
            buy();
            pass(2);
            ASSERT_TRUE(restarts());
            EXPECT_EQ(notice(), "");
            break;
        case Break::BeforeConfirming: {
            buy();
            // The file is read straight after buying, while it still lists the purchase, and
            // written back after the goods were verified. The next start then finds a purchase
            // that the server has already paid, as if the game had ended before striking it off.
            const std::string pending = *Files::read(pendingFile());
            pass(2);
            Files::write(pendingFile(), pending);
            ASSERT_TRUE(restarts());
            break;
        }
        case Break::BeforeCollect:
            buy();
            pass(2);
            ASSERT_TRUE(restarts());
            break;
        case Break::LineDown:
            // The line is cut first, so that the request can't reach the server at all and the
            // restart has to send it.
            NetManager::Instance().Disconnect();
            buy();
            pass(1);
            ASSERT_TRUE(restarts());
            break;
        case Break::LostAnswer:
            server.misbehave({Fault::Drop}, "verifyPurchase");
            buy();
            // Longer than the game waits for an answer, so the notice of a timeout is up.
            pass(11);
            EXPECT_EQ(notice(), NetErrorCode::getDescription(90006));
            EXPECT_FALSE(ads().getInterForbid());
            ASSERT_TRUE(taps("btnYes", 20));
            // The server did handle the first request and lost only its answer. Asking again is
            // therefore refused with 13, the code for a receipt already paid, and the goods come
            // after the new login.
            EXPECT_EQ(notice(), NetErrorCode::getDescription(13));
            ASSERT_TRUE(tap("btnYes") && comesBack());
            break;
        case Break::LateAnswer:
            // The answer arrives within the 11 seconds below but after the game has given up
            // waiting, so the notice has to be tapped away before the reward can be collected.
            server.misbehave({Fault::Delay, 10.5}, "verifyPurchase");
            buy();
            pass(11);
            ASSERT_TRUE(taps("btnYes") && sees("collectButton"));
            break;
        case Break::PushedAnswer:
            server.misbehave({Fault::Push}, "verifyPurchase");
            buy();
            pass(2);
            break;
    }
    // In some cases the goods have already come with the login and no reward window is open.
    if (shows("StoreRewardController")) ASSERT_TRUE(taps("collectButton", 6));
    EXPECT_EQ(profile().gems, gems + 40);
    EXPECT_EQ(unconfirmed(), 0u);
    expectAllOfServer();

    // Buying the same product again shows that the broken purchase left nothing behind that blocks
    // it: 40 + 40 = 80.
    buy();
    ASSERT_TRUE(taps("collectButton", 6));
    EXPECT_EQ(profile().gems, gems + 80);
}
INSTANTIATE_TEST_SUITE_P(, BrokenPurchase,
                         testing::Values(Break::BeforeRequest, Break::BeforeAnswer, Break::BeforeConfirming,
                                         Break::BeforeCollect, Break::LineDown, Break::LostAnswer,
                                         Break::LateAnswer, Break::PushedAnswer));

// In the first round the store stays open and the reward may appear over it. In the second the
// store is closed and a spin is under way, so the reward has to wait until the spin is over.
TEST_F(StoreTest, ALateAnswerComesOverTheOpenOfferButIntoNoSpin) {
    ASSERT_TRUE(startsOn(3));
    for (const bool spins : {false, true}) {
        opensStore();
        server.misbehave({Fault::Delay, 15}, "verifyPurchase");
        store().buyProduct(product("gems1"));
        pass(11);
        ASSERT_TRUE(taps("btnYes"));
        if (spins) ui().CloseUI<StoreController>();
        pass(1);
        if (spins) {
            // The spin's answer is held back for 3 seconds, which keeps the spin running while the
            // purchase's answer comes in.
            server.misbehave({Fault::Delay, 3}, "spin");
            ASSERT_TRUE(tap("spinBtn"));
        }
        pass(2);
        EXPECT_EQ(shows("StoreRewardController"), !spins);
        ASSERT_TRUE(sees("collectButton") && taps("collectButton", 6)) << state();
        EXPECT_FALSE(shows("StoreController"));
    }
    expectAllOfServer();
}

// The server's total already includes goods that the player hasn't collected.
TEST_F(StoreTest, ATotalThatComesWhileTheGoodsWaitCountsThemOnce) {
    ASSERT_TRUE(startsOn(3));
    const int spins = profile().spins;
    store().buyProduct(product("spins1"));
    ASSERT_TRUE(sees("collectButton"));
    // The new total holds the 30 bought spins, so the waiting 30 are taken off and the display
    // stays as it was. Collecting then adds them once: spins + 30, not spins + 60.
    KProfileManager::Instance().RefreshSpins(spins + 30);
    EXPECT_EQ(profile().spins, spins);
    ASSERT_TRUE(taps("collectButton", 6));
    EXPECT_EQ(profile().spins, spins + 30);
    expectAllOfServer();
}

// With no connection neither purchase can be verified, and both stay in the pending file until the
// restart. Their rewards then come one after the other, each logged under its own order.
TEST_F(StoreTest, TwoOpenPurchasesAreShownInTurnAndLoggedWithTheirOwnOrders) {
    ASSERT_TRUE(startsOn(3));
    NetManager::Instance().Disconnect();
    for (const char* key : {"gems1", "spins2"}) {
        store().buyProduct(product(key));
        // Lets the first request run out before the second purchase begins.
        pass(11);
    }
    ASSERT_EQ(unconfirmed(), 2u);
    ASSERT_TRUE(restarts());
    for (int popup = 0; popup < 2; ++popup) ASSERT_TRUE(taps("collectButton", 6)) << state();

    EXPECT_EQ(unconfirmed(), 0u);
    expectAllOfServer();
    const std::vector<Json> orders = logged("order_pay");
    ASSERT_EQ(orders.size(), 2u);
    EXPECT_NE(orders[0]["order_id"], orders[1]["order_id"]);
}

// Two are open, and the server answers only the second one: its push must not confirm the first.
TEST_F(StoreTest, APushedVerdictFindsItsOwnPurchase) {
    ASSERT_TRUE(startsOn(3));
    const int gems = profile().gems, spins = profile().spins;
    // Faults are used up in order: the first request loses its answer, and the second gets its
    // answer as a push.
    server.misbehave({Fault::Drop}, "verifyPurchase");
    server.misbehave({Fault::Push}, "verifyPurchase");
    store().buyProduct(product("gems1"));
    pass(11);
    ASSERT_TRUE(taps("btnYes"));
    store().buyProduct(product("spins2"));
    ASSERT_TRUE(taps("collectButton", 6));
    EXPECT_EQ(profile().spins, spins + 90);
    EXPECT_EQ(profile().gems, gems);
    // The gems stay open for a later attempt; had the push been matched to the wrong purchase,
    // they would have been confirmed without being paid out.
    EXPECT_EQ(unconfirmed(), 1u);
}

// Each kind of failure has its own notice, and afterwards the game must be free again. The order
// of the calls matters, because a purchase left open by one affects the next.
TEST_F(StoreTest, APurchaseThatFailsEndsInItsNotice) {
    // The service is offline at the start, so the first attempt fails even though its own answer
    // is "pay".
    Options::set("billing.answer", "offline");
    ASSERT_TRUE(startsOn(3));
    const auto noticeAfter = [](const char* answer) {
        Options::set("billing.answer", answer);
        store().buyProduct(product("coins1"));
        pass(1);
        // The notice is read before the popups are closed, since closing them removes it.
        const std::string text = shows("ContactNoticeController") ? "contact" : notice();
        for (UIPopupBase* popup : ui().object().allInChildren<UIPopupBase>(false)) popup->Close();
        pass(1);
        // A failed purchase must release both the waiting screen and the ban on interstitials, or
        // the game stays blocked.
        EXPECT_FALSE(ui().netWaitController->IsHeld() || ads().getInterForbid()) << answer;
        return text;
    };
    EXPECT_EQ(noticeAfter("pay"), NetErrorCode::getDescription(90013)) << "which starts the service again";
    EXPECT_EQ(noticeAfter("cancel"), "contact");
    EXPECT_THAT(noticeAfter("decline"), HasSubstr("Purchase Failed, code is : "));
    EXPECT_EQ(noticeAfter("forged"), NetErrorCode::getDescription(11));
    EXPECT_EQ(noticeAfter("pay"), NetErrorCode::getDescription(90006)) << "the refused one stays open";
    EXPECT_EQ(profile().iapCount, 0);
    expectAllOfServer();
}

// The file breaks off in the middle of its JSON. It must neither stop the game from starting nor
// block new purchases, and it is kept under the extension .broken instead of being deleted.
TEST_F(StoreTest, AnUnreadableBillingFileIsPutAside) {
    Files::write(pendingFile(), "[{\"productId\":");
    ASSERT_TRUE(startsOn(3));
    store().buyProduct(product("coins1"));
    ASSERT_TRUE(taps("collectButton", 6));
    EXPECT_EQ(
        std::ranges::count(Files::list(pendingFile().parent_path()), ".broken", &Files::Path::extension), 1);
}

// Bought on the island, the first charge takes the player back to the slot, and its entrance is
// gone once it is used.
TEST_F(StoreTest, TheFirstPurchaseOnTheIslandEndsOnTheSlot) {
    server.with([](Realm& realm) { realm.skip(realm.untilTomorrow()); });  // its icon rests before midnight
    ASSERT_TRUE(startsOn(3));
    game().SwitchToIsland();
    pass(2);
    ASSERT_TRUE(taps("FirstChargeEntranceController000"));
    EXPECT_EQ(textOf("originLabel"), "US$7.96");
    ASSERT_TRUE(taps("buyButton") && taps("collectButton", 10));
    EXPECT_EQ(ui().PopupCount(), 0);
    EXPECT_EQ(store().getLogicScene(), "spin");
    EXPECT_FALSE(Object::findShown("FirstChargeEntranceController000"));
    expectAllOfServer();
}

// The pack offered is the smallest that covers the gap between what is needed and what the player
// has.
TEST_F(StoreTest, APlayerShortOfCoinsIsOfferedWhatIsMissingAndThenAVideo) {
    ASSERT_TRUE(startsOn(3));
    const std::int64_t smallest = mainItemOf(*product("boomcoins1")).itemCount;
    // The gap here is exactly the smallest pack, so that one is enough. A gap that is far too
    // large for any gets boomcoins3.
    EXPECT_EQ(store().getDiscountProduct(ItemType::Coin, profile().coins + smallest), product("boomcoins1"));
    EXPECT_EQ(store().getDiscountProduct(ItemType::Coin, smallest * 1000), product("boomcoins3"));

    // One coin more than the smallest pack covers, so boomcoins2 is offered.
    CheckManager::Instance().showLackCoinTips(profile().coins + smallest + 1, "build", 1, 2);
    ASSERT_TRUE(taps("buyButton") && taps("collectButton", 6));
    EXPECT_EQ(logged("order_pay").at(0)["item_id"], "net.kestrane.morwick.boomcoins2");
    EXPECT_EQ(logged("order_pay").at(0)["order_param"], "312");
    EXPECT_TRUE(shows("MoreCoinController"));
    ASSERT_TRUE(taps("closeButton"));
    // The order context belongs to this offer and must be gone when it closes, or the next
    // purchase would be logged with it.
    EXPECT_TRUE(store().getOrderContext("order_param").missing());
}

// The first answer goes to the open popup in place of the reward window. The second finds the
// popup closed and takes the usual way, so the event is heard once in all.
TEST_F(StoreTest, APopupIsHandedTheAnswerOnlyWhileItIsOpen) {
    ASSERT_TRUE(startsOn(3));
    server.alter([](Json& reply) { reply["activityData"] = Json::array(); }, "verifyPurchase", 2);
    listenTo({EventKeys::S2CProtoEvent});
    const auto popup = StoreGemController::createAndPopup();
    store().handRepliesTo(*popup, Product::Coins);
    store().buyProduct(product("coins1"));
    pass(1);
    EXPECT_FALSE(shows("StoreRewardController"));
    store().buyProduct(product("coins1"));
    popup->Close();
    pass(1);
    EXPECT_TRUE(shows("StoreRewardController"));
    EXPECT_EQ(heard.size(), 1u);
}

// The callback runs when the store closes and notes what the order context then says.
TEST_F(StoreTest, SmallStoresCloseWithTheirPurchaseAndTellWhatItWas) {
    ASSERT_TRUE(startsOn(4));
    Texts seen;
    const auto look = [&] { seen.push_back(store().getOrderContext("vot_pay", "none")); };
    const std::function<void()> openers[] = {
        [&] { StoreVotGemController::createAndPopup({product("gems2")}, look); },
        [&] { StoreGemController::createAndPopup(look); },
        [&] { StoreZezizoController::createAndPopup(store().getProducts(ItemType::Coin)); },
        [&] {
            StorePetController::createAndPopup(ItemType::PetExp,
                                               store().getDiscountProducts(ItemType::PetExp));
        },
        [&] { ReplenishGemController::createAndPopup(product("gems3"), look); },
        [&] { ReplenishController::createAndPopup(store().getDiscountProduct(ItemType::Spins, 100), look); },
    };
    for (const auto& open : openers) {
        open();
        ASSERT_TRUE(taps("buyButton") && taps("collectButton", 8));
        EXPECT_EQ(ui().PopupCount(), 0);
    }
    // Four entries for six stores, since two of the openers pass no callback. The two plain ones
    // leave "vot_pay" unset and so give the default "none".
    EXPECT_THAT(seen,
                ElementsAre("net.kestrane.morwick.gems2", "none", "none", "net.kestrane.morwick.boomspins2"));
    expectAllOfServer();
}

}  // namespace
