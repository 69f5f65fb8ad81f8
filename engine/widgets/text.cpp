/*
 * Turns a text with colour tags into placed letters and draws them. readLetters() strips the tags,
 * breakLines() cuts the letters into lines, and Lines::arrange() picks the font size and gives
 * each letter its pen. Widths of lines are counted in parts of the font size, so they can be
 * broken anew for another size by changing only the room. lines() keeps the result until a setting
 * or the rectangle changes, and both draw() and vertices() read it from there.
 */
#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <optional>

#include "engine/base/utf8.h"
#include "engine/drawing/glyphs.h"
#include "engine/drawing/painter.h"
#include "engine/widgets/widgets.h"

REGISTER_COMPONENT(Text);

namespace {

struct Letter {
    char32_t character;
    std::optional<Color> color;  // of its own
    Vec2 pen{0};                 // on the base line, in local units
};

// The letters without the tags. A tag that isn't one stays as it stands.
std::vector<Letter> readLetters(std::string_view text) {
    std::vector<Letter> letters;
    // A stack, so that after an inner tag closes the colour of the outer one holds again.
    std::vector<Color> colors;
    const std::string_view open = "<color=", close = "</color>";
    while (!text.empty()) {
        if (text.starts_with(open)) {
            std::size_t end = text.find('>');
            auto color =
                end == text.npos ? std::nullopt : Color::read(text.substr(open.size(), end - open.size()));
            if (color) {
                colors.push_back(*color);
                text.remove_prefix(end + 1);
                continue;
            }
        }
        // With no colour open the closing tag is plain text and falls through to the letters.
        if (text.starts_with(close) && !colors.empty()) {
            colors.pop_back();
            text.remove_prefix(close.size());
            continue;
        }
        char32_t character = takeCharacter(text);
        if (character != '\r')
            letters.push_back({character, colors.empty() ? std::nullopt : std::optional(colors.back())});
    }
    return letters;
}

bool isEastAsian(char32_t c) { return (c >= 0x2e80 && c < 0xe000) || (c >= 0xff00 && c < 0xffef); }

// A line may break at spaces and hyphens, and anywhere in Chinese, Japanese and Korean but before a mark that closes.
bool breaksAfter(const std::vector<Letter>& letters, std::size_t i) {
    // Also keeps the look at the next letter inside the vector.
    if (i + 1 == letters.size()) return true;
    const char32_t c = letters[i].character, next = letters[i + 1].character;
    if (c == U'「' || std::u32string_view(U"，。、！？：；」）").find(next) != std::u32string_view::npos)
        return false;
    return c <= ' ' || c == '-' || isEastAsian(c) || isEastAsian(next);
}

struct Line {
    std::size_t first, last;  // letters, a line feed at its end included
    float width;              // in parts of the font size, without the spaces at its end
};

// Measures up to the last letter that is no space: with advances of 0.5, 0.5 and 0.25 for "ab "
// the width is 1, so spaces at the end don't push a centred line aside.
Line lineOf(const std::vector<Letter>& letters, std::size_t first, std::size_t last) {
    float width = 0, solid = 0;
    for (std::size_t i = first; i < last; i++) {
        width += Glyphs::advance(letters[i].character);
        if (letters[i].character > ' ') solid = width;
    }
    return {first, last, solid};
}

// Takes letters until one goes beyond the room, then goes back to the last place where a break is
// allowed. With a room of 3 and advances of 1, "ab cde" gives "ab " and "cde", while "abcd" has no
// such place and is cut after the c. The lines follow each other without gaps, so each letter
// belongs to exactly one.
std::vector<Line> breakLines(const std::vector<Letter>& letters, float room) {
    std::vector<Line> lines;
    std::size_t first = 0;
    while (first < letters.size()) {
        std::size_t end = first, wordEnd = first;
        float width = 0;
        bool full = false;
        for (; end < letters.size() && letters[end].character != '\n'; end++) {
            char32_t c = letters[end].character;
            width += Glyphs::advance(c);
            // Spaces may hang over the edge. The first letter is taken even when it is too wide,
            // or the outer loop would never move on.
            full = width > room && c != ' ' && end > first;
            if (full) break;
            if (breaksAfter(letters, end)) wordEnd = end + 1;
        }
        if (full && wordEnd > first) end = wordEnd;  // else the word itself is longer than a line
        if (!full && end < letters.size()) end++;    // the line feed
        lines.push_back(lineOf(letters, first, end));
        first = end;
    }
    // The empty line after a last line feed counts too, and an empty text has one line, which
    // keeps the height above 0 for the division in arrange().
    if (letters.empty() || letters.back().character == '\n') lines.push_back({first, first, 0});
    return lines;
}

const float unlimited = 1e9f;

}  // namespace

