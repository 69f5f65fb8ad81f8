/*
 * Takes the player from the offer of a video to its reward in two popups. A `VideoOffer` names the
 * bonus of the next view and plays the video; once that is rewarded, an `AdRewardController`
 * opens, shows the bonus of the view just made and claims it from the server. Both read the bonus
 * from the same `AdSlot`, cut down to coins and spins. The two concrete offers differ in how they
 * word it and in the source they give to the manager.
 */
#include "game/store/ads/ad_reward_controller.h"

#include "engine/base/log.h"
#include "game/analytics/item_change_reason.h"
#include "game/core/util.h"
#include "game/net/messages/purchase.h"
#include "game/net/request.h"
#include "game/rewards/cells/reward_grid.h"
#include "game/store/notices.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_util.h"
#include "game/ui/when_closed.h"

REGISTER_COMPONENT(AdRewardController);
REGISTER_COMPONENT(MoreCoinController);
REGISTER_COMPONENT(MoreSpinController);

// Works on its own copy of the list, so the caller's stays whole.
static Items coinsAndSpins(Items bonus) {
    std::erase_if(bonus, [](const auto& item) {
        return item->itemType != ItemType::Coin && item->itemType != ItemType::Spins;
    });
    return bonus;
}

void AdRewardController::createAndPopup(AdManager::RewardAdType type, std::function<void()> closeCallback) {
    whenClosed(UIManager::Instance().Open<AdRewardController>(type), std::move(closeCallback));
}

void AdRewardController::Open(AdManager::RewardAdType type) {
    backAlpha = 200;
    ClaimPopup::Open(std::string(ItemChangeReason::AD_REWARD));
    adType = type;
    // `getBonus(true)` takes the watch count as it stands, for this popup opens after the video.
    // With no slot there is nothing to show or claim.
    if (const AdSlot* slot = AdManager::Instance().getRewardAdSlot(type))
        RewardGrid::show(*contentNode, coinsAndSpins(slot->getBonus(true)));
    else Close();
}

static Flow<Claim> claimBonus(C2SClaimAdReward ask) {
    const auto answer = co_await request<S2CClaimAdReward>(ask);
    // Only an answer that came back refused has an error code to log; a missing one goes on to
    // `Claim::of` without a line.
    if (answer && !answer.succeeded())
        logError("[AdRewardController] claim error, code is : {}", answer->errorCode);
    co_return Claim::of(answer);
}

// By then another video may have been watched.
ClaimPopup::Ask AdRewardController::claim() {
    C2SClaimAdReward ask;
    ask.islandId = AdManager::Instance().islandId;
    if (const AdSlot* slot = AdManager::Instance().getRewardAdSlot(adType)) {
        ask.adId = slot->getConfigId();
        ask.count = slot->getWatchCount();
    }
    return [ask] { return claimBonus(ask); };
}

Flow<> AdRewardController::present(Items) {
    FakeHide();
    co_return ShowMask();  // light enough to see them land
}

void VideoOffer::Open(AdManager::RewardAdType type, std::function<void()> callback) {
    UIPopupBase::Open();
    _adType = type;
    closeCallback = std::move(callback);
    // The video is still to come, so this is the bonus of the next view: after two views today,
    // that of the third.
    if (const AdSlot* slot = AdManager::Instance().getRewardAdSlot(type))
        for (const auto& item : coinsAndSpins(slot->getBonus(false))) showBonus(*item, *contentLabel);
}

void VideoOffer::onClick() {
    // Holds the type and the callback by value, because a late reward can come when the popup has
    // gone. The claim must open even then.
    const auto claim = [self = Ref(*this), type = _adType, callback = closeCallback](bool rewarded) {
        if (rewarded) AdRewardController::createAndPopup(type, callback);
        if (self) self->Close();
    };
    // A popup that is already closing starts no second video. When none is shown `claim` never
    // runs, so the popup has to be closed here.
    if (!IsClosing() && !AdManager::Instance().showRewardVideo(_adType, claim, source())) Close();
}

template <class Offer>
static Ref<Offer> openVideoOffer(AdManager::RewardAdType type, const std::function<void()>& callback) {
    const Ref<Offer> popup = UIManager::Instance().Open<Offer>(type, callback);
    // The callback goes two ways: the popup hands its copy on to the claim, and this one runs when
    // the offer itself closes.
    whenClosed(popup, callback);
    return popup;
}

// The caller formats the coins, since each offer styles them its own way. What is not spins is
// worded as coins, which holds because `coinsAndSpins` has dropped the rest.
static std::string bonusText(const Item& item, const std::string& coins) {
    return item.itemType == ItemType::Spins
               ? LocaleManager::LFormat(EnumTextKey::ad_count_spins, item.itemCount)
               : LocaleManager::LFormat(EnumTextKey::ad_count_coins, coins);
}

Ref<MoreCoinController> MoreCoinController::createAndPopup(AdManager::RewardAdType type,
                                                           std::function<void()> callback) {
    return openVideoOffer<MoreCoinController>(type, callback);
}

void MoreCoinController::showBonus(const Item& item, Text& label) {
    // The colour tag wraps the number alone, so the words around it keep the label's own colour.
    label.setText(
        bonusText(item, fmt::format("<color=#FDDF37>+{}</color>", Util::formatNumber(item.itemCount))));
}

Ref<MoreSpinController> MoreSpinController::createAndPopup(AdManager::RewardAdType type,
                                                           std::function<void()> callback) {
    return openVideoOffer<MoreSpinController>(type, callback);
}

void MoreSpinController::showBonus(const Item& item, Text& label) {
    label.setText(bonusText(item, Util::formatNumber(item.itemCount)));
    label.setColor(UIUtil::getItemColor(item.itemType));
}
