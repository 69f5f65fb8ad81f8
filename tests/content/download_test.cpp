/*
 * Runs downloads against a test server and checks the requests made, the files cached, the
 * progress reported and the errors told. A test usually puts files on the site, publishes it,
 * which also tells the game the md5 of the new catalogue, and fetches some paths under a task
 * name. The game compares the catalogue with its local record, so tests steer what is fetched by
 * changing the site, deleting the record, restarting or making the server misbehave. Reading the
 * list of requests empties it, so where that happens matters. The last tests cover the helpers for
 * single files and the server's address.
 */
#include "tests/content/download_test.h"

#include "engine/base/clock.h"
#include "game/net/http_constants.h"
#include "game/ui/locale/locale_manager.h"

namespace {

using testing::FloatNear, testing::Pointwise;
using Downloads = DownloadTest;

TEST_F(Downloads, ProgressEndsOnlyOnceTheFilesAreInPlace) {
    Texts paths;
    for (int i = 0; i < 10; ++i)
        site.put(paths.emplace_back(fmt::format("Box/box_{}.ab", i)), std::to_string(i));
    publish();
    ExternDownloadItem files;
    for (const std::string& path : paths) files.addDownloadItem("Box", path);
    Download first, again;
    auto onProgress = [&](float done) {
        first.progress.push_back(done);
        // All files stay out of the cache until the last one has come, so even the first of ten is
        // missing at any progress below 1.
        EXPECT_EQ(cached("Box/box_0.ab"), done < 1 ? "(missing)" : "0");
    };
    // A task of the same name: the first is gone by now.
    const auto fetchAgain = [&](Later<DownloadEnd> end) -> Flow<> {
        // Starts the second task directly from the end of the first, the moment at which a
        // leftover of the first under the same name would get in its way.
        co_await end;
        fetch(again, paths);
    };
    run(nobody, fetchAgain(downloads().checkSpecificUpdate(files, "task", onProgress)));
    // Covers the requests of both tasks, so each file was asked for once and the second task
    // needed none.
    EXPECT_EQ(askedFor(again), paths);
    // Progress starts at .1 and each of the ten files adds .9 / 10 = .09, which gives .19 after
    // the first and .91 after the ninth. The tenth would make it 1, but .99 is reported until the
    // files have been moved.
    EXPECT_THAT(first.progress, Pointwise(FloatNear(1e-4f), {.1f, .19f, .28f, .37f, .46f, .55f, .64f, .73f,
                                                             .82f, .91f, .99f, 1.f}));
    EXPECT_THAT(again.progress, ElementsAre(.1f, 1.f));
    EXPECT_FALSE(Files::exists(ResUtil::CacheFile("task_temp")));
}

TEST_F(Downloads, OnlyWhatHasChangedIsFetchedAgain) {
    site.put("Box/a.ab", "a"), site.put("Box/b.ab", "b"), publish();
    // A path named twice is requested once.
    EXPECT_THAT(fetched({"Box/a.ab", "Box/b.ab", "Box/a.ab"}), ElementsAre("Box/a.ab", "Box/b.ab"));
    // Makes the next check rely on the record on disk rather than on what is in memory.
    restart();
    site.put("Box/b.ab", "new"), publish();
    EXPECT_THAT(fetched({"Box/a.ab", "Box/b.ab"}), ElementsAre("Box/b.ab"));
    EXPECT_EQ(cached("Box/b.ab"), "new");
}

TEST_F(Downloads, AFailedFileIsToldOfAndAloneFetchedAgain) {
    site.put("Box/a.ab", "aaaa"), site.put("Box/b.ab", "bbbb"), site.put("Box/c.ab", "cccc"), publish();
    const Texts paths{"Box/a.ab", "Box/b.ab", "Box/c.ab"};
    // Brings in the catalogue first, so that it is not among the requests compared below.
    fetched({});
    for (const auto& [fault, error] :
         {std::pair{Fault::NotFound, std::string("Download Box/b.ab with error : HTTP status 404")},
          std::pair{Fault::CutOff, LocaleManager::L(EnumTextKey::error_timeout)}}) {
        // Without the record all three files are asked for again, also in the second pass, where
        // they already lie in the cache.
        Files::remove(ResUtil::CacheFile("Version/local.version"));
        server->misbehave(fault, "b.ab");
        Download download;
        fetch(download, paths);
        EXPECT_EQ(errorOf(download), error);
        // c.ab comes after the failed file, so the task went on past the error and kept what it
        // got.
        EXPECT_EQ(cached("Box/c.ab"), "cccc");
        EXPECT_EQ(requests(), paths);
        EXPECT_THAT(fetched(paths), ElementsAre("Box/b.ab"));
    }
    // The error goes to the caller alone, with no notice on the screen.
    EXPECT_THAT(notices, IsEmpty());
}

TEST_F(Downloads, WithoutAConnectionNotEveryFileIsWaitedFor) {
    Texts paths;
    for (int i = 0; i < 10; ++i) site.put(paths.emplace_back(fmt::format("Box/box_{}.ab", i)), "box");
    publish(), fetched({});
    server->misbehave(Fault::CutOff, ".ab", 1000);
    Download download;
    fetch(download, paths);
    EXPECT_NE(errorOf(download), "");
    // One cut connection lets a task go on, as with b.ab in the test before. After the second in a
    // row the other eight files are not even tried.
    EXPECT_EQ(requests().size(), 2u);
}

TEST_F(Downloads, WhatNobodyWaitsForIsTriedAgainAfterLongerAndLongerPauses) {
    site.put("Box/a.ab", "a"), publish();
    fetched({});
    server->misbehave(Fault::NotFound, "a.ab", 3);
    std::vector<double> tries;
    std::optional<bool> came;
    ExternDownloadItem files;
    files.addDownloadItem("Box", "Box/a.ab");
    const auto fetchIt = [&]() -> Flow<> {
        // The function is called anew for each try, because a task that has ended with an error
        // cannot be awaited again for another result.
        came = co_await fetchQuietly([&] {
            tries.push_back(Clock::time());
            return downloads().checkSpecificUpdate(files, "task");
        });
    };
    run(nobody, fetchIt());
    ASSERT_TRUE(until([&] { return came.has_value(); }));
    EXPECT_TRUE(*came);
    // Three refusals and the success after them.
    ASSERT_EQ(tries.size(), 4u);
    // The pauses double: 5 << 0, 5 << 1 and 5 << 2 give 5, 10 and 20 seconds, each within one
    // second.
    for (int i = 1; i < 4; ++i) EXPECT_NEAR(tries[i] - tries[i - 1], 5 << (i - 1), 1);
    EXPECT_THAT(notices, IsEmpty());
}

TEST_F(Downloads, ADamagedFileReplacesNoSoundOne) {
    site.put("Box/a.ab", "old"), publish();
    fetched({"Box/a.ab"});
    restart();
    site.put("Box/a.ab", "newer"), publish();
    server->misbehave(Fault::WrongBytes, "a.ab");
    // The first answer does not match the md5 of the catalogue, so the file is asked for once
    // more, and the second answer fits.
    EXPECT_THAT(fetched({"Box/a.ab"}), ElementsAre("Box/a.ab", "Box/a.ab"));
    EXPECT_EQ(cached("Box/a.ab"), "newer");

    // The site is changed without publishing, so both answers differ from the catalogue in the
    // same way. Bytes that come twice alike are taken as newer, not as damaged.
    Files::write(site.folder / "Box/a.ab", "newer than the catalogue");
    Files::remove(ResUtil::CacheFile("Version/local.version"));
    EXPECT_THAT(fetched({"Box/a.ab"}), ElementsAre("Box/a.ab", "Box/a.ab"));
    EXPECT_EQ(cached("Box/a.ab"), "newer than the catalogue");
}

TEST_F(Downloads, ATaskOfAnOlderCatalogueGivesWayToOneOfTheNewer) {
    site.put("Box/a.ab", "old"), publish();
    login(3, "norway");
    fetched({});
    server->misbehave(Fault::Silence, "a.ab");
    Download before, after;
    fetch(before, {"Box/a.ab"});
    // The old task must be hanging in its request before the site changes, or it might simply
    // start with the new catalogue.
    ASSERT_TRUE(serverIsAskedFor("Box/a.ab"));
    site.put("Box/a.ab", "new"), publish();
    Download relogin;
    // The login download is what brings in the new catalogue, since publish only names its md5.
    relogin.await(downloads().downloadAll({}, true));
    ASSERT_TRUE(succeeds(relogin));
    fetch(after, {"Box/a.ab"});
    // The caller of the replaced task gets a good end as well, although its own request was never
    // answered.
    EXPECT_TRUE(succeeds(after) && succeeds(before));
    EXPECT_EQ(cached("Box/a.ab"), "new");
}

TEST_F(Downloads, WhatIsNotListedIsAskedForEachTimeAndMayBeMissing) {
    // Written past site.put, so the file can be served but the catalogue does not list it. Without
    // a listed md5 there is nothing to compare, which is why each check asks again and a missing
    // file is no error.
    Files::write(site.folder / "Box/unlisted.ab", "u"), publish();
    for (int check = 0; check < 2; ++check)
        EXPECT_THAT(fetched({"Box/nowhere.ab", "Box/unlisted.ab"}),
                    ElementsAre("Box/nowhere.ab", "Box/unlisted.ab"));
    EXPECT_EQ(cached("Box/unlisted.ab"), "u");
    EXPECT_EQ(cached("Box/nowhere.ab"), "(missing)");
}

TEST_F(Downloads, OfAnEarlierRunOnlyWhatIsStillRightIsUsed) {
    site.put("Box/right.ab", "right"), site.put("Box/stale.ab", "new"), site.put("Box/other.ab", "new"),
        publish();
    // Puts the right other.ab into the cache under another task name, so that the leftover below
    // has something to spoil.
    fetched({"Box/other.ab"}, "another");
    // Each leftover holds its own name as content. Only "right" equals what the site lists.
    // "stale" must be fetched, "other" is not part of the task and must not be moved along, and
    // "nowhere" has no md5 to vouch for it.
    for (std::string name : {"right", "stale", "other", "nowhere"})
        Files::write(ResUtil::CacheFile("task_temp/Box/" + name + ".ab"), name);
    EXPECT_THAT(fetched({"Box/right.ab", "Box/stale.ab", "Box/nowhere.ab"}),
                ElementsAre("Box/stale.ab", "Box/nowhere.ab"));
    EXPECT_EQ(cached("Box/right.ab"), "right");
    EXPECT_EQ(cached("Box/stale.ab"), "new");
    EXPECT_EQ(cached("Box/other.ab"), "new");
    EXPECT_EQ(cached("Box/nowhere.ab"), "(missing)");
}

TEST_F(Downloads, TasksSideBySideKeepEachOthersRecords) {
    site.put("Box/slow.ab", "slow"), site.put("Box/fast.ab", "fast"), publish();
    fetched({});
    Download slow, fast;
    fetch(slow, {"Box/slow.ab"}, "slow");
    fetch(fast, {"Box/fast.ab"}, "fast");
    EXPECT_TRUE(succeeds(slow) && succeeds(fast));
    // Drops the requests of the two tasks, so that only those of the last check count. If one task
    // had written its record over the other's, a file would be asked for again there.
    requests();
    EXPECT_THAT(fetched({"Box/slow.ab", "Box/fast.ab"}), IsEmpty());
}

TEST_F(Downloads, AfterARestartNobodyHearsOfTheOldTasks) {
    site.put("Box/a.ab", "a"), site.put("Box/b.ab", "b"), publish();
    ExternDownloadItem files;
    files.addDownloadItem("Box", "Box/a.ab");
    Download old;
    bool restarted = false;
    auto restartAtTheLastFile = [&](float done) {
        // With a single file the first value above 0.9 is .99, when the file has come but the task
        // has not ended. The manager is released from inside its own callback, and the exchange
        // keeps that to one time.
        if (done > 0.9f && !std::exchange(restarted, true)) DownloadManager::release();
    };
    old.await(downloads().checkSpecificUpdate(files, "task", restartAtTheLastFile));
    ASSERT_TRUE(until([&] { return restarted; }));
    requests();
    // a.ab had already come before the release, so its bytes are used and not requested again.
    EXPECT_THAT(fetched({"Box/a.ab", "Box/b.ab"}), ElementsAre("Box/b.ab"));
    EXPECT_THAT(old.ends, IsEmpty());
}

// The catalogue

TEST_F(Downloads, TheCatalogueIsFetchedOnlyWhenTheLoginNamesAnother) {
    // Counts only the catalogue requests since the last call, as reading the requests empties the
    // list.
    auto cataloguesFetched = [&](bool fromLogin) {
        Download all;
        all.await(downloads().downloadAll({}, fromLogin));
        EXPECT_TRUE(succeeds(all));
        return std::ranges::count(requests(), "Version/project.version");
    };
    publish();
    login(3, "norway", 1);
    EXPECT_EQ(cataloguesFetched(true), 0);  // in the tutorial
    login(2, "egypt");
    EXPECT_EQ(cataloguesFetched(true), 0);  // before cards and events
    login(3, "norway");
    EXPECT_EQ(cataloguesFetched(true), 1);
    EXPECT_EQ(cataloguesFetched(true), 0);
    site.put("Box/a.ab", "a"), publish();
    // The catalogue has changed, but this download does not come from a login and stays with the
    // one it has.
    EXPECT_EQ(cataloguesFetched(false), 0);
    EXPECT_EQ(cataloguesFetched(true), 1);
    restart();
    // After a restart no md5 has been named yet, so nothing is known of the file. Publishing the
    // unchanged site names the cached catalogue again, which then gives the answer.
    EXPECT_EQ(downloads().getRemoteFileMd5("Box", "Box/a.ab"), "");
    publish();
    EXPECT_EQ(downloads().getRemoteFileMd5("Box", "Box/a.ab"), Files::md5("a"));
}

TEST_F(Downloads, WhatIsNoCatalogueIsAnErrorWithAText) {
    // Covers text that is no JSON, JSON of the wrong shape and JSON that breaks off. The next to
    // last is nested 100,000 deep, which could exhaust the stack of a recursive parser, and the
    // last is well formed but longer than what may be held in memory.
    const std::string catalogues[] = {
        "",
        "<html>",
        "7",
        "[]",
        R"({"md5": "x"})",
        R"({"md5": "x", "fileList": 1})",
        R"({"md5": "x", "fileList": {"Box": {)",
        R"({"fileList": {}, "deep": )" + std::string(100'000, '[') + std::string(100'000, ']') + "}",
        R"({"fileList": {}})" + std::string(DownloadHelper::largestInMemory, ' ')};
    for (const std::string& catalogue : catalogues) {
        SCOPED_TRACE(catalogue.substr(0, 40));
        Files::write(site.folder / "Version/project.version", catalogue);
        Download download;
        fetch(download, {});
        ASSERT_TRUE(until([&] { return !download.ends.empty(); }));
        // One end and no more, with no progress before it, as no file can be chosen without a
        // catalogue.
        EXPECT_THAT(download.ends, ElementsAre(DownloadResult::Error));
        EXPECT_NE(download.error, "");
        EXPECT_THAT(download.progress, IsEmpty());
        EXPECT_EQ(cached("Version/project.version"), "(missing)");
    }
}

TEST_F(Downloads, RecordsThatAreCutOffCountAsMissing) {
    site.put("Box/a.ab", "a"), publish();
    fetched({"Box/a.ab"});
    // The first 20 characters leave both files present but unreadable, which must lead to a new
    // download and not to an error.
    for (auto record : {"Version/project.version", "Version/local.version"})
        Files::write(ResUtil::CacheFile(record), cached(record).substr(0, 20));
    restart(), publish();
    EXPECT_THAT(fetched({"Box/a.ab"}), ElementsAre("Box/a.ab"));
    EXPECT_THAT(fetched({"Box/a.ab"}), IsEmpty());
}

TEST_F(Downloads, NoNameLeadsOutOfTheCache) {
    const std::string data = App::options().data;
    // A task keeps its files in a folder named after it with "_temp" added and removes that at its
    // end. The name "../victim" would lead to this folder, so the file in it shows whether that
    // happened.
    Files::write(data + "/victim_temp/kept", "kept");
    const Texts outside{
        "../out", "Box/../../../out", data + "/out", "Box//out", "Box\\..\\out", "Box/%2e%2e/out", ""};
    // The same names are listed both for a group and for an island, as the two lists are read on
    // different ways to a download.
    for (const std::string& path : outside) site.groups["Box"][path] = site.islands["egypt"][path] = "md5";
    site.groups["Card"]["Card/../../out.ab"] = "md5_1";
    publish();
    // Such paths are passed over and the download still succeeds, while a bad task name further
    // down ends it with an error at once.
    EXPECT_THAT(fetched(outside), IsEmpty());
    for (auto island : {"egypt", "../egypt"}) {
        login(3, island);
        Download all;
        all.await(downloads().downloadAll({}, true));
        EXPECT_THAT(askedFor(all), Not(Contains(testing::AnyOf(HasSubstr("out"), ""))));
    }
    for (auto taskName : {"../victim", "a/b", ""}) {
        Download download;
        fetch(download, {}, taskName);
        EXPECT_THAT(download.ends, ElementsAre(DownloadResult::Error));
    }
    EXPECT_TRUE(Files::exists(data + "/victim_temp/kept"));
}

// Single files

TEST_F(Downloads, AFailedFileLeavesItsPlaceAsItWas) {
    site.put("Box/a.ab", "new bytes");
    const Files::Path target = ResUtil::CacheFile("Box/a.ab");
    Files::write(target, "old");
    // The faults are met one after the other, the first try getting the 404 and the second the cut
    // connection.
    server->misbehave(Fault::NotFound), server->misbehave(Fault::CutOff);
    // By the third try the server answers properly again, so there it is the empty path that makes
    // the download fail.
    const std::pair<Files::Path, std::string> tries[] = {
        {target, "old"}, {target, "old"}, {"", "old"}, {target, "new bytes"}};
    for (const auto& [path, content] : tries) {
        Download download;
        DownloadHelper::DownloadFile(nobody, HttpConstants::ResServerUrlBase() + "Box/a.ab", path,
                                     download.onEnd());
        EXPECT_EQ(succeeds(download), content != "old");
        EXPECT_EQ(cached("Box/a.ab"), content);
    }
}

TEST_F(Downloads, OnlyAPictureIsKeptAsOne) {
    // bad.png arrives without an error but cannot be decoded, so success of the transfer alone
    // must not keep a file.
    site.put("Icon/good.png", Texture::create(2, 1, {0, 0})->encodePng()), site.put("Icon/bad.png", "<html>");
    for (std::string path : {"Icon/good.png", "Icon/bad.png", "Icon/none.png"}) {
        std::optional<bool> picture;
        DownloadHelper::DownloadImage(nobody, HttpConstants::ResServerUrlBase() + path,
                                      ResUtil::CacheFile(path),
                                      [&](DownloadResult, auto texture) { picture = texture != nullptr; });
        ASSERT_TRUE(until([&] { return picture.has_value(); }));
        EXPECT_EQ(*picture, path == "Icon/good.png");
        EXPECT_EQ(Files::exists(ResUtil::CacheFile(path)), *picture);
    }
}

TEST_F(Downloads, OnlyThisMachineIsAskedOverPlainHttp) {
    const std::pair<std::string, std::string> addresses[] = {
        {"http://127.0.0.1:3020/", "http://127.0.0.1:3020"},
        {"http://localhost", "http://localhost"},
        {"https://localhost:1", "https://localhost:1"},
        {"http://example.org/a/", "https://example.org/a"},
        {"http://127.0.0.1.example.org", "https://127.0.0.1.example.org"},
        {"http://localhost:1@example.org", "https://localhost:1@example.org"}};
    for (const auto& [option, used] : addresses) {
        Options::set("content.url", option);
        EXPECT_EQ(HttpConstants::ResServerUrlBase(), used + "/mor_wick_res/android/v77/");
    }
}

}  // namespace
