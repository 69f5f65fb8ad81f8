/*
 * Shows what binding to Facebook pays, and later hands out that reward. The offer takes its
 * amounts from the configuration and leaves the binding to FacebookManager. The reward popup
 * leaves showing and claiming to WaitingRewardPopup and adds only a log entry for the guide.
 */
#include "game/menu/popups/bind_fb_controller.h"

#include "game/analytics/log_manager.h"
#include "game/core/util.h"
#include "game/data/config_manager.h"
#include "game/social/facebook_manager.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"

REGISTER_COMPONENT(BindFBController);
REGISTER_COMPONENT(BindRewardController);

void BindFBController::createAndPopup(std::function<void()> closeCallback) {
    // Open gets a copy, as the callback is still needed here: if no popup opens, it is called at
    // once, so the caller goes on either way.
    if (!UIManager::Instance().Open<BindFBController>(closeCallback) && closeCallback) closeCallback();
}

void BindFBController::Open(std::function<void()> closeCallback) {
    if (closeCallback) onClosed.listen(nobody, std::move(closeCallback));
    UIPopupBase::Open();
    for (const auto& item :
         as<Items>(member(ConfigManager::Instance().getConfigByName("fbLoginReward"), "items"))) {
        // Spins and coins each have a label of their own; empty entries and other item types are
        // passed over.
        if (item && item->itemType == ItemType::Spins)
            spinLabel->setText(
                LocaleManager::LFormat(EnumTextKey::fb_popup_desc1, Util::toThreeParts(item->itemCount)));
        if (item && item->itemType == ItemType::Coin)
            coinLabel->setText(
                LocaleManager::LFormat(EnumTextKey::fb_popup_desc2, Util::formatNumber(item->itemCount)));
    }
}

void BindFBController::bindFacebook() { FacebookManager::Instance().bindFb(); }

void BindRewardController::createAndPopup(Shared<Reward> bindReward, Callback closeCallback, bool fromGuide) {
    const auto popup =
        UIManager::Instance().Open<BindRewardController>(std::move(bindReward), closeCallback, fromGuide);
    if (!popup && closeCallback) closeCallback();
}

void BindRewardController::Open(Shared<Reward> bindReward, Callback closeCallback, bool fromGuide) {
    // Set before the base class opens, so it is in place whenever onClaimed is called.
    _fromGuide = fromGuide;
    WaitingRewardPopup::Open(std::move(bindReward), std::move(closeCallback));
}

void BindRewardController::onClaimed() {
    if (_fromGuide) LogManager::Instance().LogNewbie("reward_spins");
}
