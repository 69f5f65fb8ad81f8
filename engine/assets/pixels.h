#pragma once

#include <cstddef>
#include <cstdint>

// Pixels are 0xAARRGGBB, with the colours already multiplied by the alpha. Rows run down.
using Pixel = std::uint32_t;

struct PixelView {
    static constexpr int spare = 8;  // pixels behind the last row: so many are read and written at a time

    Pixel* pixels = nullptr;
    int width = 0, height = 0;
    Pixel* row(int y) const { return pixels + std::size_t(y) * width; }
};
