/*
 * Plays tournaments and match betting through their screens against a test server, from the first
 * tap to the prize, also when answers are refused, lost or late. The server's record and the
 * game's copy of it are separate: gain() changes the first and hands it to the game as a spin
 * does, while earn() leaves the game unaware. What the game shows after a spin runs as a routine
 * alongside the test, which taps its way through and then checks that the routine has ended. Most
 * tests close by comparing the totals with the server's.
 */
#include "game/activities/activity_checks.h"
#include "game/activities/match_betting/world_cup_activity.h"
#include "game/activities/match_betting/world_cup_holders.h"
#include "game/activities/tournament/tournament_activity.h"
#include "game/activities/tournament/tournament_ranking_screens.h"
#include "game/core/device_helper.h"
#include "game/core/server_clock.h"
#include "game/data/records/activity_rank_info.h"
#include "game/data/records/bet_rules.h"
#include "game/slot/slot_manager.h"
#include "game/slot/spin_layer.h"
#include "game/ui/simple_loop_scroll_view.h"
#include "server/routes/events/event.h"
#include "server/tick.h"
#include "tests/events/event_test.h"
#include "tests/tap_place.h"
#include "tests/watching_test.h"

class CompetitionTest : public EventTest {
protected:
    static void picture(std::string_view name) { WatchingTest::picture(name); }
    // Waits until the object is shown and the mask no longer forbids touches, then another 0.6
    // seconds before the tap. The result tells whether the tap succeeded, not what came of it
    // during thenWait, so callers check that themselves.
    [[nodiscard]] static bool taps(const std::string& name, double thenWait = 1) {
        if (!sees(name) || !until([] { return !ui().interactMask->isForbidTouch(); })) return false;
        pass(0.6);
        const bool tapped = tap(name);
        pass(thenWait);
        return tapped;
    }
    void skip(std::int64_t milliseconds) {
        onServer([&](Player& player, Realm& realm) {
            realm.skip(milliseconds);
            // One run of the server's regular work lets it act on the time that has passed, before
            // the client's clock follows.
            EverySecond::run(player, realm);
        });
        // Both clocks have to move together, or the game would still take the event for open.
        // Tests that call realm.skip() alone do so where the game is to learn of the end in
        // another way.
        ServerClock::set(ServerClock::now() + milliseconds);
        pass(2);
    }
};

class TournamentTest : public CompetitionTest {
protected:
    static TournamentActivity& tournament() { return *ActivityManager::getAll<TournamentActivity>().at(0); }

    // As after a spin, which waits for the routine.
    Routine gain(int points) {
        Json record;
        // The record is filled through a reference and read right after the call, so this relies
        // on the work being done when onServer() returns.
        onServer([&](Player& player, Realm& realm) {
            const auto event = openEvent<ServerEvent>(player, realm);
            event->record().collectCount += points;
            event->onListed(record);
            // Whatever record held before is replaced by the event's own account, which is what
            // the game is given.
            record = event->tell();
        });
        events().updateOneActivity(ActivityData::Parse(record));
        // The routine is handed back so that the test can tap while it runs and later ask whether
        // it has ended.
        return run(nobody, showChangedValues());
    }
    // Sets the points, whereas gain() adds to them.
    void earn(int points) {  // which the game hasn't heard of
        onServer([=](Player& player, Realm& realm) {
            openEvent<ServerEvent>(player, realm)->record().collectCount = points;
        });
    }
    [[nodiscard]] static bool opensGift() {
        if (!taps("tapLabel") || !sees("closeLabel")) return false;
        picture("tournament_gift");
        return taps("closeLabel") && until([] { return !shows("TournamentRewardController"); });
    }
    // An ended routine isn't enough: the touch mask must be lifted too, or the player would be
    // left before a screen that takes no taps.
    [[nodiscard]] static bool ends(const Routine& routine) {
        return until([&] { return !routine.isRunning() && !ui().interactMask->isForbidTouch(); });
    }
};

