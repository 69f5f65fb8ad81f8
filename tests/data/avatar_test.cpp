/*
 * Checks where avatar pictures and frames come from: badges by island number, sprites out of a
 * shared atlas, and Facebook pictures out of memory, a cache file or the web. The fixture writes
 * PNG files into a folder served by a local content server and points the Graph URL at it. A
 * picture that is at hand is delivered inside the call, a downloaded one only while the app is
 * stepped. So a test either looks at what `ask` returns or waits with `arrives`.
 */
#include <thread>

#include "game/content/atlas_loader.h"
#include "game/data/avatar_and_name_helper.h"
#include "game/social/facebook_manager.h"
#include "server/link/content_server.h"
#include "tests/data/player_test.h"

namespace {

class Avatars : public PlayerTest {
protected:
    Avatars() { Options::set("facebook.graphUrl", facebook.url()); }

    static AvatarAndNameHelper& avatars() { return AvatarAndNameHelper::Instance(); }
    static std::string png(int width, int height) {
        return Texture::create(width, height, std::vector<uint32_t>(width * height, 0xFF336699))->encodePng();
    }
    void publish(const std::string& id, const std::string& bytes) {
        Files::write(data / "facebook" / id / "picture", bytes);
    }
    Files::Path fileOf(const std::string& id) const { return data / "cache/FB" / ("fb_" + id + "_80.png"); }

    // What comes without any waiting; anything later lands in `arrived`.
    Ref<Sprite> ask(const std::string& id, const Owner& owner = nobody) {
        // Cleared before the call and emptied after it, so a sprite from an earlier request cannot
        // pass for the answer to this one.
        arrived = nullptr;
        avatars().GetFBAvatarSprite(owner, id, [this](const Ref<Sprite>& sprite) { arrived = sprite; });
        return std::exchange(arrived, nullptr);
    }
    static bool eventually(const std::function<bool()>& holds) {
        // Gives up after 30,000 rounds of at least 1 ms each, so after 30 seconds or more. The
        // sleep leaves other threads time to work, and the step lets the app take up their
        // results.
        for (int frame = 0; frame < 30'000 && !holds(); ++frame) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            App::step(0.001);
        }
        return holds();
    }
    bool arrives() {
        return eventually([&] { return static_cast<bool>(arrived); });
    }

    // Must stay above `facebook`, whose initializer reads it.
    Files::Path data = App::options().data;
    ContentServer facebook{data / "facebook"};
    Ref<Sprite> arrived;
};

TEST_F(Avatars, EarnTheirFrameByTheIsland) {
    EXPECT_EQ(avatars().getIslandBadge(45), 0);
    avatars().setBadgeList({1, 5, 10, 20, 40});
    // The badge is the index of the last entry reached, but at most 3: island 12 has passed 1, 5
    // and 10, which gives 2, while island 45 has passed all five and still gives 3.
    for (auto [island, badge] : {std::pair{0, 0}, {4, 0}, {5, 1}, {12, 2}, {20, 3}, {45, 3}})
        EXPECT_EQ(avatars().getIslandBadge(island), badge) << island;

    const auto atlas = AtlasLoader::Instance().GetAtlas(AtlasLoader::AtlasName::Avatar);
    for (auto [sprite, name] : {std::pair{avatars().getAvatarFrame(4), "avatar_frame"},
                                {avatars().getAvatarFrame(45), "avatar_frame_3"},
                                {avatars().GetGameAvatarSprite(3), "avatar_3"},
                                {avatars().GetGameAvatarSprite(9999), "avatar_0"}})
        EXPECT_TRUE(sprite && sprite == atlas->sprite(name)) << name;

    AtlasLoader::Instance().RemoveLoadedAtlas(AtlasLoader::AtlasName::Avatar);
    EXPECT_FALSE(avatars().GetGameAvatarSprite(3));
}

TEST_F(Avatars, ComeFromTheWebOnceAndThenFromMemoryOrTheirFile) {
    publish("17", png(80, 80));
    EXPECT_FALSE(ask("17"));
    ASSERT_TRUE(arrives());
    const Ref<Sprite> first = arrived;
    EXPECT_EQ(first->size(), Vec2(80, 80));
    EXPECT_EQ(ask("17"), first);

    // With the helper's memory gone, an immediate answer can only come from the file, and the
    // count of one request proves that nothing was downloaded again.
    AvatarAndNameHelper::Release();
    EXPECT_TRUE(ask("17"));
    EXPECT_EQ(facebook.requests().size(), 1u);
}

TEST_F(Avatars, LeaveMemoryWhenLongUnusedButNotWhileTheyAreShown) {
    for (int id = 0; id < 27; ++id) Files::write(fileOf(std::to_string(id)), png(4, 4));
    const Ref<Sprite> shown = ask("0");
    // Holds the texture but not the sprite, which therefore counts as unused. The Ref turns false
    // once the texture is destroyed.
    const Ref<Texture> ofUnshown = ask("1")->texture;
    for (int id = 2; id < 27; ++id) ask(std::to_string(id));

    EXPECT_TRUE(shown && shown->texture);
    EXPECT_FALSE(ofUnshown);
    EXPECT_NE(ask("0"), shown);  // read from its file again
}

TEST_F(Avatars, WithAFileThatIsNoPictureAreFetchedAgain) {
    Files::write(fileOf("17"), "<html>Log in to this network</html>");
    publish("17", png(80, 80));
    EXPECT_FALSE(ask("17"));
    ASSERT_TRUE(arrives());
    EXPECT_TRUE(Texture::decode(Files::read(fileOf("17")).value()));
}

TEST_F(Avatars, AreNotHandedOverWhenTheyAreNotSquareOrNobodyWaits) {
    // Both pictures still reach their files, and a later `ask` is answered from there, even for
    // the 80 by 40 one.
    publish("wide", png(80, 40));
    publish("late", png(80, 80));
    Object& cell = Object::create("Cell");
    ask("wide");
    ask("late", cell);
    cell.destroyNow();
    ASSERT_TRUE(eventually([&] { return Files::exists(fileOf("wide")) && Files::exists(fileOf("late")); }));
    EXPECT_FALSE(arrived);
    EXPECT_TRUE(ask("wide"));
    EXPECT_TRUE(ask("late"));
}

TEST_F(Avatars, WithAWildIdStayInTheirFolderAndTheirAddress) {
    EXPECT_EQ(FacebookManager::getFacebookAvatarUrl("../me?a=b#", 80, 40),
              facebook.url() + "/%2E%2E%2Fme%3Fa%3Db%23/picture?width=80&height=40&type=normal");

    // Put into the path unchanged, the id below would lead through fb_x up to FB, cache and then
    // `data`, ending at own_80.png. The folder fb_x has to exist for such a path to resolve.
    Files::write(data / "cache/FB/fb_x/keep", "");
    Files::write(data / "own_80.png", "not to be read or deleted");
    EXPECT_FALSE(ask("x/../../../own"));
    EXPECT_TRUE(Files::exists(data / "own_80.png"));
}

}  // namespace
