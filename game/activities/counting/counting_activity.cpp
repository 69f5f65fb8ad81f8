/*
 * Reads the collecting rules of an event from its config and turns each new record into the gain
 * since the one before. takeCount keeps the record in activityData and leaves the gain in
 * changedValue. The reward helpers work on the sections that readCountingRules has parsed, so they
 * find none before it has run.
 */
#include "game/activities/counting/counting_activity.h"

#include <algorithm>
#include <utility>

#include "game/analytics/log_manager.h"
#include "game/data/records/activity_data.h"
#include "game/data/records/collect_item.h"
#include "game/data/records/collect_payout.h"

bool CountingActivity::useActivityReel() const { return _collectSymbolId == CollectPayout::eventSymbol; }

void CountingActivity::readCountingRules(const Json& config) {
    _collectSymbolId = as<int>(member(config, "collectSymbolId"));
    _collectPayout = member(config, "collectPayout");
    _collectItems = CollectItem::ParseList(member(member(config, "collectReward"), "rewardsData"));
}

// In another section the whole count is new.
void CountingActivity::takeCount(Shared<ActivityData> data) {
    if (!data) return;
    const Shared<ActivityData> old = std::exchange(activityData, data);
    // The first record has nothing to be compared with, so it is kept but neither changes
    // changedValue nor gets logged.
    if (!old) return;
    const bool sameSection = data->collectRewardIndex == old->collectRewardIndex;
    // Going from 30 to 45 within a section is a gain of 15; going from 30 to 5 in another section
    // is a gain of 5. Negative counts are taken as 0.
    changedValue = std::max(data->collectCount, 0) - (sameSection ? std::max(old->collectCount, 0) : 0);
    LogManager::Instance().logActivityChange(data->collectCount, data->collectRewardIndex, activityName,
                                             activityId, data->collectMax, old->collectCount,
                                             old->collectRewardIndex);
}

Shared<CollectItem> CountingActivity::sectionAt(int index) const {
    return index >= 0 && index < std::ssize(_collectItems) ? _collectItems[index] : nullptr;
}

Items CountingActivity::getAllRewards() const {
    Items all;
    for (const Shared<CollectItem>& section : _collectItems)
        all.insert(all.end(), section->items.begin(), section->items.end());
    return all;
}