TEST_F(TournamentTest, IsPlayedFromItsIntroductionToItsPrize) {
    ASSERT_TRUE(startsWith("tournament"));
    // These 12 hours and the 13 further down make 25, the span after which the other tests find
    // the tournament over as well.
    skip(12 * Realm::hourMs);
    ASSERT_TRUE(taps("btnTournament"));
    EXPECT_EQ(textOf("figure"), "Your score: 0");
    picture("tournament_intro");
    ASSERT_TRUE(taps("btnInfo", 1.5));
    picture("tournament_payout");
    ASSERT_TRUE(taps("background") && taps("btnClose"));

    const Routine first = gain(15);  // just what the first gift needs
    ASSERT_TRUE(opensGift());
    pass(3);
    EXPECT_EQ(textOf("collectLabel"), "1/9");
    EXPECT_TRUE(Object::findShown("selfInfo"));
    picture("tournament_ranking");
    ASSERT_TRUE(taps("box2"));
    picture("tournament_tip");
    pass(5);
    // Scrolling to row 20 takes the player's own row out of view, so selfInfo must no longer be
    // shown.
    Object::findFirst<SimpleLoopScrollView>()->ScrollTo(20);
    pass(0.5);
    EXPECT_FALSE(Object::findShown("selfInfo"));
    ASSERT_TRUE(taps("btnClose") && ends(first));

    const Routine second = gain(400);  // through two stages, to the golden card
    ASSERT_TRUE(sees("box3"));
    pass(0.6);
    picture("tournament_small_bar");
    // At most 200 rounds of a second each, so a routine that never ends fails the test instead of
    // hanging it.
    for (int most = 200; most > 0 && second.isRunning(); --most) {  // boxes and packs ask for taps too
        const bool asks = Object::findShown("btnCollect");
        asks ? tap("btnCollect") : tapPlace({0, 3.7f, 0});
        pass(1);
    }
    ASSERT_TRUE(ends(second)) << state().dump();
    // 15 + 400 = 415 points have brought seven of the nine gifts.
    EXPECT_EQ(tournament().standing().collectRewardIndex, 7);

    skip(13 * Realm::hourMs);
    ASSERT_TRUE(sees("btnContinue"));
    pass(1);
    picture("tournament_end");
    ASSERT_TRUE(taps("btnContinue"));
    // Ranks count from 0, as the test of the first place shows, so 5 is the sixth place.
    EXPECT_EQ(tournament().standing().activityRank, 5);
    picture("tournament_prize");
    ASSERT_TRUE(taps("btnCollect") && until([] { return ui().PopupCount() == 0; }));
    pass(3);
    expectTotalsOfServer();
}

TEST_F(TournamentTest, ARefusedGiftLeavesARankingThatCloses) {
    ASSERT_TRUE(startsWith("tournament"));
    const Routine showing = gain(20);
    server.alter(
        [](Json& reply) {
            // The whole reply is replaced, keeping only its type, so nothing of the gift reaches
            // the game along with the error.
            reply = {{"type", reply["type"]}, {"errorCode", 400}};
        },
        "claimActivityReward");
    ASSERT_TRUE(taps("tapLabel") && confirmsNotice());
    pass(2);
    EXPECT_TRUE(taps("btnClose") && ends(showing));
}

TEST_F(TournamentTest, TheSpinGoesOnWithoutARanking) {
    ASSERT_TRUE(startsWith("tournament"));
    server.alter([](Json& reply) { reply["errorCode"] = 401; }, "getActivityRank");
    // Without a ranking there is no screen to close, so confirming the notice alone has to let the
    // routine end.
    const Routine showing = gain(12);
    EXPECT_TRUE(confirmsNotice() && ends(showing));
}

