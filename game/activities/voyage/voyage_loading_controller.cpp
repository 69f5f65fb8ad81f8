#include "game/activities/voyage/voyage_loading_controller.h"

#include "engine/world/timer.h"
#include "game/core/not_built.h"
#include "game/ui/ui_manager.h"

void VoyageLoadingController::startLoading(std::function<void()> callback) {
    notBuilt(Feature::Voyage);
    after(UIManager::Instance(), 0, std::move(callback));
}
