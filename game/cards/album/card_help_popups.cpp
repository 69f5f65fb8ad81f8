/*
 * Opens and runs the small popups that explain cards, invite to the group and introduce the trade
 * of cards for boxes. They are opened through the UI manager, and their buttons are bound in the
 * header to the methods here.
 */
#include "game/cards/album/card_help_popups.h"

#include "engine/base/settings.h"
#include "game/cards/card_pack_popup_controller.h"
#include "game/ui/guide/guide_util.h"
#include "game/ui/ui_manager.h"
#include "game/ui/when_closed.h"
#include "services/phone.h"

REGISTER_COMPONENT(CardInfoPopupController);
REGISTER_COMPONENT(CardTipsController);
REGISTER_COMPONENT(CardGroupController);
REGISTER_COMPONENT(CardForChestIntroduceController);

void CardInfoPopupController::Open() {
    UIPopupBase::Open();
    showPage(0);
}

void CardInfoPopupController::showPage(std::size_t page) {
    // The buttons are reached by the index of the pages, so there must be at least as many of
    // them. The button of the page on show is hidden.
    for (std::size_t i = 0; i < infoNodeList.size(); ++i) {
        infoNodeList[i].setActive(i == page);
        buttonList[i].setActive(i != page);
    }
}

void CardGroupController::createAndPopup() { UIManager::Instance().Open<CardGroupController>(); }

void CardGroupController::openGroupPage() { Phone::openUrl(Options::text("links.fbGroupUrl")); }

void CardForChestIntroduceController::createAndPopup(std::function<void()> callback) {
    whenClosed(UIManager::Instance().Open<CardForChestIntroduceController>(), std::move(callback));
}

void CardForChestIntroduceController::Open() {
    logicCanCloseFlag = false;
    UIPopupBase::Open();
    // Marked on opening, not on closing, so checkCardForChestUnlock won't offer the popup again
    // even if the game ends while it is open.
    GuideUtil::SetGuideFinished(GuideStep::CardForChestUnlock);
}

void CardForChestIntroduceController::openAlbum() {
    // A second tap during the closing would otherwise open the album twice.
    if (IsClosing()) return;
    CardPackPopupController::createAndPopup();
    Close();
}
