#include "game/store/ads/ad_reward_controller.h"

#include "engine/base/log.h"
#include "game/analytics/item_change_reason.h"
#include "game/core/util.h"
#include "game/hud/effects/effect_manager.h"
#include "game/net/messages/purchase.h"
#include "game/net/request.h"
#include "game/store/notices.h"
#include "game/store/store_reward_controller.h"
#include "game/ui/locale/locale_manager.h"
#include "game/ui/ui_manager.h"
#include "game/ui/ui_util.h"

REGISTER_COMPONENT(AdRewardController);
REGISTER_COMPONENT(MoreCoinController);
REGISTER_COMPONENT(MoreSpinController);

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
    logicCanCloseFlag = false;
    backAlpha = 200;
    UIPopupBase::Open();
    adType = type;
    if (const AdSlot* slot = AdManager::Instance().getRewardAdSlot(type))
        popUpItems(*contentNode, coinsAndSpins(slot->getBonus(true)));
    else Close();
}

void AdRewardController::onClickCollect() {
    AdManager& ads = AdManager::Instance();
    const AdSlot* slot = ads.getRewardAdSlot(adType);
    if (!slot) {
        showErrorCode(NetErrorCode::ClientErrorCode::AD_NOT_FOUND);
        return Close();
    }
    if (!std::exchange(onceFlag, true)) run(ads, claim(this, slot->getConfigId(), slot->getWatchCount()));
}

Flow<> AdRewardController::claim(Ref<AdRewardController> popup, int slotId, int count) {
    C2SClaimAdReward ask;
    ask.islandId = AdManager::Instance().islandId;
    ask.adId = slotId;
    ask.count = count;
    const auto answer = co_await request<S2CClaimAdReward>(ask);
    if (!answer) {
        co_await noticeRead(answer.errorText());
        if (popup) popup->onceFlag = false;
        co_return;
    }

    if (answer.succeeded()) {
        if (popup) popup->FakeHide(), popup->ShowMask();
        co_await EffectManager::Instance().showRewardAnim(answer->items, ItemChangeReason::AD_REWARD);
    } else {
        logError("[AdRewardController] claim error, code is : {}", answer->errorCode);
        showErrorCode(answer->errorCode);
    }
    if (popup) popup->Close();
}

void VideoOffer::Open(AdManager::RewardAdType type, std::function<void()> callback) {
    UIPopupBase::Open();
    _adType = type;
    closeCallback = std::move(callback);
    if (const AdSlot* slot = AdManager::Instance().getRewardAdSlot(type))
        for (const auto& item : coinsAndSpins(slot->getBonus(false))) showBonus(*item, *contentLabel);
}

void VideoOffer::onClick() {
    const auto claim = [self = Ref(*this), type = _adType, callback = closeCallback](bool rewarded) {
        if (rewarded) AdRewardController::createAndPopup(type, callback);
        if (self) self->Close();
    };
    if (!IsClosing() && !AdManager::Instance().showRewardVideo(_adType, claim, source())) Close();
}

template <class Offer>
static Ref<Offer> openVideoOffer(AdManager::RewardAdType type, const std::function<void()>& callback) {
    const Ref<Offer> popup = UIManager::Instance().Open<Offer>(type, callback);
    whenClosed(popup, callback);
    return popup;
}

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
