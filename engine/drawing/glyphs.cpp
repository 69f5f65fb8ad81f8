/*
 * Draws letters with FreeType, keeps them on shared texture pages and answers how wide and tall
 * they are. Glyphs::get() looks in a cache first; for a new letter find() picks a face, render()
 * makes its coverage and put() copies that onto the last page. Faces, caches and pages live
 * together in one Fonts object, and loading a font empties the caches but leaves the pages. Cached
 * glyphs point into the pages, so beginFrame() drops both together, and only between frames.
 */
#include "engine/drawing/glyphs.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "engine/assets/texture.h"
#include "engine/base/log.h"

namespace {

// What the phone brings along: the game's look, and every writing that it doesn't know.
struct SystemFont {
    const char* file;
    int face;
};
// Tried in this order after the game's font; a file that can't be opened is skipped.
const SystemFont systemFonts[] = {{"/usr/share/fonts/truetype/quicksand/Quicksand-Bold.ttf", 0},
                                  {"/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", 3}};  // traditional

const float boldness = 0.045f;  // added to the strokes of the game's font, in parts of its size

const int pageSize = 1024;
const std::size_t mostPages = 8;  // then all begins anew: sizes of long ago make room

struct Page {
    // On the heap, so that a Glyph's pointer to it stays good when the list of pages grows.
    std::unique_ptr<Texture> texture = std::make_unique<Texture>(pageSize, pageSize);
    int x = 1, y = 1, rowHeight = 0;  // where the next letter goes

    // Moves to a new row when the letter doesn't fit beside the last one: at x 1000 a width of 30
    // would need 1031 pixels. False means that the page is full. One pixel stays empty between
    // neighbours and at the edges; put() moves x on afterwards.
    bool makeRoom(int width, int height) {
        if (x + width + 1 > pageSize) x = 1, y += rowHeight + 1, rowHeight = 0;
        rowHeight = std::max(rowHeight, height);
        return y + height + 1 <= pageSize;
    }
};

struct Fonts {
    FT_Library library = nullptr;
    FT_Stroker stroker = nullptr;
    // FreeType reads a memory face from here without copying, so the bytes must outlive that face.
    std::string bytes;           // of the game's font
    std::vector<FT_Face> faces;  // the game's font first
    float capHeight = 0.7f;
    std::unordered_map<char32_t, std::pair<FT_Face, FT_UInt>> faceOf;
    std::unordered_map<char32_t, float> advances;
    std::unordered_map<std::uint64_t, Glyph> glyphs;
    std::vector<Page> pages;

    Fonts() {
        FT_Init_FreeType(&library);
        FT_Stroker_New(library, &stroker);
        // The system's fonts serve until use() brings another. This runs while fonts() is still
        // making its object, so load() must not call fonts().
        load({});
    }

    void load(std::string font) {
        // The old faces go first, because one of them may still read from the bytes replaced
        // below.
        for (FT_Face face : faces) FT_Done_Face(face);
        faces.clear();
        bytes = std::move(font);
        FT_Face face;
        auto* data = reinterpret_cast<const FT_Byte*>(bytes.data());
        if (!bytes.empty() && FT_New_Memory_Face(library, data, FT_Long(bytes.size()), 0, &face) == 0)
            faces.push_back(face);
        else if (!bytes.empty()) logError("The font can't be read.");
        for (auto& system : systemFonts)
            if (FT_New_Face(library, system.file, system.face, &face) == 0) faces.push_back(face);
        std::erase_if(faces, [](FT_Face f) { return !FT_IS_SCALABLE(f); });
        // The height of an H above the base line in parts of the font size: 700 of 1000 font units
        // give 0.7.
        if (faces.empty()) logError("There is no font: texts stay empty.");
        else if (FT_Load_Char(faces.front(), 'H', FT_LOAD_NO_SCALE) == 0)
            capHeight =
                float(faces.front()->glyph->metrics.horiBearingY) / float(faces.front()->units_per_EM);
        // These hold faces that were just closed, or measures and pictures made from them.
        faceOf.clear(), advances.clear(), glyphs.clear();
    }

