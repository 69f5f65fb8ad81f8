/*
 * Checks how the files of one island are fetched, in part for a look at another player's island or
 * as a whole, and how its bundles are loaded, shared, released and repaired. The fixture publishes
 * a small egypt with two bundles and some building pictures, and the tests compare the requests
 * with what each check should need. A load that finds a missing or broken bundle fetches it by
 * itself and then answers, with nothing if that did not help. Loads and unloads have to be paired,
 * because the bundle is shared and counted.
 */
#include "game/content/download/island_pre_download_manager.h"
#include "game/core/event_params.h"
#include "game/data/records/island_data.h"
#include "tests/bundle_file.h"
#include "tests/content/download_test.h"

namespace {

const std::string version = "Island/egypt/egypt.version", view = "Island/egypt/egypt_island.ab",
                  slot = "Island/egypt/egypt_slot.ab";

std::string picture(const std::string& building) {
    return "Island/egypt/egypt_texture/egypt_" + building + ".png";
}

class IslandContent : public DownloadTest {
protected:
    IslandContent() {
        site.put(view, bundleWith("egypt_island")), site.put(slot, bundleWith("egypt_slot"));
        for (auto building : {"house2_damaged", "house3", "house3_damaged", "statue4", "statue4_damaged"})
            site.put(picture(building), building);
        publish();
        // The house is at level 3 and damaged, the statue at level 4 and whole. The expected
        // pictures follow from these two.
        target.GetBuildingData(BuildingType::House) = {3, true};
        target.GetBuildingData(BuildingType::Statue) = {4, false};
    }

    // Gives the bytes of a zip with one XML entry named after the bundle. A sound zip with another
    // name inside therefore serves as a bundle that lacks its prefab.
    static std::string bundleWith(const std::string& name) {
        const Files::Path file = App::options().data + "/" + name + ".zip";
        pack(file, {{name + ".xml", "<Node/>"}});
        return *Files::read(file);
    }
    void checkWhole(Download& download) {
        download.await(downloads().checkTargetIslandRes("egypt", true, nullptr, {}));
    }
    void checkPart(Download& download, bool isAttack) {
        download.await(downloads().checkTargetIslandRes("egypt", false, &target, {}, isAttack));
    }
    Texts fetchedWhole() {
        Download download;
        checkWhole(download);
        return askedFor(download);
    }
    Texts fetchedPart(bool isAttack) {
        Download download;
        checkPart(download, isAttack);
        return askedFor(download);
    }
    // The list is filled later through a reference, so it must outlive the load.
    void load(std::vector<Ref<Template>>& answers, bool isSlot = false) {
        res().LoadIslandPrefab("egypt", isSlot,
                               [&answers](Ref<Template> loaded) { answers.push_back(loaded); });
    }

