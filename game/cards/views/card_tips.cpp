/*
 * Opens two kinds of tip beside a point in the world, one with a line of text and one with a card.
 * The static calls go through UIManager, whose Open is given the arguments that the matching Open
 * method takes; there the tip is placed with OpenBeside and filled.
 */
#include "game/cards/views/card_tips.h"

#include "engine/world/timer.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(CardMoveTipsController);
REGISTER_COMPONENT(CardRewardTipController);

void CardMoveTipsController::createAndPopup(std::string content, Vec3 worldPos, Direction direction) {
    UIManager& ui = UIManager::Instance();
    // A text that comes while the tip is up is dropped, not queued: the open one keeps its content
    // and place.
    if (!ui.ExistsUI<CardMoveTipsController>())
        ui.Open<CardMoveTipsController>(std::move(content), worldPos, direction);
}

void CardMoveTipsController::Open(std::string content, Vec3 worldPos, Direction direction) {
    contentLabel->setText(std::move(content));
    OpenBeside(worldPos, 0.15f, {420, 130}, direction == Below);
}

void CardRewardTipController::createAndPopup(int cardId, Vec3 worldPos, float heightOffset,
                                             Ref<Sprite> iconSprite, int reachNum, float closeTime) {
    UIManager::Instance().Open<CardRewardTipController>(cardId, worldPos, heightOffset, iconSprite, reachNum,
                                                        closeTime);
}

void CardRewardTipController::Open(int cardId, Vec3 worldPos, float heightOffset, Ref<Sprite> iconSprite,
                                   int reachNum, float closeTime) {
    OpenBeside(worldPos, heightOffset, {240, 320});
    cardItem->Init(cardId);
    // Just one of the two nodes shows: with an icon the count to reach, without one the final
    // prize.
    finalNode->setActive(!iconSprite);
    normalNode->setActive(static_cast<bool>(iconSprite));
    reachLabel->setText(std::to_string(reachNum));
    iconImage->setSprite(iconSprite);
    after(*this, closeTime, [this] { Close(); });
}
