/*
 * Turns the items a player holds into running events and supplies their banner, animation and
 * description from the item config. itemJoinActivity builds an event for each usable item, takes
 * the item from the player and then joins with the whole batch in one request. At most one item
 * voyage runs at a time, so a further voyage item stays with the player for a later call.
 */
#include <algorithm>

#include "engine/base/log.h"
#include "game/activities/activity_manager.h"
#include "game/activities/voyage/voyage_treasure_activity.h"
#include "game/content/atlas_loader.h"
#include "game/content/res_manager.h"
#include "game/core/event_manager.h"
#include "game/core/server_clock.h"
#include "game/core/time_util.h"
#include "game/data/profile_manager.h"
#include "game/data/records/activity_type.h"
#include "game/ui/locale/locale_manager.h"

static bool isVoyageEntry(const Json& entry) {
    const int type = as<int>(member(entry, "activityType"));
    return type == ActivityType::VoyageTreasure || type == ActivityType::VOT_GEM;
}

// The times of an item's entry count from its use.
static Json entryFromNow(Json entry) {
    const std::int64_t now = ServerClock::now();
    // An item's entry holds spans, which become points in time here. With now at 1,000, a start of
    // 0 and an end of 500 become 1,000 and 1,500. The min caps the span at what is left up to
    // INT64_MAX, so a huge end can't overflow.
    for (const char* time : {"startTime", "endTime"})
        entry[time] = now + std::min(as<std::int64_t>(member(entry, time)), INT64_MAX - now);
    return entry;
}

void ActivityManager::itemJoinActivity(bool afterLogin) {
    KProfileManager& player = KProfileManager::Instance();
    if (!player.getItemToActivitys()) return;

    Items used;
    bool hasVoyage = voyageActivity && voyageActivity->isItemToActivity();
    // Loops over a copy, because removeItemToActivity changes the player's list on the way. Items
    // without a config entry are skipped and stay in that list.
    for (const Shared<Item>& item : Items(*player.getItemToActivitys())) {
        if (!item || !getItemToActivityConfig(item->itemId).is_object()) continue;
        const Json entry = entryFromNow(getItemToActivityConfig(item->itemId));
        // The exchange is reached for voyage entries alone. The first one finds false, sets the
        // flag and goes on; a second finds true and is skipped, as is the first when an item
        // voyage is already running.
        if (isVoyageEntry(entry) && std::exchange(hasVoyage, true)) {
            logInfo("has one activity id");  // the second voyage waits for the end of the first
            continue;
        }
        // The item id serves as the event id here. Removing an earlier event of that id also
        // removes its record, which createOneActivity would otherwise hand to the new event.
        removeActivity(item->itemId);
        createOneActivity(entry);
        used.push_back(item);
        player.removeItemToActivity(item->itemId, item->guid);
    }
    if (used.empty()) return;

    // Sent once, after the loop, so listeners find the whole batch in place.
    EventManager::Instance().TriggerEvent(EventKeys::CreateNewActivity);
    joinActivity(used);
    if (afterLogin && hasVoyageTreasure(used)) VoyageTreasureActivity::enterVoygeTreasure(true);
}

// Gives a reference into the stored config, which goes stale when init replaces it. The callers
// check the result, as an id may have no entry.
const Json& ActivityManager::getItemToActivityConfig(int itemId) const {
    return member(itemToActivityAllCfg, std::to_string(itemId));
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
    // Sprite names join banner and key with an underscore: banner "a" and key "b" look for "a_b".
    return atlas ? atlas->sprite(banner + "_" + std::string(spriteKey)) : nullptr;
}

Ref<Template> ActivityManager::getItemToActivityAnimPrefab(int itemId) const {
    const Json& config = getItemToActivityConfig(itemId);
    // Also covers an id without config, whose hasAnim isn't 1.
    if (as<int>(member(config, "hasAnim")) != 1) return nullptr;
    return ResManager::Instance().LoadItemToActivityPrefab(getItemToActivityBannerName(config), "spineAnim");
}

std::string ActivityManager::getItemToActivityDes(int itemId) const {
    const Json& config = getItemToActivityConfig(itemId);
    if (config.is_null()) return {};
    if (as<int32_t>(member(config, "activityType")) == ActivityType::VOT_GEM)
        return LocaleManager::LFormat(EnumTextKey::vot_levels, as<int32_t>(member(config, "stageLength")));
    // The config's endTime is still a span at this point, not yet moved by entryFromNow. It is
    // divided by 1000 for the formatter, so 3,600,000 is passed on as 3,600.
    return TimeUtil::getFormatTimeStr(as<int32_t>(member(config, "endTime")) / 1000);
}

// Looks at the config rather than at running events, so it also works for items already taken from
// the player.
bool ActivityManager::hasVoyageTreasure(const Items& items) const {
    return std::ranges::any_of(items, [this](const Shared<Item>& item) {
        return item && item->itemType == ItemType::ItemToActivity &&
               isVoyageEntry(getItemToActivityConfig(item->itemId));
    });
}
