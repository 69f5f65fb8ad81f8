/*
 * Logs in, loses the connection and logs in again against a test server whose replies are altered
 * or dropped, and checks what the player gets to see. A fault or alteration is set first and hits
 * the next matching request; then the login is started, and the count of login requests tells
 * whether the app tried again by itself. LoginTest begins before the first login, while
 * ReloginTest begins in the game and listens for the reconnect event only from there.
 */
#include "engine/base/clock.h"
#include "game/core/device_helper.h"
#include "game/data/local_storage.h"
#include "game/flow/popup_order.h"
#include "game/login/login_manager.h"
#include "game/net/messages/items.h"
#include "game/net/net_error_code.h"
#include "game/net/request.h"
#include "services/alert.h"
#include "tests/game/game_test.h"
#include "tests/memory.h"

namespace {

using Fault = GameServer::Fault;
using Change = std::function<void(Json&)>;

class LoginTest : public GameTest {
protected:
    void startAsGuest() {
        AppLoader::Load();
        ASSERT_TRUE(tapsGuest());
    }
    static bool usesAlternateHost() {
        return LocalStorage::GetBool(LocalStorage::Key::UseAlternateHost, false, false);
    }
};

TEST_F(LoginTest, AGuestGetsTheirIslandAndTheServersClock) {
    server.alter([](Json& reply) { reply["serverTime"] = 5'000'000'000'000; }, "login");
    ASSERT_TRUE(logsIn());

    ASSERT_EQ(logins().size(), 1u);
    EXPECT_EQ(logins()[0]["udid"], DeviceHelper::Instance().GetUDID());
    EXPECT_EQ(state()["showing"], "slot");
    EXPECT_EQ(state()["touchLock"], false);
    EXPECT_TRUE(game().RaidTarget);
    EXPECT_THAT(files.requests(), Contains(HasSubstr("egypt_slot.ab")));
    EXPECT_THAT(log, Not(Contains(HasSubstr("There is no"))));

    const std::int64_t before = LoginManager::Instance().getServerTime();
    EXPECT_NEAR(before, 5'000'000'000'000, 30'000);
    // A tenth of a second passes while the phone's clock jumps back an hour; the server's time has
    // to move on by 100 ms all the same.
    App::step(0.1), Clock::shiftUtc(-3'600'000);
    EXPECT_NEAR(LoginManager::Instance().getServerTime() - before, 100, 1)
        << "whatever the phone's clock says";
}

TEST_F(LoginTest, ASilentServerIsTriedFourTimesBeforeThePlayerIsAsked) {
    server.misbehave({Fault::Drop}, "login", 4);
    startAsGuest();
    for (std::size_t attempt = 1; attempt <= 4; ++attempt) {
        ASSERT_TRUE(hearsLogins(attempt));
        // Attempts take turns between the hosts: 1 and 3 use the usual one, 2 and 4 the alternate.
        EXPECT_EQ(usesAlternateHost(), attempt % 2 == 0);
        EXPECT_EQ(notice(), "");
        // Outlasts the wait for an answer, so the next attempt is under way, or after the fourth
        // the notice is up.
        play(10);
    }
    EXPECT_EQ(notice(), NetErrorCode::getDescription(-200));
    EXPECT_FALSE(usesAlternateHost());
    play(30);
    EXPECT_EQ(logins().size(), 4u);

    EXPECT_TRUE(confirmsNotice() && reachesGame());
}

TEST_F(LoginTest, WithoutNetworkItWaitsForThePlayer) {
    Options::set("phone.network", "none");
    AppLoader::Load();
    ASSERT_TRUE(seesNotice());
    EXPECT_EQ(notice(), NetErrorCode::getDescription(90003));
    Options::set("phone.network", "wifi");
    ASSERT_TRUE(confirmsNotice());
    EXPECT_TRUE(sees("btnGuestLogin"));
}

TEST_F(LoginTest, ARefusalOrAReplyWithoutAPlayerLeadsBackToTheButtons) {
    const Change changes[] = {
        [](Json& reply) { reply["errorCode"] = 2; },
        [](Json& reply) { reply.erase("profile"); },
        [](Json& reply) { reply["profile"].erase("island"); },
        [](Json& reply) { reply["profile"]["_id"] = 7; },
    };
    AppLoader::Load();
    for (const Change& change : changes) {
        server.alter(change, "login");
        ASSERT_TRUE(tapsGuest());
        ASSERT_TRUE(confirmsNotice());
        EXPECT_FALSE(LoginManager::Instance().IsLogin());
        // Longer than a login waits for its answer, so a repeat would show in the count of four
        // below.
        play(11);
    }
    EXPECT_EQ(logins().size(), std::size(changes)) << "none was repeated by itself";
    EXPECT_TRUE(tapsGuest() && reachesGame());
}

TEST_F(LoginTest, AnythingElseMayBeMissingOrWrong) {
    AppLoader::Load();
    for (const Json& wrong :
         {Json(), Json("x"), Json(-7), Json::array({nullptr, 1, Json::object()}), Json::object()}) {
        server.alter(
            [wrong](Json& reply) {
                for (const char* key :
                     {"reconnect", "serverTime", "islandConfig", "islandList", "raidTarget", "finishedGuides",
                      "activityConfig", "activityData", "activityItems", "betList", "badgeList",
                      "petLevelConfigMap", "projectVersionMD5", "recoverSpinCount", "recoverSpinThreshold",
                      "currentSeasonalCardData"})
                    reply[key] = wrong;
                // The id and the island itself stay, since a reply without a proper one is
                // refused, as the test before shows.
                for (auto& [key, value] : reply["profile"].items())
                    if (key != "_id" && key != "island" && key != "fbId") value = wrong;
                reply["profile"]["island"]["buildings"] = wrong;
            },
            "login");
        ASSERT_TRUE(tapsGuest() && reachesGame()) << wrong;
        // Fifteen minutes in the background bring the login buttons back, from which the next
        // round starts.
        ASSERT_TRUE(command("minimise 900"));
    }
}

TEST_F(LoginTest, AnIslandThatCannotBeHadIsTold) {
    server.alter([](Json& reply) { reply["profile"]["island"]["name"] = "../up"; }, "login");
    startAsGuest();
    ASSERT_TRUE(seesNotice());
    EXPECT_EQ(Scenes::active(), "LoginScene");
    // Mends the profile the app already holds, as the notice's button tries the island again.
    profile().island->name = "egypt";
    EXPECT_TRUE(confirmsNotice() && reachesGame());
}

TEST_F(LoginTest, ATooOldAppIsSentToTheStoreOnce) {
    // The app counts as version 77, so 78 shuts it out, while the next test allows 77 itself.
    server.alter([](Json& reply) { reply["minAppVersion"] = 78; }, "login");
    startAsGuest();
    ASSERT_TRUE(until(Alert::isShown));
    EXPECT_FALSE(LoginManager::Instance().IsLogin());
    play(25);
    EXPECT_EQ(logins().size(), 1u);

    ASSERT_TRUE(command("tap firstButton"));
    EXPECT_THAT(log, Contains(HasSubstr(Options::text("links.googleplayUrl"))));
    EXPECT_TRUE(Alert::isShown());
}

TEST_F(LoginTest, TheOldestAllowedAppPlays) {
    server.alter([](Json& reply) { reply["minAppVersion"] = 77; }, "login");
    EXPECT_TRUE(logsIn());
}

TEST_F(LoginTest, ANewPlayerOfTheEuAgreesBeforeAnythingIsFetched) {
    server.alter([](Json& reply) { reply["newUser"] = reply["profile"]["geo"]["eu"] = 1; }, "login");
    startAsGuest();
    ASSERT_TRUE(sees("btnTerm"));
    ASSERT_TRUE(command("wait 1") && command("key back") && command("wait 1"));
    EXPECT_FALSE(Object::findShown("progressBar"));
    EXPECT_THAT(files.requests(), Not(Contains(HasSubstr("egypt"))));
    EXPECT_TRUE(command("tap btnYes") && reachesGame());
}

TEST_F(LoginTest, FacebookIsRememberedAndAskedAgainWhenItsTokenIsRefused) {
    Options::set("facebook.token", "");
    AppLoader::Load();
    ASSERT_TRUE(command("until btnFacebookLogin 600") && command("tap btnFacebookLogin"));
    ASSERT_TRUE(command("tap firstButton")) << "the phone has no account";
    ASSERT_TRUE(sees("btnFacebookLogin"));

    Options::set("facebook", {{"token", "first-token"}, {"id", "42"}, {"firstName", "Ann"}});
    ASSERT_TRUE(command("tap btnFacebookLogin") && reachesGame());
    EXPECT_EQ(logins().back()["fbName"], "Ann");

    Options::set("facebook.token", "second-token");
    // The restart logs in with the remembered first token and is refused; the app then asks the
    // phone again and sends the second. With the login before, that makes three.
    server.alter([](Json& reply) { reply["errorCode"] = 310; }, "login");
    DeviceHelper::Instance().RestartApplication();
    ASSERT_TRUE(hearsLogins(3) && reachesGame()) << "without a tap";
    EXPECT_EQ(logins()[1]["fbToken"], "first-token");
    EXPECT_EQ(logins()[2]["fbToken"], "second-token");
    // Both tokens end in these letters, so neither may have been written to the log.
    EXPECT_THAT(log, Not(Contains(HasSubstr("-token"))));
}

TEST_F(LoginTest, ALostConnectionBeforeTheFirstLoginShowsNothing) {
    server.misbehave({Fault::Close}, "login");
    startAsGuest();
    ASSERT_TRUE(hearsLogins(1));
    ASSERT_TRUE(until([] { return !LoginManager::Instance().ConnectedToConnectorServer(); }));
    play(1);
    EXPECT_EQ(notice(), "");
    EXPECT_EQ(state()["spinner"], false);
    play(9);
    EXPECT_TRUE(reachesGame());
}

class ReloginTest : public PlayingTest {
protected:
    // Needs the reconnect event as well as a hidden spinner, so a test with several rounds has to
    // empty heard before each, or an earlier success would count.
    [[nodiscard]] bool isBack() {
        return until([&] { return !heard.empty() && state()["spinner"] == false; }) &&
               state()["loggedIn"] == true;
    }
    void SetUp() override {
        PlayingTest::SetUp();
        listenTo({EventKeys::OnReconnectSuccess});
    }
};

TEST_F(ReloginTest, ADroppedConnectionComesBackByItselfWithTheIslandButNotTheCounts) {
    onServer([](Player& player) {
        player.island->buildings[1] = 13;
        player.coins += 1'000;
    });
    const int64_t coins = profile().coins;
    // Without this field in the reply, the app must still treat the login as a reconnect, since it
    // asked for one itself.
    server.alter([](Json& reply) { reply.erase("reconnect"); }, "login");
    server.dropConnections();
    ASSERT_TRUE(isBack());
    EXPECT_EQ(logins().back()["reconnect"], 1);
    EXPECT_EQ(profile().island->buildings[1], 13);
    EXPECT_EQ(profile().coins, coins) << "what is under way may be in the server's or not";
    play(11);
    EXPECT_EQ(notice(), "");
    EXPECT_EQ(Scenes::active(), "GameScene");
}

TEST_F(ReloginTest, ALostAnswerBringsNoLogin) {
    server.misbehave({Fault::Drop}, "costItem");
    request<S2CCostItem>(game(), C2SCostItem(), nullptr);
    // Only the login from SetUp is counted: a request that times out is no reason to log in again.
    play(20);
    EXPECT_EQ(logins().size(), 1u);
}

TEST_F(ReloginTest, FiftyInARowLeaveTheHeapFlat) {
    std::size_t memory = 0;
    // The first 30 rounds warm up; the 50 after them may add less than 16'000 bytes, about 320 a
    // round.
    for (int round = 0; round < 80; ++round) {
        server.dropConnections();
        ASSERT_TRUE(isBack());
        frames(20);
        server.forgetRequests();
        // What the test itself records would count as growth, and isBack needs heard to be empty.
        heard = log = Texts();
        if (round == 29) memory = allocatedBytes();  // the first timers have come due
    }
    EXPECT_LT(allocatedBytes(), memory + 16'000);
}

TEST_F(ReloginTest, EveryFailureEndsInOneNoticeWhoseButtonTriesAgain) {
    // The actions prepare the failure before the connection is dropped. The last one has already
    // dropped it once, and its login goes unanswered for 10 seconds.
    const std::function<void()> failures[] = {
        [&] { server.goAway(); },
        [&] { server.alter([](Json& reply) { reply["errorCode"] = 2; }, "login"); },
        [&] { server.misbehave({Fault::Close}, "login"); },
        [&] {
            server.misbehave({Fault::Drop}, "login");
            const std::size_t before = logins().size();
            server.dropConnections();
            ASSERT_TRUE(hearsLogins(before + 1));
            EXPECT_EQ(state()["spinner"], true);
            play(10);
        },
    };
    for (const auto& fail : failures) {
        heard.clear();
        fail();
        server.dropConnections();
        ASSERT_TRUE(seesNotice());
        EXPECT_EQ(notice(), NetErrorCode::getDescription(90001));
        // Leaves time for a second notice, which must not be stacked on the first.
        play(12);
        EXPECT_EQ(state()["popups"].size(), 1u);
        EXPECT_EQ(state()["spinner"], false);

        // Only the first failure took the server away; the address tells which one this is.
        if (&fail == failures) server.comeBack();
        ASSERT_TRUE(confirmsNotice() && isBack());
        play(1);
    }
}

TEST_F(ReloginTest, AnotherPlayerOrIslandOrARefusedTokenRestartsTheApp) {
    // A reply that no longer fits the running game cannot be merged into it, so the app starts
    // over from the login buttons.
    const Change changes[] = {
        [](Json& reply) { reply["profile"]["_id"] = "somebody"; },
        [](Json& reply) { reply["profile"]["island"]["name"] = "norway"; },
        [](Json& reply) { reply["profile"]["island"]["id"] = 3; },
        [](Json& reply) { reply["errorCode"] = 310; },
    };
    for (const Change& change : changes) {
        const auto target = game().RaidTarget;
        server.alter(change, "login");
        server.dropConnections();
        ASSERT_TRUE(until([] { return Scenes::isLoaded("RestartScene"); }));
        // Such a reply must leave nothing behind, neither its raid target nor a reconnect event.
        EXPECT_EQ(game().RaidTarget, target);
        EXPECT_THAT(heard, IsEmpty());
        ASSERT_TRUE(tapsGuest() && reachesGame());
    }
}

}  // namespace

// Needs no running game; a failure prints the steps that were left out.
TEST(PopupQueues, HaveEveryStepRegistered) { EXPECT_THAT(CheckSteps::missing(), IsEmpty()); }
