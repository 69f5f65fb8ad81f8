#include "game/pets/merge/merge_main_controller.h"

#include "game/core/not_built.h"

void MergeMainController::createAndPopup(std::function<void()> closeCallback) {
    comingSoon(Feature::Merge);
    if (closeCallback) closeCallback();
}
