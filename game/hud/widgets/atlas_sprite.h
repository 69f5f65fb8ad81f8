#pragma once

#include "engine/widgets/widgets.h"

// Shows that sprite of the atlas in its own size. One that is missing leaves the picture as it is.
inline void setAtlasSprite(Image& image, const Ref<Atlas>& atlas, std::string_view name) {
    const Ref<Sprite> sprite = atlas ? atlas->sprite(name) : nullptr;
    if (!sprite) return;
    image.setSprite(sprite);
    image.setNativeSize();
}
