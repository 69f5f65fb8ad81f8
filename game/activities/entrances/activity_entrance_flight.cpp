/*
 * Shows what an event has collected as a trail of icons flying from the slot to its entrance. One
 * icon takes each notice of a changed value, runs showActivityAnim, then clears the value and
 * calls the sender back. flyIcons works out the two ends, and flyActivityIcons does the flight
 * under a touch lock.
 */
#include <fmt/format.h>

#include "game/activities/entrances/activity_entrance_controller.h"
#include "game/app/game_manager.h"
#include "game/core/device_helper.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/hud/effects/effect_manager.h"
#include "game/hud/effects/flights.h"
#include "game/slot/slot_manager.h"

void ActivityEntranceController::listenToChangedValue() {
    EventManager::Instance().AddListener(EventKeys::ActivityValueChanged,
                                         {this, &ActivityEntranceController::onActivityValueChanged});
}

void ActivityEntranceController::onActivityValueChanged(const ActivityParam& param) {
    // The first icon of the right event sets isTaken and later ones back off. The event is
    // compared first, so that an icon of another event doesn't mark the notice as taken.
    if (param.activity != activity() || std::exchange(param.isTaken, true)) return;
    showing = run(*this, showChangedValue(param.onAnimFinish));
}

Flow<> ActivityEntranceController::showChangedValue(std::function<void()> onAnimFinish) {
    co_await showActivityAnim();
    // Looked up again, as the event may have gone during the animation. The callback runs in
    // either case.
    if (ActivityBase* event = activity()) event->clearChangedValue();
    if (onAnimFinish) onAnimFinish();
}

Flow<> ActivityEntranceController::showActivityAnim() { return flyIcons(activity()->getChangedValue()); }

// The middle of the screen stands in for a slot that is out of sight.
static Vec3 middleOfSlot() {
    const Ref<SlotManager>& slot = GameManager::Instance().slotManager;
    if (!slot || !slot->spinController) return Vec3(0);
    const Vec3 place = EffectManager::placeOf(*slot->spinController->coinAnimCenter);
    // Only the height is tested: a screen height of 1920 allows less than 9.6 to either side of
    // the centre.
    return std::abs(place.y) < DeviceHelper::Instance().getUIScreenSize().y / 200 ? place : Vec3(0);
}

Flow<> ActivityEntranceController::flyIcons(int changed, Ref<Sprite> picture) {
    if (!activity()) co_return;
    const Vec3 end = object().toWorld(Vec3(object().rect().centre(), 0));
    co_await flyActivityIcons(activity()->getFlyIconPrefab(), changed, middleOfSlot(), end, picture);
}

Flow<> flyActivityIcons(Ref<Template> flyIcon, int changed, Vec3 start, Vec3 end, Ref<Sprite> picture) {
    const auto dress = [changed, picture](Object& icon, bool leads) {
        Object* face = icon.find("icon");
        if (auto* view = face && picture ? face->get<SpriteView>() : nullptr) view->setSprite(picture);
        Object* label = icon.findBelow("numLabel");
        if (auto* text = label ? label->get<Text>() : nullptr)
            text->setText(leads ? fmt::format("+{}", changed) : "");
    };
    const Hold lock = UIManager::Instance().LockTouches();
    co_await EffectManager::Instance()._tokenFlyAnim(changed, flyIcon, start,
                                                     Flights::bendUpright(start, end), dress);
}