TEST_F(TournamentTest, TheSpinGoesOnAfterAReloginInTheFlight) {
    ASSERT_TRUE(startsWith("tournament"));
    // 12 points stay below the 15 of the first gift, so no gift asks for a tap during the login.
    const Routine showing = gain(12);
    relogin();
    pass(6);
    // The ranking may or may not have opened by then. Either is accepted, as long as the routine
    // ends.
    if (shows("TournamentMainController")) ASSERT_TRUE(taps("btnClose"));
    EXPECT_TRUE(ends(showing));
}

TEST_F(TournamentTest, OneThatEndsInTheFlightLetsTheSpinGoOnAndThenPays) {
    ASSERT_TRUE(startsWith("tournament"));
    const Routine showing = gain(12);
    onServer([](Player&, Realm& realm) { realm.skip(25 * Realm::hourMs); });
    // Only the server's time has moved, so the game learns of the end through this refresh, while
    // the routine is still running.
    events().refreshActivityById(tournament().getActivityId());
    // The order matters: the spin's routine ends first, and only then is the final screen tapped.
    ASSERT_TRUE(ends(showing) && taps("btnContinue") && taps("btnCollect", 5));
    EXPECT_EQ(ui().PopupCount(), 0);
    expectTotalsOfServer();
}

TEST_F(TournamentTest, ALowRankGetsTheCommonPrizeAndALongListFewRows) {
    ASSERT_TRUE(startsWith("tournament"));
    RankList ranking;
    while (ranking.size() < 1000) ranking.push_back(std::make_shared<ActivityRankInfo>());
    const auto screen = TournamentMainController::createAndPopup(ranking, tournament(), false);
    Object::findFirst<SimpleLoopScrollView>()->ScrollTo(700);
    // Of 1000 entries no more than 8 rows may exist, even after scrolling far down: the view
    // reuses its rows instead of making one for each entry.
    EXPECT_LE(screen->object().allInChildren<TournamentMainCellController>().size(), 8u);
    screen->Close();

    earn(12);
    skip(25 * Realm::hourMs);
    ASSERT_TRUE(taps("btnContinue"));
    EXPECT_TRUE(shows("TournamentCommonFinalNormalController"));
    picture("tournament_common_prize");
    ASSERT_TRUE(taps("btnCollect") && until([] { return ui().PopupCount() == 0; }));
    pass(3);
    expectTotalsOfServer();
}

TEST_F(TournamentTest, TheLoginOffersThePrizeOfOneThatEndedMeanwhile) {
    ASSERT_TRUE(startsWith("tournament"));
    earn(420);
    onServer([](Player&, Realm& realm) { realm.skip(2 * Realm::dayMs); });
    // The dropped line forces a new login, and its reply tells the game of the tournament that
    // ended two days ago by the server's time.
    server.dropConnections();
    ASSERT_TRUE(until([] { return events().getFinalReawrdActivity() != nullptr; }));
    const Routine step = runStep(LoginCheck::TournamentFinalReward);
    ASSERT_TRUE(taps("btnContinue"));
    // The step has to last as long as the prize is open, or the login would go on to its next
    // check on top of it.
    EXPECT_TRUE(step.isRunning());
    ASSERT_TRUE(taps("btnCollect") && ends(step));
    pass(3);
    EXPECT_EQ(ui().PopupCount(), 0);
    expectTotalsOfServer();
}

TEST_F(TournamentTest, APrizeWhoseAnswerIsLostWithTheLineComesByTheNextTap) {
    ASSERT_TRUE(startsWith("tournament"));
    earn(420);
    skip(25 * Realm::hourMs);
    // The connection closes on the claim, so the game can't know whether it has been paid.
    server.misbehave({GameServer::Fault::Close}, "claimActivityRankReward");
    ASSERT_TRUE(taps("btnContinue") && taps("btnCollect") && confirmsNotice());
    // The tournament is already gone from the game's list while its prize screen is still open, so
    // the second tap must work without it.
    EXPECT_THAT(ActivityManager::getAll<TournamentActivity>(), IsEmpty());
    ASSERT_TRUE(taps("btnCollect") && until([] { return ui().PopupCount() == 0; }));
    // Two requests went out, and the totals below agree only if the server paid once.
    EXPECT_EQ(server.requests("claimActivityRankReward").size(), 2u);
    pass(3);
    expectTotalsOfServer();
}

