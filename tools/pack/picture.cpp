#include "picture.h"

#include <SDL_ttf.h>
#include <librsvg/rsvg.h>
#include <openssl/evp.h>
#include <png.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <mutex>
#include <stdexcept>

namespace {

const char* const emojiFont = "/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf";
const int emojiSize = 109;  // the one size that its bitmaps have

template <class T>
using Held = std::unique_ptr<T, void (*)(T*)>;

// Under soft edges lies the colour of the neighbour and no black, which filtering would draw in.
void spreadColours(Picture& picture) {
    Picture source = picture;
    for (int y = 0; y < picture.height; y++)
        for (int x = 0; x < picture.width; x++) {
            if (source.at(x, y)[3]) continue;
            int sum[3] = {0, 0, 0}, weight = 0;
            for (int dy = -1; dy <= 1; dy++)
                for (int dx = -1; dx <= 1; dx++) {
                    int nx = x + dx, ny = y + dy;
                    if (nx < 0 || ny < 0 || nx >= picture.width || ny >= picture.height) continue;
                    const std::uint8_t* near = source.at(nx, ny);
                    for (int c = 0; c < 3; c++) sum[c] += near[c] * near[3];
                    weight += near[3];
                }
            if (weight)
                for (int c = 0; c < 3; c++) picture.at(x, y)[c] = sum[c] / weight;
        }
}

using Plane = std::vector<float>;

float sample(const Plane& plane, int width, int height, float x, float y) {  // between the four pixels around
    x = std::clamp(x, 0.f, width - 1.001f), y = std::clamp(y, 0.f, height - 1.001f);
    int left = int(x), top = int(y);
    float fx = x - left, fy = y - top;
    const float* p = &plane[std::size_t(top) * width + left];
    return (p[0] * (1 - fx) + p[1] * fx) * (1 - fy) + (p[width] * (1 - fx) + p[width + 1] * fx) * fy;
}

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
            for (int j = 0; j < length; j++) row[std::size_t(j) * step] = line[j];
        }
    };
    for (int pass = 0; pass < 2; pass++) {
        run(height, width, 1, width);
        run(width, height, width, 1);
    }
}

// Enlarges a picture of flat shapes so that their edges stay as thin as they were: near an edge every pixel takes its
// colour from a little further off.
Picture enlarge(const Picture& small, int factor) {
    int width = small.width * factor, height = small.height * factor;
    Plane planes[4], edges(std::size_t(width) * height);
    for (int c = 0; c < 4; c++) {
        Plane source(std::size_t(small.width) * small.height);
        for (std::size_t i = 0; i < source.size(); i++) {
            const std::uint8_t* p = &small.pixels[i * 4];
            source[i] = c < 3 ? p[c] * p[3] / 255.f : p[3];
        }
        planes[c].resize(edges.size());
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
                planes[c][std::size_t(y) * width + x] =
                    sample(source, small.width, small.height, (x + .5f) / factor - .5f, (y + .5f) / factor - .5f);
        soften(planes[c], width, height, factor / 2);
        for (int y = 1; y < height - 1; y++)
            for (int x = 1; x < width - 1; x++) {
                const float* p = &planes[c][std::size_t(y) * width + x];
                edges[std::size_t(y) * width + x] += std::abs(p[1] - p[-1]) + std::abs(p[width] - p[-width]);
            }
    }
    for (float& edge : edges) edge = std::min(edge * factor, 320.f);
    soften(edges, width, height, factor / 2 + 1);

    Picture large(width, height);
    const float reach = 0.012f * factor * factor;
    for (int y = 1; y < height - 1; y++)
        for (int x = 1; x < width - 1; x++) {
            const float* e = &edges[std::size_t(y) * width + x];
            float dx = std::clamp((e[1] - e[-1]) * reach, -1.f * factor, 1.f * factor);
            float dy = std::clamp((e[width] - e[-width]) * reach, -1.f * factor, 1.f * factor);
            float alpha = sample(planes[3], width, height, x - dx, y - dy);
            std::uint8_t* out = large.at(x, y);
            if (alpha < 1) continue;
            for (int c = 0; c < 3; c++)
                out[c] = std::uint8_t(std::min(255.f, sample(planes[c], width, height, x - dx, y - dy) * 255 / alpha));
            out[3] = std::uint8_t(alpha);
        }
    return large;
}

}  // namespace

