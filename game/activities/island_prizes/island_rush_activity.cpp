/*
 * Keeps the islands that bear prizes and the prizes themselves in two parallel lists, and compares
 * the player's island with the last one claimed to tell whether a prize waits. Both lists are
 * filled on init and again from an updated config. On a new island the check may open the track,
 * and it holds the flow until that has closed.
 */
#include "game/activities/island_prizes/island_rush_activity.h"

#include <algorithm>

#include "game/activities/activity_screens.h"
#include "game/activities/island_prizes/island_rush_screens.h"
#include "game/content/download/download_manager.h"
#include "game/data/profile_manager.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/flow/popup_order.h"

Flow<Then> checkIslandRushReward(CheckRun&) {
    constexpr int firstIslandWithEvents = 2;
    IslandRushActivity* rush = IslandRushActivity::getIslandRushActivity();
    if (!rush) co_return Then::GoOn;
    // The lambda holds a copy that shares its result with this one. Each path below has to call
    // goOn, or the check would wait for ever; when no track opens it is called at once.
    const Later<bool> shown;
    const auto goOn = [shown](bool) { shown.set(true); };
    if (KProfileManager::Instance().IslandId() == firstIslandWithEvents) rush->firstShowPop(goOn);
    else rush->showRewardPopup(goOn);
    co_await shown;
    co_return Then::GoOn;
}

static const ActivityClass<IslandRushActivity> islandRushClass{ActivityType::ISLAND_RUSH};
static const PopupCheck rushOnNewIsland{NewIslandCheck::IslandRushReward, checkIslandRushReward};

IslandRushActivity* IslandRushActivity::getIslandRushActivity() {
    return ActivityManager::getOpen<IslandRushActivity>(ActivityType::ISLAND_RUSH);
}

Items IslandRushActivity::getIslandRushReward(std::size_t index) const {
    return index < islandRushRewardList.size() ? islandRushRewardList[index] : nullptr;
}

int IslandRushActivity::getRewardIslandId() const { return activityData ? activityData->rewardIslandId : 0; }

std::size_t IslandRushActivity::countUpTo(int islandId) const {
    // Counts the islands up to and including islandId, which needs a rising list: with 3, 5, 8 and
    // 12, island 5 gives 2 and island 4 gives 1.
    return std::ranges::upper_bound(islandIdList, islandId) - islandIdList.begin();
}

std::optional<std::size_t> IslandRushActivity::indexToClaim() const {
    const std::size_t reached = countUpTo(KProfileManager::Instance().IslandId());
    // Counts are compared, so an island between two prizes brings nothing new. With 3, 5, 8 and
    // 12, a player on 9 who has claimed 5 has reached 3 against 2, and index 2 comes back.
    if (!isOpen() || reached <= countUpTo(getRewardIslandId())) return std::nullopt;
    return reached - 1;
}

void IslandRushActivity::firstShowPop(std::function<void(bool)> callback) const {
    const auto track = openActivityScreen<IslandRushIntroduceController>(getIntroducePath(), *this);
    if (!callback) return;
    if (track) track->onClosed.listen(nobody, [callback] { callback(true); });
    else callback(true);
}

void IslandRushActivity::showRewardPopup(std::function<void(bool)> callback) {
    if (hasSectionReward()) firstShowPop(std::move(callback));
    else if (callback) callback(true);
}

void IslandRushActivity::onEntranceClicked() { introduce<IslandRushIntroduceController>(*this); }

void IslandRushActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    setIslandRushReward(config);
}

void IslandRushActivity::onJoinActivity() { DownloadManager::Instance().checkActivitySubResExist(*this); }

void IslandRushActivity::updateActivityConfig(const Json& config) {
    // A config without prizes leaves the lists as they are instead of emptying them.
    if (member(config, "islandRushReward").is_object()) setIslandRushReward(config);
}

void IslandRushActivity::setIslandRushReward(const Json& config) {
    islandIdList.clear();
    islandRushRewardList.clear();
    for (auto& [island, items] : as<Map<int32_t, Items>>(member(config, "islandRushReward"))) {
        // The screens' progressValue has entries for no more islands than this.
        if (islandIdList.size() == mostIslands) break;
        std::erase(items, nullptr);
        islandIdList.push_back(island);
        islandRushRewardList.push_back(std::move(items));
    }
}

Items IslandRushActivity::getAllRewards() const {
    // An empty result is gathered again at the next call, so asking before the config has come
    // doesn't fix it as empty.
    if (neededContent.empty())
        for (const Items& items : islandRushRewardList)
            neededContent.insert(neededContent.end(), items.begin(), items.end());
    return neededContent;
}
