#include "game/activities/activity_manager.h"

#include "game/content/atlas_loader.h"
#include "game/core/release_order.h"
#include "game/core/time_util.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/ui/locale/locale_manager.h"

static const ReleasedAtRestart activitiesAtRestart{ReleaseStep::Activities, ActivityManager::Release};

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

Ref<Sprite> ActivityManager::getRewardIcon(ItemType type, bool isBig, int itemId) const {
    for (const auto& [id, activity] : activityMap)
        if (auto icon = activity->getRewardIcon(type, isBig, itemId)) return icon;
    return nullptr;
}

ActivityBase* ActivityManager::getCurrentCollectActivity() const {
    ActivityBase* first = nullptr;
    for (const auto& [id, activity] : activityMap) {
        const int type = activity->getActivityType();
        const bool collects =
            type == ActivityType::COMMON_SYMBOL_COLLECT || type == ActivityType::NEW_SYMBOL_COLLECT;
        if (!collects || !activity->isOpen()) continue;
        if (!first || activity->getActivityData()->startTime < first->getActivityData()->startTime)
            first = activity.get();
    }
    return first;
}

ActivityBase* ActivityManager::getCurrentTournamentActivity() const {
    return getActivityByType(ActivityType::TOURNAMENT);
}

std::string ActivityManager::getItemToActivityBannerName(const Json& config) {
    const Str banner = as<Str>(member(config, "bannerName"));
    return banner.empty() ? as<Str>(member(config, "activityName")) : banner;
}

Ref<Sprite> ActivityManager::getItemToActivitySprite(int itemId, std::string_view spriteKey) const {
    const Json& config = getItemToActivityConfig(itemId);
    if (config.is_null()) return nullptr;
    const std::string banner = getItemToActivityBannerName(config);
    const Ref<Atlas> atlas = AtlasLoader::Instance().getItemToActivityAtlas(banner);
    return atlas ? atlas->sprite(banner + "_" + std::string(spriteKey)) : nullptr;
}

std::string ActivityManager::getItemToActivityDes(int itemId) const {
    constexpr int gemVoyage = 25;
    const Json& config = getItemToActivityConfig(itemId);
    if (config.is_null()) return {};
    if (as<int32_t>(member(config, "activityType")) == gemVoyage)
        return LocaleManager::LFormat(EnumTextKey::vot_levels, as<int32_t>(member(config, "stageLength")));
    return TimeUtil::getFormatTimeStr(as<int32_t>(member(config, "endTime")) / 1000);
}