Picture drawSvg(const std::string& svg, int width, int height) {
    GError* error = nullptr;
    auto fail = [&] {
        std::string why = error ? error->message : "no picture";
        g_clear_error(&error);
        throw std::runtime_error(why);
    };
    Held<RsvgHandle> handle(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error),
        [](RsvgHandle* h) { g_object_unref(h); });
    if (!handle) fail();

    Held<cairo_surface_t> surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height),
                                  cairo_surface_destroy);
    Held<cairo_t> canvas(cairo_create(surface.get()), cairo_destroy);
    RsvgRectangle area{0, 0, double(width), double(height)};
    if (!rsvg_handle_render_document(handle.get(), canvas.get(), &area, &error)) fail();
    cairo_surface_flush(surface.get());

    Picture picture(width, height);
    const unsigned char* rows = cairo_image_surface_get_data(surface.get());
    int stride = cairo_image_surface_get_stride(surface.get());
    for (int y = 0; y < height; y++) {
        auto row = reinterpret_cast<const std::uint32_t*>(rows + std::size_t(y) * stride);
        for (int x = 0; x < width; x++) {
            std::uint32_t argb = row[x], alpha = argb >> 24;
            std::uint8_t* out = picture.at(x, y);
            if (!alpha) continue;
            for (int c = 0; c < 3; c++) {
                std::uint32_t value = argb >> (16 - 8 * c) & 255;
                out[c] = std::uint8_t((value * 255 + alpha / 2) / alpha);
            }
            out[3] = std::uint8_t(alpha);
        }
    }
    spreadColours(picture);
    return picture;
}

std::string emojiAddress(const std::string& characters, int enlarged) {
    static std::mutex lock;
    static std::map<std::string, std::string> known;
    static TTF_Font* font = TTF_Init() == 0 ? TTF_OpenFont(emojiFont, emojiSize) : nullptr;
    std::lock_guard guard(lock);
    std::string& address = known[characters + std::to_string(enlarged)];
    if (!address.empty()) return address;
    if (!font) throw std::runtime_error(std::string("no font ") + emojiFont);

    Held<SDL_Surface> drawn(TTF_RenderUTF8_Blended(font, characters.c_str(), SDL_Color{255, 255, 255, 255}),
                            SDL_FreeSurface);
    if (!drawn) throw std::runtime_error("no symbol for " + characters);
    Held<SDL_Surface> surface(SDL_ConvertSurfaceFormat(drawn.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    Picture picture(surface->w, surface->h);
    for (int y = 0; y < picture.height; y++)
        std::copy_n(static_cast<const std::uint8_t*>(surface->pixels) + y * surface->pitch, picture.width * 4,
                    picture.at(0, y));

    std::string png = encodePng(enlarged > 1 ? enlarge(picture, enlarged) : picture);
    std::string text(4 * ((png.size() + 2) / 3), '\0');
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), reinterpret_cast<const unsigned char*>(png.data()),
                    int(png.size()));
    return address = "data:image/png;base64," + text;
}

std::string encodePng(const Picture& picture) {
    png_image header{};
    header.version = PNG_IMAGE_VERSION;
    header.width = picture.width;
    header.height = picture.height;
    header.format = PNG_FORMAT_RGBA;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(header);
    std::string out(size, '\0');
    bool written = png_image_write_to_memory(&header, out.data(), &size, 0, picture.pixels.data(), 0, nullptr);
    if (!written) throw std::runtime_error(header.message);
    out.resize(size);
    return out;
}
