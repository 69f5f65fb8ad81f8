/*
 * Lights the dot in two ways: GetNewEquip does it at once, and a timer sets it to what
 * MergeManager says. The timer has the last word, so a dot that a click put out comes back at the
 * next look if hasNewTip() still holds.
 */
#include "game/hud/counters/equip_entrance_controller.h"

#include "game/core/event_manager.h"
#include "game/hud/leaving.h"
#include "game/pets/merge/merge_main_controller.h"
#include "game/pets/merge/merge_manager.h"
#include "game/ui/guide/ui_guider.h"

REGISTER_COMPONENT(EquipEntranceController);

void EquipEntranceController::init() {
    // Returns the old value as it sets the flag, so a second call doesn't add a second listener.
    if (std::exchange(isInited, true)) return;
    EventManager::Instance().AddListener(EventKeys::GetNewEquip,
                                         {this, &EquipEntranceController::onGetNewEquip});
    refreshUI();
}

void EquipEntranceController::refreshUI() {
    refreshTime();
    // Without this, each call of refreshUI() could leave another timer running beside the new one.
    timer.cancel();
    timer = every(*this, interval, [this] { refreshTime(); });
}

void EquipEntranceController::refreshTime() { redDot->setActive(MergeManager::Instance().hasNewTip()); }

void EquipEntranceController::onClick() {
    if (!Leaving::slotAllows() || !Leaving::islandAllows()) return;
    UIGuider::Instance().Hide();
    MergeMainController::createAndPopup(Leaving::onReturning());
    redDot->setActive(false);
}
