/*
 * Checks how the game reads its surroundings: the clock, the length of times as text, the phone's
 * id, screen and network, and what is left behind by a crash. Phone settings come from options and
 * a resized screen, and the device helper is made anew so that it sees them. These settings
 * outlive a test, so the fixture puts them back.
 */
#include <gmock/gmock.h>

#include <csignal>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/drawing/screen.h"
#include "game/core/device_helper.h"
#include "game/core/time_util.h"
#include "game/data/local_storage.h"
#include "game/ui/locale/locale_manager.h"
#include "services/crash_reports.h"
#include "services/phone.h"
#include "tests/app_test.h"

// The sanitizer's runtime calls the hook below on each allocation. Once this is false, an
// allocation ends the process at once with _exit(1).
static bool mayAllocate = true;
extern "C" void __sanitizer_malloc_hook(const volatile void*, std::size_t) {
    if (!mayAllocate) _exit(1);
}

namespace {

TEST(TimeUtil, DaysEndAtMidnightUtc) {
    // Whole days counted from the epoch always fall on midnight UTC. Midnight itself belongs to
    // the new day, so the next one is a full day away.
    const int64_t midnight = 20'000 * TimeUtil::MILLISECS_PER_DAY;
    EXPECT_EQ(TimeUtil::getTomorrowTimestamp(midnight), midnight + TimeUtil::MILLISECS_PER_DAY);
    EXPECT_FALSE(TimeUtil::IsSameDay(midnight - 1, midnight));
    EXPECT_TRUE(TimeUtil::IsSameDay(midnight, midnight + TimeUtil::MILLISECS_PER_DAY - 1));

    // Moves the clock to one second past midnight, which leaves 86,400 - 1 = 86,399 seconds. The
    // opposite shift afterwards restores it for other tests.
    const int64_t shift = midnight + 1'000 - Clock::utcMs();
    Clock::shiftUtc(shift);
    EXPECT_NEAR(TimeUtil::getSecondsLeftOfToday(), 86'399, 1);
    Clock::shiftUtc(-shift);
}

class Durations : public AppTest {};

TEST_F(Durations, CountdownsReadLikeClocks) {
    LocaleManager::Instance().ResetTexts();
    struct {
        int64_t seconds;
        // The short form has no hours and stops at 59:59, so 3,725 seconds, or 1:02:05, reads
        // 59:59 there. Negative times read as zero, and from a day on both forms give days and
        // hours.
        const char *full, *inMinutes;
    } countdowns[] = {{-5, "00:00:00", "00:00"},
                      {125, "00:02:05", "02:05"},
                      {3'725, "01:02:05", "59:59"},
                      {86'399, "23:59:59", "59:59"},
                      {90'061, "1d 1h", "1d 1h"}};
    for (const auto& c : countdowns) {
        EXPECT_EQ(TimeUtil::second2String(c.seconds, false), c.full);
        EXPECT_EQ(TimeUtil::second2String(c.seconds, true), c.inMinutes);
    }
    EXPECT_EQ(TimeUtil::getLetterTime(59, false), "00:59");
    // The flag shows the hours even when they are zero. From 3,600 seconds they appear anyway, and
    // they run past 24 instead of turning into days.
    EXPECT_EQ(TimeUtil::getLetterTime(59, true), "00:00:59");
    EXPECT_EQ(TimeUtil::getLetterTime(3'600, false), "01:00:00");
    EXPECT_EQ(TimeUtil::getLetterTime(360'000, true), "100:00:00");

    // A unit is used only once the time exceeds it: 86,400 seconds is still 24h, and one more
    // makes 1d. Fractions are dropped, so 5,400 seconds, or 1.5 hours, reads 1h.
    for (auto [seconds, text] :
         {std::pair(86'400, "24h"), {86'401, "1d"}, {5'400, "1h"}, {60, "60s"}, {1, "0 seconds"}})
        EXPECT_EQ(TimeUtil::GetFormattedTime(seconds), text);
    EXPECT_EQ(TimeUtil::getFormatTimeStr(90'000), "1d");
    EXPECT_THAT(TimeUtil::getFormatTimeStr(86'400), testing::StartsWith("24"));
}

using CrashDeathTest = AppTest;

TEST_F(CrashDeathTest, LeavesItsLastWordsInTheDataFolderAlsoFromWithinMalloc) {
    const auto crash = [] {
        CrashReports::start();
        logInfo("the last words");
        // Set after the log line, since logging may allocate. The death test runs this in a child
        // process, so the parent's flag stays true.
        mayAllocate = false;
        std::raise(SIGSEGV);
    };
    EXPECT_DEATH(crash(), "");
    // An exit from the allocation hook would count as a death too, so this file is the real proof
    // that the crash handler got through without allocating.
    EXPECT_THAT(Files::read(App::options().data + "/services/crash.txt").value_or(""),
                testing::HasSubstr("the last words"));
}

class Device : public AppTest {
protected:
    // A stored id would win over the phone's, so each test begins with empty storage.
    Device() { LocalStorage::DeleteAll(); }
    ~Device() override {
        Options::set("phone", nullptr);
        Screen::resize(640, 1136);
    }

    // What a freshly started game makes of the phone.
    static DeviceHelper& fresh() {
        DeviceHelper::DestroySelf();
        return DeviceHelper::Instance();
    }
};

TEST_F(Device, KeepsItsIdForAsLongAsTheAppIsInstalled) {
    Options::set("phone.androidId", "0123456789abcde");  // too short to be one
    const std::string made = fresh().GetUDID();
    EXPECT_GE(made.size(), 28u);
    // The id made up before is stored and stays, even now that the phone offers one of full
    // length. Only after the storage is cleared is the phone's taken.
    Options::set("phone.androidId", "0123456789abcdef");
    EXPECT_EQ(fresh().GetUDID(), made);

    LocalStorage::DeleteAll();
    EXPECT_EQ(fresh().GetUDID(), "0123456789abcdef");
}

TEST_F(Device, NeverWritesItsWholeIdIntoTheLog) {
    std::string log;
    const auto before = captureLog([&](LogLevel, std::string_view line) { log += line; });
    const std::string id = fresh().GetUDID();
    // The earlier receiver goes back before the local string that the capturing one writes to is
    // gone.
    captureLog(before);
    EXPECT_EQ(log.find(id), std::string::npos);
    EXPECT_NE(log.find("android udid: " + id.substr(0, 4)), std::string::npos);
}

TEST_F(Device, KnowsTheShapeOfItsScreen) {
    // Height over width decides: 1.33 and 1.6 are pads, 1.78 is neither, and 2 is a long screen.
    struct {
        int width, height;
        bool pad, tall;
    } screens[] = {{1536, 2048, true, false},
                   {1080, 1728, true, false},
                   {1080, 1920, false, false},
                   {1080, 2160, false, true}};
    for (const auto& screen : screens) {
        Screen::resize(screen.width, screen.height);
        EXPECT_EQ(fresh().IsPad(), screen.pad) << screen.height;
        EXPECT_EQ(fresh().isLongScreen(), screen.tall) << screen.height;
    }
    Screen::resize(1080, 1920);
    // The width counts as 640 units, so the height is 640 * 1920 / 1080 = 1137.78.
    EXPECT_NEAR(fresh().getUIScreenSize().y, 1137.78, 0.01);
}

TEST_F(Device, TellsHowItIsConnected) {
    EXPECT_TRUE(NetworkUtil::IsNetworkConnected());
    EXPECT_EQ(NetworkUtil::getNetWorkType(), "wifi");
    Options::set("phone.network", "none");
    EXPECT_FALSE(NetworkUtil::IsNetworkConnected());
    EXPECT_EQ(NetworkUtil::getNetWorkType(), "noInternet");
}

}  // namespace
