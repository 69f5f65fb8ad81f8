#pragma once

#include "engine/assets/assets.h"

// One letter as a picture on a shared texture, white, to be coloured where it is drawn.
struct Glyph {
    const Texture* page = nullptr;  // none for what shows nothing, as a space
    Rect part;                      // of the page, in pixels
    Vec2 corner;                    // upper left, from the pen on the base line, in pixels, y down
};

// The letters of the game's font, and of others where it lacks one.
namespace Glyphs {

void use(const Ref<Font>& font);  // for all texts from now on

enum class Look { Plain, Outline, Soft };  // soft: the outline, blurred, for shadows

// Measures are parts of the font size, the same for every screen.
float advance(char32_t character);
float capHeight();
const float lineHeight = 1.2f;

// Drawn once and then kept. Valid until the frame ends.
const Glyph& get(char32_t character, float pixels, Look look, float width);

void beginFrame();

}  // namespace Glyphs
