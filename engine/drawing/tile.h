#pragma once

#include <memory>
#include <string_view>

#include "engine/assets/assets.h"

// What is shown in place of a sprite that nobody has: rounded, with its name on it.
std::unique_ptr<Texture> drawTile(std::string_view name);