TEST_F(TournamentTest, ItsEndWaitsUntilAutoSpinHasStopped) {
    ASSERT_TRUE(startsWith("tournament"));
    earn(420);
    game().slotManager->spinController->AutoSpin();
    skip(25 * Realm::hourMs);
    // For five seconds after the end nothing may pop up, since auto spin is still running; the
    // final screen comes once it is stopped.
    for (int spins = 0; spins < 5; ++spins, pass(1))
        onServer([](Player& player, Realm&) { player.spinCount = 26; });  // nothing that leads elsewhere
    EXPECT_EQ(ui().PopupCount(), 0);
    game().slotManager->spinController->StopAutoSpin();
    EXPECT_TRUE(sees("btnContinue"));
}

TEST_F(CompetitionTest, ABetIsPlacedSettledByPushAndClaimed) {
    ASSERT_TRUE(startsWith("match_betting"));
    onServer([](Player& player, Realm&) { player.gems = 100; });
    // The client's gems are set like the server's, since the game is told nothing of the change
    // above.
    KProfileManager::Instance().Profile()->gems = 100;
    ASSERT_TRUE(taps(icons().at(0)->object().name(), 2));
    picture("betting_matches");
    ASSERT_TRUE(taps("infoNode"));
    picture("betting_rules");
    ASSERT_TRUE(tapPlace({0, 3.9f, 0}) && taps("btnTab2") && sees("emptyList"));
    picture("betting_empty");
    ASSERT_TRUE(taps("btnTab1"));

    // One bet on each result of the same match, so exactly one of them has to win. Only the first
    // stake is raised, and the three together cost 100 - 30 = 70 gems.
    for (const int result : {Bets::TeamA, Bets::Draw, Bets::TeamB}) {
        ASSERT_TRUE(tapPlaceOf(Object::findFirst<WorldCupCellHelper>()->betBtnList[result]));
        if (result == Bets::TeamA) {
            ASSERT_TRUE(taps("btnAdd"));
            picture("betting_stake");
        }
        ASSERT_TRUE(taps("btnBet"));
    }
    EXPECT_EQ(profile().gems, 30);
    EXPECT_EQ(textOf("redDotCountLabel"), "3");
    picture("betting_placed");

    const auto& cup = *ActivityManager::getOpen<WorldCupActivity>(ActivityType::WORLD_CUP);
    const auto next = cup.getUpcomingMatches().at(0);
    const std::int64_t now = ServerClock::now();
    // A second before its start the match still heads the upcoming ones; at the very start it has
    // left them.
    for (const bool hasBegun : {false, true}) {
        ServerClock::set(next->startTime - (hasBegun ? 0 : 1'000));
        EXPECT_EQ(cup.getUpcomingMatches().at(0) != next, hasBegun);
    }
    // Without this the skip below would begin from the match's start, and the client would run
    // ahead of the server.
    ServerClock::set(now);

    // 100 minutes, after which one match is decided while another is still being played.
    skip(Realm::hourMs * 5 / 3);
    ASSERT_TRUE(taps("btnTab2"));
    EXPECT_TRUE(Object::findShown("liveLabel") && Object::findShown("scoreLabel"));
    picture("betting_results");
    ASSERT_TRUE(taps("btnTab3"));
    picture("betting_bets");
    ASSERT_TRUE(taps("btnTab1"));
    // The count stood at 3 for the placed bets; now it is 1, for the single win waiting to be
    // claimed.
    EXPECT_EQ(textOf("redDotCountLabel"), "1");
    ASSERT_TRUE(taps("btnTab3") && taps("claimNode"));
    picture("betting_claim");
    ASSERT_TRUE(taps("btnClaim", 5) && sees("claimedNode"));
    EXPECT_GT(profile().gems, 30);
    // The gems are copied into the lambda, so the server's number is compared with what the player
    // sees at this moment.
    onServer([gems = profile().gems](Player& player, Realm&) { EXPECT_EQ(player.gems, gems); });
}

TEST_F(TournamentTest, TheLastGiftAndTheFirstPlaceArePaid) {
    ASSERT_TRUE(startsWith("tournament"));
    onServer([](Player& player, Realm& realm) {
        ActivityData& record = openEvent<ServerEvent>(player, realm)->record();
        // Eight gifts count as taken, which leaves just the last one for gain() to bring.
        record.collectRewardIndex = 8, record.collectMax = 800;
    });
    const auto tapsThrough = [](const auto& isDone) {  // boxes and cards ask for taps too
        // Taps the first button it finds, or else an empty place. The condition is asked once more
        // at the end, so running out of rounds gives false unless the last tap has done it.
        for (int most = 100; most > 0 && !isDone(); --most, pass(1))
            if (!tap("btnCollect") && !tap("btnContinue") && !tap("btnClose")) tapPlace({0, 3.7f, 0});
        return isDone();
    };
    const Routine showing = gain(2000);
    ASSERT_TRUE(tapsThrough([&] { return !showing.isRunning(); })) << state().dump();
    EXPECT_EQ(tournament().standing().collectRewardIndex, 9);
    ASSERT_TRUE(taps("btnTournament", 2));
    picture("tournament_all_gifts");
    ASSERT_TRUE(taps("btnClose"));

    skip(25 * Realm::hourMs);
    ASSERT_TRUE(taps("btnContinue", 2));
    EXPECT_EQ(tournament().standing().activityRank, 0);
    picture("tournament_podium");
    ASSERT_TRUE(tapsThrough([] { return ui().PopupCount() == 0; })) << state().dump();
    pass(3);
    expectTotalsOfServer();
}

TEST_F(CompetitionTest, ALostBetIsBookedOnceAndItsWinIsPaidAfterTheEnd) {
    ASSERT_TRUE(startsWith("match_betting"));
    onServer([](Player& player, Realm&) { player.gems = 30; });
    KProfileManager::Instance().Profile()->gems = 30;
    ASSERT_TRUE(taps(icons().at(0)->object().name(), 2));
    for (const int result : {Bets::TeamA, Bets::TeamB, Bets::Draw}) {
        ASSERT_TRUE(tapPlaceOf(Object::findFirst<WorldCupCellHelper>()->betBtnList[result]));
        // The bet's answer is dropped, and confirming the notice leads to another try. The server
        // must recognise it, or the stake would be taken twice.
        server.misbehave({GameServer::Fault::Drop}, "placeBet");
        ASSERT_TRUE(taps("btnBet") && confirmsNotice() && until([] { return !Object::findShown("btnBet"); }));
    }
    EXPECT_EQ(profile().gems, 0);
    const auto tickets = ui().object().allInChildren<WorldCupCellHelper>();
    // With no gems left, a bet on another match opens the store instead of being placed.
    ASSERT_TRUE(tapPlaceOf(tickets.at(1)->betBtnList[Bets::TeamA]) && taps("btnBet"));
    EXPECT_TRUE(shows("StoreController"));

    onServer([](Player&, Realm& realm) { realm.skip(2 * Realm::dayMs); });
    // The game starts anew after the event is over, so the bets and the unclaimed win have to come
    // from the server.
    DeviceHelper::Instance().RestartApplication();
    ASSERT_TRUE(tapsGuest() && reachesGame());
    pass(1);
    picture("betting_over");
    ASSERT_TRUE(taps("btnTab3") && taps("claimNode") && taps("btnClaim", 5) && sees("claimedNode"));
    EXPECT_GT(profile().gems, 0);
    // Game and server must agree at the end, which they wouldn't if one of the repeated bets had
    // been booked twice.
    onServer([gems = profile().gems](Player& player, Realm&) { EXPECT_EQ(player.gems, gems); });
}
