/*
 * Shows the red dot on the event's icon when the collected count has reached its maximum. The
 * check runs when the activity is set, when energy is claimed, after the entrance animation, and
 * on a refresh with no changed value waiting.
 */
#include "game/activities/save_dog/save_the_dog_entrance_controller.h"

#include "game/core/event_manager.h"
#include "game/data/records/activity_data.h"

REGISTER_COMPONENT(SaveTheDogEntranceController);

void SaveTheDogEntranceController::setActivity(int id) {
    ActivityEntranceController::setActivity(id);
    listenToChangedValue();
    EventManager::Instance().AddListener(EventKeys::SaveTheDogClaimEnergy,
                                         {this, &SaveTheDogEntranceController::onCheckRedDot});
    onCheckRedDot();
}

// A relogin may bring another count without a flight.
void SaveTheDogEntranceController::refreshTime() {
    ActivityEntranceController::refreshTime();
    // While a changed value is waiting, the dot stays as it is; showActivityAnim repeats the check
    // once the base animation is over.
    if (!activity() || activity()->getChangedValue() == 0) onCheckRedDot();
}

void SaveTheDogEntranceController::onClick() {
    if (activity() && canOpenActivity()) activity()->onEntranceClicked();
}

Flow<> SaveTheDogEntranceController::showActivityAnim() {
    co_await ActivityEntranceController::showActivityAnim();
    onCheckRedDot();
}

void SaveTheDogEntranceController::onCheckRedDot() {
    const Shared<ActivityData> record = activity() ? activity()->getActivityData() : nullptr;
    // The maximum has to be above 0, or an empty record with 0 of 0 would count as full.
    refreshRedDot(record && record->collectMax > 0 && record->collectCount >= record->collectMax);
}
