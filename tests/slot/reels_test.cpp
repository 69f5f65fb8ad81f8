/*
 * Tries the reels alone: how far they run, where they stop and which symbols they show, along with
 * the rows of the pay table. build() makes a fresh set on three equal strips. After that the order
 * is Start, StopOn with one place per reel, and frames until IsRunning is false. The symbols'
 * names tell the result, and with numbered strips the name is the place on the strip plus 1000.
 */
#include <gmock/gmock.h>

#include "engine/base/random.h"
#include "game/content/audio_manager.h"
#include "game/slot/reels/classic_pay_table_item.h"
#include "game/slot/reels/spinning_reels.h"
#include "tests/app_test.h"

namespace {

// Reels without a game around them.
class ReelsTest : public AppTest {
protected:
    using Line = SlotReels::PerReel<int>;

    ~ReelsTest() override { AudioManager::Release(); }

    // On three equal strips.
    void build(std::vector<int> strip, int stopType = 0) {
        // One test may build several times; the reels of the round before must not stay beside the
        // new ones.
        if (reels) reels->object().destroyNow();
        const auto view = Template::parse("reels", fmt::format(R"(<Node class="SlotReels SpinningReels"
            curveTypeOfLastCol="{}"><Node name="symbolPrefab" hidden="true"/></Node>)",
                                                               stopType));
        reels = view->instantiate().get<SpinningReels>();
        // The strips take their configuration from a setting that a scene would normally bind.
        // Here it is looked up by name and filled by hand, which has to happen before Init.
        config.text = writeJson({{"id", 1}, {"reels", {strip, strip, strip}}});
        *static_cast<Setting<Ref<TextAsset>>*>(
            Binding::find(reels->Strips(), "reelsConfig", Binding::Kind::Setting)) = Ref<TextAsset>(config);
        reels->Init([](Object&, const KSlotSymbol&, bool) {});
    }
    static std::vector<int> numbered(int length) {  // each symbol is its index plus 1000
        std::vector<int> strip(length);
        std::iota(strip.begin(), strip.end(), 1000);
        return strip;
    }

    void runToRest() {
        // The limit, nearly 17 seconds of frames, turns reels that never stop into a failed test
        // instead of a hanging one.
        for (int frame = 0; frame < 1000 && reels->IsRunning(); ++frame) App::step(1.0 / 60);
        ASSERT_FALSE(reels->IsRunning());
    }
    std::string shown(int col, int viewRow = SpinningReels::centerRow) {
        return reels->GetSpinSymbol(col, viewRow).name();
    }

    TextAsset config;
    Ref<SpinningReels> reels;
};

TEST_F(ReelsTest, EachReelPassesItsRows) {
    // rows is how far each reel runs. With a gap of 5 on 24 symbols the first makes one turn and
    // the gap, 24 + 5 = 29, and the following ones 16 more each: 45 and 61. Stop types 1, 2 and 3
    // lengthen the last reel by 8, 4 and 12. A reply after 3 seconds costs three more turns: 29 +
    // 3 * 24 = 101.
    const struct {
        int length, gap, stopType;
        double replyAfter;
        Line rows;
    } cases[] = {{24, 5, 0, 0, {29, 45, 61}}, {24, 5, 1, 0, {29, 45, 69}},    {24, 5, 2, 0, {29, 45, 65}},
                 {24, 5, 3, 0, {29, 45, 73}}, {24, 5, 0, 3, {101, 117, 133}}, {24, 0, 0, 0, {24, 40, 56}},
                 {30, 0, 0, 0, {30, 46, 62}}};
    for (const auto& one : cases) {
        build(numbered(one.length), one.stopType);
        // The place that lies gap symbols ahead of the one now in the middle, wrapping at the end:
        // from place 21 on 24 symbols, 21 + 5 = 26 gives 2.
        const int first = (std::stoi(shown(0)) - 1000 + one.gap) % one.length;
        reels->Start();
        play(one.replyAfter);
        reels->StopOn({first, 7, 3});
        EXPECT_EQ((Line{reels->RowLimit(0), reels->RowLimit(1), reels->RowLimit(2)}), one.rows);

        // The target has come by itself, before the stop would put it there.
        std::string lastSeen;
        while (reels->IsRunning()) {
            // Picks the symbol nearest to the middle: once the one in row 2 has sunk by 64, the
            // one in row 3 takes its place. As it is read before each step, lastSeen ends with
            // what stood there in the frame before rest.
            const bool isAbove = reels->GetSpinSymbol(2, 2).position().y > -64;
            lastSeen = shown(2, isAbove ? 2 : 3);
            App::step(1.0 / 60);
        }
        EXPECT_EQ(lastSeen, "1003") << one.stopType;
    }
}

