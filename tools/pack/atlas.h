#pragma once

#include <string>
#include <vector>

// One drawing that becomes a sprite. Sizes are design units, with `density` pixels for each. Sprites of one
// drawing that have as many pixels share them.
struct SpriteSource {
    std::string name, svg;
    double width = 0, height = 0;
    double density = 2;
    double border = 0;  // of a picture that grows like a frame
    double pivotX = 0.5, pivotY = 0.5;
};

struct PackedAtlas {
    std::string json, pictures;
};

// Draws the sprites into the two files of `Atlas`. Throws std::runtime_error that names the sprite at fault.
PackedAtlas packAtlas(const std::vector<SpriteSource>& sprites);
