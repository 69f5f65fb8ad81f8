/*
 * Lets the content server withhold files that an event needs and watches the game recover. The
 * fixture refuses a number of requests, counts how often the game asks, and passes time while no
 * notice may appear. The counts are never reset within a test, so each expected number includes
 * the requests before it.
 */
#include "game/content/download/download_manager.h"
#include "game/content/res_util.h"
#include "game/core/device_helper.h"
#include "game/data/records/activity_type.h"
#include "tests/events/event_test.h"

namespace {

struct MissingFile {
    const char* event;
    const char* file;
};
// GoogleTest finds this by its name and uses it to print the parameter.
void PrintTo(const MissingFile& missing, std::ostream* out) { *out << missing.file; }

// The content server refuses one file of an event, a box, a set of cards or an item.
class MissingFileTest : public EventTest, public testing::WithParamInterface<MissingFile> {
protected:
    MissingFileTest() { Options::set("dailyBonus", "off"); }

    void refuse(int times) {
        files.misbehave(ContentServer::Fault::NotFound, std::string("/") + GetParam().file, times);
    }
    int asked() const {
        return static_cast<int>(std::ranges::count_if(
            files.requests(), [](const std::string& path) { return path.ends_with(GetParam().file); }));
    }
    static bool isOnTheBar() {
        // An icon that merely stands in for a loading one does not count as being there.
        const auto shown = icons();
        return !shown.empty() && std::ranges::none_of(shown, &ActivityEntranceBase::isLoadingPlaceholder);
    }
    // Game time, in which every answer comes at once and no notice shows.
    void passQuietly(double seconds) {
        // Stops at the first notice, so the check below reports its text. Waiting for the other
        // threads after each step lets the downloads keep up with the game's time.
        for (int steps = static_cast<int>(seconds * 20); steps > 0 && notice().empty(); --steps) {
            App::step(0.05);
            waitForOtherThreads();
        }
        EXPECT_EQ(notice(), "");
    }
};

TEST_P(MissingFileTest, CostsNoWordAndIsThereOnceTheServerHasIt) {
    refuse(6);
    ASSERT_TRUE(startsWith(GetParam().event));
    passQuietly(20);
    // Within 20 seconds the game has tried again, but not yet used up the six refusals, so it does
    // not ask at each step.
    EXPECT_GE(asked(), 2);
    EXPECT_LT(asked(), 6);
    passQuietly(700);
    // Six refused requests and the one that succeeds.
    EXPECT_EQ(asked(), 7);
    EXPECT_TRUE(isOnTheBar());

    // On another phone the player has joined it before its files are there.
    Files::remove(ResUtil::CacheFile(GetParam().file));
    // With the file and the record of local versions gone, the restarted game has to fetch it
    // anew.
    Files::remove(ResUtil::CacheFile("Version/local.version"));
    refuse(3);
    DeviceHelper::Instance().RestartApplication();
    ASSERT_TRUE(tapsGuest() && reachesGame());
    passQuietly(100);
    // The 7 from before, three more refusals and one success.
    EXPECT_EQ(asked(), 11);
    EXPECT_TRUE(isOnTheBar());
}

TEST_F(EventTest, AfterADroppedLineNobodyWaitsForWhatMayComeLater) {
    constexpr auto bundle = "Card/card_pack_1.ab";
    ASSERT_TRUE(startsWith("coin_boom"));
    // Forgetting the version and removing the file make the bundle count as missing at the next
    // login.
    DownloadManager::Instance().resetLocalVersion(bundle);
    Files::remove(ResUtil::CacheFile(bundle));
    // Silence leaves the request open without an answer, unlike a refusal. The login must finish
    // all the same and leave no spinner.
    files.misbehave(ContentServer::Fault::Silence, bundle);
    relogin();
    EXPECT_EQ(state()["spinner"], false);
    EXPECT_TRUE(files.requests().back().ends_with(bundle));
    // Ends the silent request, after which the game must get the file without another login.
    files.hangUp();
    EXPECT_TRUE(until([] { return Files::exists(ResUtil::CacheFile(bundle)); }));
}

// The last row withholds a set of cards and not the event's own bundle.
INSTANTIATE_TEST_SUITE_P(OfEachKind, MissingFileTest,
                         testing::Values(MissingFile{"coin_boom", "Activity/coin_boom.ab"},
                                         MissingFile{"symbol_collection", "Activity/symbol_collection.ab"},
                                         MissingFile{"coin_boom", "Card/card_pack_1.ab"}));

}  // namespace
