/*
 * Checks the measuring, breaking, aligning and colouring of text. The tests look at it in three
 * ways: preferredSize() for the layout without drawing, vertices() for the place of each
 * character, and the pixels of the screen for what is really inked. Each character owns four
 * vertices in a row, so number n starts at 4 * n, and the first and third are opposite corners.
 * Tolerances of a few units allow for the space that letters leave around their ink.
 */
#include "engine/base/utf8.h"
#include "engine/drawing/screen.h"
#include "tests/drawing/drawing_test.h"

namespace {

class Texts : public DrawingTest {
protected:
    Text& write(std::string text, Vec2 size = {400, 100}) {
        auto& widget = box({0, 0}, size).add<Text>();
        widget.setText(std::move(text));
        return widget;
    }

    // What is covered by letters, in units of the canvas.
    static Rect inked() {
        auto screen = readScreen();
        // Starts inside out, so that the first lit pixel sets all four sides. With nothing lit it
        // stays that way and its size is negative, which is why upper limits on the ink are best
        // paired with a lower one.
        Rect found{{1e9f, 1e9f}, {-1e9f, -1e9f}};
        float scale = Screen::size().x / 640;
        for (int y = 0; y < screen->height(); y++)
            for (int x = 0; x < screen->width(); x++)
                if ((screen->argb(x, y) & 0xffffff) > 0x404040) {
                    // Pixels count from the upper left corner, units from the middle and upwards,
                    // hence the turned sign of y. On a screen 1125 wide the scale is about 1.76
                    // pixels to a unit.
                    Vec2 at((float(x) - Screen::size().x / 2) / scale,
                            (Screen::size().y / 2 - float(y)) / scale);
                    found = {{std::min(found.min.x, at.x), std::min(found.min.y, at.y)},
                             {std::max(found.max.x, at.x), std::max(found.max.y, at.y)}};
                }
        return found;
    }
};

TEST_F(Texts, HaveTheSameSizeOnEveryScreenWithoutDrawing) {
    Text& text = write("1,234,567 coins");
    Vec2 size = text.preferredSize();
    EXPECT_GT(size.x, 7 * text.fontSize);
    EXPECT_NEAR(size.y, 1.2f * text.fontSize, 0.01f);
    for (int width : {640, 1125}) {
        Screen::resize(width, width);
        // Compared exactly: the size must not depend on the pixels of the screen, or lines would
        // break differently from device to device.
        EXPECT_EQ(text.preferredSize(), size);
        Rect ink = inked();
        EXPECT_NEAR(ink.size().x, size.x, 5) << width;
        EXPECT_NEAR(ink.centre().x, 0, 3) << width;
        EXPECT_NEAR(ink.centre().y, -2, 4) << width;
    }
}

TEST_F(Texts, BreakBetweenWordsAndInsideOfTooLongOnes) {
    struct Case {
        const char* text;
        int lines;
    };
    // A line break at the end opens one more, empty line, and no text at all still counts as one.
    // Chinese breaks without spaces, and spaces at the end of a line don't push it into a second.
    for (const Case& c : {Case{"one", 1}, Case{"one two three four", 2}, Case{"one\ntwo\n", 3}, Case{"", 1},
                          Case{"aaaaaaaaaaaaaaaaaaaaaaaaaaaa", 3}, Case{"金币金币金币金币金币金币", 2},
                          Case{"twelve letters   ", 1}}) {
        Text& text = write(c.text, {200, 300});
        text.wrap = true;
        EXPECT_NEAR(text.preferredSize().y / (1.2f * text.fontSize), c.lines, 0.01f) << c.text;
        EXPECT_LE(text.preferredSize().x, 200) << c.text;
    }
}

TEST_F(Texts, ShrinkToTheirRectangle) {
    Text& text = write("A very long label on a small button", {120, 40});
    text.fit = true;
    Rect ink = inked();
    EXPECT_LE(ink.size().x, 120);
    EXPECT_GT(ink.size().x, 100);

    text.setText("A longer story that is told in several lines, until the last of them is full");
    text.wrap = true;
    ink = inked();
    EXPECT_LE(ink.size().y, 42);
    text.setText("Ok");
    // The small letters chosen for the long story must not stick: the size has to be worked out
    // afresh from fontSize for the new text.
    EXPECT_GT(inked().size().y, 15);  // and grow again
}

TEST_F(Texts, KeepAWordWholeAndAMarkWithItsSentence) {
    // The first corner has the same height for the characters of one line, so it tells which line
    // a letter is in.
    const auto lineOf = [](const Text& text, int letter) { return text.vertices()[4 * letter].y; };
    Text& word = write("Weltmeisterschaft", {200, 300});
    word.wrap = true, word.fit = true;
    // The second text has no wrapping and gives the full width. At 0.8 of it the word doesn't fit,
    // and must get smaller rather than be cut.
    word.object().setSize({0.8f * write("Weltmeisterschaft").preferredSize().x, 300});
    EXPECT_EQ(lineOf(word, 16), lineOf(word, 0));

    Text& sentence = write("金幣不足。");
    // Measured before wrapping is turned on, so this is the width of one line. At 0.9 of it just
    // the full stop is too much, but it may not begin a line, so the character before it goes down
    // as well.
    sentence.object().setSize({0.9f * sentence.preferredSize().x, 300});
    sentence.wrap = true;
    EXPECT_LT(lineOf(sentence, 3), lineOf(sentence, 2));
    EXPECT_EQ(lineOf(sentence, 4), lineOf(sentence, 3));
}

TEST_F(Texts, LeaveNoLastWordAlone) {
    const auto lengthOfLastLine = [](const Text& text) {
        const auto corners = text.vertices();
        // Two of the four corners of a character share the height of the very last corner, so half
        // of the matches is the number of characters in the last line.
        return std::ranges::count(corners, corners.back().y, [](Vec3 at) { return at.y; }) / 2;
    };
    Text& text = write("Open the chests and find tools there");
    text.object().setSize({0.95f * text.preferredSize().x, 300});
    text.wrap = true;
    // Filling each line as far as it goes would leave the five letters of the last word alone;
    // evening out the lines brings more words down.
    EXPECT_GT(lengthOfLastLine(text), 12);
    text.align = "top left";  // what somebody writes stays where it is
    EXPECT_EQ(lengthOfLastLine(text), 5);
}

TEST_F(Texts, StandWhereTheyAreAligned) {
    Text& text = write("Hi", {400, 300});
    text.align = "top left";
    EXPECT_NEAR(inked().min.x, -200, 4);
    EXPECT_NEAR(inked().max.y, 145, 6);
    text.align = "bottom right";
    EXPECT_NEAR(inked().max.x, 200, 4);
    EXPECT_NEAR(inked().min.y, -142, 6);
}

TEST_F(Texts, FollowTheirRectangleWhenItsPivotChanges) {
    auto& text = box({0, 0}, {200, 50}).add<Text>();
    text.setText("tip");
    float before = text.vertices().front().x;
    text.object().setLayout({.pivot = {0, 0.5f}, .size = {200, 50}});
    // The vertices count from the pivot. Moving it from the middle to the left edge of a width of
    // 200 puts the same letters 100 further right.
    EXPECT_NEAR(text.vertices().front().x, before + 100, 0.01);
}

TEST_F(Texts, AreColouredByTheirTags) {
    Text& text = write("<color=#FF0000>I</color>I<b>");
    text.fontSize = 100;
    auto corners = text.vertices();
    // The colour tags leave no corners behind, while the unknown tag counts as three characters: 2
    // + 3 = 5.
    ASSERT_EQ(corners.size(), 4u * 5);  // an unknown tag is text
    auto middle = [&](int letter) { return Vec2(corners[4 * letter] + corners[4 * letter + 2]) / 2.0f; };
    EXPECT_EQ(seen(middle(0)), red);
    EXPECT_EQ(seen(middle(1)), white);
    text.gray = true;
    EXPECT_EQ(seen(middle(0)).r, seen(middle(0)).g);
}

TEST_F(Texts, GiveAPlaceToEachCharacter) {
    Text& text = write("a\nbc");
    auto corners = text.vertices();
    // The line break has four corners too, so b starts at 8 and c at 12, and an index into the
    // text is also an index here.
    ASSERT_EQ(corners.size(), 4u * 4);
    EXPECT_GT(corners[0].y, corners[8].y);   // the second line is lower
    EXPECT_LT(corners[8].x, corners[12].x);  // c is right of b
    // The right side of b is the left side of c, with no gap between them.
    EXPECT_EQ(corners[9].x, corners[12].x);
}

TEST_F(Texts, HaveAnOutlineAndAShadow) {
    canvas.moveToBack();
    rectangle({0, 0}, {640, 640}, blue);
    Text& text = write("I");
    text.fontSize = 100;
    text.outline = 10;
    text.outlineColor = red;
    auto corners = text.vertices();
    Vec2 middle = Vec2(corners[0] + corners[2]) / 2.0f;
    EXPECT_EQ(seen(middle), white);
    // From the middle outwards come the stem, the outline of 10 around it and then the ground: 13
    // is past the stem and 25 past the outline.
    EXPECT_EQ(seen(middle + Vec2(13, 0)), red);
    EXPECT_EQ(seen(middle + Vec2(25, 0)), blue);
    Vec2 below(middle.x, corners[2].y - 14);
    EXPECT_EQ(seen(below), blue);
    text.shadow = 10;
    // The point is 14 below the letter, out of reach of the outline, so what darkens it has to be
    // the shadow.
    EXPECT_LT(seen(below).b, 0.95f);
    text.setAlpha(0);
    EXPECT_EQ(seen(middle), blue);
}

TEST_F(Texts, ReadAnyBytes) {
    std::string_view rest = "a\xC3\xA9\xF0\x9F\x90\xB7\xFF\xE2\x82";
    std::vector<char32_t> characters;
    while (!rest.empty()) characters.push_back(takeCharacter(rest));
    EXPECT_EQ(characters, (std::vector<char32_t>{'a', 0xe9, 0x1f437, 0xfffd, 0xfffd, 0xfffd}));

    Text& text = write("\xFF\xFE<color=#12>\x01</color>");
    text.wrap = true;
    readScreen();
    EXPECT_GT(text.preferredSize().x, 0);
}

}  // namespace
