/*
 * Gives the screens their named colours as compile-time constants, built from channels of 0 to
 * 255.
 */
#pragma once

#include <string_view>

#include "engine/base/math.h"

// The fixed colours of the screens.
namespace UIColor {

// Dividing by a float matters: 48 / 255.0f is about 0.19, while whole numbers would give 0. The
// result is opaque.
constexpr Color rgb(int red, int green, int blue) { return {red / 255.0f, green / 255.0f, blue / 255.0f, 1}; }

constexpr Color GreyButtonColor = rgb(48, 48, 48);
constexpr Color GreyButtonShadowColor = rgb(191, 191, 191);
constexpr Color GreenButtonColor = rgb(49, 84, 29);
constexpr Color GreenButtonShadowColor = rgb(180, 242, 67);
constexpr Color SpinColor = rgb(147, 236, 57);
constexpr Color CoinColor = rgb(253, 223, 55);
// Follows the coin colour when that one changes.
constexpr Color GemColor = CoinColor;
constexpr Color PetExpColor = rgb(255, 139, 40);
constexpr Color PurpleColor = rgb(193, 107, 182);
constexpr Color OutLineColor = rgb(91, 37, 24);
constexpr std::string_view LightGreenHTML = "23FF52";  // for <color=#...>

}  // namespace UIColor
