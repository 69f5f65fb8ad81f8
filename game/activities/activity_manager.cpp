#include "game/activities/activity_manager.h"

#include "game/core/release_order.h"

static const ReleasedAtRestart atRestart{ReleaseStep::Activities, ActivityManager::Release};

std::unique_ptr<ActivityBase> ActivityManager::createActivity(const Json& config) {
    auto activity = std::make_unique<ActivityBase>();
    activity->onInit(config);
    return activity;
}

ActivityBase* ActivityManager::getActivity(int activityId) const {
    const auto found = activityMap.find(activityId);
    return found == activityMap.end() ? nullptr : found->second.get();
}

ActivityBase* ActivityManager::getActivityByType(int activityType) const {
    for (const auto& [id, activity] : activityMap)
        if (activity->getActivityType() == activityType && activity->isOpen()) return activity.get();
    return nullptr;
}

std::string ActivityManager::getItemToActivityBannerName(const Json& config) {
    const Str banner = as<Str>(member(config, "bannerName"));
    return banner.empty() ? as<Str>(member(config, "activityName")) : banner;
}
