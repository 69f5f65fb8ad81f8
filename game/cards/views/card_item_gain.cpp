/*
 * Shows a gained card first from its back and then turned over. ShowBack hides face, stars and
 * name; TurnToFront narrows the card to nothing, lets showFront swap the sides and widens it
 * again, and a new card then sends off its stars. The scale has to be set before the turn, which
 * goes back to targetScale.
 */
#include "game/cards/views/card_item_gain.h"

#include "game/cards/opening/card_get_popup_controller.h"
#include "game/content/res_manager.h"
#include "game/core/event_manager.h"
#include "game/core/event_params.h"
#include "game/data/tables/card_tables.h"
#include "game/rewards/cells/place_view.h"

REGISTER_COMPONENT(CardItemGain);

CardItemGain& CardItemGain::createCardItemGain(Object& parent, int cardId) {
    auto& card = placeView<CardItemGain>(ResManager::Instance().CardGainPrefab(), parent);
    card.Init(cardId);
    return card;
}

void CardItemGain::Init(int cardId) {
    CardItemBig::Init(cardId);
    // The Init above shows the count for more than one copy.
    extraQuantityObj->setActive(false);
    newObj->setActive(false);
}

void CardItemGain::setScale(float scale) {
    targetScale = scale;
    contentNode->setScale(scale);
}

void CardItemGain::ShowBack() {
    starsObj->setActive(false);
    nameNode->setActive(false);
    turnUp(false);
}

void CardItemGain::TurnToFront() {
    Sequence(*this)
        .append(scaleTo(*contentNode, {0, targetScale, targetScale}, 0.15))
        .call([this] { showFront(); })
        .append(scaleTo(*contentNode, targetScale, 0.15))
        .call([this] { FlyStars(); });
}

void CardItemGain::showFront() {
    turnUp(true);
    // Without data, or for an expired card, stars, name and mark stay as ShowBack left them.
    if (!data || data->expired) return;
    newObj->setActive(IsNew());
    starsObj->setActive(true);
    nameNode->setActive(true);
}

void CardItemGain::FlyStars() {
    if (IsNew()) run(*this, sendStars());
}

// From an opened chest they rise to the top of the screen; anywhere else they float away.
Flow<> CardItemGain::sendStars() {
    for (const auto& star : stars) {
        // Stars above the card's level are hidden and send nothing.
        if (!star->object().isShown()) continue;
        // A copy flies, so the card keeps its own star.
        Object& flying = star->light->object().copy(&star->object());
        if (auto* opening = object().inParents<CardGetPopupController>()) {
            flying.setParent(&*opening->starFlyToHolder, Keep::World);
            moveYTo(flying, 0, 0.7).ease(Ease::InQuad);
            flying.destroyAfter(0.7);
        } else {
            flying.setParent(&*flyStarNode, Keep::World);
            worldMoveYTo(flying, flying.worldPosition().y + 6, 1.5).ease(Ease::InQuad);
            flying.destroyAfter(1.5);
        }
        co_await seconds(0.1);
    }
}

void CardItemGain::announceNewStars() {
    ItemChangeEventParam change;
    // Only the type is set here, no amount.
    change.ItemType = ItemType::Star;
    EventManager::Instance().TriggerEvent(EventKeys::ItemChanged, change);
}
