#include "game/activities/voyage/voyage_loading_controller.h"

#include "engine/world/timer.h"
#include "game/ui/ui_manager.h"

void VoyageLoadingController::startLoading(std::function<void()> callback) {
    after(UIManager::Instance(), 0, std::move(callback));  // the voyage has nothing to load yet
}
