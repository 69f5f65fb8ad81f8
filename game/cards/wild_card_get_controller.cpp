/*
 * Shows no card: calls notBuilt, then onClosed if there is one.
 */
#include "game/cards/wild_card_get_controller.h"

#include "game/core/not_built.h"

void WildCardGetController::createAndPopup(std::function<void()> onClosed) {
    notBuilt(Feature::Cards);
    if (onClosed) onClosed();
}
