/*
 * Checks that colours read as red, green, blue, then optional alpha, with the default for
 * unreadable text.
 */
#include "engine/base/math.h"

#include <gtest/gtest.h>

TEST(Color, ReadsHexadecimalAndFallsBackToWhite) {
    EXPECT_EQ(Color::parse("#f00"), (Color{1, 0, 0, 1}));
    EXPECT_EQ(Color::parse("#00ff0000"), (Color{0, 1, 0, 0}));
    for (auto broken : {"", "red", "#12", "#gggggg"}) EXPECT_EQ(Color::parse(broken), Color{}) << broken;
}
