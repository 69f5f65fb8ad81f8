// How any screen becomes the target of flying rewards.
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/hud/effects/effect_manager.h"
#include "game/hud/effects/panels/counter_panels.h"
#include "game/ui/ui_base.h"

namespace {

// `side` runs from -1 to 1 across the screen.
Object& panelPlace(Object& screen, Vec2 side) {
    // The anchor maps -1..1 onto 0..1: side {0, 1} gives (0.5, 1), the middle of the top edge, and
    // {-1, -1} gives (0, 0), the bottom left corner. Both anchors are equal, so the place is a
    // point that doesn't stretch with the screen.
    Object& place = Object::create("effectPanel", &screen);
    const Vec2 anchor = side / 2.0f + 0.5f;
    place.setLayout({.anchorMin = anchor, .anchorMax = anchor});
    return place;
}

}  // namespace

void UIBase::createCustomCoinSpinGemNode(bool showCoin) {
    // The first panel is kept, so a later call with another showCoin changes nothing.
    if (!coinPanel_)
        coinPanel_ = EffectCoinSpinGemController::createEffectNode(panelPlace(object(), {0, 1}), showCoin);
}

void UIBase::createPetItemNode() {
    if (!petPanel_) petPanel_ = EffectPetItemController::createEffectNode(panelPlace(object(), {-1, -1}));
}

void UIBase::setCustomEffectNode() {
    const EventListener listener{this, &UIBase::onRewardEffectShow};
    // Removing before adding leaves one listener however often this is called; two would start the
    // panel twice for each flight.
    EventManager::Instance().RemoveListener(EventKeys::RewardFlyEvent, listener);
    EventManager::Instance().AddListener(EventKeys::RewardFlyEvent, listener);
    if (coinPanel_) coinPanel_->setCustomEffectNode();
    if (!petPanel_) return;
    EffectManager& effects = EffectManager::Instance();
    // Food and experience share one target, the pet panel as a whole.
    effects.petFoodCustomNode = effects.petExpCustomNode = petPanel_->object();
}

void UIBase::removeCustomEffectNode() {
    if (EventManager::InstanceExists())
        EventManager::Instance().RemoveListener(EventKeys::RewardFlyEvent,
                                                {this, &UIBase::onRewardEffectShow});
    if (!EffectManager::InstanceExists()) return;  // a restart has released it
    EffectManager& effects = EffectManager::Instance();
    // Clears all five targets whoever set them, so that no flight heads for a node of a closed
    // screen. A screen that is still open has to call setCustomEffectNode again to get its targets
    // back.
    effects.petFoodCustomNode = effects.petExpCustomNode = nullptr;
    effects.gemCustomNode = effects.spinCustomNode = effects.coinCustomeNode = nullptr;
}

// Only brings the matching panel into view; the flight itself is not started here. Items that are
// neither currency nor for the pets move nothing.
void UIBase::onRewardEffectShow(const ItemFlyEventParam& flight) {
    const ItemType type = flight.itemType;
    const bool isCurrency = type == ItemType::Coin || type == ItemType::Spins || type == ItemType::Gem;
    const bool isForPets = type == ItemType::PetExp || type == ItemType::PetFoodComm;
    if (isCurrency && coinPanel_) coinPanel_->moveAnim(type);
    if (isForPets && petPanel_) petPanel_->moveAnim();
}
