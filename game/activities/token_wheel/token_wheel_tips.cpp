/*
 * Opens two small popups of the token wheel: one placed at a given point and closable by a tap,
 * one closed by its view's event.
 */
#include "game/activities/token_wheel/token_wheel_tips.h"

#include "game/activities/token_wheel/token_wheel_holders.h"

REGISTER_COMPONENT(TokenWheelInfoPopHelper);
REGISTER_COMPONENT(TokenWheelTipPopHelper);

void TokenWheelInfoPopController::Open(Vec3 position) {
    activeTapToClose(0.5f);
    UITipsBase::Open();
    standAt(position);
}

void TokenWheelTipPopController::Open() {
    UIPopupBase::Open();
    object().getOrAdd<TokenWheelTipPopHelper>().closeEvent.listen(*this, [this] { Close(); });
}
