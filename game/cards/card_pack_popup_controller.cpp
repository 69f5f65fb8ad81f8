#include "game/cards/card_pack_popup_controller.h"

#include "game/core/not_built.h"

void CardPackPopupController::createAndPopup() { comingSoon(Feature::Cards); }
