/*
 * Turns the hexadecimal text of a colour into four parts from 0 to 1.
 */
#include "engine/base/math.h"

#include <cstdlib>
#include <string>

std::optional<Color> Color::read(std::string_view text) {
    if (!text.starts_with('#')) return {};
    std::string digits(text.substr(1));
    // "#f80" becomes "ff8800" here and "ff8800ff", which is opaque, below.
    if (digits.size() == 3) digits = {digits[0], digits[0], digits[1], digits[1], digits[2], digits[2]};
    if (digits.size() == 6) digits += "ff";
    // Checked first, because stoi throws on text such as "zz".
    if (digits.size() != 8 || digits.find_first_not_of("0123456789abcdefABCDEF") != digits.npos) return {};
    auto part = [&](int i) { return std::stoi(digits.substr(i * 2, 2), nullptr, 16) / 255.0f; };
    return Color{part(0), part(1), part(2), part(3)};
}
