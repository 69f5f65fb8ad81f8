/*
 * Checks that every sound name in the code leads to a clip of its own in the bundle, and that the
 * sound and music switches and the changes of scene start and stop the right ones. Playing gives a
 * number, by which the tests ask whether that sound is still running; 0 means that nothing was
 * played.
 */
#include <regex>

#include "engine/assets/scenes.h"
#include "game/content/audio_manager.h"
#include "tests/content/content_test.h"

namespace {

using Sounds = ContentTest;

AudioManager& audio() { return AudioManager::Instance(); }

TEST_F(Sounds, EveryNameHasAShortSoundOfItsOwn) {
    // The names are read from the header's text, so a new constant is tested without being listed
    // here; only the count has to be raised.
    const std::string header = *Files::read("game/content/audio_names.h");
    const std::regex constant("= \"(\\w+)\";");
    Texts names;
    for (std::sregex_iterator at(header.begin(), header.end(), constant), end; at != end; ++at)
        names.push_back((*at)[1]);
    ASSERT_EQ(names.size(), 81u);
    // This name is just a beginning: the clips themselves carry the numbers 1 to 8.
    std::erase(names, AudioNames::BubbleBoomBase);
    for (int i = 1; i <= 8; ++i) names.push_back(fmt::format("{}{}", AudioNames::BubbleBoomBase, i));
    for (int reel = 0; reel < 3; ++reel)
        for (auto name : {AudioNames::SlotSpin, AudioNames::SlotStop})
            names.push_back(fmt::format("{}_{}", name, reel));

    const auto bundle = Bundle::open(ResUtil::PackageFile("Audios/audios.ab"));
    std::map<std::string, std::string> byBytes;
    for (const std::string& name : names) {
        const Ref<SoundClip> clip = res().LoadAudioClip("audios", name);
        ASSERT_TRUE(clip) << name;
        const bool isMusic = name.starts_with("bgm_") || name == AudioNames::SeaSound;
        EXPECT_GT(clip->length(), isMusic ? 5 : 0.05) << name;
        EXPECT_LT(clip->length(), isMusic ? 120 : 5) << name;
        // Clips are compared by the hash of their bytes, so a file copied under a second name is
        // found.
        const auto [same, isNew] =
            byBytes.emplace(Files::md5(bundle->load<TextAsset>(name + ".ogg")->text), name);
        EXPECT_TRUE(isNew) << name << " sounds like " << same->second;
    }
}

TEST_F(Sounds, TheSwitchesAreApartAndOutliveARestart) {
    const int loop = audio().playEffectSound(AudioNames::SlotSpin, true);
    audio().switchSound();
    // Switching sounds off keeps new ones from starting but lets a running one go on, unlike the
    // music, which stops at once.
    EXPECT_TRUE(audio().isPlaying(loop));
    restart();
    EXPECT_FALSE(audio().isPlaying(loop));
    EXPECT_EQ(audio().playButtonSound(), 0);
    const int music = audio().playMusic(AudioNames::BgmAction);
    EXPECT_TRUE(audio().isPlaying(music));

    audio().switchSound(), audio().switchMusic();
    EXPECT_FALSE(audio().isPlaying(music));
    restart();
    EXPECT_EQ(audio().playMusic(AudioNames::BgmAction), 0);
    EXPECT_EQ(audio().playSound("no_such_sound"), 0);
    const int button = audio().playButtonSound();
    audio().switchMusic();
    play(300);
    EXPECT_FALSE(audio().isPlaying(button));
    // Numbers count up, so the one after the button's belongs to the music that the switch has
    // started.
    EXPECT_TRUE(audio().isPlaying(button + 1));  // the island's music, over and over
}

TEST_F(Sounds, MusicEndsWithTheNextOrWithItsScene) {
    const int island = audio().playMusic(AudioNames::BgmIsland);
    Scenes::onLoaded("next", Scenes::Mode::Replace);
    EXPECT_TRUE(audio().isPlaying(island));
    // With false as the last argument the music ends when its scene is replaced, but not when
    // another is loaded on top. The island's music, played without it, outlives the replacement.
    const int action = audio().playMusic(AudioNames::BgmAction, true, false);
    EXPECT_FALSE(audio().isPlaying(island));
    Scenes::onLoaded("event", Scenes::Mode::OnTop);
    EXPECT_TRUE(audio().isPlaying(action));
    Scenes::onLoaded("next", Scenes::Mode::Replace);
    EXPECT_FALSE(audio().isPlaying(action));
}

}  // namespace
