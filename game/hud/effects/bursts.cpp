// Currencies and some tokens fly as a burst of particles.
#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/base/log.h"
#include "game/activities/activity_manager.h"
#include "game/content/res_manager.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/data/records/activity_type.h"
#include "game/hud/effects/effect_manager.h"
#include "game/hud/effects/fly_controllers.h"
#include "game/hud/effects/landing_places.h"

namespace {

// A row ties an item to its prefab, to the node that a screen may set for it, and to a lookup for
// when that node is empty.
struct CurrencyBurst {
    ItemType type;
    std::string_view prefab;
    Ref<Object> EffectManager::*target;
    Object* (*withoutTarget)();
};
constexpr CurrencyBurst currencyBursts[] = {
    {ItemType::Coin, "jinbi", &EffectManager::coinCustomeNode, LandingPlaces::coins},
    {ItemType::Spins, "tilipingfeixiang", &EffectManager::spinCustomNode, LandingPlaces::spins},
    {ItemType::Gem, "fly_gems", &EffectManager::gemCustomNode, LandingPlaces::coins},
    {ItemType::PetExp, "fly_pet_exp", &EffectManager::petExpCustomNode, LandingPlaces::pet},
    {ItemType::PetFoodComm, "fly_pet_food", &EffectManager::petFoodCustomNode, LandingPlaces::pet},
};

// Without a prefab nothing flies; without a holder the controller turns to its usual counter.
struct Burst {
    Ref<Template> prefab;
    Ref<Object> holder;
};

// Announced first: a screen that is the target slides its counters in.
Burst announceBurst(const CurrencyBurst& currency, const EffectManager& effects, Ref<Object> holder) {
    // The caller's holder wins, then the screen's node, then the general place. The choice is made
    // before the event below, so a node that a listener sets serves later bursts, not this one.
    if (!holder) holder = effects.*currency.target;
    if (!holder) holder = currency.withoutTarget();
    ItemFlyEventParam flight;
    flight.itemType = currency.type;
    EventManager::Instance().TriggerEvent(EventKeys::RewardFlyEvent, flight);
    return {ResManager::Instance().loadShareAnimPrefab("fly_effect", currency.prefab), holder};
}

Burst eventBurst(int activityType, const EffectManager& effects) {
    const ActivityBase* event = ActivityManager::Instance().getActivityByType(activityType);
    // Without the event the burst stays empty, and `flyBurst` logs the item and ends.
    if (!event) return {};
    return {ResManager::Instance().LoadActivityPrefab(event->getActivityName(), "icon_fly"),
            effects.tokenCustomNode};
}

Burst burstOf(ItemType type, const EffectManager& effects, Object* holder) {
    if (type == ItemType::Treasure_Token) return eventBurst(ActivityType::Treasure_Hunt, effects);
    if (type == ItemType::TrailWheelToken) return eventBurst(ActivityType::WEST_RUSH, effects);
    // Types outside the table get an empty burst, and no event is triggered for them.
    const auto* currency = std::ranges::find(currencyBursts, type, &CurrencyBurst::type);
    return currency == std::end(currencyBursts) ? Burst() : announceBurst(*currency, effects, holder);
}

Flow<> flyBurst(EffectManager& effects, Shared<Item> item, Object* holder, Vec3 position) {
    if (!item) co_return;
    const Burst burst = burstOf(item->itemType, effects, holder);
    if (!burst.prefab) co_return logError("Unsupported item type for flying: {}", item->DisplayText(1));

    Object& view = burst.prefab->instantiate(&effects.object());
    auto* controller = view.get<EffectFlyController>();
    if (!controller) co_return view.destroy();
    // A zero position stands for none given, and the view stays where the template puts it. The
    // test is on the squared length: 0.001 to the side gives 1e-6 and counts as a place.
    if (glm::dot(position, position) >= 1e-10f) view.setWorldPosition(position);
    // Has to precede `Show`, which aims the stream only once.
    controller->setHolder(burst.holder.get());
    co_await controller->Show();
}

}  // namespace

Finish EffectManager::DoPlayFlyEffect(const Shared<Item>& item, Object* customTransform, Vec3 position) {
    return play(flyBurst(*this, item, customTransform, position));
}
