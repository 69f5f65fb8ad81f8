/*
 * Draws SVG text into pixels, shrinks drawings by half and packs them as PNG. drawSvg puts the
 * emoji in first, lets librsvg render onto a Cairo surface and turns Cairo's premultiplied pixels
 * into the straight alpha of Picture, which halve and encodePng expect. encodePng filters the
 * rows, compresses them with libdeflate and wraps the result in chunks.
 */
#include "picture.h"

#include <libdeflate.h>
#include <librsvg/rsvg.h>

#include <algorithm>
#include <memory>
#include <stdexcept>

#include "emoji.h"

namespace {

template <class T>
using Held = std::unique_ptr<T, void (*)(T*)>;

std::string bigEndian(std::uint32_t n) { return {char(n >> 24), char(n >> 16), char(n >> 8), char(n)}; }

// The length counts the data alone, while the checksum covers the kind as well.
std::string pngChunk(const std::string& kind, const std::string& data) {
    const std::string checked = kind + data;
    return bigEndian(data.size()) + checked + bigEndian(libdeflate_crc32(0, checked.data(), checked.size()));
}

std::string deflate(const std::string& bytes) {
    const Held<libdeflate_compressor> packer(libdeflate_alloc_compressor(8), libdeflate_free_compressor);
    std::string packed(libdeflate_zlib_compress_bound(packer.get(), bytes.size()), '\0');
    packed.resize(
        libdeflate_zlib_compress(packer.get(), bytes.data(), bytes.size(), packed.data(), packed.size()));
    return packed;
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
    // Cairo may still hold back drawing; the bytes are complete only after the flush.
    cairo_surface_flush(surface.get());

    Picture picture(width, height);
    const unsigned char* rows = cairo_image_surface_get_data(surface.get());
    int stride = cairo_image_surface_get_stride(surface.get());
    for (int y = 0; y < height; y++) {
        // Rows are stride bytes apart, which may be more than width * 4.
        auto row = reinterpret_cast<const std::uint32_t*>(rows + std::size_t(y) * stride);
        for (int x = 0; x < width; x++) {
            std::uint32_t argb = row[x], alpha = argb >> 24;
            std::uint8_t* out = picture.at(x, y);
            // The picture starts as zeros, so a clear pixel is done already, and the division
            // below never meets an alpha of 0.
            if (!alpha) continue;
            for (int c = 0; c < 3; c++) {
                std::uint32_t value = argb >> (16 - 8 * c) & 255;
                // Takes the alpha out again, rounded: 64 at alpha 128 gives (16320 + 64) / 128 =
                // 128.
                out[c] = std::uint8_t((value * 255 + alpha / 2) / alpha);
            }
            out[3] = std::uint8_t(alpha);
        }
    }
    return picture;
}

// Odd sizes round up, and the last column or row then counts twice: of 5 columns, the third new
// one reads column 4 both times.
Picture halve(const Picture& picture) {
    Picture half((picture.width + 1) / 2, (picture.height + 1) / 2);
    for (int y = 0; y < half.height; y++)
        for (int x = 0; x < half.width; x++) {
            int colour[3] = {0, 0, 0}, alpha = 0;
            for (int i = 0; i < 4; i++) {
                const std::uint8_t* one = picture.at(std::min(2 * x + i % 2, picture.width - 1),
                                                     std::min(2 * y + i / 2, picture.height - 1));
                // Weighted by alpha, so clear pixels don't darken an edge: one opaque 200 among
                // three clear ones stays 200, with alpha (255 + 2) / 4 = 64.
                for (int c = 0; c < 3; c++) colour[c] += one[c] * one[3];
                alpha += one[3];
            }
            if (alpha == 0) continue;
            for (int c = 0; c < 3; c++) half.at(x, y)[c] = std::uint8_t((colour[c] + alpha / 2) / alpha);
            half.at(x, y)[3] = std::uint8_t((alpha + 2) / 4);
        }
    return half;
}

// Of the kind that engine/assets/png.cpp reads fastest: each row is its difference from the one above.
std::string encodePng(const Picture& picture) {
    const std::size_t rowBytes = std::size_t(picture.width) * 4;
    // Each row starts with filter type 2, "Up"; the loop fills in only what follows it.
    std::string rows((rowBytes + 1) * picture.height, '\2');
    for (int y = 0; y < picture.height; y++) {
        const std::uint8_t* row = picture.at(0, y);
        char* out = &rows[y * (rowBytes + 1) + 1];
        // Differences wrap at 256: 10 below 20 is stored as 246, and the reader's sum wraps back
        // to 10. The first row counts from 0.
        for (std::size_t i = 0; i < rowBytes; i++) out[i] = char(row[i] - (y > 0 ? row[i - rowBytes] : 0));
    }
    // The length is given because the text holds zero bytes.
    const std::string fourBytesAPixel("\x08\x06\0\0\0", 5);
    return "\x89PNG\r\n\x1a\n" +
           pngChunk("IHDR", bigEndian(picture.width) + bigEndian(picture.height) + fourBytesAPixel) +
           pngChunk("IDAT", deflate(rows)) + pngChunk("IEND", "");
}
