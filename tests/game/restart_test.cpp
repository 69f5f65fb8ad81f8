/*
 * Sends the app to the background, restarts it at awkward moments and checks what goes on, what
 * ends and what must be gone. Absences are made by shifting the clock between two calls of
 * setPaused. Restarts go through RestartApplication, or through ReleaseAll where only the teardown
 * matters. Where a new run has to prove itself, the test logs in as a guest again and waits for
 * the game.
 */
#include "engine/base/clock.h"
#include "engine/drawing/camera.h"

#include "game/activities/activity_manager.h"
#include "game/app/patch/hot_fix_manager.h"
#include "game/app/scenes/scene_manager.h"
#include "game/content/audio_manager.h"
#include "game/content/download/download_manager.h"
#include "game/content/res_manager.h"
#include "game/core/device_helper.h"
#include "game/core/release_order.h"
#include "game/data/config_manager.h"
#include "game/data/records/target_info.h"
#include "game/login/login_manager.h"
#include "game/social/facebook_manager.h"
#include "game/store/ad_manager.h"
#include "game/ui/guide/ui_guider.h"
#include "services/facebook.h"
#include "services/notifications.h"
#include "tests/game/game_test.h"
#include "tests/memory.h"
#include "tests/other_threads.h"

namespace {

using BackgroundTest = PlayingTest;

TEST_F(BackgroundTest, AShortAbsenceGoesOnWhereItWas) {
    listenTo({EventKeys::RestartApp, EventKeys::LikeUsEnd});
    // The event waits for the next resume and is used up by it: two absences follow, but it is
    // heard once.
    game().gameOnResumeEvent = EventKeys::LikeUsEnd;
    ASSERT_TRUE(until([] { return AdManager::Instance().getRewardAdSlot(AdManager::SLOT_SCENE); }));
    profile().iapCount = 1;
    for (int absences = 0; absences < 2; ++absences) {
        App::setPaused(true);
        // One millisecond short of the 900,000 that restart the app in the next test.
        Clock::shiftUtc(899'999);
        App::setPaused(false);
    }
    EXPECT_THAT(heard, ElementsAre("LikeUsEnd"));
    EXPECT_THAT(log, Not(Contains(HasSubstr("[Inter Ad]"))));
    // The attempt at an ad comes about a second after the return, not with it. With one purchase
    // on the profile it ends in the log line below, which also shows that the attempt was made.
    play(1.1);
    EXPECT_THAT(log, Contains(HasSubstr("[Inter Ad] iap > 0")));
}

TEST_F(BackgroundTest, FifteenMinutesRestartTheApp) {
    listenTo({EventKeys::RestartApp, EventKeys::LikeUsEnd});
    game().gameOnResumeEvent = EventKeys::LikeUsEnd;
    App::setPaused(true);
    Clock::shiftUtc(900'000);
    App::setPaused(false);
    // Asks for a second restart while the one caused by the absence is under way; it must add no
    // further RestartApp. The resume event is not heard either, since the restart takes its place.
    DeviceHelper::Instance().RestartApplication();
    EXPECT_THAT(heard, ElementsAre("RestartApp")) << "and only once";
    EXPECT_EQ(state()["touchLock"], true);
    ASSERT_TRUE(tapsGuest() && reachesGame());
    EXPECT_EQ(state()["touchLock"], false);
}

TEST_F(BackgroundTest, RemindsOfFullSpinsAndTheDailyBonusForFiveDays) {
    const auto delaysOf = [](std::string_view text) {
        std::vector<int> delays;
        for (const auto& notification : Notifications::scheduled())
            if (notification.text.starts_with(text)) delays.push_back(notification.seconds);
        return delays;
    };
    KProfileManager::Instance().RECOVER_SPINS_EACH_TIME = 10;
    profile().spins = 3;
    profile().lastLoginTime = Clock::utcMs();
    App::setPaused(true);
    // Five gains of 10 take 3 spins past 50, the count for which nothing is planned further down.
    // The first reminder is due after 18,000 s and each later one a day after the last: 18,000 +
    // 86,400 = 104,400.
    EXPECT_THAT(delaysOf("Your spins"), ElementsAre(18'000, 104'400, 190'800, 277'200, 363'600));
    EXPECT_THAT(delaysOf("Daily Bonus"), ElementsAre(86'400, 172'800, 259'200, 345'600, 432'000));
    App::setPaused(false);
    // Coming back withdraws what was planned, so no reminder reaches a player who is already in
    // the game.
    EXPECT_THAT(Notifications::scheduled(), IsEmpty());

    profile().spins = 50;
    App::setPaused(true);
    EXPECT_THAT(delaysOf("Your spins"), IsEmpty());
    App::setPaused(false);
}

TEST_F(BackgroundTest, ADialogThatStopsTheTimeLiesOverTheNextRunToo) {
    Options::set("facebook.answer", "ask");
    Facebook::logIn({}, [](const Facebook::Result&) {});
    // 900 seconds away are enough for a restart, so the dialog was opened in one run and is looked
    // at in the next.
    ASSERT_TRUE(command("minimise 900") && command("until LoginScene 5") && command("wait 2"));
    // Reading a drawn pixel shows that the dialog is still painted over the login scene; the tap
    // below shows that it still takes input.
    EXPECT_EQ(readScreen()->argb(70, 568), 0xFFFAFAFC) << "its panel";
    ASSERT_TRUE(command("tap secondButton"));
    EXPECT_TRUE(tapsGuest() && reachesGame());
}

using RestartTest = PlayingTest;

TEST_F(RestartTest, TenInARowLeaveNothingBehind) {
    std::size_t memory = 0, roots = 0;
    // The figures are taken in round 2, once the first rounds have filled what is kept for good,
    // and compared after round 12, ten restarts later. Both are taken at the login screen, which
    // is why the last round breaks off before the guest logs in.
    for (int restart = 0; restart < 13; ++restart) {
        // Watches this round's managers without keeping them alive: an Owner turns false when its
        // object is gone. The list is made anew each round because every restart brings new
        // managers.
        const std::vector<Owner> old{game(),
                                     KProfileManager::Instance(),
                                     LoginManager::Instance(),
                                     NetManager::Instance(),
                                     SceneManager::Instance(),
                                     UIManager::Instance(),
                                     UIGuider::Instance(),
                                     ResManager::Instance(),
                                     DownloadManager::Instance(),
                                     AudioManager::Instance(),
                                     ConfigManager::Instance(),
                                     ActivityManager::Instance(),
                                     FacebookManager::Instance(),
                                     HotFixManager::Instance(),
                                     EventManager::Instance()};
        game().SwitchToRaid();  // in the middle of something
        game().SwitchToIsland();
        DeviceHelper::Instance().RestartApplication();
        ASSERT_TRUE(command("until btnGuestLogin 600"));
        // The number in the message is the place in the list above and tells which manager
        // survived.
        for (const Owner& manager : old) EXPECT_FALSE(manager) << &manager - old.data();

        play(1);
        waitForOtherThreads();  // an atlas that is still being decoded also holds its file
        play(0.1);
        // The log is emptied before the measurement, or its lines would count as memory left
        // behind.
        log = Texts();
        if (restart == 2) memory = allocatedBytes(), roots = Object::roots().size();
        if (restart == 12) break;
        ASSERT_TRUE(tapsGuest() && reachesGame());
    }
    EXPECT_EQ(Object::roots().size(), roots);
    EXPECT_LT(allocatedBytes(), memory + 200'000)
        << "the servers in this program remember what they were asked";
}

TEST_F(RestartTest, AStepKeepsAllWhoRegisterForIt) {
    static int released = 0;
    // The registration outlives this test, so its function may use only what lives as long; hence
    // the static counter instead of a captured local.
    static const ReleasedAtRestart second{ReleaseStep::Login, [] { ++released; }};
    game().ReleaseAll();
    EXPECT_EQ(released, 1);
    // The counter and the missing manager together show that a second entry at the same step did
    // not push out the first.
    EXPECT_FALSE(LoginManager::InstanceExists());
}

// One that came back would listen to the old run's events, and to none of the next.
TEST_F(RestartTest, NoReleaseCallsAnEarlierManagerBackToLife) {
    files.misbehave(ContentServer::Fault::Silence, "", 9);
    game().SwitchToAttack(TargetInfo::Parse(Json{{"island", {{"id", 3}, {"name", "norway"}}}}));
    NoticeController::Show("", "open");
    // Leaves the attack's loading under way and the popup open, so that the release meets work
    // that is not finished.
    play(1.5);
    game().ReleaseAll();
    // Gives late callbacks a moment to run. The checks below use InstanceExists because asking for
    // Instance could itself bring a manager back.
    play(0.1);
    EXPECT_FALSE(KProfileManager::InstanceExists());
    EXPECT_FALSE(ResManager::InstanceExists());
    EXPECT_FALSE(SceneManager::InstanceExists());
    EXPECT_FALSE(UIManager::InstanceExists());
    EXPECT_FALSE(AudioManager::InstanceExists());
    EXPECT_FALSE(ConfigManager::InstanceExists());
    EXPECT_FALSE(DownloadManager::InstanceExists());
    EXPECT_FALSE(LoginManager::InstanceExists());
    EXPECT_FALSE(NetManager::InstanceExists());
    EXPECT_FALSE(EventManager::InstanceExists());
    EXPECT_FALSE(GameManager::InstanceExists());
}

TEST_F(GameTest, ARestartMayComeAtAnyMomentOfTheStart) {
    AppLoader::Load();
    for (int frames : {0, 1, 2, 3, 4, 5, 6, 7, 8, 10, 13}) {
        ASSERT_TRUE(tapsGuest());
        // Each call of the condition takes one off the loop's own copy: with 3 it sees 3, 2, 1 and
        // 0 and holds at the fourth call. With 0 the restart comes at once after the tap.
        ASSERT_TRUE(until([&] { return frames-- <= 0; }));
        DeviceHelper::Instance().RestartApplication();
        // The next round may tap only when the restart has got this far; otherwise it could reach
        // the login screen of the run that is ending.
        ASSERT_TRUE(command("until RestartScene 5"));
    }
    EXPECT_TRUE(tapsGuest() && reachesGame());
}

}  // namespace
