/*
 * Keeps the board of the target shooting event: the rewards from the config, and the target at
 * which each was won. onInit() fills the rewards, the server's activityData tells which are used,
 * and the select map, cached in memory and kept in local storage, ties them to targets. Changes to
 * the map go to both copies together.
 */
#include "game/activities/target_shooting/target_shooting_activity.h"

#include <algorithm>

#include "game/activities/activity_screens.h"
#include "game/activities/target_shooting/target_shooting_main_controller.h"
#include "game/data/local_storage.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"

static const ActivityClass<TargetShootingActivity> targetShootingClass{ActivityType::TARGET_SHOOTING};

void TargetShootingActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    targetItems.clear();
    // An empty place becomes a null entry instead of being skipped, since rewards are named by
    // index: places {A}, {}, {B} must leave B at index 2. Of a longer place just the first item is
    // kept.
    for (const Items& place : as<List<Items>>(member(config, "rewards")))
        targetItems.push_back(place.empty() ? nullptr : place.front());
    bigRewardList = as<List<int32_t>>(member(config, "bigRewardIndexArray"));
}

void TargetShootingActivity::onEntranceClicked() {
    if (checkAppVersion()) openActivityScreen<TargetShootingMainController>(getViewPath("MainUI"), *this);
}

Ref<Sprite> TargetShootingActivity::getRewardIcon(ItemType type, bool isBig, int) const {
    if (type != ItemType::Token2 || !isOpen()) return nullptr;
    return getSpriteByName(activityName + (isBig ? "_icon_big" : "_icon"));
}

// The rewards

Shared<Item> TargetShootingActivity::getTargetItemByIndex(int rewardIndex) const {
    return rewardIndex >= 0 && rewardIndex < std::ssize(targetItems) ? targetItems[rewardIndex] : nullptr;
}

bool TargetShootingActivity::isBigReward(int rewardIndex) const {
    return std::ranges::count(bigRewardList, rewardIndex) > 0;
}

// Without activityData all nine count as unused. With 0 and 4 used, the result is 1, 2, 3, 5, 6,
// 7, 8.
std::vector<int> TargetShootingActivity::getUnUsedIndexArray() const {
    std::vector<int> left;
    for (int index = 0; index < targetCount; ++index)
        if (!activityData || std::ranges::count(activityData->usedIndexArray, index) == 0)
            left.push_back(index);
    return left;
}

Items TargetShootingActivity::getPendingReward() const {
    return activityData ? activityData->pendingRewards : nullptr;
}

// The fallen targets

const RememberedBoard::Places& TargetShootingActivity::getSelectMap() {
    if (!selectIndexMap) selectIndexMap = RememberedBoard::read(storageKey(), targetCount);
    const List<int32_t> used = activityData ? activityData->usedIndexArray : nullptr;
    // Only the counts are compared. If one place is remembered but 2 and 7 are used, the map is
    // rebuilt with each reward at the target of its own number: 2 at 2 and 7 at 7.
    if (selectIndexMap->size() == used.size()) return *selectIndexMap;

    selectIndexMap.emplace();
    for (const int index : used)
        if (index >= 0 && index < targetCount) (*selectIndexMap)[index] = index;
    RememberedBoard::write(storageKey(), *selectIndexMap);
    return *selectIndexMap;
}

void TargetShootingActivity::setSelectIndex(int clientIndex, int rewardIndex) {
    if (!selectIndexMap) selectIndexMap = RememberedBoard::read(storageKey(), targetCount);
    (*selectIndexMap)[clientIndex] = rewardIndex;
    RememberedBoard::write(storageKey(), *selectIndexMap);
}

// Both copies must go: with the stored one left, the next getSelectMap() would read the old places
// back.
void TargetShootingActivity::clearSelectMap() {
    selectIndexMap.reset();
    LocalStorage::DeleteKey(storageKey());
}

std::string TargetShootingActivity::storageKey() const { return std::to_string(activityId) + "_selectMap"; }
