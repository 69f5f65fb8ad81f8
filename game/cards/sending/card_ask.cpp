/*
 * Asks for a card by a shared link and logs the request, and its success if reported; a guest gets
 * the sign-in popup instead, and the asking popup stays open.
 */
#include "game/cards/sending/card_ask.h"

#include "game/analytics/log_manager.h"
#include "game/core/time_util.h"
#include "game/menu/popups/bind_fb_controller.h"
#include "game/social/facebook_manager.h"

Flow<> askForCard(UIBase& popup, int cardId) {
    if (!FacebookManager::Instance().isFBLogin()) co_return BindFBController::createAndPopup();
    LogManager::Instance().logCardAsk(TimeUtil::getTimeStamp(), cardId);
    const Later<std::string> reported;
    FacebookManager::Instance().shareCardLink(
        cardId, [reported](const std::string& result) { reported.set(result); });
    if (co_await reported == "success") LogManager::Instance().logCardAskSuccess(TimeUtil::getTimeStamp());
    // Reached whatever the result was, so a failed share closes the popup too.
    popup.Close();
}
