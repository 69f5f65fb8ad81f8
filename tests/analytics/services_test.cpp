/*
 * Follows what the game tells the outside services beyond single events: user properties, push
 * topics and tokens, remote groups and attribution milestones. The tests set options or log a
 * player in, let the managers act, and compare the sink's lines; the token test also talks to a
 * real GameServer. Several of them repeat a step on purpose, to show that it is told only once.
 */
#include <chrono>
#include <thread>

#include "game/core/device_helper.h"
#include "game/login/login_manager.h"
#include "game/store/ad_manager.h"
#include "server/link/game_server.h"
#include "services/push_messages.h"
#include "tests/analytics/analytics_test.h"

namespace {

using testing::IsSupersetOf;
using Services = AnalyticsTest;

TEST_F(Services, KnowThePlayerFromTheLastStartButNotTheDeviceId) {
    // Nobody is logged in at the start below, yet it tells both services the id abc.
    bridge().setUserInfo("abc", 1, 1, 1);  // too early for this run
    startServices();
    const std::string udid = DeviceHelper::Instance().GetUDID();
    const Texts atStart = told("analytics");
    EXPECT_THAT(atStart, IsSupersetOf(Texts{"setUserProperty MWUid abc", "setUserProperty edition release",
                                            "setUserProperty client_uuid " + Files::sha256(udid)}));
    // The device id goes out only as its SHA-256 hash; the plain one must not appear in any line.
    EXPECT_THAT(atStart, Not(Contains(HasSubstr(udid))));
    EXPECT_THAT(told("crash_reports"), Contains("setUserId abc"));

    login(R"({"_id": "def", "island": {"id": 5}})");
    bridge().setUserInfo("def", 499, 2, 1'700'000'000'000);
    EXPECT_THAT(told("analytics"),
                ElementsAre("setUserProperty iapTotal 499", "setUserProperty iapCount 2",
                            "setUserProperty islandId 5", "setUserProperty creationTime 1700000000000",
                            "setUserProperty MWUid def"));
    // The crash reports get the purchases and the id, but neither the island nor the creation
    // time.
    EXPECT_THAT(told("crash_reports"),
                ElementsAre("setCustomKey iapTotal 499", "setCustomKey iapCount 2", "setUserId def"));
}

TEST_F(Services, EachTopicIsSubscribedOnce) {
    startServices();
    told("push_messages");
    login(R"({"_id": "abc", "geo": {"country": "DE"}, "island": {"id": 2}})");
    for (int logins = 0; logins < 2; ++logins) bridge().initCloudMessage();
    // Island 2 has already brought the topics island_1 and island_2 at login, so 3 adds just
    // island_3, and the second round adds nothing.
    for (int times = 0; times < 2; ++times) bridge().subscriteNowIslandTopic(3);
    EXPECT_THAT(told("push_messages"),
                ElementsAre("subscribe all", "subscribe country_DE", "subscribe island_1",
                            "subscribe island_2", "subscribe island_3"));
}

TEST_F(Services, TheServerLearnsAPushTokenThatItDoesNotHold) {
    GameServer server;
    Options::set("server.port", server.port());
    Options::set("services.pushToken", "first");
    auto confirmed = [](std::string_view token) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        // Storage is asked only once a profile is there; until then the token counts as not
        // stored.
        auto stored = [] {
            return KProfileManager::Instance().Profile() ? LocalStorage::GetString("fcmToken") : "";
        };
        // The upload needs both sides: the step moves the game on, and the short sleep leaves time
        // to the server. After 60 seconds the wait gives up and the caller's ASSERT_TRUE fails.
        while (stored() != token && std::chrono::steady_clock::now() < end)
            App::step(0.001), std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return stored() == token;
    };
    startServices();
    LoginManager::Instance().Login({});
    ASSERT_TRUE(confirmed("first"));

    // The profile now names "held" as the token that the server has, so only "second" may be
    // uploaded.
    KProfileManager::Instance().Profile()->fcmToken = "held";
    PushMessages::onToken("held");
    PushMessages::onToken("second");
    ASSERT_TRUE(confirmed("second"));
    Texts uploaded;
    for (const Json& body : server.requests("uploadNotification")) uploaded.push_back(body["token"]);
    EXPECT_THAT(uploaded, ElementsAre("first", "second"));
}

