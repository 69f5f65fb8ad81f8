/*
 * Publishes Lua scripts on a test content server and checks when the game fetches, caches, runs
 * and refuses them. A script carries the MD5 of its body in its first line, and a cached file as
 * well as a fetched one has to match it. Whether locksQuickBuild has run is read from the game,
 * where quick build is then no longer open.
 */
#include "game/app/patch/patcher.h"
#include "game/content/res_util.h"
#include "game/core/device_helper.h"
#include "game/login/login_manager.h"
#include "tests/game/game_test.h"

namespace {

const std::string locksQuickBuild =
    R"lua(patch("bool GameManager::isQuickBuildUnlock() const", function() return false end))lua";

std::string withDigest(const std::string& body) { return "--" + Files::md5(body) + "\n" + body; }

class HotFixTest : public GameTest {
protected:
    // Works on a copy of the content, so publishing and removing scripts leaves the packed files
    // alone; the process id in its name keeps parallel runs apart.
    HotFixTest() : GameTest(2, content()) { Files::copyFolder(packedContent(), content()); }
    ~HotFixTest() override { Files::remove(content()); }

    static Files::Path content() {
        return testing::TempDir() + "morwick-content-" + std::to_string(getpid());
    }
    static void publish(const std::string& script) { Files::write(content() / "Lua/game.lua", script); }
    static Files::Path cached() { return ResUtil::CacheFile("Lua/game.lua"); }
    static bool isPatched() { return !game().isQuickBuildAccess(); }

    auto fetches() {
        return std::ranges::count_if(files.requests(), [](auto& path) { return path.ends_with("game.lua"); });
    }
    [[nodiscard]] static bool restarts() {
        DeviceHelper::Instance().RestartApplication();
        return tapsGuest() && reachesGame();
    }
};

TEST_F(HotFixTest, AScriptIsFetchedOnceAndPatchesEveryRunUntilItIsWithdrawn) {
    publish(withDigest(locksQuickBuild));
    ASSERT_TRUE(logsIn());
    EXPECT_TRUE(isPatched());
    ASSERT_TRUE(restarts());
    EXPECT_TRUE(isPatched());
    EXPECT_EQ(fetches(), 1);

    // Taking the file off the server has to win over the cached copy.
    Files::remove(content() / "Lua");
    ASSERT_TRUE(restarts());
    EXPECT_FALSE(isPatched());
}

TEST_F(HotFixTest, TheLoginGoesOnBeforeTheScriptRuns) {
    publish(withDigest("print('runs')"));
    ASSERT_TRUE(logsIn() && restarts());
    std::erase_if(log,
                  [](auto& line) { return line != "GameManager: OnLogin()" && line != "[Patcher] runs"; });
    EXPECT_THAT(log, ElementsAre("GameManager: OnLogin()", "[Patcher] runs", "GameManager: OnLogin()",
                                 "[Patcher] runs"));
}

TEST_F(HotFixTest, ACachedScriptThatIsNotTheExpectedOneIsFetchedAgain) {
    // The 34 characters are the two dashes and the 32 digits of the MD5, without the line break.
    const std::string script = withDigest(locksQuickBuild), firstLine = script.substr(0, 34);
    publish(script);
    ASSERT_TRUE(logsIn());
    for (const std::string& damaged :
         {firstLine + "\r\n" + locksQuickBuild, firstLine + "\nerror('planted')", firstLine}) {
        const auto before = fetches();
        Files::write(cached(), damaged);
        ASSERT_TRUE(restarts());
        EXPECT_EQ(fetches(), before + 1);
        EXPECT_EQ(Files::read(cached()), script);
    }
    EXPECT_THAT(log, Not(Contains(HasSubstr("planted"))));
}

TEST_F(HotFixTest, AFetchedScriptWithAnotherDigestNeverRuns) {
    publish("--" + Files::md5("another script") + "\n" + locksQuickBuild);
    ASSERT_TRUE(logsIn());
    EXPECT_FALSE(isPatched());
    EXPECT_FALSE(Files::exists(cached()));
}

TEST_F(HotFixTest, NoScriptStopsTheLoginOrTheRestart) {
    ASSERT_TRUE(logsIn());
    // One body does not parse, one fails, one never ends, and one fails only when it is released
    // by the next restart.
    for (const char* body : {"this is no script", "error('stop')", "while true do end",
                             "function release() error('stop') end"}) {
        publish(withDigest(body));
        ASSERT_TRUE(restarts()) << body;
    }
    // Releases the last script. That one alone loads without an error, at its own restart and at
    // this one, hence two successes.
    EXPECT_TRUE(restarts());
    EXPECT_EQ(std::ranges::count(log, "[HotFixManager] hotFixInject success !"), 2);
}

TEST_F(HotFixTest, TheLoginWaitsForTheScriptWithoutAnotherAttemptAndOutlastsALostConnection) {
    publish(withDigest(locksQuickBuild));
    files.misbehave(ContentServer::Fault::NotFound, "game.lua");
    AppLoader::Load();
    ASSERT_TRUE(tapsGuest() && seesNotice());
    // Long enough for a login to be tried again by itself, which must not happen while the notice
    // waits.
    play(25);
    EXPECT_EQ(logins().size(), 1u);

    server.dropConnections();
    ASSERT_TRUE(until([] { return !LoginManager::Instance().ConnectedToConnectorServer(); }));
    ASSERT_TRUE(confirmsNotice() && reachesGame());
    EXPECT_TRUE(until([] { return state()["loggedIn"] == true; }));
    EXPECT_TRUE(isPatched());
    EXPECT_THAT(log, Not(Contains(HasSubstr("can't be patched"))));
}

TEST(Patches, ReachTheScenesThatNoHeaderNames) {
    // Methods are looked up by the text of their signature. Only finding them matters here, so
    // print serves as the replacement.
    for (std::string method :
         {"EventScene::OnEnter()", "TargetSceneBase::OnEnter()", "VisitScene::Release()"})
        EXPECT_TRUE(Patcher().run("assert(patch('void " + method + "', print))")) << method;
}

}  // namespace
