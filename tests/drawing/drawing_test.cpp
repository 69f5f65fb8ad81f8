/*
 * Turns letters into pixels row by row, with the height worked out from their number: "gbbg" at
 * width 2 is 2 x 2.
 */
#include "tests/drawing/drawing_test.h"

std::unique_ptr<Texture> paint(int width, std::string_view pixels) {
    std::vector<std::uint32_t> argb;
    for (char c : pixels)
        argb.push_back(c == 'r'   ? 0xffff0000
                       : c == 'g' ? 0xff00ff00
                       : c == 'b' ? 0xff0000ff
                       : c == 'w' ? 0xffffffff
                                  : 0);
    return Texture::create(width, int(pixels.size()) / width, argb);
}