TEST_F(Services, RemoteGroupsAreReplacedOnlyByAWholeSetOfNumbers) {
    // The rows build on one another, since the stored groups outlast a start. A text such as "-2"
    // counts as a number. One bad value rejects the whole set: "x" also keeps a at 1, and a number
    // of twenty nines is too large. A good set replaces everything, so {"c": 4} removes a and b.
    const std::pair<const char*, const char*> starts[] = {
        {R"({"a": 1, "b": "-2"})", R"({"a":1,"b":-2})"},
        {"{}", R"({"a":1,"b":-2})"},
        {"null", R"({"a":1,"b":-2})"},  // can't be reached
        {R"({"a": 3, "b": "x"})", R"({"a":1,"b":-2})"},
        {R"({"a": "99999999999999999999"})", R"({"a":1,"b":-2})"},
        {R"({"c": 4})", R"({"c":4})"},
    };
    for (const auto& [remote, stored] : starts) {
        Options::set("services.remoteConfig", parseJson(remote));
        // Without the release, the next start would meet a manager that has already been started.
        FirebaseManager::Release();
        startServices();
        EXPECT_EQ(ABTestManager::Instance().getServerGroup(), stored) << remote;
    }
    EXPECT_THAT(told("analytics"), Contains(R"(setUserProperty serverGroup {"c":4})"));
}

TEST_F(Services, TheServersGroupsBecomePropertiesAndTheFirstDecidesOnAds) {
    startServices();
    told("analytics");
    login(R"({"_id": "abc", "abtestData": {"1": "b", "3": "x"}})");
    ABTestManager::Instance().init();
    // The keys 1 and 3 become the properties g1 and g3. Group 1 is also the one that AdManager
    // returns.
    EXPECT_THAT(told("analytics"), ElementsAre("setUserProperty g1 b", "setUserProperty g3 x"));
    EXPECT_EQ(AdManager::Instance().getGroup(), "b");
}

// The line that told() gives for a milestone without further texts. The token comes from the same
// options, so the tests hold no copy of it.
std::string milestone(const std::string& name) {
    return "track " + Options::text("attribution.events." + name);
}

TEST_F(Services, AReturnCountsOnceAndOnlyOnItsDay) {
    auto returns = [](std::string id, std::vector<int> days) {
        // The player is created in the last millisecond of day 20000, and the clock is set to the
        // first millisecond of a later day. One millisecond after creation is thus already the
        // second day: calendar days count, not spans of 24 hours.
        constexpr std::int64_t day = 86'400'000, created = 20'000 * day + day - 1;
        login(fmt::format(R"({{"_id": "{}", "creationTime": {}}})", id, created));
        for (int after : days) {
            LoginManager::Instance().updateServerTime((20'000 + after) * day);
            AdjustManager::Instance().checkRetentionEvent();
        }
        return told("attribution");
    };
    EXPECT_THAT(returns("a", {0, 1, 1}), ElementsAre(milestone("secondDay"), milestone("retention2")));
    EXPECT_THAT(returns("b", {2, 2, 3, 3, 4}), ElementsAre(milestone("retention3"), milestone("retention4")));
    // A clock before the creation, or a first return after day 3, sends nothing.
    EXPECT_THAT(returns("c", {-1, 4, 5}), IsEmpty());
}

TEST_F(Services, MilestonesGoOutWithTheirTokens) {
    // The second init() must not send another "start".
    for (int starts = 0; starts < 2; ++starts) AdjustManager::Instance().init();
    log().logCreateUser();
    log().logPurchaseEvent(1.5f, "coins", "product", "r1", 1, "USD", 1);
    log().logPurchaseEvent(1.5f, "coins", "product", "r2", 1, "USD", 2);
    AdjustManager::Instance().logAdStart();
    AdjustManager::Instance().logAdCompleted();
    // Only reaching island 30 is a milestone; the level up on 31 adds no line.
    for (int island : {30, 31}) {
        login(fmt::format(R"({{"_id": "abc", "island": {{"id": {}}}}})", island));
        log().logLevelUp();
    }
    EXPECT_THAT(told("attribution"),
                ElementsAre("start " + Options::text("attribution.appToken"), milestone("registration"),
                            milestone("purchase") + " USD r1", milestone("firstPurchase"),
                            milestone("purchase") + " USD r2", milestone("adView"), milestone("adCompleted"),
                            milestone("island30")));
}

}  // namespace
