#pragma once

#include <cstddef>
#include <cstdint>

// Pixels are 0xAARRGGBB, with the colours already multiplied by the alpha. Rows run down.
using Pixel = std::uint32_t;

// Of a pixel whose colours are not.
inline Pixel premultiply(Pixel p) {
    const Pixel a = p >> 24, redAndBlue = (p & 0xff00ff) * a + 0x800080, green = (p >> 8 & 255) * a + 128;
    return a << 24 | ((redAndBlue + (redAndBlue >> 8 & 0xff00ff)) >> 8 & 0xff00ff) |
           ((green + (green >> 8)) & 0xff00);
}

struct PixelView {
    static constexpr int largest = 8192;  // on a side
    static constexpr int spare = 8;  // pixels behind the last row: so many are read and written at a time

    Pixel* pixels = nullptr;
    int width = 0, height = 0;
    Pixel* row(int y) const { return pixels + std::size_t(y) * width; }
};
