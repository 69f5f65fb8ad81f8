#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/assets/pixels.h"

namespace Png {

struct Size {
    int width, height;
};
std::optional<Size> sizeOf(std::string_view png);  // none when it is no PNG, or too large

// Into a view of that size. Gives the reason when it is damaged, and else nothing.
std::string read(std::string_view png, const PixelView& into);

}  // namespace Png