    std::pair<FT_Face, FT_UInt> find(char32_t character) {
        auto [known, fresh] = faceOf.try_emplace(character);
        if (!fresh) return known->second;
        // The first face that has the character wins. Index 0 is FreeType's answer for a missing
        // one, so the search goes on; the outcome is kept even when no face has it.
        for (FT_Face face : faces)
            if (FT_UInt index = FT_Get_Char_Index(face, character)) return known->second = {face, index};
        return known->second = {faces.empty() ? nullptr : faces.front(),
                                0};  // the font's own sign for "unknown"
    }
};

Fonts& fonts() {
    // Never destroyed, so that it can still be reached while other static objects end.
    static Fonts& all = *new Fonts;
    return all;
}

// How much each pixel is covered. The corner counts from the pen, y down.
struct Alpha {
    int left = 0, top = 0, width = 0, height = 0;
    std::vector<std::uint8_t> rows;

    std::uint8_t& at(int x, int y) { return rows[std::size_t(y) * width + x]; }
};

// With a width the letter is drawn as much thicker on every side.
Alpha draw(FT_Face face, FT_UInt index, float pixels, float width) {
    // FreeType counts sizes in 64ths of a point, and at 72 dots per inch a point is a pixel.
    FT_Set_Char_Size(face, 0, FT_F26Dot6(pixels * 64), 72, 72);
    if (FT_Load_Glyph(face, index, FT_LOAD_NO_BITMAP | FT_LOAD_NO_HINTING) != 0) return {};
    const bool hasOutline = face->glyph->format == FT_GLYPH_FORMAT_OUTLINE;
    // Must come before FT_Get_Glyph, which copies the outline out of the face; the stroke below
    // then follows the bolder shape.
    if (hasOutline && face == fonts().faces.front())
        FT_Outline_Embolden(&face->glyph->outline, FT_Pos(pixels * boldness * 64));
    FT_Glyph glyph;
    if (FT_Get_Glyph(face->glyph, &glyph) != 0) return {};
    if (hasOutline && width > 0) {
        FT_Stroker_Set(fonts().stroker, FT_Fixed(width * 64), FT_STROKER_LINECAP_ROUND,
                       FT_STROKER_LINEJOIN_ROUND, 0);
        // Keeps the outer border only, so the result is a filled shape of the letter and its rim.
        // The glyph it replaces is freed here.
        FT_Glyph_StrokeBorder(&glyph, fonts().stroker, false, true);
    }

    Alpha alpha;
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        const FT_Bitmap& bitmap = drawn->bitmap;
        // FreeType counts the top upwards from the base line, here y runs down. The rows are
        // copied singly because the pitch may be larger than the width.
        alpha = {drawn->left, -drawn->top, int(bitmap.width), int(bitmap.rows), {}};
        for (int y = 0; y < alpha.height; y++)
            alpha.rows.insert(alpha.rows.end(), bitmap.buffer + y * bitmap.pitch,
                              bitmap.buffer + y * bitmap.pitch + alpha.width);
    }
    FT_Done_Glyph(glyph);
    return alpha;
}

Alpha withRoom(const Alpha& from, int room) {
    // The corner moves out by the same room, so the letter stays where it was against the pen.
    Alpha to{from.left - room, from.top - room, from.width + 2 * room, from.height + 2 * room, {}};
    to.rows.resize(std::size_t(to.width) * to.height);
    for (int y = 0; y < from.height; y++)
        std::copy_n(&from.rows[std::size_t(y) * from.width], from.width, &to.at(room, room + y));
    return to;
}

// The mean of so many pixels to either side, `step` apart: along the rows or the columns of what has room around it.
void smear(Alpha& alpha, int radius, int step) {
    // A division in 16-bit fixed point, rounded up so that full coverage survives: for radius 1 a
    // sum of 765 times 21846 gives 255, while 21845 would give 254. The 16-bit sums hold for a
    // radius of up to 128.
    const int count = int(alpha.rows.size()), share = 65536 / (2 * radius + 1) + 1;
    std::vector<std::uint16_t> sums(count);
    for (int offset = -radius * step; offset <= radius * step; offset += step) {
        const std::uint8_t* from = alpha.rows.data();
        std::uint16_t* to = sums.data();
        for (int i = std::max(0, -offset), end = std::min(count, count - offset); i < end; i++)
            to[i] += from[i + offset];
    }
    std::ranges::transform(sums, alpha.rows.begin(),
                           [=](int sum) { return std::uint8_t(sum * share >> 16); });
}

