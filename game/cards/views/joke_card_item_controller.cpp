/*
 * Writes the given count into the localized text for a wild card's chance.
 */
#include "game/cards/views/joke_card_item_controller.h"

#include "game/ui/locale/locale_manager.h"

REGISTER_COMPONENT(JokeCardItemController);

void JokeCardItemController::setInCount(int count) {
    percentLabel->setText(LocaleManager::LFormat(EnumTextKey::reward_wildcard_chance, count));
}
