#pragma once

#include <string_view>

#include "engine/assets/assets.h"

// Where widgets look up sprites that are named only: every atlas that is registered, the newest first.
// A name that no atlas has gives a rounded tile with that name on it, so that nothing is ever invisible.
namespace AtlasRegistry {
void add(const Ref<Atlas>& atlas);
Ref<Sprite> find(std::string_view name);  // the tile when unknown
Ref<Sprite> findOrNone(std::string_view name);
bool isTile(const Sprite& sprite);
}  // namespace AtlasRegistry
