/*
 * Ties event popups to fixed moments: full reward sections at login, changed values after a raid
 * and on a new island, and the use of items that start events at login. Both kinds of popup go
 * through showEach, which asks ActivityManager for a fresh list before each one, shows the first
 * event in it and waits until its popup reports that it's done.
 */
#include "game/activities/activity_checks.h"

#include <algorithm>
#include <set>

#include "game/activities/activity_manager.h"
#include "game/data/records/activity_data.h"
#include "game/flow/popup_order.h"

namespace {

// Lets the first event of a list show something, again and again until the list is empty. One that hasn't moved
// on by that is passed over from then on: its popup is missing, or its claim was refused.
Flow<> showEach(std::vector<ActivityBase*> (ActivityManager::*list)() const,
                void (*show)(ActivityBase&, Later<bool> done)) {
    const auto standing = [](const ActivityBase& activity) {
        const Shared<ActivityData>& record = activity.getActivityData();
        return std::pair(activity.getChangedValue(), record ? record->ToJson() : Json());
    };
    // Lives for one run, so an event passed over here gets another try at the next check.
    std::set<int> passedOver;
    while (true) {
        // Fetched again in each round, because the wait below gives replies time to replace or
        // remove events, and the raw pointers of the last round may then be stale.
        auto due = (ActivityManager::Instance().*list)();
        std::erase_if(due,
                      [&](const ActivityBase* one) { return passedOver.contains(one->getActivityId()); });
        if (due.empty()) co_return;

        const ActivityRef<> event = *due.front();
        // The record is compared as well as the value, so a claim that moves just the record
        // counts as progress. A value going from 3 to 0 keeps the event eligible; 3 again with an
        // equal record puts its id in passedOver.
        const auto before = standing(*due.front());
        const Later<bool> done;
        show(*due.front(), done);
        co_await done;
        if (!event || standing(*event.get()) == before) passedOver.insert(event.id());
    }
}

void showSectionReward(ActivityBase& activity, Later<bool> done) {
    // The popup's own result is dropped: showEach judges success by whether the event's standing
    // has changed.
    activity.showRewardPopup([done](bool) { done.set(true); });
}

void showChangedValue(ActivityBase& activity, Later<bool> done) {
    activity.showValueChanged([done] { done.set(true); });
}

}  // namespace

Flow<Then> checkActivityReawrd(CheckRun&) {
    co_await showEach(&ActivityManager::getRewardActivityList, showSectionReward);
    co_return Then::GoOn;
}

Flow<Then> checkActivityValueChanged(CheckRun&) {
    co_await showChangedValues();
    co_return Then::GoOn;
}

Flow<Then> joinActivityItems(CheckRun&) {
    ActivityManager::Instance().itemJoinActivity(true);
    co_return Then::GoOn;
}

static const PopupCheck rewardsAtLogin{LoginCheck::ActivityReward, checkActivityReawrd};
static const PopupCheck itemsAtLogin{LoginCheck::JoinActivityItems, joinActivityItems};
static const PopupCheck valuesAfterRaid{AfterRaidCheck::ActivityValueChanged, checkActivityValueChanged};
static const PopupCheck valuesOnNewIsland{NewIslandCheck::ActivityValueChanged, checkActivityValueChanged};

Flow<> showChangedValues() {
    return showEach(&ActivityManager::getValueChangedActivityList, showChangedValue);
}
