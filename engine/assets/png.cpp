/*
 * Tells the size of a PNG and decodes it into premultiplied pixels. The caller takes the size
 * first and brings a view of that size. Reading tries a quick way for one fixed layout and leaves
 * everything else to libpng, which starts again from the first row even if the quick way had
 * already written some.
 */
#include "engine/assets/png.h"

#include <libdeflate.h>
#include <png.h>

#include <memory>
#include <span>
#include <vector>

namespace {

std::uint32_t numberAt(std::string_view bytes, std::size_t at) {
    std::uint32_t number = 0;
    for (unsigned char byte : bytes.substr(at, 4)) number = number << 8 | byte;
    return number;
}

// As the packer writes it: four bytes a pixel, one piece of data, and each row as its difference from the one above.
// That is read five times as fast as libpng can, which a screen needs to open within two frames.
bool readOwnKind(std::string_view png, const PixelView& into) {
    // The signature takes 8 bytes and the IHDR chunk 25, so the next chunk starts at 33; its
    // length and type take 8 more.
    constexpr std::size_t firstChunk = 33, data = firstChunk + 8;
    constexpr std::uint8_t fromAbove = 2;
    if (png.size() < data || png.substr(24, 5) != std::string_view("\x08\x06\0\0\0", 5) ||
        png.substr(firstChunk + 4, 4) != "IDAT")
        return false;

    const std::string_view packed = png.substr(data, numberAt(png, firstChunk));
    // Each row has a filter byte in front: 2 by 3 pixels unpack to (8 + 1) * 3 = 27 bytes.
    const std::size_t rowBytes = std::size_t(into.width) * 4, size = (rowBytes + 1) * into.height;
    static thread_local std::vector<std::uint8_t> room;  // fresh memory would cost as much as the unpacking
    if (room.size() < size) room.resize(size);
    std::uint8_t* const bytes = room.data();
    const std::unique_ptr<libdeflate_decompressor, void (*)(libdeflate_decompressor*)> unpacker(
        libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
    // With no place given for the actual size, unpacking succeeds only if it yields exactly this
    // many bytes.
    if (libdeflate_zlib_decompress(unpacker.get(), packed.data(), packed.size(), bytes, size, nullptr) !=
        LIBDEFLATE_SUCCESS)
        return false;

    for (int y = 0, width = into.width; y < into.height; y++) {
        std::uint8_t* row = &bytes[y * (rowBytes + 1) + 1];
        if (row[-1] != fromAbove) return false;
        // Rows run down, so the one above is already restored. Above the first row PNG counts
        // zeros, which leaves it as it is.
        if (y > 0)
            for (std::size_t i = 0; i < rowBytes; i++) row[i] += row[i - rowBytes - 1];
        Pixel* out = into.row(y);
        for (int x = 0; x < width; x++) {
            Pixel rgba;
            __builtin_memcpy(&rgba, row + 4 * x, 4);
            // The bytes R, G, B, A load as 0xAABBGGRR on a little-endian machine, so red and blue
            // change places.
            out[x] = premultiply((rgba & 0xff00ff00) | (rgba << 16 & 0xff0000) | (rgba >> 16 & 0xff));
        }
    }
    return true;
}

}  // namespace

std::optional<Png::Size> Png::sizeOf(std::string_view png) {
    if (png.size() < 24 || !png.starts_with("\x89PNG") || png.substr(12, 4) != "IHDR") return {};
    const std::uint32_t width = numberAt(png, 16), height = numberAt(png, 20);
    if (width < 1 || height < 1 || width > PixelView::largest || height > PixelView::largest) return {};
    return Size{int(width), int(height)};
}

std::string Png::read(std::string_view png, const PixelView& into) {
    if (readOwnKind(png, into)) return "";
    png_image image{.version = PNG_IMAGE_VERSION};
    bool sound = png_image_begin_read_from_memory(&image, png.data(), png.size());
    image.format = PNG_FORMAT_BGRA;
    sound = sound && png_image_finish_read(&image, nullptr, into.pixels, 0, nullptr);
    for (Pixel& pixel : std::span(into.pixels, into.row(into.height))) pixel = premultiply(pixel);
    return sound ? "" : image.message;
}
