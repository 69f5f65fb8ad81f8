/*
 * Packs small archives into the data folder of the test and checks what Bundle loads from them,
 * when pictures are decoded, who keeps assets alive and what is logged. The pictures are painted
 * by letters, so a colour tells which bytes were used. The fixture catches the log, because
 * something missing must be silent and something broken must be told once. Pixels are decoded only
 * when they are needed, so several tests look at the memory of a texture before and after drawing
 * it.
 */
#include "engine/assets/atlases.h"
#include "engine/assets/texture.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/widgets/animator.h"
#include "tests/drawing/drawing_test.h"

namespace {

class Bundles : public AppTest {
protected:
    Bundles() {
        before = captureLog([this](LogLevel, std::string_view line) { log.emplace_back(line); });
        // The half picture is white, a colour that the wide one doesn't have, so a test can tell
        // it from one that was scaled down.
        const std::string red = paint(1, "r")->encodePng(), wide = paint(2, "gbbg")->encodePng(),
                          half = paint(1, "w")->encodePng();
        // An atlas names each picture by offset and length within ui.pictures. The offsets add up
        // the sizes before them, so red, wide and half must be joined in just this order.
        const Json sprites{{"red", {{"png", {0, red.size()}}}},
                           {"wide",
                            {{"png", {red.size(), wide.size()}},
                             {"half", {red.size() + wide.size(), half.size()}},
                             {"pixelsPerUnit", 2},
                             {"border", 1},
                             {"pivot", {0.5, 0}}}}};
        pack(file, {{"a.png", paint(2, "rg")->encodePng()},
                    {"ui.pictures", red + wide + half},
                    {"ui.spriteatlas", sprites.dump()},
                    {"outside.pictures", red},
                    {"outside.spriteatlas", R"({"red": {"png": [0, 9999]}})"},
                    {"levels.json", "[1, 2]"},
                    {"broken.png", "\x89PNG and no more"},
                    {"broken.ogg", "OggS and no more"}});
        bundle = Bundle::open(file);
    }
    // The log handler refers to this fixture, so the former one must be back before the members
    // are gone.
    ~Bundles() override { captureLog(before); }

