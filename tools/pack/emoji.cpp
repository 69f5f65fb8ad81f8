/*
 * Replaces emoji references in an SVG with pictures embedded as base64 PNG. placeEmoji finds the
 * references and addressOf looks each one up, drawing it on first use with the colour font and
 * enlarging it if asked. The results stay in a static map for the life of the process, and locks
 * allow calls from several threads.
 */
#include "emoji.h"

#include <SDL_ttf.h>
#include <openssl/evp.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <mutex>
#include <stdexcept>

#include "picture.h"

namespace {

const char* const fontFile = "/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf";
const int fontSize = 109;  // the one size that its bitmaps have

using Plane = std::vector<float>;

float sample(const Plane& plane, int width, int height, float x, float y) {  // between the four pixels around
    // Stops just short of the last pixel, so that the right and lower neighbours read below still
    // exist. Both sides must be at least 2.
    x = std::clamp(x, 0.f, width - 1.001f), y = std::clamp(y, 0.f, height - 1.001f);
    int left = int(x), top = int(y);
    float fx = x - left, fy = y - top;
    const float* p = &plane[std::size_t(top) * width + left];
    return (p[0] * (1 - fx) + p[1] * fx) * (1 - fy) + (p[width] * (1 - fx) + p[width + 1] * fx) * fy;
}

// Keeps a running sum over 2 * radius + 1 pixels, so the cost doesn't grow with the radius. Pixels
// outside count as 0 while the divisor stays, which darkens the rim: 3 3 3 with radius 1 becomes 2
// 3 2.
void soften(Plane& plane, int width, int height, int radius) {  // a box, run twice along both axes
    Plane line;
    auto run = [&](int count, int length, int step, int stride) {
        line.resize(length);
        for (int i = 0; i < count; i++) {
            float* row = &plane[std::size_t(i) * stride];
            float sum = 0;
            for (int j = -radius; j < length; j++) {
                if (j + radius < length) sum += row[std::size_t(j + radius) * step];
                if (j - radius - 1 >= 0) sum -= row[std::size_t(j - radius - 1) * step];
                if (j >= 0) line[j] = sum / (2 * radius + 1);
            }
            // Copied back only now, because the sum still has to subtract the old values.
            for (int j = 0; j < length; j++) row[std::size_t(j) * step] = line[j];
        }
    };
    for (int pass = 0; pass < 2; pass++) {
        // Neighbours are 1 apart along a row and width apart along a column; the last argument
        // leads to the next line.
        run(height, width, 1, width);
        run(width, height, width, 1);
    }
}

// Enlarges a picture of flat shapes so that their edges stay as thin as they were: near an edge every pixel
// takes its colour from a little further off.
Picture enlarge(const Picture& small, int factor) {
    int width = small.width * factor, height = small.height * factor;
    Plane planes[4], edges(std::size_t(width) * height);
    for (int c = 0; c < 4; c++) {
        Plane source(std::size_t(small.width) * small.height);
        for (std::size_t i = 0; i < source.size(); i++) {
            const std::uint8_t* p = &small.pixels[i * 4];
            // Colour is weighted by alpha, so that clear pixels don't bleed their colour into the
            // edges when neighbours are mixed.
            source[i] = c < 3 ? p[c] * p[3] / 255.f : p[3];
        }
        planes[c].resize(edges.size());
        // Pixel centres are matched, not corners: with factor 2, the large pixels 0 and 1 lie at
        // -0.25 and 0.25 of the small picture.
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
                planes[c][std::size_t(y) * width + x] = sample(
                    source, small.width, small.height, (x + .5f) / factor - .5f, (y + .5f) / factor - .5f);
        soften(planes[c], width, height, factor / 2);
        for (int y = 1; y < height - 1; y++)
            for (int x = 1; x < width - 1; x++) {
                const float* p = &planes[c][std::size_t(y) * width + x];
                edges[std::size_t(y) * width + x] += std::abs(p[1] - p[-1]) + std::abs(p[width] - p[-width]);
            }
    }
    // Enlarging flattens slopes by the factor, which this makes up for; the cap keeps the hardest
    // edges from outweighing the rest.
    for (float& edge : edges) edge = std::min(edge * factor, 320.f);
    soften(edges, width, height, factor / 2 + 1);

    Picture large(width, height);
    const float reach = 0.012f * factor * factor;
    for (int y = 1; y < height - 1; y++)
        for (int x = 1; x < width - 1; x++) {
            const float* e = &edges[std::size_t(y) * width + x];
            // The edge strength rises towards an edge, so subtracting its slope samples away from
            // it. With factor 2 reach is 0.048: a difference of 30 shifts by 1.44 pixels, one of
            // 50 would by 2.4 and is held to 2.
            float dx = std::clamp((e[1] - e[-1]) * reach, -1.f * factor, 1.f * factor);
            float dy = std::clamp((e[width] - e[-width]) * reach, -1.f * factor, 1.f * factor);
            float alpha = sample(planes[3], width, height, x - dx, y - dy);
            std::uint8_t* out = large.at(x, y);
            // Also keeps the division below away from zero.
            if (alpha < 1) continue;
            // Undoes the weighting by alpha: 200 at alpha 128 was kept as about 100.4 and comes
            // back as 200.
            for (int c = 0; c < 3; c++)
                out[c] = std::uint8_t(
                    std::min(255.f, sample(planes[c], width, height, x - dx, y - dy) * 255 / alpha));
            out[3] = std::uint8_t(alpha);
        }
    return large;
}

Picture drawEmoji(const std::string& characters) {
    static std::mutex lock;
    // The one font is shared by all callers, so drawing goes one at a time. If it fails to load,
    // the null stays and every later call throws too.
    std::lock_guard guard(lock);
    static TTF_Font* font = TTF_Init() == 0 ? TTF_OpenFont(fontFile, fontSize) : nullptr;
    if (!font) throw std::runtime_error(std::string("no font ") + fontFile);

    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    Surface drawn(TTF_RenderUTF8_Blended(font, characters.c_str(), SDL_Color{255, 255, 255, 255}),
                  SDL_FreeSurface);
    if (!drawn) throw std::runtime_error("no symbol for " + characters);
    // Puts the bytes in the order red, green, blue, alpha on any machine.
    Surface surface(SDL_ConvertSurfaceFormat(drawn.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    Picture picture(surface->w, surface->h);
    // Copied row by row, since a surface's rows may be padded beyond width * 4.
    for (int y = 0; y < picture.height; y++)
        std::copy_n(static_cast<const std::uint8_t*>(surface->pixels) + y * surface->pitch, picture.width * 4,
                    picture.at(0, y));
    return picture;
}

std::string asAddress(const Picture& picture) {
    // Base64 makes 4 characters of every 3 bytes begun: 10 bytes give 16. The zero that
    // EVP_EncodeBlock adds falls on the string's own terminator.
    std::string png = encodePng(picture), text(4 * ((png.size() + 2) / 3), '\0');
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
                    reinterpret_cast<const unsigned char*>(png.data()), int(png.size()));
    return "data:image/png;base64," + text;
}

// "2:CHARACTERS" as the address of its picture. Each is drawn once.
const std::string& addressOf(const std::string& reference) {
    struct Known {
        std::once_flag drawn;
        std::string address;
    };
    static std::mutex lock;
    static std::map<std::string, Known> all;
    std::unique_lock guard(lock);
    Known& known = all[reference];
    // The map is locked for the lookup only; its elements don't move when others are added.
    // call_once makes callers of the same reference wait for the first, and if drawing throws, the
    // next call tries again.
    guard.unlock();
    std::call_once(known.drawn, [&] {
        // The factor is a single digit, so the characters start at index 2. Factor 1 skips the
        // enlarging.
        int factor = reference[0] - '0';
        Picture picture = drawEmoji(reference.substr(2));
        known.address = asAddress(factor > 1 ? enlarge(picture, factor) : picture);
    });
    return known.address;
}

}  // namespace

std::string placeEmoji(const std::string& svg) {
    const std::string mark = "\"emoji:";
    std::string out;
    std::size_t from = 0;
    for (std::size_t at; (at = svg.find(mark, from)) != svg.npos;) {
        std::size_t start = at + mark.size(), end = svg.find('"', start);
        // Keeps the opening quote and drops "emoji:". The search resumes at the closing quote,
        // which is copied with the next piece, so "emoji:2:X" becomes a quoted data address.
        out += svg.substr(from, at + 1 - from) + addressOf(svg.substr(start, end - start));
        from = end;
    }
    return out + svg.substr(from);
}
