/*
 * Plays the daily wheel, the bet panels and the token wheel on their screens. The server decides
 * where a wheel stops, and the tests check that the field under the pointer matches its answer and
 * that the client's totals end up equal to the server's. Further tests break that path with
 * dropped or altered replies, restarts and reconnects. Answers of the store and the ads are set as
 * options before a turn needs them.
 */
#include "engine/base/settings.h"
#include "game/activities/entrances/activity_entrance_base.h"
#include "game/activities/token_wheel/token_wheel_activity.h"
#include "game/activities/token_wheel/token_wheel_holders.h"
#include "game/core/device_helper.h"
#include "game/core/server_clock.h"
#include "game/core/util.h"
#include "game/flow/bet_popups.h"
#include "game/flow/daily_wheel/daily_wheel_manager.h"
#include "game/store/store_manager.h"
#include "game/ui/guide/guide_util.h"
#include "server/routes/events/event.h"
#include "tests/daily/daily_test.h"

// Of the fields of a wheel, the one that stands under its pointer.
template <class Field>
static Field* topmost(const std::vector<Field*>& fields, const std::function<Object&(Field&)>& node) {
    // The pointer is at the top, so the field with the greatest world height is the one it names.
    // The list must not be empty, since std::ranges::max needs at least one element.
    return std::ranges::max(fields, {}, [&](Field* field) { return node(*field).worldPosition().y; });
}

class DailyWheelTest : public DailyTest {
protected:
    static DailyWheelManager& wheel() { return DailyWheelManager::Instance(); }
    [[nodiscard]] bool entersWheel() { return logsIn() && taps("buttonGoDailyWheel") && shows("freeButton"); }
    // Reads the figure from the screen instead of the reply, so a wheel that stops on the wrong
    // field is noticed.
    static std::string figureUnderPointer() {
        return topmost<Text>(Object::findShown("turntable")->allInChildren<Text>(), nodeOfText)->text;
    }
    static Object& nodeOfText(Text& label) { return label.object(); }
};

TEST_F(DailyWheelTest, FreeGoldenAndAdTurnsStopOnTheFieldThatPays) {
    Options::set("billing.answer", "pay");
    Options::set("ads.answer", "watch");
    ASSERT_TRUE(entersWheel());
    for (const std::string button : {"freeButton", "rechargeButton", "adButton"}) {
        const auto before = profile().coins;
        pass(2);
        picture("wheel_" + button);
        ASSERT_TRUE(taps(button) && shows("collectButton")) << button;
        const std::string figure = figureUnderPointer();
        pass(0.4);
        picture("wheel_win");
        // The win is on show but not yet paid; the coins go into the profile only after the tap on
        // the button below.
        EXPECT_EQ(profile().coins, before);
        ASSERT_TRUE(taps("collectButton"));
        pass(1.4);
        picture("wheel_stream");
        ASSERT_TRUE(shows("levelLabel"));
        // The field shows a shortened figure, so the gain is shortened the same way before the two
        // are compared.
        EXPECT_EQ(figure, Util::formatNumber(profile().coins - before));
    }
    expectTotalsOfServer();
    EXPECT_FALSE(Object::findShown("rechargeButton")) << "one golden turn a day";
    // Thirteen hours are enough here to bring the client to the next day.
    ServerClock::set(ServerClock::now() + 13 * Realm::hourMs);
    EXPECT_TRUE(wheel().isShowGolden()) << "and one the next day";
}

TEST_F(DailyWheelTest, ASwipeLeavesItAlsoFromWhereTheHiddenSpinButtonLies) {
    ASSERT_TRUE(entersWheel());
    pass(2);
    // A quick upward drag in a tenth of a second, which must count as a swipe although it begins
    // on the place of a button.
    ASSERT_TRUE(command("drag 320 1000 320 700 0.1"));
    pass(2);
    EXPECT_FALSE(Object::findShown("freeButton"));
}

TEST_F(DailyWheelTest, TheFreeTurnComesBackOnTheOpenScreen) {
    ASSERT_TRUE(logsIn());
    // An hour's wait makes the screen open without its free turn. The clock is then set to exactly
    // that moment, so the button has to return without the screen being opened again.
    profile().dailyWheelCD = ServerClock::now() + Realm::hourMs;
    ASSERT_TRUE(taps("buttonGoDailyWheel") && shows("goldenNode"));
    ServerClock::set(profile().dailyWheelCD);
    ASSERT_TRUE(shows("freeButton"));
    EXPECT_TRUE(Object::findShown("freeButton")->get<Button>()->interactable);
}

