#pragma once

#include <string>

// Puts the symbols of the colour emoji font into an SVG: each address "emoji:N:CHARACTERS" becomes the symbol
// itself, N times as large as in the font.
std::string placeEmoji(const std::string& svg);
