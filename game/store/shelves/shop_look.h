#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/json.h"

class Image;

// How goods look: the table "shop" names a picture of the store's atlas for each product key of a section.

Json shopEntry(std::string_view section, std::string_view productKey);  // null without one
std::string shopImageName(std::string_view section, std::string_view productKey);
void setStoreSprite(Image& image, std::string_view name);  // one that is missing leaves the picture as it is

std::string percentMoreText(std::int32_t percent);  // "100% more!"