// The letters in their places, until something changes that they depend on.
struct Text::Lines {
    // What the places depend on. A new setting that moves letters has to be added here and to both
    // the comparison and the copying in Text::lines(); colours are read while drawing and need no
    // place here.
    std::string text, align;
    float fontSize = 0;
    bool fit = false, wrap = false;
    Vec2 room{-1}, corner{0};

    std::vector<Letter> letters;
    float size = 0;  // of the font, after fitting
    Vec2 extent{0};  // of all lines

    void arrange(const Rect& rect);
    std::vector<Line> breakInto(float width) const {
        return breakLines(letters, wrap ? width / size : unlimited);
    }
    void measure(const std::vector<Line>& lines) {
        extent = {0, float(lines.size()) * Glyphs::lineHeight * size};
        for (auto& line : lines) extent.x = std::max(extent.x, line.width * size);
    }
};

void Text::Lines::arrange(const Rect& rect) {
    letters = readLetters(text);
    size = std::max(fontSize, 1.0f);
    auto lines = breakInto(room.x);
    measure(lines);
    const float smallest = 8;
    // Without wrapping the extent grows in step with the size, so one step is enough: 300 wide in
    // a room of 200 makes a size of 30 into 20. It never enlarges.
    if (fit && !wrap) size *= std::min({1.0f, room.x / std::max(extent.x, 0.01f), room.y / extent.y});
    // True when a line ends where no break is allowed. The first test keeps an empty last line
    // from reaching back to a letter before it.
    const auto cutsAWord = [&](const Line& line) {
        return line.last > line.first && !breaksAfter(letters, line.last - 1);
    };
    const auto isCut = [&] {  // somewhat smaller letters are the lesser evil
        return size > 0.6f * fontSize && std::ranges::any_of(lines, cutsAWord);
    };
    // With wrapping another size gives other breaks, so it goes down by a twentieth at a time and
    // breaks again. For a font size of 30 a cut word makes it shrink only down to about 18; a text
    // that is too large may bring it down to 8.
    while (fit && wrap && size > smallest && (extent.y > room.y || extent.x > room.x || isCut())) {
        size = std::max(size * 0.95f, smallest);
        measure(lines = breakInto(room.x));
    }
    size = std::max(size, 1.0f);
    auto has = [&](std::string_view side) { return align.find(side) != align.npos; };
    if (wrap && lines.size() > 1 && !has("top")) {
        // Lines about as long as each other leave no last word alone. What runs down from the top may still be written.
        for (float wide = room.x, narrow = room.x / 2; wide - narrow > size / 4;) {
            // Halves towards the narrowest width that gives as many lines and cuts no word: from a
            // room of 200 it tries 150, then 125 if that held or 175 if not.
            const float middle = (wide + narrow) / 2;
            auto even = breakInto(middle);
            const bool holds = even.size() == lines.size() && std::ranges::none_of(even, cutsAWord);
            (holds ? wide : narrow) = middle;
            if (holds) lines = std::move(even);
        }
    }
    measure(lines);

    float top = has("top")      ? rect.max.y
                : has("bottom") ? rect.min.y + extent.y
                                : rect.centre().y + extent.y / 2;
    // With a line height of 1.2, capitals of 0.7 and a size of 10, the base line lies 9.5 below
    // the top, which leaves 2.5 above and below the capitals.
    float base = top - (Glyphs::lineHeight + Glyphs::capHeight()) / 2 * size;  // capitals stand in the middle
    for (auto& line : lines) {
        float width = line.width * size;
        float x = has("left") ? rect.min.x : has("right") ? rect.max.x - width : rect.centre().x - width / 2;
        for (std::size_t i = line.first; i < line.last; i++) {
            letters[i].pen = {x, base};
            x += Glyphs::advance(letters[i].character) * size;
        }
        base -= Glyphs::lineHeight * size;
    }
}

