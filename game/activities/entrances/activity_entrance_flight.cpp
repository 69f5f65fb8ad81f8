#include "game/activities/entrances/activity_entrance_controller.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"

void ActivityEntranceController::listenToChangedValue() {
    EventManager::Instance().AddListener(EventKeys::ActivityValueChanged,
                                         {this, &ActivityEntranceController::onActivityValueChanged});
}

void ActivityEntranceController::onActivityValueChanged(const ActivityParam& param) {
    if (param.activity == activity()) run(*this, showChangedValue(param.onAnimFinish));
}

Flow<> ActivityEntranceController::showChangedValue(std::function<void()> onAnimFinish) {
    co_await showActivityAnim();
    if (ActivityBase* event = activity()) event->clearChangedValue();
    if (onAnimFinish) onAnimFinish();
}

Flow<> ActivityEntranceController::showActivityAnim() { return flyIcons(activity()->getChangedValue()); }

Flow<> ActivityEntranceController::flyIcons(int, Ref<Sprite>) { co_return; }
