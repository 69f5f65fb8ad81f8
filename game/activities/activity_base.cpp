/*
 * Turns an event's config entry and the player's record of it into answers: whether it is open,
 * which bundles it needs and which icon stands for it. `onInit` reads the config first; the record
 * comes with `setActivityData` and is empty until the event is joined. The base class counts an
 * event as open only with a record, whose own flag must be set, while `UnknowActivity` goes by the
 * config alone. Rewards reach the bundle checks through the virtual `getAllRewards`, so a subclass
 * that names its rewards gets their bundles checked as well.
 */
#include "game/activities/activity_base.h"

#include <algorithm>

#include "game/activities/countdown.h"
#include "game/activities/entrances/activity_entrance_controller.h"
#include "game/activities/entrances/placeholder_entrances.h"
#include "game/activities/popups/activity_prompts.h"
#include "game/content/atlas_loader.h"
#include "game/content/download/download_list.h"
#include "game/content/res_manager.h"
#include "game/content/res_util.h"
#include "game/core/constants.h"
#include "game/core/event_manager.h"
#include "game/core/server_clock.h"
#include "game/data/profile_manager.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"

// May run again on the same object. A condition that the entry doesn't name leaves its field as it
// was, at first the default: islands 1 to 99999 and app version 0.
void ActivityBase::onInit(const Json& config) {
    activityId = as<int>(member(config, "activityId"));
    activityName = as<Str>(member(config, "activityName"));
    startTime = as<std::int64_t>(member(config, "startTime"));
    endTime = as<std::int64_t>(member(config, "endTime"));
    activityType = as<int>(member(config, "activityType"));
    // Without this entry the flag keeps its value instead of turning false.
    if (const Json& item = member(config, "activityItem"); !item.is_null()) grantedByItem = as<bool>(item);

    for (const Json& condition : as<List<Json>>(member(member(config, "openCondition"), "conditions"))) {
        const Str type = as<Str>(member(condition, "conditionType"));
        const Json& param = member(condition, "conditionParam");
        if (type == "appVersion") openAppVersion = as<int>(param);
        if (type == "islandRange") {
            openIsland = as<int>(element(param, 0));
            // A negative end means no upper limit: [20, 50] sets `endIsland` to 50, [20, -1] sets
            // it to 99999.
            endIsland = as<int>(element(param, 1)) < 0 ? lastIsland : as<int>(element(param, 1));
        }
    }
}

void ActivityBase::setActivityData(Shared<ActivityData> data) {
    activityData = std::move(data);
    // Only an event granted by an item takes its times from the record; for the others those of
    // the config stand. An empty record changes no times.
    if (!grantedByItem || !activityData) return;
    startTime = activityData->startTime;
    endTime = activityData->endTime;
}

// 0 counts as nothing to carry over, so it doesn't overwrite what this object already has.
void ActivityBase::takeOver(const ActivityBase& old) {
    if (old.changedValue != 0) changedValue = old.changedValue;
    if (old.collectRewardIndex != 0) collectRewardIndex = old.collectRewardIndex;
}

// When and for whom

bool ActivityBase::isOpen() const { return activityData && activityData->isOpen && getLeftTime() > 0; }

bool ActivityBase::isLoading() const {
    return reachIsland() && isMeetVersion() && (!isJoinActivity() || !isResExist());
}

bool ActivityBase::reachIsland() const {
    const int island = KProfileManager::Instance().IslandId();
    return island >= openIsland && (!activityData || island <= endIsland);
}

bool ActivityBase::isMeetVersion() const { return openAppVersion <= Constants::AppVersion; }

bool ActivityBase::checkAppVersion() const {
    if (!isMeetVersion()) UnknownActivityIntroduceController::createAndPopup(*this);
    return isMeetVersion();
}

std::int64_t ActivityBase::getLeftTime() const {
    // The 1 is no duration. It only keeps a permanent event above 0, where `isOpen` wants it; its
    // negative `endTime` would otherwise read as long over.
    return isPermanentActivity() ? 1 : endTime - ServerClock::now();
}

std::string ActivityBase::getLeftTimeInStr() const { return leftTimeText(getLeftTime()); }

// Its content

static List<Str> bundlePaths(const Items& items, ItemType type) {
    List<Str> paths;
    for (const Shared<Item>& item : items) {
        if (!item || item->itemType != type) continue;
        const std::string path = bundleOf(VersionRecord(), *item).filePath;
        // Several rewards may come from one bundle, so each path is listed once, in the order of
        // its first item. Items without a path are left out.
        if (!path.empty() && std::ranges::find(paths, Str(path)) == paths.end()) paths.push_back(path);
    }
    return paths;
}

