#include "game/social/gifts_manager.h"

#include "game/core/not_built.h"

void GiftsManager::initGiftsRedCount() { notBuilt(Feature::Social); }

int GiftsManager::GiftsCount() const {
    notBuilt(Feature::Social);
    return 0;
}
