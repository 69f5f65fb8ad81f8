/*
 * Runs the game's content loading against the content folder that lies beside the assets folder.
 * The fixture serves that folder before a test begins. A test starts the resource manager, logs a
 * player in, awaits downloads and then loads islands, cards or atlases. What was fetched is judged
 * by the list of requests, by the bytes in the cache and by the log.
 */
#include "engine/assets/atlases.h"
#include "game/content/atlas_loader.h"
#include "game/content/font_loader.h"
#include "tests/content/content_test.h"

namespace {

// With the content that the build has packed.
class PackedContent : public ContentTest {
protected:
    PackedContent() { serve(tree); }

    void start() {
        bool ready = false;
        res().Init([&] { ready = true; });
        ASSERT_TRUE(until([&] { return ready; }));
    }
    void downloadAll() {
        Download all;
        all.await(downloads().downloadAll(all.onProgress(), true));
        ASSERT_TRUE(succeeds(all));
    }

    // Member initialisers run before the constructor's body, so serve() gets the finished path
    // although it is written further up. The base class is built earlier still.
    const Files::Path tree = Files::Path(App::options().assets).parent_path() / "content";
};

TEST_F(PackedContent, ANewPlayerSeesTheFirstIslandWithoutAnyDownload) {
    start();
    login(1, "madagascar");
    Download island;
    island.await(downloads().checkTargetIslandRes("madagascar", true, nullptr, {}));
    ASSERT_TRUE(succeeds(island));
    EXPECT_TRUE(loadIsland("madagascar"));
    EXPECT_TRUE(loadIsland("madagascar", true));
    EXPECT_EQ(requests(), Texts{"Version/project.version"});
}

TEST_F(PackedContent, AnEmptyCacheComesUpToDateAndASecondStartFetchesNothing) {
    start();
    login(3, "norway");
    downloadAll();
    const Texts fetched = requests();
    EXPECT_THAT(fetched, Contains("Island/norway/norway_slot.ab"));
    EXPECT_THAT(fetched, Contains("Card/card_pack_1.ab"));
    // A file that is absent from the tree also counts as different here. A failure prints only the
    // path, not the bytes of a bundle.
    for (const std::string& path : fetched) EXPECT_TRUE(cached(path) == Files::read(tree / path)) << path;
    EXPECT_TRUE(loadIsland("norway"));
    EXPECT_TRUE(res().loadCardSprite(101));

    Download target;
    target.await(downloads().checkTargetIslandRes("egypt", true, nullptr, {}));
    ASSERT_TRUE(succeeds(target));
    EXPECT_TRUE(loadIsland("egypt", true));
    EXPECT_TRUE(res().LoadIslandIconAtlas("egypt", "egypt_icon_atlas"));

    restart();
    log.clear();
    start();
    login(3, "norway");
    // Naming the MD5 of the cached version file makes that file count as current, so not even
    // project.version is requested.
    downloads().setRemoteVersionMd5(member(parseJson(cached("Version/project.version")), "md5"));
    downloadAll();
    EXPECT_THAT(requests(), IsEmpty());
    EXPECT_THAT(log, Not(Contains("Copying island res.")));
}

TEST_F(PackedContent, AnIslandThatNobodyHasIsAnsweredWithNothing) {
    EXPECT_FALSE(loadIsland("../up"));
    EXPECT_FALSE(loadIsland("atlantis"));
    EXPECT_EQ(spinners, 0);
}

TEST_F(PackedContent, SharedSpritesAreKnownByNameAgainAfterARestart) {
    const auto scene =
        Template::parse("scene", R"(<Node><Node class="AtlasLoader"/><Node class="FontLoader"/></Node>)");
    // The second round begins by checking that releaseAll() has emptied the registry, then fills
    // it again from the same template, which is held outside the loop.
    for (int start = 0; start < 2; ++start) {
        EXPECT_FALSE(AtlasRegistry::findOrNone("reward_icon_coin"));
        scene->instantiate();
        scene->instantiate();  // a scene that is entered again
        EXPECT_TRUE(AtlasRegistry::findOrNone("reward_icon_coin"));
        for (auto name : {"avatar", "common", "wildcard", "card", "equip", "pet", "store_ui"})
            EXPECT_TRUE(AtlasLoader::Instance().GetAtlas(name + std::string("_atlas"))) << name;
        ReleasedAtRestart::releaseAll();
        EXPECT_TRUE(FontLoader::InstanceExists());
    }
    EXPECT_THAT(log, Not(Contains(HasSubstr("Failed"))));
}

}  // namespace
