/*
 * Pins down the small helpers for numbers, versions, names, random draws, flight paths and the
 * system dialog. The helpers are static calls, so the tests need no running app. Expected values
 * sit at the edges where a rule changes, such as 9,999 against 10,000.
 */
#include "game/core/util.h"

#include <gmock/gmock.h>

#include <cstdlib>

#include "services/alert.h"

namespace {

using testing::ElementsAre;

// The shown text rounds to the nearest step while getRoundNumber cuts down: 9,999,999 reads 10M
// but becomes 9,900,000. There is no unit above B, so larger figures get separators instead.
TEST(Util, NumbersAreShortenedForThePlayer) {
    struct {
        std::int64_t num;
        const char* shown;
        std::int64_t rounded;
    } cases[] = {
        {-5, "-5", -5},
        {9'999, "9,999", 9'999},
        {10'000, "10K", 10'000},
        {12'345, "12K", 12'000},
        {999'999, "1,000K", 999'000},
        {1'000'000, "1M", 1'000'000},
        {1'234'567, "1.2M", 1'200'000},
        {9'999'999, "10M", 9'900'000},
        {123'456'789, "123M", 123'000'000},
        {2'500'000'000, "2.5B", 2'500'000'000},
        {12'345'678'901'234, "12,346B", 12'345'000'000'000},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(Util::formatNumber(c.num), c.shown);
        EXPECT_EQ(Util::getRoundNumber(c.num), c.rounded);
    }
    EXPECT_EQ(Util::toThreeParts(-1'234'567), "-1,234,567");
    EXPECT_EQ(Util::toThreeParts(-123), "-123");
}

TEST(Util, VersionsCompareAsNumbers) {
    EXPECT_EQ(Util::compareVersion("1.10", "1.9"), 1);
    // When the shared parts are equal, the version with fewer parts ranks lower, even if the extra
    // part is zero.
    EXPECT_EQ(Util::compareVersion("2", "2.0"), -1);
    EXPECT_EQ(Util::compareVersion("1.2.3", "1.2.3"), 0);
    EXPECT_EQ(Util::compareVersion("1.2", "1.10.1"), -1);
}

TEST(Util, NamesHoldNeitherEmojisNorPunctuation) {
    for (const char* name : {"O'Neil-Smith", "Zoë 7", "小明", "Łukasz"})
        EXPECT_TRUE(Util::isValidName(name)) << name;
    // The last two hold a combining keycap and a variation selector, which are hard to see but
    // still make a name invalid.
    for (const char* name : {"a_b", "Hey!", "©", "😀", "❤️", "1\u20E3\uFE0F", "a \uFE0F"})
        EXPECT_FALSE(Util::isValidName(name)) << name;
    EXPECT_EQ(Util::getMd5("abc"), "900150983cd24fb0d6963f7d28e17f72");
}

TEST(Util, DrawsKeepTheirPromises) {
    for (int i = 0; i < 200; ++i) {
        EXPECT_NE(Util::getRandomNumNoRepeating(3, 6, 4), 4);
        std::vector<std::int32_t> list{0, 1, 2, 3, 4};
        Util::shuffle(list);
        // No element may stay in its old place, which is more than a plain shuffle grants.
        for (int place = 0; place < 5; ++place) EXPECT_NE(list[place], place);
        EXPECT_THAT(Util::pickData(5, 5), testing::UnorderedElementsAre(0, 1, 2, 3, 4));
        EXPECT_EQ(Util::getRandomValueWithWeight({7, 8, 9}, {0, 5, 0}), 8);
    }
    // The upper bound is exclusive: 4 to 5 holds just 4, so the value to avoid comes back.
    EXPECT_EQ(Util::getRandomNumNoRepeating(4, 5, 4), 4);  // there is nothing else
    // Lists of unequal length give -1, while weights that are all zero give the last value.
    EXPECT_EQ(Util::getRandomValueWithWeight({1, 2}, {1}), -1);
    EXPECT_EQ(Util::getRandomValueWithWeight({1, 2}, {0, 0}), 2);
}

TEST(Util, RewardsFlyAroundOneSide) {
    const Vec3 from(0, 0, 0), to(2, 2, 0), below(2, -2, 0);
    // The target comes first, then two points beside the straight line. True puts them left of the
    // direction of flight, false right: on the way to (2, 2) the first is (0, 1) or (1, 0).
    EXPECT_THAT(Util::getAverageBezierPath(from, to, true), ElementsAre(to, Vec3(0, 1, 1), Vec3(1, 2, 1)));
    EXPECT_THAT(Util::getAverageBezierPath(from, to, false), ElementsAre(to, Vec3(1, 0, 1), Vec3(2, 1, 1)));
    EXPECT_THAT(Util::getAverageBezierPath(from, below, true),
                ElementsAre(below, Vec3(1, 0, 1), Vec3(2, -1, 1)));
}

TEST(Util, TheUpdateDialogStays) {
    int pressed = 0;
    Util::ShowSystemDialog("Update", "There is a newer version.", "To the store", [&] { ++pressed; });
    // Pressing the button leaves the dialog up, so it can be pressed again.
    for (int i = 0; i < 3; ++i) Alert::press("To the store");
    EXPECT_EQ(pressed, 3);
    EXPECT_TRUE(Alert::isShown());
}

}  // namespace
