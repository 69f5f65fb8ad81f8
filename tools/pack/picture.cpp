#include "picture.h"

#include <librsvg/rsvg.h>
#include <png.h>

#include <memory>
#include <stdexcept>

#include "emoji.h"

namespace {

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

}  // namespace

Picture drawSvg(const std::string& source, int width, int height) {
    std::string svg = placeEmoji(source);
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

std::string encodePng(const Picture& picture) {
    png_image header{};
    header.version = PNG_IMAGE_VERSION;
    header.width = picture.width;
    header.height = picture.height;
    header.format = PNG_FORMAT_RGBA;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(header);
    std::string out(size, '\0');
    bool written =
        png_image_write_to_memory(&header, out.data(), &size, 0, picture.pixels.data(), 0, nullptr);
    if (!written) throw std::runtime_error(header.message);
    out.resize(size);
    return out;
}
