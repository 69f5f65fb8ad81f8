/*
 * Shows the held amounts on panels created below a given parent, and can make their nodes the
 * landing places of bursts. `PanelCounter` follows the changes of one item, whichever panel it
 * sits on. The panels themselves come from `createEffectNode`, and the one for coins, spins and
 * gems can do without its coins.
 */
#include "game/hud/effects/panels/counter_panels.h"

#include "game/core/event_manager.h"
#include "game/data/profile_manager.h"
#include "game/hud/effects/effect_manager.h"

REGISTER_COMPONENT(PanelCounter);
REGISTER_COMPONENT(EffectCoinSpinGemController);
REGISTER_COMPONENT(EffectPetItemController);
REGISTER_COMPONENT(EffectCoinController);
REGISTER_COMPONENT(EffectGemController);
REGISTER_COMPONENT(EffectSpinController);

void PanelCounter::started() {
    EventManager::Instance().AddListener(EventKeys::ItemChanged, {this, &PanelCounter::OnRefreshItem});
    numText->show(KProfileManager::Instance().held(ItemType(itemType.get())));
}

void PanelCounter::OnRefreshItem(const ItemChangeEventParam& change) {
    constexpr double ANIM_DURATION = 0.6;
    // It counts to the amount now held, not by the amount of the change, so several changes in a
    // row end at the right number.
    if (change.ItemType == ItemType(itemType.get()))
        numText->countTo(KProfileManager::Instance().held(change.ItemType), ANIM_DURATION);
}

EffectCoinSpinGemController* EffectCoinSpinGemController::createEffectNode(Object& parent, bool showCoin) {
    auto* panel = create<EffectCoinSpinGemController>("EffectCoinSpinGemNode", parent);
    if (!panel) return nullptr;
    // Set right after creation, because `setCustomEffectNode` and `moveAnim` both go by it.
    panel->_showCoin = showCoin;
    panel->coinRoot->setActive(showCoin);
    return panel;
}

void EffectCoinSpinGemController::setCustomEffectNode() {
    EffectManager& effects = EffectManager::Instance();
    effects.gemCustomNode = gemNode.get();
    effects.spinCustomNode = spinNode.get();
    // Without its own coin counter the panel leaves the coins' node as it was, so coins land
    // wherever that already points.
    if (_showCoin) effects.coinCustomeNode = coinNode.get();
}

void EffectCoinSpinGemController::moveAnim(ItemType itemType) {
    // A coin flight doesn't bring in a panel that shows no coins.
    if (itemType != ItemType::Coin || _showCoin) SlidingPanel::moveAnim();
}

EffectPetItemController* EffectPetItemController::createEffectNode(Object& parent) {
    return create<EffectPetItemController>("EffectPetItemNode", parent);
}

EffectCoinController* EffectCoinController::createEffectNode(Object& parent) {
    return create<EffectCoinController>("EffectCoinNode", parent);
}

EffectGemController* EffectGemController::createEffectNode(Object& parent) {
    return create<EffectGemController>("EffectGemNode", parent);
}

EffectSpinController* EffectSpinController::createEffectNode(Object& parent) {
    return create<EffectSpinController>("EffectSpinNode", parent);
}