    IslandData target;
};

TEST_F(IslandContent, OfATargetOnlyWhatCanBeSeenIsFetched) {
    // An attack may change what is seen, so the next states come along: the damaged house 3 can
    // fall to a damaged house 2, and the statue can be damaged. A plain visit, below, needs only
    // the present states.
    EXPECT_THAT(fetchedPart(true),
                ElementsAre(version, view, picture("house3_damaged"), picture("house2_damaged"),
                            picture("statue4"), picture("statue4_damaged")));
    // Only what the part left out is fetched now: the slot bundle, which no target needs, and the
    // undamaged house.
    EXPECT_THAT(fetchedWhole(), ElementsAre(slot, picture("house3")));
    Files::remove(ResUtil::CacheFile("Island"));
    EXPECT_THAT(fetchedPart(false),
                ElementsAre(version, view, picture("house3_damaged"), picture("statue4")));
}

TEST_F(IslandContent, AVisitLeavesThePlayersOwnBundleAlone) {
    fetchedWhole();
    restart();
    site.put(view, "new"), publish();
    login(2, "egypt");
    // The view has changed on the server, yet a visit to a target on the player's own island asks
    // only for the version file. The whole check afterwards brings the new bundle.
    EXPECT_THAT(fetchedPart(false), ElementsAre(version));
    EXPECT_THAT(fetchedWhole(), ElementsAre(view));
}

TEST_F(IslandContent, APartThatHangsGivesWayToTheWholeForBothCallers) {
    server->misbehave(Fault::Silence, version);
    Download part, whole, late;
    checkPart(part, false);
    // The part must be hanging before the whole is started, or there would be nothing to give way.
    ASSERT_TRUE(serverIsAskedFor(version));
    checkWhole(whole);
    checkPart(late, true);
    // The late check for a part joins the whole instead of starting anew, so the slot is requested
    // once. Each of the callers still gets exactly one end.
    EXPECT_EQ(std::ranges::count(askedFor(whole), slot), 1);
    EXPECT_EQ(part.ends.size(), 1u);
    EXPECT_EQ(late.ends.size(), 1u);
}

TEST_F(IslandContent, AVersionFileThatDoesNotReadIsFetchedAgain) {
    Files::write(site.folder / version, "{\"Isl");
    Download broken;
    checkWhole(broken);
    EXPECT_EQ(errorOf(broken), DownloadHelper::failedText());
    publish();
    EXPECT_THAT(fetchedWhole(), Contains(slot));
    // Only the version file is spoilt in the cache. The other files still match their records and
    // are not asked for again.
    Files::write(ResUtil::CacheFile(version), "{\"Isl");
    EXPECT_THAT(fetchedWhole(), ElementsAre(version));
}

TEST_F(IslandContent, TheNextOneIsFetchedAheadWithoutAWord) {
    const std::string next = "Island/norway/norway_island.ab";
    site.put(next, "norway"), publish();
    fetched({});
    auto& ahead = IslandPreDownloadManager::Instance();
    ahead.Init();
    login(1, "madagascar");
    // At island 1 egypt would be the next one, but this check must not fetch it, as the last line
    // of the test confirms.
    ahead.CheckAfterLogin();
    login(2, "egypt");
    // Two refusals make the download go through its quiet retries, which must not show a notice.
    server->misbehave(Fault::NotFound, next, 2);
    EventManager::Instance().TriggerEvent(EventManager::Keys::OnGoToNextIsland, GoToNextIslandEventParam());
    ASSERT_TRUE(until([&] { return cached(next) == "norway"; }));
    EXPECT_THAT(notices, IsEmpty());
    EXPECT_THAT(requests(), Not(Contains(version)));
}

TEST_F(IslandContent, TwoLoadsAtOnceShareOneBundle) {
    fetchedWhole();
    std::vector<Ref<Template>> answers;
    load(answers), load(answers);
    ASSERT_TRUE(until([&] { return answers.size() == 2; }));
    EXPECT_EQ(answers[0], answers[1]);
    // Two loads need two unloads. The first leaves the template alive, the second frees it, and a
    // Ref held by the test does not prevent that.
    res().UnloadIslandBundle("egypt");
    EXPECT_TRUE(answers[0]);
    res().UnloadIslandBundle("egypt");
    EXPECT_FALSE(answers[0]);
}

TEST_F(IslandContent, AReleaseDuringALoadIsNoReasonForARepair) {
    fetchedWhole();
    std::vector<Ref<Template>> answers;
    load(answers);
    res().UnloadIslandBundle("egypt");
    ASSERT_TRUE(until([&] { return !answers.empty(); }));
    // The load was cut short by the release, not by a bad file, so nothing may be requested.
    EXPECT_THAT(requests(), IsEmpty());
}

TEST_F(IslandContent, ABrokenBundleIsFetchedAgainBehindTheSpinner) {
    login(2, "egypt");
    fetchedWhole();
    // The first content is no zip at all. The second opens but has no egypt_island in it, so
    // opening the file is not enough to call it sound.
    for (const std::string& broken : {std::string("no bundle"), bundleWith("other")}) {
        Files::write(ResUtil::CacheFile(view), broken);
        log.clear();
        std::vector<Ref<Template>> answers;
        spinnersShown = 0;
        load(answers);
        ASSERT_TRUE(until([&] { return !answers.empty(); }));
        // Counts the spinners shown in this pass, while the other counter below must be back at 0
        // once the answer is there.
        EXPECT_EQ(spinnersShown, 1);
        EXPECT_TRUE(answers[0]);
        EXPECT_EQ(spinners, 0);
        EXPECT_THAT(requests(), ElementsAre(version, view));
        EXPECT_THAT(log, Contains("[LogManager] DownloadAB_Broken: [ResManager] Failed to load AssetBundle " +
                                  view + " egypt_island.ab"));
        EXPECT_THAT(log, Contains(HasSubstr("FixABError")));
        // Without this the next pass would get the bundle already in memory and never read the
        // broken file.
        res().UnloadIslandBundle("egypt");
    }
}

TEST_F(IslandContent, ThePlaceholderIsRepairedThoughItsNameHasAnUnderscore) {
    site.put("Island/coming_soon/coming_soon_island.ab", bundleWith("coming_soon_island")), publish();
    // Nothing has been fetched before, so the load succeeds only through a repair. Cutting the
    // bundle's name at its first underscore would give an island called "coming".
    EXPECT_TRUE(loadIsland("coming_soon"));
}

TEST_F(IslandContent, ARepairDoesNotRelyOnACheckThatIsUnderWay) {
    fetchedPart(false);
    server->misbehave(Fault::Silence, slot);
    Download whole;
    checkWhole(whole);
    ASSERT_TRUE(serverIsAskedFor(slot));
    // The running check has already found the view in order and waits for the slot. If the repair
    // joined it, the file spoilt here would not be fetched.
    Files::write(ResUtil::CacheFile(view), "no bundle");
    EXPECT_TRUE(loadIsland("egypt"));
    EXPECT_TRUE(succeeds(whole));
}

TEST_F(IslandContent, AViewThatCannotBeHadIsAnsweredWithNothingAndTriedAgainByTheNextLoad) {
    const Files::Path served = site.folder / view;
    const std::string sound = *Files::read(served);
    // The site is not published again, so these bytes differ from the listed md5 and are requested
    // a second time, as counted below. Coming twice alike they are accepted, but still do not
    // open.
    Files::write(served, "no bundle");
    EXPECT_FALSE(loadIsland("egypt"));
    EXPECT_EQ(spinners, 0);
    EXPECT_EQ(std::ranges::count(requests(), view), 2) << "is it damaged or newer?";
    // The failure must not be remembered: the next load starts a repair of its own and finds the
    // sound file.
    Files::write(served, sound);
    EXPECT_TRUE(loadIsland("egypt"));
    EXPECT_THAT(notices, IsEmpty());
}

}  // namespace
