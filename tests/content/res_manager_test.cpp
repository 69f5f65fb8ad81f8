/*
 * Checks how bundles and tables are found, shared and let go, using small packages that the tests
 * write themselves. The fixture restarts the app with its assets option set to a folder named
 * after the running test. Tests put files there or in the content cache, load them through the
 * resource manager or the atlas loader, and watch whether the weak references they hold become
 * empty. The same cache also shows what the first start copies.
 */
#include "game/content/atlas_loader.h"
#include "tests/bundle_file.h"
#include "tests/content/content_test.h"

namespace {

// With a package of the test's own.
class Content : public ContentTest {
protected:
    // The options are copied before the app stops, then changed and handed to the new start. The
    // paths below are already set by then, because members are initialised before this body.
    Content() {
        AppOptions options = App::options();
        options.assets = package;
        App::stop();
        App::start(options);
    }

    // An empty picture list and an empty JSON object are enough for an atlas that loads.
    static std::map<std::string, std::string> atlas(const std::string& name) {
        return {{name + ".pictures", ""}, {name + ".spriteatlas", "{}"}};
    }
    // The callback writes to the caller's variable, which must therefore live until Init has
    // finished. Resetting it first lets a test start twice with the same variable.
    void start(bool& ready) {
        ready = false;
        res().Init([&ready] { ready = true; });
    }