TEST_F(ReelsTest, ALongFrameAnywhereChangesNothingOfWhatShows) {
    build(numbered(24), 3);
    // Moves one frame of 0.2 seconds, as long as twelve normal ones, through the spin from its
    // first frame on, so that it also falls into the stopping.
    for (int longFrame = 0; longFrame < 260; longFrame += 7) {
        reels->Start();
        for (int frame = 0; reels->IsRunning(); ++frame) {
            // Places 0 and 23 are the two ends of the strip, so the rows beside them have to wrap:
            // below 1000 shows 1023.
            if (frame == 20) reels->StopOn({0, 23, longFrame % 24});
            App::step(frame == longFrame ? 0.2 : 1.0 / 60);
            for (int col = 0; col < 3; ++col)
                ASSERT_LT(std::abs(reels->GetSpinSymbol(col, 2).position().y), 128)
                    << "the window is never empty";
        }
        EXPECT_THAT((std::array{shown(0, 1), shown(0), shown(0, 3)}),
                    testing::ElementsAre("1023", "1000", "1001"));
        EXPECT_EQ(shown(1), "1023");
        EXPECT_EQ(shown(2), std::to_string(1000 + longFrame % 24));
        EXPECT_EQ(reels->GetSpinSymbol(2, 2).position().y, 0);
    }
}

TEST_F(ReelsTest, PlacesOutsideTheStripsStopOnTheTimeOutSymbols) {
    build({101, 1, 100, 2, 3, 4});
    // In turn no places at all, too few, one past the end (6 symbols have places 0 to 5), a
    // negative one and too many. One wrong place is enough to give all three reels the time-out
    // symbols 3, 2, 1.
    for (const std::vector<int>& places : {std::vector<int>{}, {0, 0}, {0, 6, 0}, {0, 0, -1}, {0, 0, 0, 0}}) {
        reels->Start();
        reels->StopOn(places);
        runToRest();
        EXPECT_EQ(shown(0) + shown(1) + shown(2), "321");
    }
}

TEST_F(ReelsTest, OnlyTwoValuableSymbolsDrawTheThirdReelOut) {
    // With stop type -1 the reels choose the last curve themselves. The draw is random, hence the
    // fixed seed and the 20 tries for each pair.
    build({101, 3, 1}, -1);
    Random::seed(1);
    const auto isEverDrawnOut = [&](int first, int second) {
        bool ever = false;
        for (int spin = 0; spin < 20; ++spin) {
            reels->Start();
            reels->StopOn({first, second, 0});
            // StopOn has already chosen the curve, so no frames need to be played.
            ever |= reels->lastReelCurveType > 0;
        }
        return ever;
    };
    EXPECT_FALSE(isEverDrawnOut(0, 0));
    EXPECT_FALSE(isEverDrawnOut(1, 1));
    EXPECT_FALSE(isEverDrawnOut(2, 1));
    // Place 2 holds symbol 1. One of it, as in the pair before, is not enough.
    EXPECT_TRUE(isEverDrawnOut(2, 2));
}

TEST_F(ReelsTest, WinLevels) {
    build({100, 101, 3});
    // Places on the strip 100, 101, 3. Three 100 give level 3, and two of them level 2 whatever
    // stands beside them. Three 101 also give 2, while two 101 with one 100, or a single 101, give
    // 1.
    const std::pair<std::vector<int>, int> cases[] = {{{0, 0, 0}, 3}, {{0, 2, 0}, 2}, {{0, 0, 1}, 2},
                                                      {{1, 1, 1}, 2}, {{0, 1, 1}, 1}, {{2, 1, 2}, 1},
                                                      {{2, 2, 2}, 0}};
    for (const auto& [places, level] : cases) {
        reels->Strips().UpdateTargetIndices(places);
        EXPECT_EQ(static_cast<int>(reels->Strips().GetTargetWinLevel()), level)
            << testing::PrintToString(places);
    }
}

TEST_F(ReelsTest, ReloadedStripsMakeNoMoreSymbols) {
    build(numbered(24));
    const std::size_t symbols = reels->object().children().size();
    for (int spin = 0; spin < 5; ++spin) {
        // If a reload made its symbols anew, the children would grow with each of the five rounds.
        reels->ReloadStrips();
        reels->Start();
        reels->StopOn({0, 8, 16});
        runToRest();
    }
    EXPECT_LE(reels->object().children().size(), symbols + 48) << "only a jump of the strip repeats a symbol";
}

TEST(PayTable, RowsPayInOrderOrInAny) {
    const auto pays = [](int type, std::vector<int> symbols, std::vector<int32_t> line) {
        const Json row{{"type", type}, {"symbols", symbols}, {"pay", Item(ItemType::Coin, 5).ToJson()}};
        // The result is read without a check for null, so CalculatePay has to return an item for a
        // losing line too.
        return KClassicPayTableItem::Parse(row)->CalculatePay(line)->itemCount == 5;
    };
    // Type 1 pays in any order, and its 0 matches every symbol: two 101 and a 3 are enough. With a
    // single 101, as in the third line, it does not pay.
    EXPECT_TRUE(pays(1, {0, 101, 101}, {101, 101, 3}));
    EXPECT_TRUE(pays(1, {101, 101, 0}, {3, 101, 101}));
    EXPECT_FALSE(pays(1, {101, 101, 0}, {101, 3, 3}));
    EXPECT_TRUE(pays(0, {1, 1, 1}, {1, 1, 1}));
    // In type 0 the places count and 0 stands for no other symbol.
    EXPECT_FALSE(pays(0, {1, 1, 0}, {1, 1, 1}));
    // A type that is not known pays nothing.
    EXPECT_FALSE(pays(2, {1, 1, 1}, {1, 1, 1}));
}

}  // namespace