// Here and not in the header, since the unique_ptr needs the whole of Lines to destroy it.
Text::Text() = default;
Text::~Text() = default;

void Text::setText(std::string value) { text = std::move(value); }

const Text::Lines& Text::lines() const {
    Rect rect = area();
    if (!lines_) lines_ = std::make_unique<Lines>();
    Lines& l = *lines_;
    // The corner counts as well: the pens are places in local units, not distances from the
    // rectangle.
    if (l.text != text.get() || l.align != align.get() || l.fontSize != fontSize || l.fit != fit ||
        l.wrap != wrap || l.room != rect.size() || l.corner != rect.min) {
        l.text = text, l.align = align, l.fontSize = fontSize, l.fit = fit, l.wrap = wrap;
        l.room = rect.size(), l.corner = rect.min;
        l.arrange(rect);
    }
    return l;
}

// Measures with a Lines of its own, so the kept one stays as it is. The font size is taken as set,
// without the shrinking of fit.
Vec2 Text::preferredSize() const {
    Lines all;
    all.text = text, all.wrap = wrap, all.fontSize = fontSize;
    all.letters = readLetters(all.text);
    all.size = std::max(fontSize.get(), 1.0f);
    all.measure(all.breakInto(object().size().x));
    return all.extent;
}

std::vector<Vec3> Text::vertices() const {
    const Lines& l = lines();
    std::vector<Vec3> corners;
    // Tags and carriage returns have no corners, so an index into the text is not an index into
    // these.
    for (auto& letter : l.letters) {
        float left = letter.pen.x, right = left + Glyphs::advance(letter.character) * l.size;
        float top = letter.pen.y + Glyphs::capHeight() * l.size, bottom = letter.pen.y;
        for (Vec2 p : {Vec2(left, top), Vec2(right, top), Vec2(right, bottom), Vec2(left, bottom)})
            corners.emplace_back(p, 0);
    }
    return corners;
}

void Text::draw(Painter& painter) {
    if (text->empty()) return;
    const Lines& l = lines();
    // While it grows or shrinks it keeps its letters, and gets sharp ones when it stands.
    float wanted = l.size * painter.scale();
    if (painter.isStill()) drawnSize_ = wanted;
    // First drawn while still growing, perhaps from almost nothing: the letters get at least their
    // own size in pixels.
    if (drawnSize_ == 0) drawnSize_ = std::max(wanted, l.size);
    float unit = l.size / drawnSize_;  // a pixel of a letter
    // For a size of 20 drawn at 40 pixels, unit is 0.5 and pixel is 2, so an outline of 1.5 is
    // asked for as 3 pixels.
    float pixel = drawnSize_ / l.size;

    auto layer = [&](Glyphs::Look look, float width, Vec2 shift, auto colorOf) {
        for (auto& letter : l.letters) {
            if (letter.character < ' ') continue;  // the font draws a box for a line feed
            const Glyph& glyph = Glyphs::get(letter.character, drawnSize_, look, width * pixel);
            if (!glyph.page) continue;
            painter.letter(glyph, letter.pen + shift, unit, colorOf(letter));
        }
    };
    auto toned = [&](Color c) {
        if (!gray) return c;
        float light = c.r * 0.3f + c.g * 0.59f + c.b * 0.11f;
        return Color{light, light, light, c.a};
    };
    float around = outline;
    // From back to front: shadow, outline, letters. The shadow takes the width of the outline too,
    // to fall from the whole shape.
    if (shadow > 0)
        layer(Glyphs::Look::Soft, around, {0, -shadow},
              [&](auto&) { return shadowColor->withAlpha(shadowColor->a * color->a); });
    if (around > 0)
        layer(Glyphs::Look::Outline, around, {0, 0},
              [&](auto&) { return toned(outlineColor->withAlpha(outlineColor->a * color->a)); });
    layer(Glyphs::Look::Plain, 0, {0, 0}, [&](auto& letter) {
        // A tag replaces the colour but not the alpha, so tagged letters fade with the rest.
        return toned(letter.color ? letter.color->withAlpha(letter.color->a * color->a) : color.get());
    });
}