TEST_F(DailyWheelTest, CoinsArriveWithoutAFieldAndWithoutAScreen) {
    ASSERT_TRUE(entersWheel());
    // The wheel has eight prizes, so there is no field 9 to stop on. The win still has to be paid.
    server.alter([](Json& reply) { reply["gridIndex"] = 9; }, "runWheel");
    ASSERT_TRUE(taps("freeButton") && taps("collectButton") && shows("levelLabel"));
    const auto before = profile().coins;
    // Called directly with an empty callback, after the screen's own turn is over: the coins must
    // not depend on anyone showing them.
    wheel().runWheel(DailyWheelManager::WheelType::Ad, {});
    ASSERT_TRUE(comes([&] { return profile().coins > before; }));
    expectTotalsOfServer();
}

TEST_F(DailyWheelTest, AGoldenTurnIsAskedForAgainAfterATimeOut) {
    Options::set("billing.answer", "pay");
    ASSERT_TRUE(logsIn());
    // With the free turn an hour away, the screen offers the golden one.
    profile().dailyWheelCD = ServerClock::now() + Realm::hourMs;
    server.misbehave({GameServer::Fault::Drop}, "runWheel");
    ASSERT_TRUE(taps("buttonGoDailyWheel") && taps("rechargeButton") && opens("NoticeController"));
    // Confirming the notice asks the server again for the turn that is already paid for. The
    // totals then show that it counted once on both sides.
    ASSERT_TRUE(taps("btnYes") && taps("collectButton") && shows("levelLabel"));
    expectTotalsOfServer();
}

TEST_F(DailyWheelTest, AGoldenTurnThatWasPaidForBeforeARestartPaysItsCoins) {
    Options::set("billing.answer", "pay");
    ASSERT_TRUE(logsIn());
    const int64_t before = profile().coins;
    StoreManager::Instance().buyProduct(
        StoreManager::Instance().getProductById("net.kestrane.morwick.goldenwheel"));
    // The purchase is made but not yet reported, and the store manager that knew of it is gone.
    // Only what was kept outside it can bring the coins after the restart.
    StoreManager::Release();  // before it has asked the server
    DeviceHelper::Instance().RestartApplication();
    ASSERT_TRUE(tapsGuest() && reachesGame() && comes([&] { return profile().coins > before; }));
    pass(5);
    expectTotalsOfServer();
}

TEST_F(DailyWheelTest, StaysLockedWithoutItsEightPrizes) {
    // One missing prize is enough to keep the wheel locked, as its fields couldn't be filled.
    server.alter([](Json& reply) { reply["coins"].erase("coins_8"); }, "getDailyWheelConfig");
    ASSERT_TRUE(logsIn());
    EXPECT_FALSE(wheel().isUnlock());
}

TEST_F(DailyWheelTest, ShowsALockedTokenWheelWhileNoneRuns) {
    ASSERT_TRUE(entersWheel() && taps("tokenNode") && shows("lockNode") && taps("spinButton"));
    pass(1);
    picture("token_locked");
    // The spin button can be tapped while the wheel is locked, but no request may follow.
    EXPECT_THAT(server.requests("runTokenWheel"), IsEmpty());
    EXPECT_TRUE(taps("btnBack") && popupsEnd());
}

TEST_F(DailyTest, TheBetPanelsCloseThemselves) {
    ASSERT_TRUE(logsIn());
    int calls = 0;
    BetChangeController::createAndPopup(3, [&] { ++calls; });
    SuperBetShowController::createAndPopup({2, -2.3f, 0});
    pass(0.6);
    picture("bet_panels");
    // Nothing is tapped here: both panels have to go by themselves, and the callback of the first
    // may come only once.
    EXPECT_TRUE(comes(
        [] { return !ui().ExistsUI<BetChangeController>() && !ui().ExistsUI<SuperBetShowController>(); }));
    EXPECT_EQ(calls, 1);
}

class TokenWheelTest : public DailyTest {
protected:
    static TokenWheelActivity* event() { return TokenWheelActivity::getTokenWheelActivity(); }
    // Logs in with the event running and opens the wheel with the given tokens.
    [[nodiscard]] bool opensWith(int tokens) {
        setOnServer("events", "token_wheel");
        if (!logsIn() || !comes(event)) return false;
        pass(2);
        // Both sides get the same number. With tokens on one side only, the server would refuse
        // the turn or the client wouldn't ask for it.
        onServer([=](Player& player, Realm&) { player.tokens = tokens; });
        profile().tokens = tokens;
        // The entrance is looked up by its component and tapped by the name of its object.
        return taps(ui().object().inChildren<ActivityEntranceBase>(false)->object().name()) &&
               shows("centerNode");
    }
    [[nodiscard]] static bool turns() {
        const int before = profile().tokens;
        // A turn is over when a token has been spent and touches are let through again. Waiting
        // for the token alone would let the next tap come too early.
        return taps("spinButton") &&
               comes([=] { return profile().tokens < before && !ui().interactMask->IsHeld(); });
    }
};

