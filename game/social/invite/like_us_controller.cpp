/*
 * Logs that the popup was shown, and on a tap opens the fan page, provided there is a Facebook
 * token.
 */
#include "game/social/invite/like_us_controller.h"

#include "game/analytics/log_manager.h"
#include "game/menu/popups/bind_fb_controller.h"
#include "game/social/facebook_manager.h"
#include "game/social/friend_rewards.h"

REGISTER_COMPONENT(LikeUsController);

void LikeUsController::Open() {
    UIPopupBase::Open();
    LogManager::Instance().logLikeShow("auto_pop");
}

void LikeUsController::like() {
    FacebookManager& facebook = FacebookManager::Instance();
    // This return skips Close(), so the popup remains while the player binds an account.
    if (facebook.getFbToken().empty()) return BindFBController::createAndPopup();
    FriendRewards::Instance().expectLike();
    LogManager::Instance().logLikeClick("auto_pop");
    facebook.openFbHomePage();
    Close();
}