std::string ActivityBase::getResPath() const {
    return ResUtil::ContentPath(ResManager::ActivityPath, activityName);
}

List<Str> ActivityBase::getBoxItemPaths() const { return bundlePaths(getAllRewards(), ItemType::Box); }

List<Str> ActivityBase::getItemToActivityPaths() const {
    return bundlePaths(getAllRewards(), ItemType::ItemToActivity);
}

bool ActivityBase::isResExist() const {
    const auto exists = [](const std::string& path) {
        return ResManager::Instance().IsDownloadResExist(path);
    };
    // The event's own bundle is asked for first, and the first one missing settles the answer.
    // `all_of` holds for an empty list, so without such rewards only the event's own bundle
    // counts.
    return exists(getResPath()) && std::ranges::all_of(getBoxItemPaths(), exists) &&
           std::ranges::all_of(getItemToActivityPaths(), exists);
}

std::string ActivityBase::getViewPath(std::string_view view) const {
    return ResUtil::ContentPath(ResManager::ActivityPath, activityName, "/" + std::string(view));
}

Ref<Template> ActivityBase::getFlyIconPrefab() const {
    const Ref<Template> own = ResManager::Instance().LoadActivityPrefab(activityName, "flyActivityIcon");
    // An event whose bundle has no such prefab gets the common one.
    return own ? own : Resources::load<Template>("Effect/Prefab/flyActivityIcon");
}

Ref<Sprite> ActivityBase::getSpriteByName(std::string_view name) const {
    const Ref<Atlas> atlas = AtlasLoader::Instance().getActivityAtlas(activityName);
    // Empty as long as the atlas can't be had, so callers must be ready for no sprite.
    return atlas ? atlas->sprite(name) : nullptr;
}

Ref<Sprite> ActivityBase::getEntranceSprite() const {
    // This type has a picture named after the event: `westrush` would look for
    // `westrush_entrance`. The others share the fixed name `activityIcon`, each in its own atlas.
    if (activityType == ActivityType::MULTI_TIERS_PACK) return getSpriteByName(activityName + "_entrance");
    return getSpriteByName(activityIconName);
}

// Its icon

Ref<ActivityEntranceBase> ActivityBase::createEntrance(bool fromLogin) {
    // No icon is made in this case, so callers must expect an empty Ref.
    if (activityType == ActivityType::VoyageTreasure && grantedByItem) return nullptr;
    return ActivityEntranceController::create(*this, fromLogin);
}

Ref<ActivityEntranceBase> ActivityBase::createLoadingEntrance() const {
    const auto icon = ActivityLoadingEntranceController::createActivityIcon();
    // The icon is told the id and not given this object, which a relogin replaces.
    if (icon) icon->setActivity(activityId);
    return icon;
}

Ref<ActivityEntranceBase> ActivityBase::createDefaultEntrance() const {
    const auto icon = UnknownActivityEntranceController::createActivityIcon();
    if (icon) icon->setActivity(activityId);
    return icon;
}

// Offers the value to the listeners of the event. If one takes it, clearing the value and calling
// back are up to that listener; if none does, both happen here before this returns. With 0 there
// is nothing to show and the callback runs at once.
void ActivityBase::showValueChanged(Callback callback) {
    if (changedValue != 0) {
        // Lives only for this call: a listener that finishes its animation later needs its own
        // copy of `onAnimFinish`.
        ActivityParam param;
        param.activity = this;
        param.onAnimFinish = callback;
        EventManager::Instance().TriggerEvent(EventKeys::ActivityValueChanged, param);
        if (param.isTaken) return;
        clearChangedValue();
    }
    if (callback) callback();
}

bool UnknowActivity::isOpen() const {
    // May be asked before there is a profile, and then the answer is no.
    if (!KProfileManager::InstanceExists() || !KProfileManager::Instance().Profile()) return false;
    const std::int64_t now = ServerClock::now();
    // The start belongs to the time and the end doesn't: from 1000 to 2000 it is open at 1000 and
    // closed at 2000.
    return KProfileManager::Instance().IslandId() >= openIsland && startTime <= now && now < endTime;
}

Ref<ActivityEntranceBase> UnknowActivity::createEntrance(bool) { return createDefaultEntrance(); }
