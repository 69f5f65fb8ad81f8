/*
 * Runs the gem shop popup and its purchases. Opening binds the view, fills one cell per product
 * and then paints counts and buttons from the activity. A click on a gem price or a rewarded video
 * leads to one shared purchase routine, which takes its data by value and can go on after the
 * popup is gone. On success it updates the activities and gems first, then the popup if it still
 * exists, and plays the rewards. After that the popup comes back, or waits for a voyage to end.
 */
#include "game/store/gem_shop/gem_shop_main_controller.h"

#include "game/activities/countdown.h"
#include "game/activities/voyage/voyage_treasure_activity.h"
#include "game/analytics/log_manager.h"
#include "game/core/event_manager.h"
#include "game/core/util.h"
#include "game/data/profile_manager.h"
#include "game/hud/effects/effect_manager.h"
#include "game/hud/widgets/counting_label.h"
#include "game/net/messages/store.h"
#include "game/net/protocol_sequencer.h"
#include "game/net/request.h"
#include "game/rewards/boxes/box_manager.h"
#include "game/rewards/cells/reward_item_controller.h"
#include "game/store/ad_manager.h"
#include "game/store/notices.h"
#include "game/store/shelves/small_stores.h"
#include "game/store/store_manager.h"

REGISTER_COMPONENT(GemShopMainHelper);
REGISTER_COMPONENT(GemShopCellItem);

// One purchase at a time, also across popups: two requests with one number would get one answer twice.
static Routine runningGemPurchase;

void GemShopMainController::Open(const GemShopActivity& activity) {
    UIPopupBase::Open();
    _activity = activity;
    eventName = activity.getActivityName();
    GemShopMainHelper& view = object().getOrAdd<GemShopMainHelper>();
    view.clickEvent.listen(*this, [] { StoreGemController::createAndPopup(); });
    view.closeEvent.listen(*this, [this] { Close(); });
    showEndsIn(*view.timeLabel, activity);
    // The event can end or vanish while the popup is open, so both are checked each second.
    everySecond(*this, [this] {
        if (!_activity || !_activity->isOpen()) delayClose();
    });
    CountingLabel::of(*view.gemLabel).show(KProfileManager::Instance().Gems());
    EventManager::Instance().AddListener(EventKeys::ItemChanged, {this, &GemShopMainController::refreshGems});

    const auto& products = activity.getGemProductList();
    // The layout sets how many cells there are: with 6 cells and 4 products the last two are
    // switched off, and products beyond the last cell are not shown.
    for (std::size_t i = 0; i < view.cellList.size(); ++i) {
        view.cellList[i].setActive(i < products.size());
        if (i < products.size()) addCell(view.cellList[i].getOrAdd<GemShopCellItem>(), products[i]);
    }
    refreshCells();
    LogManager::Instance().logActivityShow(eventName);
}

void GemShopMainController::addCell(GemShopCellItem& view, const Shared<GemProduct>& product) {
    // The lambdas hold the shared product by value, so it stays alive even if the activity
    // replaces its list.
    view.clickEvent.listen(*this, [this, product] { onClickBuy(*product); });
    view.clickAdEvent.listen(*this, [this, product, &view] { onClickWatch(*product, *view.adButton); });
    view.buttonLabel->setText(Util::toThreeParts(product->price));

    const Shared<Item> item = product->items.empty() ? nullptr : product->items[0];
    RewardItemController& picture = RewardItemController::createRewardItem(*view.rewardNode, item);
    const ItemType type = picture.getItemType();
    constexpr float boxRoom = 1.5f;  // no count stands below it
    if (type == ItemType::Box) picture.object().setScale(boxRoom * BoxManager::getBoxItemScale(item->itemId));
    else if (type == ItemType::WildCard) picture.object().setScale(1.2f);
    picture.setShowLoading();
    picture.showIdleAnim(type);
    cells.push_back({product, view, picture});
}

