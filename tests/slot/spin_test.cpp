/*
 * Plays spins on the whole game and checks that client and server agree at the end, whatever
 * happens on the way: lost, late, pushed, odd or refused answers, attacks that leave the scene,
 * and tutorials that cut in. Many tests follow the same path, from an arranged outcome and fault
 * through a tap to waiting for the ready state. A spin whose answer is lost ends on the time-out
 * symbols 3 2 1 and gives its bet back. The next spin then first repeats the old request, so that
 * what the server had booked is still counted.
 */
#include "engine/base/files.h"
#include "engine/drawing/screen.h"
#include "game/app/scenes/scene_manager.h"
#include "game/data/on_the_way.h"
#include "game/net/net_error_code.h"
#include "game/net/net_manager.h"
#include "game/net/protocol_sequencer.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/guide/ui_guider.h"
#include "tests/slot/slot_test.h"

namespace {

using Fault = GameServer::Fault;

TEST_F(SlotTest, ASpinTakesTheBetAndPaysWhatTheReelsShow) {
    EXPECT_EQ(counter() + text("extraSpinsLabel"), "50/50Full");
    ASSERT_TRUE(command("tap betButton"));
    const int64_t coins = player().Coins();
    nextIs(ThreeBags);
    press(true);
    EXPECT_THAT(line(), HasSubstr("_blur")) << "the reels run in the frame of the press";
    // Bet 2 is taken from 50 with the press, before any answer, and the countdown for the refill
    // starts.
    EXPECT_EQ(counter() + ", " + text("extraSpinsLabel"), "48/50, 5 spins in 59:59");
    press(false);

    // While the reels run, neither a second tap nor a tap on the bet may have an effect, and the
    // end of some other item's flight must not end the spin. The label x2 and the single request
    // below show it.
    tapSpin();
    ASSERT_TRUE(command("tap betButton"));
    fire(EventKeys::SlotItemAnimEnd);
    EXPECT_FALSE(slot().canLeaveSlotUI(true));
    ASSERT_TRUE(plays(isReady));
    EXPECT_EQ(line(), "100 100 100");
    EXPECT_EQ(text("betLabel"), "BET x2");
    EXPECT_EQ(text("resultLabel"), Util::toThreeParts(player().Coins() - coins));
    EXPECT_EQ(server.requests("spin").size(), 1u);
    expectTheServersTotals();
}

TEST_F(SlotTest, WonSpinsFillTheCounterAfterTheirFlight) {
    const struct {
        int before;
        double end;
        const char* extra;
    } cases[] = {{45, 2.53, "+5 spins"}, {55, 2.43, "+15 spins"}};
    for (const auto& one : cases) {
        holdSpins(one.before + 1);
        nextIs(Spins);
        tapSpin();
        ASSERT_TRUE(reelsStop());
        const std::string waiting = counter();
        // Still in flight, so the counter must not show the gain yet.
        play(1.75);
        EXPECT_EQ(counter(), waiting);
        EXPECT_THAT(text("extraSpinsLabel"), Not(one.extra));
        // Stops 0.05 seconds before the expected end; the 0.12 below then go 0.07 past it.
        play(one.end - 1.75 - 0.05);
        EXPECT_FALSE(isReady());
        play(0.12);
        EXPECT_TRUE(isReady());
        EXPECT_EQ(counter() + text("extraSpinsLabel"), std::string("50/50") + one.extra);
        expectTheServersTotals();
    }
}

TEST_F(SlotTest, ShieldsTooManyBecomeSpinsOnce) {
    ASSERT_TRUE(spins(Shield) && spins(Shield));
    // Raises the bet to 3. The three spins cost 1 + 1 + 3, leaving 45, and the two surplus shields
    // make it 47. Counting them twice would show 49.
    player().AddBet(), player().AddBet();
    ASSERT_TRUE(spins(Shield));
    play(3);
    EXPECT_EQ(text("shieldToSpinLabel") + " " + counter(), "+2 47/50");
    expectTheServersTotals();
}

TEST_F(SlotTest, ACoinBoomAddsItsFigure) {
    server.alter(
        [](Json& reply) {
            reply["spinResult"]["item"]["itemCount"] = 1000;
            // The boom is added before the bet multiplies: (1000 + 3) * 2 = 2006.
            reply["boomReward"] = Item(ItemType::Coin, 3).ToJson();
        },
        "spin");
    player().AddBet();
    const int64_t coins = player().Coins();
    ASSERT_TRUE(spins(ThreeCoins));
    play(0.5);
    EXPECT_EQ(player().Coins(), coins + 2006);
    EXPECT_EQ(text("resultLabel") + text("CoinBoomLabel"), "2,006");
}

TEST_F(SlotTest, HoldingTheButtonSpinsOnUntilItIsStopped) {
    // A plain coin for each spin, so that no attack or raid breaks the row.
    server.alter([](Json& reply) { reply["spinResult"]["item"] = Item(ItemType::Coin, 1).ToJson(); }, "spin",
                 99);
    // Half a second is still a tap; a whole second, as below, starts the automatic spins.
    press(true), play(0.5), press(false);
    ASSERT_TRUE(plays(isReady));
    EXPECT_FALSE(layer().isAutoSpin());

    press(true), play(1), press(false);
    ASSERT_TRUE(plays(isReady));
    EXPECT_FALSE(slot().canLeaveSlotUI(false));
    ASSERT_TRUE(plays(std::not_fn(isReady)));
    // While automatic spins run, a tap stops them instead of asking for another.
    tapSpin();
    EXPECT_FALSE(layer().isAutoSpin());
    ASSERT_TRUE(plays(isReady));

    press(true), play(1), press(false);
    ASSERT_TRUE(plays(isReady));
    // With true the question itself stops the automatic spins; with false, as above, it just asks.
    EXPECT_TRUE(slot().canLeaveSlotUI(true));
    play(1);
    // One from the short press, two from the first long one, one from the second.
    EXPECT_EQ(server.requests("spin").size(), 4u);
}

TEST_F(SlotTest, ALostAnswerCostsNoSpin) {
    server.misbehave({Fault::Drop}, "spin");
    nextIs(ThreeBags);
    player().AddBet();
    layer().AutoSpin();
    ASSERT_TRUE(until([&] { return !server.requests("spin").empty(); }));
    // The bet paid was 2. It is 2 that must come back, not the 3 that is set when the time runs
    // out.
    player().AddBet();  // as an event may, when it ends
    {
        OnTheWay reward;  // the bet comes back whole, though other spins are in flight
        reward.add(Item(ItemType::Spins, 10));
        // Long enough for the request to time out.
        play(14);
    }
    EXPECT_TRUE(isReady());
    EXPECT_FALSE(layer().isAutoSpin());
    EXPECT_EQ(line(), "3 2 1");
    EXPECT_EQ(player().Spins(), 50);
    EXPECT_EQ(notice(), NetErrorCode::getDescription(90008));

    ASSERT_TRUE(confirmsNotice());
    onServer([](Player& booked) { booked.spins += 20; });  // won elsewhere before the spin is asked for again
    player().AddSpins(20);
    play(1);
    while (player().Bet() != 2) player().AddBet();
    // With the old bet the request equals the lost one, so the server repeats its answer and the
    // three bags appear after all.
    tapSpin();
    ASSERT_TRUE(plays(isReady));
    EXPECT_EQ(line(), "100 100 100");
    expectTheServersTotals();
}

TEST_F(SlotTest, AHigherBetAfterALostAnswerCountsAndSoDoesWhatWasWonUnseen) {
    server.misbehave({Fault::Drop}, "spin");
    nextIs(ThreeBags);
    tapSpin();
    play(14);
    ASSERT_TRUE(isReady() && confirmsNotice());
    play(1);
    player().AddBet();
    ASSERT_TRUE(spins(ThreeCoins));
    EXPECT_EQ(line(), "101 101 101");
    const auto sent = server.requests("spin");
    ASSERT_EQ(sent.size(), 3u);
    // The second request repeats the first to learn its result, and the third is the new spin with
    // the higher bet. The player sees just the coins, but the bags have to be in the totals too.
    EXPECT_EQ(sent[0], sent[1]);
    EXPECT_EQ(sent[2]["bet"], player().Bet());
    expectTheServersTotals();
}

TEST_F(SlotTest, WhatWasWonUnseenCountsOnceAlsoWhenThePresentCountIsNotTold) {
    for (const Outcome outcome : {Spins, ThreeBags}) {
        // The lost spin was the last one. The server then holds 0 spins, or 10 if it won some,
        // while the client has its one spin back.
        holdSpins(1);
        server.misbehave({Fault::Drop}, "spin");
        nextIs(outcome);
        tapSpin();
        play(14);
        ASSERT_TRUE(isReady() && confirmsNotice());
        play(1);

        // Without this answer the client is not told the server's present count and has to work it
        // out from the repeated result.
        server.misbehave({Fault::Drop}, "refreshSpins");
        tapSpin();
        play(2);
        // Another answer tells the coins meanwhile.
        onServer([](Player& booked) { player().SetCoins(booked.coins); });
        // The coins just set already contain the lost win, so adding it now would count it twice.
        ASSERT_TRUE(plays(isReady));
        play(2);
        expectTheServersTotals();
    }
}

TEST_F(SlotTest, APushedResultEndsTheSpinUnlessItIsStale) {
    const auto push = [](int seq) {
        const Json result{{"item", Item(ItemType::Coin, 7).ToJson()},
                          {"bet", 1},
                          {"targetIndices", {0, 2, 0}},
                          {"spins", 49}};
        NetManager::Instance().OnReceivePush({{"type", "S2CSpin"}, {"seq", seq}, {"spinResult", result}});
    };
    server.misbehave({Fault::Drop}, "spin");
    tapSpin();
    // The running spin has seq 1, so a result with seq 0 belongs to an earlier one and must leave
    // the reels running.
    push(0);
    play(4);
    EXPECT_FALSE(isReady());
    push(1);
    // Together with the 4 seconds before, this goes past the time-out of the dropped request.
    play(12);
    EXPECT_EQ(line() + " pays " + text("resultLabel"), "101 101 101 pays 7");
    EXPECT_EQ(notice(), "") << "the request's own time-out comes too late";
}

TEST_F(SlotTest, TheEventLogLeavesPlainCoinsOut) {
    const auto events = [] {
        return Files::read(App::options().data + "/services/analytics.jsonl").value_or("");
    };
    ASSERT_TRUE(spins(ThreeCoins));
    EXPECT_THAT(events(), Not(HasSubstr("spin_slot")));
    ASSERT_TRUE(spins(Shield));
    EXPECT_THAT(events(), HasSubstr("spin_slot"));
}

TEST_F(SlotTest, TheTutorialEndsOnceThoughASpinFails) {
    listenTo({EventKeys::OnFinishGuide});
    // The client's own count, near the end of the tutorial. Of the two spins that follow one is
    // refused, and the end must be announced exactly once.
    profile().spinCount = 17;
    ASSERT_TRUE(spins(Nothing));
    server.alter([](Json& reply) { reply["errorCode"] = 100; }, "spin");
    layer().Spin();
    ASSERT_TRUE(plays(isReady));
    EXPECT_THAT(heard, ElementsAre("OnFinishGuide"));
}

TEST_F(SlotTest, EveryOddResultEndsItsSpin) {
    const struct {
        Outcome outcome;
        Json change;
        const char* line;
    } cases[] = {{ThreeCoins, {{"item", nullptr}}, "101 101 101"},
                 {ThreeCoins, {{"item", {{"itemType", 77}}}}, "101 101 101"},
                 {Shield, {{"bet", 0}}, "3 3 3"},
                 {Spins, {{"item", {{"itemCount", -4}}}}, "4 4 4"},
                 {ThreeCoins, {{"reelsId", 9}}, "3 2 1"},
                 {ThreeCoins, {{"targetIndices", {0, 99, 0}}}, "3 2 1"}};
    for (const auto& one : cases) {
        // merge_patch removes what is null and otherwise changes just the named fields, so the
        // rest of the real result stays as it was.
        server.alter([&](Json& reply) { reply["spinResult"].merge_patch(one.change); }, "spin");
        ASSERT_TRUE(spins(one.outcome)) << one.change;
        EXPECT_EQ(line(), one.line) << one.change;
    }
    // SpinSeq is the number of the next spin: six results, each used up, make it 7.
    EXPECT_EQ(ProtocolSequencer::SpinSeq(), 7);
}

TEST_F(SlotTest, AnAttackEndsOnTheWayBackOrWhenItCannotBegin) {
    nextIs(Attack);
    layer().AutoSpin();
    ASSERT_TRUE(plays([] { return SceneManager::Instance().CurrSceneType() == SceneType::Attack; }));
    play(2);
    // The attack is still going on, so the end of a flight elsewhere must not count as the end of
    // this spin.
    fire(EventKeys::SlotItemAnimEnd);
    EXPECT_FALSE(isReady());
    game().SwitchToPlayer();
    ASSERT_TRUE(plays(isReady));
    EXPECT_TRUE(layer().isAutoSpin());

    // Needs no tap: the automatic spins go on after the return, and the next of them is this
    // attack. Without a target it cannot begin, so it has to end with a notice and stop the row.
    nextIs(Attack);
    server.alter([](Json& reply) { reply["spinResult"].erase("targetInfo"); }, "spin");
    ASSERT_TRUE(plays([] { return !notice().empty(); }));
    EXPECT_TRUE(isReady());
    EXPECT_FALSE(layer().isAutoSpin());
    ASSERT_TRUE(confirmsNotice());
    play(1);
    EXPECT_TRUE(spins(Shield)) << "the flight of the next gain ends its spin";
}

TEST_F(SlotTest, SpinsComeBackWhenTheCountdownEnds) {
    holdSpins(30);
    // The first refresh fails and also tells 0 spins, which must not be taken over. The client has
    // to ask a second time.
    server.alter([](Json& reply) { reply["errorCode"] = 1, reply["spins"] = 0; }, "refreshSpins");
    // Moves the recovery time back by an hour on both sides, in milliseconds, so that the
    // countdown is over at once: 30 + 5 = 35.
    onServer([](Player& booked) { profile().spinsRecoverTime = booked.spinsRecoverTime -= 3'600'000; });
    ASSERT_TRUE(plays([] { return counter() == "35/50"; }));
    EXPECT_THAT(text("extraSpinsLabel"), HasSubstr("in 59:"));
    play(3);
    EXPECT_EQ(server.requests("refreshSpins").size(), 2u);
}

TEST_F(SlotTest, FullSpinsOfLongAgoAskForNoRefill) {
    // With full spins the time of the last recovery may be long past. The first spin taken has to
    // start the hour anew, or the nine hours would count as refills due.
    profile().spinsRecoverTime -= 9 * 3'600'000;
    ASSERT_TRUE(spins(Nothing));
    play(2);
    EXPECT_THAT(server.requests("refreshSpins"), IsEmpty());
}

TEST_F(SlotTest, TheBetsTutorialFindsItsButtonOnATablet) {
    Screen::resize(768, 1024);
    play(0.1);
    slot().CheckGuideBet();
    play(0.5);
    // This is where the bet button lies at 768 x 1024; the guide has to let the tap through to it.
    ASSERT_TRUE(command("tap 384 706"));
    EXPECT_EQ(player().Bet(), 2);
    EXPECT_TRUE(GuideUtil::IsGuideFinished(GuideStep::ChangeBet));
}

TEST_F(SlotTest, TheBetsTutorialWaitsForAPlayerWhoIsBackOnTheIsland) {
    GuideUtil::SetGuideFinished(GuideStep::Spin);
    game().SwitchToIsland();
    ASSERT_TRUE(until([] { return state()["showing"] == "island"; }));
    slot().CheckGuideBet();
    play(1);
    EXPECT_FALSE(UIGuider::Instance().inGuide);
    game().SwitchToSlot();
    // The guide waits while a popup is open, so each one is closed with the back key, for at most
    // 20 seconds.
    for (int second = 0; second < 20 && !UIGuider::Instance().inGuide; ++second) {
        play(1);
        if (!state()["popups"].empty()) command("key back");  // the other news of an island
    }
    EXPECT_TRUE(UIGuider::Instance().inGuide);
}

TEST_F(SlotTest, TheBackKeyAsksWhetherToQuit) {
    ASSERT_TRUE(command("key back"));
    play(1);
    EXPECT_EQ(notice(), "Do you want to leave the game?");
    ASSERT_TRUE(command("key back"));
    play(1);
    EXPECT_EQ(notice(), "");
}

TEST_F(SlotTest, ManySpinsAgainstABadServerLoseNothing) {
    constexpr int many = 500;
    // Attacks (4) and raids (5) would leave the machine, so they become 0 coins, which changes no
    // total.
    const auto staysHere = [](Json& reply) {
        if (Json& item = reply["spinResult"]["item"]; item["itemType"] == 4 || item["itemType"] == 5)
            item = Item(ItemType::Coin, 0).ToJson();
    };
    // Far more replies than spins, as repeated requests are answered as well.
    server.alter(staysHere, "spin", 9 * many);
    holdSpins(5000);
    const Fault faults[] = {{Fault::Delay, 2}, {Fault::Drop}, {Fault::Close}};

    for (int planned = 0; ProtocolSequencer::SpinSeq() <= many;) {
        // One fault every 20 spins, in turn a delay, a drop and a closed connection: the first at
        // seq 20, the next at 40.
        if (ProtocolSequencer::SpinSeq() / 20 > planned) server.misbehave(faults[planned++ % 3], "spin");
        // A failed spin ends the automatic ones and may leave a notice, so that is confirmed first
        // and the row started again.
        if (!notice().empty()) command("tap btnYes");
        else layer().AutoSpin();
        App::step(0.05);
    }
    layer().StopAutoSpin();
    // Goes on until a spin is really answered and the number moves on. Otherwise the last one
    // could be a lost spin that the server has booked and the client not yet counted.
    for (const int seq = ProtocolSequencer::SpinSeq(); ProtocolSequencer::SpinSeq() == seq;) {
        layer().Spin();
        ASSERT_TRUE(plays(isReady));
    }
    play(4);
    EXPECT_EQ(state()["touchLock"], false);
    expectTheServersTotals();
}

}  // namespace