    const Files::Path file = App::options().data + "/test.ab";
    std::unique_ptr<Bundle> bundle;
    std::vector<std::string> log;
    std::function<void(LogLevel, std::string_view)> before;
};

TEST_F(Bundles, HoldAssetsOfEveryKind) {
    EXPECT_EQ(bundle->load<Texture>("a.png")->argb(1, 0), 0xff00ff00);
    // The sprite of a plain picture shares the texture that is loaded under the same name.
    EXPECT_EQ(bundle->load<Sprite>("a.png")->texture, bundle->load<Texture>("a.png"));
    EXPECT_EQ(bundle->load<TextAsset>("levels.json")->text, "[1, 2]");
    auto atlas = bundle->load<Atlas>("ui.spriteatlas");
    ASSERT_TRUE(atlas);
    EXPECT_EQ(bundle->load<Atlas>("ui"), atlas);  // isn't decoded a second time
    EXPECT_EQ(atlas->sprites().size(), 2u);
    // Four pixels in rows of two make 2 x 2, and at 2 pixels per unit the sprite measures 1 x 1.
    EXPECT_EQ(atlas->sprite("wide")->size(), Vec2(1, 1));
    EXPECT_EQ(atlas->sprite("wide")->pivot, Vec2(0.5f, 0));
    EXPECT_EQ(atlas->sprite("red")->texture->argb(0, 0), 0xffff0000);
    EXPECT_FALSE(atlas->sprite("blue"));

    EXPECT_FALSE(bundle->load<Texture>("b.png"));
    EXPECT_FALSE(bundle->load<SoundClip>("a.png.ogg"));
    EXPECT_TRUE(log.empty());  // what is missing is no error
}

TEST_F(Bundles, DecodeOfAnAtlasOnlyWhatIsDrawn) {
    const auto atlas = bundle->load<Atlas>("ui.spriteatlas");
    const Texture& wide = *atlas->sprite("wide")->texture;
    int halvings = 0;
    // At half size the picture packed for it is drawn, so the full one needn't be decoded, as the
    // empty memory below shows.
    EXPECT_EQ(reduced(wide, 2, halvings).argb(0, 0), 0xffffffff);
    EXPECT_TRUE(wide.pixels().memory.empty());
    EXPECT_TRUE(atlas->sprite("red")->texture->pixels().memory.empty());
    EXPECT_EQ(reduced(wide, 1, halvings).argb(1, 0), 0xff0000ff);
}

TEST_F(Bundles, ForgetThePixelsThatWereDrawnLongestAgoAndDecodeThemAgain) {
    const auto atlas = bundle->load<Atlas>("ui.spriteatlas");
    const Texture &wide = *atlas->sprite("wide")->texture, &red = *atlas->sprite("red")->texture;
    const auto draw = [](const Texture& texture) {
        int halvings = 0;
        return reduced(texture, 1, halvings).argb(0, 0);
    };
    const auto first = draw(wide);
    // The argument is the number of bytes that may stay. Even with 0, the picture drawn last is
    // kept.
    forgetPicturesLongUnseen(0);
    EXPECT_FALSE(wide.pixels().memory.empty());  // what is on the screen stays, however much it is
    draw(red);
    // By now wide was drawn before red, but the five pixels of both fit into 1000 bytes, so
    // neither goes.
    forgetPicturesLongUnseen(1000);
    EXPECT_FALSE(wide.pixels().memory.empty());

    // Leaves room for just the red picture, so the older one has to go. Its capacity of 0 shows
    // that the memory is given back and not only emptied.
    forgetPicturesLongUnseen(red.pixels().data.size_bytes());
    EXPECT_EQ(wide.pixels().memory.capacity(), 0u);
    EXPECT_FALSE(red.pixels().memory.empty());
    EXPECT_EQ(draw(wide), first);
}

TEST_F(Bundles, TellOnceWhatIsBroken) {
    Files::write(App::options().data + "/text.ab", "This is no archive.");
    std::string whole = *Files::read(file);
    // The first half is a real beginning without the rest, unlike the text, which is no archive
    // from its first byte.
    Files::write(App::options().data + "/half.ab", whole.substr(0, whole.size() / 2));
    for (const char* name : {"none.ab", "text.ab", "half.ab"}) {
        log.clear();
        EXPECT_FALSE(Bundle::open(App::options().data + "/" + name));
        ASSERT_EQ(log.size(), 1u) << name;
        EXPECT_NE(log[0].find(name), std::string::npos);
    }

    log.clear();
    EXPECT_FALSE(bundle->load<Texture>("broken.png"));
    EXPECT_FALSE(bundle->load<SoundClip>("broken.ogg"));
    EXPECT_FALSE(bundle->load<Atlas>("outside.spriteatlas"));
    // One line for each of the three, though the atlas fails for another reason: its entry reaches
    // past the end of its pictures.
    EXPECT_EQ(log.size(), 3u);
}

TEST_F(Bundles, NameASpriteWhosePictureBreaksOff) {
    std::string png = paint(4, "rgbw")->encodePng();
    // Keeps the four letters of IDAT and two bytes of its data. The header before it is whole, so
    // the atlas loads and the damage only shows when the pixels are decoded.
    png.resize(png.find("IDAT") + 6);
    pack(App::options().data + "/cut.ab",
         {{"cut.pictures", png}, {"cut.spriteatlas", Json{{"red", {{"png", {0, png.size()}}}}}.dump()}});
    auto cut = Bundle::open(App::options().data + "/cut.ab");
    // The pixels come out clear and the sprite stays usable; the one line in the log has to name
    // it.
    EXPECT_EQ(cut->load<Atlas>("cut")->sprite("red")->texture->argb(0, 0), 0u);
    ASSERT_EQ(log.size(), 1u);
    EXPECT_NE(log[0].find("red"), std::string::npos);
}

TEST_F(Bundles, NoticeADamagedEntry) {
    std::string bytes = *Files::read(file);
    std::size_t at = bytes.find("[1, 2]");
    ASSERT_NE(at, bytes.npos);
    // The text becomes "[9, 2]", as long as before and still valid JSON, so only a check of the
    // stored bytes can notice the change. The search works because the entry lies in the archive
    // as plain text.
    bytes[at + 1] = '9';
    Files::write(App::options().data + "/damaged.ab", bytes);
    auto damaged = Bundle::open(App::options().data + "/damaged.ab");
    ASSERT_TRUE(damaged);
    EXPECT_FALSE(damaged->load<TextAsset>("levels.json"));
    EXPECT_EQ(log.size(), 1u);
}

TEST_F(Bundles, AreNotSearchedForASpriteThatIsNowhere) {
    Ref<Sprite> sprite;
    readSetting("nowhere", sprite);
    ASSERT_TRUE(sprite);
    EXPECT_TRUE(AtlasRegistry::isTile(*sprite));
    EXPECT_EQ(log.size(), 1u);  // says so, and nothing of the atlas that can't be read
}

TEST_F(Bundles, LeaveTheirAssetsToThoseWhoHoldThem) {
    auto held = bundle->load<Atlas>("ui.spriteatlas")->sprite("red");
    Bundle::unload(std::move(bundle), false);
    ASSERT_TRUE(held);
    // The picture is first decoded here, after the bundle is gone, so the asset must not need the
    // bundle for it.
    EXPECT_EQ(held->texture->argb(0, 0), 0xffff0000);
    Ref<Texture> texture = held->texture;

    // Without the sprite nothing holds the first texture any more. The Ref doesn't keep it alive
    // and becomes null once it is freed.
    held = nullptr;
    bundle = Bundle::open(file);
    Ref<Texture> other = bundle->load<Texture>("a.png");
    Bundle::unload(std::move(bundle), true);  // also frees what nobody holds any more
    EXPECT_FALSE(texture);
    EXPECT_FALSE(other);
}

TEST_F(Bundles, ATemplateFindsWhatItNamesInItsOwnBundleFirst) {
    std::vector<std::unique_ptr<Bundle>> events;
    // Both bundles use the same entry names with different contents, so a name looked up in the
    // wrong one shows by its colour.
    for (std::string colour : {"r", "g"}) {
        const Files::Path file = App::options().data + "/" + colour + ".ab";
        pack(file,
             {{"icon.png", paint(1, colour)->encodePng()},
              {"Panel.xml", "<Node name='" + colour + "'/>"},
              {"animations/popup.xml", "<Clips><Clip name='" + colour + "'/></Clips>"},
              {"View.xml", R"(<Image sprite="icon" animator="popup"><Use template="Panel"/></Image>)"}});
        events.push_back(Bundle::open(file));
    }
    // Going back to the first after the second shows that the bundle used last doesn't win either.
    for (int i : {0, 1, 0}) {
        Object& view = events[i]->load<Template>("View")->instantiate();
        EXPECT_EQ(view.get<Image>()->sprite.get(), events[i]->load<Sprite>("icon"));
        EXPECT_TRUE(view.find(i == 0 ? "r" : "g"));
        // A copy has to find the clips of the same bundle too, though it isn't made by the
        // template.
        EXPECT_TRUE(view.copy(nullptr).get<Animator>()->hasClip(i == 0 ? "r" : "g"));
    }
}

}  // namespace
