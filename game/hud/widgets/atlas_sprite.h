#pragma once

#include "engine/widgets/widgets.h"

// Shows a sprite in its own size. One that is missing leaves the picture as it is.
inline void setNativeSprite(Image& image, const Ref<Sprite>& sprite) {
    if (!sprite) return;
    image.setSprite(sprite);
    image.setNativeSize();
}

inline void setAtlasSprite(Image& image, const Ref<Atlas>& atlas, std::string_view name) {
    if (atlas) setNativeSprite(image, atlas->sprite(name));
}