void blur(Alpha& alpha, int radius) {
    // Two passes each way spread a letter by twice the radius, which is the room render() adds.
    // With less room, the passes along the rows would run over into the next row.
    for (int step : {1, alpha.width, 1, alpha.width}) smear(alpha, radius, step);
}

Alpha render(FT_Face face, FT_UInt index, float pixels, Glyphs::Look look, float width) {
    Alpha alpha = draw(face, index, pixels, look == Glyphs::Look::Plain ? 0 : width);
    if (look == Glyphs::Look::Soft && !alpha.rows.empty()) {
        int softness = std::max(1, int(pixels * 0.05f));
        alpha = withRoom(alpha, 2 * softness);
        blur(alpha, softness);
    }
    return alpha;
}

Glyph put(Alpha& alpha) {
    // A glyph without a page is cached like any other, so what is empty or too large isn't drawn
    // again at each call.
    if (alpha.width == 0 || alpha.height == 0 || alpha.width + 2 > pageSize || alpha.height + 2 > pageSize)
        return {};
    auto& pages = fonts().pages;
    if (pages.empty() || !pages.back().makeRoom(alpha.width, alpha.height)) {
        pages.emplace_back();
        pages.back().makeRoom(alpha.width, alpha.height);
    }
    Page& page = pages.back();
    for (int y = 0; y < alpha.height; y++) {
        Pixel* row = page.texture->pixels().view.row(page.y + y) + page.x;
        // Coverage goes into all four bytes, which is white with premultiplied alpha: 0x80 becomes
        // 0x80808080.
        for (int x = 0; x < alpha.width; x++) row[x] = alpha.at(x, y) * 0x01010101u;
    }
    Glyph glyph{
        page.texture.get(), Rect::at({page.x, page.y}, {alpha.width, alpha.height}), {alpha.left, alpha.top}};
    page.texture->pixels().changed.push_back(glyph.part);
    page.x += alpha.width + 1;
    return glyph;
}

}  // namespace

void Glyphs::use(const Ref<Font>& font) { fonts().load(font ? font->bytes : std::string()); }

float Glyphs::advance(char32_t character) {
    auto [known, fresh] = fonts().advances.try_emplace(character);
    if (!fresh) return known->second;
    auto [face, index] = fonts().find(character);
    // In font units, hence the same at any size: 600 of 1000 gives 0.6, plus 0.01125 for the
    // bolder strokes. Without a face the advance stays 0.
    if (face && FT_Load_Glyph(face, index, FT_LOAD_NO_SCALE) == 0)
        known->second = float(face->glyph->metrics.horiAdvance) / float(face->units_per_EM) + boldness / 4;
    return known->second;
}

float Glyphs::capHeight() { return fonts().capHeight; }

const Glyph& Glyphs::get(char32_t character, float pixels, Look look, float width) {
    // Steps of a quarter pixel let near sizes share one picture: 20.3 becomes 20.25. The limits
    // also keep each number within its bits of the key: at most 1200 for the size and 240 for the
    // width.
    pixels = std::clamp(std::round(pixels * 4) / 4, 1.0f, 300.0f);
    width = std::clamp(std::round(width * 4) / 4, 0.0f, 60.0f);
    std::uint64_t key = character | std::uint64_t(pixels * 4) << 24 | std::uint64_t(width * 4) << 40 |
                        std::uint64_t(look) << 56;
    auto [known, fresh] = fonts().glyphs.try_emplace(key);
    auto [face, index] = fonts().find(character);
    if (fresh && face) {
        Alpha alpha = render(face, index, pixels, look, width);
        known->second = put(alpha);
    }
    return known->second;
}

void Glyphs::beginFrame() {
    // The ninth page triggers this, not the eighth.
    if (fonts().pages.size() <= mostPages) return;
    fonts().pages.clear();
    fonts().glyphs.clear();
}
