/*
 * Buys offers as a player does, by taps on a running game that talks to a test server, and checks
 * what arrives. A test starts an event, opens its popup through the icon or a step of the game,
 * taps a pack or tier and gathers the rewards. Between taps, pass and until let the game run on,
 * so a check made too early would see the old state. Faults and altered replies are set up on the
 * server before the request that they are meant for. Many tests end by comparing the totals of
 * game and server.
 */
#include "engine/drawing/screen.h"
#include "game/activities/road_race/west_rush_activity.h"
#include "game/activities/treasure_hunt/treasure_hunt_activity.h"
#include "game/activities/voyage/deck/voyage_ui_controller.h"
#include "game/core/server_clock.h"
#include "game/flow/popup_turn.h"
#include "game/social/gifts/gifts_controller.h"
#include "game/store/gem_shop/gem_shop_activity.h"
#include "game/store/packs/coupon_activity.h"
#include "game/store/packs/tier_popup.h"
#include "game/store/shelves/store_shelves.h"
#include "game/store/store_controller.h"
#include "game/ui/guide/guide_util.h"
#include "tests/store/store_test.h"
#include "tests/tap_place.h"
#include "tests/watching_test.h"

namespace {

class OfferTest : public StoreTest {
protected:
    // Takes the first pack activity there is, so one must exist before this is called. The tests
    // also ask it after its last sale whether it is still open.
    static PackActivity& packs() { return *ActivityManager::getAll<PackActivity>().at(0); }
    // False when the event doesn't start, or when the number of popups a second after the click
    // isn't exactly one. A blemish in the state fails the test but leaves the result as it is.
    [[nodiscard]] bool opens(const std::string& event) {
        if (!startsOn(4, event)) return false;
        packs().onEntranceClicked();
        pass(1);
        EXPECT_THAT(state()["blemishes"], IsEmpty());
        return ui().PopupCount() == 1;
    }
    // The tap command counts y from the top, the canvas from the bottom, hence the subtraction: on
    // a screen 1000 high, a node at y 300 is tapped at 700.
    static void tapOn(const Object& node) {
        const Vec2 at = Canvas::worldToScreen(node.worldPosition());
        command(fmt::format("tap {:.0f} {:.0f}", at.x, Screen::size().y - at.y));
    }
    // The index counts the cells that the open popups hold at this moment, so the popup must be up
    // before the tap.
    static void tapTier(int index) { tapOn(*ui().object().allInChildren<TierCell>().at(index)->buttonNode); }
    // Through rewards, boxes and chests, with taps beside all buttons.
    static void collectsAll() {
        // Runs its full 24 seconds, whether or not something is left to collect, with at most one
        // tap that lands in each. The tap beside the buttons is the last resort, and it is left
        // out while the pick-one popup shows.
        for (int second = 0; second < 24; ++second) {
            pass(1);
            if (!tap("collectButton") && !tap("btnCollect") &&
                !Object::findShown("PickOnePackIntroduceController"))
                tap("320 1120");
        }
    }
};

TEST_F(OfferTest, ASpecialOfferSellsItsPacksInTurnAndThenGoes) {
    ASSERT_TRUE(opens("party_pack"));
    EXPECT_EQ(textOf("originLabel"), "US$23.92");
    // One sale of the first pack, then two of the second: the label gives what is left and, after
    // the slash, the limit.
    for (const char* left : {"Available: 1/1", "Available: 2/2", "Available: 1/2"}) {
        EXPECT_EQ(textOf("availableLabel"), left);
        // Index 13 is the digit after the slash, so "Available: 1/2" gives offer_party2.
        WatchingTest::picture(std::string("offer_party") + left[13]);
        ASSERT_TRUE(tap("buyButton"));
        collectsAll();
        ASSERT_EQ(ui().PopupCount(), 0) << state();
        // The purchase has closed the popup, so the icon must open it for the next pack. After the
        // third sale the same click must open nothing, which is checked below the loop.
        packs().onEntranceClicked();
        pass(1);
    }
    EXPECT_FALSE(packs().isOpen());
    EXPECT_EQ(ui().PopupCount(), 0);
    expectTotalsOfServer();
}

// The same climb runs once for each name in the list. The number of tiers is read from the running
// pack, as the kinds differ in it.
struct Ladder : OfferTest, testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(Kinds, Ladder,
                         testing::Values("jungle_steps", "sunset_secret", "pearl_path", "parrot_puzzle",
                                         "double_treat"));

TEST_P(Ladder, IsClimbedTierByTierInItsOwnPopup) {
    ASSERT_TRUE(opens(GetParam()));
    const int count = static_cast<int>(packs().getProductList().size());
    // Tier 0 is still the current one here, so a tap on the tier after it must not reach the
    // server as a purchase.
    tapTier(1), pass(1);
    EXPECT_THAT(server.requests("verifyPurchase"), IsEmpty()) << "it is locked";
    for (int tier = 0; tier < count; ++tier) {
        // With more than two tiers the picture is taken at the third, when two are already done;
        // with fewer, at the start.
        if (tier == (count > 2 ? 2 : 0)) WatchingTest::picture(std::string("offer_") + GetParam());
        // The current index may move on only when a tier has used up its limit: with a limit of 2,
        // both purchases must find the index unchanged.
        for (int left = packs().getBuyLimit(tier); left > 0; --left) {
            ASSERT_EQ(packs().getCurrentIndex(), tier);
            tapTier(tier), pass(0.5);
            // Half a second after the tap, the store's own reward popup must not have come up: a
            // ladder shows its rewards itself.
            EXPECT_FALSE(shows("StoreRewardController"));
            collectsAll();
        }
    }
    EXPECT_FALSE(packs().isAvaliable());
    // Only a ladder of six tiers reveals a full image at its end; for the others its presence
    // would be an error.
    EXPECT_EQ(Object::findShown("fullImage") != nullptr, count == 6);
    if (count == 6) WatchingTest::picture(std::string("offer_whole_") + GetParam());
    EXPECT_TRUE(tap("btnClose") && until([] { return ui().PopupCount() == 0; }));
    expectTotalsOfServer();
}

TEST_F(OfferTest, ATierWhosePopupHasGoneArrivesInTheOrdinaryWay) {
    ASSERT_TRUE(opens("jungle_steps"));
    // The delay has to be set before the tap. It keeps the answer away long enough for the popup
    // to be closed while the purchase is under way.
    server.misbehave({GameServer::Fault::Delay, 2}, "verifyPurchase");
    tapTier(0);
    // Nothing is left now to show the reward in the ladder's own way, so it must come with the
    // usual collect button, and the ladder must still advance to tier 1.
    Object::findFirst<TierPopup>()->Close();
    ASSERT_TRUE(sees("collectButton"));
    collectsAll();
    EXPECT_EQ(packs().getCurrentIndex(), 1);
    expectTotalsOfServer();
}

TEST_F(OfferTest, AFreeTierWhoseAnswerIsLostPaysOnceAndItsPopupMovesOn) {
    ASSERT_TRUE(opens("jungle_steps"));
    // The request reaches the server and only the answer is lost, so the tier is taken there while
    // the game doesn't know it yet.
    server.misbehave({GameServer::Fault::Drop}, "verifyPurchase");
    tapTier(0), pass(1);
    relogin();  // which tells that the tier is taken
    ASSERT_TRUE(confirmsNotice());
    pass(8);
    // The lost request and its repetition make two. The comparison of totals at the end shows that
    // they were paid once.
    EXPECT_EQ(server.requests("verifyPurchase").size(), 2u);
    EXPECT_EQ(packs().getCurrentIndex(), 1);
    EXPECT_EQ(ui().object().inChildren<TierCell>(false)->buttonNode->inChildren<Text>()->text.get(),
              "US$1.99")
        << "the first tier in view";
    expectTotalsOfServer();
}

TEST_F(OfferTest, ATesterJumpsToATier) {
    // The realm and the game each have a switch for testers; both are set before the event starts.
    server.with([](Realm& realm) { realm.settings["testers"] = "true"; });
    Options::set("testers", true);
    ASSERT_TRUE(opens("pearl_path"));
    MultiTiersPackActivity::debugSetTierIndex(7);
    // The new login shows that the jump to tier 7 holds beyond the running session, before that
    // tier is tapped.
    pass(1), relogin();
    EXPECT_EQ(packs().getCurrentIndex(), 7);
    tapTier(7), pass(1);
    EXPECT_TRUE(packs().isComplete(7));
}

TEST_F(OfferTest, TiersOfWhichOneLacksItsProductAreNotSold) {
    // Takes the second product out of the login's reply. The other route would bring the store's
    // data again, so there it is removed altogether; otherwise the gap could be filled and the
    // test would prove nothing.
    server.alter([](Json& reply) { reply["multiTiersStore"]["products"].erase(1); }, "login");
    server.alter([](Json& reply) { reply.erase("multiTiersStore"); }, "getFutureOpenActivity", 9);
    EXPECT_FALSE(opens("jungle_steps"));
    EXPECT_FALSE(packs().isOpen());
}

struct TokenPack : OfferTest, testing::WithParamInterface<std::tuple<const char*, const char*, int>> {
    // One count for both events: if no treasure hunt is running, it must be the race, whose steps
    // are the tokens.
    static int tokens() {
        const auto* hunt = TreasureHuntActivity::getTreasureHuntActivity();
        return hunt ? hunt->getTokenCount() : ActivityManager::getAll<WestRushActivity>().at(0)->getSteps();
    }
};
INSTANTIATE_TEST_SUITE_P(Events, TokenPack,
                         testing::Values(std::tuple{"treasure_hunt", "treasure_hunt_pack", 30},
                                         std::tuple{"west_rush", "trail_pack", 40}));

TEST_P(TokenPack, IsSoldOnTheScreenOfItsEventAndFillsThat) {
    const auto [event, pack, count] = GetParam();
    ASSERT_TRUE(startsOn(4, event));
    const int before = tokens();
    // Marks both tutorials as done, whichever event runs, so that neither stands between the
    // player and the pack.
    for (auto step : {GuideStep::TreasureHuntStart, GuideStep::WestRushStart})
        GuideUtil::SetGuideFinished(step);
    // The event and its pack are separate activities, so the right icon is found by name.
    for (ActivityBase* one : ActivityManager::getAll<ActivityBase>())
        if (one->getActivityName() == event) one->onEntranceClicked();
    pass(8);
    ASSERT_TRUE(SpecialOfferActivity::offer(pack));
    pass(1), WatchingTest::picture(std::string("offer_") + pack);
    ASSERT_TRUE(tap("buyButton") && sees("collectButton"));
    pass(2), tap("collectButton"), pass(6);
    WatchingTest::picture(std::string("offer_after_") + pack);
    EXPECT_FALSE(shows("PackMainController") || shows("StoreRewardController")) << state();
    // The count must rise by the pack's amount and no more: a hunt that began with 5 tokens has to
    // show 35.
    EXPECT_EQ(tokens(), before + count);
    relogin();
    EXPECT_EQ(tokens(), before + count) << "on the server too";
}

struct VoyageTicket : OfferTest {
    // Books the ticket for the player on the server first and then adds that very item to the
    // replies of the route, so that the game gets one which the server knows. Call it before the
    // tap that triggers the route.
    void comesWith(const std::string& route) {
        GuideUtil::SetGuideFinished(GuideStep::VoyageStart);
        listenTo({EventKeys::VoyageOver});
        Json ticket;
        onServer([&](Player& player, Realm& realm) {
            ticket = realm.give(player, Item(ItemType::ItemToActivity, 1, 1801))->ToJson();
        });
        // The ticket is captured by value, since the reply is altered after this method has
        // returned.
        server.alter([ticket](Json& reply) { reply["items"].push_back(ticket); }, route);
    }
    // One cup, and home with what it held.
    [[nodiscard]] bool sailsOneStage() {
        // The cups can be tapped when the deck is up and may be left. The same test tells, after
        // the tap, that the cup has been played out.
        const auto cupsWait = [] {
            const auto deck = ui().FindUI<VoyageUIController>();
            return deck && deck->canLeaveScene();
        };
        for (int second = 0; second < 30 && !cupsWait(); ++second) pass(1);
        if (!cupsWait() || !tapPlaceOf(*Object::findShown("btnCup")) || !until(cupsWait)) return false;
        if (!taps("quitButton") || !taps("btnGiveUp", 5)) return false;
        // VoyageOver, which comesWith listens for, ends the wait. Until then each second tries to
        // collect, as rewards may stand in the way.
        for (int second = 0; second < 30 && heard.empty(); ++second, pass(1)) tap("btnCollect");
        pass(5);
        return !heard.empty();
    }
};

TEST_F(VoyageTicket, InATierLeadsToSeaAndBackToTheNextTier) {
    ASSERT_TRUE(opens("jungle_steps"));
    comesWith("verifyPurchase");
    tapTier(0);
    ASSERT_TRUE(sailsOneStage()) << state();
    // Needs the ladder to be back on the screen after the voyage, for tapTier looks up its cells
    // there.
    tapTier(1), collectsAll();
    EXPECT_EQ(packs().getBuyCount(1), 1) << state();
    expectTotalsOfServer();
}

TEST_F(VoyageTicket, FromTheGemShopLeadsToSeaAndLeavesNoStallBehind) {
    ASSERT_TRUE(startsOn(4, "gem_shop"));
    GemShopActivity::getGemShopActivity()->onEntranceClicked();
    comesWith("buyGemShopItem");
    ASSERT_TRUE(taps("adButton"));
    ASSERT_TRUE(sailsOneStage()) << state();
    // Unlike the ladder, the shop must not return after the voyage.
    EXPECT_EQ(ui().PopupCount(), 0) << state();
    expectTotalsOfServer();
}

TEST_F(OfferTest, PickOneTakesTwoTapsOnTheSamePack) {
    ASSERT_TRUE(opens("pick_one"));
    // Taps on 1, 0 and 0 in quick succession must send no purchase. The further tap on 0 below has
    // to close the popup and end the offer.
    for (int index : {1, 0, 0}) tapTier(index), pass(0.3);
    EXPECT_THAT(server.requests("verifyPurchase"), IsEmpty());
    WatchingTest::picture("offer_pick");
    tapTier(0);
    EXPECT_TRUE(until([] { return ui().PopupCount() == 0; }));
    EXPECT_FALSE(packs().isOpen());
    expectTotalsOfServer();
}

TEST_F(OfferTest, ACouponIsAppliedInTheGiftBoxAndRaisesOnePurchase) {
    ASSERT_TRUE(startsOn(4, "coupon"));
    runStep(LoginCheck::Coupon);
    pass(1), WatchingTest::picture("offer_coupon");
    bool nextOpens = false;
    // Puts another popup in line behind the coupon. It may not open while the way leads from
    // coupon to gift box to store, but must once the store is closed.
    openInTurn(nobody, [&] { nextOpens = true; });
    ASSERT_TRUE(tap("btnGo") && sees("btnApply"));
    pass(1), WatchingTest::picture("offer_coupon_gift");
    ASSERT_TRUE(tap("btnApply") && sees("CouponCell"));
    pass(1), WatchingTest::picture("offer_coupon_store");
    EXPECT_FALSE(nextOpens) << "it would cover the store";
    const int spins = profile().spins;
    store().buyProduct(product("spins2"));
    ASSERT_TRUE(sees("collectButton"));
    pass(2), tap("collectButton"), pass(5);
    // The raised amount arrives, and the coupon is gone right after, so a second purchase can't
    // use it.
    EXPECT_EQ(profile().spins, spins + 117);
    EXPECT_FALSE(CouponActivity::getOpenCoupon());
    ui().CloseUI<StoreController>(), pass(1);
    EXPECT_TRUE(nextOpens);
}

TEST_F(OfferTest, ACouponThatRunsOutLeavesStoreAndGiftBoxAtOnce) {
    ASSERT_TRUE(startsOn(4, "coupon"));
    GiftsController::createAndPopup();
    ASSERT_TRUE(sees("btnApply"));
    const auto end = CouponActivity::getOpenCoupon()->getLeftTime();
    const auto start = ServerClock::now();
    // Moves the clock to the very end: with 3600 left at 1000, it is set to 4600. Popups that are
    // already open have to notice by themselves.
    ServerClock::set(start + end);
    pass(2);
    EXPECT_FALSE(Object::findShown("btnApply"));
    EXPECT_TRUE(Object::findShown("sendButton")) << "the first friend";

    // Turning the clock back makes the coupon valid again, so that the store can be tested in the
    // same way as the gift box.
    ServerClock::set(start);
    pass(2);
    ASSERT_TRUE(tap("btnApply") && sees("CouponCell"));
    ServerClock::set(start + end);
    pass(2);
    EXPECT_FALSE(Object::findShown("CouponCell"));
    EXPECT_EQ(store().storeUI->object().allInChildren<StoreCellController>().size(), 18u);
}

TEST_F(OfferTest, APlayerWhoRunsDryGetsTheTriggerPackUpToItsLimit) {
    ASSERT_TRUE(startsOn(4));
    runStep(LackSpinCheck::TriggerStore);
    for (const char* left : {"Available: 2/2", "Available: 1/2"}) {
        ASSERT_TRUE(sees("availableLabel"));
        pass(1), WatchingTest::picture("offer_trigger");
        EXPECT_EQ(textOf("availableLabel"), left);
        ASSERT_TRUE(tap("buyButton"));
        collectsAll();
        // Opens the pack again for the second round. After the last sale the icon should be gone,
        // so the result isn't checked.
        tap("TriggerPackEntranceController");
    }
    EXPECT_FALSE(Object::findShown("TriggerPackEntranceController000"));
    expectTotalsOfServer();
}

TEST_F(OfferTest, TheIslandsPackIsSoldOnce) {
    ASSERT_TRUE(startsOn(6, "captains_pack"));
    WatchingTest::picture("offer_icons");
    packs().onEntranceClicked();
    pass(1), WatchingTest::picture("offer_fixed");
    // Closes the first pack, which would otherwise cover the icon of the island's pack.
    command("key back"), pass(1);
    ASSERT_TRUE(tap("AchievementPackEntranceController") && sees("multiplierLabel"));
    pass(1), WatchingTest::picture("offer_island");
    EXPECT_EQ(textOf("multiplierLabel"), "X4");

    // Changes the island on the server alone; the game learns of it through the restart.
    onServer([](Player& player, Realm&) { player.island->id = 7; });
    ASSERT_TRUE(restarts());
    command("key back"), pass(1);  // the other pack comes first
    ASSERT_TRUE(shows("AchievementPackController") && tap("buyButton"))
        << "it comes along to the next island";
    collectsAll();
    EXPECT_FALSE(Object::findShown("AchievementPackEntranceController000"));
    expectTotalsOfServer();
    ASSERT_TRUE(restarts());
    ASSERT_TRUE(store().AchievementPack);
    EXPECT_FALSE(store().IsAchievementPackAvailable()) << "the phone remembers the purchase";
}

}  // namespace
