/*
 * Builds the picture shown for a missing sprite. drawTile fills a rounded square with a colour
 * hashed from the name, then has a Painter write the name over it through writeWord, one line for
 * each part between underscores.
 */
#include "engine/drawing/tile.h"

#include <algorithm>
#include <cmath>

#include "engine/drawing/painter.h"

// One line of letters, as large as fits.
static void writeWord(Painter& painter, std::string_view word, const Rect& room) {
    float width = 0;
    for (char c : word) width += Glyphs::advance(char32_t(c));
    // The width was summed for size 1, so dividing gives the largest size that fits; 0.1 keeps an
    // empty word from dividing by zero.
    float size = std::min(room.size().y, room.size().x / std::max(width, 0.1f));
    Vec2 pen(room.centre().x - width * size / 2, room.centre().y - Glyphs::capHeight() * size / 2);
    for (char c : word) {
        const Glyph& glyph = Glyphs::get(char32_t(c), size, Glyphs::Look::Plain, 0);
        if (glyph.page) painter.letter(glyph, pen, 1, Color());
        pen.x += Glyphs::advance(char32_t(c)) * size;
    }
}

std::unique_ptr<Texture> drawTile(std::string_view name) {
    const int size = 96, round = 18;
    std::uint32_t shade = 7;
    for (char c : name) shade = shade * 31 + static_cast<unsigned char>(c);
    std::vector<std::uint32_t> argb(size * size);
    for (int y = 0; y < size; y++)
        for (int x = 0; x < size; x++) {
            float dx = std::max({round - x - 0.5f, x + 0.5f - (size - round), 0.0f});
            float dy = std::max({round - y - 0.5f, y + 0.5f - (size - round), 0.0f});
            float inside = std::clamp(round - std::hypot(dx, dy) + 0.5f, 0.0f, 1.0f);
            // The mask adds at most 0x3f to a channel, 0xbf at the highest, so nothing carries
            // into the next channel or the alpha.
            argb[y * size + x] = std::uint32_t(inside * 255) << 24 | (0x506880 + (shade & 0x3f3f3f));
        }
    Picture picture(Texture::create(size, size, argb));
    Painter painter(picture);
    painter.begin({{1, 0}, {0, -1}, {0, size}}, 1, {0, 0, size, size}, true);
    int lines = 1 + int(std::ranges::count(name, '_'));
    float height = std::min(24.0f, 84.0f / float(lines)), top = (size + height * float(lines)) / 2;
    for (std::string_view rest = name; !rest.empty(); top -= height) {
        std::string_view word = rest.substr(0, rest.find('_'));
        writeWord(painter, word, {{6, top - height}, {size - 6, top}});
        // Skips the underscore too; the last word has none, and removing more than is left would
        // be undefined.
        rest.remove_prefix(std::min(word.size() + 1, rest.size()));
    }
    painter.finish();
    return picture.take();
}
