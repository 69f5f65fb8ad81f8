#include "game/activities/collect/collect_activity.h"

#include "game/core/not_built.h"

int CollectActivity::getCollectMax(int) const {
    notBuilt(Feature::SymbolCollection);
    return 0;
}

int CollectActivity::getCollectLeftCount(int) const {
    notBuilt(Feature::SymbolCollection);
    return 0;
}

bool CollectActivity::isRewardsBoomOpen() const {
    notBuilt(Feature::SymbolCollection);
    return false;
}

std::int64_t CollectActivity::getRewardsBoomEndTime() const {
    notBuilt(Feature::SymbolCollection);
    return 0;
}

void CollectActivity::autoShowRewardsBoomTip(Vec3, bool) { notBuilt(Feature::SymbolCollection); }

void CollectActivity::showRewardsBoomTip(Vec3, float) { comingSoon(Feature::SymbolCollection); }

void CollectActivityRewardDetailController::createAndPopup(const CollectActivity&,
                                                           const Map<int32_t, Shared<Item>>&) {
    comingSoon(Feature::SymbolCollection);
}
