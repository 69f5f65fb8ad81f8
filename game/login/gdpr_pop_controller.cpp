/*
 * Holds the caller's continuation while the consent popup is open and runs it once the player
 * agrees; opening a linked page leaves the question standing.
 */
#include "game/login/gdpr_pop_controller.h"

#include "engine/base/settings.h"
#include "game/ui/ui_manager.h"
#include "services/phone.h"

REGISTER_COMPONENT(GDPRPopController);

void GDPRPopController::createAndPopup(std::function<void()> onAgree) {
    UIManager::Instance().Open<GDPRPopController>(std::move(onAgree));
}

void GDPRPopController::Open(std::function<void()> onAgree) {
    callback = std::move(onAgree);
    logicCanCloseFlag = false;  // the game goes on only with an answer
    UIPopupBase::Open();
}

void GDPRPopController::Agree() {
    // Emptied before the call, so a second tap finds nothing to run.
    if (const auto agreed = std::exchange(callback, {})) agreed();
    Close();
}

void GDPRPopController::OpenPage(std::string_view option) { Phone::openUrl(Options::text(option)); }