TEST_F(TokenWheelTest, TwelveTurnsEmptyTheWheelAndLeavingClaimsTheBag) {
    ASSERT_TRUE(opensWith(12));
    const auto slots = Object::findShown("centerNode")->allInChildren<TokenWheelItemHelper>();
    const auto prizeOf = [](TokenWheelItemHelper& slot) -> Object& { return *slot.rewardNode; };
    EXPECT_EQ(text("lvLabel"), "Level 1");
    for (int turn = 1; turn <= 12; ++turn) {
        ASSERT_TRUE(turns());
        // The prize at the top has to be the slot that the server drew.
        EXPECT_EQ(topmost<TokenWheelItemHelper>(slots, prizeOf), slots[event()->getLastIndex()]);
        if (turn == 4) picture("token_wheel");
    }
    EXPECT_EQ(text("lvLabel"), "Level 2");
    EXPECT_EQ(text("rewardNumLabel"), "12");
    // The twelfth turn empties the wheel and fills it anew, so no slot may still be marked as
    // done.
    EXPECT_FALSE(Object::findShown("completedImage"));

    ASSERT_TRUE(taps("btnInfo") && opens("TokenWheelInfoPopController"));
    pass(1);
    picture("token_info");
    // The first tap closes the info. The twelve tokens are used up, so the spin button now leads
    // to the tip instead of a turn.
    ASSERT_TRUE(command("tap 20 900") && taps("spinButton") && opens("TokenWheelTipPopController"));
    pass(1);
    picture("token_tip");
    ASSERT_TRUE(taps("btnOk") && taps("btnBack") && opens("TokenWheelRewardController"));
    pass(1.5);
    picture("token_claim");
    GuideUtil::SetGuideFinished(GuideStep::VoyageStart);
    // The way through the prizes depends on what they are, so each round tries the collect button
    // and otherwise taps an open spot, at most 60 times.
    for (int tap = 0; tap < 60 && state()["mode"] != "Voyage"; ++tap) {  // the boxes wait for taps
        if (!command("tap btnCollect")) command("tap 320 250");
        pass(1);
    }
    ASSERT_EQ(state()["mode"], "Voyage") << "one prize is a ticket";
    pass(6);
    picture("token_voyage");
    ASSERT_TRUE(command("tap btnCup")) << "nothing of the wheel lies over the deck";
    game().SwitchToPlayer();
    pass(3);
    EXPECT_EQ(ui().PopupCount(), 0);
    expectTotalsOfServer();
}

TEST_F(TokenWheelTest, TheHighestLevelRefillsItselfAlsoAfterAReconnect) {
    ASSERT_TRUE(opensWith(2));
    onServer([](Player& player, Realm& realm) {
        ActivityData& wheel = openEvents(player, realm).at(0)->record();
        wheel.level = 1;
        // Eleven of twelve slots are used, which leaves number 11, so the next turn has to finish
        // this level and reach the highest.
        wheel.usedIndexArray = std::vector{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10};
    });
    // The change was made behind the client's back. The new login after the lost connection brings
    // it the altered record.
    server.dropConnections();
    ASSERT_TRUE(hearsLogins(2) && taps("spinButton") && shows("upgradeImage"));
    pass(0.8);
    picture("token_level_up");
    ASSERT_TRUE(comes([] { return text("lvLabel") == "Highest level"; }));

    // Now only slot 0 is left, and one token remains for it. At the highest level the wheel has to
    // refill without going up.
    onServer([](Player& player, Realm& realm) {
        openEvents(player, realm).at(0)->record().usedIndexArray =
            std::vector{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11};
    });
    ASSERT_TRUE(taps("spinButton") && shows("maxImage"));
    pass(0.8);
    picture("token_highest");
    EXPECT_FALSE(Object::findShown("completedImage"));
}

TEST_F(TokenWheelTest, ATurnWithoutItsSlotTakesNoTokenAndTheNextLoginOffersThePrize) {
    ASSERT_TRUE(opensWith(1));
    // Slots run from 0 to 11, so 12 names none. Only the reply is altered: the server has drawn a
    // real prize, which is why it can be offered after the restart.
    server.alter([](Json& reply) { reply["activityInfo"]["lastIndex"] = 12; }, "runTokenWheel");
    ASSERT_TRUE(taps("spinButton") && taps("btnYes"));
    EXPECT_EQ(profile().tokens, 1);
    DeviceHelper::Instance().RestartApplication();
    EXPECT_TRUE(tapsGuest() && reachesGame() && opens("TokenWheelRewardController"));
}

TEST_F(TokenWheelTest, BackWaitsForATurnThatIsOnItsWay) {
    ASSERT_TRUE(opensWith(1));
    // The turn gets no answer, so it is still open when back is tapped, and the screen has to
    // stay.
    server.misbehave({GameServer::Fault::Drop}, "runTokenWheel");
    ASSERT_TRUE(taps("spinButton") && command("tap btnBack"));
    pass(1.5);
    EXPECT_TRUE(Object::findShown("centerNode"));
}
