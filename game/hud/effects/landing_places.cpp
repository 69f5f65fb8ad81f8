/*
 * Looks up where rewards land on the top bar, the slot and the pet button, anew at each call, as
 * these come and go. Callers have to expect null or an empty position. `of` then turns a node into
 * a point on the effect layer.
 */
#include "game/hud/effects/landing_places.h"

#include <glm/common.hpp>

#include "game/app/game_manager.h"
#include "game/core/device_helper.h"
#include "game/hud/effects/effect_manager.h"
#include "game/hud/top_ui_controller.h"
#include "game/pets/pet_entrance_button.h"
#include "game/slot/slot_manager.h"
#include "game/slot/spin_layer.h"

Object* LandingPlaces::coins() {
    const TopUIController* bar = TopUIController::Current();
    return bar ? bar->currencyController->CoinImageHolder.get() : nullptr;
}

Object* LandingPlaces::stars() {
    const TopUIController* bar = TopUIController::Current();
    return bar ? bar->starCtrl->starFlyToHolder.get() : nullptr;
}

Object* LandingPlaces::spins() {
    // Over the island the slot is out of sight: the button that leads there catches them.
    const TopUIController* bar = TopUIController::Current();
    Object* wayToSlot = bar ? bar->object().findBelow("buttonGoSlots") : nullptr;
    // A button that exists but isn't shown doesn't count, and the search goes on to the slot.
    if (wayToSlot && wayToSlot->isShown()) return wayToSlot;
    const Ref<SlotManager> slot = GameManager::Instance().slotManager;
    return slot ? slot->spinController->coinAnimCenter.get() : nullptr;
}

Object* LandingPlaces::pet() { return PetEntranceButton::Current(); }

std::optional<Vec3> LandingPlaces::entrance(int activityId) {
    const TopUIController* bar = TopUIController::Current();
    if (!bar) return {};
    return bar->getActivityEntrancePos(activityId);
}

Vec3 LandingPlaces::of(const Object& counter) {
    const Vec2 corner = DeviceHelper::Instance().getUIScreenSize() / 200.0f;
    // On a screen of 640 by 1136 the corner is (3.2, 5.68), so a counter at (5, 1) gives (3.2, 1).
    return {glm::clamp(Vec2(EffectManager::placeOf(counter)), -corner, corner), 0};
}