// Needs the cells filled by `addCell`, and runs again after a purchase to show the new counts.
void GemShopMainController::refreshCells() {
    if (!_activity) return;
    for (const auto& [product, view, rewardItem] : cells) {
        const int limit = _activity->getBuyLimit(product->id), count = _activity->getBuyCount(product->id);
        const bool soldOut = count >= limit;
        // With a limit of 3, a count of 1 gives "2/3" and a count of 5 gives "0/3"; a negative
        // count is taken as 0 and gives "3/3".
        view->countLabel->setText(fmt::format("{}/{}", soldOut ? 0 : limit - std::max(count, 0), limit));
        // At most one of the two buttons shows: the video button when `buyByAd` is exactly 1,
        // otherwise the gem button, and neither once sold out.
        view->adButton->setActive(!soldOut && product->buyByAd == 1);
        view->button->setActive(!soldOut && product->buyByAd != 1);
        view->disableImage->setActive(soldOut);
        if (!soldOut) continue;
        rewardItem->stopIdleAnim();
        rewardItem->setOpacity(150);
    }
}

void GemShopMainController::refreshGems() {
    CountingLabel& label = CountingLabel::of(*object().getOrAdd<GemShopMainHelper>().gemLabel);
    // The event isn't limited to gems, so the label counts only when the number really differs.
    if (const int gems = KProfileManager::Instance().Gems(); gems != label.number()) label.countTo(gems);
}

void GemShopMainController::onClickBuy(const GemProduct& product) {
    if (KProfileManager::Instance().Gems() < product.price) StoreGemController::createAndPopup();
    else buyProduct(this, eventName, product.id, false);
}

void GemShopMainController::onClickWatch(const GemProduct& product, const Object& button) {
    if (runningGemPurchase.isRunning()) return;  // its reward could not be asked for
    // Captures copies and a `Ref` instead of `this`, because the popup may be closed by the time
    // the video ends; the purchase still goes through.
    const auto take = [shop = Ref(*this), name = eventName, id = product.id](bool rewarded) {
        if (rewarded) buyProduct(shop, name, id, true);
    };
    AdManager::Instance().showRewardVideoOrTip(AdManager::FREE_GEM_SHOP_ITEM, take, button);
}

void GemShopMainController::buyProduct(Ref<GemShopMainController> shop, std::string eventName, Str productId,
                                       bool buyByAd) {
    // A click during a running purchase is dropped, not queued. The routine runs on the store
    // manager, so it isn't tied to the popup's life.
    if (!runningGemPurchase.isRunning())
        runningGemPurchase = run(StoreManager::Instance(), purchase(shop, eventName, productId, buyByAd));
}

// The parameters are taken by value because they must last across the `co_await` points.
Flow<> GemShopMainController::purchase(Ref<GemShopMainController> shop, std::string eventName, Str productId,
                                       bool buyByAd) {
    C2SBuyGemShopItem ask;
    ask.productId = productId;
    ask.buyByAd = buyByAd;
    ask.seq = ProtocolSequencer::GemShopSeq();
    const auto answer = co_await requestUntilAnswered<S2CBuyGemShopItem>(ask);
    if (!answer.succeeded()) {
        LogManager::Instance().logError("ActivityError_" + eventName,
                                        fmt::format("buy : {}", answer->errorCode));
        // Nothing has been changed up to here, and the routine counts as running until the notice
        // is done, which holds back another purchase.
        co_await noticeRead(answer.errorText());
        co_return;
    }

    // The sequence number moves on only after success, so a purchase tried again after an error is
    // sent with the same number.
    ProtocolSequencer::AddSequence(ProtocolSequencer::GemShop);
    // Must come before `refreshCells`, which reads the bought counts from the activity.
    ActivityManager::Instance().updateActivitys(answer->activityList);
    KProfileManager::Instance().CostGems(answer->costGems, eventName);
    const bool voyage = ActivityManager::Instance().hasVoyageTreasure(answer->items);
    if (shop) {
        shop->refreshCells();
        shop->FakeHide();
    }
    co_await EffectManager::Instance().showRewardAnim(answer->items, eventName,
                                                      {.cardPackRewards = answer->cardPackRewards});

    // The voyage is entered only if the check made before the animation found one, and this
    // happens even when the shop is gone.
    const bool away = voyage && VoyageTreasureActivity::enterVoygeTreasure(true);
    // The popup may have been closed during the animation, so it is checked again before use.
    if (!shop || shop->IsClosing()) co_return;
    if (away) {
        shop->HideMask();
        // The shop stays hidden through the voyage and closes when it ends.
        EventManager::Instance().AddListener(EventKeys::VoyageOver,
                                             {shop.get(), &GemShopMainController::onVoyageOver});
    } else {
        shop->popup();
    }
}