    const Files::Path data = App::options().data;
    const Files::Path package = data / testing::UnitTest::GetInstance()->current_test_info()->name();
    const Files::Path cache = data / "contentcache";
};

TEST_F(Content, ABundleGoesWithItsLastUser) {
    EXPECT_FALSE(res().LoadUI("UI/Store/Shop").PrefabObj);  // and isn't remembered
    pack(package / "UI/store.ab", {{"Shop.xml", "<Node/>"}});
    // Two loads make two users of one prefab. The first unload leaves a count of 1 and the second
    // frees the bundle. The third finds nothing left and adds no line to the log.
    const ResLoader first = res().LoadUI("UI/Store/Shop"), second = res().LoadUI("UI/Store/Shop");
    EXPECT_EQ(first.PrefabObj, second.PrefabObj);
    log.clear();
    res().UnloadAssetBundle(first.AssetName);
    EXPECT_TRUE(first.PrefabObj);
    for (int more = 0; more < 2; ++more) res().UnloadAssetBundle(first.AssetName);
    EXPECT_FALSE(first.PrefabObj);
    EXPECT_THAT(log, ElementsAre("[ResManager]asset: UI/store.ab ref count:1",
                                 "[ResManager] unload asset: UI/store.ab success"));
}

TEST_F(Content, EachKindComesFromItsPlace) {
    const std::map<std::string, std::string> view{{"View.xml", "<Node/>"}};
    // The inner function runs only later, so it copies the path pointer; the literals passed in
    // last for the whole program.
    auto screen = [](const char* path) { return [=] { return bool(res().LoadUI(path).PrefabObj); }; };
    // Each row names the file that its loader must look for. Names are lowered for the file, so
    // "Activity/Race/View" means View in Activity/race.ab, and card 1203 is found in
    // card_pack_12.ab.
    const struct {
        Files::Path file;
        std::map<std::string, std::string> entries;
        std::function<bool()> load;
    } kinds[] = {
        {cache / "SpecialOffer/summer.ab", view, screen("SpecialOffer/Summer/View")},
        {cache / "Activity/race.ab", view, screen("Activity/Race/View")},
        {package / "UI/activitycommon.ab", view, screen("UI/ActivityCommon/View")},
        {package / "ShareAnimation/win.ab", view,
         [] { return bool(res().loadShareAnimPrefab("Win", "View")); }},
        {cache / "Extra/hunt_item.ab", view,
         [] { return bool(res().LoadItemToActivityPrefab("Hunt", "View")); }},
        {package / "UI/card.ab",
         {{"CardItemGain.xml", "<Node/>"}},
         [] { return bool(res().CardGainPrefab()); }},
        {cache / "Card/card_pack_12.ab",
         {{"card_1203.png", Texture::create(1, 1, {0})->encodePng()}},
         [] { return bool(res().loadCardSprite(1203)); }},
        {cache / "Activity/dog.ab", atlas("activityAtlas"),
         [] { return bool(AtlasLoader::Instance().getActivityAtlas("dog")); }},
        {cache / "Box/box_12.ab", atlas("box_12"),
         [] { return bool(AtlasLoader::Instance().getRandomBoxAtlas(12)); }},
        {cache / "Extra/egg_item.ab", atlas("egg"),
         [] { return bool(AtlasLoader::Instance().getItemToActivityAtlas("egg")); }},
        {package / "late.ab", atlas("late"),
         [] { return bool(AtlasLoader::Instance().RequestAtlas("late")); }},
    };
    // Each loader first meets a file that is no bundle. It must fail without remembering that, or
    // the good bundle packed in the same place would not load afterwards.
    for (const auto& [file, entries, load] : kinds) {
        Files::write(file, "no bundle");
        EXPECT_FALSE(load()) << file;
        Files::remove(file);
        pack(file, entries);
        EXPECT_TRUE(load()) << file;
    }
}

TEST_F(Content, NamesFromTheServerStayInTheirFolder) {
    // A valid bundle outside the cache makes the refusals below meaningful: a path that got out
    // would really find something.
    pack(data / "secret.ab", {{"View.xml", "<Node/>"}});
    // Without this folder, "Activity/../../secret.ab" could fail just because Activity doesn't
    // exist.
    Files::createFolders(cache / "Activity");
    EXPECT_FALSE(res().LoadActivityPrefab("../../secret", "View"));
    EXPECT_FALSE(res().IsDownloadResExist("../secret.ab"));
    EXPECT_FALSE(res().IsDownloadResExist((data / "secret.ab").string()));
    // Refused are empty names, dots at either end or in a row, both kinds of slash, spaces and
    // letters beyond ASCII. Single dots inside a name, hyphens and underscores pass, as the next
    // check shows.
    for (auto name : {"", ".", "..", "a..b", ".a", "a.", "a/b", "a\\b", "a b", "ä"})
        EXPECT_EQ(ResUtil::ContentPath("Activity/", name), "") << name;
    EXPECT_EQ(ResUtil::ContentPath("Activity/", "Summer-2.0_B"), "Activity/summer-2.0_b.ab");
}

TEST_F(Content, WhatABundleNeedsStaysAsLongAsItDoes) {
    // Both clouds.ab and torn.ab need base.ab, but torn.ab also needs UI/no.ab, which is never
    // packed.
    pack(package / "UI/UI", {{"AssetBundleManifest.json",
                              R"({"clouds.ab": ["UI/base.ab"], "torn.ab": ["UI/base.ab", "UI/no.ab"]})"}});
    for (auto name : {"base.ab", "clouds.ab", "torn.ab"})
        pack(package / "UI" / name, {{"View.xml", "<Node/>"}});
    // The failed load must give back the base.ab it may have taken, or base would still be alive
    // at the end.
    EXPECT_FALSE(res().LoadPrefab("torn", "UI/torn.ab", "View", true, false));
    for (int users = 0; users < 2; ++users)
        EXPECT_TRUE(res().LoadPrefab("clouds", "UI/clouds.ab", "View", true, false));
    // Base now has a user of its own besides clouds.ab. Giving that one up leaves it loaded, as
    // does the first of two unloads of clouds.ab. Only the second lets it go.
    const Ref<Template> base = res().LoadScenePrefab("base", "View");
    res().UnloadAssetBundle("UI/base.ab");
    res().UnloadAssetBundle("UI/clouds.ab");
    EXPECT_TRUE(base);
    res().UnloadAssetBundle("UI/clouds.ab");
    EXPECT_FALSE(base);
}

TEST_F(Content, AnEventIsDroppedHoweverManyUseIt) {
    auto entries = atlas("activityAtlas");
    entries["levels.json"] = "[1]";
    pack(cache / "Activity/voyage.ab", entries);
    EXPECT_EQ(res().LoadActivityConfig("voyage", "levels.json"), parseJson("[1]"));
    // A file absent from a bundle that exists gives an empty object, whereas an absent bundle
    // gives null.
    EXPECT_EQ(res().LoadActivityConfig("voyage", "other.json"), Json::object());
    EXPECT_TRUE(res().LoadActivityConfig("other", "levels.json").is_null());
    const Ref<Atlas> loaded = AtlasLoader::Instance().getActivityAtlas("voyage");
    EXPECT_TRUE(AtlasLoader::Instance().GetAtlas("voyage_activity"));
    AtlasLoader::Instance().removeActivityAtlas("voyage");
    EXPECT_FALSE(AtlasLoader::Instance().GetAtlas("voyage_activity"));
    // The bundle has been used for configs and an atlas, and none of those uses was given back
    // singly. This one call must still end them all.
    res().unloadVotRes("voyage");
    EXPECT_FALSE(loaded);
}

TEST_F(Content, ADownloadedTableGoesBeforeTheBuiltInOneUnlessItIsDamaged) {
    pack(package / "Config/configs.ab", {{"locale_in_ID.json", "1"}});
    EXPECT_EQ(res().LoadJsonConfig("locale_in_ID"), 1);
    Files::write(cache / "Config/locale_in_ID.json", "2");
    EXPECT_EQ(res().LoadJsonConfig("locale_in_ID"), 2);
    // Broken JSON in the cache falls back to the table in configs.ab, so the result is 1 again
    // rather than null. Since each change shows at once, no earlier result is kept.
    Files::write(cache / "Config/locale_in_ID.json", "[2,");
    EXPECT_EQ(res().LoadJsonConfig("locale_in_ID"), 1);
    EXPECT_TRUE(res().SaveJsonConfig("locale_in_ID", 3));
    EXPECT_EQ(res().LoadJsonConfig("locale_in_ID"), 3);
    res().DeleteAllConfigs();
    EXPECT_EQ(res().LoadJsonConfig("locale_in_ID"), 1);
    EXPECT_TRUE(res().LoadJsonConfig("other").is_null());
}

TEST_F(Content, TheFirstStartCopiesItsListAndWaitsAtAFileThatFails) {
    // Whatever follows the bar is not part of the path, and carriage returns and blank lines are
    // passed over. Box/b.ab doesn't exist yet, so the copying stops there with a notice.
    pack(package / "resources.ab",
         {{"CopyingFileList.txt", "Box/a.ab|md5\r\n\n  \nBox/b.ab\nVersion/inapp_local.version\n\n"}});
    Files::write(package / "Box/a.ab", "a");
    Files::write(package / "Version/inapp_local.version",
                 R"({"Box": {"Box/a.ab": "brought"}, "Card": {"Card/c.ab": "c"}})");
    Files::write(cache / "Version/local.version", R"({"Box": {"Box/a.ab": "fetched", "Box/z.ab": "z"}})");
    bool ready;
    start(ready);
    ASSERT_TRUE(until([&] { return !notices.empty(); }));
    EXPECT_FALSE(ready);
    // After the notice is confirmed, copying goes on at b.ab. Had it begun again, the cache would
    // hold the new text of a.ab.
    Files::write(package / "Box/a.ab", "is not read again"), Files::write(package / "Box/b.ab", "b");
    EXPECT_EQ(confirmNotice(), DownloadHelper::failedText());
    ASSERT_TRUE(until([&] { return ready; }));
    EXPECT_EQ(cached("Box/a.ab") + cached("Box/b.ab"), "ab");
    // The two lists are merged by file: the package wins for a.ab, z.ab stays from the cache, and
    // the Card group is added.
    EXPECT_EQ(cached("Version/local.version"),
              R"({"Box":{"Box/a.ab":"brought","Box/z.ab":"z"},"Card":{"Card/c.ab":"c"}})");

    // A later start is ready before Init returns and copies nothing, so a.ab keeps its old bytes.
    start(ready);
    EXPECT_TRUE(ready);
    EXPECT_EQ(cached("Box/a.ab"), "a");
}

TEST_F(Content, TheFoldersOfEarlierVersionsAreRemovedOnce) {
    bool ready;
    // The first start removes Card; the one written anew for the second round stays. Photos is
    // left alone both times.
    for (bool first : {true, false}) {
        for (auto folder : {"Island", "Card", "Photos"}) Files::write(data / folder / "file", "");
        start(ready);
        EXPECT_EQ(Files::exists(data / "Card"), !first);
        EXPECT_TRUE(Files::exists(data / "Photos"));
    }
}

}  // namespace
