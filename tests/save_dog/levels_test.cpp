/*
 * Plays every level file with the event's own hint, which must win, and with a tiny stroke, which
 * must lose. The files are split into batches, one for each test parameter, and a file is reached
 * through a stage that uses it. A last test reads the files themselves and compares the items in
 * them with the known kinds.
 */
#include "engine/base/random.h"
#include "game/activities/save_dog/level/drawn_line.h"
#include "tests/save_dog/dog_test.h"

namespace {

constexpr int levelFiles = 40, filesATest = 10;

class DogLevels : public DogTest, public testing::WithParamInterface<int> {
protected:
    // Searches from the last stage down, so of the stages that share a file the highest is taken;
    // 0 when none uses it.
    static int tightestStageOf(int file) {
        for (int stage = event()->getTotalLevel(); stage > 0; --stage)
            if (event()->getLevelName(stage) == file) return stage;
        return 0;
    }
};

TEST_P(DogLevels, TheHintWinsAndADashLoses) {
    enter();
    for (int file = GetParam(); file < GetParam() + filesATest; ++file) {
        const int stage = tightestStageOf(file);
        for (int seed = 1; seed <= 3; ++seed) {
            scene().startGame(stage);
            const std::vector<Vec2> way = hint();
            // Seeded after the level has started, so that what is random from the first stroke on
            // repeats for a given seed.
            Random::seed(seed);
            draw(way);
            EXPECT_LT(glm::distance(Object::findFirst<DrawnLine>()->getLastPoint(), way.back()), 0.02f)
                << file;
            if (seed == 1) picture(fmt::format("level{:02}", file));
            const bool won = survives();
            EXPECT_TRUE(won) << "level " << file << " with seed " << seed;
            if (!won) picture(fmt::format("lost{:02}", file));
        }
        scene().startGame(stage);
        // The dash goes to the side away from the dog: with a dog at x > 0 it runs from -3.1 to
        // -2.95.
        const float side = level().getNearDog({0, 0}).position().x > 0 ? -1 : 1;
        Random::seed(1);
        draw({{3.1f * side, 3.5f}, {2.95f * side, 3.5f}});
        EXPECT_FALSE(survives()) << "level " << file << " with a dash";
    }
}
// The range excludes its end and gives 1, 11, 21 and 31; the last batch reaches file 40.
INSTANTIATE_TEST_SUITE_P(From, DogLevels, testing::Range(1, levelFiles, filesATest));

TEST_F(DogTest, EveryItemIsInSomeLevelAndHasItsTemplate) {
    std::set<int> used;
    for (int file = 1; file <= levelFiles; ++file) {
        const Json level = event()->LoadMapConfig(file);
        for (const char* layer : {"map", "dog"})
            for (const Json& item : level[layer]) used.insert(item.get<int>());
    }
    // An item's number in the files is its index among the kinds, so the counter has to advance
    // once for each kind.
    for (int item = 0; const MapItemKind& kind : mapItemKinds()) {
        EXPECT_TRUE(used.contains(item++)) << kind.name;
        EXPECT_TRUE(event()->LoadMapItemPrefab(kind.name)) << kind.name;
    }
    EXPECT_EQ(event()->getLevelName(9999), event()->getLevelName(550));
}

}  // namespace
