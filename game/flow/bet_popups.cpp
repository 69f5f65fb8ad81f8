/*
 * Opens two small popups about the bet through the UIManager and writes their texts as they open.
 * Each goes away with its "onClose" action, and the first one then also tells its caller.
 */
#include "game/flow/bet_popups.h"

#include "game/data/profile_manager.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(BetChangeController);
REGISTER_COMPONENT(SuperBetShowController);

void BetChangeController::createAndPopup(int bet, std::function<void()> closeCallback) {
    // A popup that doesn't open can't call back later, so this happens here at once; a caller that
    // waits for it goes on either way.
    if (!UIManager::Instance().Open<BetChangeController>(bet, closeCallback) && closeCallback)
        closeCallback();
}

void BetChangeController::Open(int bet, std::function<void()> callback) {
    UIPanelBase::Open();
    closeCallback = std::move(callback);
    betLabel->setText(LocaleManager::LFormat(EnumTextKey::common_all_wins, bet));
}

void BetChangeController::onClose() {
    if (closeCallback) closeCallback();
    Close();
}

void SuperBetShowController::createAndPopup(Vec3 markerPosition) {
    UIManager::Instance().Open<SuperBetShowController>(markerPosition);
}

void SuperBetShowController::Open(Vec3 markerPosition) {
    UIPanelBase::Open();
    object().setWorldPosition(markerPosition + Vec3(0, 0.15f, 0));
    contentLabel->setText(
        LocaleManager::LFormat(EnumTextKey::betmulti_max, KProfileManager::Instance().getMaxBet()));
}
