#include "game/social/gifts_manager.h"

#include "game/core/not_built.h"
#include "game/social/facebook_manager.h"

void GiftsManager::initGiftsRedCount() { notBuilt(Feature::Social); }

int GiftsManager::GiftsCount() const {
    notBuilt(Feature::Social);
    return 0;
}

Flow<bool> GiftsManager::initCardSentCount() {
    notBuilt(Feature::Social);
    co_return false;
}

Later<bool> GiftsManager::sendCards(const std::vector<std::int32_t>&, const std::string&) {
    comingSoon(Feature::Social);
    const Later<bool> sent;
    sent.set(false);
    return sent;
}

void FacebookManager::shareCardLink(int, std::function<void(const std::string&)> callback) {
    comingSoon(Feature::Social);
    callback("cancel");
}
