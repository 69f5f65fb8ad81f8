/*
 * Checks what remains of downloaded content when a write fails or the process dies midway. One
 * part lowers the file size limit of the test process, so that a download or the first start
 * fails, then lifts it and expects a retry to work. The other part forks the game again and again
 * on one data folder, lets an alarm end it at varying moments and compares the cached files with
 * the md5s recorded for them. From time to time a run goes through undisturbed, after which the
 * cache must equal the served content.
 */
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <random>

#include "game/content/screen_calls.h"
#include "tests/content/download_test.h"

namespace {

// While it lives, no file of this program grows beyond so many bytes.
struct FullDisk {
    explicit FullDisk(rlim_t room) {
        // By default a write beyond the limit raises SIGXFSZ, which ends the process. Ignored, it
        // leaves the write to fail with an ordinary error.
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &before);
        // Only the soft limit is lowered. A process without privileges cannot raise its hard limit
        // again, so the destructor could not restore it.
        const rlimit limit{room, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &before); }
    rlimit before;
};

using Disk = DownloadTest;

TEST_F(Disk, FullAtAFileOrAtTheRecordCostsARetry) {
    site.put("Box/a.ab", "old"), publish();
    fetched({"Box/a.ab"});
    // With room for 10 bytes the long content fails at the file itself, while the 4 bytes of
    // "tiny" fit, so the failure must then come from a larger file, such as the record.
    for (const std::string& bytes : {std::string(100'000, 'x'), std::string("tiny")}) {
        const std::string before = cached("Box/a.ab");
        restart();
        site.put("Box/a.ab", bytes), publish();
        // The second try starts from whatever the first one left behind.
        for (int tries = 0; tries < 2; ++tries) {
            const FullDisk full(10);
            Download download;
            fetch(download, {"Box/a.ab"});
            EXPECT_EQ(errorOf(download), DownloadHelper::failedText());  // which doesn't blame the network
        }
        // A record ahead of its file would be the harmful order: the next check would take the old
        // file for the new one and not fetch it. The file may be ahead of the record, so both
        // contents are allowed below.
        EXPECT_FALSE(VersionRecord::load(ResUtil::CacheFile("Version/local.version"))
                         .isSameMd5("Box", "Box/a.ab", Files::md5(bytes)));
        EXPECT_TRUE(cached("Box/a.ab") == before || cached("Box/a.ab") == bytes);
        fetched({"Box/a.ab"});
        EXPECT_TRUE(cached("Box/a.ab") == bytes);
        EXPECT_THAT(fetched({"Box/a.ab"}), IsEmpty());
    }
}

TEST_F(Disk, FullAtTheFirstStartCostsARetry) {
    bool ready = false;
    {
        const FullDisk full(20'000);
        res().Init([&] { ready = true; });
        // The limit must last until the notice is there and be gone before it is confirmed, or the
        // retry would fail as well.
        ASSERT_TRUE(until([&] { return !notices.empty(); }));
    }
    confirmNotice();
    ASSERT_TRUE(until([&] { return ready; }));
    EXPECT_TRUE(loadIsland("madagascar"));
    EXPECT_THAT(requests(), IsEmpty());
}

// The game as a process of its own, on a cache that lasts, with content that changes between its starts.
class KilledGame {
public:
    // A child ends by a signal or by _exit, which run no destructors, so the folder goes only when
    // the parent is done with it.
    ~KilledGame() { Files::remove(data); }

    // Says what went wrong, if anything.
    std::string survives(int kills) {
        // Only runs that the alarm has ended count as kills. A run that finished before its alarm
        // is checked too, but leaves the count as it is.
        for (int round = 0; kills > 0; ++round) {
            changeContent(round);
            // In the first copy, among the files, or while they move into the cache
            const float moment = round < 5   ? 0
                                 : round % 2 ? 0.99f
                                             : std::uniform_real_distribution(0.1f, 0.9f)(random);
            // The shift comes after the %, so the longest delay goes from 100 to 12800
            // microseconds in a cycle of 8 rounds. Round 10, for example, has 100 << 2, a delay of
            // 1 to 400.
            const int status = play(moment, 1 + random() % (100 << round % 8));
            if (WIFSIGNALED(status) && WTERMSIG(status) == SIGALRM) --kills;
            else if (status != 0) return "the start failed";
            if (const auto path = falseRecord(); !path.empty()) return path + " is not what its record says";
            // An undisturbed run follows in each tenth round and after the last kill.
            if (round % 10 != 9 && kills > 0) continue;

            if (play(2, 0) != 0) return "the start after a kill failed";
            for (const std::string& path : paths)
                if (Files::read(cache / path) != Files::read(site.folder / path))
                    return path + " is outdated";
        }
        return "";
    }

private:
    void changeContent(int round) {
        for (std::size_t i = 0; i < paths.size(); ++i)  // also back to what it once was
            if (round == 0 || i == round % paths.size() || random() % 2)
                site.put(paths[i], std::string(5'000, char('a' + random() % 3)) + paths[i],
                         paths[i].starts_with("Card") ? "_1" : "");
        // The child is forked later and so inherits this md5, which it passes on as the one named
        // by the login.
        md5 = site.publish();
    }

    // Dies so many microseconds after its progress has come that far.
    int play(float moment, unsigned microseconds) {
        int status = 0;
        // The parent gets the raw wait status. All below runs in the child, which never returns
        // from here.
        if (const pid_t game = fork()) return waitpid(game, &status, 0), status;
        setLogLevel(LogLevel::None);
        const char* flags[] = {"test", "--data", data.c_str()};
        Options::load(3, flags);
        App::start({.headless = true, .assets = Options::text("assets"), .data = data});
        const auto server = Site::serve(site.folder);
        // Nobody is there to press a button, so a failure that would ask for a retry ends the
        // child with status 1.
        screenCalls.showRetry = [](auto...) -> ScreenCalls::Close { _exit(1); };
        auto onProgress = [&](float done) {
            // The exchange arms the alarm once, so later progress cannot put it off. With 0
            // microseconds it is never armed.
            if (done >= moment && microseconds) ualarm(std::exchange(microseconds, 0), 0);
        };
        // For moment 0 this arms the alarm before Init, so that it can go off during the first
        // copy.
        onProgress(0);
        ResManager::Instance().Init([&] {
            login(3, "norway");
            DownloadManager::Instance().setRemoteVersionMd5(md5);
            run(nobody, [](Later<DownloadEnd> all) -> Flow<> {
                const DownloadEnd end = co_await all;
                _exit(!end.succeeded());
            }(DownloadManager::Instance().downloadAll(onProgress, true)));
        });
        for (;;) App::step(0.01), usleep(100);
    }

    std::string falseRecord() const {
        const auto cards = VersionRecord::load(cache / "Version/local.version");
        const auto island = VersionRecord::load(cache / "Island/norway/norway_local.version");
        for (const auto* files :
             {&cards.files("Card"), &cards.files("Island"), &island.files(VersionRecord::noGroup)})
            for (const auto& [path, recorded] : *files)
                if (ResUtil::Md5file(cache / path) != recorded) return path;
        return "";
    }

    static std::vector<std::string> content() {
        std::vector<std::string> all;
        for (int i = 0; i < 12; ++i)
            all.insert(all.end(),
                       {fmt::format("Card/card_pack_{}.ab", i), fmt::format("Island/norway/{}.png", i)});
        return all;
    }

    // Comes first because cache and site are built from it, and members are initialised in the
    // order of their declaration.
    const Files::Path data = testing::TempDir() + "morwick-killed-" + std::to_string(getpid());
    const Files::Path cache = data / "contentcache";
    const std::vector<std::string> paths = content();
    Site site{data / "site"};
    std::string md5;
    // Has the default seed, so contents and delays repeat from run to run, though not the exact
    // point a kill hits.
    std::mt19937 random;
};

// In a fresh process, which has no threads yet and so can be forked.
TEST(DiskDeathTest, KilledOverAndOverNoOldContentPassesForNew) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    auto killOverAndOver = [] {
        const std::string fault = KilledGame().survives(25);
        std::fputs(fault.c_str(), stderr);
        _exit(!fault.empty());
    };
    EXPECT_EXIT(killOverAndOver(), testing::ExitedWithCode(0), "");
}

}  // namespace
