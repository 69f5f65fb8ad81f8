#include "game/store/store_manager.h"

#include "game/core/not_built.h"
#include "game/core/release_order.h"

static const ReleasedAtRestart storeAtRestart{ReleaseStep::Store, StoreManager::Release};

void StoreManager::popLogicScene() {
    if (orderSceneStack.size() > 1) orderSceneStack.pop_back();
}

void StoreManager::updateActivityProducts(const List<Shared<Product>>&, const List<Shared<Product>>&) {
    notBuilt(Feature::Offers);
}

bool StoreManager::IsAchievementPackAvailable() const {
    notBuilt(Feature::Offers);
    return false;
}

std::shared_ptr<TriggerProduct> StoreManager::getTriggerProduct(bool) {
    notBuilt(Feature::Offers);
    return nullptr;
}

void StoreManager::updateTriggerStore(const List<Shared<TriggerProduct>>&) { notBuilt(Feature::Offers); }
