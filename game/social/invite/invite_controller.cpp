/*
 * Runs one invitation at a time, either through Facebook's dialog or as a link handed to
 * Phone::share. Both ways enter through start(), which keeps the running one in _invite, and both
 * wait for shareRequest() before anything else. The Facebook way ends by closing the popup; the
 * link way leaves it open.
 */
#include "game/social/invite/invite_controller.h"

#include "engine/base/log.h"
#include "engine/base/settings.h"
#include "game/analytics/log_manager.h"
#include "game/core/constants.h"
#include "game/menu/popups/bind_fb_controller.h"
#include "game/social/facebook_manager.h"
#include "game/social/people.h"
#include "game/social/share.h"
#include "game/social/social_reward_manager.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"
#include "services/phone.h"

REGISTER_COMPONENT(InviteController);
REGISTER_COMPONENT(InviteInfoController);

Ref<InviteController> InviteController::createAndPopup(std::string enterType) {
    return UIManager::Instance().Open<InviteController>(std::move(enterType));
}

void InviteController::Open(std::string enterType) {
    UIPopupBase::Open();
    _enterType = std::move(enterType);
    LogManager::Instance().logInviteShow(_enterType);
    showInviteReward(*countLabelFb);
    showInviteReward(*countLabel);
    // Without a known reward the label keeps the text it had.
    if (const auto spins = inviteRewardSpins()) spinLabel->setText(std::to_string(*spins));
}

void InviteController::start(Flow<> invite) {
    // A tap during a running invitation is ignored, so the two ways can't overlap.
    if (!_invite.isRunning()) _invite = run(*this, std::move(invite));
}

Flow<> InviteController::inviteByFacebook() {
    co_await shareRequest();
    FacebookManager& facebook = FacebookManager::Instance();
    if (facebook.isFBLogin()) {
        LogManager::Instance().logInviteConfirm(_enterType);
        const auto [result, fbIds] = co_await facebook.inviteFriendsByDialog(
            LocaleManager::L("invite_request_text"), std::string(Constants::displayName));
        LogManager::Instance().logInviteEnd(_enterType, result, fbIds);
    } else {
        BindFBController::createAndPopup();
    }
    // Reached on both branches: once the dialog has answered, whatever its result, or right after
    // the bind popup has opened.
    Close();
}

Flow<> InviteController::inviteByLink() {
    co_await shareRequest();
    const auto friends = FacebookManager::Instance().getFriendCount();
    LogManager::Instance().logNativeShare(_enterType, friends.native, friends.facebook);
    std::string link = co_await SocialRewardManager::Instance().GetInviteLink(true);
    // No link ends the attempt quietly. The share is logged by then, and the popup stays open for
    // another try.
    if (link.empty()) co_return;
    logInfo("OnGetInviteLink(): url={}", link);

    // The landing page also serves who hasn't got the game yet.
    if (const std::string site = SocialRewardManager::linksSite() + "/"; link.starts_with(site))
        link.erase(0, site.size());
    // A link made of the site and "abc" ends as the invite address with "?fc=abc"; one that starts
    // otherwise follows "?fc=" whole.
    link = Options::text("links.inviteUrl") + "?fc=" + link;
    logInfo("mobile invite url = {}", link);
    Phone::share(LocaleManager::FillIn(LocaleManager::L("invite_link_text"),
                                       {std::string(Constants::displayName), link}));
}

void InviteController::showInfo() {
    UIManager::Instance().Open<InviteInfoController>(infoNode->worldPosition());
}

void InviteInfoController::Open(Vec3 pos) {
    activeTapToClose(0.5f);
    UITipsBase::Open();
    standAt(pos + Vec3(0, 0.2f, 0));
}
