/*
 * Keeps two positions in a list of sections: the server's, taken from the last record, and the
 * client's, collectRewardIndex, which may run ahead. The record's count is measured from the
 * server's section, so the sums here subtract the sections in between. What lies between the two
 * positions is what the reward popup lists and the log reports. A boom schedule in the same record
 * adds second rewards, keyed by section index.
 */
#include "game/activities/collect/collect_activity.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/activities/collect/collect_introduction.h"
#include "game/activities/collect/collect_reward_popups.h"
#include "game/activities/popups/activity_tips.h"
#include "game/analytics/error_log_type.h"
#include "game/analytics/log_manager.h"
#include "game/core/saturate.h"
#include "game/core/server_clock.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/activity_type.h"
#include "game/data/records/collect_item.h"

static const ActivityClass<CollectActivity> collectClass{ActivityType::COMMON_SYMBOL_COLLECT,
                                                         ActivityType::NEW_SYMBOL_COLLECT};

void CollectActivity::onInit(const Json& config) {
    ActivityBase::onInit(config);
    readCountingRules(config);
}

void CollectActivity::setActivityData(Shared<ActivityData> data) {
    ActivityBase::setActivityData(std::move(data));
    // A record set this way drops any lead, while updateActivityData keeps what the count still
    // covers.
    collectRewardIndex = serverIndex();
}

void CollectActivity::updateActivityData(Shared<ActivityData> data) {
    takeCount(std::move(data));
    // With the server at 1 and firstUncovered at 2, a client at 4 comes back to 2 and one at 0
    // moves up to 1. firstUncovered starts from serverIndex and only rises, so the bounds are in
    // the order that std::clamp needs.
    collectRewardIndex = std::clamp(collectRewardIndex, serverIndex(), firstUncovered());
}

void CollectActivity::onEntranceClicked() {
    if (checkAppVersion())
        CollectActivityIntroduceController::createAndPopup(getViewPath("CollectIntroductionPopup"), *this);
}

// Its sections

int CollectActivity::serverIndex() const {
    const int count = static_cast<int>(_collectItems.size());
    // The result may equal the number of sections, which is past the last one, so check it before
    // indexing.
    return activityData ? std::clamp(activityData->collectRewardIndex, 0, count) : 0;
}

int CollectActivity::firstUncovered() const {
    int index = serverIndex();
    while (index < std::ssize(_collectItems) && getCollectLeftCount(index) >= getCollectMax(index)) ++index;
    return index;
}

Shared<CollectItem> CollectActivity::getCurrentSectionItem() const { return sectionAt(collectRewardIndex); }

int CollectActivity::getCollectMax(int index) const {
    if (index < 0) index = collectRewardIndex;
    return index < std::ssize(_collectItems) ? _collectItems[index]->collectCount : 0;
}

// With sections of 10, 20 and 30, the server at 1 and a count of 45, section 1 has 45 and section
// 2 has 45 - 20 = 25. That fills section 1 but not section 2, so firstUncovered gives 2.
int CollectActivity::getCollectLeftCount(int index) const {
    if (index < 0) index = collectRewardIndex;
    int left = activityData ? activityData->collectCount : 0;
    for (int before = serverIndex(); before < index; ++before)
        left = saturatedDifference(left, getCollectMax(before));
    return std::max(left, 0);
}

void CollectActivity::addCollectIndex() {
    if (getCurrentSectionItem()) ++collectRewardIndex;
}

// What is won

// A full section can still be claimed when the event is over.
bool CollectActivity::hasSectionReward() const {
    return activityData && activityData->isOpen && activityData->collectCount >= activityData->collectMax;
}

void CollectActivity::showRewardPopup(std::function<void(bool)> callback) {
    if (activityData && activityData->collectCount < activityData->collectMax)
        LogManager::Instance().logError(ErrorLogType::COLLECT_NOT_ENOUGH,
                                        fmt::format("now:{},max:{},changed:{}", activityData->collectCount,
                                                    activityData->collectMax, changedValue));
    // The callback runs even when no popup opens, with true for an error, so that a caller waiting
    // for it can go on.
    if (!hasSectionReward()) return callback ? callback(true) : void();
    // This must come before getRewardItems, which lists the sections from the server's up to this
    // index.
    collectRewardIndex = firstUncovered();
    CollectActivityRewardController::createAndPopup(activityId, getRewardItems(), std::move(callback));
}

Flow<> CollectActivity::onOver() {
    if (!hasSectionReward()) co_return;
    // Shared with the callback, so the flow resumes once the popup is gone or has failed to open.
    const Later<bool> seen;
    showRewardPopup([seen](bool) { seen.set(true); });
    co_await seen;
}

Items CollectActivity::getRewardItems() const {
    Items won;
    for (int index = serverIndex(); index < collectRewardIndex && index < std::ssize(_collectItems); ++index)
        won.insert(won.end(), {_collectItems[index]->item, bonusOf(index)});
    // A section without a bonus has put a null into the list.
    std::erase(won, nullptr);
    return won;
}

void CollectActivity::logActivityCollect() const {
    // addCollectIndex moves on without looking at the count, so the range also ends at the first
    // section that isn't full.
    for (int index = serverIndex(); index < std::min(collectRewardIndex, firstUncovered()); ++index)
        LogManager::Instance().logActivityCollect(getCollectLeftCount(index), index, activityName, activityId,
                                                  getCollectMax(index));
}

// The boom

bool CollectActivity::isRewardsBoomOpen() const {
    const auto boom = activityData ? activityData->boomSchedule : nullptr;
    // The start belongs to the boom and the end doesn't.
    return boom && boom->startTime <= ServerClock::now() && ServerClock::now() < boom->endTime;
}

std::int64_t CollectActivity::getRewardsBoomEndTime() const {
    return activityData && activityData->boomSchedule ? activityData->boomSchedule->endTime : 0;
}

Shared<Item> CollectActivity::bonusOf(int index) const {
    if (!activityData || !activityData->boomSchedule) return nullptr;
    const auto& bonuses = activityData->boomSchedule->itemDic;
    return bonuses.contains(index) ? bonuses.at(index) : nullptr;
}

Shared<Item> CollectActivity::getRewardsBoomItem() const {
    return isRewardsBoomOpen() ? bonusOf(collectRewardIndex) : nullptr;
}

void CollectActivity::autoShowRewardsBoomTip(Vec3 position, bool isLogin) {
    if (!isOpen()) return;
    const int claims = activityData->boomClaimCount;
    // The claim count is stored at login too, though no tip shows then. Later calls with the same
    // count stay quiet, and a changed one brings the tip.
    if (std::exchange(autoShowTipIndex, claims) != claims && !isLogin) showRewardsBoomTip(position, 0.8f);
}

void CollectActivity::showRewardsBoomTip(Vec3 position, float closeTime) const {
    const Shared<Item> bonus = isOpen() ? getRewardsBoomItem() : nullptr;
    if (!bonus) return;
    // A gift box is shown as its contents, any other bonus as a list of one.
    RewardsBoomTipController::createAndPopup(
        bonus->itemType == ItemType::GiftBox ? bonus->items : Items{bonus}, getRewardsBoomEndTime(), position,
        closeTime);
}
