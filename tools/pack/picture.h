#pragma once

#include <cstdint>
#include <string>
#include <vector>

// A drawing in memory: straight alpha, four bytes a pixel (red, green, blue, alpha), from the top left.
struct Picture {
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;

    Picture() = default;
    Picture(int w, int h) : width(w), height(h), pixels(std::size_t(w) * h * 4) {}
    std::uint8_t* at(int x, int y) { return &pixels[(std::size_t(y) * width + x) * 4]; }
    const std::uint8_t* at(int x, int y) const { return &pixels[(std::size_t(y) * width + x) * 4]; }
};

// Throws std::runtime_error with the reason when the text is no SVG.
Picture drawSvg(const std::string& svg, int width, int height);

Picture halve(const Picture& picture);
std::string encodePng(const Picture& picture);
