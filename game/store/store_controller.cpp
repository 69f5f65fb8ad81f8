#include "game/store/store_controller.h"

#include "game/core/not_built.h"

void StoreController::createAndPopup(OpenType, std::function<void()>, std::function<void()> closeCallback,
                                     std::string) {
    comingSoon(Feature::Store);
    if (closeCallback) closeCallback();
}
